// For test scenes: tell in the log what bumps into their objects.
#pragma once

#include "Sources/game/Actors/Car/IRepulsionActor.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::Tests {

/// Marks each point with a cross, too.
class CollisionPointDebugTest : public engine::Component {
 protected:
  void OnContactEnter(const engine::Contact& contact) override;
  REFLECTED(CollisionPointDebugTest);
};

/// Only hears of those who push each other; it takes no part in that.
class TestRepulsionActor : public engine::Component, public IRepulsionActor {
 public:
  int InstanceID() const override;
  const RoadSliceNative& RoadSliceAtPosition() const override;
  engine::Vec3 VelocityBeforeCollision() const override { return velocityCache; }
  float ResistanceToLateralRepulsion() const override;
  float ResistanceToForwardRepulsion() const override;
  void ApplyRepulsionForceAtPosition(engine::Vec3 repulsionForce, engine::Vec3 forcePosition,
                                     engine::ForceMode forceMode, float repulsionTime,
                                     float repulsionForceFactor) override;

 protected:
  void OnPhysicsStep() override;
  void OnContactEnter(const engine::Contact& contact) override;

 private:
  engine::Vec3 velocityCache{0};
  REFLECTED(TestRepulsionActor);
};

}  // namespace Ortavia::Velodash::Tests
