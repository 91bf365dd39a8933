#include <gtest/gtest.h>

#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/NotificationIntentHandler.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace engine;
using namespace Ortavia::Velodash;

class LocatorTest : public testing::Test, protected Driver {};

TEST_F(LocatorTest, FramesAndTheApplicationsLifeOutliveAScene) {
  The::InitCommon();
  Ref<Object> owner = New<Object>();
  EXPECT_EQ(The::UpdateSender(), The::TimeWatcher());
  int frames = 0;
  The::UpdateSender()->OnUpdate() += {owner, [&](float) { ++frames; }};
  // Without its scene the update sender must go on. Three frames bring three calls and 0.06
  // seconds, that is 0.02 for each frame.
  Scene::Active().Unload();
  Frames(3);
  EXPECT_EQ(frames, 3);
  EXPECT_NEAR(The::TimeWatcher()->UnscaledTimeWithoutPause(), 0.06f, 1e-5f);
  EXPECT_TRUE(Find("AppLifecycleComponent").ActiveSelf());
}

TEST_F(LocatorTest, TheStartScreenIsToldInTwoRounds) {
  Ref<EventManager> events = The::EventManager();
  Ref<Object> owner = New<Object>();
  std::string told;
  // Subscribed first but called last: the order comes from the two rounds and not from the order
  // of subscribing.
  events->EventStartScreenShowProcessed() += {owner, [&] { told += "processed "; }};
  IEventManagerLiveOps& liveOps = *events;
  for (const char* listener : {"a ", "b "}) {
    // The name is captured by value because the loop variable is gone by the time the event is
    // raised.
    liveOps.EventStartScreenShowing() += {owner, [&, listener] { told += listener; }};
  }
  events->InvokeStartScreenShowed();
  EXPECT_EQ(told, "a b processed ");
}

TEST_F(LocatorTest, ARecordReachesThoseOfItsType) {
  struct Fall {
    float height;
  };
  struct Jump {};
  Ortavia::Events::EventBus& bus = The::EventManager()->Bus();
  float height = 0;
  Ref<Object> owner = New<Object>();
  Action<const Fall&> onFall = {owner, [&](const Fall& fall) { height += fall.height; }};
  {
    // The same action subscribed twice is called twice, so one Fall of 2 adds 4, and a Jump adds
    // nothing. Both subscriptions end with the block, so the next Fall leaves the height at 4.
    Subscription first = bus.Subscribe(onFall), second = bus.Subscribe(onFall);
    bus.Invoke(Fall{2});
    bus.Invoke(Jump{});
    EXPECT_EQ(height, 4);
  }
  bus.Invoke(Fall{2});
  EXPECT_EQ(height, 4);
}

TEST_F(LocatorTest, ANotificationLeadsToItsFeatureOnce) {
  int led = 0;
  Ref<Object> listener = New<Object>();
  // One start of the game that was opened by the notification. The handler is registered before
  // Initialize, which delivers a notification that is already waiting; a second handler for the
  // same name is refused.
  auto start = [&] {
    The::InitCommon();
    EXPECT_TRUE(Find("UpdateComponent").ActiveSelf());
    EXPECT_TRUE(The::NotificationIntentHandler()->TryRegisterIntentHandler("monthly_event",
                                                                           {listener, [&] { ++led; }}));
    EXPECT_FALSE(The::NotificationIntentHandler()->TryRegisterIntentHandler("monthly_event", {}));
    sdk::StandIns::Notifications().openedBy = {
        .id = 17, .intentData = "monthly_event", .fireTime = DateTime(2026, 12, 1)};
    The::NotificationIntentHandler()->Initialize();
  };
  start();
  EXPECT_EQ(led, 1);
  The::AppLifecycleProvider()->OnAppFocus()(true);
  EXPECT_EQ(led, 1);
  listener = nullptr;
  End();
  Start();
  listener = New<Object>();
  start();
  // The same notification is still reported after the restart, but it has been handled, and that
  // is remembered beyond the end of the game.
  EXPECT_EQ(led, 1);
  The::NotificationIntentHandler()->ClearLastHandledNotification();
  // Losing the focus delivers nothing, even after the memory was cleared. Only the focus coming
  // back looks for a notification.
  The::AppLifecycleProvider()->OnAppFocus()(false);
  EXPECT_EQ(led, 1);
  The::AppLifecycleProvider()->OnAppFocus()(true);
  EXPECT_EQ(led, 2);
  // The id stays 17 and only the time changes, which is enough to make it a new notification.
  sdk::StandIns::Notifications().openedBy.fireTime = DateTime(2027, 1, 1);
  The::AppLifecycleProvider()->OnAppFocus()(true);
  EXPECT_EQ(led, 3);
}

struct FeaturesTest : ProfileTest {};

TEST_F(FeaturesTest, ThatAreYetToComeHaveTheirPlaces) {
  EXPECT_TRUE(The::SpecialLevelsAvailabilityController());
  EXPECT_TRUE(The::LevelContentDownloadManager());
  EXPECT_TRUE(The::SpecialLevelsConfig());
  EXPECT_TRUE(The::SpecialOffersConfig());
  EXPECT_TRUE(The::SpecialLevelsRewardsConfig());
  EXPECT_TRUE(The::DailyQuestsParameters());
  EXPECT_TRUE(The::DailyDiscountsParameters());
  EXPECT_TRUE(The::BossBank());
}
