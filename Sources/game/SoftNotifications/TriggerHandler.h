// Turns good moments into a question at the next start screen.
#pragma once

#include <vector>

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia::Velodash {

/// A moment at which a player may like to be asked.
class ITriggerImplementation {
 public:
  using TriggeredEvent = engine::Event<const engine::Ref<ITriggerImplementation>&>;
  virtual SoftNotificationTriggerType TriggerType() const = 0;
  /// Only once in a player's life.
  virtual bool IsUnique() const = 0;
  virtual TriggeredEvent& Triggered() = 0;
  /// Hears nothing of the game any more.
  virtual void Dispose() = 0;

 protected:
  ~ITriggerImplementation() = default;
};

class ITriggerableViewExecutor : public IViewExecutor {
 public:
  virtual bool IsRegistered() const = 0;
  virtual void RegisterView(SoftNotificationTriggerType triggerType) = 0;
  virtual void UnregisterView() = 0;

 protected:
  ~ITriggerableViewExecutor() = default;
};

class TriggerHandler final : public engine::Object {
 public:
  TriggerHandler(engine::Ref<ITriggerableViewExecutor> viewExecutor, engine::Ref<ITimeProvider> timeProvider,
                 int64_t cooldownSeconds)
      : _viewExecutor(std::move(viewExecutor)),
        _timeProvider(std::move(timeProvider)),
        _cooldownSeconds(cooldownSeconds) {}

  void AddTrigger(const engine::Ref<ITriggerImplementation>& trigger);
  /// No moment counts any more.
  void Deinitialize();
  /// UTC; the device's clock until the server has answered.
  engine::DateTime GetTime() const { return TimeProviderExtensions::DateTimeOrUtcNow(*_timeProvider); }

 private:
  bool IsOnCooldown() const;
  void HandleTriggered(const engine::Ref<ITriggerImplementation>& trigger);

  const engine::Ref<ITriggerableViewExecutor> _viewExecutor;
  const engine::Ref<ITimeProvider> _timeProvider;
  const int64_t _cooldownSeconds;
  std::vector<engine::Ref<ITriggerImplementation>> _triggers;
};

}  // namespace Ortavia::Velodash
