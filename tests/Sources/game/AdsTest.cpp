// Ads in the running game, which has its stand-ins for the networks.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/GoogleInGameAds/GoogleInGameAd3DComponent.h"
#include "Sources/game/Level/CrashInterstitial.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/NoAdsFlow/UI/NoAdsBannerOverlayUI.h"
#include "Sources/game/NoAdsFlow/UI/NoAdsIndicator.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/audio/Audio.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandInAds;
using sdk::StandIns;

namespace {

class AdsGame : public RaceGame {
 public:
  // The base is constructed before the handlers are added, so events raised during its
  // construction are not in the log. Settings that must hold from the start therefore go into the
  // callback or the content folder, not into the test's body.
  explicit AdsGame(std::function<void()> beforeTheFirstFrame = {}, std::string contentFolder = {})
      : RaceGame({.contentFolder = std::move(contentFolder),
                  .beforeTheFirstFrame = std::move(beforeTheFirstFrame)}) {
    AdEvents& events = *The::AdEvents();
    // Notes whether the music is still off at the moment of closing. The expected lines end in a
    // space and not in "muted", which means the music must be back before AdClosed is raised.
    events.AdClosed += {listener_, [this](EAdType type, AdFinishResult result, const AdRevenue& revenue) {
                          const std::string_view sound = audio::State("Music") == "Off" ? "muted" : "";
                          Hear(NameOf(type), NameOf(result), revenue.placement, sound);
                        }};
    events.AdPlacementView += {listener_, [this](EAdType, const std::string& name) { Hear("View", name); }};
    events.BannerShow += {listener_, [this] { Hear("BannerShow"); }};
    events.BannerHide += {listener_, [this] { Hear("BannerHide"); }};
  }
  // Taking the text also clears it, so a call whose result is ignored serves to drop lines that no
  // longer matter.
  std::string Heard() { return std::exchange(heard_, ""); }
  AdsController& Ads() { return *The::AdsController(); }

 private:
  // Joins the words with single spaces and ends the line. The separator is left out at the start
  // of a line, but an empty word still gets one: "Rewarded", "Failed", "", "" become "Rewarded
  // Failed" with two spaces after it.
  template <class... Words>
  void Hear(const Words&... words) {
    ((heard_ += heard_.empty() || heard_.ends_with('\n') ? "" : " ", heard_ += words), ...);
    heard_ += '\n';
  }
  std::string heard_;
  Ref<Object> listener_ = New<Object>();
};

}  // namespace

TEST(AdsTest, AnAdGivesItsRewardOnlyToWhoWatchesIt) {
  AdsGame game;
  game.WaitUntil([&] { return game.Ads().IsRewardedAvailable({}); }, "an ad is loaded");
  struct {
    StandInAds::Outcome outcome;
    const char* heard;
  } cases[] = {{StandInAds::Outcome::Watched,
                "Rewarded UserRewarded raceresult_x2 \nRewarded UserClosed raceresult_x2 \n"},
               {StandInAds::Outcome::ClosedEarly, "Rewarded UserClosed raceresult_x2 \n"},
               {StandInAds::Outcome::Failed, "Rewarded Failed raceresult_x2 \n"}};
  // A show uses up the loaded ad, so a turn ends by waiting for the next one; otherwise the
  // following outcome could meet an empty slot. A watched ad closes twice, first with the reward
  // and then as closed, while the other two outcomes give one line without a reward.
  for (const auto& c : cases) {
    StandIns::Ads().outcome = c.outcome;
    game.Ads().ShowRewarded(EAdPlacementType::LevelCompleteDoubleReward);
    EXPECT_EQ(audio::State("Music"), "Off");
    game.Seconds(5.5);
    EXPECT_EQ(game.Heard(), c.heard);
    game.WaitUntil([&] { return game.Ads().IsRewardedAvailable({}); }, "the next one is loaded");
  }
  // The loop has just left one ad loaded, so the first show below still succeeds and merely uses
  // it up. With no fills nothing replaces it, and the second show has to report its failure within
  // three frames, without leaving the music off.
  StandIns::Ads().fills = false;
  StandIns::Ads().outcome = StandInAds::Outcome::Watched;
  game.Ads().ShowRewarded({});
  game.Seconds(5.5);
  game.Heard();
  game.Ads().ShowRewarded({});
  game.Frames(3);
  EXPECT_EQ(game.Heard(), "Rewarded Failed  \n") << "none is there";
  EXPECT_NE(audio::State("Music"), "Off");
}

