// What who works on the game does with the menu in it.
#include <gtest/gtest.h>

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Bundles/UI/DownloadBarUI.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Cheats/DebugLevelJump.h"
#include "Sources/game/Cheats/Registrars/AbTestCheatsRegistrar.h"
#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/LiveOpsEvents/UI/LiveOpsEventsWidgetsContainer.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RemoteConfigs/ConfigFilesCrc32Parameters.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieObstacleInteractionBehaviour.h"
#include "Sources/game/SpecialLevels/Zombies/ZombiesOnLevel.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "Sources/game/UI/Debug/FPSStatistics.h"
#include "Sources/game/UI/Debug/Menus/LevelSelectorDebugMenu.h"
#include "Sources/game/UI/Debug/Menus/PlayerDebugActions.h"
#include "Sources/game/UI/Debug/Menus/RaceDebugActions.h"
#include "engine/core/Format.h"
#include "engine/host/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/DeveloperGame.h"
#include "tests/Sources/game/LiveOpsEvents/LiveGame.h"
#include "tests/Sources/game/MonthlyEvent/SeasonGame.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::DebugUI;

namespace {
// Works the developers' menu in the running game and checks what its presses do to the profile,
// the levels, the scene and the log. A DeveloperGame opens the menu and its pages by name; where
// live events or a season are needed, another game runs beneath and the menu's own button is
// pressed. The open main panel sets the time scale to 0 and pauses the common update layer, so
// tests that watch the car leave the menu first. TakeLog hands over the text gathered so far and
// empties it, which lets a test look at the messages of one step alone.
bool IsCommonLayerPaused() { return GetUpdater(EUpdateLayer::Common)->IsPaused(); }
}  // namespace

TEST(DebugMenuTest, APlayerHasNone) {
  // Starts with the default options, without the development build that brings the menu into the
  // game.
  RaceGame game({});
  EXPECT_FALSE(Scene::FindObject("DebugMenuUI"));
}

TEST(DebugMenuTest, TheOpenMenuHoldsTheGame) {
  DeveloperGame game;
  game.Look("debug-closed");
  // Half speed is set beforehand to show that the menu doesn't bring back the speed it found: the
  // scale goes from 0.5 to 0 and then to 1.
  TimeScaleUtility::SetTimeScale(0.5f);
  game.OpenMenu();
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(IsCommonLayerPaused());
  EXPECT_EQ(game.Words("Main/Title"),
            "Level [1] " + std::string(The::LevelChanger()->GetCurrentLevelConfig()->Name()));
  game.Look("debug-main");
  game.Press("Main/Back");
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_FALSE(IsCommonLayerPaused());
}

TEST(DebugMenuTest, FourFingersOpenItAndTheBackKeyLeavesIt) {
  DeveloperGame game;
  // All fingers go down before the next frame, so the game sees them together, and they are lifted
  // the same way. Without the last frames two touches in a row would run into one.
  const auto touch = [&](int fingers) {
    for (int finger = 0; finger < fingers; ++finger) Input::Press({300 + 100 * finger, 1200}, finger);
    game.Frames(2);
    for (int finger = 0; finger < fingers; ++finger) Input::Release(finger);
    game.Frames(2);
  };
  touch(3);
  EXPECT_FALSE(game.Menu().IsOpen());
  touch(4);
  EXPECT_TRUE(game.Menu().IsOpen());
  // Four fingers open the menu but don't close it, so a second touch changes nothing.
  touch(4);
  EXPECT_TRUE(game.Menu().IsOpen());
  game.PressBack();
  EXPECT_FALSE(game.Menu().IsOpen());
  // With the menu closed, the back key must not bring it up again.
  game.PressBack();
  EXPECT_FALSE(game.Menu().IsOpen());
}

// ---- The main panel ----

TEST(DebugMenuTest, AmountsKeepTheirDigitsOnly) {
  DeveloperGame game;
  game.OpenMenu();
  const Wallet& wallet = *The::Wallet();
  // Empties the field before typing, as the new text would otherwise join the old amount. It goes
  // through the keys rather than SetValue, so that the field's own check of characters takes part.
  const auto type = [&](std::string text) {
    game.Press("Currency/Field");
    Input::PressKey(Key::SelectAll);
    Input::PressKey(Key::Delete);
    Input::Type(std::move(text));
    game.Frames(2);
  };
  const int before = wallet.CurrencyAmount();
  // The minus and the letter are dropped and the digits close up, which leaves 123.
  type("-12a3");
  EXPECT_EQ(game.Words("Currency/Field"), "123");
  game.Press("Currency/Add");
  EXPECT_EQ(wallet.CurrencyAmount(), before + 123);
  // Eleven nines don't fit into a 32-bit int, which ends at 2147483647. The field falls back to 0,
  // and Apply then empties the wallet.
  type("99999999999");
  EXPECT_EQ(game.Words("Currency/Field"), "0");
  game.Press("Currency/Apply");
  EXPECT_EQ(wallet.CurrencyAmount(), 0);
}

