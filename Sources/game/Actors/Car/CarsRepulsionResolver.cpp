/*
 * Turns a contact between two cars into a push on the slower one and, for a push to the side, a
 * weaker one back on the faster. Speeds from before the collision are compared in the road's own
 * axes, and the direction of contact decides whether the lateral or the forward parameters lead.
 * Pairs already handled are remembered for a while, and the late update counts that time down and
 * forgets them.
 */
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"

#include <algorithm>

#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/physics/Contact.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// What the pusher gets back of a push to the side.
static constexpr float pushBackFactor = 0.75f, pushBackForce = 0.7f, pushBackTime = 0.35f;
static constexpr float minTime = 0.01f, minForce = 0.1f;

CarsRepulsionResolver::CarsRepulsionResolver() {
  resolvedRepulsionPairs.reserve(10);
  AddToUpdate(EUpdateLayer::LateUpdate, this);
}

void CarsRepulsionResolver::UpdateObject(float deltaTime) {
  std::erase_if(resolvedRepulsionPairs,
                [&](RepulsionPair& pair) { return (pair.lifeTimeTimer -= deltaTime) <= 0; });
}

static const char* const sparks = "HitSparksVFX";
static constexpr int mostSparks = 6;  // seven cars may touch the player's, but not all at once

void CarsRepulsionResolver::PrepareSparks() {
  if (The::VFXManager()) The::VFXManager()->Prepare(sparks, mostSparks).Forget();
}

static void ShowSparks(const Ref<IRepulsionActor>& attacker, const Ref<IRepulsionActor>& target, Vec3 point) {
  Ref<PlayerCarActor> player = The::PlayerCar();
  if (!player || !The::VFXManager() || !Camera::Main()) return;
  // Only contacts that involve the player's car show sparks, as the effect is attached to it.
  if (attacker->InstanceID() != player->InstanceID() && target->InstanceID() != player->InstanceID()) return;
  Vec3 eye = Camera::Main()->transform().Position();
  The::VFXManager()
      ->PlayEffectAttached(sparks, &player->transform(), point, LookRotation(point - eye))
      .Forget();
}

void CarsRepulsionResolver::ResolveRepulsion(Ref<IRepulsionActor> attacker, Ref<IRepulsionActor> target,
                                             const Contact& collision) {
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  if (!parameters.CarsRepulsionEnabled || collision.points.empty()) return;
  int a = attacker->InstanceID(), b = target->InstanceID();
  for (const RepulsionPair& pair : resolvedRepulsionPairs) {
    // The two cars may report in either order, so both orders count as the same pair.
    if ((pair.firstInstanceID == a && pair.secondInstanceID == b) ||
        (pair.firstInstanceID == b && pair.secondInstanceID == a)) {
      return;
    }
  }
  // Remembered before the force is known, so a touch too weak to push also silences the pair until
  // its time is up.
  resolvedRepulsionPairs.push_back({a, b, parameters.ContiguousRepulsionIgnoreTime});

  Vec3 point(0), direction(0);
  for (const ContactPoint& contact : collision.points) {
    point += contact.position;
    direction -= contact.normal;
  }
  point /= float(collision.points.size());
  direction /= float(collision.points.size());
  ShowSparks(attacker, target, point);

  const RoadSliceNative& road = attacker->RoadSliceAtPosition();
  Vec3 speed = road.DirectionToLocal(attacker->VelocityBeforeCollision());
  Vec3 otherSpeed = road.DirectionToLocal(target->VelocityBeforeCollision());
  // The share of the contact that lies along the road: near 1 for a bump from behind, near 0 for
  // one from the side.
  float alongRoad = std::abs(road.DirectionToLocal(direction).z);
  // The share weights each axis. With 50 against 40 along the road, 3 against 1 across it and a
  // share of 0.8, forwards is 10 * 0.8 = 8 and sideways 2 * 0.2 = 0.4.
  float forwards = (std::abs(speed.z) - std::abs(otherSpeed.z)) * alongRoad;
  float sideways = (std::abs(speed.x) - std::abs(otherSpeed.x)) * (1 - alongRoad);

  bool isLateral = alongRoad <= 0.5f;
  const CarRepulsionParameters *main = &parameters.LateralRepulsionParameters,
                               *secondary = &parameters.ForwardRepulsionParameters;
  float mainDiff = sideways, secondaryDiff = forwards;
  if (!isLateral) {
    std::swap(main, secondary);
    std::swap(mainDiff, secondaryDiff);
  }
  // The roles follow speed on the main axis, not who called. Both differences change sign with the
  // swap, so that they are still seen from the pusher, and the direction again points at the one
  // being pushed.
  if (mainDiff < 0) {  // the target was the faster one
    direction = -direction;
    mainDiff = -mainDiff;
    secondaryDiff = -secondaryDiff;
    std::swap(attacker, target);
  }
  if (mainDiff <= main->forceThresholdToTriggerRepulsion) return;

  float force = mainDiff * main->repulsionForceMultiplier;
  // Counts only if the pusher is also faster on the other axis; it never weakens the push.
  if (secondaryDiff > 0) force += secondaryDiff * secondary->repulsionForceMultiplier;
  // The raw force becomes a share of the reference and picks a value from the range: 10 with a
  // reference of 20 is 0.5, which in a range from 2 to 6 gives 4.
  force = main->forceRemappingRange.Lerp(force / main->referenceMaxForceForRemapping);
  float resistance =
      isLateral ? target->ResistanceToLateralRepulsion() : target->ResistanceToForwardRepulsion();
  // Resistance shortens the push as well as weakening it: 0.25 leaves three quarters of both, and
  // 1 leaves nothing, so the next check ends it.
  force *= 1 - resistance;
  float time = main->repulsionTime * (1 - resistance);
  if (time <= minTime && force <= minForce) return;

  ForceMode mode = parameters.RepulsionForceMode;
  target->ApplyRepulsionForceAtPosition(direction * force, point, mode, time, 1);
  The::RaceEvents()->RepulsionEventOccurred.Invoke(target, false);
  if (!isLateral) return;
  // The minus sign turns the push around: a force of 4 over 1 second comes back as 2.8 over 0.35
  // seconds.
  attacker->ApplyRepulsionForceAtPosition(direction * (force * -pushBackForce), point, mode,
                                          time * pushBackTime, pushBackFactor);
  The::RaceEvents()->RepulsionEventOccurred.Invoke(attacker, true);
}

}  // namespace Ortavia::Velodash