TEST(AdsTest, WhoHasWatchedAnAdIsNotInterruptedSoon) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Rewarded, sdk::AdFormat::Interstitial}; });
  const AdsParametersData& parameters = The::AdsParameters()->data;
  EXPECT_TRUE(game.Ads().IsAdsOnCooldown());
  game.Seconds(parameters.InterstitialFirstShowCooldown, 0.1);
  EXPECT_TRUE(game.Ads().IsInterstitialAvailable());
  auto watch = [&](StandInAds::Outcome outcome) {
    StandIns::Ads().outcome = outcome;
    game.Ads().ShowRewarded({});
    game.Seconds(5.5);
  };
  // A failed ad took none of the player's time, so it must not start the wait that a watched one
  // starts.
  watch(StandInAds::Outcome::Failed);
  EXPECT_TRUE(game.Ads().IsInterstitialAvailable());
  watch(StandInAds::Outcome::Watched);
  EXPECT_FALSE(game.Ads().IsInterstitialAvailable());
  // With a cooldown of C seconds, this check comes 5.5 + C - 5 = C + 0.5 seconds after the show
  // was asked for and still finds none available. The wait must thus run from a later moment than
  // the request. Six more seconds put it safely past the end.
  game.Seconds(parameters.InterstitialCooldownFromLastRewarded - 5, 0.1);
  EXPECT_FALSE(game.Ads().IsInterstitialAvailable());
  game.Seconds(6, 0.1);
  EXPECT_TRUE(game.Ads().IsInterstitialAvailable());
  // The cooldown has just run out, so the refusal below can come from nothing but this flag in the
  // profile.
  The::PlayerProfile()->SetHideNoRewardAds(true);
  EXPECT_FALSE(game.Ads().IsInterstitialAvailable());
}

// Counts the recorded audio calls of that name since the last audio::ForgetCalls(), so forget them
// first when just one step is to be measured.
static int64_t TimesHeard(const std::string& sound) {
  return std::ranges::count(audio::Calls(), sound, &audio::Call::name);
}

TEST(AdsTest, ABreakIsAnnouncedToWhomNobodyAsked) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Interstitial}; });
  // The no-ads flow can intercept an interstitial and put its own choice in front of it. It is
  // disposed of here so that the popup found below is the announcement of the break.
  The::NoAdsFlowService()->Dispose();
  auto isAnnounced = [] { return bool(The::UIController()->Popups().ActivePopup()); };
  game.Ads().ShowInterstitial(EInterstitialType::RegularInterstitial);
  game.Seconds(1);
  EXPECT_FALSE(isAnnounced()) << "none may come yet";
  game.Seconds(The::AdsParameters()->data.InterstitialFirstShowCooldown, 0.1);
  game.Heard();
  game.Ads().ShowInterstitial(EInterstitialType::RegularInterstitial);
  audio::ForgetCalls();
  game.WaitUntil(isAnnounced, "the popup");
  EXPECT_EQ(TimesHeard("Popup"), 1);
  // Going back must not dismiss the announcement, and the network must not have been asked to show
  // anything while the popup is still being read.
  game.PressBack();
  EXPECT_TRUE(isAnnounced());
  EXPECT_FALSE(StandIns::Ads().Was("Show interstitial ad_interstitial_levels"));
  game.WaitUntil([&] { return !isAnnounced(); }, "it goes by itself");
  // No time passes between the popup's end and this check, so the ad has to be closed by the
  // moment the popup goes.
  EXPECT_EQ(game.Heard(), "Interstitial UserRewarded ad_interstitial_levels \n");
}