TEST(DebugMenuTest, EachCurrencyIsAddedAndSet) {
  DeveloperGame game;
  game.OpenMenu();
  PlayerProfile& profile = *The::PlayerProfile();
  const auto charges = [&](EBoosterType type) {
    return profile.BoostersChargesData().GetBoosterChargesAmount(type);
  };
  // Pairs each currency with the place in the profile where its balance is kept, so the block is
  // checked against the profile and not against its own label.
  const struct {
    ECurrencyType type;
    std::function<int64_t()> balance;
  } rows[] = {
      {ECurrencyType::Money, [&] { return profile.CurrencyAmount(); }},
      {ECurrencyType::Premium, [&] { return profile.PremiumCurrencyAmount(); }},
      {ECurrencyType::AdSkipTicket, [&] { return profile.AdsSkipTicketAmount(); }},
      {ECurrencyType::NitroBoosterCharge, [&] { return charges(EBoosterType::Nitro); }},
      {ECurrencyType::ShieldBoosterCharge, [&] { return charges(EBoosterType::Shield); }},
      {ECurrencyType::LeaderboardScore, [&] { return profile.PlayerAccount().Score(); }},
      {ECurrencyType::MonthlyEventCurrency, [&] { return profile.MonthlyEventCurrency(); }},
  };
  const auto block = game.Get<CurrencyBlock>("Rows/Currency");
  for (const auto& row : rows) {
    const std::string name = NameOf(row.type);
    const auto& names = block->currencySelector->options;
    // The option is looked up by name, which keeps the test independent of the order of the list.
    block->currencySelector->SetValue(int(std::ranges::find(names, name) - names.begin()));
    EXPECT_EQ(game.Words("Currency/Choice"), name);
    // Takes the amount the block itself offers for the chosen currency.
    const int amount = std::stoi(block->amountField->Value());
    const int64_t before = row.balance();
    block->HandleAdd();
    EXPECT_EQ(row.balance(), before + amount) << name;
    // With 100 before and an amount of 50, the add gives 150 and the set asks for 157. The new
    // value lies above the present one because a score can't be set lower, as the last lines of
    // the test show.
    block->amountField->SetValue(std::to_string(before + 7 + amount));
    block->HandleSet();
    EXPECT_EQ(row.balance(), before + amount + 7) << name;
  }
  // Experience of the battle pass can be added but not set, and the attempt leaves a message.
  block->currencySelector->SetValue(5);
  block->HandleSet();
  EXPECT_EQ(game.TakeLog(), "BattlePassXP not supported to HandleSet\n");
  block->currencySelector->SetValue(6);
  // A score of 1 is less than what the loop has left, so it is refused with a message.
  block->amountField->SetValue("1");
  block->HandleSet();
  EXPECT_TRUE(game.TakeLog().starts_with("Can't set score less than current: "));
}

TEST(DebugMenuTest, EverythingCanBeOwnedAtOnce) {
  DeveloperGame game;
  Ref<Object> listener = New<Object>();
  int received = 0;
  // Counts the items whose source is the debug menu, so rewards from elsewhere don't disturb the
  // sum.
  The::ItemEvents()->ItemReceived +=
      {listener, [&](int, EUnlockableItemType, EUnlockSource source, EItemUnlockCurrencySource) {
         received += source == EUnlockSource::Debug;
       }};
  // The second press finds nothing left to give. Had it given the cars again, the count would be
  // about twice as high.
  for (int time = 0; time < 2; ++time) game.OpenPage("All cars");
  EXPECT_EQ(received, int(The::CarBank()->ItemsT().size()) - 1) << "the first car is the player's already";
  game.OpenPage("All looks");
  EXPECT_TRUE(UnlockItemTypeExtensions::GetAllLockedItemIds(EUnlockableItemType::Neon).empty());

  const auto tier = [] {
    return UpgradeCarHelper::GetCarTierLevelCurrent(The::PlayerProfile()->SelectedCarID());
  };
  game.OpenPage("Tier down");
  EXPECT_EQ(tier(), 0);
  // Five presses are enough for the top tier. One press down must then leave exactly one tier
  // less, so presses beyond the top aren't saved up.
  for (int i = 0; i < 5; ++i) game.OpenPage("Tier up");
  EXPECT_TRUE(UpgradeCarHelper::IsCarTierMax(The::PlayerProfile()->SelectedCarID()));
  const int top = tier();
  game.OpenPage("Tier down");
  EXPECT_EQ(tier(), top - 1);
}

TEST(DebugMenuTest, ListsSetTheGame) {
  DeveloperGame game;
  game.OpenMenu();
  game.Press("Difficulty/Choice");
  game.Look("debug-choice");
  // The fifth entry takes effect as soon as it is chosen. Apply is pressed afterwards and has to
  // lead away from VeryHard again.
  game.Press(game.Find("Difficulty/Choice/List").transform().Children().at(4));
  EXPECT_EQ(The::GameDifficulty()->SelectedDifficultyLevel(), EGameDifficultyLevel::VeryHard);
  game.Press("Difficulty/Apply");
  EXPECT_NE(The::GameDifficulty()->SelectedDifficultyLevel(), EGameDifficultyLevel::VeryHard);
  game.Press("Language/Choice");
  game.Look("debug-languages");
  game.Press(game.Find("Language/Choice/List").transform().Children().at(3));
  EXPECT_EQ(The::LocalizationProvider()->CurrentLanguage(), Localization::ELocaleLanguage::German);
}

