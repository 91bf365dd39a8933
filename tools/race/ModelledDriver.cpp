/*
 * Drives the car in a player's stead, steering through the base driver or holding one lateral
 * offset. The start of a race forgets what was noticed and, for a hunter, lists the things worth
 * going for, ordered by distance. Think then lets Hunt choose a lane and rules whether the next
 * lethal obstacle is noticed. That ruling stays with the obstacle until a respawn turns it to true
 * or a new race clears it.
 */
#include "tools/race/ModelledDriver.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAmmunition.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/core/Random.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ModelledDriver) { BASE(AIDriverBase); }

void ModelledDriver::OnRaceStarted() {
  noticed_.clear();
  if (hunts) FindAims();
  AIDriverBase::OnRaceStarted();
  if (!steers) KeepLane();
}
void ModelledDriver::OnCarRespawned() {
  noticed_[latest_] = true;  // whoever crashed into something knows it
  AIDriverBase::OnCarRespawned();
  if (!steers) KeepLane();
}

// This lane is a lateral offset, whereas Aim::lane is a share of the greatest offset allowed. It
// is set after the base class's handlers, so that a target from there does not replace it.
void ModelledDriver::KeepLane() { Car()->SetTargetLateralOffset(lane.value_or(Car()->LateralOffset())); }

void ModelledDriver::FindAims() {
  aims_.clear();
  LevelPrefabConfig& level = *LevelPrefabConfig::Current();
  auto add = [&](const Component& thing, Wish wish) {
    const RoadSliceNative road = level.RoadSlicesMap()->Project(thing.transform().Position(), -1);
    const float across = road.ToLocal(thing.transform().Position()).x;
    // Who passes what stands beside the road on that side has it before him.
    const float lane = across / Car()->GetMaxLateralOffsetAllowed();
    // Obstacles come first for everybody, so more targets than those are overlooked.
    const float sight = Random::Rules().Chance(2 * overlooks) ? 0 : Random::Rules().Range(25.f, 55.f);
    aims_.push_back({road.distanceFromStart, std::clamp(lane, -0.6f, 0.6f), sight, wish});
  };
  for (const auto& target : level.sceneObject().GetAllInChildren<CarWeaponTarget>())
    add(*target, Wish::Target);
  for (const auto& box : level.sceneObject().GetAllInChildren<CarWeaponAmmunitionBox>())
    add(*box, Wish::Ammunition);
  for (const auto& gift : level.sceneObject().GetAllInChildren<CollectableOnTrackBase>()) {
    if (gift->CollectableCategory() != ECollectableCategory::Currency) add(*gift, Wish::Gift);
  }
  std::ranges::sort(aims_, {}, &Aim::distanceFromStart);
}

void ModelledDriver::Hunt() {
  constexpr float tooNear = 12;  // metres
  constexpr int fewShots = 45;
  const auto gun = Car()->GetInChildren<CarMachineGunWeapon>();
  // Without a gun this is false and ammunition is left alone; with one, 44 rounds count as low and
  // 45 do not.
  const bool isLow = gun && gun->CurrentAmmunitionAmount() < fewShots;
  for (const Aim& aim : aims_) {
    const float ahead = aim.distanceFromStart - Car()->DistanceFromStart();
    if (ahead < (aim.wish == Wish::Target ? tooNear : 0)) continue;
    if (aim.wish == (isLow ? Wish::Target : Wish::Ammunition)) continue;
    // An aim out of sight does not end the search: one 50 m ahead with a sight of 30 gives way to
    // one at 52 m with a sight of 55.
    if (ahead < aim.sight) return KeepToLane(aim.lane);
  }
}

bool ModelledDriver::Think(float) {
  constexpr float sight = 70;  // metres
  if (Car()->IsRespawning() || !steers) return false;
  if (hunts) Hunt();
  Ref<ObstacleBounds> next[1];
  int count = The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
      Car()->DistanceFromStart(), sight, next, EObstaclesRequestFlags::Lethal);
  if (count == 0) return true;
  latest_ = next[0]->InstanceID();
  // The dice fall once per obstacle. Rolled anew at each call, an overlooks of 0.1 would shrink to
  // 0.01 by the second, and nearly everything would be seen.
  auto [found, isNew] = noticed_.try_emplace(latest_);
  if (isNew) found->second = !Random::Rules().Chance(overlooks);
  if (!found->second) Car()->EnableAcceleration();
  return found->second;
}

}  // namespace Ortavia::Velodash
