// The game goes on with another profile.
#include <gtest/gtest.h>
#include <malloc.h>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/game/Leaderboards/PlayerAccountContentUnlockManager.h"
#include "Sources/game/Leaderboards/PlayerAccountSyncManager.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Startup/GameRestartUtility.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/SocialNetworkPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/WhatIsLeft.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;
using Startup::GameRestartUtility;

namespace {

// Begin only asks for a restart and leaves the waiting to the caller; Restart also waits until the
// new profile is in, the old level is gone and the start screen stands.
struct RestartedGame : RaceGame {
  RestartedGame() : RaceGame({}) {}

  /// Of somebody who has completed so many levels.
  static Ref<PlayerProfile> Profile(int levels) {
    // Doubled braces come out as single ones, and {0} is used twice, so both counters carry the
    // same number: 7 gives {"m_PlayedLevelsCount":7,"m_PlayedLevelsMainCount":7}.
    return PlayerProfile::FromJson(
        Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0}}})", levels));
  }
  static void Begin(int levels, const Action<>& told = {}) {
    GameRestartUtility::RestartTheGame(Profile(levels), New<AnalyticPlayerProfile>(), told);
  }
  void WaitForStartScreen() {
    WaitForLevel();
    // A loaded level isn't enough: the transition window may still cover it. All three must hold
    // at once, as the start screen can be on screen before it is fully shown.
    WaitUntil(
        [] {
          return LevelTransitionWindowUI::Current()->IsHidingOrHidden() &&
                 The::UIController()->IsOnScreen<StartScreenUI>() &&
                 The::UIController()->CurrentActiveScreenUI()->IsShown();
        },
        "the start screen");
  }
  void Restart(int levels) {
    Begin(levels);
    // The order of the waits matters. The start screen of the old level may still stand when the
    // new profile is in, so WaitForStartScreen could pass too early without the pause in between.
    // The count must differ from the present one, or this first wait passes at once.
    WaitUntil([&] { return The::PlayerProfile()->CompletedLevelsCount() == levels; }, "the new profile");
    WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
    WaitForStartScreen();
  }
};

/// The managers that go by the profile.
std::vector<Ref<Object>> Managers() {
  // The order is fixed, so the same index means the same manager before and after a restart.
  return {The::AnalyticsManager(),         The::BattlePassManager(),
          The::NoAdsFlowService(),         The::SpecialOffersManager(),
          The::PlayerAccountSyncManager(), The::PlayerAccountContentUnlockManager()};
}

}  // namespace

TEST(SoftRestartTest, AnotherProfileGetsOtherManagersAndServicesStay) {
  RestartedGame game;
  game.WaitForStartScreen();
  // Held weakly, so that the test itself doesn't keep the old profile alive and spoil the last
  // check.
  const Weak<PlayerProfile> old = The::PlayerProfile();
  // These references keep the old managers alive to the end, so a new one can't get the address of
  // an old one and pass for it.
  const std::vector<Ref<Object>> before = Managers();
  const Ref<StoreProductManager> store = The::StoreProductManager();
  Ref<Object> listener = New<Object>();
  std::string told;
  // By the time this event comes, the new managers and the new profile must be in place already,
  // since listeners go straight to them. The checks run inside the listener for that reason; after
  // the restart they would say nothing about the moment of the news.
  The::ApplicationEvents()->GameRestarted += {listener, [&] {
                                                const std::vector<Ref<Object>> now = Managers();
                                                for (size_t i = 0; i < now.size(); ++i)
                                                  EXPECT_NE(now[i], before[i]) << i;
                                                EXPECT_EQ(The::PlayerProfile()->CompletedLevelsCount(), 7);
                                                told += "restarted ";
                                              }};
  const Action<> callback = {listener, [&] { told += "called "; }};
  // Meant for the garage but asked for on the start screen, so it has to wait in the queue. The
  // restart must drop it.
  The::UIController()->ShowPopup<SocialNetworkPopup>(EPopupShowingContexts::Garage);

  // The second call comes while the first is still under way. Were it obeyed, the count would end
  // at 100, or the callback would be told twice.
  game.Begin(7, callback);
  game.Begin(100, callback);  // refused
  // The text is no longer empty after the first of the two messages; the wait for the start screen
  // leaves time for the other and for a wrong third.
  game.WaitUntil([&] { return !told.empty(); }, "the restart");
  game.WaitForStartScreen();
  // One comparison checks both the order, event before callback, and that each came once.
  EXPECT_EQ(told, "restarted called ");
  EXPECT_EQ(The::PlayerProfile()->CompletedLevelsCount(), 7);
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), 7);
  EXPECT_EQ(The::StoreProductManager(), store);
  EXPECT_FALSE(The::UIController()->Popups().IsAnyPopupInQueue());
  EXPECT_FALSE(old.Lock()) << "nobody can write to what is gone";
}