// ---- Levels ----

TEST(DebugMenuTest, AJumpCountsTheRegularLevelsBeforeIt) {
  DeveloperGame game;
  constexpr int target = 10;
  // Makes levels 3 and 7 boss levels and the others up to the target regular ones, whatever the
  // real configuration says.
  for (int index = 0; index <= target; ++index)
    The::LevelsConfig()->GetLevelConfigByIndex(index)->bossLevel = index == 3 || index == 7;
  // The flags were changed behind the back of the configuration, so it has to be told before the
  // jump counts with them.
  The::LevelsConfig()->DataChanged();
  game.OpenPage("Levels");
  game.Look("debug-levels");
  game.Press(game.Find("Content/Levels").transform().Children().at(target));
  EXPECT_FALSE(game.Menu().IsOpen());
  game.WaitUntil([] { return !LevelPrefabConfig::Current(); }, "the old level is gone");
  game.Menu().GetInChildren<RaceDebugActions>(true)->RespawnPlayer();  // there is no road to stand on
  game.WaitForLevel();
  // Ten levels, 0 to 9, lie before the target. Two of them are boss levels and don't count, which
  // leaves 8, while the index of the level is still 10.
  EXPECT_EQ(The::PlayedLevels()->CompletedLevelsCount(), 8);
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), target);
  game.WaitForScreen<StartScreenUI>();
  game.OpenPage("Levels");
  game.Frames(2);
  // Red marks the level being played. The page was opened anew after the jump, so its button must
  // have followed.
  EXPECT_EQ(game.Menu()
                .GetDebugSubMenu<LevelSelectorDebugMenu>()
                ->levels->transform()
                .Children()
                .at(target)
                ->Get<ButtonWithLabel>()
                ->_label->color,
            Color(1, 0, 0, 1));
}

TEST(DebugMenuTest, ABossIsMetOnHisLevelAndOnAnyOther) {
  DeveloperGame game({.bosses = true});
  game.OpenPage("Bosses");
  game.Look("debug-bosses");
  const auto boss = [&](int index) {
    game.Press(game.Find("Content/Bosses").transform().Children().at(size_t(index)));
  };
  // The gameplay layer is paused while levels change. Waiting for that first keeps WaitForLevel
  // from taking the old level for the new one.
  const auto arrive = [&] {
    game.WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
    game.WaitForLevel();
  };
  // Chosen on the plain page, a boss is met on a level of his own, so the level's configuration
  // says bossLevel too.
  boss(2);
  arrive();
  EXPECT_TRUE(BossFightHelper::IsBossLevel());
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 2);
  EXPECT_TRUE(The::LevelChanger()->GetCurrentLevelConfig()->bossLevel);

  // On this page the boss is chosen first and the level after him. Time already runs again while
  // the list of levels is shown.
  const auto chooseForAnyLevel = [&] {
    game.OpenPage("Boss + level");
    boss(1);
    game.Frames(2);
    EXPECT_EQ(Time::Scale(), 1);
  };
  chooseForAnyLevel();
  game.PressBack();
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 0) << "the main panel holds the game, whoever leads to it";
  // The way back has left this choice unfinished, so it is made once more and now completed with
  // level 0.
  chooseForAnyLevel();
  game.Press(game.Find("Content/Levels").transform().Children().at(0));
  arrive();
  EXPECT_TRUE(BossFightHelper::IsBossLevel());
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 1);
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), 0);

  // The chosen boss holds for one jump. A level taken from the plain page afterwards must be
  // without him.
  game.OpenPage("Levels");
  game.Press(game.Find("Content/Levels").transform().Children().at(1));
  arrive();
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
}

TEST(DebugMenuTest, ALevelThatCantBeHadLeavesTheMenuOpen) {
  Driver game({.firstScene = "Startup", .device = {.developmentBuild = true}});  // without a server
  game.WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
  const std::vector<Ref<LevelConfig>>& levels = The::LevelsConfig()->m_LevelConfigs;
  // Finds the first level whose content isn't on the device. The test makes no sense without one,
  // hence the ASSERT below.
  const auto missing = std::ranges::find_if(levels, [](const auto& level) {
    return !The::LevelContentDownloadManager()->IsLevelDownloaded(*level);
  });
  ASSERT_NE(missing, levels.end());
  const int index = int(missing - levels.begin()), current = The::LevelChanger()->CurrentLevelIndex();
  // Throws away what the start has logged, so that the message found at the end comes from the
  // failed download.
  game.TakeLog();
  game.Press("DebugMenuUI/Open");
  game.Press("Actions/Levels");
  const Ref<SceneObject> button = game.Find("Content/Levels").transform().Children().at(size_t(index));
  EXPECT_TRUE(button->transform().Find("RemoteLevel_Icon")->sceneObject().ActiveSelf());
  // A level that would have to be downloaded shows its size at the end of its label.
  EXPECT_TRUE(button->GetInChildren<Text>()->Value().ends_with(" Mb)"));
  game.Press(button);
  // The loading sign goes away when the attempt has ended, however it ended. A failure may take a
  // while, so the limit is a whole minute.
  game.WaitUntil([] { return !Scene::FindObject("DebugMenuUI/Loading"); }, "the end of the download", 60);
  game.Frames(1);
  EXPECT_TRUE(game.Get<DebugMenuUI>("DebugMenuUI")->IsOpen());
  // The menu is still open and so still holds the time, and the player stays on the level he was
  // on.
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), current);
  EXPECT_TRUE(game.TakeLog().find(Format("Can't download level [{0}] - ", index)) != std::string::npos);
}

