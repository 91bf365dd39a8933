// What is reported of races, of what players get, and of what goes wrong.
#include <gtest/gtest.h>

#include <thread>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Analytics/Services/AnalyticLogServices.h"
#include "Sources/game/Actors/Car/CarCrashData.h"
#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/Collectables/Core/ICollectable.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/SpecialOffers/SpecialOfferEnumerations.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/core/Format.h"
#include "engine/physics/RigidBody.h"
#include "engine/sdk/Purchases.h"
#include "engine/sdk/StandIns.h"
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/Sources/Analytics/Reports.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/ScriptedBundles.h"

using namespace engine;
using namespace Ortavia::Analytics::Velodash;
using namespace Ortavia::Velodash;

static AnalyticPlayerProfile& Profile() { return *AnalyticPlayerProfile::Current(); }

// Keeps its own record of crashes, places and finishing times from the game's events and compares
// the reports with it, so the race may go differently each time.
TEST(EventServicesTest, ARaceIsReportedAsItWas) {
  RaceGame game({});
  Reports reports;
  std::vector<std::string> crashes;
  int place = 0;
  const Ref<Object> listener = New<Object>();
  The::RaceEvents()->CarCrashed += {listener, [&](const Ref<CarActor>& car, const CarCrashData& crash) {
                                      if (car == The::PlayerCar())
                                        crashes.push_back(NameOf(crash.crashReason));
                                    }};
  The::RaceEvents()->PlayerCarPlaceInRaceChanged += {listener, [&](int now) { place = now; }};
  // 0 means not in yet. The check on it keeps the first time of each, so firstBot is that of the
  // best bot and later ones don't replace it.
  double firstBot = 0, player = 0;
  The::RaceEvents()->CarFinished += {listener, [&](const Ref<CarActor>& car) {
                                       double& time = car == The::PlayerCar() ? player : firstBot;
                                       if (time == 0) time = Time::Unscaled();
                                     }};

  game.StartRace();
  const Reports::Report start = reports.Of("LevelStart").at(0);
  EXPECT_EQ(start.values.at("attempt"), "1");
  EXPECT_EQ(start.values.at("cars_in_race"), "8");
  EXPECT_EQ(start.values.at("difficulty"), "Normal");
  game.Seconds(3);
  const RoadSliceNative& road = game.Car().RoadSliceAtPosition();
  // Half the width is the edge of the road, and 3 more is well beside it, so the car can't stay on
  // it.
  game.Car().Rigidbody()->SetPosition(road.ToWorld({road.width * 0.5f + 3, 0.5f, 0}));
  game.WaitUntil([&] { return !crashes.empty(); }, "a crash");
  // Gives the report a frame, as the listener here may hear of the crash before the game's own
  // does.
  game.Frames(1);
  const Reports::Report crash = reports.Of("LevelContinue").at(0);
  EXPECT_EQ(crash.values.at("crash_reason"), crashes[0]);
  EXPECT_EQ(crash.values.at("car_name"), start.values.at("car_name"));

  // Taken after the race has begun and a crash has passed, so the reported time of the attempt
  // must be longer than what is measured from here.
  const double began = Time::Unscaled();
  // Nobody steers in a test, so the car drives itself to the finish.
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.WaitUntil([&] { return !reports.Of("LevelEnd").empty(); }, "the end of the race", 110);
  // Every crash on the way must be there, in the same order, and not just the first.
  EXPECT_EQ(reports.Values("LevelContinue", "crash_reason"), Join(crashes, " "));
  const Reports::Report end = reports.Of("LevelEnd")[0];
  EXPECT_EQ(end.values.at("attempt"), "1");
  EXPECT_EQ(end.values.at("place"), std::to_string(place));
  EXPECT_EQ(end.values.at("is_success"), "1");
  // Hitting an obstacle is no fall: of three crashes with one ObstacleCollision two are falls.
  EXPECT_EQ(end.values.at("falls"),
            std::to_string(crashes.size() - std::ranges::count(crashes, "ObstacleCollision")));
  EXPECT_GT(*TryParse<float>(end.values.at("attempt_time")), float(Time::Unscaled() - began));
  // 0 when the player came in before all bots, never less. The report has two decimals, so it may
  // be off by half a hundredth, and the rest is slack.
  EXPECT_NEAR(*TryParse<double>(end.values.at("player_finish_time_delay")), std::max(player - firstBot, 0.0),
              0.0051);
  EXPECT_TRUE(reports.Values("Funnel", "step_id").starts_with("lvl1_start lvl1_half_finished lvl1_end"))
      << reports.Values("Funnel", "step_id");
  EXPECT_EQ(Profile().completedRegularLevelCount, 1);
}

