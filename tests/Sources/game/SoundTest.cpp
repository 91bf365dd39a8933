/*
 * Plays sounds by number, by component and by race event, and compares what reaches the audio
 * layer with short texts. The fixture writes a tiny sound bank, its parameters and its events into
 * a folder, starts the engine on it and then drops the log and the calls that loading caused.
 * Told() and TakeLog() both hand over what has gathered and empty it, so each check covers only
 * the time since the one before, and their order matters.
 */
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarEngineSoundController.h"
#include "Sources/game/Level/PlayerRaceSounds.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundComponents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Sound/SoundPlayer.h"
#include "engine/storage/Files.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::Sound;

class SoundTest : public Running {
 protected:
  // Content() runs before the base class is built, since the files must be there when the engine
  // starts. It is static because the fixture has no members yet at that point.
  SoundTest() : Running(Content()) {
    Ref<RiruzuraVozav::Base::ILogger> logger = RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", "");
    The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger));
    The::SetDataBanksHolder(New<DataBanksHolder>(logger));
    The::ParametersConfigsHolder()->PreloadAsync().Forget();
    The::DataBanksHolder()->PreloadAsync().Forget();
    WaitUntil([] { return The::DataBanksHolder()->HasCompletedPreload(); }, "the sounds are there");
    TakeLog();
    audio::ForgetCalls();
  }
  static std::string Content() {
    // Static, so the folder outlives this call and is still there when the engine reads from the
    // returned path. The tests of one run share it and write the same files again.
    static TemporaryFolder folder;
    // Number 1 is there twice, to show that the first item wins; 2 has no event, and 4 is free.
    Files::Write(folder.path / "DataBanks/SoundsBank.json", R"({ "SoundsBank": { "soundItems": [
        {"m_ID": 1, "Event": "Horn"}, {"m_ID": 1, "Event": "Bell"}, {"m_ID": 2}, {"m_ID": 3, "Event": "Engine"}] } })");
    Files::Write(folder.path / "Parameters/SoundParameters.json", R"({ "SoundParameters": {
        "CarRPMParameter": {"RTPC": "CarRPM"}, "CarLoadParameter": {"RTPC": "CarLoad", "Min": 10, "Max": 30} } })");
    Files::Write(folder.path / "Sounds/Events.json",
                 R"({ "SoundEvents": { "events": { "Horn": {}, "Bell": {}, "Engine": {} } } })");
    return folder.path;
  }
  /// What the sounds were told since the last time: "post Horn on Car"
  static std::string Told() {
    std::string told;
    for (const audio::Call& call : audio::Calls()) {
      told += call.what + " " + call.name + (call.value.empty() ? "" : "=" + call.value) +
              (call.object.empty() ? "" : " on " + call.object) + "\n";
    }
    audio::ForgetCalls();
    return told;
  }
  Ref<SceneObject> object = SceneObject::Make("Car");
};

TEST_F(SoundTest, ANumberPlaysTheFirstItemThatHasIt) {
  // Three ways to stay silent: no number says nothing at all, a number that isn't in the bank is
  // reported as missing, and an item without an event is reported with its bank.
  SoundItemID none, horn{1}, unknown{-4}, empty{2};
  none.Play();
  none.Stop();
  EXPECT_EQ(TakeLog() + Told(), "");
  EXPECT_FALSE(unknown.IsValid());
  unknown.Play();
  EXPECT_EQ(TakeLog(), "Can't find SoundItem with ID: <b>-4</b>\n");
  empty.Play();
  EXPECT_EQ(TakeLog(),
            "SoundItem.CreateInstance: SoundItem with id 2 has an empty event reference: SoundsBank\n");

  horn.Play(object);
  horn.Play(object);
  EXPECT_EQ(Told(), "post Horn on Car\npost Horn on Car\n");
  // Ids go up by one with each post, so the one before this extra post belongs to the second Play.
  audio::PlayingId second = audio::Post("Horn", object) - 1;
  Told();
  // Only the latest sound is stopped, and the second Stop finds nothing left to do: one call in
  // all.
  horn.Stop();
  horn.Stop();
  ASSERT_EQ(audio::Calls().size(), 1u);
  EXPECT_EQ(audio::Calls()[0].id, second);
}