TEST(DebugMenuTest, TheLatestChoiceOfALevelHolds) {
  OnlineGame game({.firstScene = "Startup", .device = {.developmentBuild = true}});
  game.WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
  const std::vector<Ref<LevelConfig>>& levels = The::LevelsConfig()->m_LevelConfigs;
  const auto isHere = [](const auto& level) {
    return The::LevelContentDownloadManager()->IsLevelDownloaded(*level);
  };
  const auto missing = std::ranges::find_if_not(levels, isHere);
  ASSERT_NE(missing, levels.end());
  // Neither jump is waited for. The first has to download its level, while the second goes to
  // level 0, which is already here, and so overtakes it.
  DebugLevelJump::DownloadAndGo({.levelIndex = int(missing - levels.begin())}).Forget();
  DebugLevelJump::DownloadAndGo({.levelIndex = 0}).Forget();
  // The outdated jump could strike only after its download is complete. The test waits for that
  // moment and then gives it five more frames to do so.
  game.WaitUntil([&] { return isHere(*missing); }, "the level that nobody wants any more", 30);
  game.Frames(5);
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), 0);
}

TEST(DebugMenuTest, ARaceIsWonByAPress) {
  DeveloperGame game;
  game.OpenPage("Win level");
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsCompleted(); }, "the end of the race",
                 20);
  EXPECT_EQ(Level::Current()->PlayerCarPlaceInRace(), 1);

  // Listens from here on, after the first win, so ends counts the second press alone.
  const Ref<Object> listener = New<Object>();
  int ends = 0;
  The::RaceEvents()->PlayerFinished += {listener, [&] { ++ends; }};
  game.OpenPage("Win level");
  game.Seconds(1);
  EXPECT_EQ(ends, 0) << "it was rewarded already";
}

TEST(DebugMenuTest, TheGameBeginsAnewUnderItsMenu) {
  DeveloperGame game;
  game.WaitForScreen<StartScreenUI>();
  game.OpenPage("Restart game");
  // Subscribed before the press, so the event can't be missed. Waiting for a level alone wouldn't
  // do, as the one from before the restart would pass for it.
  const Ref<Object> listener = New<Object>();
  bool isRestarted = false;
  The::ApplicationEvents()->GameRestarted += {listener, [&] { isRestarted = true; }};
  game.Press("CloudSaveDataDownloadedPopupUI/Restart");
  game.WaitUntil([&] { return isRestarted; }, "the restart");
  game.WaitForLevel();
  game.WaitForScreen<StartScreenUI>();
  // The menu has to open and close in the new game as it did in the old one.
  game.OpenMenu();
  EXPECT_TRUE(game.Menu().IsOpen());
  game.PressBack();
  EXPECT_FALSE(game.Menu().IsOpen());
}

TEST(DebugMenuTest, ABotDrivesForThePlayer) {
  DeveloperGame game;
  game.OpenPage("togglePlayerBot");
  game.Press("Main/Back");
  game.Frames(2);
  // Starts the race without a touch, so the distance below is the work of the bot.
  The::LevelSetupUtility()->StartupLevelAtOnce();
  game.Seconds(8);
  EXPECT_GT(game.Car().DistanceFromStart(), 50);
  game.OpenPage("togglePlayerBot");
  // The label names what the next press will do: Enable means that the bot is off now.
  EXPECT_EQ(game.Words("Actions/togglePlayerBot"), "Enable player bot");
  game.Press("Main/Back");
  game.Frames(2);
  // Switching the bot off takes his driving behaviour from the car altogether.
  EXPECT_FALSE(game.Car().Get<AIIndependentCarBehaviour>());
}

TEST(DebugMenuTest, ZombiesBurstUntilTheirBloodIsSwitchedOff) {
  DeveloperGame game;
  // The special level is set for the next change of level, so the present one has to be left
  // before the zombies are there.
  The::LevelChanger()->SetSelectedSpecialLevel(The::SpecialLevelsConfig()->LevelConfigs().front());
  game.WaitForNextLevel();
  game.OpenPage("Zombies' blood");  // does nothing yet
  game.Menu().CloseDebugMenu();
  The::LevelSetupUtility()->StartupLevelAtOnce();
  game.Frames(5);
  const auto zombies = ZombiesOnLevel::Instance()->ZombieObstacleInteractionBehaviours();
  // Two are needed, because a zombie that has burst can't be used for the second check.
  ASSERT_GE(zombies.size(), 2u);
  // Raises the chance to 100 to leave nothing to luck and then lets the car touch the zombie. One
  // that burst is switched off, which is what the result tells.
  const auto bursts = [&](size_t zombie) {
    zombies[zombie]->chanceToExplode = 100;
    zombies[zombie]->OnInteraction(&game.Car().sceneObject());
    return !zombies[zombie]->sceneObject().ActiveSelf();
  };
  EXPECT_TRUE(bursts(0));
  // Now that there are zombies, the switch works: the first burst in spite of the earlier press,
  // and the second stays as it is.
  game.OpenPage("Zombies' blood");
  EXPECT_FALSE(bursts(1));
}