// Shows the same screen twice, before and after enough levels are done. The first look proves that
// it isn't the screen alone that brings the steps.
TEST(EventServicesTest, MissionsAreAStepOnceTheyAreOpen) {
  RaceGame game({});
  Reports reports;
  The::ApplicationEvents()->StartScreenShowing.Invoke();
  EXPECT_EQ(reports.Values("Funnel", "step_id"), "");
  The::PlayerProfile()->SetCompletedLevelsCount(4);
  The::ApplicationEvents()->StartScreenShowing.Invoke();
  // Only the end is compared, as four completed levels may bring steps of their own before.
  EXPECT_TRUE(reports.Values("Funnel", "step_id")
                  .ends_with("missions_zombie_activated missions_al_dahidir_activated"));
}

TEST(EventServicesTest, ALevelIsMeasuredUntilItsEndWhichIsToldOnce) {
  RaceGame game({.bots = false, .obstacles = false});
  Reports reports;
  game.StartRace();
  game.Seconds(7);
  // The finish is told by hand right after this, so the time is the one the report should hold.
  const double finish = Time::Unscaled();
  The::RaceEvents()->CarFinished.Invoke(The::PlayerCar());
  The::RaceEvents()->PlayerFinished.Invoke();
  game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 2);
  game.Seconds(5);
  // Without bots there is no first time to subtract, so the delay is the whole time up to the
  // finish.
  EXPECT_NEAR(*TryParse<double>(reports.Values("LevelEnd", "player_finish_time_delay")), finish, 0.0051)
      << "nobody came in before";
  EXPECT_EQ(reports.Values("LevelTechPerformance", "timing_id"), "0 1 3 5");
  // The level has been reported as ended, so a second call must add nothing.
  The::LevelEvents()->LevelCompleted.Invoke(true);
  EXPECT_EQ(reports.Of("LevelEnd").size(), 1u);

  reports.Forget();
  // A level that is cleared before its end is no longer measured: the crash and the completion
  // that follow belong to none. The one timing left is that of the start, and two seconds bring no
  // other.
  The::LevelEvents()->LevelStarting.Invoke({.levelIndex = 2, .numberOfCarsInRace = 8});
  The::LevelEvents()->LevelCleared.Invoke();
  The::RaceEvents()->CarCrashed.Invoke(The::PlayerCar(), {});
  game.Seconds(2);
  The::LevelEvents()->LevelCompleted.Invoke(true);
  EXPECT_EQ(reports.Values("LevelTechPerformance", "timing_id"), "0");
  EXPECT_EQ(reports.Of("LevelEnd").size() + reports.Of("LevelContinue").size(), 0u) << "it was left";

  The::LevelEvents()->SpecialLevelStarting.Invoke(
      {.levelID = 1, .levelIndex = -1, .levelType = int(ELevelType::Special)});
  // One zombie is one hit, and more than one is required, so the two numbers can't be mixed up
  // unnoticed. The mission counts as completed all the same.
  The::RaceEvents()->ZombieKilled.Invoke();
  The::LevelEvents()->LevelCompleted.Invoke(false);
  EXPECT_EQ(reports.Values("LevelEnd", "targets_hit"), "1");
  EXPECT_GT(*TryParse<int>(reports.Values("LevelEnd", "targets_required")), 1);
  EXPECT_EQ(Profile().completedMissionCount, 1);
}

