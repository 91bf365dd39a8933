// What follows the results of a race: the bar toward the next item, chests, and the way on.
#include <gtest/gtest.h>

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Level/CompletedBossLevelUIScreenFlow.h"
#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"
#include "Sources/game/Level/OpenSecretBoxUIScreenFlow.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/BossUnlockScreenUI.h"
#include "Sources/game/Screens/CarsOfferScreenUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedRewardPopup.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UnlockChestScreenUI.h"
#include "Sources/game/Screens/UnlockProgressScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelUIScreenFlows.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelFailedScreenUI.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/Race/Ladder.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;
using AdEnd = sdk::StandInAds::Outcome;

namespace {

// Runs the flows that follow a race inside a running game. A test starts a flow itself, presses
// buttons by their path in the scene, lets game time pass and then looks at the counter of
// completed flows, the profile and the window on screen. The rules it changes are those the game
// reads, so they have to be set before the flow starts.
class AfterRaceTest : public testing::Test {
 protected:
  AfterRaceTest() {
    game.StartRace();  // the results show who is in it
    game.Seconds(1);
    Input::Release();
    // Keeps chests out of the way of tests that are not about them. Those that are set this to the
    // player's present count, which makes a chest due at once.
    Rules().LevelsToShowFirstChest = 100;
    // Ids are joined without a space, so an empty text means that no item was refused.
    The::ItemEvents()->ItemLost += {listener, [this](int id, auto&&...) { lost += std::to_string(id); }};
  }

  static RewardsAndProgressionData& Rules() {
    return ParametersOf<RewardsAndProgressionGameParameters>()->data;
  }
  static PlayerProfile& Profile() { return *The::PlayerProfile(); }
  template <class Item>
  static bool Has(const Item& reward) {
    return UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID);
  }
  static bool IsSeen(const char* name) { return bool(Scene::FindObject(name)); }
  template <class Window>
  void WaitFor(double seconds = 5) {
    game.WaitUntil([] { return The::UIController()->IsOnScreen<Window>(); }, TypeOf<Window>().name, seconds);
  }

  /// A race has ended, and its results are behind the player.
  void FinishRace() {
    // Kept in a field so that a test can stop it later. The data object is shared by all flows of
    // a test, so what is set in it beforehand counts, and what one race changes is seen by the
    // next.
    flow = New<CompletedRaceLevelUIScreenFlow>(data);
    flow->Start({listener, [this] { ++completed; }});
    game.Press("LevelCompletedUIA/Continue");
  }
  // Brings about what the tests need for an ad after the results: the setting is on, the player's
  // no-ads flow is at its second step, two levels are completed, and the first cooldown has
  // passed. Call it before FinishRace().
  void AllowAdsAfterRaces() {
    The::AdsParameters()->data.InterstitialAfterRaceResultsEnabled = true;
    Profile().NoAdsFlowPlayerData().currentStep = NoAdsFlowStep::Step2;
    for (int level = 0; level < 2; ++level) The::LevelChanger()->OnLevelCompleted(true, 1);
    game.Seconds(The::AdsParameters()->data.InterstitialFirstShowCooldown, 0.1);
  }
  // The ad must be loaded and its outcome set before the press, as the press starts it. The seven
  // seconds are for the ad and for what the screen does after it.
  void WatchAd(std::string_view button, AdEnd outcome) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    sdk::StandIns::Ads().outcome = outcome;
    game.Press(button);
    game.Seconds(7);
  }
  void Picture(const std::string& name) {
    // The same variable decides below whether the game draws at all, so the two must be changed
    // together.
    if (std::getenv("PICTURES")) game.Picture(name);
  }

  // Stands before the other fields, so it is made first and destroyed last, when the flow, the
  // data and the listener are already gone. The ad formats are set in the hook because they have
  // to be there before the first frame.
  RaceGame game{{.bots = false, .picture = std::getenv("PICTURES") != nullptr, .beforeTheFirstFrame = [] {
                   sdk::StandIns::Ads().offers = { sdk::AdFormat::Rewarded, sdk::AdFormat::Interstitial };
                 }}};
  Ref<Object> listener = New<Object>();
  Ref<CompletedRaceLevelUIScreenFlow::Data> data = New<CompletedRaceLevelUIScreenFlow::Data>();
  Ref<CompletedRaceLevelUIScreenFlow> flow;
  int completed = 0;
  std::string lost;
};

}  // namespace