TEST(DebugMenuTest, TheSkyGivesWayToColours) {
  DeveloperGame game;
  game.OpenMenu();
  // Gives the label after the press, which names the next step and not the present one. The round
  // is green, blue and then the sky again.
  const auto press = [&] {
    game.Press("Actions/toggleChromakeyButton");
    return game.Words("Actions/toggleChromakeyButton");
  };
  const auto background = [] { return The::CameraAnimator()->Camera()->BackgroundColor(); };
  // Kept to show that the third press brings back the very colour from before.
  const Color sky = background();
  EXPECT_EQ(press(), "Enable Chromakey: Blue");
  EXPECT_EQ(background(), Color(0, 1, 0, 1));
  EXPECT_FALSE(Environment::Current().sky);
  EXPECT_EQ(press(), "Disable Chromakey");
  EXPECT_EQ(press(), "Enable Chromakey: Green");
  EXPECT_EQ(background(), sky);
  EXPECT_TRUE(Environment::Current().sky);
}

TEST(DebugMenuTest, AnExceptionReachesWhoeverReportsIt) {
  DeveloperGame game;
  game.OpenPage("Test exception");
  EXPECT_NE(game.TakeLog().find("Test exception. Time: "), std::string::npos);
  // The exception goes to the log and leaves the menu usable.
  EXPECT_TRUE(game.Menu().IsOpen());
}

TEST(DebugMenuTest, TheInterfaceIsHiddenForPictures) {
  DeveloperGame game;
  game.WaitForScreen<StartScreenUI>();
  // Asks the canvas above the component and not whether the object is active, since hiding
  // switches off the drawing and leaves the objects alone.
  const auto isDrawn = [](const Ref<Component>& component) {
    return component->sceneObject().GetInParents<Canvas>()->Enabled();
  };
  const Ref<Component> ui = The::UIController(), rates = Scene::FindFirst<Ortavia::UI::FPSIndicatorWidget>(),
                       downloads = Instantiate(Assets::Get<DownloadBarUI>("UI/Screen/DownloadBarUI"));
  // The first round hides the interface and the second shows it again. The value of the loop is
  // what is expected after the press.
  for (const bool isSeen : {false, true}) {
    game.OpenPage("Game UI");
    game.Press("Main/Back");
    game.Seconds(1);
    game.Look(isSeen ? "debug-ui-on" : "debug-ui-off");
    EXPECT_EQ(isDrawn(ui), isSeen);
    EXPECT_EQ(isDrawn(rates), isSeen);
    EXPECT_EQ(isDrawn(downloads), isSeen);
  }
  // This button hides the developers' frame rates and leaves the game's own interface on the
  // screen.
  game.OpenPage("Debug UI");
  EXPECT_TRUE(isDrawn(ui));
  EXPECT_FALSE(isDrawn(rates));
}

TEST(DebugMenuTest, EveryButtonMayBePressedAtAnyTime) {
  DeveloperGame game;
  game.OpenMenu();
  // The names are gathered before the presses, because the menu is closed and opened again between
  // them and the buttons are then looked up by name.
  std::vector<std::string> names;
  for (const Ref<SceneObject>& button : game.Find("Content/Actions").transform().Children())
    names.push_back(button->Name());
  game.Menu().CloseDebugMenu();
  for (const bool races : {false, true}) {
    for (const std::string& name : names) {
      if (name == "Test exception" || name == "Load cloud save") continue;  // they say so in the log
      // Both buttons end a race, and on the start screen there is none to end.
      if (!races && (name == "Finish level" || name == "Win level")) continue;
      SCOPED_TRACE(name + (races ? " in a race" : " on the start screen"));
      // An earlier button may have ended or replaced the level. A new race is started then, so
      // that the next button finds one to be pressed in.
      if (races && !Level::Current()) {
        game.WaitForLevel();
        game.StartRace();
        game.Seconds(0.5);
        Input::Release();
        game.Frames(2);
      }
      game.OpenPage(name);
      game.Frames(3);
      // An empty log is the proof: whatever the button does, it mustn't complain, neither at once
      // nor half a second after the menu is closed.
      EXPECT_EQ(game.TakeLog(), "");
      // One of the buttons may have opened the console, which has to be out of the way before the
      // next press.
      if (Scene::FindObject("Logger/Console")) game.Press("Console/Close");
      if (game.Menu().IsOpen()) game.Menu().CloseDebugMenu();
      game.Seconds(0.5);
      EXPECT_EQ(game.TakeLog(), "");
    }
  }
}

