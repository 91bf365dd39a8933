// What the weapons of a car shoot at.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"
#include "engine/sdk/System.h"

namespace Ortavia::Velodash {

class Obstacle;

/// Flags.
enum class CarWeaponType : int { None = 0, Missile = 1, MachineGun = 2 };
// Joins two sets of weapons: Missile | MachineGun is 1 | 2 = 3, a target that either weapon may
// fire on.
constexpr CarWeaponType operator|(CarWeaponType a, CarWeaponType b) { return CarWeaponType(int(a) | int(b)); }

// What selectors, followers and missiles know of a target, so that they don't depend on the
// component behind it. The destructor is protected and not virtual: outside code can't delete a
// target through this interface, and its lifetime stays with the object that implements it.
class ICarWeaponTargetable {
 public:
  // A missile subscribes at launch and has to unsubscribe before it forgets the target or goes
  // away itself.
  virtual engine::Event<>& Destroyed() = 0;  // its hit points are gone
  virtual engine::Transform& Transform() const = 0;
  virtual float CurrentHP() const = 0;
  virtual float TotalHP() const = 0;
  virtual CarWeaponType TargetGunType() const = 0;  // which weapons may fire on it
  virtual const engine::Ref<engine::Collider>& Collider() const = 0;
  virtual bool IsAlive() const = 0;
  virtual void DealDamage(float amount) = 0;

 protected:
  ~ICarWeaponTargetable() = default;
};

/// What becomes of a target that was destroyed.
class CarWeaponTargetDestroyBehaviorBase : public engine::Component {
 public:
  virtual void DestroyTargetObstacle() = 0;
  REFLECTED(CarWeaponTargetDestroyBehaviorBase);
};

class CarWeaponTarget final : public engine::Component, public ICarWeaponTargetable {
 public:
  engine::Ref<engine::Collider> m_Collider;  // unset: its own
  float initialHP = 100;
  // Read as flags by the selector's IsForThisWeapon: the bits of the weapon's own type have to be
  // set here. With Missile (1), a MachineGun (2) selector gets 1 & 2 = 0 and passes the target
  // over.
  CarWeaponType m_TargetGunType = CarWeaponType::Missile;
  engine::Ref<CarWeaponTargetDestroyBehaviorBase> carGunTargetObstacleDestroyBehavior;  // unset: its own
  Sound::SoundItemID destroySound;

  // Raises no event. Missiles go by IsAlive when they steer, so one still in flight at this target
  // would turn to it again.
  void ResetHP() { m_CurrentHP = initialHP; }

  engine::Event<>& Destroyed() override { return destroyed_; }
  engine::Transform& Transform() const override { return transform(); }
  float CurrentHP() const override { return m_CurrentHP; }
  // This is the setting itself, so a change to initialHP shows here at once, while the current
  // value doesn't follow until ResetHP.
  float TotalHP() const override { return initialHP; }
  CarWeaponType TargetGunType() const override { return m_TargetGunType; }
  const engine::Ref<engine::Collider>& Collider() const override { return m_Collider; }
  // Exactly 0 counts as dead, as does a value below it.
  bool IsAlive() const override { return m_CurrentHP > 0; }
  void DealDamage(float amount) override;

 protected:
  void OnCreate() override;

 private:
  engine::Event<> destroyed_;
  // Starts at 100 whatever initialHP is set to; ResetHP brings the two together.
  float m_CurrentHP = 100;
  REFLECTED(CarWeaponTarget);
};

/// Does to the target's obstacle what a car that comes near would do.
class CarWeaponTargetDestroyObstacleTriggerBehavior final : public CarWeaponTargetDestroyBehaviorBase {
 public:
  engine::Ref<Velodash::Obstacle> obstacle;  // unset: the one that it belongs to
  ObstacleTrigger::EObstacleTriggerEventType triggerEventType{};
  void DestroyTargetObstacle() override;

 protected:
  void OnCreate() override;
  REFLECTED(CarWeaponTargetDestroyObstacleTriggerBehavior);
};

class CarWeaponTargetToggleObjectsOnDestroy final : public CarWeaponTargetDestroyBehaviorBase {
 public:
  std::vector<engine::Ref<engine::SceneObject>> gameObjectsToDisableOnDestroy, gameObjectsToEnableOnDestroy;
  std::vector<engine::Ref<engine::Component>> componentsToDisableOnDestroy, componentsToEnableOnDestroy;
  void DestroyTargetObstacle() override;
  REFLECTED(CarWeaponTargetToggleObjectsOnDestroy);
};

/// A target that counts.
class MilitaryBaseModeTargetObstacle final : public engine::Component {
 public:
  engine::Ref<CarWeaponTarget> carWeaponTargetObstacle;
  engine::sdk::HapticPreset haptic = engine::sdk::HapticPreset::MediumImpact;

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnTargetDestroyed();
  engine::Subscriptions listens_;
  REFLECTED(MilitaryBaseModeTargetObstacle);
};

/// Flags.
enum class EMilityBaseObstacleAttributes : int { None = 0, Destructible = 1, Transport = 4 };
// Joins attributes: Destructible | Transport is 1 | 4 = 5.
constexpr EMilityBaseObstacleAttributes operator|(EMilityBaseObstacleAttributes a,
                                                  EMilityBaseObstacleAttributes b) {
  return EMilityBaseObstacleAttributes(int(a) | int(b));
}

class MilitaryBaseObstacleInfo final : public ObstacleInfo {
 public:
  // Starts as 0, which is None.
  EMilityBaseObstacleAttributes m_ObstacleAttributes{};
  REFLECTED(MilitaryBaseObstacleInfo);
};

}  // namespace Ortavia::Velodash
