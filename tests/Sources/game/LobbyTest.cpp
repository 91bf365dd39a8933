// What a player does between two races, by his finger alone.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/PlayerProfile/Records/SocialNetworksPlayerData.h"
#include "Sources/game/Screens/SettingsScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Store/UI/SocialNetworkPopup.h"
#include "Sources/game/UI/Utils/ToggleAnimated.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/audio/Audio.h"
#include "engine/host/Input.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandIns;

namespace {

// Adds the ways between the start screen and the settings. Both wait until the new screen is
// there, so a test can press its buttons right after the call.
struct LobbyGame : RaceGame {
  explicit LobbyGame(Options options = {}) : RaceGame(std::move(options)) {}

  void OpenSettings() {
    Press("StartScreenUI/Settings");
    WaitForScreen<SettingsScreenUI>();
  }
  void GoBack() {
    Press("Back");
    WaitForScreen<StartScreenUI>();
  }
  static bool IsThere(std::string_view path) { return bool(Scene::FindObject(path)); }
};

// One screen size to run the whole purchase on; the name becomes the last part of the test's name.
struct TestedScreen {
  const char* name;
  int width, height;
};
struct LobbyOnScreensTest : testing::TestWithParam<TestedScreen> {};

}  // namespace

TEST_P(LobbyOnScreensTest, ANewCarIsBoughtAndRacedByTouchesAlone) {
  DeviceProfile device;
  device.screenWidth = GetParam().width;
  device.screenHeight = GetParam().height;
  // The screen size is part of the options because the game needs it from its start, so the device
  // is filled in before.
  LobbyGame game({.device = device});
  game.OpenSettings();
  game.Press("More/Copy");
  game.GoBack();
  const Ref<Car> marlin = The::CarBank()->GetItemT(2);
  // Adds the price of the car, so the purchase can't fail for lack of money, whatever the car
  // costs in the data.
  The::PlayerProfile()->AddCurrency(marlin->data.cost.Value, ECurrencyIncomeSource::DebugMenu, -1);
  game.Press("Row/Garage");
  game.Press("Priced  Car 2");
  game.Press("Plates/Buy");
  game.Press("CarUnlockScreenUI_B/Drive");
  game.GoBack();
  game.Press("StartScreenUI/Start");
  // There may be no level yet while the race loads, so the pointer is tested before it is asked
  // anything.
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race");
  // The tier on the track is the first one of the bought car, which shows that the purchase also
  // selected it for the race.
  EXPECT_EQ(game.Car().GetInChildren<CarVisualConfigurator>()->CurrentCarTier(), marlin->tiers[0]);
}
// The shapes differ more than the sizes: 9:16 for the phone, 3:4 for the tablet and 3:7 for the
// long phone. The prefix is left empty, and googletest allows only letters, digits and underscores
// in the generated names.
INSTANTIATE_TEST_SUITE_P(, LobbyOnScreensTest,
                         testing::Values(TestedScreen{"Phone", 1080, 1920},
                                         TestedScreen{"Tablet", 1440, 1920},
                                         TestedScreen{"LongPhone", 1080, 2520}),
                         [](const auto& info) { return info.param.name; });

TEST(LobbyTest, TheStartAnswersToTheFirstTouchOnly) {
  LobbyGame game;
  Ref<Object> listener = New<Object>();
  int starts = 0;
  The::LevelEvents()->LevelStarting += {listener, [&](const auto&) { ++starts; }};
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  const auto& plate = static_cast<RectTransform&>(game.Find("StartScreenUI/Start").transform());
  // The centre of the plate is in its own coordinates and has to be turned into world coordinates
  // before a finger can be put there.
  const Vec2 place = plate.PointToWorld(Vec3(plate.Rect().Center(), 0));
  Input::Press(place, 0);
  // A second finger lands on the same plate, 50 to the right, before any frame has passed. One
  // start must come of the two, and it must come on touching, since neither finger is lifted.
  Input::Press(place + Vec2(50, 0), 1);
  game.Frames(2);
  EXPECT_EQ(starts, 1) << "and nobody has let go";
  Input::Release(1);
  // Finger 0 is still down while finger 1 taps again. A race that is already starting must not be
  // started twice.
  Input::Press(place, 1);
  game.Seconds(0.5);
  EXPECT_EQ(starts, 1);
}