// ---- Its pages ----

TEST(DebugMenuTest, TwoPagesOfOneClassMakeNoMenu) {
  DeveloperGame game;
  const Ref<SceneObject> second = SceneObject::MakeRect("Second");
  // Kept inactive while it is put together, so that the menu first wakes with both pages already
  // under it.
  second->SetActive(false);
  const Ref<DebugMenuUI> menu = second->Add<DebugMenuUI>();
  menu->currentLevelNameTextField = SceneObject::MakeRect("Title", &second->transform())->Add<Text>();
  const Ref<SceneObject> page = Assets::Get<SceneObject>("UI/Debug/AddressablesDebugMenu");
  for (int i = 0; i < 2; ++i) Instantiate(page, &second->transform());
  // Waking, the menu meets the same class of page twice. It names the class in the log and
  // switches itself off.
  second->SetActive(true);
  EXPECT_FALSE(second->ActiveSelf());
  EXPECT_NE(game.TakeLog().find("the debug menu has two pages AddressablesDebugMenu"), std::string::npos);
}

TEST(DebugMenuTest, ACheatPutsThePlayerIntoAGroup) {
  DeveloperGame game;
  // A restriction that nobody passes, for the test that has to be refused because of it.
  struct Refuses : SerializableRestriction {
    bool IsPasses() const override { return false; }
  };
  auto& tests = ParametersOf<AbTestParameters>()->data.tests.data;
  // Adds a test with its groups. The returned pointer is good until the next add, which may move
  // the tests in memory, so the callers use it at once.
  const auto add = [&](const char* name, const std::vector<std::pair<const char*, int>>& groups) {
    AbTestDefinition& test = tests.emplace_back();
    test.testName = name;
    for (const auto& [group, weight] : groups) {
      test.groups.data.emplace_back().groupName = group;
      test.groups.data.back().weight = weight;
    }
    return &test;
  };
  // Of these four tests three cheats come about: "prices: high", "old: a" and "others: b". The
  // group with weight 0, the one without a name and the test without a name give none, while an
  // inactive or restricted test still gets its cheat.
  add("prices", {{"high", 1}, {"none", 0}, {"", 1}});
  add("old", {{"a", 1}})->isActive = false;
  add("others", {{"b", 1}})->restriction = New<Refuses>();
  add("", {{"c", 1}});
  const Ref<Cheats::CheatsGenerator> registry = New<Cheats::CheatsGenerator>();
  registry->Initialize({New<Cheats::AbTestCheatsRegistrar>()});
  const auto cheats = registry->GetCheats({"AB tests"});
  // Three cheats from the tests above and 21 more that stand under the same tag.
  ASSERT_EQ(cheats.size(), 3u + 21);
  // Checks the name, runs the cheat and tells which test and group are now in force, or an empty
  // text if there is none.
  const auto execute = [&](size_t index, const char* name) {
    EXPECT_EQ(cheats[index]->Name(), name);
    cheats[index]->Execute();
    const std::optional<AbTestInfo> now = The::ProjectConfigsService()->CurrentTestInfo();
    return now ? now->AbTest + "/" + now->AbGroup : "";
  };
  EXPECT_EQ(execute(0, "prices: high"), "prices/high");
  // A refused cheat leaves the earlier choice in force, hence prices/high once more. The reason
  // goes to the log, a different one for each refusal.
  EXPECT_EQ(execute(1, "old: a"), "prices/high");
  EXPECT_EQ(execute(2, "others: b"), "prices/high");
  EXPECT_EQ(game.TakeLog(),
            "[Cheat][AbTest] 'old: a' can't be applied — test is inactive.\n"
            "[Cheat][AbTest] 'others: b' can't be applied — blocked by restriction.\n");
}

TEST(DebugMenuTest, CheatsStandUnderTheirTags) {
  DeveloperGame game;
  game.OpenPage("Cheats");
  const auto cheats = [&] { return game.Find("Content/Cheats").transform().ChildCount(); };
  // The first category is open from the start and has one cheat for each level.
  EXPECT_EQ(cheats(), The::LevelsConfig()->LevelsCount());
  game.Look("debug-cheats");
  game.Press(game.Find("Content/Categories").transform().Children().at(1));
  game.Frames(2);
  EXPECT_EQ(cheats(), 21);
  // The third cheat of the second category sets the lasting group to 10, and the menu stays open
  // after it.
  game.Press(game.Find("Content/Cheats").transform().Children().at(2));
  EXPECT_EQ(The::PlayerProfile()->AbPersistentGroup(), 10);
  EXPECT_TRUE(game.Menu().IsOpen());
  game.Press("GenericDebugMenu/Back");
  EXPECT_TRUE(Scene::FindObject("DebugMenuUI/Main"));
}

