// Fades a parameter that all sounds share.
#pragma once

#include <string>

#include "Sources/game/Sound/ISoundVolumeFader.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash::Sound {

/// A fade takes over from the one that runs, at the volume that it has reached.
class WwiseVolumeFaderService final : public engine::Object, public ISoundVolumeFader {
 public:
  /// `duration`: seconds in game time.
  WwiseVolumeFaderService(std::string rtpcName, float duration, bool isInitiallyOn);

  void FadeOut() override;
  void FadeIn() override;

 private:
  engine::Task<> StartFadeAsync(float targetVolume, float duration, engine::CancelToken token);
  void SetVolume(float volume);  // 0 to 1

  const std::string _rtpcName;
  const float _duration;
  float _currentVolume = 0;
  engine::CancelSource _cancellation;
};

}  // namespace Ortavia::Velodash::Sound
