// The season on the start screen, while the game loads, and where it tells of its end.
#include <gtest/gtest.h>

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/MonthlyEvent/MonthlyEventNotificationCondition.h"
#include "Sources/game/MonthlyEvent/MonthlyEventViews.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardPopups.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventWidget.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventsContainer.h"
#include "Sources/game/MonthlyEvent/UI/SeasonInfoPopupUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedRewardPopup.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/MonthlyEvent/SeasonGame.h"
#include "tests/support/ScriptedBundles.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::MonthlyEvent;
using enum MonthlyEventWidget::WidgetState;

namespace {

/// With the season's widget in view, which the player has seen before.
class LobbyGame : public SeasonGame {
 public:
  LobbyGame() {
    // Has to come before ComeBack, or the widget would first play its unlocking.
    The::MonthlyEventService()->MarkUnlockAnimationShown();
    ComeBack();
  }
  /// To the start screen.
  void ComeBack() {
    // Switching the place off and on makes it start afresh, as on a return from a race, without
    // leaving the screen. The wait covers the time until the widget exists and has a state.
    SceneObject& place = Find("StartScreenUI/Left/Month");
    place.SetActive(false);
    place.SetActive(true);
    WaitUntil([] { return Widget() && Widget()->State() != None; }, "the season's widget");
  }
  static Ref<MonthlyEventWidget> Widget() { return Scene::FindFirst<MonthlyEventWidget>(); }
  std::string Progress() { return Words("MonthEntry/Ring/Number"); }
  void WaitForProgress(const std::string& progress, double limit = 10) {
    WaitUntil([&] { return Progress() == progress; }, progress, limit);
  }
  // Popups are muted while tokens fly, so this tells whether a flight still holds them back.
  static bool IsQuiet() { return The::UIController()->Popups().ArePopupsMuted(); }
};

}  // namespace

TEST(SeasonLobbyTest, APopupThatComesByItselfComesBeforeTheTokens) {
  SeasonGame game("MonthlyEventPopupAnnouncement");
  game.WaitForPopup<MonthlyEventPopupAnnouncement>()->Close();
  game.WaitUntilNoPopupIsThere();
  The::MonthlyEventService()->MarkUnlockAnimationShown();
  // The popup has just been seen, so the mark is taken back to make it due again at the next
  // return to the start screen.
  game.Season()->SetAnnouncementShown(false);
  The::PlayerProfile()->SetCompletedLevelsCount(21);
  game.Seconds(15);  // else it is no return to the start screen
  game.PickUp(3);
  game.WaitForNextLevel();
  const auto popup = game.WaitForPopup<MonthlyEventPopupAnnouncement>();
  game.Seconds(5);
  // The popup is still open after five seconds, and not one token may have left for the widget
  // behind it.
  EXPECT_EQ(game.Season()->PendingVisualTokens(), 3) << "they wait for the player";
  popup->Close();
  game.WaitUntil([&] { return game.Season()->PendingVisualTokens() == 0; }, "the tokens fly");
}

TEST(SeasonLobbyTest, TokensWaitForTheirExplanationAndWhoOpensTheSeasonNeedsNone) {
  LobbyGame game;
  // With the announcement in this list the tokens wait until it has been shown. Without the entry
  // they fly at once, as the tests further down expect.
  The::ViewPriorityParameters()->_data.push_back({.PopupTypeName = "MonthlyEventPopupAnnouncement"});
  MonthlyEventViews::Current().RegisterRunning(game.Season());
  game.PickUp(3);
  game.WaitForNextLevel();
  game.Seconds(3);
  EXPECT_EQ(game.Season()->PendingVisualTokens(), 3) << "nobody has told him of them";
  // Opening the season by hand counts as its explanation: it sets the mark that is checked at the
  // end and lets the tokens go.
  game.Press("MonthEntry");
  game.WaitForScreen<MonthlyEventPopupMain>();
  game.Seconds(2);
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  game.WaitUntil([&] { return game.Season()->PendingVisualTokens() == 0; }, "the tokens fly");
  EXPECT_TRUE(game.Season()->AnnouncementShown());
}

TEST(SeasonLobbyTest, ARewardIsSeenAfterTheNextRaceAlsoByWhoKnowsNoTokens) {
  LobbyGame game;
  The::ViewPriorityParameters()->_data.push_back({.PopupTypeName = "MonthlyEventPopupAnnouncement"});
  MonthlyEventViews::Current().RegisterRunning(game.Season());
  // The first step wants 10 tokens, so 14 are enough for a reward.
  game.PickUp(14);
  game.PlayLevel();
  game.PlayLevel();
  game.Seconds(3);
  // The reward must show although the announcement has not been seen and would hold back mere
  // tokens.
  EXPECT_FALSE(game.Season()->AnnouncementShown());
  EXPECT_EQ(game.Widget()->State(), HasNotCollectedRewards);
}