TEST(DebugMenuTest, LiveEventsAreSwitched) {
  LiveGame game(7, "WordRallyNone", {.developmentBuild = true});
  const auto widgets = [] {
    return Scene::FindFirst<LiveOpsEvents::LiveOpsEventsWidgetsContainer>()->transform().ChildCount();
  };
  game.WaitUntil([&] { return widgets() == 2; }, "the widgets");
  game.Press("DebugMenuUI/Open");
  game.Press("Actions/Live events");
  // Finds the button by the id in brackets at the end of its label, because the beginning changes
  // between ON and OFF. It looks anew at each call, so the words are those of the present state.
  const auto event = [&](std::string_view id) -> Ref<SceneObject> {
    for (const Ref<SceneObject>& button : game.Find("Content/Events").transform().Children()) {
      if (button->GetInChildren<Text>()->Value().ends_with(Format(" ({0})", id))) return button;
    }
    throw KeyError(std::string(id));
  };
  const auto words = [&](std::string_view id) { return event(id)->GetInChildren<Text>()->Value(); };
  game.Press("All/Disable All Events");
  game.Frames(2);
  EXPECT_EQ(words("thursday_jackpot"), "OFF Thursday Jackpot (thursday_jackpot)");
  EXPECT_EQ(widgets(), 1) << "only that of the word rally, which keeps to its days";
  // A press on a single event switches it on again, though all were switched off before.
  game.Press(event("thursday_jackpot"));
  EXPECT_EQ(words("thursday_jackpot"), "ON Thursday Jackpot (thursday_jackpot)");
  if (std::getenv("PICTURES")) game.Picture("debug-live");
  game.Press("All/Enable All Events");
  game.Frames(2);
  EXPECT_TRUE(words("lucky_lap").starts_with("ON "));

  const auto rally = ActiveLiveOpsEvent<LiveOpsEvents::LiveOpsEventWordRally>("word_rally");
  ASSERT_TRUE(rally) << "it keeps to its days";
  // Remembers the present word, since the press completes it and the rally has to go on to another
  // step.
  const Ref<LiveOpsEvents::WordRallyStep> word = rally->CurrentStep();
  game.Press("WordRally/Whole word");
  EXPECT_NE(rally->CurrentStep(), word);

  EXPECT_EQ(game.Words("Content/Collectables"), "Collectables bank: default");
  // The usual bank is kept for comparison. The other one arrives after a wait, while the way back
  // takes two frames.
  const Ref<CollectableBank> usual = CollectableBank::Current();
  game.Press("Content/Collectables");
  game.WaitUntil([&] { return CollectableBank::Current() != usual; }, "the other bank");
  EXPECT_EQ(game.Words("Content/Collectables"), "Collectables bank: custom");
  game.Press("Content/Collectables");
  game.Frames(2);
  EXPECT_EQ(CollectableBank::Current(), usual);
}

TEST(DebugMenuTest, ForcedTestsNeedATestAndAGroup) {
  DeveloperGame game;
  game.OpenPage("Tests");
  game.Look("debug-tests");
  // Types a test and its group, applies them and tells what is to be joined, or an empty text if
  // nothing is.
  const auto join = [&](const char* text) {
    game.Get<InputField>("Join/Field")->SetValue(text);
    game.Press("Join/Apply");
    const auto info = The::ProjectConfigsService()->ForceJoinTestInfo();
    return info ? info->AbTest + "/" + info->AbGroup : "";
  };
  // The text has to fall into exactly two parts. One part and three parts are refused, and the log
  // tells how many there were.
  EXPECT_EQ(join("prices"), "");
  EXPECT_EQ(join("prices high now"), "");
  EXPECT_EQ(game.TakeLog(), "incorrect splits count:1\nincorrect splits count:3\n");
  // A comma with a space counts as one separator, and a dot will do as well.
  EXPECT_EQ(join("prices, high"), "prices/high");
  EXPECT_EQ(join("prices.low"), "prices/low");
  game.Press("All/No tests");
  EXPECT_TRUE(The::ProjectConfigsService()->ForceBanishTest());
  // Takes back both the ban on tests and the test joined above.
  game.Press("All/Reset both");
  EXPECT_FALSE(The::ProjectConfigsService()->ForceBanishTest());
  EXPECT_FALSE(The::ProjectConfigsService()->ForceJoinTestInfo());
}

TEST(DebugMenuTest, PartsAndRulesAreGiven) {
  DeveloperGame game;
  game.OpenPage("Car parts");
  game.Look("debug-parts");
  // Pressed twice, the first part of the bank is given twice, so its amount adds up to 2.
  for (int time = 0; time < 2; ++time) game.Press(game.Find("Content/Details").transform().Children().at(0));
  const int first = The::CarDetailsBank()->ItemsT().front()->ID();
  EXPECT_EQ(The::PlayerProfile()->ReceivedCarDetailsData().GetAvailableDetailsAmount(first), 2);
  game.PressBack();

  game.OpenPage("Progression");
  game.Look("debug-progression");
  // A reference to the game's own rules, so it shows the changed number without being fetched
  // again.
  const RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  const int before = rules.ChestOpenLevelCount;
  EXPECT_EQ(game.Words("Chests/Field"), std::to_string(before));
  // A word is no number, and Apply then leaves the rule as it was.
  game.Get<InputField>("Chests/Field")->SetValue("soon");
  game.Press("Chests/Apply");
  EXPECT_EQ(rules.ChestOpenLevelCount, before);
  game.Get<InputField>("Chests/Field")->SetValue("3");
  game.Press("Chests/Apply");
  EXPECT_EQ(rules.ChestOpenLevelCount, 3);
  // The number is counted in seconds from now, so 60 ends the season in a minute.
  game.Get<InputField>("Season/Field")->SetValue("60");
  game.Press("Season/Apply");
  EXPECT_EQ(The::PlayerProfile()->BattlePassData().seasonEndTime,
            UnixTimeProvider::Instance()->UnixTime() + 60);
  game.PressBack();

  game.OpenPage("Content");
  game.Look("debug-content");
  // The label offers to disable, so the automatic download is on at the start, and one press turns
  // it off.
  EXPECT_EQ(game.Words("Content/AutoDownload"), "Disable Automatic Levels Content Download");
  game.Press("Content/AutoDownload");
  EXPECT_FALSE(The::LevelContentDownloadManager()->IsAutomaticLevelsContentDownloadEnabled());
}