TEST(AdsTest, FailedLoadsAreTriedAgainLaterAndLater) {
  AdsGame game([] {
    StandIns::Ads().fills = false;
    StandIns::Ads().loadSeconds = 0;
    StandIns::Ads().startSeconds = 10;
  });
  std::vector<int> waits;
  // A negative value marks that nothing has been fetched yet; the first fetch then sets the time
  // without adding a wait.
  double last = -1;
  Ref<Object> listener = New<Object>();
  // The type of ad is ignored, so the gaps make sense only while a single format is being loaded.
  The::AdEvents()->AdFetchStart += {listener, [&](EAdType) {
                                      if (last >= 0) waits.push_back(RoundToInt(Time::Game() - last));
                                      last = Time::Game();
                                    }};
  // If loading starts at about 10 seconds, fetches come at 10, 12, 16 and 24, and the next is due
  // at 40. The pause at 35 thus falls into the wait of 16 seconds, which must still measure 16 in
  // game time afterwards.
  game.Seconds(35, 0.1);
  The::GamePause()->Enable();
  game.Seconds(200, 0.1);
  The::GamePause()->Disable();
  game.Seconds(200, 0.1);
  // The wait doubles up to 64 and stays there. After the pause, 5 seconds remain of the 16, then
  // 32 + 64 + 64 make 165 of the 200 seconds; one more wait of 64 would not fit. Loads made during
  // the pause would lengthen this list.
  EXPECT_EQ(waits, (std::vector{2, 4, 8, 16, 32, 64, 64}));
}

// Many levels and an expired cooldown are not enough: the placement is reported as viewed, but
// neither an ad nor the flow's popup follows, and the flow stays at its first step.
TEST(AdsTest, NobodyIsInterruptedUnlessASettingSaysSo) {
  AdsGame game;
  The::PlayerProfile()->SetCompletedLevelsCount(50);
  game.Seconds(The::AdsParameters()->data.InterstitialFirstShowCooldown, 0.1);
  game.Heard();
  game.WaitForNextLevel();
  game.Seconds(3);
  EXPECT_EQ(game.Heard(), "View ad_interstitial_levels\n");
  EXPECT_FALSE(Scene::FindObject("NoAdsFlowStepOnePopup"));
  EXPECT_EQ(The::NoAdsFlowService()->CurrentStep(), NoAdsFlowStep::Step1);
}

TEST(AdsTest, BetweenRacesThePlayerChoosesFirstAndSeesAdsThen) {
  // Declared before the game so that it is destroyed after it, since the game takes its content
  // from there.
  TemporaryFolder folder;
  AdsGame game({}, GameContentWith(folder.path, {{"Settings/StandIns.json",
                                                  R"({"StandInSettings": {"ads": ["Interstitial"]}})"}}));
  const AdsParametersData& parameters = The::AdsParameters()->data;
  The::PlayerProfile()->SetCompletedLevelsCount(1);
  game.Seconds(parameters.InterstitialFirstShowCooldown, 0.1);
  game.PlayLevel();
  // The race may log lines of its own, so just the end is compared. The leading line break makes
  // sure that the view is a whole line.
  EXPECT_TRUE(game.Heard().ends_with("\nView ad_interstitial_levels\n"));
  game.PressBack();
  EXPECT_EQ(game.Words("WithoutAds/Face"), "WITHOUT ADS 50");
  // The player can't pay the 50 gems. The popup must say so and stay open, so that Continue can
  // still be pressed and lead to the ad.
  game.Press("NoAdsFlowStepOnePopup/WithoutAds");
  game.WaitUntil([&] { return game.Words("NoAdsFlowStepOnePopup").ends_with("Not enough gems"); }, "why not");
  game.Press("NoAdsFlowStepOnePopup/Continue");
  game.Seconds(5.5);
  EXPECT_EQ(game.Heard(), "Interstitial UserRewarded ad_interstitial_levels \n");

  game.WaitForNextLevel();
  game.Seconds(5.5);
  EXPECT_EQ(game.Heard(), "View ad_interstitial_levels\n") << "too soon";
  // The placement was viewed without an ad because the last show was too recent. Once that
  // cooldown is over, the ad follows without another press on the popup, since the choice was
  // already made.
  game.Seconds(parameters.InterstitialCooldownFromLastShow, 0.1);
  game.WaitForNextLevel();
  game.Seconds(5.5);
  EXPECT_EQ(game.Heard(), "View ad_interstitial_levels\nInterstitial UserRewarded ad_interstitial_levels \n");
}

