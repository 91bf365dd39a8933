// Whatever takes part in the pushing of cars that touch.
#pragma once

#include "Sources/game/Track/RoadSlice.h"
#include "engine/physics/RigidBody.h"

namespace Ortavia::Velodash {

class IRepulsionActor {
 public:
  virtual int InstanceID() const = 0;
  virtual const RoadSliceNative& RoadSliceAtPosition() const = 0;
  /// As of the last physics step, before the contact changed it.
  virtual engine::Vec3 VelocityBeforeCollision() const = 0;
  // 0: none, 1: can't be pushed.
  virtual float ResistanceToLateralRepulsion() const = 0;
  virtual float ResistanceToForwardRepulsion() const = 0;
  virtual void ApplyRepulsionForceAtPosition(engine::Vec3 repulsionForce, engine::Vec3 forcePosition,
                                             engine::ForceMode forceMode, float repulsionTime,
                                             float repulsionForceFactor) = 0;

 protected:
  ~IRepulsionActor() = default;
};

}  // namespace Ortavia::Velodash