TEST(LobbyTest, WhoStartsRacesAndAPopupOnItsWayDoesntCome) {
  LobbyGame game;
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  const UIPopupWindowsController& popups = The::UIController()->Popups();
  The::UIController()->ShowNotEnoughMoneyRewardedPopup(100);
  // No frame passes between asking for the popup and starting the race, so the popup is still on
  // its way. The start has to win, and the popup must not turn up in the race.
  The::LevelSetupUtility()->StartupLevel();
  game.Seconds(1);
  EXPECT_TRUE(Level::Current() && Level::Current()->IsStarted());
  EXPECT_FALSE(popups.ActivePopup());
}

TEST(LobbyTest, AStrangerSeesOnlyWhatLeadsSomewhere) {
  LobbyGame game({.offers = true});
  game.Press("BoosterScreenUI/Gift/Take");
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(game.IsThere("StartScreenUI/Tabs")) << "he has no money yet";
  for (const char* place : {"Left", "Right"}) EXPECT_EQ(game.Words(place), "") << place;
}

TEST(LobbyTest, ANewCarIsAnnouncedAtTheGarage) {
  LobbyGame game;
  EXPECT_FALSE(game.IsThere("Garage/Sticker"));
  The::PlayerProfile()->CarDatas().UnlockAndReceive(2);
  // The car was received behind the start screen's back, so the screen is shown again and the
  // sticker awaited there.
  The::UIController()->ShowStartScreenUI();
  game.WaitUntil([&] { return game.IsThere("Garage/Sticker"); }, "the sticker");
}

TEST(LobbyTest, AnEngineIdlesWhileTheStartScreenIsThere) {
  LobbyGame game;
  // Replays the recorded audio calls from the first to the last. Each post of IdleStreet is
  // remembered by its id, and a stop of that id sets it back to 0, which stands for silence. A
  // post with id 5 followed by a stop of 5 gives false; stops of other sounds change nothing.
  const auto idles = [] {
    audio::PlayingId playing = 0;
    for (const audio::Call& call : audio::Calls()) {
      if (call.what == "post" && call.name == "IdleStreet") playing = call.id;
      if (call.what == "stop" && call.id == playing) playing = 0;
    }
    return playing != 0;
  };
  EXPECT_TRUE(idles());
  game.OpenSettings();
  EXPECT_FALSE(idles());
  game.GoBack();
  EXPECT_TRUE(idles());
  game.StartRace();
  game.Seconds(1);
  EXPECT_FALSE(idles());
}

TEST(SettingsTest, SwitchesShowWhatIsStoredAndStoreWhatIsChosen) {
  LobbyGame game;
  PlayerSettings& settings = *The::PlayerSettings();
  settings.SetIsMusicEnabled(false);
  // Sets a tier without making it the player's choice: the row is marked as picked, yet
  // HasUserSelectedGraphicsTier stays false until he presses one himself.
  settings.SetSelectGraphicsTier(EGraphicsTierType::High, false, true);
  game.OpenSettings();
  const auto isOn = [&](const char* row) {
    return game.Get<Ortavia::UI::ToggleAnimated>(std::string(row) + "/Toggle")->IsOn();
  };
  EXPECT_TRUE(isOn("Sound") && isOn("Vibration") && !isOn("Music"));
  EXPECT_TRUE(game.IsThere("High/Picked"));
  EXPECT_FALSE(settings.HasUserSelectedGraphicsTier()) << "nobody has chosen anything";

  game.Press("Levels/Low");
  // Each press flips a switch. Sound and Vibration were on and go off, Music was off and goes on,
  // so none of the three can pass by keeping its old value.
  for (const char* row : {"Sound", "Music", "Vibration"}) game.Press(std::string("Content/") + row);
  game.GoBack();
  // Ending and starting the game makes the settings come from storage. The reference taken above
  // belongs to the ended game, so the settings are asked for anew further down.
  game.End();
  game.Start();
  game.Press("BoosterScreenUI/Gift/Take");
  game.OpenSettings();
  EXPECT_TRUE(!isOn("Sound") && !isOn("Vibration") && isOn("Music"));
  EXPECT_TRUE(game.IsThere("Low/Picked"));
  EXPECT_TRUE(The::PlayerSettings()->HasUserSelectedGraphicsTier());
}