TEST(AdsTest, AnAdMayComeWithTheResults) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Interstitial}; });
  The::AdsParameters()->data.InterstitialAfterRaceResultsEnabled = true;
  The::PlayerProfile()->SetCompletedLevelsCount(5);
  // At the first step the flow would put its choice in front of the ad; starting at the second
  // lets the ad come by itself.
  The::PlayerProfile()->NoAdsFlowPlayerData().currentStep = NoAdsFlowStep::Step2;
  bool isBeforeNextLevel = false;
  Ref<Object> listener = New<Object>();
  // Asks at the moment of closing whether a level still exists. PlayLevel() returns later, when
  // that could no longer be told.
  The::AdEvents()->AdClosed += {listener, [&](auto&&...) { isBeforeNextLevel = bool(Level::Current()); }};
  game.Seconds(The::AdsParameters()->data.InterstitialFirstShowCooldown, 0.1);
  game.Heard();
  game.PlayLevel();
  EXPECT_TRUE(isBeforeNextLevel);
  const std::string heard = game.Heard();
  // Positions in the log stand for order in time. Without an interstitial, find gives npos, the
  // largest value, and the comparison fails.
  EXPECT_LT(heard.find("Interstitial UserRewarded ad_interstitial_levels"),
            heard.find("View ad_rewarded_pit"))
      << heard;
}

TEST(AdsTest, ABannerThatIsHiddenStaysAway) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Banner}; });
  StandInAds& network = StandIns::Ads();
  game.Ads().ShowBanner();
  EXPECT_EQ(game.Heard(), "") << "a new player sees none";
  The::PlayerProfile()->SetCompletedLevelsCount(
      The::AdsParameters()->data.ShowBannerAfterCompletedLevelsCount);
  game.Ads().ShowBanner();
  // Hiding follows at once, before the network has answered. An answer that arrives later must not
  // create a banner that nobody wants any more.
  game.Ads().HideBanner();
  game.Seconds(3);
  EXPECT_FALSE(network.Was("CreateBanner")) << "the bid came too late";
  network.fills = false;
  game.Ads().ShowBanner();
  game.Seconds(1);
  game.Ads().HideBanner();
  // Forgets the calls made while the banner was still wanted, so that the check five seconds later
  // sees nothing but retries made after hiding.
  network.Forget();
  game.Seconds(5);
  EXPECT_FALSE(network.Was("CreateBanner")) << "nobody tries it again";
  EXPECT_EQ(game.Ads().BannerScreenRect(), Rect());
  game.Heard();

  network.fills = true;
  // Asking twice must show it once: the log further down holds a single BannerShow.
  game.Ads().ShowBanner();
  game.Ads().ShowBanner();
  game.Seconds(1);
  EXPECT_TRUE(network.Was("ShowBanner"));
  EXPECT_FLOAT_EQ(game.Ads().BannerScreenRect().x, 120);
  EXPECT_FLOAT_EQ(game.Ads().BannerScreenRect().height, 131.25f);
  auto heightOfWindows = [&] {
    return static_cast<RectTransform&>(game.Find("Windows").transform()).Rect().height;
  };
  // The windows give up exactly the banner's height, 1920 - 131.25 = 1788.75, and get it back once
  // the banner is gone.
  EXPECT_FLOAT_EQ(heightOfWindows(), 1920 - 131.25f) << "it covers no plate";
  // The flag goes into the profile before the event, so whoever reacts finds it set. The later
  // request is remembered but must not reach the network, whose last call stays HideBanner.
  The::PlayerProfile()->SetHideNoRewardAds(true);
  The::AdEvents()->NoRewardAdsDisabled.Invoke();
  game.Ads().ShowBanner();
  game.Seconds(1);
  EXPECT_EQ(game.Heard(), "BannerShow\nBannerHide\n");
  EXPECT_EQ(network.Calls().back(), "HideBanner");
  EXPECT_TRUE(game.Ads().RequestedToShowBanner());
  EXPECT_FLOAT_EQ(heightOfWindows(), 1920);
}

