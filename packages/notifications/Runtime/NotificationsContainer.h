// What the game has to say while nobody plays, and the rules for it.
#pragma once

#include "engine/assets/Asset.h"
#include "packages/notifications/Runtime/IScheduler.h"

namespace RiruzuraVozav::Notifications {

// The values are bits: Android 1 and IOS 2 together make All 3. A test for one platform therefore
// needs a mask, as All is not equal to Android.
enum class Platform : int { None = 0, Android = 1, IOS = 2, All = 3 };
// No importance has the value 1, so these numbers can't serve as positions in a table of four.
enum class Importance : int { None = 0, Low = 2, Default = 3, High = 4 };
enum class NotificationStyle : int { None = 0, BigPictureStyle = 1, BigTextStyle = 2 };
// Secret lies below zero, so the number fits neither an unsigned type nor an index.
enum class LockScreenVisibility : int { Secret = -1, Private = 0, Public = 1 };

/// Chooses words anew for each notification: the title first, then the text that goes with it.
class KeysProvider : public engine::Asset {
 public:
  // The id lets one provider serve several profiles. As the words may differ from call to call,
  // ask once for a notification and keep the answer.
  virtual std::string GetTitleKey(int notificationId) = 0;
  virtual std::string GetSubTitleKey(int notificationId) = 0;
  virtual std::string GetTextKey(int notificationId) = 0;
  REFLECTED(KeysProvider);
};

// A read-only view of a profile. The destructor is protected and not virtual, so a profile can't
// be deleted through this interface: its life is managed through engine::Object, the other base of
// NotificationProfile.
class INotificationProfile {
 public:
  // The return type is qualified because the method of the same name hides it inside the class.
  virtual Notifications::Priority Priority() const = 0;
  virtual engine::TimeSpan TimeOffset() const = 0;
  virtual bool HasRelevanceTime() const = 0;
  virtual engine::TimeSpan RelevanceTime() const = 0;
  virtual int Id() const = 0;
  // Both keys come by value, since a KeysProvider returns a new string. The references below lead
  // into the profile's own fields instead, so they are good only as long as the profile lives.
  virtual std::string TitleKey() const = 0;
  virtual std::string TextKey() const = 0;
  virtual const std::string& AndroidSmallIcon() const = 0;
  virtual const std::string& AndroidLargeIcon() const = 0;
  virtual const std::string& IntentData() const = 0;
  virtual const std::string& AndroidChannelId() const = 0;
  virtual int Number() const = 0;
  virtual NotificationStyle Style() const = 0;
  virtual const std::string& ConditionName() const = 0;
  // The last two are unset unless it repeats.
  virtual bool IsRepeating() const = 0;
  virtual std::optional<engine::TimeSpan> RepeatInterval() const = 0;
  virtual std::optional<engine::TimeSpan> StartRepeatingFireTime() const = 0;
  virtual bool RemoveIfHasNeighbors() const = 0;
  virtual engine::TimeSpan NeighborIntoleranceRadius() const = 0;

 protected:
  ~INotificationProfile() = default;
};

/// Times are texts, "[d.]hh:mm[:ss]", read anew each time; FormatError for one that isn't.
class NotificationProfile final : public engine::Object, public INotificationProfile {
 public:
  Notifications::Platform platform = Platform::All;
  Notifications::Priority priority = Priority::Medium;
  int id = 0;
  bool enabled = true;                     // stored, not used, like platform and subTitleKey
  engine::Ref<KeysProvider> keysProvider;  // instead of the keys below
  std::string titleKey, subTitleKey, textKey;
  std::string androidSmallIcon, androidLargeIcon;
  std::string intentData;  // for the game when the player comes by it
  std::string androidChannelId;
  int number = 0;
  NotificationStyle style = NotificationStyle::None;
  std::string conditionName;            // says whether and when, unless it repeats
  std::string timeOffset = "00:00:00";  // after that
  bool hasRelevanceTime = false;
  // One day. RelevanceTime() returns it even while hasRelevanceTime is false, so check
  // HasRelevanceTime() first. The same goes for the neighbour radius and removeIfHasNeighbors.
  std::string relevanceTime = "1.00:00:00";
  bool isRepeating = false;
  std::string repeatingFireTime = "00:18:00";  // of the day
  std::string repeatInterval = "1.00:00:00";
  bool removeIfHasNeighbors = false;
  std::string neighbourIntoleranceRadius = "01:00:00";