TEST_F(AfterRaceTest, TwoRacesFillTheBarAndAnAdGivesTheItem) {
  // A copy, as the helper moves on to another reward once this one is given.
  const ProgressReward item = Rules().ProgressRewards[0];
  FinishRace();
  WaitFor<UnlockProgressScreenUI>();
  // A race fills half of the bar, so the first ends at 50% and the second makes it full.
  game.WaitUntil([&] { return game.Words("Bar") == "50%"; }, "half of it");
  Picture("Progress");
  // The flow isn't over while the bar is still shown; a moment later it ends without a press.
  EXPECT_EQ(completed, 0);
  EXPECT_TRUE(IsSeen("UnlockProgressScreenUI/Progress/Hint"));
  game.Seconds(0.6);
  EXPECT_EQ(completed, 1) << "it goes on by itself";

  FinishRace();
  WaitFor<UnlockProgressScreenUI>();
  EXPECT_FALSE(IsSeen("UnlockProgressScreenUI/Progress/Hint")) << "this one was enough";
  game.WaitUntil([] { return IsSeen("Unlocked"); }, "a full bar");
  game.Seconds(1);
  Picture("Unlocked");
  // An ad that is closed early gives nothing, but it leaves the offer open, so the same button
  // works again. It doesn't count as a refusal either, which is why nothing is lost at the end.
  WatchAd("Unlocked/Watch", AdEnd::ClosedEarly);
  EXPECT_FALSE(Has(item));
  EXPECT_EQ(completed, 1);
  WatchAd("Unlocked/Watch", AdEnd::Watched);
  EXPECT_TRUE(Has(item));
  EXPECT_EQ(completed, 2);
  EXPECT_EQ(lost, "");
}

TEST_F(AfterRaceTest, APrizeSpeaksThePlayersLanguage) {
  // Changed before the flow starts, so that the screen is opened in the new language.
  The::LocalizationProvider()->ChangeLanguage(Ortavia::Localization::ELocaleLanguage::Japanese);
  FinishRace();
  WaitFor<UnlockProgressScreenUI>();
  EXPECT_EQ(game.Words("UnlockProgressScreenUI/Prize/Pill/Words"), "ミント");
}

// The step of the bar is stored as soon as the level is completed, while the results are still
// shown. The event is raised by hand to have the profile as it would be if the player left at that
// moment.
TEST_F(AfterRaceTest, WhoEndsTheGameOnTheResultsKeepsHisStep) {
  for (int race = 0; race < 2; ++race) {
    flow = New<CompletedRaceLevelUIScreenFlow>(data);
    flow->Start({listener, [this] { ++completed; }});
    The::LevelEvents()->LevelCompleted.Invoke(true);
    // Both rounds expect 0.5. The first goes from 0 to 0.5. The second would reach 1, but that is
    // not stored before the prize has been seen, so a player who leaves now doesn't miss the
    // offer.
    EXPECT_EQ(Profile().UnlockProgress().CurrentProgress(), 0.5f)
        << "a full one waits until its prize is seen";
    game.Press("LevelCompletedUIA/Continue");
    WaitFor<UnlockProgressScreenUI>();
    game.WaitUntil([this] { return completed == 1 || IsSeen("Unlocked"); }, "a step of the bar");
  }
  game.Press("UnlockProgressScreenUI/Unlocked/Refuse");
  game.WaitUntil([this] { return completed == 2; }, "the end");
  // Refusing the prize ends this bar, and the next one begins empty.
  EXPECT_EQ(Profile().UnlockProgress().CurrentProgress(), 0);
}

