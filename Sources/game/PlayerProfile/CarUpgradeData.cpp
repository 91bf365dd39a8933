/*
 * Keeps the stock of car details and the upgrade state of each car in flat lists that are searched
 * by id. An entry appears when it is first needed: adding details creates one for the piece, and
 * asking for a car's state creates one for the car. The car bank is consulted only at that
 * creation, to learn the highest tier.
 */
#include "Sources/game/PlayerProfile/CarUpgradeData.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash {

REFLECT(CarDetailsGameData::Element) {
  FIELD(id);
  FIELD(quantity);
}
REFLECT(CarDetailsGameData) { FIELD(carDetails); }
REFLECT(CarUpgradeState) {
  FIELD(carId);
  FIELD(carTier);
  FIELD(weightLevel);
  FIELD(maxSpeedLevel);
  FIELD(accelerationLevel);
  FIELD(appliedCarDetails);
}
REFLECT(CarUpgradeGameData) { FIELD(carUpgradeStates); }

void CarDetailsGameData::AddDetails(int detailID, int quantity) {
  auto found = std::ranges::find(carDetails, detailID, &Element::id);
  // A new element starts at quantity 0, so both cases share the addition below.
  Element& element = found == carDetails.end() ? carDetails.emplace_back(detailID) : *found;
  element.quantity = SaturatingSum(element.quantity, quantity);
}
void CarDetailsGameData::RemoveDetail(int detailID) {
  auto found = std::ranges::find(carDetails, detailID, &Element::id);
  // The last piece takes the element with it: 2 becomes 1 and stays, 1 becomes 0 and is erased. An
  // unknown id changes nothing.
  if (found != carDetails.end() && --found->quantity == 0) carDetails.erase(found);
}
int CarDetailsGameData::GetAvailableDetailsAmount(int detailID) const {
  auto found = std::ranges::find(carDetails, detailID, &Element::id);
  return found == carDetails.end() ? 0 : found->quantity;
}

// The applied car details stay as they are.
void CarUpgradeState::ResetStatsAndTier() {
  ResetStatsForTier();
  carTier = 0;
}
// Level and SetLevel both go through this one mapping. Handling is kept in weightLevel.
int& CarUpgradeState::LevelOf(ESpec spec) {
  switch (spec) {
    case ESpec::Handling:
      return weightLevel;
    case ESpec::TopSpeed:
      return maxSpeedLevel;
    case ESpec::Acceleration:
      return accelerationLevel;
  }
  throw engine::RangeError("no such spec: " + std::to_string(int(spec)));
}

CarUpgradeState& CarUpgradeGameData::GetCarUpgradeState(int carID) {
  auto found = std::ranges::find(carUpgradeStates, carID, &CarUpgradeState::CarId);
  if (found != carUpgradeStates.end()) return *found;
  CarUpgradeState& state = carUpgradeStates.emplace_back(carID);
  engine::Ref<CarBank> bank = The::CarBank();
  engine::Ref<Car> car = bank ? bank->GetItemT(carID) : nullptr;
  // Tiers count from 0, so a car with 4 tiers gets 3. Without the bank or the car the maximum is
  // 0, and CarTier then reads 0 whatever is set.
  state.SetMaxTier(car ? car->TierCount() - 1 : 0);
  return state;
}
// Unlike GetCarUpgradeState, this creates no entry for a car without one, as such a car has
// nothing to reset.
void CarUpgradeGameData::ResetCarUpgradeState(int carID) {
  auto found = std::ranges::find(carUpgradeStates, carID, &CarUpgradeState::CarId);
  if (found != carUpgradeStates.end()) found->ResetStatsAndTier();
}

}  // namespace Ortavia::Velodash