TEST(EventServicesTest, WhatPlayersGetAndGiveAwayIsReportedWithTheirBalance) {
  RaceGame game({});
  Reports reports;
  // Two frames pass before reading, so that reports which are made later in a frame are in.
  // Forgetting them afterwards makes each call show what came since the last.
  auto moved = [&] {
    game.Frames(2);
    std::string all;
    for (const Reports::Report& report : reports.Of("ResourceMovement")) {
      for (const char* key :
           {"resource_type", "resource_name", "resource_amount", "resource_balance", "source"})
        all += report.values.at(key) + (std::string_view(key) == "source" ? "\n" : ", ");
    }
    reports.Forget();
    return all;
  };
  PlayerProfile& player = *The::PlayerProfile();
  const int money = player.CurrencyAmount();
  player.AddCurrency(150, ECurrencyIncomeSource::LevelCompletion, 1);
  // The 3 goes into the name of the resource and doesn't multiply: 150 are given and reported, and
  // the balance grows from 150 to 300 over the start.
  player.AddCurrency(150, ECurrencyIncomeSource::LevelCompletion, 3);
  player.TrySpendCurrency(100, ECurrencyOutcomeSource::StorePurchase);
  EXPECT_EQ(moved(), Format("Currency, Gold, 150, {0}, LevelCompletion\n"
                            "Currency_x3, Gold, 150, {1}, LevelCompletion\n"
                            "Currency, Gold, -100, {2}, StorePurchase\n",
                            money + 150, money + 300, money + 200));
  EXPECT_EQ(Profile().currencyAmount, money + 200);
  // The first number is the score before, the second what is added, so the balance reported is 15.
  The::AccountEvents()->LeaderboardsScoreAmountIncreased.Invoke(10, 5, ECurrencyIncomeSource::LevelCompletion,
                                                                1);
  // Spending turns the sign: 2 of 5 charges are reported as -2, and 3 are left.
  The::ItemEvents()->BoosterChargesSpent.Invoke(EBoosterType::Nitro, 5, 2);
  EXPECT_EQ(moved(), "Stars_x1, Stars Leaderboard, 5, 15, LevelCompletion\nBooster, Nitro, -2, 3, Race\n");
  EXPECT_EQ(Profile().nitroAmount, 3);

  UnlockCommonHelper::ReceiveItem(EUnlockableItemType::Car, 2, EUnlockSource::Shop,
                                  EItemUnlockCurrencySource{});
  // A car comes with other items that are reported before it, so the last report is the one to
  // look at.
  EXPECT_TRUE(reports.Values("ItemMovement", "item_type").ends_with("Car")) << "it brings others";
  EXPECT_EQ(reports.Of("ItemMovement").back().values.at("item_balance"),
            std::to_string(player.CarDatas().ReceivedCount()));
}

TEST(EventServicesTest, ReportedBalancesStopAtTheHighestNumber) {
  RaceGame game({});
  Reports reports;
  // One addition of two billion fits an int, whose highest number is 2,147,483,647, but two make
  // four billion. The first round comes close to the bound and the second must stop at it instead
  // of turning negative.
  constexpr int much = 2'000'000'000, most = std::numeric_limits<int>::max();
  PlayerProfile& player = *The::PlayerProfile();
  for (int i = 0; i < 2; ++i) {
    player.AddCurrency(much, ECurrencyIncomeSource::SpecialOffer, -1);
    player.AddPremiumCurrency(much, EPremiumCurrencyIncomeSource::SpecialOffer);
    player.AddAdsSkipTicket(much, EAdsSkipTicketIncomeSource::SpecialOffer);
    player.AddMonthlyEventCurrency(much, EMonthlyEventCurrencyIncomeSource::SpecialOffer, -1);
    player.AddDailyChallengeStars(much, ECurrencyIncomeSource::SpecialOffer, -1);
    player.AddDailyChallengeCoins(much, ECurrencyIncomeSource::SpecialOffer, -1);
    for (EBoosterType type : {EBoosterType::Shield, EBoosterType::Nitro})
      player.BoostersChargesData().AddBoosterCharges(type, much, {});
    // These two events carry the balance before and the amount: 0 and two billion in the first
    // round, two and two billion in the second, so whoever listens has to do the bounded sum.
    The::AccountEvents()->LeaderboardsScoreAmountIncreased.Invoke(i * much, much, {}, -1);
    The::BattlePassEvents()->BattlePassExperienceIncoming.Invoke(i * much, much, {});
    // Two parts for the same spec.
    RewardItem part{.RewardItemType = ERewardItemType::CarDetail, .ItemID = 1 + i, .Amount = much};
    RewardItemExtensions::TryGiveReward(part, ERewardItemSource::SpecialOffer, 1);
  }
  const std::vector<Reports::Report> moved = reports.Of("ResourceMovement");
  // Ten kinds of resources in two rounds. The part isn't among them, as it is reported as an
  // ItemMovement.
  EXPECT_EQ(moved.size(), 20u);
  // The second half is the second round, where each balance has reached the bound.
  for (size_t i = moved.size() / 2; i < moved.size(); ++i)
    EXPECT_EQ(moved[i].values.at("resource_balance"), std::to_string(most))
        << moved[i].values.at("resource_name");
  EXPECT_EQ(reports.Of("ItemMovement").back().values.at("item_balance_related"), std::to_string(most));
  // The profile keeps balances of its own, which must stop there as well and not only in the
  // reports.
  for (int balance : {Profile().currencyAmount, Profile().dailyChallengeStarAmount,
                      Profile().dailyChallengeCoinsAmount, Profile().shieldAmount, Profile().nitroAmount})
    EXPECT_EQ(balance, most);
}