TEST_F(AfterRaceTest, WhoIsInAHurryIsOfferedTheItemAndARefusedOneComesLast) {
  const int item = Rules().ProgressRewards[0].ItemID;
  // One race now fills the whole bar, so the offer comes right after it.
  Rules().DefaultProgressUnlockStep = 1;
  FinishRace();
  // Hurrying past the bar must not skip the offer: the next press still finds its refusal button.
  game.Press("UnlockProgressScreenUI/Progress/Continue");
  game.Press("UnlockProgressScreenUI/Unlocked/Refuse");
  game.Seconds(3);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(lost, std::to_string(item));
  // The refused item goes to the end of the line, so the second reward is now the next.
  EXPECT_EQ(UnlockProgressHelper::GetNextRewardItem(), &Rules().ProgressRewards[1]);
}

TEST_F(AfterRaceTest, TheFirstChestIsFreeWhicheverItIs) {
  // Without progress rewards no bar comes between the results and the chests.
  Rules().ProgressRewards.clear();
  Rules().LevelsToShowFirstChest = Profile().CompletedRegularAndBossLevelsCount();
  const ChestReward item = Rules().ChestRewards[0];
  FinishRace();
  WaitFor<UnlockChestScreenUI>();
  game.Seconds(1);
  Picture("Chests");
  game.Tap(game.Get<Image>("Right/Closed/Chest")->rect().WorldRect().Center());  // not the plate below
  // Too short for the first chest to be done. The second tap must neither open the left chest nor
  // start an ad, so after seven seconds its button for an ad is still there.
  game.Seconds(0.2);
  game.Tap(game.Get<Image>("Left/Closed/Chest")->rect().WorldRect().Center());
  game.Seconds(7);
  EXPECT_TRUE(IsSeen("Left/Closed/Watch")) << "a quick second tap asks for no ad";
  // The first chest opened gives the item, here the right one, so the place of a chest doesn't
  // decide what is in it. Opening it also uses up the free choice, and the others ask for an ad.
  EXPECT_TRUE(Has(item)) << "the item is in the first one of all";
  EXPECT_FALSE(IsSeen("GrandPrize/Sticker")) << "it is no longer to be won";
  EXPECT_FALSE(IsSeen("Left/Closed/Free"));
  Picture("ChestsOpen");
  // Closing the ad early leaves the money at 0. Each ad that is watched to the end then adds one
  // ChestCurrencyReward, and the flow ends with the third chest.
  WatchAd("Left/Closed/Watch", AdEnd::ClosedEarly);
  EXPECT_EQ(Profile().CurrencyAmount(), 0);
  WatchAd("Left/Closed/Watch", AdEnd::Watched);
  EXPECT_EQ(Profile().CurrencyAmount(), Rules().ChestCurrencyReward);
  EXPECT_EQ(completed, 0);
  WatchAd("Middle/Closed/Watch", AdEnd::Watched);
  EXPECT_EQ(Profile().CurrencyAmount(), 2 * Rules().ChestCurrencyReward);
  EXPECT_EQ(completed, 1) << "there is nothing left to open";
  // The count of completed levels hasn't changed since, so the chests of this level are already
  // used up.
  FinishRace();
  game.Seconds(3);
  EXPECT_EQ(completed, 2) << "the same level again brings no other chests";
}

