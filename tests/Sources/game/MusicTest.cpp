/*
 * Checks what is heard, by reading back the states, events and parameters that the audio layer has
 * recorded. The tests call the sound manager, the player's settings, the music player and the
 * volume fader directly or raise game events, then compare the record. Most expectations build on
 * the steps before them, so the order within a test matters. Reading the tracks also empties the
 * record, so each reading covers only what happened since the last.
 */
#include "Sources/game/Level/GameMusicPlayer.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Sound/SoundManager.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Sound/WwiseVolumeFaderService.h"
#include "engine/audio/Audio.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia::Velodash::Sound;

class MusicTest : public ProfileTest {
 protected:
  // The record is kept outside the test object, so calls from an earlier test would otherwise show
  // up in this one.
  MusicTest() { audio::ForgetCalls(); }
  /// "Sounds Music": which of the two are heard.
  static std::string Heard() {
    std::string heard;
    for (const char* group : {"Sounds", "Music"}) {
      // Anything but "Off" counts as heard, so a group needn't have been switched on explicitly.
      if (audio::State(group) != "Off") heard += group;
    }
    return heard;
  }
  /// What plays and stops, by the events' names.
  static std::string Tracks() {
    std::string tracks;
    for (const audio::Call& call : audio::Calls()) {
      // Changes of state are left out, as they start or stop nothing by themselves. Posting the
      // event "Music" reads as "postMusic ", and a stop without a name as "stop ".
      if (call.what != "state") tracks += call.what + call.name + " ";
    }
    audio::ForgetCalls();
    return tracks;
  }
};

TEST_F(MusicTest, AnAdvertisementIsSilentAndThePlayersChoiceStays) {
  auto sounds = New<SoundManager>();
  The::SetSoundManager(sounds);
  PlayerSettings::Load();
  The::PlayerSettings()->SetIsMusicEnabled(false);
  EXPECT_EQ(Heard(), "Sounds");
  sounds->SetTempMute();
  EXPECT_EQ(Heard(), "");
  sounds->ResetTempMute();
  EXPECT_EQ(Heard(), "Sounds");
  sounds->SetTempMute();
  // The mute is still on here, yet the player's own choice wins over it. It also brings back the
  // music that was switched off above.
  The::PlayerSettings()->SetIsAudioEnabled(true);
  EXPECT_EQ(Heard(), "SoundsMusic");
}

TEST_F(MusicTest, TheMusicFollowsTheGame) {
  auto music = New<GameMusicPlayer>();
  EXPECT_EQ(Tracks(), "postMusic ");
  auto now = [] { return audio::State("MusicState"); };
  The::ApplicationEvents()->StartScreenShowing();
  EXPECT_EQ(now(), "Waiting");
  The::LevelEvents()->LevelStarting({});
  EXPECT_EQ(now(), "Race");
  The::LevelEvents()->LevelCompleted(true);
  EXPECT_EQ(now(), "Finish");
  The::LevelEvents()->LevelCompleted(false);
  EXPECT_EQ(now(), "None");
  The::LevelEvents()->PitStopStarted();
  EXPECT_EQ(now(), "Finish");
  // The end of a transition brings back "Waiting" only after a defeat. Here a pit stop came in
  // between, so "Finish" stays; below, the defeat comes directly before the transition.
  The::LevelEvents()->LevelTransitionCompleted();
  EXPECT_EQ(now(), "Finish");
  The::LevelEvents()->LevelCompleted(false);
  The::LevelEvents()->LevelTransitionCompleted();
  EXPECT_EQ(now(), "Waiting") << "a mission has a start screen of its own";
  The::LevelEvents()->PitStopStarted();
  The::ApplicationEvents()->StartScreenShowing();
  The::LevelEvents()->PitStopStarted();
  EXPECT_EQ(now(), "Waiting") << "only after a defeat";
  profile().BossData().IsBossLevel = true;
  The::LevelEvents()->SpecialLevelStarting({});
  EXPECT_EQ(now(), "Boss");
  // The whole way through the game went by changes of state alone: the one event posted at the
  // start was neither stopped nor posted again.
  EXPECT_EQ(Tracks(), "");
  TakeLog();
}

TEST_F(MusicTest, AFeatureMayPlayItsOwnMusic) {
  auto music = New<GameMusicPlayer>();
  The::SoundParameters()->Overrides = {{"winter", {44}}};
  // Drops the event that creating the player has posted.
  Tracks();
  // The names are case-sensitive, and an unknown one leaves the running music alone.
  music->ActivateMusicOverride("Winter");
  EXPECT_EQ(Tracks(), "");
  music->ActivateMusicOverride("winter");
  EXPECT_EQ(Tracks(), "stop postFinish ");
  music->DeactivateMusicOverride();
  EXPECT_EQ(Tracks(), "stop postMusic ");
}

TEST_F(MusicTest, AFadeTakesOverFromTheOneThatRuns) {
  auto fader = New<WwiseVolumeFaderService>("Volume", 2.f, false);
  auto volume = [] { return audio::Parameter("Volume"); };
  fader->FadeOut();
  fader->FadeIn();
  Frames(1);
  // The fade in begins near 0, and the tolerance leaves room for the step of one frame.
  EXPECT_NEAR(volume(), 1, 1.01f);
  Seconds(1);
  float half = volume();
  EXPECT_NEAR(half, 50, 3);
  fader->FadeOut();
  Seconds(1);
  // A fade lasts the full two seconds from wherever the volume stands, rather than keeping a fixed
  // speed: from about 50, one second of fading out leads to about 25, not to 0.
  EXPECT_NEAR(volume(), half / 2, 2);
  fader->FadeIn();
  Seconds(2.1);
  EXPECT_EQ(volume(), 100);
}