  Notifications::Priority Priority() const override { return priority; }
  // A text that is no time throws here, at the caller, and does so at each call until the field is
  // changed.
  engine::TimeSpan TimeOffset() const override { return engine::TimeSpan::Parse(timeOffset); }
  bool HasRelevanceTime() const override { return hasRelevanceTime; }
  engine::TimeSpan RelevanceTime() const override { return engine::TimeSpan::Parse(relevanceTime); }
  int Id() const override { return id; }
  // A provider wins even if titleKey is filled in. It is asked at each call, so two calls for one
  // profile can give different titles; read the title before the text, as the provider pairs them
  // in that order.
  std::string TitleKey() const override { return keysProvider ? keysProvider->GetTitleKey(id) : titleKey; }
  std::string TextKey() const override { return keysProvider ? keysProvider->GetTextKey(id) : textKey; }
  const std::string& AndroidSmallIcon() const override { return androidSmallIcon; }
  const std::string& AndroidLargeIcon() const override { return androidLargeIcon; }
  const std::string& IntentData() const override { return intentData; }
  const std::string& AndroidChannelId() const override { return androidChannelId; }
  int Number() const override { return number; }
  NotificationStyle Style() const override { return style; }
  const std::string& ConditionName() const override { return conditionName; }
  bool IsRepeating() const override { return isRepeating; }
  std::optional<engine::TimeSpan> RepeatInterval() const override { return IfRepeating(repeatInterval); }
  std::optional<engine::TimeSpan> StartRepeatingFireTime() const override {
    return IfRepeating(repeatingFireTime);
  }
  bool RemoveIfHasNeighbors() const override { return removeIfHasNeighbors; }
  engine::TimeSpan NeighborIntoleranceRadius() const override {
    return engine::TimeSpan::Parse(neighbourIntoleranceRadius);
  }

 private:
  // Looks at the flag before the text: a profile that doesn't repeat gives nullopt without
  // parsing, so a malformed time in it does no harm. With isRepeating set, "1.00:00:00" gives one
  // day. The explicit std::optional gives both branches a common type.
  std::optional<engine::TimeSpan> IfRepeating(const std::string& time) const {
    return isRepeating ? std::optional(engine::TimeSpan::Parse(time)) : std::nullopt;
  }
  REFLECTED(NotificationProfile);
};

// Keeps the rules as editable texts and numbers, and turns the texts into times when they are
// asked for. The two switches don't guard the times: callers check the matching Enabled method
// first.
struct SchedulerSettings final : ISchedulerSettings {
  bool doNotDisturbIntervalEnabled = false;
  // Unlike the other times these have no default, so both must be filled in before the interval is
  // enabled.
  std::string doNotDisturbStart, doNotDisturbEnd;
  bool minimalNotificationIntervalEnabled = false;
  std::string minimalNotificationInterval = "00:00:15";
  int planingHorizonDays = 14;

  int PlaningHorizonDays() const override { return planingHorizonDays; }
  bool DoNotDisturbEnabled() const override { return doNotDisturbIntervalEnabled; }
  engine::TimeSpan DoNotDisturbStart() const override { return engine::TimeSpan::Parse(doNotDisturbStart); }
  engine::TimeSpan DoNotDisturbEnd() const override { return engine::TimeSpan::Parse(doNotDisturbEnd); }
  bool MinimalNotificationIntervalEnabled() const override { return minimalNotificationIntervalEnabled; }
  engine::TimeSpan MinimalNotificationInterval() const override {
    return engine::TimeSpan::Parse(minimalNotificationInterval);
  }
  REFLECTED(SchedulerSettings);
};

/// The player can switch each off in the system's settings.
struct ChannelProfile {
  std::string id, nameKey, descriptionKey;
  std::string group;  // empty: none
  Notifications::Importance importance = Importance::Default;
  // Stored, not used.
  bool canBypassDnd = false, canShowBadge = true, enableLights = false, enableVibration = true;
  std::vector<int64_t> vibrationPattern;
  LockScreenVisibility lockScreenVisibility = LockScreenVisibility::Private;
  REFLECTED(ChannelProfile);
};
struct NotificationChannelGroupProfile {
  std::string id, nameKey, descriptionKey;
  REFLECTED(NotificationChannelGroupProfile);
};

// Channels, groups and settings are values inside the container, so a pointer to an element is
// lost when its vector grows. Profiles are shared objects: a Ref taken from the list stays good,
// and sees later changes to the profile.
class NotificationsContainer final : public engine::Asset {
 public:
  Notifications::SchedulerSettings schedulerSettings;
  std::vector<engine::Ref<NotificationProfile>> profiles;
  std::vector<NotificationChannelGroupProfile> channelGroups;
  std::vector<ChannelProfile> channelProfiles;
  REFLECTED(NotificationsContainer);
};

}  // namespace RiruzuraVozav::Notifications