TEST_F(AfterRaceTest, ChestsWaitForWhoEndsTheGameBeforeThem) {
  Rules().ProgressRewards.clear();
  Rules().LevelsToShowFirstChest = Profile().CompletedRegularAndBossLevelsCount();
  flow = New<CompletedRaceLevelUIScreenFlow>(data);
  flow->Start({listener, [this] { ++completed; }});
  The::LevelEvents()->LevelCompleted.Invoke(true);
  // Writing the profile out and reading it back gives what a restart at this moment would find.
  // One copy is taken on the results and another on the chest screen, before a chest is opened.
  const Ref<PlayerProfile> savedOnResults = PlayerProfile::FromJson(Profile().ToJson());
  game.Press("LevelCompletedUIA/Continue");
  WaitFor<UnlockChestScreenUI>();
  const Ref<PlayerProfile> saved = PlayerProfile::FromJson(Profile().ToJson());
  game.Press("Left/Closed/Free");
  The::LevelChanger()->OnLevelCompleted(true, 1);  // the next race
  // Both copies must still be owed their chest, even though the game has gone on by a race. The
  // live profile has opened it and must not get it twice.
  EXPECT_TRUE(UnlockChestHelper::ProceedUnlockable(savedOnResults->UnlockChest()));
  EXPECT_TRUE(UnlockChestHelper::ProceedUnlockable(saved->UnlockChest()));
  EXPECT_FALSE(UnlockChestHelper::ProceedUnlockable(Profile().UnlockChest())) << "he has had it";
}

TEST_F(AfterRaceTest, APrizeThatWasLeftBehindComesLast) {
  Rules().ProgressRewards.clear();
  Rules().LevelsToShowFirstChest = Profile().CompletedRegularAndBossLevelsCount();
  FinishRace();
  // Leaving without opening anything ends the flow once and puts the missed prize behind the
  // others.
  game.Press("UnlockChestScreenUI/Leave");
  game.Seconds(1);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(UnlockChestHelper::GetNextRewardItem(), &Rules().ChestRewards[1]);
}

// Taps on one spot without a pause, as an impatient player would, and measures how long each offer
// stays before its refusal takes a tap. Each offer is named by the path of its refusal button and
// a function that brings it up.
TEST_F(AfterRaceTest, WhoPressesOnAndOnRefusesNothingThatHeCantHaveRead) {
  Rules().DefaultProgressUnlockStep = 1;
  Rules().BossStartByReward = true;
  Rules().Bosses.emplace_back();
  // Raised so that the limit on screens between races holds none of these offers back.
  The::ViewPriorityParameters()->_limitOfViewsBetweenRaces = 100;
  const auto race = [this] { return New<CompletedRaceLevelUIScreenFlow>(data); };
  const auto show = [](const TypeInfo& screen, const Ref<UIWindowParameters>& parameters) {
    The::UIController()->ChangeScreenUITo(screen, parameters, true);
  };
  struct Offer {
    const char* refusal;
    std::function<void()> comes;
  };
  // The order counts. The chests clear the progress rewards, which the first offer needs, and the
  // rules are not put back between the offers.
  for (const Offer& offer : std::initializer_list<Offer>{
           {"UnlockProgressScreenUI/Unlocked/Refuse", [&] { race()->Start({}); }},
           {"UnlockChestScreenUI/Leave",
            [&] {
              Rules().ProgressRewards.clear();
              Rules().LevelsToShowFirstChest = Profile().CompletedRegularAndBossLevelsCount();
              race()->Start({});
            }},
           {"SecretBoxScreenUI/Continue",
            [&] {
              const RewardItem coins{.RewardItemType = ERewardItemType::Currency, .Amount = 100};
              New<OpenSecretBoxUIScreenFlow>(std::vector{coins})->Start({});
            }},
           {"CarsOfferScreenUI/Later",
            [&] {
              auto cars = New<CarsOfferScreenUI::Parameters>();
              cars->OfferedCars = {2};
              show(TypeOf<CarsOfferScreenUI>(), cars);
            }},
           {"BossUnlockScreenUI/StartByReward/Skip",
            [&] { show(TypeOf<BossUnlockScreenUI>(), New<BossUnlockScreenUI::Parameters>()); }},
           {"SpecialLevelChestRewardScreen/Later", [&] {
              New<CompletedSpecialLevelUIScreenFlow>(The::SpecialLevelsConfig()->LevelConfigs().front())
                  ->Start({});
            }}}) {
    offer.comes();
    // Zero means "not yet" for both times.
    double seenAt = 0, refusedAt = 0;
    // Ends at the refusal or after 15 seconds. If no refusal came, refusedAt is still 0, the
    // difference is zero or negative, and the check below fails.
    for (const double end = Time::Real() + 15; refusedAt == 0 && Time::Real() < end;) {
      game.Tap({540, 170});  // CONTINUE, five times a second
      game.Seconds(0.16);
      // The handler is added once, when the button is first found; after that the loop just goes
      // on tapping.
      if (seenAt > 0 || !IsSeen(offer.refusal)) continue;
      seenAt = Time::Real();
      game.Get<Ortavia::UI::AnimatedButton>(offer.refusal)->Clicked +=
          {listener, [&] { refusedAt = Time::Real(); }};
    }
    // The refusal must wait long enough to be read but not seem dead: seen at 10.0, it may react
    // at 10.9, but not at 10.5 or 11.5.
    EXPECT_GT(refusedAt - seenAt, 0.75) << offer.refusal;
    EXPECT_LT(refusedAt - seenAt, 1.3) << offer.refusal;
    // Gives the next offer the same screen to start from.
    The::UIController()->ShowStartScreenUI();
    WaitFor<StartScreenUI>();
  }
}

