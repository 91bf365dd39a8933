/*
 * Keeps the phone's notifications to the time when the player is away. Leaving the game, by pause
 * or by quitting, collects the profiles whose conditions hold and the coming occurrences of the
 * repeating ones, lets the scheduler set their times and hands what is left to the notification
 * center; coming back cancels them. Initialize has to run before the first pause, as it makes the
 * center register its channels. _isScheduled is set when scheduling starts and cleared by
 * cancelling.
 */
#include "packages/notifications/Runtime/NotificationService.h"

#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"
#include "packages/notifications/Runtime/Implementation/AndroidNotificationCenter.h"
#include "packages/notifications/Runtime/Implementation/DefaultScheduler.h"

using namespace engine;
using RiruzuraVozav::Base::Log;

namespace RiruzuraVozav::Notifications {

namespace {

// The scheduler works in local time, so the profiles' hours mean the player's clock.
DateTime LocalNow() { return Time::UtcNow().ToLocal(); }

/// When the player leaves the game.
class AlwaysTrueCondition final : public Object, public ICondition {
 public:
  static constexpr const char* Name = "Always True";
  // AddOnce adds the profile's offset, so that offset counts from the moment the player leaves.
  std::optional<DateTime> FireDateTime() override { return LocalNow(); }
  bool IsConditionMet() override { return true; }
};

/// One occurrence of a profile that repeats.
class OverrideIdProfile final : public Object, public INotificationProfile {
 public:
  // Everything but the id comes from the profile. Android lets a notification replace one with the
  // same id, so occurrences that shared it could leave only one.
  OverrideIdProfile(Ref<INotificationProfile> profile, int id) : profile_(std::move(profile)), id_(id) {}
  int Id() const override { return id_; }

  Notifications::Priority Priority() const override { return profile_->Priority(); }
  TimeSpan TimeOffset() const override { return profile_->TimeOffset(); }
  bool HasRelevanceTime() const override { return profile_->HasRelevanceTime(); }
  TimeSpan RelevanceTime() const override { return profile_->RelevanceTime(); }
  std::string TitleKey() const override { return profile_->TitleKey(); }
  std::string TextKey() const override { return profile_->TextKey(); }
  const std::string& AndroidSmallIcon() const override { return profile_->AndroidSmallIcon(); }
  const std::string& AndroidLargeIcon() const override { return profile_->AndroidLargeIcon(); }
  const std::string& IntentData() const override { return profile_->IntentData(); }
  const std::string& AndroidChannelId() const override { return profile_->AndroidChannelId(); }
  int Number() const override { return profile_->Number(); }
  NotificationStyle Style() const override { return profile_->Style(); }
  const std::string& ConditionName() const override { return profile_->ConditionName(); }
  bool IsRepeating() const override { return profile_->IsRepeating(); }
  std::optional<TimeSpan> RepeatInterval() const override { return profile_->RepeatInterval(); }
  std::optional<TimeSpan> StartRepeatingFireTime() const override {
    return profile_->StartRepeatingFireTime();
  }
  bool RemoveIfHasNeighbors() const override { return profile_->RemoveIfHasNeighbors(); }
  TimeSpan NeighborIntoleranceRadius() const override { return profile_->NeighborIntoleranceRadius(); }

 private:
  const Ref<INotificationProfile> profile_;
  const int id_;
};

}  // namespace

/// One that is to be shown once.
class NotificationService::Notification final : public Object, public ISchedulable {
 public:
  const Ref<INotificationProfile> Profile;
  const DateTime InitialFireTime;

  Notification(Ref<INotificationProfile> profile, DateTime fireTime)
      : Profile(std::move(profile)), InitialFireTime(fireTime), scheduledFireTime_(fireTime) {}
  int Id() const override { return Profile->Id(); }
  RiruzuraVozav::Notifications::Priority Priority() const override { return Profile->Priority(); }
  DateTime ScheduledFireTime() const override { return scheduledFireTime_; }
  void SetScheduledFireTime(DateTime time) override { scheduledFireTime_ = time; }
  bool IsRelevantAtScheduledTime() const override {
    // Relevant for 2 hours from 20:00, it may still move to 21:59, but 22:00 is too late.
    return !Profile->HasRelevanceTime() || scheduledFireTime_ < InitialFireTime + Profile->RelevanceTime();
  }
  std::optional<TimeSpan> NeighborIntoleranceRadius() const override {
    // Without a radius the scheduler never drops it for its neighbours, though it may still count
    // as one to others.
    return Profile->RemoveIfHasNeighbors() ? std::optional(Profile->NeighborIntoleranceRadius())
                                           : std::nullopt;
  }

