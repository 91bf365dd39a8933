#include "packages/notifications/Runtime/NotificationService.h"

#include <gtest/gtest.h>

#include "engine/host/Application.h"
#include "engine/host/Time.h"
#include "engine/sdk/StandIns.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace RiruzuraVozav::Notifications;

namespace {

struct SameWords final : Object, ILocalizationProvider {
  // The mark shows that a title went through localization: "Title7" arrives as "Title7!".
  std::string GetLocalizedString(const std::string& key) const override { return key + "!"; }
};

class NotificationServiceTest : public testing::Test, protected Driver {
 protected:
  NotificationServiceTest() {
    container->channelProfiles = {{.id = "reminders", .nameKey = "Reminders"}};
    // At ten o'clock.
    const TimeSpan now = Time::UtcNow().ToLocal().TimeOfDay();
    // Aims at ten o'clock tomorrow, so the step is positive at whatever hour the test begins: at
    // 15:00 it is 34 - 15 = 19 hours.
    Seconds((TimeSpan(1, 10, 0, 0) - now).TotalSeconds(), 3600);
  }
  Ref<NotificationProfile> Add(int id) {
    auto profile = New<NotificationProfile>();
    profile->id = id;
    profile->titleKey = "Title" + std::to_string(id);
    profile->androidChannelId = "reminders";
    profile->conditionName = "Always True";
    container->profiles.push_back(profile);
    return profile;
  }
  void Make() {
    service = New<NotificationService>(container, New<SameWords>(), nullptr, nullptr, nullptr);
    service->Initialize(nullptr).Forget();
  }
  // A reference to the live map. Indexing it with an unknown id adds an entry, so check the size
  // first.
  std::map<int, sdk::SystemNotification>& Scheduled() { return sdk::StandIns::Notifications().scheduled; }
  void Leave(bool paused) { Application::SetPaused(paused); }

  Ref<NotificationsContainer> container = New<NotificationsContainer>();
  Ref<NotificationService> service;
};

}  // namespace

TEST_F(NotificationServiceTest, TwoWeeksOfADailyOneAreScheduledOutOfTheNight) {
  Add(7);
  Ref<NotificationProfile> daily = Add(3);
  daily->isRepeating = true;
  Ref<NotificationProfile> endless = Add(4);
  endless->isRepeating = true;
  // With no time between repetitions the next one would never lie later, so this profile is logged
  // and yields nothing.
  endless->repeatInterval = "00:00:00";
  Make();
  const DateTime now = Time::UtcNow().ToLocal();
  Leave(true);
  // One for profile 7 and fourteen for the daily one. The repetitions are numbered after the
  // highest id in use, from 8 to 21, so neither 3 nor 4 appears.
  ASSERT_EQ(Scheduled().size(), 15u);
  EXPECT_EQ(Scheduled().begin()->first, 7);
  EXPECT_EQ(Scheduled()[7].title, "Title7!");
  EXPECT_EQ(Scheduled()[8].fireTime, now.Date() + TimeSpan(1, 0, 18, 0));
  EXPECT_EQ(Scheduled()[21].fireTime, now.Date() + TimeSpan(14, 0, 18, 0));
  EXPECT_NE(TakeLog().find("it would repeat without end"), std::string::npos);

  Leave(false);
  EXPECT_TRUE(Scheduled().empty());
  // Removes the endless profile, which was added last.
  container->profiles.pop_back();
  container->schedulerSettings.doNotDisturbIntervalEnabled = true;
  container->schedulerSettings.doNotDisturbStart = "22:00";
  container->schedulerSettings.doNotDisturbEnd = "08:00";
  Leave(true);
  ASSERT_EQ(Scheduled().size(), 15u);
  // They were due at 00:18, within the quiet time, so they move to its end and keep their ids.
  for (int id = 8; id <= 21; ++id) EXPECT_EQ(Scheduled()[id].fireTime.ToText("HH:mm"), "08:00");
  Leave(false);
}

TEST_F(NotificationServiceTest, TheyAreHandedOverOnceUntilThePlayerIsBack) {
  Add(1);
  Make();
  // Counts calls since the test began, not what is scheduled now, so the number can only grow.
  auto count = [] {
    return std::ranges::count(sdk::StandIns::Notifications().Calls(), "Schedule 1 reminders");
  };
  service->ForceScheduleNotifications();
  Leave(true);
  // The pause finds the work already done by the forced call and doesn't repeat it.
  EXPECT_EQ(count(), 1);
  Leave(false);
  Leave(true);
  EXPECT_EQ(count(), 2);
  Leave(false);
}

TEST_F(NotificationServiceTest, AWrongProfileIsLoggedAndOthersHearOfThePause) {
  struct {
    std::string condition, channel, offset, error;
  } cases[] = {
      {"?", "reminders", "00:00", "Not default condition was used, but IConditionsProvider is null."},
      {"Always True", "?", "00:00", "Channel with id ? is not registered"},
      {"Always True", "reminders", "soon", "soon"}};
  Ref<NotificationProfile> profile = Add(1);
  Make();
  // The service reads the profile anew at each pause, so one profile serves for all three
  // mistakes. The error has to end in the log: an exception out of the pause would fail the test.
  for (const auto& c : cases) {
    profile->conditionName = c.condition;
    profile->androidChannelId = c.channel;
    profile->timeOffset = c.offset;
    Leave(true);
    EXPECT_TRUE(Scheduled().empty());
    EXPECT_NE(TakeLog().find(c.error), std::string::npos) << c.error;
    // Without the return the next pause would hand nothing over, as the test above shows.
    Leave(false);
  }
}

TEST_F(NotificationServiceTest, ThePermissionIsAskedOfThePlayer) {
  Make();
  EXPECT_TRUE(service->IsAllowedAuthorizationRequest());
  sdk::StandIns::Notifications().allows = false;
  Task<AuthorizationResult> refused = service->RequestAuthorizationWithResult();
  // The answer takes some frames, as a dialog would, so it can't be there at once.
  EXPECT_FALSE(refused.Done());
  Frames(3);
  ASSERT_TRUE(refused.Done());
  EXPECT_EQ(refused.Started()->value->ToText(),
            "IsGranted: False, Platform: Android, AndroidPermissionStatus: 2");
  EXPECT_TRUE(service->IsAllowedAuthorizationRequest()) << "once more";
  // One refusal still allows another question, but this state ends the asking.
  sdk::StandIns::Notifications().permission = sdk::Notifications::Permission::DeniedForGood;
  EXPECT_FALSE(service->IsAllowedAuthorizationRequest());
}