TEST_F(AfterRaceTest, WhoMayRetryDecidesWhetherTheRaceCounts) {
  Rules().UseRetryButtonForCommonLevel = true;
  // This kind of results screen goes by the name LevelCompletedUI, unlike the one that
  // FinishRace() presses on.
  Rules().LevelCompletedUI = ELevelCompletedUI::Base;
  Rules().ProgressRewards.clear();
  // Retry has to come first, because the count of levels is not reset between the rounds: it stays
  // 0 after Retry and becomes 1 after Continue.
  for (const char* choice : {"Retry", "Continue"}) {
    // Set anew each time: a race that is retried takes the unlocked boss back, one that counts
    // keeps it.
    data->bossJustUnlocked = true;
    completed = 0;
    flow = New<CompletedRaceLevelUIScreenFlow>(data);
    flow->Start({listener, [this] { ++completed; }});
    game.Press("LevelCompletedUI/" + std::string(choice));
    game.WaitUntil([&] { return completed == 1; }, "the end");
    const bool counts = choice == std::string("Continue");
    EXPECT_EQ(Profile().CompletedRegularAndBossLevelsCount(), counts ? 1 : 0) << choice;
    EXPECT_EQ(data->bossJustUnlocked, counts) << choice;
    The::UIController()->ShowStartScreenUI();
    WaitFor<StartScreenUI>();
  }
}

TEST_F(AfterRaceTest, TheWayOnBeginsWhileThePitStopStillHidesTheEmptyRoad) {
  auto pitStop = New<CompletedLevelCarUpgradeUIScreenFlow>(data);
  pitStop->Start({listener, [this] { ++completed; }});
  WaitFor<UpgradeScreenUI>();
  // Holds on to this very window, since by the time it hides another one may be the current
  // screen.
  const Ref<UIWindowBase> screen = The::UIController()->CurrentActiveScreenUI();
  game.Press("Foot/Race");
  game.WaitUntil([&] { return screen->IsHidingOrHidden(); }, "it goes");
  // The flow has to end when the window starts to hide, not when it is gone, or the empty road
  // would be seen behind it.
  game.Frames(2);
  EXPECT_EQ(completed, 1);
}

TEST_F(AfterRaceTest, AFlowThatWasStoppedOpensNothingMore) {
  FinishRace();
  WaitFor<UnlockProgressScreenUI>();
  flow->Stop();
  // Longer than the bar needs to go on by itself, so the silence comes from Stop(). The window
  // that was open stays open; a stopped flow just takes no further step.
  game.Seconds(4);
  EXPECT_EQ(completed, 0);
  EXPECT_TRUE(The::UIController()->IsOnScreen<UnlockProgressScreenUI>());
}

