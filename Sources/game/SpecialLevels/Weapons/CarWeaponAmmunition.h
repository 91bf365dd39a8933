// Boxes on the track that fill the weapons of a car.
#pragma once

#include <vector>

#include "Sources/game/SpecialLevels/Weapons/CarWeaponTarget.h"

namespace Ortavia::Velodash {

class CarWeaponAmmunitionBox final : public engine::Component {
 public:
  struct CarWeaponAmmunition {
    int amount = 0;
    CarWeaponType m_CarWeaponType{};
    bool Collected = false;
    int Collect() { return std::exchange(Collected, true) ? 0 : amount; }  // once
    REFLECTED(CarWeaponAmmunition);
  };
  std::vector<CarWeaponAmmunition> carWeaponAmmunitions;  // one for each kind of weapon

  /// Null when there is none.
  CarWeaponAmmunition* GetCarWeaponAmmunitionByCarWeaponType(CarWeaponType type);
  bool IsPossibleToCollect(CarWeaponType type);
  int Collect(CarWeaponType type);

 protected:
  void OnCreate() override;
  REFLECTED(CarWeaponAmmunitionBox);
};

/// Stands beside a trigger on the player's car.
class CarWeaponCollectAmmunitionTrigger final : public engine::Component {
 public:
  Sound::SoundItemID collectSound;

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  REFLECTED(CarWeaponCollectAmmunitionTrigger);
};

}  // namespace Ortavia::Velodash
