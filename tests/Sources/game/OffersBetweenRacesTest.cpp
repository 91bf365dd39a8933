// How often popups open by themselves, in the real game.
#include <gtest/gtest.h>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedRewardPopup.h"
#include "Sources/game/Screens/SecretBoxScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UnlockChestScreenUI.h"
#include "Sources/game/Screens/UnlockProgressScreenUI.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Startup/GameRestartUtility.h"
#include "Sources/game/Support/UI/RateAppPopup.h"
#include "engine/core/Format.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

/// Of a player who meets all features.
static void TakeOver(RaceGame& game, int completedLevels) {
  // The time is asked for again at each check, until an answer has arrived.
  EXPECT_TRUE(RunFramesUntil([] {
    UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
    return UnixTimeProvider::Instance()->IsTimeReceived();
  }));
  // Doubled braces are literal ones for Format, and {0} puts the same number into both counters.
  const std::string profile =
      Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0},)"
             R"("battlePassData":{{"currentSeason":0,"seasonEndTime":99999999999}}}})",
             completedLevels);
  Startup::GameRestartUtility::RestartTheGame(PlayerProfile::FromJson(profile),
                                              New<Analytics::Velodash::AnalyticPlayerProfile>(), {});
  // The restart takes some frames, so the new profile is recognised by its count of levels.
  game.WaitUntil([&] { return The::PlayerProfile()->CompletedLevelsCount() == completedLevels; },
                 "the player");
}

/// How many opened before each of three races.
static std::vector<int> PopupsBeforeRaces(int completedLevels) {
  RaceGame game({.beforeTheFirstFrame = &OwnBackend::Start});
  TakeOver(game, completedLevels);
  // The last entry belongs to the race that comes next, so a new 0 is added after each race
  // played.
  std::vector<int> popups{0};
  while (true) {
    game.WaitForLevel();
    game.WaitForScreen<StartScreenUI>();
    game.Seconds(3);
    // Closing one popup may let a waiting one open, so this goes on until none is left, and each
    // is counted.
    while (auto popup = The::UIController()->Popups().ActivePopup()) {
      popups.back() += !As<LevelCompletedRewardPopup>(popup);  // that one belongs to the race
      popup->Close();                                          // some don't go by the back key
      game.Seconds(1);
    }
    // The third count is complete before its race, so only two races are played for three numbers.
    if (popups.size() == 3) return popups;
    game.PlayLevel();
    popups.push_back(0);
  }
}

TEST(OffersBetweenRacesTest, OneAtMostAndNoneForANewPlayer) {
  EXPECT_EQ(PopupsBeforeRaces(0), (std::vector{0, 0, 0}));
  EXPECT_EQ(std::ranges::max(PopupsBeforeRaces(30)), 1);
}

TEST(OffersBetweenRacesTest, NothingElseComesAfterWhatARaceBrought) {
  RaceGame game({.beforeTheFirstFrame = &OwnBackend::Start});
  TakeOver(game, 30);
  game.WaitForLevel();
  game.WaitForScreen<StartScreenUI>();
  std::string cameByItself;
  // The subscription is tied to this object, so it is held for the whole test. The handler writes
  // to cameByItself, which is declared earlier and so outlives it.
  const Ref<Object> listener = New<Object>();
  The::WindowEvents()->UIWindowShowing +=
      {listener, [&](const Ref<UIWindowBase>& window) {
         const auto bar = As<UnlockProgressScreenUI::Parameters>(window->WindowParameters());
         // The progress screen counts as a prize only when its bar ends full, at 1; the two box
         // screens always do. Other popups count if they block the input behind them.
         const bool isPrize = bar ? bar->finishProgress == 1
                                  : As<SecretBoxScreenUI>(window) || As<UnlockChestScreenUI>(window);
         const bool isPopup =
             window->UIWindowType() == EUIWindowType::Popup && window->DisableBackgroundInputWhenShown();
         if (isPrize || isPopup) cameByItself += std::string(TypeOf(*window).name) + " ";
       }};
  for (const bool catchesCase : {true, false}) {
    The::PlayerProfile()->UnlockProgress().SetCurrentProgress(0.9f);  // full after any race
    // Each round judges only its own race, so the names from the first don't carry over.
    cameByItself.clear();
    game.StartRace();
    // Raises the event directly, so the car needn't find a box on the road.
    if (catchesCase) The::RaceEvents()->SecretBoxCollected.Invoke();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
    Input::Release();
    game.GoOn();
    game.WaitForLevel();
    game.WaitForScreen<StartScreenUI>();
    // Time for late popups to open, since the comparison below also has to notice one too many.
    game.Seconds(5);
    // What lay on the road can't wait. The bar can, for what he has yet to learn.
    EXPECT_EQ(cameByItself,
              catchesCase ? "UnlockProgressScreenUI SecretBoxScreenUI " : "UILeaderboardsTutorialPopup ");
  }
}

TEST(OffersBetweenRacesTest, WhoIsInAHurryStartsTheNextRaceBelowWhatTheLastOneEarned) {
  RaceGame game({.beforeTheFirstFrame = &OwnBackend::Start});
  TakeOver(game, 30);
  The::ViewPriorityParameters()->_limitOfViewsBetweenRaces = 0;
  game.WaitForLevel();
  game.WaitForScreen<StartScreenUI>();
  game.PlayLevel();
  const auto isEarned = [] {
    const auto popup = As<LevelCompletedRewardPopup>(The::UIController()->Popups().ActivePopup());
    return popup && popup->IsShown();
  };
  // Being the active popup isn't enough: it has to be fully shown before the next one is queued
  // behind it.
  game.WaitUntil(isEarned, "what the race earned", 20);
  // It waits behind that one, and must not open over the race.
  The::UIController()->ShowPopup<RateAppPopup>(EPopupShowingContexts::All);
  game.Press("StartScreenUI/Start");
  // The short limit is part of the test: the race has to start without waiting for the open popup.
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race", 1);
  // Gives the queued popup time to appear over the race, if it were going to.
  game.Seconds(3);
  const auto popup = The::UIController()->Popups().ActivePopup();
  // The message is evaluated only if the check fails, so a null popup is never dereferenced here.
  EXPECT_FALSE(popup) << TypeOf(*popup).name;
}
