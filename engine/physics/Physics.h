// The world that all bodies share: which layers meet, its gravity, and questions to it.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Maths.h"

namespace engine {

class Collider;
class RigidBody;

/// What a ray met. Both pointers hold until the end of the frame; keep a Ref for longer.
struct RayHit {
  Vec3 point{0};
  Vec3 normal{0};  // of the surface, towards the start of the ray
  float distance = 0;
  Collider* collider = nullptr;
  RigidBody* body = nullptr;  // that the collider belongs to, if any

  explicit operator bool() const { return collider; }
};

inline constexpr uint32_t allLayers = ~0u;
enum class Triggers { Hit, Ignore };

inline constexpr float standardGravity = 9.81f;  // metres per second squared

class Physics {
 public:
  /// In metres per second squared; straight down at the start.
  static Vec3 Gravity();
  static void SetGravity(Vec3 gravity);

  /// Rounds in which a step works out how bodies push each other; 10 at the start.
  static int SolverIterations();
  static void SetSolverIterations(int count);

  /// Whether colliders of two layers touch each other, triggers included. All do at the start.
  static bool LayersMeet(int a, int b);
  static void SetLayersMeet(int a, int b, bool meet);

  /// Two colliders that pass through each other, without a callback, whatever their layers say.
  static void Ignore(Collider& a, Collider& b, bool ignore = true);
  static bool Ignores(const Collider& a, const Collider& b);

  /// The nearest hit; false in an `if` when there is none. A ray does not see the collider it starts in.
  /// Layers as LayerMask gives them; distances in metres.
  static RayHit Raycast(Vec3 from, Vec3 direction, float distance = 10000, uint32_t layers = allLayers,
                        Triggers triggers = Triggers::Hit);
  /// The same from point to point.
  static RayHit Linecast(Vec3 from, Vec3 to, uint32_t layers = allLayers, Triggers triggers = Triggers::Hit);

  /// What a volume touches, in the order of creation.
  static std::vector<Collider*> OverlapSphere(Vec3 center, float radius, uint32_t layers = allLayers,
                                              Triggers triggers = Triggers::Hit);
  static std::vector<Collider*> OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation = noTurn,
                                           uint32_t layers = allLayers, Triggers triggers = Triggers::Hit);
};

}  // namespace engine
