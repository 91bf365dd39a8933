// Live events as the player meets them.
#include <gtest/gtest.h>

#include "Sources/game/Collectables/Core/CollectableCurrency.h"
#include "Sources/game/Collectables/SecretBox/CollectableSecretBox.h"
#include "Sources/game/Collectables/SuperMysterizer/CollectableSuperMysterizer.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "tests/Sources/game/LiveOpsEvents/LiveGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(LiveEventsGameTest, TheWidgetLeadsToTheCasesAndToTheirExplanation) {
  LiveGame game(6);
  // Closing the popups also tells which came and in what order: the explanation of the daily
  // record first, then the event of the day.
  EXPECT_EQ(game.ClosePopups(), "UILiveOpsPopupRecordOfTheDayTutorial UILiveOpsPopupCaseChaseBasic ");
  game.Look("Friday");
  // The cases end at 23:45, so the game begins a little after noon.
  EXPECT_EQ(game.Words("CaseChaseWidget"), "11h 44m");
  const auto widget = game.Get<Ortavia::UI::AnimatedButton>("CaseChaseWidget");
  // Both clicks come before the popup can open, so the second one must not queue it again.
  for (int presses = 0; presses < 2; ++presses) widget->Clicked();
  game.WaitForPopup("UILiveOpsPopupCaseChaseBasic");
  EXPECT_FALSE(The::UIController()->Popups().IsAnyPopupInQueue()) << "it comes once";
  game.Look("Cases");
  game.Press("Info");
  game.WaitForPopup("UILiveOpsPopupCaseChaseTutorial");
  // The explanation leads back to the popup it was opened from, whose own button then leads out to
  // the start screen.
  game.Press("Go");
  game.WaitForPopup("UILiveOpsPopupCaseChaseBasic");
  game.Press("Go");
  game.WaitUntil([&] { return !game.Popup(); }, "the start screen is free");
}

TEST(LiveEventsGameTest, ItsWindowsGoWithTheEvent) {
  // Once with the event's popup alone, and once with its explanation opened from there.
  for (const bool isExplained : {false, true}) {
    LiveGame game(6);
    game.ClosePopups();
    game.Press("CaseChaseWidget");
    game.WaitForPopup("UILiveOpsPopupCaseChaseBasic");
    if (isExplained) {
      game.Press("Info");
      game.WaitForPopup("UILiveOpsPopupCaseChaseTutorial");
    }
    // From noon this goes past midnight, and so past the end at 23:45.
    game.clock.Advance(12 * 3600);
    game.WaitUntil([&] { return !game.Popup(); }, "nothing speaks of it any more", 3);
    // Nothing may come back from the queue after the windows have closed.
    game.Seconds(1);
    EXPECT_FALSE(game.Popup());
  }
}

TEST(LiveEventsGameTest, TheCarOfTheWeekIsBoughtInTheGarage) {
  LiveGame game(3);
  EXPECT_EQ(game.ClosePopups(), "UILiveOpsPopupRecordOfTheDayTutorial UILiveOpsPopupCarBonus ");
  game.Look("Tuesday");
  game.Press("CarBonusWidget");
  game.WaitForPopup("UILiveOpsPopupCarBonus");
  game.Look("CarBonus");
  // The event stores the id of its car here. It must be one that the player doesn't own, or there
  // would be nothing to buy.
  const int carId = int(Preferences::Whole("CarBonusSelectedCar"));
  EXPECT_FALSE(The::PlayerProfile()->CarDatas().IsReceived(carId));
  game.Press("Go");
  game.WaitForScreen<GarageScreenUI_BV>();
  game.Look("CarBonusGarage");
}

TEST(LiveEventsGameTest, ARaceInTheCarOfTheWeekPaysThreefold) {
  LiveGame game(3);
  const auto bonus = ActiveLiveOpsEvent<LiveOpsEvents::LiveOpsEventCarBonus>("car_bonus");
  game.ClosePopups();
  // The usual multiplier is 2. With 3, the result shows that the race reads the event's config.
  static_cast<LiveOpsEvents::LiveOpsEventConfigCarBonus&>(*bonus->Config()).data.cashMultiplier = 3;
  // The bonus counts only in the event's own car, so the car that the player already drives is
  // made the car of the week.
  Preferences::SetWhole("CarBonusSelectedCar", The::PlayerProfile()->SelectedCarID());
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
  game.WaitForScreen<LevelCompletedUIA>();
  game.Look("CarBonusResults");
  const auto race =
      As<LevelCompletedUIA::Parameters>(The::UIController()->CurrentActiveScreenUI()->WindowParameters());
  // Only the reward for the race is multiplied; the coins picked up on the road are added once. A
  // reward of 100 and 20 coins would make 3 * 100 + 20 = 320.
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(),
            3 * race->rewardBlockData.currencyReward + race->rewardBlockData.collectedCurrency);
  EXPECT_EQ(The::PlayerProfile()->DailyChallengeCoinsAmount(), The::PlayerProfile()->CurrencyAmount())
      << "all of it counts for the day's record";
  game.GoOn();
  game.WaitForLevel();
}