TEST(SeasonLobbyTest, TokensOfARaceFlyIntoTheWidget) {
  LobbyGame game;
  EXPECT_EQ(game.Progress(), "0 / 10");
  // From here on each token brings a second one: 3 picked up make 3 plain and 3 bonus tokens.
  game.Season()->ActivateDoubleTokens10("Test");
  game.PickUp(3);
  EXPECT_EQ(game.Season()->PendingVisualBonusTokens(), 3);
  game.WaitForNextLevel();
  // The number does not change before the tokens land, and popups stay muted until then.
  EXPECT_EQ(game.Progress(), "0 / 10");
  EXPECT_TRUE(game.IsQuiet());
  game.Seconds(1.3);
  game.Look("SeasonTokensFly");
  game.WaitForProgress("3 / 10");
  // The plain tokens land first and bring the number to 3. The bonus follows more than half a
  // second later and takes it from 4 to 6.
  const double first = Time::Game();
  game.WaitForProgress("4 / 10");
  EXPECT_GT(Time::Game() - first, 0.5) << "the bonus comes by itself";
  game.WaitForProgress("6 / 10");
  game.Seconds(0.1);
  EXPECT_FALSE(game.IsQuiet());
  EXPECT_EQ(game.Season()->PendingVisualTokens(), 0);
  EXPECT_EQ(game.Widget()->State(), HasOnlyFirstRewardNotCollected);

  // The next ones reach a step: its bar fills up first, then the reward waits.
  game.PickUp(3);
  game.ComeBack();
  // The step is reached already, but the widget still shows it in progress until its bar is full.
  EXPECT_EQ(game.Widget()->State(), CurrentEventStepInprogress);
  game.WaitForProgress("10 / 10");
  game.WaitUntil([&] { return game.Widget()->State() == HasNotCollectedRewards; }, "a reward waits");
  EXPECT_FALSE(game.Widget()->doubleTokensIndicator->ActiveInTree());
  game.Seconds(0.5);
  game.Look("SeasonRewardWaits");
  game.Press("MonthEntry");
  game.WaitForPopup<MonthlyEventPopupConsumablesReward>();
  game.Seconds(3.2);
  game.Press("MonthlyEventPopupConsumablesReward/Claim");
  game.WaitForScreen<MonthlyEventPopupMain>();
  game.Seconds(2);
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  // 6 tokens and 2 * 3 more make 12. The first step uses up 10, and the 2 left count towards the
  // next one, which wants 12.
  game.WaitForProgress("2 / 12");
}

TEST(SeasonLobbyTest, TokensThatDoNotArriveKeepNobody) {
  LobbyGame game;
  game.PickUp(6);
  // So long a flight does not end within the test, so only the time limit can release the popups.
  game.Widget()->collectibleBurstAnimator->CurrencyAnimationDuration = 1000;
  game.ComeBack();
  // 8.8 seconds in all, still inside the limit. With the next 0.2 the limit has passed: the popups
  // are free and the number jumps to its final value.
  game.Seconds(0.4 + 0.5 + 7.9);
  EXPECT_TRUE(game.IsQuiet());
  EXPECT_EQ(game.Progress(), "0 / 10");
  game.Seconds(0.2);
  EXPECT_FALSE(game.IsQuiet());
  EXPECT_EQ(game.Progress(), "6 / 10");

  // Whoever leaves meanwhile takes nothing along.
  game.PickUp(1);
  game.ComeBack();
  game.Seconds(1);
  // Hiding the place in the middle of a flight must lift the muting as well, or no popup could
  // come after it.
  game.Find("StartScreenUI/Left/Month").SetActive(false);
  EXPECT_FALSE(game.IsQuiet());
}