TEST(EventServicesTest, AnOfferIsReportedWithWhatBecameOfIt) {
  RaceGame game({});
  Reports reports;
  StoreEvents& store = *The::StoreEvents();
  const int id = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Money)->Config()->ID();
  // Two seconds between showing and hiding, which the report must give as the time until the
  // player decided.
  auto show = [&](ESpecialOfferPopupCloseStatus end) {
    store.SpecialOfferPopupShown.Invoke(id, EPopupShowingContexts::StartScreen, true);
    game.Seconds(2);
    store.SpecialOfferPopupHidden.Invoke(id, end);
  };
  show(ESpecialOfferPopupCloseStatus::Skip);
  // A skipped offer is reported at once, but one left with Buy waits for the store. That is why
  // there is still one report after the purchase of another product.
  show(ESpecialOfferPopupCloseStatus::Buy);
  const std::string product = reports.Of("OfferView").at(0).values.at("product_id");
  store.StoreProductPurchased.Invoke({.id = "another"});
  EXPECT_EQ(reports.Of("OfferView").size(), 1u);
  store.StoreProductPurchased.Invoke({.id = product});
  // The same offer again, whose purchase now fails. popup_counter goes on to 3, as it counts how
  // often the popup was shown and not how often something was bought.
  show(ESpecialOfferPopupCloseStatus::Buy);
  store.StoreProductPurchaseFailed.Invoke({.id = product});
  EXPECT_EQ(reports.Values("OfferView", "result"), "None Sucessful Failed");
  EXPECT_EQ(reports.Values("OfferView", "popup_counter"), "1 2 3");
  EXPECT_EQ(reports.Of("OfferView")[0].values.at("purchase_placement"), "StartScreen");
  EXPECT_NEAR(*TryParse<float>(reports.Of("OfferView")[0].values.at("time_till_action")), 2, 0.1);

  reports.Forget();
  // Two offers wait for the store at the same time, and each must be settled by its own product
  // and not by whichever purchase comes first.
  const auto boosters = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Boosters)->Config();
  for (int offer : {id, boosters->ID()}) {
    store.SpecialOfferPopupShown.Invoke(offer, EPopupShowingContexts::StartScreen, true);
    store.SpecialOfferPopupHidden.Invoke(offer, ESpecialOfferPopupCloseStatus::Buy);
  }
  store.StoreProductPurchased.Invoke({.id = product});
  store.StoreProductPurchased.Invoke(
      {.id = The::StoreProductManager()->GetProduct(boosters->data.productStoreName)->Id()});
  EXPECT_EQ(reports.Values("OfferView", "result"), "Sucessful Sucessful");

  reports.Forget();
  // The 987 must come back as the end of the product's id, which shows that it is made from what
  // the event carries.
  The::WindowEvents()->CarOfferScreenShown.Invoke({1, 987}, "level");
  The::WindowEvents()->CarOfferScreenHidden.Invoke(true);
  EXPECT_EQ(reports.Values("OfferView", "result"), "Successful");
  EXPECT_TRUE(reports.Values("OfferView", "product_id").ends_with(",com.ortavia.velodash.caroffer_soft.987"));
  game.TakeLog();  // two that nobody knows
}

