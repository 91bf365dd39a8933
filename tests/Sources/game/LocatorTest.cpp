#include <gtest/gtest.h>

#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/NotificationIntentHandler.h"
#include "engine/sdk/StandIns.h"
#include "tests/driver/Driver.h"

using namespace engine;
using Ortavia::Velodash::The;

class LocatorTest : public testing::Test, protected Driver {};

TEST_F(LocatorTest, ANotificationLeadsToItsFeatureOnce) {
  int led = 0;
  Ref<Object> listener = New<Object>();
  auto start = [&] {
    The::InitCommon();
    EXPECT_TRUE(Find("UpdateComponent").ActiveSelf());
    EXPECT_TRUE(The::NotificationIntentHandler()->TryRegisterIntentHandler("monthly_event",
                                                                           {listener, [&] { ++led; }}));
    EXPECT_FALSE(The::NotificationIntentHandler()->TryRegisterIntentHandler("monthly_event", {}));
    sdk::StandIns::Notifications().openedBy = {.id = 17, .intentData = "monthly_event"};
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
  EXPECT_EQ(led, 1);
  The::NotificationIntentHandler()->ClearLastHandledNotification();
  The::AppLifecycleProvider()->OnAppFocus()(false);
  EXPECT_EQ(led, 1);
  The::AppLifecycleProvider()->OnAppFocus()(true);
  EXPECT_EQ(led, 2);
}
