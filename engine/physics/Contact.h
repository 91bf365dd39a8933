// What a component hears when something solid touches it.
#pragma once

#include <span>

#include "engine/core/Maths.h"

namespace engine {

class Collider;
class RigidBody;
class SceneObject;

struct ContactPoint {
  Vec3 position{0};
  Vec3 normal{0};  // towards the receiver
};

/// Holds only during the callback.
struct Contact {
  SceneObject& object;  // the other: that of its body, or of its collider when it has none
  Collider& collider;
  RigidBody* body;           // null when it has none
  Vec3 relativeVelocity{0};  // of the other as the receiver sees it, before the hit; metres per second
  std::span<const ContactPoint> points;  // up to 4; none when the contact ends
};

}  // namespace engine
