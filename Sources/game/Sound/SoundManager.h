// What is heard at all.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash::Sound {

class SoundManager final : public engine::Object {
 public:
  void SetSoundMuted(bool muted);  // all but the music
  void SetMusicMuted(bool muted);
  /// As it was set, which also ends a silence.
  void ApplyVolumeParameters() const { Apply(_isSoundMuted, _isMusicMuted); }

  /// Silence for the time of an advertisement.
  void SetTempMute() const { Apply(true, true); }
  void ResetTempMute() const { ApplyVolumeParameters(); }

 private:
  static void Apply(bool isSoundMuted, bool isMusicMuted);

  bool _isSoundMuted = false, _isMusicMuted = false;
};

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
SERVICE(Sound::SoundManager, SoundManager);
}  // namespace Ortavia::Velodash
