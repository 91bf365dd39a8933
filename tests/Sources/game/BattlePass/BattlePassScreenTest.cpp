// The season by touches alone: its first prize, its list, and what it sells.
#include <gtest/gtest.h>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/BattlePass/UI/BattlePassHeader.h"
#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeItem.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/BattlePass/UI/BattlePassViews.h"
#include "Sources/game/Level/CompletedBossLevelUIScreenFlow.h"
#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/DailyGame.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays the battle pass season through its buttons, starting after the tutorial. Reach() and
// EndTime() change the progress directly, while Open() and Claim() go through the screen as a
// player would. The static helpers work on the running game's profile and season, so tests built
// on DailyGame or RaceGame use them too. Open the screen before using List() or Claim(), because
// both read the active screen. The tests then follow where a prize, a purchase or the season's end
// leads, including when the screen can't be loaded.
struct SeasonGame : DailyGame {
  /// Somebody who has had his first prize.
  explicit SeasonGame(std::string contentFolder = {})
      : DailyGame(8, {}, true, [] {}, std::move(contentFolder)) {
    WaitForScreen<StartScreenUI>();
    Progress().SetTutorialWasPresented();
  }

  static BattlePassGameData& Progress() { return The::PlayerProfile()->BattlePassData(); }
  static BattlePassSeason& Season() { return *The::BattlePassManager()->CurrentBattlePassSeason(); }
  // Adds just the difference, so the player stands exactly on the stage's threshold: with 120
  // points and 300 needed, it adds 180. It is meant for stages not yet reached, as the difference
  // would otherwise be negative.
  static void Reach(int stage) {
    const int needed = Season().Stages().GetBattlePassSeasonStageByStageIndex(stage).NeedExperienceToUnlock;
    Progress().AddBattlePassExperience(needed - Progress().currentExperience,
                                       EBattlePassExpIncomeSource::LevelComplete);
  }
  // The end is a Unix time in seconds, so 1 lies just after the start of 1970 and the season is
  // over at once.
  static void EndTime() { Progress().SetSeasonEndTimeFromDebugMenu(1); }
  // The screen can be active before its list is filled, so this waits for both and then two
  // seconds more for things to settle before anything is pressed.
  void Open() {
    Press("StartScreenUI/Right/Season");
    WaitForScreen<BattlePassScreenUI>();
    WaitUntil([] { return List().IsInited(); }, "the stages");
    Seconds(2);
  }
  // Reads the list from the current screen, so it holds only while the battle pass is the active
  // one. Ask again after a change of screen rather than keeping the reference.
  static BattlePassPrizeList& List() {
    return *As<BattlePassScreenUI>(The::UIController()->CurrentActiveScreenUI())->list;
  }
  /// Scrolls there by itself.
  void Claim(int stage, const char* lane) {
    // The place must be in view before it can be pressed. It is then taken by the stage's index
    // and the lane is searched below it, because the lane's name alone would not tell one stage
    // from another.
    List().ScrollToItem(stage, 0);
    Seconds(0.5);
    const auto& place = List().scrollRectAdvanced->SpawnedItemContentContainersReadOnly().at(size_t(stage));
    Press(&place->transform().FindBelow(lane)->sceneObject());
  }
  static bool IsThere(std::string_view path) { return bool(Scene::FindObject(path)); }
};

}  // namespace

TEST(BattlePassScreenTest, ItIsExplainedBeforeTheMonth) {
  // Starts from a saved profile with ten levels played. The wait ends with whichever explanation
  // comes first, so the check after it fails if a popup gets ahead of the arrow.
  RaceGame game({.beforeTheFirstFrame = [] {
    Preferences::SetText("PlayerProfile", R"({"m_PlayedLevelsCount":10,"m_PlayedLevelsMainCount":10})");
    Ortavia::OwnBackend::Start();
  }});
  game.WaitForScreen<StartScreenUI>();
  game.WaitUntil(
      [] {
        return The::UIController()->Popups().ActivePopup() || SeasonGame::IsThere("Season/TutorialArrow");
      },
      "an explanation", 20);
  EXPECT_TRUE(SeasonGame::IsThere("Season/TutorialArrow")) << "no race counts before it";
}