TEST(SoftRestartTest, APopupThatWaitedHoldsUpNoneAfterTheRestart) {
  RestartedGame game;
  game.WaitForStartScreen();
  // A view whose task is the popup's own Gone, not one that is finished at once. As the popup
  // needs the garage, the task stays open on the start screen and keeps the trigger busy.
  struct News : Object, IViewExecutor {
    const TypeInfo& GetViewType() const override { return TypeOf<SocialNetworkPopup>(); }
    Task<bool> ExecuteView() override {
      auto parameters = New<UIWindowParameters>();
      The::UIController()->ShowPopup<SocialNetworkPopup>(EPopupShowingContexts::Garage, parameters);
      return parameters->Gone;
    }
  };
  const auto news = New<News>();
  auto& views = ParametersOf<PopupPriorityParameters>()->_data;
  // Replaces the whole table, so no other popup can answer the trigger. The name has to be that of
  // the type which GetViewType returns.
  views = {{.PopupTypeName = "SocialNetworkPopup", .LifetimeSeconds = 0, .Options = {{.TriggerInt = 15}}}};
  The::ViewTriggerService()->RegisterView(news->GetViewType(), Ref<IViewExecutor>(news));
  EXPECT_TRUE(The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby));
  EXPECT_FALSE(The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby)) << "one waits for the garage";
  // Taken off before the restart, so the true at the end can't come from this view being run once
  // more; it shows that the old wait no longer blocks.
  The::ViewTriggerService()->UnregisterView(news->GetViewType());
  game.Restart(3);
  EXPECT_TRUE(The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby));
}

TEST(SoftRestartTest, OutOfTheGarageTheNextStartScreenIsTheNewProfiles) {
  RestartedGame game;
  game.WaitForStartScreen();
  The::UIController()->ChangeScreenUIToGarage(nullptr);
  game.WaitForScreen<GarageScreenUI_BV>();
  Ref<Object> listener = New<Object>();
  std::vector<int> levels;
  // Subscribed in the garage, after the first start screen has been shown, so that one isn't in
  // the list. A start screen shown for the old profile on the way would add a second entry before
  // the 3.
  The::EventManager()->EventStartScreenShowProcessed() +=
      {listener, [&] { levels.push_back(The::PlayerProfile()->CompletedLevelsCount()); }};
  game.Restart(3);
  EXPECT_EQ(levels, std::vector{3});
}

TEST(SoftRestartTest, WhoStillHasTheOldProfileChangesNothing) {
  RestartedGame game;
  game.WaitForStartScreen();
  // A strong reference this time: the test plays somebody who didn't let go of the old profile.
  const Ref<PlayerProfile> old = The::PlayerProfile();
  game.Restart(3);
  // Read after the restart, so this is the text of the new profile, with its 3 levels.
  const std::string stored = Preferences::Text("PlayerProfile");
  old->AddCurrency(1000, ECurrencyIncomeSource::DebugMenu, -1);
  // Gives a save that is put off to a later frame the time to happen; without it the comparison
  // could come too early to catch one.
  game.Frames(2);
  EXPECT_EQ(Preferences::Text("PlayerProfile"), stored);
}

