/*
 * Pulls loose rigid bodies towards a point near the magnet and spins them until their time is up.
 * Entering the trigger puts a body into a list with its own target, spin and end time. Each
 * physics step first drops the entries that are gone or expired, then moves a limited share of the
 * rest, going on where the last step stopped.
 */
#include "Sources/game/LevelDesign/TornadoRigidbodyMagnet.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Random.h"
#include "engine/host/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DebugLines.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(TornadoRigidbodyMagnet) {
  BASE(Component);
  FIELD(magnetPoint);
  FIELD(magnetPointRandomOffset);
  FIELD(magnetForce);
  FIELD(disableAnimator);
}

void TornadoRigidbodyMagnet::OnTriggerEnter(Collider& other) {
  constexpr float turning = 255, leaning = 165;
  auto body = other.Get<RigidBody>();
  if (!body || other.Get<PlayerCarActor>()) return;
  // A body already in the list keeps its first target and end time, even if it enters again.
  if (std::ranges::find(caughtObjects, body, &CaughtObject::rigidbody) != caughtObjects.end()) return;
  Random& random = Random::Rules();
  caughtObjects.push_back(
      {.rigidbody = body,
       .magnetPointOffset = magnetPoint + magnetPointRandomOffset.Random(),
       .eulerAngleVelocity = {random.Range(-leaning, leaning), turning, random.Range(-leaning, leaning)},
       .destroyTime = Time::Game() + CaughtObjectLifeTime});
  // Physics ignores velocities on a kinematic body, and Whirl works by setting one.
  body->SetKinematic(false);
  if (!disableAnimator) return;
  Tween::KillAllOf(body->transform());
  if (auto animator = other.Get<Animator>()) animator->SetEnabled(false);
}

void TornadoRigidbodyMagnet::OnPhysicsStep() {
  // Must come before the whirling, which dereferences each body unchecked. Expired objects are
  // deactivated, not destroyed.
  std::erase_if(caughtObjects, [](const CaughtObject& object) {
    if (!object.rigidbody) return true;
    if (Time::Game() < object.destroyTime) return false;
    object.rigidbody->sceneObject().SetActive(false);
    return true;
  });
  size_t count = caughtObjects.size();
  // With 120 bodies the steps take 0 to 49, then 50 to 99, then 100 to 119 and 0 to 29.
  for (size_t i = std::min(count, size_t(MaxObjectsToProcessPerFrame)); i > 0; --i) {
    if (objectIndexToContinueUpdate >= count) objectIndexToContinueUpdate = 0;
    Whirl(caughtObjects[objectIndexToContinueUpdate++]);
  }
}

void TornadoRigidbodyMagnet::OnLateUpdate() {
  constexpr Color color{1, 1, 0, 1};
  DebugLines::Add(transform().Position(), transform().PointToWorld(magnetPoint), color);
  // Each bit picks the maximum on one axis: 5 is binary 101, so x and z are at their maximum and y
  // at its minimum.
  auto corner = [this](int bits) {
    Vec3 point = magnetPoint;
    for (int axis = 0; axis < 3; ++axis) {
      point[axis] += (bits >> axis & 1 ? magnetPointRandomOffset.max : magnetPointRandomOffset.min)[axis];
    }
    return transform().PointToWorld(point);
  };
  for (int bits = 0; bits < 8; ++bits) {
    for (int side : {1, 2, 4}) {
      if (!(bits & side)) DebugLines::Add(corner(bits), corner(bits | side), color);
    }
  }
}

void TornadoRigidbodyMagnet::Whirl(const CaughtObject& object) const {
  float step = Time::PhysicsStep();
  RigidBody& body = *object.rigidbody;
  body.MoveRotation(body.Rotation() * Euler(object.eulerAngleVelocity * step));
  Vec3 target = transform().PointToWorld(object.magnetPointOffset);
  // Speed grows with distance: 3 m away, with a force of 100 and a step of 0.02 s, gives 6 m/s.
  body.SetVelocity((target - (body.Position() + body.CenterOfMass())) * magnetForce * step);
}

}  // namespace Ortavia::Velodash