TEST(SeasonLobbyTest, EntriesOpenWhileThingsFlyToThem) {
  LobbyGame game;
  // Comes back with one new token and waits a second, so that it is in the air when the entry is
  // pressed.
  const auto tokens = [&] {
    game.PickUp(1);
    game.ComeBack();
    game.Seconds(1);
  };
  // The other thing that can be under way: the stars of a race that ended with a score of 3.
  const auto stars = [&] {
    auto parameters = New<LevelCompletedRewardPopup::Parameters>();
    parameters->raceScore = 3;
    The::UIController()->ShowPopup<LevelCompletedRewardPopup>(EPopupShowingContexts::StartScreen, parameters);
    game.WaitForPopup<LevelCompletedRewardPopup>();
  };
  int picked = 0;
  for (const auto& [entry, window] : {std::pair("Tabs/Row/Missions", "SpecialLevelsScreenUI"),
                                      {"Tabs/Row/Quests", "DailyQuestsScreenUI"},
                                      {"Right/Season", "BattlePassScreenUI"},
                                      {"MonthEntry", "MonthlyEventPopupMain"},
                                      {"record_of_the_day", "UILiveOpsPopupRecordOfTheDay"}}) {
    // The name is captured as a view, so that the comparison below is one of text and not of
    // pointers.
    const auto isOpen = [window = std::string_view(window)] {
      const auto& ui = The::UIController();
      // Some entries open a screen and others a popup, so both are looked at, and either may be
      // missing.
      for (const Ref<UIWindowBase>& open :
           {ui->CurrentActiveScreenUI(), Ref<UIWindowBase>(ui->Popups().ActivePopup())})
        if (open && open->IsShown() && TypeOf(*open).name == window) return true;
      return false;
    };
    for (const bool areTokens : {true, false}) {
      areTokens ? tokens() : stars();
      // Adds 1 only in the rounds with tokens. Five entries make five tokens, so the step of 10 is
      // never reached and no reward gets in the way.
      picked += areTokens;
      game.Press(entry, 0.1);
      // The limit of one second makes sure that the window does not wait for the flight to end.
      game.WaitUntil(isOpen, Format("{0} over {1}", window, areTokens ? "tokens" : "stars"), 1);
      if (const auto popup = Ref(The::UIController()->Popups().ActivePopup())) popup->Close();
      game.WaitUntilNoPopupIsThere();
      The::UIController()->ShowStartScreenUI();
      game.WaitForScreen<StartScreenUI>();
      game.Seconds(2);
      // A token whose flight was cut short is neither lost nor counted twice.
      EXPECT_EQ(game.Season()->PendingVisualTokens(), 0);
      EXPECT_EQ(game.Progress(), Format("{0} / 10", picked));
    }
  }
  // The same holds for the start button: a race begins at once even with tokens in the air.
  tokens();
  game.Press("StartScreenUI/Start", 0.1);
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race", 1);
}

TEST(SeasonLobbyTest, WhoIsLateSeesHisDoubleTokensCome) {
  LobbyGame game;
  const auto indicator = [&] { return game.Widget()->doubleTokensIndicator->ActiveInTree(); };
  // With 30 hours left the season counts as late, unlike the twelve days that SeasonGame gives it.
  const DateTime end = Time::UtcNow() + TimeSpan::FromHours(30);
  game.Season()->Config()->endDate = end.ToText("yyyy-MM-dd HH:mm");
  game.Season()->Activate();  // it begins so late
  ASSERT_TRUE(game.Season()->CatchUpAnimationPending());
  // The checks follow the animation: after 0.8 seconds the sign is revealed but the widget does
  // not show it yet, and after 0.8 + 0.7 + 0.6 = 2.1 it has arrived.
  game.Seconds(0.8);
  EXPECT_TRUE(Scene::FindObject("Double_Reveal"));
  EXPECT_FALSE(indicator());
  game.Look("SeasonDoubleTokens");
  game.Seconds(0.7);
  game.Look("SeasonDoubleTokensFly");
  game.Seconds(0.6);
  EXPECT_TRUE(indicator());
  EXPECT_FALSE(Scene::FindObject("Double_Reveal"));
  EXPECT_FALSE(game.Season()->CatchUpAnimationPending());
  game.ComeBack();
  game.Seconds(0.5);
  EXPECT_TRUE(indicator()) << "it comes only once";
}

TEST(SeasonLobbyTest, DoubleTokensComeAfterAPopupThatComesByItself) {
  SeasonGame game("MonthlyEventPopupAnnouncement");
  const auto popup = game.WaitForPopup<MonthlyEventPopupAnnouncement>();
  The::MonthlyEventService()->MarkUnlockAnimationShown();
  SceneObject& place = game.Find("StartScreenUI/Left/Month");
  place.SetActive(false);
  place.SetActive(true);
  game.Season()->Config()->endDate = (Time::UtcNow() + TimeSpan::FromHours(30)).ToText("yyyy-MM-dd HH:mm");
  game.Season()->Activate();
  // Longer than the whole animation takes, so only the open popup can be what holds it back.
  game.Seconds(4);
  EXPECT_TRUE(game.Season()->CatchUpAnimationPending());
  popup->Close();
  game.WaitUntil([&] { return !game.Season()->CatchUpAnimationPending(); }, "the double tokens come");
}

