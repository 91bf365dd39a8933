// What all weapons of a car have: ammunition, and the damage that they have sent on its way.
#pragma once

#include "Sources/game/SpecialLevels/Weapons/CarWeaponTarget.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class CarWeaponAmmunitionBox;

/// Its selector says when it fires, and at what.
class CarWeaponBase : public engine::Component {
 public:
  engine::Event<> CurrentAmmunitionAmountChanged, RanOutOfAmmo, AmmunitionCollected;

  int maxAmmunitionAmount = 999;
  int m_CurrentAmmunitionAmount = 0;
  Sound::SoundItemID shootSound;

  Velodash::CarWeaponType CarWeaponType() const { return carWeaponType_; }
  void SetWeaponType(Velodash::CarWeaponType type) { carWeaponType_ = type; }
  int CurrentAmmunitionAmount() const { return m_CurrentAmmunitionAmount; }
  void SetCurrentAmmunitionAmount(int amount);  // kept between 0 and the most

  virtual bool IsOnCooldown() const = 0;
  /// As far as this weapon's own shots go.
  virtual bool IsTargetCanBeStillAlive(const engine::Ref<ICarWeaponTargetable>& target);
  virtual void ShootAtTarget(const engine::Ref<ICarWeaponTargetable>& target) = 0;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  /// False when there was no room for any.
  virtual bool AddAmmunition(int amount);
  /// One shot's worth less.
  void SpendAmmunition(int amount);
  void CountDamage(const engine::Ref<ICarWeaponTargetable>& target, float damage) {
    damageDealedToTargetMap[target] += damage;
  }

 private:
  void OnAmmunitionBoxCollected(const engine::Ref<CarWeaponAmmunitionBox>& box);

  engine::Map<engine::Ref<ICarWeaponTargetable>, float> damageDealedToTargetMap;
  Velodash::CarWeaponType carWeaponType_{};
  engine::Subscriptions listens_;
  REFLECTED(CarWeaponBase);
};

}  // namespace Ortavia::Velodash
