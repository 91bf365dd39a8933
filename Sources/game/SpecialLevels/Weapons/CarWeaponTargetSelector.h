// Chooses what a weapon fires at, and when.
#pragma once

#include "Sources/Common/Collections/QueueList.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponBase.h"

namespace Ortavia::Velodash {

class CarWeaponTargetFollower;

/// Stands beside a trigger on the car: what lies in it may be fired at.
class CarWeaponTriggerSector final : public engine::Component {
 public:
  engine::Event<const engine::Ref<ICarWeaponTargetable>&> TargetSectorEnter, TargetSectorExit;

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  REFLECTED(CarWeaponTriggerSector);
};

/// Hears of the targets in its sectors that its kind of weapon may fire on.
class CarWeaponTargetSelectorBase : public LayerComponent {
 public:
  std::vector<engine::Ref<CarWeaponTriggerSector>> carWeaponTargetTriggerSectors;
  virtual CarWeaponType WeaponType() const = 0;

 protected:
  using Target = engine::Ref<ICarWeaponTargetable>;
  void OnCreate() override;
  virtual void TargetFound(const Target& target) = 0;
  virtual void TargetLost(const Target& target) = 0;

 private:
  void OnTargetSectorEnter(const Target& target);
  void OnTargetSectorExit(const Target& target);
  bool IsForThisWeapon(const ICarWeaponTargetable& target) const;
  REFLECTED(CarWeaponTargetSelectorBase);
};

/// One target after another, as they come. It is switched off while there is none.
class CarWeaponTargetSelector : public CarWeaponTargetSelectorBase {
 public:
  engine::Event<const engine::Ref<CarWeaponTargetSelector>&, const engine::Ref<ICarWeaponTargetable>&>
      TargetIsSet;

  CarWeaponType weaponType{};
  engine::Ref<CarWeaponBase> weaponShooting;  // unset: its own

  CarWeaponType WeaponType() const override { return weaponType; }
  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void TargetFound(const Target& target) override;
  void TargetLost(const Target& target) override;

  virtual void SetCurrentTarget(const Target& target);
  virtual void ReleaseTarget();
  virtual void TrySetNextTarget();
  /// With the target that it has, the holder may still have to turn.
  virtual bool IsReadyToShoot() const { return true; }
  virtual bool IsBusy() const { return bool(currentTarget); }
  /// Enough was sent at the current one, or it is out of reach.
  virtual void OnTargetSpent() { TrySetNextTarget(); }

  Target currentTarget;
  QueueList<Target> targetQueue;
  REFLECTED(CarWeaponTargetSelector);
};

/// For a weapon on a holder that turns to the target first.
class CarWeaponTargetFollowingSelector final : public CarWeaponTargetSelector {
 public:
  engine::Ref<CarWeaponTargetFollower> targetFollower;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void SetCurrentTarget(const Target& target) override;
  void ReleaseTarget() override;
  void TrySetNextTarget() override;
  bool IsReadyToShoot() const override { return rotatedToTarget; }
  bool IsBusy() const override;
  void OnTargetSpent() override { ReleaseTarget(); }

 private:
  void OnRotationCompleted();
  void OnFollowTargetReleased();
  bool rotatedToTarget = false;
  REFLECTED(CarWeaponTargetFollowingSelector);
};

}  // namespace Ortavia::Velodash
