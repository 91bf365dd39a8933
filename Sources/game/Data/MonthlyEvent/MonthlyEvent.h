// A season of a month.
#pragma once

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventConfigData.h"

namespace Ortavia::Velodash::MonthlyEvent {

enum class MonthlyEventState : int {
  Inactive = 0,
  Active = 1,
  PendingToClaim = 2,     // its time is over, and its last rewards wait
  WaitingForContent = 3,  // its time has come, but not all of its content
};

class IMonthlyEventToken {
 public:
  virtual int Amount() const = 0;

 protected:
  ~IMonthlyEventToken() = default;
};

/// The MonthlyEventService leads it from state to state; each type of seasons says what that means.
class MonthlyEvent : public engine::Object {
 public:
  const engine::Ref<MonthlyEventConfigData>& UntypedConfig() const { return untypedConfig_; }
  const std::string& Id() const { return untypedConfig_->eventId; }
  bool IsEnabled() const { return untypedConfig_->enabled; }
  MonthlyEventState State() const { return state_; }
  bool IsActive() const { return state_ == MonthlyEventState::Active; }
  engine::DateTime EndDate() const { return untypedConfig_->EndDate(); }
  /// Never below zero. By the device's clock until the server has answered.
  engine::TimeSpan TimeLeft() const;
  /// The player's reminder of the last day was shown or is no longer needed.
  bool NotificationScheduled() const { return notificationScheduled_; }
  virtual void MarkNotificationScheduled() { notificationScheduled_ = true; }

  virtual bool IsInActivationWindow(engine::DateTime now) const = 0;
  virtual bool HasProgress() const = 0;
  /// Its end would still give the player something that he knows of.
  virtual bool HasMeaningfulRewards() const = 0;
  virtual bool IsUnlockableInRewards(EUnlockableItemType itemType, int itemId) const = 0;

  engine::Event<const engine::Ref<MonthlyEvent>&> StepsProgressUpdated, TokensProgressUpdated, StateChanged;

  // ---- For the service ----

  void ApplyConfig(const engine::Ref<MonthlyEventConfigData>& config);
  /// Once, after it has its config.
  void Initialize(MonthlyEventState state, engine::Ref<ITimeProvider> timeProvider);
  void Activate() { Enter<&MonthlyEvent::OnActivate>(MonthlyEventState::Active); }
  void Deactivate() { Enter<&MonthlyEvent::OnDeactivate>(MonthlyEventState::PendingToClaim); }
  void WaitForContent() { SetState(MonthlyEventState::WaitingForContent); }
  void ContentBecameReady() { Enter<&MonthlyEvent::OnContentBecameReady>(MonthlyEventState::Active); }
  void ExpireWithoutActivation() { SetState(MonthlyEventState::Inactive); }
  void AllRewardsClaimed() { Enter<&MonthlyEvent::OnAllRewardsClaimed>(MonthlyEventState::Inactive); }
  /// From its beginning, in the same state.
  void Reset() { OnReset(); }
  void TokenAcquired(const IMonthlyEventToken& token) { OnTokenAcquired(token); }

 protected:
  const ITimeProvider& TimeProvider() const { return *timeProvider_; }
  void SetNotificationScheduled(bool scheduled) { notificationScheduled_ = scheduled; }

  // Each is called once the new state is there and was told.
  virtual void OnApplyConfig(const engine::Ref<MonthlyEventConfigData>&) {}
  virtual void OnInitialize() {}
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}
  virtual void OnContentBecameReady() {}
  virtual void OnAllRewardsClaimed() {}
  virtual void OnReset() {}
  virtual void OnTokenAcquired(const IMonthlyEventToken& token) = 0;

 private:
  void SetState(MonthlyEventState state);
  template <auto hook>
  void Enter(MonthlyEventState state) {
    SetState(state);
    (this->*hook)();
  }

  engine::Ref<MonthlyEventConfigData> untypedConfig_;
  engine::Ref<ITimeProvider> timeProvider_;
  MonthlyEventState state_ = MonthlyEventState::Inactive;
  bool notificationScheduled_ = false;
  REFLECTED(MonthlyEvent);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