// Walks the whole tutorial: with 7 levels there is no button for the season, and one more level
// brings the arrow. Until the prize is taken the other ways out are blocked, and the tutorial must
// not return after a restart.
TEST(BattlePassScreenTest, TheFirstPrizeIsShownAndThenPointsCount) {
  DailyGame game(7, "BattlePassTutorial");
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(SeasonGame::IsThere("StartScreenUI/Right/Season"));
  game.PlayLevel();
  game.WaitUntil([&] { return SeasonGame::IsThere("Season/TutorialArrow"); }, "the arrow");
  game.Seconds(1);
  game.Look("pass-entry");
  // A non-empty answer names what covers the button, so the start of a race can't be pressed while
  // the arrow points to the season.
  EXPECT_NE(game.Obstacle(Scene::FindObject("StartScreenUI/Start")), "");
  game.Press("StartScreenUI/Right/Season");
  game.WaitForScreen<BattlePassScreenUI>();
  game.Seconds(1);
  game.Look("pass-first-prize");
  // Neither the back key nor the button on the screen may leave before the prize is taken; that
  // the prize can be pressed next shows that the screen is still there.
  game.PressBack();
  EXPECT_NE(game.Obstacle(Scene::FindObject("BattlePassScreenUI/Back")), "");
  const int money = The::PlayerProfile()->CurrencyAmount();
  game.Press("WayRow/Free");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), money + 300);
  game.Press("BattlePassGetPrizePopup/Ok");
  game.Press("BattlePassScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(SeasonGame::IsThere("TutorialArrow"));
  // The race that opened the season was driven before the tutorial ended, so it brings no points.
  // Races after it bring at least 20 each, which makes 40 after the restart.
  EXPECT_EQ(SeasonGame::Progress().currentExperience, 0) << "the race before it didn't count";
  game.PlayLevel();
  EXPECT_GE(SeasonGame::Progress().currentExperience, 20);
  game.Restart();
  game.PlayLevel();
  game.Seconds(2);
  EXPECT_FALSE(SeasonGame::IsThere("TutorialArrow")) << "it comes once";
  EXPECT_GE(SeasonGame::Progress().currentExperience, 40);
}

TEST(BattlePassScreenTest, PopupsComeThoughTheTutorialCantGoOn) {
  TemporaryFolder folder;
  DailyGame game(
      7, "BattlePassTutorial", true, [] {},
      GameContentWith(folder.path, {{"UI/Screen/BattlePassScreenUI.json", "{"}}));
  game.PlayLevel();
  game.WaitUntil([&] { return SeasonGame::IsThere("Season/TutorialArrow"); }, "the arrow");
  game.Press("StartScreenUI/Right/Season");
  game.Seconds(2);
  EXPECT_TRUE(The::UIController()->IsOnScreen<StartScreenUI>());
  // The tutorial mutes popups while it runs. If it gave up without lifting that, no popup would
  // come for the rest of the session.
  EXPECT_FALSE(The::UIController()->Popups().ArePopupsMuted());
  EXPECT_NE(game.TakeLog().find("BattlePassScreenUI"), std::string::npos);
}

TEST(BattlePassScreenTest, AnotherProfileEndsTheTutorial) {
  DailyGame game(7, "BattlePassTutorial");
  game.PlayLevel();
  game.Press("StartScreenUI/Right/Season");
  game.WaitForScreen<BattlePassScreenUI>();
  game.Seconds(1);
  // Keeps hold of the screen, because its back button is checked again after the tutorial has
  // ended.
  const auto screen = As<BattlePassScreenUI>(The::UIController()->CurrentActiveScreenUI());
  EXPECT_FALSE(screen->IsBackButtonEnabled);
  EXPECT_TRUE(The::UIController()->Popups().ArePopupsMuted());
  {
    // Mutes may overlap: this one ends with its block, and the tutorial's own must still be in
    // force afterwards.
    const PopupsMute another;
  }
  EXPECT_TRUE(The::UIController()->Popups().ArePopupsMuted());
  // Disposing of the views ends the tutorial from outside. Within three frames it has to give back
  // the back button and the popups and remove its background, but it must not count as presented.
  The::BattlePassViews()->Dispose();
  game.Frames(3);
  EXPECT_TRUE(screen->IsBackButtonEnabled);
  EXPECT_FALSE(The::UIController()->Popups().ArePopupsMuted());
  EXPECT_FALSE(SeasonGame::IsThere("TutorialBackground"));
  EXPECT_FALSE(SeasonGame::Progress().tutorialWasPresented) << "it comes again";
}

