/*
 * Finds tiers and their cars in the bank, and writes or reads the whole bank as JSON. Export wraps
 * each car's ToJson in list order; import validates the parsed record first and then hands each
 * car its patch by place, so the order of cars must agree between the text and the bank.
 */
#include "Sources/game/Data/Car/CarBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(CarBankJson) { FIELD(cars).With(JsonListConverter()); }
REFLECT(CarBank) {
  BASE(Asset);
  FIELD(items).Named("cars");
}

engine::Ref<CarTier> CarBank::GetCarTier(int carId, int tier) const {
  engine::Ref<Car> car = GetItemT(carId);
  // GetTier throws on a bad index, so the range is tested first to return null instead.
  return car && tier >= 0 && tier < car->TierCount() ? car->GetTier(tier) : nullptr;
}

engine::Ref<Car> CarBank::GetCarWithTier(const engine::Ref<CarTier>& tier) const {
  // Takes the first car in list order whose tiers hold this one.
  auto car = std::ranges::find_if(
      items, [&](const engine::Ref<Car>& one) { return std::ranges::count(one->tiers, tier) > 0; });
  return car == items.end() ? nullptr : *car;
}

std::string CarBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                  EJsonType jsonType) const {
  CarBankJson wrapper;
  for (const engine::Ref<Car>& car : items) wrapper.cars.data.push_back(car->ToJson());
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, settings, jsonType, true);
}

/// The first stage is a spec's own value: without it no window can show the car.
static bool HasStages(const CarTierData& tier) {
  return !tier.handlingUpgradeValues.empty() && !tier.maxSpeedUpgradeValues.empty() &&
         !tier.accelerationUpgradeValues.empty();
}

void CarBank::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                             EJsonType jsonType) {
  const CarBankJson wrapper = ImportedRecord<CarBankJson>(json, settings, jsonType);
  // Checks all tiers before any car is patched, so a refused text leaves the bank as it was. Unset
  // cars and tiers are skipped here, as they carry nothing to check.
  for (const std::optional<CarJson>& car : wrapper.cars.data) {
    if (!car) continue;
    for (const std::optional<CarTierData>& tier : car->carTierDatas.data)
      if (tier && !HasStages(*tier))
        throw engine::json::Error(car->data.carName + " has a spec without stages");
  }
  PatchByPlace(items, wrapper.cars, "CarBank", [](Car& car, const CarJson& json) { car.Patch(json); });
}

engine::Ref<CarBank> The::CarBank() { return BankOf<Velodash::CarBank>(); }

}  // namespace Ortavia::Velodash