TEST(EventServicesTest, AdsAreReportedFromTheirLoadToTheirPay) {
  RaceGame game({});
  // Waits until those loads are over, so that they neither appear in the reports nor change the
  // count taken below.
  game.Seconds(3);  // the game loads its own
  Reports reports;
  AdEvents& ads = *The::AdEvents();
  const AdRevenue revenue{.networkName = "net", .placement = "x2", .revenue = 0.5};
  // The count is kept in the profile and may not be 0 by now, so the index is compared with it and
  // not with a fixed number.
  const int loads = Profile().rewardedAdLoadingCount;
  ads.AdFetchStart.Invoke(EAdType::Rewarded);
  // Banners are not followed: the three steps expected below all belong to the rewarded ad.
  ads.AdFetchStart.Invoke(EAdType::Banner);
  game.Seconds(2);
  ads.AdFetchEnd.Invoke(EAdType::Rewarded, "net");
  ads.AdStarted.Invoke(EAdType::Rewarded, "x2");
  game.Seconds(12.5);
  ads.AdRevenue.Invoke(EAdType::Rewarded, revenue);
  ads.AdClosed.Invoke(EAdType::Rewarded, AdFinishResult::UserRewarded, revenue);
  // Closed a second time, which must add neither a report nor another 12.5 seconds to the time
  // spent on ads.
  ads.AdClosed.Invoke(EAdType::Rewarded, AdFinishResult::UserClosed, revenue);
  EXPECT_EQ(reports.Values("AdFlow", "status"), "Fetch Loaded Impression");
  EXPECT_EQ(reports.Of("AdFlow")[0].values.at("fetch_index"), std::to_string(loads + 1));
  EXPECT_EQ(reports.Values("AdView", "result"), "Start PaidbyAdNetwork Complete");
  // Starts at 0, rises to 1 with the revenue and stays there when the ad is closed.
  EXPECT_EQ(reports.Values("AdView", "ad_paid_views_rewarded"), "0 1 1");
  EXPECT_NEAR(*TryParse<float>(reports.Of("AdView")[2].values.at("view_time")), 12.5, 0.1);
  EXPECT_NEAR(Profile().totalAdRewardTime, 12.5, 0.1);
  // The ad is noted as the trigger of a session, so that a start which follows from it can be told
  // from others.
  EXPECT_EQ(Profile().SessionTrigger, "ad");
}

TEST(EventServicesTest, ASlowDownloadIsReportedWhileItLasts) {
  RaceGame game({});
  Reports reports;
  const auto before = The::BundlesService();
  auto bundles = New<RiruzuraVozav::Bundles::ScriptedBundles>();
  // 1,536,000 bytes are 1,500 times 1,024, the number expected below. What is 0 is on the device
  // already, and "unknown" has no entry at all; neither may be reported.
  bundles->sizes = {{"slow", 1'536'000}, {"fast", 1'536'000}, {"here", 0}};
  The::SetBundlesService(bundles);
  DownloadEvents& downloads = *The::DownloadEvents();
  for (const char* asset : {"slow", "fast", "here", "unknown"})
    downloads.DownloadAddressablesStarted.Invoke(asset);
  // "fast" is done after 10 seconds, before it counts as slow. "slow" goes on to 20 and is
  // reported on the way.
  game.Seconds(10);
  for (const char* asset : {"fast", "here", "unknown"})
    downloads.DownloadAddressablesFinished.Invoke(asset, true);
  game.Seconds(10);
  downloads.DownloadAddressablesFinished.Invoke("slow", false);
  // A second try for the same asset after a failure, so its report says attempt 2 while the others
  // stay at 1.
  downloads.DownloadAddressablesStarted.Invoke("slow");
  game.Seconds(1);
  downloads.DownloadAddressablesFinished.Invoke("slow", true);
  // Put back before the checks, so that the game ends with the service it began with.
  The::SetBundlesService(before);
  EXPECT_EQ(reports.Values("AssetDownload", "asset"), "fast slow slow slow");
  EXPECT_EQ(reports.Values("AssetDownload", "status"),
            "finished_ok low_download_speed finished_fail finished_ok");
  EXPECT_EQ(reports.Values("AssetDownload", "attempts"), "1 1 1 2");
  EXPECT_EQ(reports.Values("AssetDownload", "k_bytes"), "1500 1500 1500 1500");
  // The second report is the one about the low speed. It comes 15 seconds after the start of the
  // download, once, and doesn't wait for the end.
  EXPECT_NEAR(*TryParse<float>(reports.Of("AssetDownload")[1].values.at("load_time")), 15, 0.1);
}