TEST(BattlePassScreenTest, StagesPremiumAndPrizesAreBoughtAndTaken) {
  SeasonGame game;
  game.Reach(5);
  game.Open();
  game.Look("pass-stages");
  // Stages are counted from 0 and shown from 1: index 5 is shown as 6, so the next one reads 7.
  EXPECT_EQ(game.Words("BattlePassScreenUI/Next"), "7");
  PlayerProfile& profile = *The::PlayerProfile();

  game.Claim(1, "Free");
  EXPECT_EQ(SeasonGame::Progress().claimedFreeStages, std::vector{1});
  game.Seconds(0.5);
  game.Look("pass-claimed");
  // Stage 7 isn't reached yet, so pressing its prize opens a popup that is closed again instead of
  // claiming it.
  game.Claim(7, "Free");
  game.Press("BattlePassGetPrizePopup/Close");

  // Brings enough for the stage's price of 1800. The balance is read after it, so the difference
  // further down is the purchase alone.
  profile.AddCurrency(1800, ECurrencyIncomeSource::DebugMenu, -1);
  const int money = profile.CurrencyAmount();
  game.Press("BuyStage");
  game.WaitUntil([] { return SeasonGame::IsThere("From"); }, "what it sells");
  game.Seconds(0.5);
  game.Look("pass-next-stage");
  // Both numbers are joined: "6" and "7" give "67", the shown forms of the indexes 5 and 6.
  EXPECT_EQ(game.Words("From") + game.Words("To"), "67");
  game.Press("BattlePassUnlockNextStagePopup/Buy");
  game.WaitUntil([] { return SeasonGame::Season().Stages().CurrentStageIndex() == 6; }, "the stage");
  EXPECT_EQ(profile.CurrencyAmount(), money - 1800);
  game.Seconds(0.25);
  // Presses the same spot again shortly after the purchase, as a quick double tap would, while the
  // popup may still be closing. What lies beneath must not react.
  game.Tap(Input::Position());
  game.Seconds(1);
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup())
      << "a second press opens nothing below the button";
  game.WaitUntil([&] { return game.Words("BattlePassScreenUI/Next") == "8"; }, "the next one");

  // Pressing a premium prize without owning premium leads to the offer. Buying fails for want of
  // gems; after that 100 are added, and the purchase spends them to the last.
  game.Claim(0, "Premium");
  game.Seconds(1);
  game.Look("pass-premium");
  game.Press("BattlePassPurchasePremiumPopup/Buy");
  game.Seconds(1);
  EXPECT_FALSE(SeasonGame::Season().HasPremium()) << "he has no gems";
  profile.AddPremiumCurrency(100, EPremiumCurrencyIncomeSource::DebugMenu);
  game.Press("BattlePassScreenUI/Get");
  game.Press("BattlePassPurchasePremiumPopup/Buy");
  game.WaitUntil([&] { return !SeasonGame::IsThere("BattlePassScreenUI/Get"); }, "premium");
  EXPECT_EQ(profile.PremiumCurrencyAmount(), 0);
  game.Seconds(2);
  game.Look("pass-owned");
  // Done at once means that no popup is waiting for an answer, since premium is already owned.
  EXPECT_TRUE(SeasonGame::List().battlePassHeader->TryPurchasePremium().Done()) << "he is offered no second";
  game.Claim(2, "Premium");
  EXPECT_EQ(profile.PremiumCurrencyAmount(), 4);
}