TEST(SoftRestartTest, WhoFailsAtTheNewsLeavesNobodyWithoutALevel) {
  RestartedGame game;
  game.WaitForStartScreen();
  Ref<Object> listener = New<Object>();
  // Both events get a listener that throws. If an exception ended the restart halfway, the waits
  // in Restart would never be met.
  for (auto* news :
       {&The::AccountEvents()->PlayerProfileSetFromCloud, &The::ApplicationEvents()->GameRestarted})
    *news += {listener, [] { throw StateError("not now"); }};
  game.Restart(4);
  const std::string log = game.TakeLog();
  // The first and the last place differ only if the text is there at least twice, once for each
  // failed event. With one entry they are equal, and with none both are npos, so either case
  // fails.
  EXPECT_NE(log.find("another profile"), log.rfind("another profile")) << log;
}

TEST(SoftRestartTest, ARaceEndsWhenTheGameRestarts) {
  RestartedGame game;
  game.StartRace();
  game.Seconds(3);
  Input::Release();
  game.Restart(5);
  EXPECT_FALSE(Level::Current());
  game.PlayLevel();
  // 5 from the new profile and the level just played make 6.
  EXPECT_EQ(The::PlayerProfile()->CompletedLevelsCount(), 6);
  // The game is closed and opened again, so this 6 has to come out of storage: the level was saved
  // under the new profile, not the old one.
  game.End();
  game.Start();
  game.WaitForLevel();
  EXPECT_EQ(The::PlayerProfile()->CompletedLevelsCount(), 6);
}

TEST(SoftRestartTest, ALevelThatLoadsIsFollowedByTheRestart) {
  RestartedGame game;
  game.WaitForStartScreen();
  The::LevelSetupUtility()->PerformLevelTransition(true, false);
  for (int frames : {0, 3, 30}) {
    game.Frames(frames);
    // Gives 1, 4 and 31 levels: no count follows itself, so the first wait in Restart can't be met
    // by the profile of the round before.
    game.Restart(frames + 1);
    EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(),
              The::LevelChanger()->GetCurrentLevelIndexFromMainCounter());
  }
}

TEST(SoftRestartTest, LongRowsOfRestartsLeaveNothingBehind) {
  mallopt(M_ARENA_MAX, 1);  // all threads share one, or what a worker holds would count now and then
  RestartedGame game;
  // Without consent no reports wait in memory for a server.
  Preferences::SetWhole("GDPRService.ConsentRefused", 1);
  // Rows start with 2 and, being of even length (10, 2, 50), end with 1. So neighbours always
  // differ, also across two rows, and Restart really waits for each new profile.
  const auto restart = [&](int times) {
    for (int i = 1; i <= times; ++i) game.Restart(1 + i % 2);  // two tracks in turns
  };
  Assets::LoadAll();  // templates stay, and which cars come late is chance
  restart(10);        // other things are made once
  struct Held {
    // Starts at the top, so the first reading always replaces it.
    size_t memory = SIZE_MAX;
    std::map<std::string, int> objects;
  };
  // What is still on its way counts, too: so the least of a few.
  const auto least = [&] {
    Held held;
    for (int i = 0; i < 6; ++i) {
      restart(2);
      // Counts the bytes in use on malloc's heap, not the size the heap has grown to.
      held.memory = std::min(held.memory, mallinfo2().uordblks);
      std::map<std::string, int> now = ObjectsAlive();
      // The first round sets the list of classes; later rounds can only lower its counts, and a
      // class first seen later isn't added.
      if (i == 0) held.objects = now;
      // Readings of 5, 3 and 4 leave 3. A class that has vanished gets 0 from the lookup, so its
      // least becomes 0.
      for (auto& [name, count] : held.objects) count = std::min(count, now[name]);
    }
    return held;
  };
  // Not const, because the lookup below may add to it: a class that wasn't there before counts as
  // 0, and one object of it left over fails the test.
  Held before = least();
  restart(50);
  const Held after = least();
  for (const auto& [name, count] : after.objects) EXPECT_LE(count, before.objects[name]) << name;
  // The test itself remembers all sounds.
  EXPECT_LE(after.memory, before.memory + 50 * 12'288);
}
