/*
 * Plays one piece of music at a time and colours it with sound states as the game moves between
 * start screen, race, finish and pit stop. The two are independent: an override swaps the piece,
 * while the events change the state and leave the piece running. A defeat is remembered in
 * isPreviousLevelFailed until the pit stop brings the music back.
 */
#include "Sources/game/Level/GameMusicPlayer.h"

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Sound/SoundParameters.h"

namespace Ortavia::Velodash::Sound {

GameMusicPlayer::GameMusicPlayer() : _currentMusic(The::SoundParameters()->MusicSound) {
  _currentMusic.Play();
  The::ApplicationEvents()->StartScreenShowing.Subscribe<&GameMusicPlayer::OnStartScreenShowing>(this);
  The::LevelEvents()->LevelStarting.Subscribe<&GameMusicPlayer::OnLevelStarting>(this);
  The::LevelEvents()->SpecialLevelStarting.Subscribe<&GameMusicPlayer::OnLevelStarting>(this);
  The::LevelEvents()->LevelCompleted.Subscribe<&GameMusicPlayer::OnLevelCompleted>(this);
  The::LevelEvents()->PitStopStarted.Subscribe<&GameMusicPlayer::OnPitStopStarted>(this);
  The::LevelEvents()->LevelTransitionCompleted.Subscribe<&GameMusicPlayer::OnNextLevelReady>(this);
}

void GameMusicPlayer::ActivateMusicOverride(const std::string& id) {
  engine::Ref<SoundParameters> parameters = The::SoundParameters();
  auto found = std::ranges::find(parameters->Overrides, id, &SoundParameters::IdSoundPair::id);
  // An unknown id leaves the present music playing.
  if (found != parameters->Overrides.end()) ChangeMusic(found->sound);
}
void GameMusicPlayer::DeactivateMusicOverride() { ChangeMusic(The::SoundParameters()->MusicSound); }

// The old piece is stopped while _currentMusic still refers to it. Music starts anew even if the
// same piece is chosen again.
void GameMusicPlayer::ChangeMusic(SoundItemID music) {
  _currentMusic.Stop();
  _currentMusic = music;
  _currentMusic.Play();
}

void GameMusicPlayer::OnStartScreenShowing() { The::SoundParameters()->MusicWaitingState.SetForAll(); }

void GameMusicPlayer::OnLevelStarting(const StartingLevelInfo&) {
  engine::Ref<SoundParameters> parameters = The::SoundParameters();
  // Regular and special levels both arrive here, so the kind of level is asked for and not taken
  // from the event.
  bool isSpecial = BossFightHelper::IsBossLevel() || The::LevelChanger()->IsSpecialLevelSelected();
  (isSpecial ? parameters->MusicBossState : parameters->MusicRaceState).SetForAll();
}

void GameMusicPlayer::OnLevelCompleted(bool isSuccessfully) {
  engine::Ref<SoundParameters> parameters = The::SoundParameters();
  // A victory doesn't clear the flag; OnPitStopStarted does.
  if (!isSuccessfully) isPreviousLevelFailed = true;
  (isSuccessfully ? parameters->MusicFinishState : parameters->MusicNoneState).SetForAll();
}

/// After a defeat there is silence until here.
void GameMusicPlayer::OnPitStopStarted() {
  // Reading the flag also clears it, so one defeat brings the finish music back once.
  if (std::exchange(isPreviousLevelFailed, false)) The::SoundParameters()->MusicFinishState.SetForAll();
}

/// Whoever tries a mission again sees no start screen, and would wait in silence.
void GameMusicPlayer::OnNextLevelReady() {
  const SoundChoice silence = The::SoundParameters()->MusicNoneState;
  // If something else, such as the pit stop, has already ended the silence, that state stays.
  if (engine::audio::State(silence.group) == silence.value) OnStartScreenShowing();
}

}  // namespace Ortavia::Velodash::Sound