TEST(BattlePassScreenTest, ACarLeadsToTheGarageAndTheLastPrizeOutOfTheSeason) {
  SeasonGame game;
  game.Reach(29);
  // The ID of the car that is the free prize of the last stage. Claiming it leaves the season for
  // the garage, with this car selected.
  constexpr int aurora = 30;
  game.Open();
  EXPECT_FALSE(SeasonGame::IsThere("BuyStage")) << "there is no next one";
  game.Claim(29, "Free");
  game.WaitForScreen<GarageScreenUI_BV>();
  EXPECT_EQ(The::PlayerProfile()->SelectedCarID(), aurora);
  game.Press("Back");
  game.WaitForScreen<StartScreenUI>();
  game.Open();

  // Claims stages 1 to 28 directly; 29 was taken before. Stage 0 is left on purpose: its prize is
  // the last one, and claiming it on the screen after the end must lead out and start the next
  // season.
  for (int stage = 1; stage < 29; ++stage) SeasonGame::Season().Claim().ClaimFreeAtStage(stage);
  SeasonGame::EndTime();
  game.Seconds(1);
  EXPECT_EQ(game.Words("Beside/Time"), "0:00:00");
  EXPECT_FALSE(SeasonGame::IsThere("BattlePassScreenUI/Get")) << "premium isn't sold any more";
  game.Claim(0, "Free");
  game.WaitForScreen<StartScreenUI>();
  // Seasons are counted from 0, so the second one has index 1 and its sign shows 2.
  game.WaitUntil([] { return SeasonGame::Progress().currentSeason == 1; }, "the next season");
  game.Open();
  EXPECT_EQ(game.Words("Title/Stripes/Roundel"), "2");
}

TEST(BattlePassScreenTest, AStageReachedInARaceIsShownAndThenTheGameGoesOn) {
  SeasonGame game;
  ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelCompletedUI = ELevelCompletedUI::Base;
  const auto isItem = [](const BattlePassSeasonStage& stage) {
    return stage.BattlePassStageSettings.FreePrizeSettings.BattlePassPrizeType ==
           EBattlePassPrizeType::Customization;
  };
  const auto& all = SeasonGame::Season().Stages().CurrentBattlePassSeasonStages();
  // Takes the first stage whose free prize is an item. If there were none, the index would equal
  // the size and at() below would refuse it.
  const int item = int(std::ranges::find_if(all, isItem) - all.begin());
  // Stops one point short of the stage, so that the points of the race to come are what reaches
  // it.
  SeasonGame::Progress().AddBattlePassExperience(all.at(size_t(item)).NeedExperienceToUnlock - 1,
                                                 EBattlePassExpIncomeSource::LevelComplete);
  game.StartRace();
  // The AI drives the player's car to the finish, so the race ends by itself within the 130
  // seconds allowed below.
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.WaitForScreen<BattlePassScreenUI>(130);
  engine::Input::Release();
  game.WaitUntil([] { return SeasonGame::List().IsInited(); }, "the stages");
  game.Seconds(2);
  game.Claim(item, "Free");
  game.Seconds(2);
  // Claimed on the way out of a race, the item must leave the player on this screen, from where
  // going on leads to the next level.
  EXPECT_TRUE(The::UIController()->IsOnScreen<BattlePassScreenUI>())
      << "the garage would lead to the start screen";
  game.GoOn();
  game.WaitForLevel();
}