TEST(AdsTest, ACloudSaveMayBringAGameWithoutAds) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Banner}; });
  The::AdsParameters()->data.ShowBannerAfterCompletedLevelsCount = 0;
  game.Ads().ShowBanner();
  game.Seconds(1);
  // Puts the new profile in place first and raises the event second, because listeners that ask
  // The::PlayerProfile() must find the new one. An empty save leaves the banner up; a premium one
  // takes it down with no frame in between.
  auto replaceProfile = [](const char* json) {
    PlayerProfile::Set(PlayerProfile::FromJson(json), The::MiscLogger(), The::UpdateSender());
    The::AccountEvents()->PlayerProfileSetFromCloud.Invoke();
  };
  replaceProfile("{}");
  EXPECT_TRUE(game.Ads().IsShowingBanner());
  replaceProfile(R"({"m_IsPremium": true})");
  EXPECT_FALSE(game.Ads().IsShowingBanner());
  EXPECT_EQ(StandIns::Ads().Calls().back(), "HideBanner");
}

TEST(AdsTest, ABadgeSaysThatAnyPurchaseTakesTheAdsAway) {
  AdsGame game;
  auto price = Instantiate(Assets::Get<SceneObject>("UI/Parts/RealPrice"));
  Ref<SceneObject> badge = &price->GetInChildren<NoAdsIndicator>(true)->sceneObject();
  // The badge decides whether to show when it is activated, and may switch itself off again.
  // Turning it off and on makes it decide anew.
  auto isSeen = [&] {
    badge->SetActive(false);
    badge->SetActive(true);
    return badge->ActiveSelf();
  };
  EXPECT_FALSE(isSeen());
  The::AdsParameters()->data.NoAdsForAnyIAP = true;
  EXPECT_TRUE(isSeen());
  The::AdEvents()->NoRewardAdsDisabled.Invoke();
  // Asks the object directly, as isSeen() would activate the badge again and hide the effect of
  // the event. The profile flag set next is what keeps it away after a new activation.
  EXPECT_FALSE(badge->ActiveSelf());
  The::PlayerProfile()->SetHideNoRewardAds(true);
  EXPECT_FALSE(isSeen());
}

TEST(AdsTest, TheWayOutOfAdsStandsOnTheBanner) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Banner}; });
  auto overlay = Instantiate(Assets::Get<SceneObject>("UI/Prefabs/NoAdsBannerOverlayUI"));
  overlay->Get<NoAdsBannerOverlayUI>()->Initialize(The::UpdateSender());
  // Gives the overlay two frames to follow the state, then asks for the whole tree, since a parent
  // may be what hides it.
  auto isSeen = [&] { return game.Frames(2), overlay->ActiveInTree(); };
  The::PlayerProfile()->SetCompletedLevelsCount(
      The::AdsParameters()->data.ShowBannerAfterCompletedLevelsCount);
  game.Ads().ShowBanner();
  game.Seconds(1);
  EXPECT_FALSE(isSeen()) << "nobody was asked yet";
  The::PlayerProfile()->NoAdsFlowPlayerData().currentStep = NoAdsFlowStep::Step2;
  EXPECT_TRUE(isSeen());
  auto& button = static_cast<RectTransform&>(game.Find("RemoveAds").transform());
  // The right edge ends at the screen's 1080: a button 200 wide would stand at 880. Its y is one
  // unit less than the 131.25 that the hidden-banner test expects as height, so no gap opens
  // between them.
  EXPECT_NEAR(button.AnchoredPosition().x, 1080 - button.Rect().width, 0.1) << "and not beyond the edge";
  EXPECT_NEAR(button.AnchoredPosition().y, 130.25, 0.1);
  game.Press("StartScreenUI/Start");
  game.Seconds(1);
  EXPECT_FALSE(isSeen());
  game.WaitForNextLevel();
  game.Seconds(1);
  EXPECT_TRUE(isSeen());
  The::AdEvents()->NoRewardAdsDisabled.Invoke();
  EXPECT_FALSE(isSeen());
}