TEST(LiveEventsGameTest, TheCarOfTheWeekIsToldOfAgainAfterSevenRaces) {
  LiveGame game(3);
  game.ClosePopups();
  const auto bonus = ActiveLiveOpsEvent<LiveOpsEvents::LiveOpsEventCarBonus>("car_bonus");
  // The popup has already been shown on the way in. Until seven more levels are completed,
  // ExecuteView has nothing to show and is done within two frames.
  for (int races = 0; races < 7; ++races) {
    const Task<bool> shown = bonus->ExecuteView();
    game.Frames(2);
    ASSERT_TRUE(shown.Done()) << races;
    // No race is run: the event that tells of a completed level is enough to count it.
    The::LevelEvents()->LevelCompleted.Invoke(true);
  }
  const Task<bool> shown = bonus->ExecuteView();
  game.WaitForPopup("UILiveOpsPopupCarBonus");
  game.ClosePopups();
  // This time a popup did open, and the task has to end once it is closed; otherwise whoever waits
  // for the view would wait for good.
  EXPECT_TRUE(shown.Done());
}

TEST(LiveEventsGameTest, APrizeOfTheDayIsClaimedAndAnotherOneComesAfterTheDay) {
  LiveGame game(9);
  EXPECT_EQ(game.ClosePopups(), "UILiveOpsPopupRecordOfTheDayTutorial UILiveOpsPopupLuckyLap ");
  PlayerProfile& profile = *The::PlayerProfile();
  // Between the third prize at 250 and the fourth at 450. Neither these stars nor the coins below
  // are money: the player's balance stays 0 until a prize is claimed.
  profile.AddDailyChallengeStars(300, ECurrencyIncomeSource::LevelCompletion, -1);
  profile.AddDailyChallengeCoins(700, ECurrencyIncomeSource::LevelCompletion, -1);
  game.Press("record_of_the_day");
  game.WaitForPopup("UILiveOpsPopupRecordOfTheDay");
  game.Seconds(2.5);
  game.Look("Record");
  EXPECT_EQ(game.Words("UILiveOpsPopupRecordOfTheDay/Time"), "11h 58m");
  const auto area = [&](const char* name) {
    return static_cast<RectTransform&>(game.Find(name).transform()).WorldRect();
  };
  const Rect bar = area("Stars/RecordLadder/Way");
  // The bar fills from its lower edge upwards, so its end is that edge plus the filled part of its
  // height. This can be compared with the middles of the prizes beside it.
  const float end = bar.y + bar.height * game.Get<Image>("Stars/RecordLadder/Way/Fill")->fillAmount;
  EXPECT_GT(end, area("Stars/RecordLadder/Prizes/Prize3/Pill").Center().y) << "250 stars are reached";
  EXPECT_LT(end, area("Stars/RecordLadder/Prizes/Prize4/Pill").Center().y) << "450 are not";
  const auto isClaimClosed = [] { return !Scene::FindObject("UILiveOpsPopupRecordOfTheDayChestRewards"); };
  game.Press("Stars/RecordLadder/Prizes/Prize2");
  game.Look("RecordClaim");
  // There are three ways out of the claim: back leaves it open, Later closes it and pays nothing,
  // and only Claim pays.
  game.PressBack();
  game.Seconds(1);
  EXPECT_FALSE(isClaimClosed()) << "the way back claims nothing unseen";
  game.Press("UILiveOpsPopupRecordOfTheDayChestRewards/Later");
  game.WaitUntil(isClaimClosed, "the ladders");
  EXPECT_EQ(profile.CurrencyAmount(), 0);
  game.Press("Stars/RecordLadder/Prizes/Prize2");
  game.Press("UILiveOpsPopupRecordOfTheDayChestRewards/Claim");
  game.WaitUntil(isClaimClosed, "the ladders");
  EXPECT_EQ(profile.CurrencyAmount(), 60);
  game.Look("RecordClaimed");
  game.Press("UILiveOpsPopupRecordOfTheDay/Close");
  game.WaitUntil([&] { return !game.Popup(); }, "the start screen is free");
  game.Look("RecordWidget");
  // The sticker counts the prizes that are reached but not yet claimed.
  EXPECT_EQ(game.Words("record_of_the_day/Sticker"), "3");

  // Past midnight the day is over, but its prizes aren't lost: the widget stays for them and now
  // opens the popup with what is left.
  game.clock.Advance(12 * 3600);
  game.Seconds(2);
  EXPECT_EQ(game.Words("record_of_the_day"), "3") << "prizes, and no time left";
  game.Press("record_of_the_day");
  game.WaitForPopup("UILiveOpsPopupRecordOfTheDayFinishRewards");
  game.Look("RecordLeft");
  game.PressBack();
  game.Seconds(1);
  EXPECT_EQ(profile.CurrencyAmount(), 60) << "nothing comes unseen";
  game.Press("UILiveOpsPopupRecordOfTheDayFinishRewards/Claim");
  game.WaitUntil([&] { return !game.Popup(); }, "the start screen is free");
  // The prizes that were left raise the balance from 60 to 110.
  EXPECT_EQ(profile.CurrencyAmount(), 110);
  // Only after the old prizes are settled does the next day begin, with its stars back at 0.
  game.Seconds(2);
  EXPECT_EQ(profile.DailyChallengeStarAmount(), 0);
  EXPECT_TRUE(ActiveLiveOpsEvent("record_of_the_day")->IsEventTriggered()) << "the next day";
}