TEST_F(SoundTest, AParameterStaysInItsRange) {
  // Making an instance posts nothing yet.
  Ref<SoundEventInstance> horn = SoundItemID{1}.CreateInstance(object);
  EXPECT_EQ(Told(), "");
  SoundEventParameter power{"Power", 20, 60};
  // The share is first held between 0 and 1, then spread over 20 to 60: 0.25 gives 20 + 0.25 * 40
  // = 30, while 1.7 ends at 60 and -0.2 at 20.
  for (Vec2 c : {Vec2(0.25f, 30), Vec2(1.7f, 60), Vec2(-0.2f, 20)}) {
    horn->SetParameter(power, c.x);
    EXPECT_EQ(audio::Parameter("Power", object), c.y);
  }
}

TEST_F(SoundTest, ObjectsSoundByThemselves) {
  // Inactive while the parts are added, or they would be enabled before they have their sounds.
  object->SetActive(false);
  Ref<SoundPlayer> player = object->Add<SoundPlayer>();
  object->Add<PlaySoundOnEnable>()->sound = {1};
  object->Add<LoopSoundObject>()->sound = {3};
  object->SetActive(true);
  Frames(1);
  EXPECT_EQ(Told(), "post Horn on Car\npost Engine on Car\n");
  player->Play();
  EXPECT_EQ(TakeLog(), "SoundPlayer.Play: Sound instance is null. Sound id: 0\n");
  // Switching off and on plays the horn again, but neither stops nor restarts the loop; only
  // destroying the object ends it.
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_EQ(Told(), "post Horn on Car\n");
  DestroyNow(object);
  ASSERT_EQ(audio::Calls().size(), 1u);
  EXPECT_EQ(audio::Calls()[0].what, "stop");
}

TEST_F(SoundTest, APlaceIsWonOrLostWhenItStays) {
  object->Add<AICarActor>();
  auto sounds = object->Add<PlayerRaceSounds>();
  sounds->overtake = {1};
  sounds->overtaken = {3};
  auto change = [&](int place, double seconds) {
    The::RaceEvents()->PlayerCarPlaceInRaceChanged(place);
    Seconds(seconds);
  };
  The::RaceEvents()->RaceStarted();
  change(8, 2);
  change(5, 4);
  audio::ForgetCalls();
  EXPECT_EQ(Told(), "") << "the start is a crowd";
  // Place 4 lasts 0.2 seconds before 5 comes back, too short to count as won or lost.
  change(4, 0.2);
  change(5, 1);
  EXPECT_EQ(Told(), "") << "side by side";
  // From 5 to 3 is a place won and plays the horn; from 3 to 4 one is lost and the engine sounds.
  // Each is held for a second.
  change(3, 1);
  change(4, 1);
  EXPECT_EQ(Told(), "post Horn on Car\npost Engine on Car\n");
  TakeLog();
}

TEST_F(SoundTest, AnEngineIsHeardFromTheStartOfTheRace) {
  Ref<CarEngineSoundController> engine = object->Add<CarEngineSoundController>();
  engine->car = object->Add<AICarActor>();
  Frames(1);
  EXPECT_EQ(Told(), "");
  engine->sound = {3};
  The::RaceEvents()->RaceStarted();
  EXPECT_EQ(Told(), "post Engine on Car\n");
  Frames(1);
  EXPECT_EQ(audio::Parameter("CarRPM", object), 0);
  // Set by hand to a value other than 0; otherwise the check for 0 after switching off would pass
  // without any reset.
  audio::SetParameter("CarRPM", 80, object);
  audio::ForgetCalls();
  object->SetActive(false);
  ASSERT_FALSE(audio::Calls().empty());
  EXPECT_EQ(audio::Calls()[0].what, "stop");
  EXPECT_EQ(audio::Parameter("CarRPM", object), 0) << "the road is silent, too";
  audio::ForgetCalls();
  // A switched-off engine mustn't answer the start of another race.
  The::RaceEvents()->RaceStarted();
  EXPECT_EQ(Told(), "");
  TakeLog();
}
