// The music, which follows the game from the start screen to the finish.
#pragma once

#include <string>

#include "Sources/game/Services/Service.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::Velodash::Sound {

/// Plays from its making to the end of the run.
class GameMusicPlayer final : public engine::Object {
 public:
  GameMusicPlayer();

  /// Another track instead, by a feature's own name for it. Nothing happens for an unknown one.
  void ActivateMusicOverride(const std::string& id);
  /// The game's own music, from its beginning.
  void DeactivateMusicOverride();

 private:
  void OnStartScreenShowing();
  void OnLevelStarting(const StartingLevelInfo& info);
  void OnLevelCompleted(bool isSuccessfully);
  void OnPitStopStarted();
  void OnNextLevelReady();
  void ChangeMusic(SoundItemID music);

  bool isPreviousLevelFailed = false;
  SoundItemID _currentMusic;
};

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
SERVICE(Sound::GameMusicPlayer, GameMusicPlayer);
}  // namespace Ortavia::Velodash