TEST_F(AfterRaceTest, AnAdBetweenTheResultsAndTheBarIsWaitedForOnce) {
  AllowAdsAfterRaces();
  int ads = 0;
  The::AdEvents()->AdClosed += {listener, [&](auto&&...) { ++ads; }};
  FinishRace();
  game.Seconds(3);
  EXPECT_FALSE(The::UIController()->IsOnScreen<UnlockProgressScreenUI>()) << "the ad runs";
  WaitFor<UnlockProgressScreenUI>(10);
  // Time for a second ad or a second end to show up, if there were one.
  game.Seconds(5);
  EXPECT_EQ(ads, 1);
  EXPECT_EQ(completed, 1);
}

TEST_F(AfterRaceTest, AFlowThatIsStoppedUnderAnAdGoesOnWithNothing) {
  AllowAdsAfterRaces();
  FinishRace();
  game.Seconds(3);
  flow->Stop();
  // The ad ends within this time. The flow was waiting for it, and its end must not open the bar
  // any more.
  game.Seconds(10);
  EXPECT_FALSE(The::UIController()->IsOnScreen<UnlockProgressScreenUI>());
  EXPECT_EQ(completed, 0);
}

TEST_F(AfterRaceTest, StarsFlyOnTheNextStartScreenOnly) {
  // The score of the race needs a leaderboard to go to.
  The::SetLeaderboardsServiceProvider(New<Ladder>());
  Rules().ProgressRewards.clear();
  data->isDailyChalengeActive = true;
  data->playerRaceScoreAmount = 30;
  FinishRace();
  game.WaitUntil([&] { return completed == 1; }, "the end");
  // The reward has to reach the start screen without the flow that earned it.
  flow = nullptr;
  auto goToStart = [&] {
    The::UIController()->ShowStartScreenUI();
    WaitFor<StartScreenUI>();
  };
  goToStart();
  // Switched on by hand, so that the stars have something to fly to.
  The::UIController()->CurrentActiveScreenUI()->transform().FindBelow("Ladder")->sceneObject().SetActive(
      true);
  game.WaitUntil([] { return IsSeen("LevelCompletedRewardPopup"); }, "the popup");
  EXPECT_EQ(game.Words("LevelCompletedRewardPopup"), "30");
  EXPECT_LT(game.Get<RectTransform>("LevelCompletedRewardPopup/Rewards/Score")->Size().y, 200)
      << "one row alone";
  game.Seconds(0.7);
  // Counts the icons that are in the air under one flight, which is why it is asked a moment after
  // the popup appears.
  auto icons = [&](const char* flight) { return game.Find(flight).transform().Children().size(); };
  EXPECT_EQ(icons("LadderFlight"), 15u);
  EXPECT_EQ(icons("ScoreFlight"), 0u) << "nothing on the start screen would take them";
  Picture("Stars");
  game.WaitUntil([] { return !IsSeen("LevelCompletedRewardPopup"); }, "it closes itself", 5);
  // The stars are shown once: on the second visit the popup must not come back.
  goToStart();
  game.Seconds(1);
  EXPECT_FALSE(IsSeen("LevelCompletedRewardPopup"));
}