// Names are compared letter for letter, and a value without a name gives an empty text rather than
// a failure.
TEST(AdsTest, PlacementsKeepTheirNames) {
  EXPECT_EQ(ToPlacementName(EAdPlacementType::CarsOfferScreen), "ad_rewarded_PuchaseCarScreen_money");
  EXPECT_EQ(ToPlacementName(EAdPlacementType::RewardedRaceResultsBonusMeter),
            "ad_rewarded_race_results_bonus_meter");
  EXPECT_EQ(ToPlacementName(EAdPlacementType(38)), "");
}

TEST(AdsTest, TheWayToAGameWithoutAdsOnlyGoesOn) {
  AdsGame game;
  NoAdsFlowService& flow = *The::NoAdsFlowService();
  PlayerProfile& profile = *The::PlayerProfile();
  std::vector<NoAdsFlowStep> steps;
  Ref<Object> listener = New<Object>();
  flow.OnCurrentStepChanged += {listener, [&](NoAdsFlowStep step) { steps.push_back(step); }};
  // Sets the total, which may also go down, before raising the event, so that the flow sees the
  // new number. The 10 of the first call is therefore no longer there when 4 is tried.
  auto finishLevel = [&](int completed) {
    profile.SetCompletedLevelsCount(completed);
    The::LevelEvents()->LevelCompleted.Invoke(false);
  };
  flow.IncrementStepTwoImpression();
  flow.IncrementStepTwoImpression();
  finishLevel(10);
  EXPECT_TRUE(steps.empty()) << "the first step ends with a choice";
  // The interception itself moves the flow from Step1 to Step2, even without a callback. With the
  // two impressions counted beforehand, 4 completed levels then change nothing and 5 lead to
  // Step3.
  flow.TryInterceptInterstitial({});
  EXPECT_EQ(steps.size(), 1u);
  finishLevel(4);
  EXPECT_EQ(steps.size(), 1u);
  finishLevel(5);
  The::AdEvents()->NoRewardAdsDisabled.Invoke();
  finishLevel(6);
  using enum NoAdsFlowStep;
  EXPECT_EQ(steps, (std::vector{Step2, Step3, NoAdsPurchased}));
  using Result = NoAdsFlowService::InterstitialInterstitialResult;
  Result result = Result::Skipped;
  // Starts from Skipped and reads the result right away, so the callback must run within the call.
  // Interstitials are still held back after the purchase.
  flow.TryInterceptInterstitial({listener, [&](Result told) { result = told; }});
  EXPECT_EQ(result, Result::Intercepted);
}