TEST(SeasonLobbyTest, ThePlaceShowsWhatIsDue) {
  LobbyGame game;
  SceneObject& place = game.Find("StartScreenUI/Left/Month");
  const auto comeBackAtLevel = [&](int level) {
    // The level a player is at is one more than the levels he has completed, so level 1 means none
    // completed.
    The::PlayerProfile()->SetCompletedLevelsCount(level - 1);
    place.SetActive(false);
    place.SetActive(true);
    game.Seconds(0.2);
  };
  // At level 1 the place stays empty. From level 2 on it shows a locked entry that names level 10.
  comeBackAtLevel(1);
  EXPECT_FALSE(Scene::FindObject("MonthEntry"));
  comeBackAtLevel(2);
  EXPECT_EQ(game.Widget()->State(), Locked);
  EXPECT_EQ(game.Words("MonthEntry"), Ortavia::Localization::Localizer::Localize("lvl", "") + " 10");
  game.Look("SeasonLocked");

  // Its content is missing.
  const auto bundles = New<RiruzuraVozav::Bundles::ScriptedBundles>();
  bundles->sizes = {{"Winter", 42}};
  game.Season()->Config()->contentLabels = {"Winter"};
  // The service is replaced for this part only and has to be put back afterwards, since the rest
  // of the test needs a season with its content.
  const auto before = The::MonthlyEventContentService();
  // The new service has to be in place before the place starts afresh, which then finds 42 bytes
  // missing and shows the waiting entry.
  The::SetMonthlyEventContentService(New<MonthlyEventContentService>(bundles, BankOf<MonthlyEventsBank>()));
  comeBackAtLevel(10);
  EXPECT_FALSE(Scene::FindObject("MonthEntry"));
  EXPECT_TRUE(Scene::FindObject("MonthWaits/Icon"));
  game.Look("SeasonWaitsForContent");
  game.Press("MonthWaits");
  const auto popup = game.WaitForPopup<ContentUpdatePopup>();
  EXPECT_EQ(As<ContentUpdatePopup::Parameters>(popup->WindowParameters())->ContentType, "monthly_event");
  popup->Close();
  game.WaitUntilNoPopupIsThere();
  const auto content = The::MonthlyEventContentService()->GetHandle(game.Season()->Config());
  content->StartDownloadAsync().Forget();
  // The place must change over by itself when the download completes, without the player leaving
  // the screen.
  bundles->processes.back()->End(RiruzuraVozav::Bundles::ProcessStatus::Completed);
  game.WaitUntil([] { return bool(Scene::FindObject("MonthEntry")); }, "it has come");
  EXPECT_FALSE(Scene::FindObject("MonthWaits"));
  The::SetMonthlyEventContentService(before);

  // It ends, and owes something; then nothing is left to come.
  game.GiveSeasonCoins(10);
  game.Season()->Config()->endDate = "2001-01-01 00:00";
  // Leaves only the season that ends enabled. Otherwise the next one could take its place before
  // the rewards are claimed.
  for (const auto& event : The::MonthlyEventService()->Events())
    event->UntypedConfig()->enabled = event == game.Season();
  The::MonthlyEventService()->ForceUpdate();
  game.WaitUntil([&] { return game.Widget() && game.Widget()->State() == SeasonCompletedRewardsNotClaimed; },
                 "the season owes something");
  game.Seconds(0.5);
  game.Look("SeasonOwes");
  game.Press("MonthEntry");
  game.WaitForPopup<MonthlyEventPopupSeasonOver>();
  game.Seconds(3.2);
  game.Press("MonthlyEventPopupSeasonOver/Take");
  game.WaitUntilNoPopupIsThere();
  game.Seconds(2);
  EXPECT_FALSE(Scene::FindObject("MonthEntry")) << "it would lead nowhere";

  // The next one begins while he looks on.
  The::MonthlyEventService()->Events()[1]->UntypedConfig()->enabled = true;
  As<DefaultMonthlyEvent>(The::MonthlyEventService()->Events()[1])->Config()->startDate = "2001-01-01 00:00";
  game.WaitUntil([&] { return game.Widget() && game.Widget()->State() == HasOnlyFirstRewardNotCollected; },
                 "the next season");
  game.Press("MonthEntry");
  game.WaitForScreen<MonthlyEventPopupMain>();
}