// Gives the game screen files that can't be read and expects each flow to reach its end all the
// same, so that a broken screen can't leave the player stuck after a race.
TEST(AfterRaceScreensTest, NoneIsNeededForTheWayOn) {
  std::vector<std::pair<std::string, std::optional<std::string>>> broken;
  for (const char* screen :
       {"LevelCompletedUIA", "UnlockProgressScreenUI", "UnlockChestScreenUI", "UpgradeScreenUI",
        "BossUnlockScreenUI", "BossLevelCompletedUI", "BossMapScreenUI", "BossLevelFailedUI",
        "SpecialLevelChestRewardScreen", "MilitaryBaseModeLevelFailedScreenUI"})
    broken.emplace_back("UI/Screen/" + std::string(screen) + ".json", "{");
  TemporaryFolder folder;
  RaceGame game({.bots = false, .bosses = true, .contentFolder = GameContentWith(folder.path, broken)});
  game.StartRace();
  game.Seconds(1);
  Input::Release();

  // Makes the chests due, so that the race flow meets their broken screen too.
  ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelsToShowFirstChest =
      The::PlayerProfile()->CompletedRegularAndBossLevelsCount();
  auto race = New<CompletedRaceLevelUIScreenFlow::Data>();
  // Brings the boss screens into the way of the race flow as well.
  race->bossJustUnlocked = true;
  auto won = New<CompletedBossLevelUIScreenFlow::Data>(), lost = New<CompletedBossLevelUIScreenFlow::Data>();
  won->isPlayerWon = true;
  const auto mission = The::SpecialLevelsConfig()->LevelConfigs().front();
  const Ref<Object> listener = New<Object>();
  // The flows run one after another in the same game, each with its own counter, so one that hangs
  // fails its own wait.
  for (const Ref<CompletedLevelUIScreenFlow>& flow : std::initializer_list<Ref<CompletedLevelUIScreenFlow>>{
           New<CompletedRaceLevelUIScreenFlow>(race), New<CompletedLevelCarUpgradeUIScreenFlow>(race),
           New<CompletedBossLevelUIScreenFlow>(won), New<CompletedBossLevelUIScreenFlow>(lost),
           New<CompletedSpecialLevelUIScreenFlow>(mission),
           New<FailedSpecialLevelUIScreenFlow>(TypeOf<MilitaryBaseModeLevelFailedScreenUI>(),
                                               FailedSpecialLevelUIScreenFlow::Data{mission, 1})}) {
    int completed = 0;
    flow->Start({listener, [&] { ++completed; }});
    game.WaitUntil([&] { return completed == 1; }, "the way on");
  }
  // Going on must not hide the trouble: the log has to name a screen that failed.
  EXPECT_NE(game.TakeLog().find("LevelCompletedUIA"), std::string::npos);
}

TEST(QueueOfScreens, GoesOnUntilItIsStopped) {
  Driver game;
  // A step that writes down what the queue does to it: its letter when shown and a "!" when
  // hidden. Complete is made public so that the test can end a step by hand.
  struct Step final : CompletedLevelUIScreenFlow {
    Step(std::string& told, char name) : told(told), name(name) {}
    void Show() override { told += name; }
    void Hide() override { told += '!'; }
    using CompletedLevelUIScreenFlow::Complete;
    std::string& told;
    const char name;
  };
  std::string told;
  Ref<Object> listener = New<Object>();
  const Action<> end = {listener, [&] { told += " end "; }};
  // The first round runs to the end and adds "abc end ". The second is stopped while b is shown,
  // which hides b and adds "ab!"; the later calls on b and c then show nothing and don't report an
  // end.
  for (const bool isStopped : {false, true}) {
    auto a = New<Step>(told, 'a'), b = New<Step>(told, 'b'), c = New<Step>(told, 'c');
    auto queue = New<QueueUIScreenFlow>();
    for (const auto& step : {a, b, c}) queue->Enqueue(step);
    queue->Start(end);
    a->Complete();
    // If this counted, the queue would take it for the end of b and show c too early.
    a->Complete();  // counts once
    if (isStopped) queue->Stop();
    b->Complete();
    c->Complete();
  }
  EXPECT_EQ(told, "abc end ab!");
  // A queue without steps has to report its end at once, or whoever waits for it would wait
  // forever.
  New<QueueUIScreenFlow>()->Start(end);
  EXPECT_EQ(told, "abc end ab! end ") << "nothing to show";
}
