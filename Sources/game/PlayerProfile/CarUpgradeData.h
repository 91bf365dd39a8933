// The upgrades of the player's cars, as the profile keeps them.
#pragma once

#include <algorithm>
#include <vector>
#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// Pieces of car details: the player's stock, or what was built into a car.
struct CarDetailsGameData {
  struct Element {
    int id = 0;
    int quantity = 0;
    REFLECTED(Element);
  };

  std::vector<Element> carDetails;

  void AddDetails(int detailID, int quantity);
  void RemoveDetail(int detailID);  // one piece
  int GetAvailableDetailsAmount(int detailID) const;

  REFLECTED(CarDetailsGameData);
};

/// How far a car has been upgraded. The tier is read within what the car has.
class CarUpgradeState {
 public:
  explicit CarUpgradeState(int carId = 0) : carId(carId) {}
  int CarId() const { return carId; }
  int CarTier() const { return std::clamp(carTier, 0, std::max(maxTier, 0)); }
  void SetCarTier(int tier) { carTier = tier; }
  int CarTierUnclamped() const { return carTier; }
  void SetMaxTier(int tier) { maxTier = tier; }
  int Level(ESpec spec) const { return const_cast<CarUpgradeState*>(this)->LevelOf(spec); }
  void SetLevel(ESpec spec, int level) { LevelOf(spec) = level; }
  CarDetailsGameData& AppliedCarDetails() { return appliedCarDetails; }
  void ResetStatsForTier() { weightLevel = maxSpeedLevel = accelerationLevel = 0; }
  void ResetStatsAndTier();

 private:
  int& LevelOf(ESpec spec);

  int carId, carTier = 0;
  int weightLevel = 0, maxSpeedLevel = 0, accelerationLevel = 0;
  CarDetailsGameData appliedCarDetails;
  int maxTier = 0;  // of the car in the bank; not stored
  REFLECTED(CarUpgradeState);
};

class CarUpgradeGameData {
 public:
  std::vector<CarUpgradeState>& CarUpgradeStates() { return carUpgradeStates; }
  /// A new one for a car that has none. Don't keep it: the list may grow.
  CarUpgradeState& GetCarUpgradeState(int carID);
  void ResetCarUpgradeState(int carID);

 private:
  std::vector<CarUpgradeState> carUpgradeStates;
  REFLECTED(CarUpgradeGameData);
};

}  // namespace Ortavia::Velodash