TEST(EventServicesTest, AnswersAboutNotificationsAreReportedAsButtons) {
  RaceGame game({});
  Reports reports;
  using enum SoftNotificationRequestSource;
  NotificationEvents& events = *The::NotificationEvents();
  // The source decides the first part of a button's name and the answer the last: allowed in the
  // popup gives NotificationCustomAllow, refused in the short form NotificationCustomShortLater.
  events.SoftNotificationPopupAction.Invoke(true, popup);
  events.SoftNotificationPopupAction.Invoke(false, softAsk);
  // The system's own question is reported as a screen and not as a button, with the short form as
  // the one before it.
  events.NotificationSystemPromtShow.Invoke(softAsk);
  events.NotificationSystemPromptResult.Invoke(false, softAsk);
  events.SettingsNotificationsToggled.Invoke(false);
  EXPECT_EQ(reports.Values("ButtonPressed", "button"),
            "NotificationCustomAllow NotificationCustomShortLater NotificationSystemDecline "
            "SettingsAllowNotifications");
  EXPECT_EQ(reports.Values("ScreenShow", "previous_screen_type"), "NotificationCustomShort");
}

TEST(EventServicesTest, EachMinuteOfPlayTellsItsPicturesASecond) {
  RaceGame game({});
  Reports reports;
  // Steps of a tenth of a second make 10 pictures a second. 130 seconds hold two whole minutes,
  // and the 10 left over are not reported.
  game.Seconds(130, 0.1);
  // Only the last value is compared, as the first minute may hold frames from before these steps.
  EXPECT_TRUE(reports.Values("MinuteFps", "average_fps").ends_with("10"));
  EXPECT_EQ(reports.Of("MinuteFps").size(), 2u);
  EXPECT_EQ(reports.Of("MinuteFps")[0].values.at("ping_batch"), "0");
}

TEST(EventServicesTest, ExceptionsAreReportedButNotThoseOfTheReportItself) {
  RaceGame game({});
  Reports reports;
  LogException(std::make_exception_ptr(RangeError("too far")));
  // The second comes from another thread, which has ended before the frame that reports it. Both
  // must arrive, in the order in which they were thrown.
  std::thread([] { LogException(std::make_exception_ptr(StateError("too late"))); }).join();
  game.Frames(1);
  EXPECT_EQ(reports.Values("UnityExceptions", "exception_type"), "engine::RangeError engine::StateError");
  // The last one came from outside the main thread, and that is told in place of a scene.
  EXPECT_TRUE(reports.Values("UnityExceptions", "scene").ends_with(" thread"));
  EXPECT_TRUE(
      reports.Of("UnityExceptions")[0].values.at("exception_body").starts_with("RangeError: too far"));

  using RiruzuraVozav::AnalyticService::AnalyticsService;
  // A service without a container has no events, so each attempt to report the exception fails and
  // is logged itself. If that were reported in turn it would never end; two frames are enough to
  // show that it does.
  auto knowsNoEvent = New<AnalyticsService>(RiruzuraVozav::Base::MakeAreaLogger("", "", ""), nullptr);
  auto failing = New<AnalyticLogService>(knowsNoEvent);
  LogException(std::make_exception_ptr(RangeError("too near")));
  game.Frames(2);
  failing->Dispose();
  knowsNoEvent->Dispose();
  // Taking the log also removes the expected complaint from it.
  EXPECT_NE(game.TakeLog().find("not registered"), std::string::npos);
}