TEST(BattlePassScreenTest, WhenItCantBeLoadedTheResultsLeadOn) {
  TemporaryFolder folder;
  SeasonGame game(GameContentWith(folder.path, {{"UI/Screen/BattlePassScreenUI.json", "{"}}));
  RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  rules.LevelCompletedUI = ELevelCompletedUI::Base;
  rules.ProgressRewards.clear();
  game.StartRace();  // the results show who is in it
  game.Seconds(1);
  engine::Input::Release();
  // Reach() adds what is still missing after this point, so the player ends exactly on stage 1.
  // The results below report 1 point, which puts him just under the threshold before the race: the
  // stage counts as newly reached.
  SeasonGame::Progress().AddBattlePassExperience(1, EBattlePassExpIncomeSource::LevelComplete);
  SeasonGame::Reach(1);
  const Ref<Object> listener = New<Object>();
  int completed = 0;
  // Starts the flow, gives the results ten seconds, presses the button if one is named and waits
  // for the callback. The count starts at zero for each flow, so an earlier one can't satisfy the
  // wait.
  const auto follow = [&](const Ref<CompletedLevelUIScreenFlow>& flow, const char* button) {
    completed = 0;
    flow->Start({listener, [&] { ++completed; }});
    game.Seconds(10);
    if (*button) game.Press(button);
    game.WaitUntil([&] { return completed == 1; }, "the way on");
  };
  auto race = New<CompletedRaceLevelUIScreenFlow::Data>();
  race->playerBattlePassExperienceInCommonRaceAmount = 1;
  follow(New<CompletedRaceLevelUIScreenFlow>(race), "");
  rules.UseRetryButtonForCommonLevel = true;
  follow(New<CompletedRaceLevelUIScreenFlow>(race), "LevelCompletedUI/Retry");
  auto victory = New<CompletedBossLevelUIScreenFlow::Data>();
  victory->isPlayerWon = true;
  victory->currencyReward = 10;
  victory->battlePassExperience = 1;
  follow(New<CompletedBossLevelUIScreenFlow>(victory), "BossLevelCompletedUI/Continue");
  // The log must name the screen, which shows that the flows did try to open it and went on in
  // spite of the failure.
  EXPECT_NE(game.TakeLog().find("BattlePassScreenUI"), std::string::npos);
}

TEST(BattlePassScreenTest, TheLastStageIsShownAfterItsRace) {
  SeasonGame game;
  game.StartRace();
  game.Seconds(1);
  engine::Input::Release();
  // Raised during the race and up to the last index, where there is no next stage to show; the
  // screen must come after the results all the same.
  SeasonGame::Reach(SeasonGame::Season().Stages().MaxStageIndex());
  auto victory = New<CompletedBossLevelUIScreenFlow::Data>();
  victory->isPlayerWon = true;
  victory->currencyReward = 10;
  victory->battlePassExperience = 1;
  // Held in a local variable so that the flow stays alive while the results are waited for and
  // pressed.
  const auto results = New<CompletedBossLevelUIScreenFlow>(victory);
  results->Start({});
  game.Seconds(10);
  game.Press("BossLevelCompletedUI/Continue");
  game.WaitForScreen<BattlePassScreenUI>();
}

TEST(BattlePassScreenTest, ASeasonWithoutPrizesLeftEndsUnderThePlayersEyes) {
  SeasonGame game;
  // Without any points the first stage's free prize is the one prize to be had. Once it is taken,
  // the end of the season has nothing left to wait for.
  SeasonGame::Season().Claim().ClaimFreeAtStage(0);
  game.Open();
  // Leaves the offer for the next stage open, so that the end of the season has to close both the
  // popup and the screen.
  game.Press("BuyStage");
  game.Seconds(1);
  SeasonGame::EndTime();
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup());
  game.WaitUntil([] { return SeasonGame::Progress().currentSeason == 1; }, "the next season");
}

TEST(BattlePassScreenTest, WhoComesBackIsToldOnceThatPrizesWait) {
  DailyGame game(8, "BattlePassSeasonOverPopup");
  game.WaitForScreen<StartScreenUI>();
  SeasonGame::Progress().SetTutorialWasPresented();
  SeasonGame::Reach(2);
  SeasonGame::EndTime();
  // Written by hand before the restart, so that the next start finds a season that is over with
  // prizes unclaimed.
  The::PlayerProfile()->Save();
  const auto isTold = [] {
    // The cast gives nothing for another popup, so just this one counts as telling.
    return bool(As<BattlePassSeasonOverPopup>(The::UIController()->Popups().ActivePopup()));
  };
  game.Restart();
  game.WaitUntil(isTold, "it is told");
  game.Seconds(1);
  game.Look("pass-over");
  game.Press("BattlePassSeasonOverPopup/Go");
  game.WaitForScreen<BattlePassScreenUI>();
  // A second restart and another level show that the notice has been remembered, though the prizes
  // are still waiting.
  game.Restart();
  game.PlayLevel();
  game.Seconds(3);
  EXPECT_FALSE(isTold());
}