TEST(SettingsTest, ButtonsAreThereForWhomTheyHelp) {
  LobbyGame game;
  // Both answers are set before the settings open, because they decide which buttons the screen
  // offers.
  StandIns::Notifications().permission = sdk::Notifications::Permission::Denied;
  StandIns::Ads().geography = sdk::Mediation::Geography::Other;
  game.OpenSettings();
  EXPECT_FALSE(game.IsThere("More/Consent"));
  EXPECT_FALSE(game.IsThere("More/Follow")) << "there are no pages yet";
  game.Press("Notifications/Allow");
  game.WaitUntil([&] { return !game.IsThere("Notifications/Allow"); }, "he allows it");
  game.Press("More/Privacy");
  EXPECT_TRUE(Device::OpenedLink().ends_with("/privacyPolicy")) << Device::OpenedLink();
  game.Seconds(0.5);
  // The link can't be opened here, so the player is told and finds it in the clipboard instead.
  EXPECT_EQ(game.Words("SettingsScreenUI/Toast"), "No browser here. Link copied.");
  EXPECT_EQ(Device::Clipboard(), Device::OpenedLink());
  game.Press("More/Copy");
  const auto& attribution = StandIns::Attribution();
  EXPECT_EQ(Device::Clipboard(), "Attribution ID: " + attribution.attributionId +
                                     "\nADID: " + attribution.advertisingId + "\nVersion: 1.0.0 (1)\n");
  // Leaves the screen so that it is built again with the new geography; only then does the consent
  // button appear.
  game.GoBack();

  StandIns::Ads().geography = sdk::Mediation::Geography::Gdpr;
  game.OpenSettings();
  game.Press("More/Consent");
  game.Press("GDPRPopup/Agree");
}

TEST(SettingsTest, ABrokenHelpDeskBlocksNothing) {
  // Stands in for a help desk whose opening fails, to see what the settings screen does with the
  // exception.
  struct BrokenHelpDesk final : sdk::HelpDesk {
    void SetHiddenField(int64_t, const std::string&) override {}
    void Open() override { throw StateError("no help today"); }
    bool IsOpen() const override { return false; }
  };
  LobbyGame game;
  sdk::HelpDesk::Use(New<BrokenHelpDesk>());
  game.OpenSettings();
  game.Press("More/Support");
  // Input is off right after the press. GoBack at the end works only if it was switched on again
  // in spite of the exception, so that step is part of the test.
  EXPECT_FALSE(The::UIController()->CurrentActiveScreenUI()->IsInputEnabled());
  game.Seconds(1);
  EXPECT_NE(game.TakeLog().find("no help today"), std::string::npos);
  game.GoBack();
}

TEST(SocialNetworkTest, ThePageOpensAndTheRewardComesOnce) {
  LobbyGame game;
  Ref<Object> owner = New<Object>();
  int rewards = 0;
  // Opens the popup with a callback that counts the reward and marks it as claimed. That mark
  // makes the second popup offer Go where the first had Claim. The lambdas refer to the local
  // counter, so the popups must not outlive this test.
  const auto show = [&] {
    The::UIController()->ShowPopupInCurrentContext<SocialNetworkPopup>(New<SocialNetworkPopup::Parameters>(
        ESocialNetwork::YouTube,
        Action<>{owner, [&] {
                   ++rewards;
                   The::PlayerProfile()->SocialNetworksPlayerData().MarkRewardClaimed(
                       ESocialNetwork::YouTube);
                 }}));
  };
  show();
  game.WaitUntil([&] { return game.IsThere("SocialNetworkPopup/Claim"); }, "the popup");
  EXPECT_EQ(game.Words("Content/Line"), "We’ll open our page on YouTube for you.");
  EXPECT_EQ(game.Words("Content/Prize"), "+50");
  game.Press("SocialNetworkPopup/Claim");
  EXPECT_TRUE(Device::OpenedLink().ends_with("/youtube")) << Device::OpenedLink();
  game.WaitUntil([&] { return !game.IsThere("SocialNetworkPopup"); }, "it goes");
  show();
  game.Press("SocialNetworkPopup/Go");
  EXPECT_EQ(rewards, 1);
}