TEST(EventServicesTest, StepsOfTheStartAreNamedByTheirPlace) {
  // Has a case for each rule: a depth of 2 takes in "check" but not "deep", items of a list get
  // their index after the name, and "note" has no elapsedMs and is left out.
  const json::Value tree = json::Parse(R"({
      "login": {"elapsedMs": 5, "children": {"check": {"elapsedMs": 2, "children": {"deep": {"elapsedMs": 1}}}}},
      "config": [{"elapsedMs": 1}, {"elapsedMs": 3.5}], "note": 7})");
  std::string all;
  for (const auto& [key, value] : AnalyticsPerformanceLoggerService::ConvertToParameters(tree, 2))
    all += key + " " + value.ToText() + "\n";
  EXPECT_EQ(all,
            "pl__login__elapsedMs 5\npl__login__check__elapsedMs 2\n"
            "pl__config_0__elapsedMs 1\npl__config_1__elapsedMs 3.5\n");
}

TEST(EventServicesTest, WhatHappensToFewPlayersIsReportedToo) {
  RaceGame game({});
  Reports reports;
  using sdk::AdFormat;
  // Three clicks but two reports, since a click on a banner isn't told.
  for (AdFormat format : {AdFormat::Rewarded, AdFormat::Banner, AdFormat::Interstitial})
    sdk::StandIns::Ads().Clicked({.format = format, .network = "House ads", .placement = "x2"});
  EXPECT_EQ(reports.Values("AdView", "result"), "Click Click");
  EXPECT_EQ(reports.Values("AdView", "ad_type"), "Rewarded Interstitial");

  // The first is the test that was left and the second the one that is entered, so one change
  // gives two reports.
  The::ProjectConfigsService()->OnAbTestChanged(AbTestInfo{.AbTest = "prices", .AbGroup = "low"},
                                                AbTestInfo{.AbTest = "garage", .AbGroup = "new"});
  EXPECT_EQ(reports.Values("ABTest", "status"), "finished started");
  EXPECT_EQ(reports.Values("ABTest", "test"), "prices garage");

  HardSoftUpdateService& updates = *The::HardSoftUpdateService();
  updates.OnShownUpdatePopup(EHardSoftUpdateType::SoftUpdate);
  // Closing without going to the update is not reported, so of three calls only the first and the
  // last appear.
  updates.OnClosedUpdatePopup(EHardSoftUpdateType::SoftUpdate, false);
  updates.OnClosedUpdatePopup(EHardSoftUpdateType::SoftUpdate, true);
  EXPECT_EQ(reports.Values("UpdateInfo", "status"), "shown attempt_update");

  The::LevelEvents()->LevelCompletedBonusMeterClicked.Invoke(1.5f);
  EXPECT_EQ(reports.Values("ResultsBonusMeter", "rate"), "1.5");

  Ortavia::Events::EventBus& bus = The::EventManager()->Bus();
  // These go over the event bus and not through the event objects used above, so they show that
  // the reports listen to both.
  bus.Invoke(MonthlyEvent::MonthlyEventContentDownloadCompleted{"june", true, 2});
  EXPECT_EQ(reports.Values("MonthlyEventContentDownloadCompleted", "monthly_event_id"), "june");
  bus.Invoke(ContentUpdatePopupShown{.ContentId = "june"});
  EXPECT_EQ(reports.Values("ContentUpdatePopupShown", "content_id"), "june");
  bus.Invoke(ContentUpdatePopupAction{.ContentId = "june", .Action = ContentUpdatePopupActionType::Retry});
  EXPECT_EQ(reports.Values("ContentUpdatePopupAction", "action"), "Retry");
}

TEST(EventServicesTest, APrizeHasAName) {
  RaceGame game({});
  Reports reports;
  RewardItem part;
  part.RewardItemType = ERewardItemType::CarDetail;
  part.ItemID = 2;
  The::DailyEvents()->DailyQuestsChestRewardReceived.Invoke(part);
  // The name is made of the item's own, its rarity and its kind, joined by underscores, so a
  // report can be read without the table of items.
  EXPECT_EQ(reports.Of("DailyChestReward").at(0).values.at("reward"), "Sport Steering Rack_Rare_CarDetail");
}