TEST(AdsTest, AfterACrashComeNitroAndAnAd) {
  AdsGame game([] { StandIns::Ads().offers = {sdk::AdFormat::Interstitial}; });
  auto parameters = The::AdsParameters();
  // Lifts the limits for new players and shortens the wait between crashes to a second, which the
  // two seconds of driving in crash() outlast.
  parameters->data.DisabledForNumberOfLevelsFromStartup =
      parameters->data.DisabledForNumberOfLevelsFromInstall = 0;
  parameters->data.CooldownFromLastCrash = 1;
  auto crashes = New<InterstitialOnCrashController>(parameters);
  game.Seconds(parameters->data.InterstitialFirstShowCooldown, 0.1);
  int nitros = 0;
  The::RaceEvents()->PlayerBoosterActivated +=
      {crashes, [&](EBoosterType type) { nitros += type == EBoosterType::CrashNitro; }};
  // Drives for two seconds, clears both logs and only then crashes, so what is found afterwards
  // belongs to the crash.
  auto crash = [&] {
    game.StartRace();
    game.Seconds(2);
    game.Heard();
    audio::ForgetCalls();
    The::PlayerCar()->OnCollidedWithObstacle(true, nullptr);
  };

  crash();
  game.WaitUntil([] { return The::GamePause()->IsEnabled(); }, "the car is back");
  EXPECT_EQ(TimesHeard("Popup"), 1);
  game.PressBack();
  game.Seconds(3);
  EXPECT_EQ(game.Heard(), "View ad_interstitial_on_car_crush\n") << "the ad waits with the game";
  // Lets go of any held touch first, so that the tap counts as a new one. It ends the pause and
  // brings the nitro; the ad follows after the nitro's time.
  Input::Release();
  game.Tap({540, 960});
  EXPECT_FALSE(The::GamePause()->IsEnabled());
  EXPECT_EQ(nitros, 1);
  game.Seconds(parameters->data.NitroBrakePopupDuration + 5);
  EXPECT_EQ(game.Heard(), "Interstitial UserRewarded ad_interstitial_on_car_crush \n");

  game.WaitForNextLevel();
  game.Seconds(parameters->data.InterstitialCooldownFromLastShow, 0.1);
  crash();
  game.WaitUntil([] { return bool(The::UIController()->Popups().ActivePopup()); }, "the popup is there");
  // The race ends while the popup is open. Continue must then give no second nitro, and the count
  // stays at 1.
  The::RaceEvents()->PlayerFinished.Invoke();
  Input::Release();
  game.Press("Continue");
  EXPECT_EQ(nitros, 1) << "nobody comes back to this race";
}

TEST(AdsTest, ASurfaceShowsAnAdWhileItIsSeen) {
  AdsGame game([] { StandIns::DisplayAds().fills = true; });
  sdk::StandInDisplayAds& network = StandIns::DisplayAds();
  Ref<SceneObject> board = SceneObject::Make("Board"), picture = SceneObject::Make("Picture");
  // The board is inactive while the component is added and filled in, so the component doesn't
  // come alive before its name, material and pictures are set.
  board->SetActive(false);
  auto surface = board->Add<GoogleInGameAd3DComponent>();
  surface->adPlacementName = "shop";
  surface->material =
      Assets::Get<SceneObject>("RenderScenes/Parts/AdBoard")->Get<GoogleInGameAd3DComponent>()->material;
  surface->_objectsToDisable = {picture};
  board->SetActive(true);
  surface->HideAd();
  EXPECT_EQ(game.Heard(), "") << "it was never shown";

  // Hidden before the answer arrives, the ad counts as failed. It must not appear afterwards, nor
  // take the picture away.
  surface->LoadAndShowAd();
  surface->HideAd();
  game.Frames(3);
  EXPECT_EQ(game.Heard(), "InGameAd Failed shop \n");
  EXPECT_FALSE(Scene::FindObject("DisplayAd")) << "it came too late";
  EXPECT_TRUE(picture->ActiveSelf());

  network.fills = false;
  surface->LoadAndShowAd();
  // Waits of 1, 2, 3 and 4 seconds put the loads at 0, 1, 3, 6 and 10, and the next at 15. Eleven
  // seconds therefore see five, besides the one from the step before; five more reach the load at
  // 15, which now succeeds.
  game.Seconds(11);
  EXPECT_EQ(std::ranges::count(network.Calls(), "Load shop"), 1 + 5) << "after 0, 1, 3, 6 and 10 seconds";
  network.fills = true;
  game.Seconds(5);
  EXPECT_EQ(game.Find("DisplayAd").transform().Parent(), &board->transform());
  Ref<MeshRenderer> face = game.Find("DisplayAd").GetInChildren<MeshRenderer>();
  EXPECT_TRUE(face->Overrides().GetTexture("_MainTex") && face->GetMaterial()->HasKeyword("TEXTURED"))
      << "a blank card";
  EXPECT_FALSE(picture->ActiveSelf());
  surface->HideAd();
  game.Frames(2);
  EXPECT_EQ(game.Heard(), "InGameAd UserRewarded shop \n");
  EXPECT_FALSE(Scene::FindObject("DisplayAd"));
}
