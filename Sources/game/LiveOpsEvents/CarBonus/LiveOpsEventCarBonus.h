// With one of the cars, races pay more for two days.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/LiveOpsEvents/Core/WeeklyWindowActivationStateProvider.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {
class Car;
}

namespace Ortavia::Velodash::LiveOpsEvents {

struct CarBonusData {
  bool enabled = true;
  int requiredLevel = 2;  // of the player
  DayOfWeek eventStartDay = DayOfWeek::Tuesday;
  int eventStartHour = 0, eventStartMinute = 15;
  int eventDurationHours = 47, eventDurationMinutes = 30;
  int cashMultiplier = 3, pointsMultiplier = 3;
  int racesUntilPopupReshow = 7;  // the popup comes by itself again after so many

  /// Throws for one that never opens.
  engine::Ref<WeeklyWindowActivationStateProvider> Window(std::function<bool()> isBlocked) const;
  void RefuseFaults() const;
  bool Uses(std::string_view) const { return enabled; }
  REFLECTED(CarBonusData);
};

class LiveOpsEventConfigCarBonus final : public LiveOpsEventConfigWithData<CarBonusData> {
 public:
  std::string_view Name() const override { return "Car Bonus"; }
  std::string_view Id() const override { return "car_bonus"; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;
  void SetEnabled(bool enabled) override { ForceEnabled(enabled); }

 protected:
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override;
  REFLECTED(LiveOpsEventConfigCarBonus);
};

/// The car is one of the dearest that the player doesn't have, another one each week. It stays on the device:
/// a cloud save doesn't change it.
class LiveOpsEventCarBonus final : public LiveOpsEventWithPopup {
 public:
  static constexpr std::string_view id = "car_bonus";

  /// Unset when there is none for sale.
  engine::Ref<Car> GetSelectedCar() const;
  int GetEventCashMultiplier() const { return Data().cashMultiplier; }
  int GetEventPointsMultiplier() const { return Data().pointsMultiplier; }
  // For a race that has just been driven: 1 with any other car.
  int GetCurrentCashMultiplier() const { return IsCarDriven() ? Data().cashMultiplier : 1; }
  int GetCurrentPointsMultiplier() const { return IsCarDriven() ? Data().pointsMultiplier : 1; }

  void CompleteEvent() override;
  void DeInitialize() override;
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;

 protected:
  void InnerInitialize() override;

 private:
  const CarBonusData& Data() const;
  bool IsCarDriven() const;
  static void SelectCar();
  void HandleLevelCompleted(bool completed);
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