TEST(BattlePassScreenTest, PremiumIsOfferedOnTheLastDay) {
  DailyGame game(8, "BattlePassPurchasePremiumPopup");
  game.WaitForScreen<StartScreenUI>();
  SeasonGame::Progress().SetTutorialWasPresented();
  // Moves the end of the season relative to now, in seconds, and raises the trigger of a finished
  // race without driving one. With 25 hours left nothing comes, with 23 the offer does. The longer
  // time goes first, as the popup would otherwise still be open.
  const auto comesWithHoursLeft = [&](int hours) {
    SeasonGame::Progress().SetSeasonEndTimeFromDebugMenu(Ortavia::UnixTimeProvider::Instance()->UnixTime() +
                                                         hours * 3600);
    The::ViewTriggerService()->Trigger(EViewTrigger::RaceFinish);
    game.Seconds(2);
    return SeasonGame::IsThere("BattlePassPurchasePremiumPopup");
  };
  EXPECT_FALSE(comesWithHoursLeft(25));
  // Stops the test here if the offer is missing, because the press below needs it.
  ASSERT_TRUE(comesWithHoursLeft(23));
  game.Press("BattlePassPurchasePremiumPopup/Buy");
  game.WaitUntil([] { return SeasonGame::IsThere("NotEnoughMoneyPopupUI"); }, "the way to gems");
}

// Bought from the popup instead of the season's screen, premium must lead to that screen, leave no
// popup on top of it and still allow the way back to the start.
TEST(BattlePassScreenTest, WhoBuysPremiumOnTheLastDaySeesWhatItBrings) {
  DailyGame game(8, "BattlePassPurchasePremiumPopup");
  game.WaitForScreen<StartScreenUI>();
  SeasonGame::Progress().SetTutorialWasPresented();
  The::PlayerProfile()->AddPremiumCurrency(100, EPremiumCurrencyIncomeSource::DebugMenu);
  SeasonGame::Progress().SetSeasonEndTimeFromDebugMenu(Ortavia::UnixTimeProvider::Instance()->UnixTime() +
                                                       23 * 3600);
  The::ViewTriggerService()->Trigger(EViewTrigger::RaceFinish);
  game.Press("BattlePassPurchasePremiumPopup/Buy");
  game.WaitForScreen<BattlePassScreenUI>();
  EXPECT_TRUE(SeasonGame::Season().HasPremium());
  game.Seconds(2);
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup());
  game.Press("BattlePassScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
}

TEST(BattlePassScreenTest, WhatFollowedTheResultsIsForgotten) {
  SeasonGame game;
  // Opens the screen with the parameters that hide it on going back and let nothing follow. The
  // wait below confirms this: the same screen stays current while hiding.
  The::UIController()->ChangeScreenUITo<BattlePassScreenUI>(New<BattlePassScreenUI::Parameters>(
      ETypeOfActionOnBackButton::HideWindow, ETypeOfActionOnWindowHidden::None));
  game.WaitForScreen<BattlePassScreenUI>();
  game.Press("BattlePassScreenUI/Back");
  game.WaitUntil([] { return The::UIController()->CurrentActiveScreenUI()->IsHidingOrHidden(); }, "nothing");
  The::UIController()->ShowStartScreenUI();
  game.WaitForScreen<StartScreenUI>();
  game.Open();
  // Coming back from the store shows the season's screen again. Its back button must now lead to
  // the start screen; if the first parameters were kept, nothing would follow.
  The::UIController()->ChangeScreenUIToStore();
  game.WaitForScreen<StoreScreenUIBase>();
  game.Press("StoreScreenUI/Back");
  game.WaitForScreen<BattlePassScreenUI>();
  game.Press("BattlePassScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
}