TEST(DebugMenuTest, ContentIsLookedForAndForgotten) {
  // Made before the game and so destroyed after it, which keeps it there as long as the game may
  // ask.
  const TestServer server;  // gives the network its time
  DeveloperGame game({.beforeTheFirstFrame = [] { OwnBackend::Start(); }});
  const Ref<Object> listener = New<Object>();
  std::string said;
  // Gathers the log in one text, because the answers come in their own time. Declared after that
  // text, the subscription is gone before the text it writes to.
  const Subscription log =
      LogListeners().Subscribe({listener, [&](const LogEntry& entry) { said += entry.text + "\n"; }});
  game.OpenPage("Content");
  game.Press("Content/Catalog");
  // The cache is cleared only after the catalogs have answered, so the two requests don't mix.
  game.WaitUntil([&] { return said.find("Catalogs to update: ") != said.npos; }, "the catalogs", 30);
  game.Press("Content/Cache");
  game.WaitUntil([&] { return said.find("The cache of downloaded content is cleared") != said.npos; },
                 "the end");
  game.Press("Content/AllConfigs");
  EXPECT_TRUE(ConfigFilesCrc32Parameters::ForceLoadAllRemoteConfigFiles());
}

TEST(DebugMenuTest, AMonthGetsTokens) {
  SeasonGame game;
  // This game comes without the menu, so the cheats and the menu are put into it by hand.
  The::SetCheatsGenerator(New<Cheats::CheatsGenerator>());
  Instantiate(Assets::Get<SceneObject>("UI/DebugMenuUI"));
  game.Press("DebugMenuUI/Open");
  game.Press("Actions/Months");
  game.Look("debug-months");
  const auto month = SeasonGame::Season();
  // The first entry is the month being played, the one whose tokens are counted here.
  const Ref<SceneObject> shown = game.Find("Content/Events").transform().Children().at(0);
  const int before = month->AcquiredTokens();
  game.Press(Ref<SceneObject>(&shown->transform().Find("plus1")->sceneObject()));
  EXPECT_EQ(month->AcquiredTokens(), before + 1);
  game.Press("All/Begin anew");
  EXPECT_EQ(month->AcquiredTokens(), 0);
}

TEST(DebugMenuTest, AJoystickTellsHowFarItIsDragged) {
  DeveloperGame game;
  const Ref<SceneObject> canvas = SceneObject::MakeRect("Above");
  // The high order puts the joystick above the other canvases, so that touches reach it first.
  canvas->Add<Canvas>()->sortingOrder = 30'000;
  const Ref<SceneObject> stick =
      Instantiate(Assets::Get<SceneObject>("UI/Debug/Joystick"), &canvas->transform());
  const Ref<DebugJoystick> joystick = stick->GetInChildren<DebugJoystick>();
  std::vector<Vec2> told;
  // Keeps each value told, so the latest one can be compared after each move.
  joystick->OnValueChanged += {joystick, [&](Vec2 value) { told.push_back(value); }};
  game.Frames(1);
  const Vec2 middle(joystick->rect().PointToWorld(Vec3(joystick->rect().Rect().Center(), 0)));
  // Half the width of the joystick in pixels of the screen: its own size is in units of the canvas
  // and has to be scaled.
  const float half = joystick->rect().Size().x / 2 * canvas->Get<Canvas>()->ScaleFactor();
  Input::Press(middle);
  game.Frames(2);
  // With a half of 100 pixels the finger goes up by 50, which tells about 0.5. The tolerance
  // allows for rounding on the way.
  Input::Move(middle + Vec2(0, half / 2));
  game.Frames(2);
  ASSERT_FALSE(told.empty());
  EXPECT_NEAR(told.back().y, 0.5f, 0.05f);
  // Dragged twice as far as the edge, the joystick still tells 1 and not 2.
  Input::Move(middle + Vec2(half * 2, 0));
  game.Frames(2);
  EXPECT_EQ(told.back(), Vec2(1, 0));
  // Letting go has to be told as well, as a zero, and the handle returns to the middle.
  Input::Release();
  game.Frames(2);
  EXPECT_EQ(told.back(), Vec2(0));
  EXPECT_EQ(joystick->handle->AnchoredPosition(), Vec2(0));
}
