/*
 * Keeps one visible missile in a slot for each round and launches them from the highest loaded
 * slot down. The ammunition amount decides which slots are full: slots 0 to amount - 1. A shot
 * takes its missile out of the slot at once, but the launch follows after a delay, and only then
 * is the damage counted against the target. Slots are loaded from a pool at the start and whenever
 * a box adds rounds.
 */
#include "Sources/game/SpecialLevels/Weapons/CarRocketLauncherWeapon.h"

#include <algorithm>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/SpecialLevels/Weapons/WeaponEffects.h"
#include "engine/host/Time.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarRocketLauncherWeapon) {
  BASE(CarWeaponBase);
  FIELD(missileBoxProjectile);
  FIELD(missileBoxProjectileSpawnPoints);
  FIELD(launchVFXParticles);
  FIELD(launchTweenAnimation);
  FIELD(launchProjectilesDelay);
  FIELD(cooldownTime);
  FIELD(damageAmount);
}

void CarRocketLauncherWeapon::OnCreate() {
  const int slots = int(missileBoxProjectileSpawnPoints.size());
  // The launcher may be filled again while its last ones fly.
  missileBoxProjectilesPool =
      New<ObjectPoolMono<MissileProjectile>>(missileBoxProjectile, &transform(), 2 * slots);
  // Each slot gets room for them: it is filled in a physics step, which asks for no memory.
  std::vector<Ref<Transform>> places = missileBoxProjectileSpawnPoints;
  // The launcher itself comes last, so the missiles end up under it again once each has been
  // through every slot.
  places.push_back(&transform());
  for (const auto& place : places) {
    for (const auto& missile : missileBoxProjectilesPool->ObjectsList)
      missile->transform().SetParent(&*place);
  }
  // The number of slots replaces any maximum that was set before, as a round without a slot
  // couldn't be loaded.
  maxAmmunitionAmount = slots;
  m_CurrentAmmunitionAmount = std::clamp(m_CurrentAmmunitionAmount, 0, slots);
  missileBoxProjectiles.resize(size_t(slots));
  for (int slot = 0; slot < CurrentAmmunitionAmount(); ++slot) Load(slot);
  // Comes last because it starts listening for boxes, and a collected box loads slots from the
  // pool.
  CarWeaponBase::OnCreate();
}
void CarRocketLauncherWeapon::OnDestroy() {
  // Those that fly are no part of the car any more.
  for (const auto& missile : missileBoxProjectilesPool->ObjectsList) {
    if (missile) Destroy(Ref<SceneObject>(&missile->sceneObject()));
  }
  missileBoxProjectilesPool->Clear();
  CarWeaponBase::OnDestroy();
}

void CarRocketLauncherWeapon::Load(int slot) {
  auto missile = missileBoxProjectilesPool->GetObjectFromPool();
  missile->RestoreProjectile(*missileBoxProjectileSpawnPoints.at(size_t(slot)));
  missileBoxProjectiles.at(size_t(slot)) = missile;
}

bool CarRocketLauncherWeapon::AddAmmunition(int amount) {
  const int before = CurrentAmmunitionAmount();
  CarWeaponBase::AddAmmunition(amount);
  // Fills just the slots that were gained. Going from 1 round to 3 loads slots 2 and 1; a full
  // launcher loads none.
  for (int slot = CurrentProjectileUseIndex(); slot >= before; --slot) Load(slot);
  // False when it was full already, so that no collection is announced.
  return CurrentAmmunitionAmount() != before;
}

bool CarRocketLauncherWeapon::IsOnCooldown() const { return Time::Game() <= cooldownEndTime; }
bool CarRocketLauncherWeapon::IsTargetCanBeStillAlive(const Ref<ICarWeaponTargetable>& target) {
  // With 50 damage, a target at 40 HP is refused, one at 50 is not. The base check also refuses it
  // once this launcher's counted missiles cover its total HP.
  return CarWeaponBase::IsTargetCanBeStillAlive(target) && target->CurrentHP() >= damageAmount;
}

void CarRocketLauncherWeapon::ShootAtTarget(const Ref<ICarWeaponTargetable>& target) {
  if (CurrentAmmunitionAmount() < 1) return;
  shootSound.Play(&sceneObject());
  Restart(launchVFXParticles);
  if (launchTweenAnimation) launchTweenAnimation->Play("Shoot");
  // The delay is added so that the cooldown runs from the launch: 0.3 s and 1 s make 1.3 s from
  // the shot.
  cooldownEndTime = Time::Game() + cooldownTime + launchProjectilesDelay;
  // Has to come before the ammunition is spent, since the slot follows from the amount: with 3
  // rounds it is slot 2. The emptied slot can be loaded again while this missile still waits.
  auto missile = std::exchange(missileBoxProjectiles.at(size_t(CurrentProjectileUseIndex())), nullptr);
  CallActionDelayed(EUpdateLayer::Gameplay,
                    {&Nobody(),
                     [self = Weak<CarRocketLauncherWeapon>(this), missile, target] {
                       // The launcher is held weakly, so if it is gone when the delay ends,
                       // nothing is launched.
                       if (auto launcher = self.Lock()) launcher->Launch(missile, target);
                     }},
                    launchProjectilesDelay);
  SpendAmmunition(1);
}

void CarRocketLauncherWeapon::Launch(const Ref<MissileProjectile>& missile,
                                     const Ref<ICarWeaponTargetable>& target) {
  if (!missile || !target) return;
  auto car = The::PlayerCar();
  missile->Launch(target, car ? car->SpeedInKmPerHour() : 0);
  missile->SetDamage(damageAmount);
  // Counted at the launch, not at the hit, so that missiles still in the air are reckoned with
  // when the next target is judged.
  CountDamage(target, damageAmount);
}

}  // namespace Ortavia::Velodash