TEST(LiveEventsGameTest, WidgetsKeepTheirPlacesFromDayToDay) {
  LiveGame game(7);
  game.ClosePopups();
  const auto place = [&](const char* widget) { return game.Find(widget).transform().SiblingIndex(); };
  ASSERT_LT(place("record_of_the_day"), place("WordRallyWidget"));
  // The widget of the new day has the same name, so the old object is kept to tell that it was
  // really replaced.
  const Ref<SceneObject> yesterdays = Scene::FindObject("record_of_the_day");
  game.clock.Advance(12 * 3600);
  game.Seconds(3);
  game.ClosePopups();
  EXPECT_NE(Scene::FindObject("record_of_the_day"), yesterdays);
  // A new widget that was simply added at the end would come after its neighbour; it has to take
  // the place of the old one.
  EXPECT_LT(place("record_of_the_day"), place("WordRallyWidget"));
}

TEST(LiveEventsGameTest, TheWidgetsFollowACloudSave) {
  LiveGame game(6);
  game.ClosePopups();
  const auto widget = [&] { return game.Get<LiveOpsEvents::UILiveOpsWidget>("CaseChaseWidget"); };
  const auto load = [&](const std::string& save) {
    // The whole profile is exchanged while the game runs, and the events are made anew with it. A
    // widget that kept its old event would show one that no longer runs.
    The::EventManager()->EventPlayerProfileSetFromCloud().Invoke(PlayerProfile::FromJson(save));
    game.Seconds(2);
  };
  const Ref<LiveOpsEvents::ILiveOpsEvent> before = widget()->Event();
  load(R"({"m_PlayedLevelsCount":30,"m_PlayedLevelsMainCount":30})");
  EXPECT_NE(widget()->Event(), before);
  EXPECT_EQ(widget()->Event(), ActiveLiveOpsEvent("case_chase"));
  // An empty save has no levels played, so the widget has to go even though it is still Friday.
  load("{}");
  EXPECT_FALSE(Scene::FindObject("CaseChaseWidget")) << "a new player has no events";
}

TEST(LiveEventsGameTest, AnEventThatEndsWhileItsWidgetLoadsLeavesNone) {
  LiveGame game(6);
  game.ClosePopups();
  LiveOpsEvents::LiveOpsEventConfig& cases = *ActiveLiveOpsEvent("case_chase")->Config();
  // Regaining focus makes the service look at its events at once. Off, on and off again therefore
  // happen without a frame between them, and the event has ended before the widget of the second
  // call can finish loading. When it arrives, it must not stay.
  const auto set = [&](bool enabled) {
    cases.SetEnabled(enabled);
    The::AppLifecycleProvider()->OnAppFocus()(true);
  };
  set(false);
  set(true);
  set(false);
  game.Seconds(0.5);
  EXPECT_FALSE(Scene::FindObject("CaseChaseWidget"));
}

TEST(LiveEventsGameTest, WhatTheDayBringsLiesOnTheFirstRoad) {
  // Day 2 is a Monday, 3 a Tuesday and 6 a Friday. Each needs a game of its own, since the things
  // are looked for on the first road after the start. The coins lie there whatever the day.
  for (const auto& [day, cases, mysteries] : {std::tuple{2, 0, 4}, {3, 0, 0}, {6, 1, 0}}) {
    LiveGame game(day);
    EXPECT_EQ(int(Scene::FindAll<CollectableSecretBox>().size()), cases) << day;
    EXPECT_EQ(int(Scene::FindAll<CollectableSuperMysterizer>().size()), mysteries) << day;
    EXPECT_GT(Scene::FindAll<CollectableCurrency>().size(), 20u) << "coins";
  }
}