TEST(SeasonLobbyTest, WithoutItsWidgetThePlaceStillSaysFromWhichLevelOn) {
  SeasonGame game;
  // Four completed levels put the player at level 5, below the 10 that the season asks for.
  The::PlayerProfile()->SetCompletedLevelsCount(4);
  const Ref<SceneObject> place = SceneObject::MakeRect("Place", &game.Find("StartScreenUI").transform());
  // Stays inactive until the container has its references, because it begins its work when it
  // becomes active.
  place->SetActive(false);
  const auto container = place->Add<MonthlyEventsContainer>();
  // Nothing can be loaded from this address, so the locked entry has to come without the widget.
  container->widgetReference = AssetRef<SceneObject>("UI/Parts/Lost");
  container->lockedStubWidgetReference = AssetRef<SceneObject>("UI/Parts/MonthLocked");
  container->content = &place->transform();
  place->SetActive(true);
  game.WaitUntil([] { return bool(Scene::FindObject("Place/MonthLocked")); }, "it says so");
  using enum Ortavia::Localization::ELocaleLanguage;
  for (auto [language, words] : {std::pair(English, "LVL 10"), {Russian, "УР. 10"}}) {
    // The entry is already on screen, so its text has to follow the language without being made
    // again.
    The::LocalizationProvider()->ChangeLanguage(language);
    EXPECT_EQ(game.Words("Place"), words);
  }
}

TEST(SeasonLobbyTest, ItIsUnlockedBeforeTheEyesOfThePlayer) {
  // LobbyGame would not do here, since it marks the unlocking as seen.
  SeasonGame game;
  EXPECT_FALSE(The::MonthlyEventService()->WasUnlockAnimationShown());
  // The player is at level 21 and could enter long ago, yet the entry begins locked so that he
  // sees it open.
  game.WaitUntil([] { return bool(Scene::FindObject("MonthEntry/Locked")); }, "locked at first");
  game.Seconds(1.3);
  game.Look("SeasonUnlocks");
  game.WaitUntil([] { return The::MonthlyEventService()->WasUnlockAnimationShown(); }, "it is unlocked");
  EXPECT_FALSE(Scene::FindObject("MonthEntry/Locked"));
  EXPECT_TRUE(Scene::FindObject("MonthEntry/Pill"));
  game.Look("SeasonUnlocked");
}

TEST(SeasonLobbyTest, TheInfoGoesWithTheSeason) {
  LobbyGame game;
  game.GiveSeasonCoins(120);
  StoreScreenWithOffersUI::Open(StoreScreenTab::Offers, OpenType::Manual, "");
  game.WaitForScreen<StoreScreenWithOffersUI>();
  game.Seconds(1);
  game.Look("SeasonStore");
  game.Press("SeasonInfo");
  game.WaitForPopup<SeasonInfoPopupUI>();
  game.Seconds(1);
  game.Look("SeasonInfo");
  game.Season()->Config()->endDate = "2001-01-01 00:00";
  The::MonthlyEventService()->ForceUpdate();
  // Nobody closes the popup: it has to go by itself when the season ends.
  game.WaitUntilNoPopupIsThere();
}

TEST(SeasonLobbyTest, TheLastDayIsToldOnce) {
  LobbyGame game;
  MonthlyEventNotificationCondition lastDay;
  // The end of the season is in UTC, while the notification goes by local time, 24 hours earlier.
  const DateTime end = game.Season()->EndDate().WithKind(TimeKind::Utc);
  EXPECT_EQ(lastDay.FireDateTime(), (end - TimeSpan::FromHours(24)).ToLocal());
  // The object made before the mark goes on saying yes. One made afterwards, as after a restart,
  // finds the mark and says no.
  game.Season()->MarkNotificationScheduled();
  EXPECT_TRUE(lastDay.IsConditionMet()) << "one object says the same";
  EXPECT_FALSE(MonthlyEventNotificationCondition().IsConditionMet());
}

TEST(SeasonLobbyTest, TheNextStartShowsItsPicture) {
  SeasonGame game;
  for (const char* month : {"December", "June", "October", "February"}) {
    // Only with this variable is the address set by hand, month by month. It has to be stored
    // before the restart, because the loading screen reads it while the game starts.
    if (std::getenv("PICTURES"))
      Preferences::SetText("SeasonalLoadingScreen_Address", Format("UI/Seasons/Loading/{0}", month));
    game.End();
    game.Start();
    game.WaitUntil([=] { return bool(Scene::FindObject(Format("Loading/Season/{0}", month))); }, month);
    game.Frames(10);
    game.Look(Format("SeasonLoading{0}", month));
    // Without the variable the game must have stored the address itself, and only December, the
    // picture of the season that is running, can be expected.
    if (!std::getenv("PICTURES")) break;
  }
}
