// How the wheels of one body carry and move it.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Memory.h"

namespace engine {

class WheelCollider;
class World;
struct Mover;
struct Presence;

class Wheels {
 public:
  /// Finds the wheels of a body and what each of them carries: after its parts or its mass have changed.
  void Fit(Mover& mover);
  void Remove(const WheelCollider& collider);
  void Clear();
  bool Empty() const { return wheels_.empty(); }

  /// Before each physics step: changes the velocities of the body.
  void Step(World& world, Mover& mover, float step);

 private:
  /// What a wheel does in a step. Impulses are in newton seconds.
  struct Wheel {
    WheelCollider* collider;
    float carries = 0;  // kilograms of the standing body

    Vec3 center{0};              // where it stands
    float above = 0, below = 0;  // how far from there it looks for the ground
    bool grounded = false;
    Vec3 point{0}, normal{0};  // of the ground
    float lift = 0;            // from where it stands
    float load = 0, stopped = 0;

    Vec3 forward{0}, sideways{0}, pushAt{0};
    float forwardMass = 0, sidewaysMass = 0;  // the impulse that changes its speed there by one
    float mostForward = 0, mostSideways = 0;
    float wantedForward = 0, wantedSideways = 0, gotForward = 0, gotSideways = 0;
  };
  struct Chassis;
  void FindGround(World& world, const Mover& mover, const Chassis& chassis, float step);
  void Spring(Chassis& chassis, Vec3 up, float step);
  void Grip(const Mover& mover, Chassis& chassis, float step);
  void StopAtEndOfTravel(Chassis& chassis, Vec3 up, float step);
  void Report(const Chassis& chassis, Vec3 up, float step);

  std::vector<Wheel> wheels_;
  std::vector<const Presence*, Reused<const Presence*>> grounds_;  // near to them, in this step
};

}  // namespace engine
