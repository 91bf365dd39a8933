/*
 * Runs a weekly event in which one chosen car multiplies the cash and points of races. The chosen
 * car's ID and the number of races since the popup was last seen lie in Preferences, so both
 * outlive a restart. The car is picked on initialization if none is stored, and CompleteEvent
 * deletes both keys so that the next event starts afresh. The config supplies the multipliers and
 * the weekly window.
 */
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"

#include <algorithm>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/LiveOpsEvents/CarBonus/UI/UILiveOpsPopupCarBonus.h"
#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RewardItems/ConfigFaults.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/core/Random.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;
using engine::Ref;
using engine::TimeSpan;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(CarBonusData) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(eventStartDay);
  FIELD(eventStartHour);
  FIELD(eventStartMinute);
  FIELD(eventDurationHours);
  FIELD(eventDurationMinutes);
  FIELD(cashMultiplier);
  FIELD(pointsMultiplier);
  FIELD(racesUntilPopupReshow);
}
REFLECT(LiveOpsEventConfigCarBonus) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

// Allows multipliers from 1 to 100. The window is built just for its check, as Window throws for
// one that never opens; the result is dropped.
void CarBonusData::RefuseFaults() const {
  constexpr int most = 100;
  const auto [lower, higher] = std::minmax(cashMultiplier, pointsMultiplier);
  Refuse(lower < 1 || higher > most, "no such bonus can be paid");
  Window({});
}

Ref<LiveOpsEvent> LiveOpsEventConfigCarBonus::CreateEvent() const {
  return engine::New<LiveOpsEventCarBonus>();
}

Ref<WeeklyWindowActivationStateProvider> CarBonusData::Window(std::function<bool()> isBlocked) const {
  return engine::New<WeeklyWindowActivationStateProvider>(
      UnixTimeProvider::Instance(), eventStartDay, TimeSpan(eventStartHour, eventStartMinute, 0),
      TimeSpan(eventDurationHours, eventDurationMinutes, 0), std::move(isBlocked));
}
Ref<ILiveOpsEventsLenghtProvider> LiveOpsEventConfigCarBonus::CreateStateProvider() const {
  using Never = DailyWindowActivationStateProvider;
  // A switched-off event gets a daily window that is disabled, so it is never active and the
  // weekly times are not even looked at.
  if (!data.enabled) return engine::New<Never>(_playerProfile, Never::Window{.enabled = false});
  // The lambda reads the level whenever it is called, so a player who reaches requiredLevel needs
  // no new provider. It holds a bare `this`: the config has to outlive the provider.
  return data.Window([this] { return _playerProfile->CurrentLevel() < data.requiredLevel; });
}

// ---- The car ----

static constexpr std::string_view selectedCarKey = "CarBonusSelectedCar",
                                  racesSinceLastTriggerKey = "CarBonusRacesSinceLastTrigger";

// Prefers cars the player lacks, and falls back on all that are for sale once he has them all.
// With none for sale nothing is stored, so the next GetSelectedCar tries again.
void LiveOpsEventCarBonus::SelectCar() {
  std::vector<Ref<Car>> forSale, missing;
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    // Leaves cars that a shop sells for Money and that aren't premium.
    if (car->CostCurrency().Type != ECurrencyType::Money || car->data.isPremium ||
        car->UnlockSource() != EUnlockSource::Shop)
      continue;
    forSale.push_back(car);
    if (!The::PlayerProfile()->CarDatas().IsReceived(car->ID())) missing.push_back(car);
  }
  if (forSale.empty()) return engine::LogWarning("No shop cars found for Car Bonus event");
  // A reference, so the trimming of `missing` below narrows the candidates too.
  std::vector<Ref<Car>>& candidates = missing.empty() ? forSale : missing;
  if (!missing.empty()) {  // the dearest third
    std::ranges::stable_sort(missing, {}, [](const Ref<Car>& car) { return car->CostCurrency().Value; });
    // Sorted by rising price, the dearest stand at the end. The third is rounded up: of 7 cars (7
    // + 2) / 3 = 3 stay, and of a single one, that one.
    missing.erase(missing.begin(), missing.end() - (std::ssize(missing) + 2) / 3);
  }
  Preferences::SetWhole(selectedCarKey, engine::Random::Rules().Pick(candidates)->ID());
  Preferences::Save();
}

// Picks a car first if none is stored, so a const getter may write to Preferences. Null when there
// was nothing to pick or the bank gives none for the ID.
Ref<Car> LiveOpsEventCarBonus::GetSelectedCar() const {
  if (!Preferences::Has(selectedCarKey)) SelectCar();
  const int carId = int(Preferences::Whole(selectedCarKey, -1));
  return carId > 0 ? The::CarBank()->GetItemT(carId) : nullptr;
}

bool LiveOpsEventCarBonus::IsCarDriven() const {
  return Preferences::Whole(selectedCarKey, -1) == The::PlayerProfile()->SelectedCarID();
}

// The cast is unchecked. It holds because LiveOpsEventConfigCarBonus creates this event, and it
// needs Initialize to have set the config.
const CarBonusData& LiveOpsEventCarBonus::Data() const {
  return static_cast<const LiveOpsEventConfigCarBonus&>(*Config()).data;
}

// ---- The event ----

void LiveOpsEventCarBonus::InnerInitialize() {
  if (!Preferences::Has(selectedCarKey)) SelectCar();
  listens_.To<&LiveOpsEventCarBonus::HandleLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}

// The stored car and race count stay, unlike in CompleteEvent.
void LiveOpsEventCarBonus::DeInitialize() {
  listens_.Clear();
  LiveOpsEventWithPopup::DeInitialize();
}

void LiveOpsEventCarBonus::HandleLevelCompleted(bool completed) {
  // The counter exists only after the popup has been shown, so races before that, and races not
  // completed, don't count.
  if (!completed || !Preferences::Has(racesSinceLastTriggerKey)) return;
  Preferences::SetWhole(racesSinceLastTriggerKey, Preferences::Whole(racesSinceLastTriggerKey) + 1);
  Preferences::Save();
}

void LiveOpsEventCarBonus::CompleteEvent() {
  LiveOpsEventWithPopup::CompleteEvent();
  Preferences::Delete(selectedCarKey);
  Preferences::Delete(racesSinceLastTriggerKey);
}

const engine::TypeInfo& LiveOpsEventCarBonus::GetViewType() const {
  return engine::TypeOf<UILiveOpsPopupCarBonus>();
}

engine::Task<bool> LiveOpsEventCarBonus::ExecuteView() {
  // With no counter the popup may come at once. With racesUntilPopupReshow at 7 it is held back at
  // counts 0 to 6 and comes again at 7.
  if (Preferences::Has(racesSinceLastTriggerKey) &&
      Preferences::Whole(racesSinceLastTriggerKey) < Data().racesUntilPopupReshow)
    co_return false;
  const bool isShown = co_await LiveOpsEventWithPopup::ExecuteView();
  // A popup that wasn't shown leaves the counter alone, so the next call may try again.
  if (isShown) {
    Preferences::SetWhole(racesSinceLastTriggerKey, 0);
    Preferences::Save();
  }
  co_return isShown;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