 private:
  DateTime scheduledFireTime_;
};

// The localization provider only serves to build the Android center, so it plays no part when a
// center is handed in.
NotificationService::NotificationService(Ref<NotificationsContainer> container,
                                         const Ref<ILocalizationProvider>& localizationProvider,
                                         Ref<IConditionsProvider> conditionsProvider,
                                         const Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                                         Ref<INotificationCenter> notificationCenter)
    : _container(std::move(container)),
      _conditionsProvider(std::move(conditionsProvider)),
      _notificationCenter(notificationCenter ? std::move(notificationCenter)
                                             : New<AndroidNotificationCenter>(localizationProvider)),
      _scheduler(New<DefaultScheduler>()) {
  _conditions[AlwaysTrueCondition::Name] = New<AlwaysTrueCondition>();
  Ref<Base::IAppLifecycleProvider> lifecycle = appLifecycleProvider;
  // Without a provider the service makes its own scene object, which has to outlive scene changes
  // to report a pause in a later scene.
  if (!lifecycle) {
    Ref<SceneObject> object = SceneObject::Make("AppLifecycleComponent used for NotificationService");
    object->KeepThroughLoads();
    lifecycle = ownLifecycle_ = object->Add<Base::AppLifecycleComponent>();
  }
  listens_.To<&NotificationService::OnPause>(lifecycle->OnAppPause(), this);
  listens_.To<&NotificationService::OnQuit>(lifecycle->OnAppQuit(), this);
}
void NotificationService::Dispose() {
  // Listening ends before the component that sends the events is destroyed. A provider that was
  // handed in isn't touched, and notifications already scheduled stay.
  listens_.Clear();
  if (ownLifecycle_) Destroy(Ref<SceneObject>(&ownLifecycle_->sceneObject()));
  ownLifecycle_ = nullptr;
}

Task<> NotificationService::Initialize(Ref<Base::IProgressReceiver>) {
  // Clears what an earlier run left waiting.
  CancelNotifications();
  _notificationCenter->Initialize(*_container);
  co_return;
}

void NotificationService::OnPause(bool isPaused) {
  if (isPaused) {
    OnQuit();
  } else {
    CancelNotifications();
  }
}
void NotificationService::OnQuit() {
  try {
    ScheduleNotifications();
  } catch (...) {  // others hear of the end, too
    Log::Exception(std::current_exception());
  }
}
void NotificationService::CancelNotifications() {
  _notificationCenter->CancelNotifications();
  _isScheduled = false;
}

void NotificationService::ScheduleNotifications() {
  // exchange sets the flag and tells what it was: after a pause, a quit stops here until
  // CancelNotifications clears it.
  if (std::exchange(_isScheduled, true)) return;
  Notifications notifications;
  AddOnce(notifications);
  AddRepeating(notifications);
  Ref<ISchedulerResult> result = _scheduler->CalculateSchedule(
      _container->schedulerSettings, Schedulables(notifications.begin(), notifications.end()));
  Log::Print(result->ResultMessage());
  // The scheduler hands back the same objects it was given, so the cast holds; what it dropped is
  // only named in the message.
  for (const auto& scheduled : result->Scheduled())
    _notificationCenter->ScheduleNotification(*As<Notification>(scheduled)->Profile,
                                              scheduled->ScheduledFireTime());
}

void NotificationService::AddOnce(Notifications& notifications) const {
  for (const auto& profile : _container->profiles) {
    if (profile->isRepeating) continue;
    Ref<ICondition> condition = ResolveCondition(*profile);
    if (!condition->IsConditionMet()) {
      Log::Print(Format("Notification with {0} not scheduled, condition not met.", profile->id));
    } else if (std::optional<DateTime> time = condition->FireDateTime()) {
      notifications.push_back(New<Notification>(profile, *time + profile->TimeOffset()));
    } else {
      Log::Print(Format("Notification with {0} not scheduled, condition fire time is null.", profile->id));
    }
  }
}

void NotificationService::AddRepeating(Notifications& notifications) const {
  // Occurrences get ids above the highest one configured: with 12 as the highest, they begin at
  // 13. They are counted afresh each time, so an occurrence has no lasting id.
  int id = 0;
  for (const auto& profile : _container->profiles) id = std::max(id, profile->id);
  const DateTime now = LocalNow();
  const DateTime end = now + TimeSpan(_container->schedulerSettings.planingHorizonDays, 0, 0, 0);
  for (const auto& profile : _container->profiles) {
    if (!profile->isRepeating) continue;
    const TimeSpan interval = *profile->RepeatInterval();
    // An interval of zero or less would never bring the time to now or to the end, and the loops
    // below wouldn't stop.
    if (interval <= TimeSpan()) {
      Log::Error(Format("Notification with {0} not scheduled, it would repeat without end.", profile->id));
      continue;
    }
    // Begins with today's hour and steps to the first one that isn't past. For 09:00 daily, at
    // 15:00 with 3 days ahead, that gives tomorrow and the two days after it; an occurrence right
    // at the end is left out.
    DateTime time = now.Date() + *profile->StartRepeatingFireTime();
    while (time < now) time += interval;
    for (; time < end; time += interval)
      notifications.push_back(New<Notification>(New<OverrideIdProfile>(profile, ++id), time));
  }
}

Ref<ICondition> NotificationService::ResolveCondition(const NotificationProfile& profile) const {
  // Built-in names win, so the provider is never asked for them.
  if (auto known = _conditions.find(profile.conditionName); known != _conditions.end()) return known->second;
  if (!_conditionsProvider)
    throw NotificationServiceException("Not default condition was used, but IConditionsProvider is null.");
  Ref<ICondition> condition = _conditionsProvider->GetCondition(profile.conditionName);
  // AddOnce uses the result untested, so a missing condition throws instead of returning null.
  // That ends the round before anything is handed to the notification center.
  if (!condition) {
    throw NotificationServiceException(Format(
        "Can't resolve condition with name: {0}. Condition profile: {1}", profile.conditionName, profile.id));
  }
  return condition;
}

}  // namespace RiruzuraVozav::Notifications
