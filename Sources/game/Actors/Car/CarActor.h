// A car of a race, which keeps to the road.
#pragma once

#include <vector>

#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/Actors/Car/CarCrashEventDetector.h"
#include "Sources/game/Actors/Car/IRepulsionActor.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Track/IDistanceFromStartProvider.h"
#include "engine/core/Subscriptions.h"

namespace engine {
// Names alone suffice here, since the header keeps these types behind Ref. A file that calls into
// one of them includes its header itself, as the finishing animation does with
// CarMovementModule.h.
class Collider;
class Renderer;
class WheelCollider;
}  // namespace engine

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

class CarBody;
class CarInvulnerability;
class CarMovementModule;
class CarMovementParameterModifierBase;
class CarMovementParameters;
class CarRaceData;
class CarRespawnDistanceValidatorBase;
class CarTriggerForCollectables;
class ObstacleTrigger;
class RaceTrackSurfaceConfig;
namespace Sound {
class SoundEventInstance;
}

/// What the moving parts of a car's body follow.
struct CarControlState {
  // A copy of the driving state, handed to each active body part through CarBody::TickControls.
  // The parts read falling from a negative Velocity.y and derive wheel spin from SpeedKmPerHour,
  // so a change of unit or sign here alters them too.
  float SpeedKmPerHour = 0, SteerAngleDegrees = 0;
  // IsAboveRoad starts true, as does the memory of RiderImpactCompression, so a car that has just
  // been made does not look as if it were landing.
  bool IsAccelerating = false, IsRespawning = false, IsAboveRoad = true;
  engine::Vec3 Velocity{0};
};

/// Drivers steer it in two ways only: by the offset from the middle of the road that it shall take, and by
/// accelerating or not. Distances are metres, speeds km/h. The first acceleration after Setup starts it.
class CarActor : public LayerComponent, public IDistanceFromStartProvider, public IRepulsionActor {
 public:
  engine::Event<> Respawned;

  // Of the template.
  engine::Ref<engine::RigidBody> m_Rigidbody;
  engine::Bounds carBounds{{0, 0.8f, 0}, {0.95f, 0.45f, 2.15f}};
  engine::Ref<engine::Transform> centerOfMass;
  // Read from outside through the virtual TargetPositionOffset(), so a kind of car can replace
  // this value without touching the template.
  float targetPositionOffset = 3.8f;  // how far ahead it looks: how directly it obeys
  std::vector<engine::Ref<engine::WheelCollider>> wheelColliders, driveWheels, turnWheels;
  engine::Ref<CarMovementParameters> movementParameters;
  engine::Ref<engine::SceneObject> carExplosionVFX;
  Sound::SoundItemID carsCollisionSound;
  float collectableTriggerRadius = 1.56f;

  /// Puts it on the road at rest.
  virtual void Setup(engine::Vec3 position, engine::Quat rotation, engine::Ref<RoadSlicesMap> roadSlicesMap);

  void EnableAcceleration();
  void StartStopping();
  void ChangeLaterOffsetByAmountAndEnableAcceleration(float amount);
  void ChangeLateralOffsetAndEnableAcceleration(float shareOfTheAllowedOffset);
  void SetTargetLateralOffset(float lateralOffset);
  /// So that it stays on the road as a whole.
  float GetMaxLateralOffsetAllowed() const;

  void SetMovementParameters(engine::Ref<CarMovementParameters> parameters);
  void SetMovementParameterModifier(const engine::Ref<CarMovementParameterModifierBase>& modifier);
  void RemoveMovementParameterModifier(const engine::Ref<CarMovementParameterModifierBase>& modifier);
  void SetRespawnDistanceValidator(engine::Ref<CarRespawnDistanceValidatorBase> validator) {
    carRespawnDistanceValidator = std::move(validator);
  }
  // Sets the number alone and does not move the car. The body's shaders, its obstacle bounds and
  // the place behind the finish are worked out from this distance, so a wrong value puts them
  // elsewhere on the road than the car.
  void SetDistanceFromStart(float distance) { m_DistanceFromStart = distance; }

  /// Back on the road after so many seconds, behind the given distance.
  virtual void TriggerRespawn(float distanceFromStart, float respawnDelay);
  // Passes the car's present distance to the virtual overload, so an override of that one is
  // reached from here as well. A derived class that overrides it hides this short form by C++ name
  // lookup, unless it brings it back with a using declaration.
  void TriggerRespawn(float respawnDelay) { TriggerRespawn(m_DistanceFromStart, respawnDelay); }
  void OnCollidedWithObstacle(bool isLethal, const engine::Ref<ObstacleTrigger>& obstacleTrigger);
  void OnCollidedWithCar();
  void StopAndPushBack(float pushBackForce, engine::ForceMode forceMode, float pushBackTime);
  void ApplyRepulsionOnCollisionWithObstacle();
  void ApplyRepulsionForceAtPosition(engine::Vec3 force, engine::Vec3 position, engine::ForceMode mode,
                                     float time, float factor) override;
  /// Whether it touched another car within the last real seconds.
  bool IsCarCollidedWithOtherCarByCooldown(float seconds) const;
  bool CheckThatCarIsGrounded(int minWheelsGroundContacts, float groundWheelsRaycastOffset) const;

  void OnCarBodyChanged(const engine::Ref<engine::Transform>& centerOfMass,
                        engine::Ref<Velodash::CarBody> newCarBody);
  // New tires and neon can bring other renderers, hence the refresh in both hooks. An override
  // that does not call the base loses it.
  virtual void OnTireApplied() { UpdateCarRendererArray(); }
  virtual void OnNeonApplied() { UpdateCarRendererArray(); }
  void UpdateCarRendererArray();

  // How it is now.
  float SpeedInKmPerHour() const;
  float MaxSpeed() const;
  // Answers IDistanceFromStartProvider, so a part of the body can look for that interface in its
  // parents and work the same under a car or in a window, where the provider returns 0.
  float DistanceFromStart() const override { return m_DistanceFromStart; }
  float LateralOffset() const { return m_LateralOffset; }
  float HeightAboveRoad() const { return m_HeightAboveRoad; }
  bool IsAboveRoad() const { return m_IsAboveRoad; }  // three wheels find it
  bool IsAccelerating() const;
  bool IsRespawning() const { return m_IsRespawning; }  // from the crash until it stands on the road again
  bool IsFinished() const { return m_IsFinished; }
  // A crash blocks acceleration until the respawn is over, and the finish blocks it as long as
  // m_IsFinished stays set. Either flag is enough: a finished car that is not respawning still
  // gets false.
  bool CanAccelerate() const { return !m_IsRespawning && !m_IsFinished; }
  virtual float TargetPositionOffset() const { return targetPositionOffset; }
  // This and the slice below are references to members, so what they show changes with the car.
  // Copy the value to compare it with a later frame.
  const RoadSample& LastFrameRoadSample() const { return m_LastFrameFrameRoadSample; }
  // CarShadowMapCoordinatesCalculator builds its world-to-road matrix from this slice in the late
  // update, so it has to belong to the car's present position by then.
  const RoadSliceNative& RoadSliceAtPosition() const override { return currentPositionRoadSlice; }
  engine::Ref<RaceTrackSurfaceConfig> CurrentSurfaceType() const;  // unset in the air
  engine::Vec3 VelocityBeforeCollision() const override { return m_VelocityBeforeCollision; }
  // Returned by value, so a body part that receives it sees one consistent state even if the car
  // changes meanwhile.
  CarControlState ControlState() const;

  // The race keeps its map of places under this ID. The finishing animation looks the car up by it
  // and throws when it is not there, so it has to stay the same during a race.
  int InstanceID() const override;
  const engine::Bounds& CarBounds() const { return carBounds; }
  const engine::Ref<engine::RigidBody>& Rigidbody() const { return m_Rigidbody; }
  const std::vector<engine::Ref<engine::WheelCollider>>& Wheels() const { return wheelColliders; }
  const engine::Ref<CarMovementModule>& MovementModule() const { return m_MovementModule; }
  // The type is written as Velodash::CarBody because the accessor of the same name hides the class
  // inside CarActor. The same holds for CarTriggerForCollectables.
  const engine::Ref<Velodash::CarBody>& CarBody() const { return m_CarBody; }
  const engine::Ref<CarInvulnerability>& Invulnerability() const { return carInvulnerability; }
  const std::vector<engine::Ref<engine::Collider>>& CarColliders() const { return m_CarColliders; }
  const std::vector<engine::Ref<engine::Renderer>>& CarRenderers() const { return m_CarRenderers; }
  /// Made at its first use.
  const engine::Ref<Velodash::CarTriggerForCollectables>& CarTriggerForCollectables();

  // Both resistances are 0 here. They are virtual, so a kind of car that pushes should move
  // differently returns its own.
  float ResistanceToLateralRepulsion() const override { return 0; }
  float ResistanceToForwardRepulsion() const override { return 0; }
  void UpdateObject(float deltaTime) override;

 protected:
  // These three have no body, which makes CarActor abstract: a concrete car has to supply its
  // respawn delay and both smoothing values before it can be made.
  virtual float RespawnDelayOnCrash() const = 0;
  virtual float TargetPositionLateralOffsetChangeSmoothingTime() const = 0;
  virtual float TargetPositionLateralOffsetChangeSmoothingMaxSpeed() const = 0;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void OnContactEnter(const engine::Contact& contact) override;
  void OnContactStay(const engine::Contact& contact) override;

 private:
  void Locate();
  void FindTargetPoint(float deltaTime);
  void FindRoadBelowWheels(engine::Vec3& normal, engine::Vec3& position);
  void PutOnRoad(engine::Vec3 position, engine::Quat rotation);
  void ClampOffsets();
  void TellOfTouch(const engine::Contact& contact);
  void Respawn();
  void StopRespawnTimer();
  void ThrowWreck();
  void RollWreck();
  void OnRaceStarted();
  void OnCarFinished(const engine::Ref<CarActor>& car);
  // Leaves the update layer, so UpdateObject is not called for a car whose level has been cleared.
  void OnLevelCleared() { LeaveLayer(); }
  void HideExplosion();

  float m_HeightAboveRoad = 0;
  bool m_IsRespawning = false;
  engine::Ref<Velodash::CarTriggerForCollectables> _carTriggerForCollectables;
  engine::Ref<CarCrashEventDetector> carCrashEventDetector;
  engine::Ref<CarRespawnDistanceValidatorBase> carRespawnDistanceValidator;
  engine::Ref<CarInvulnerability> carInvulnerability;
  engine::Ref<RoadSlicesMap> roadSlicesMap;
  bool m_IsFinished = false;
  // The one store behind DistanceFromStart() and the short TriggerRespawn. Without a call to
  // SetDistanceFromStart or an update it stays at 0, the start.
  float m_DistanceFromStart = 0;
  engine::Vec3 positionOfLastRoadSliceCalculation{0};
  RoadSliceNative currentPositionRoadSlice;
  float lateralOffsetSmoothingVelocity = 0;
  float targetPositionCurrentLateralOffsetValue = 0, targetPositionTargetLateralOffset = 0;
  engine::Ref<BaseTimer> respawnTimer;
  engine::Ref<CarRaceData> carRaceData;
  engine::Ref<Sound::SoundEventInstance> collisionSound_;
  // Starts a billion seconds in the past, so a car that has touched nobody is outside a cooldown
  // of ordinary length. At second 10 the last touch seems 1000000010 seconds old, while a start
  // value of 0 would look like a touch 10 seconds ago.
  double lastCollisionWithOtherCarTime = -1e9;
  bool m_IsAboveRoad = true;
  engine::Ref<Velodash::CarBody> m_CarBody;
  engine::Ref<CarMovementModule> m_MovementModule;
  RoadSample m_LastFrameFrameRoadSample;
  std::vector<engine::Ref<engine::Renderer>> m_CarRenderers;
  std::vector<engine::Ref<engine::Collider>> m_CarColliders;
  float m_LateralOffset = 0;
  int m_CurrentSurfaceTypeID = 0;
  engine::Vec3 m_VelocityBeforeCollision{0};

  engine::Subscriptions listens_;
  REFLECTED(CarActor);
};

}  // namespace Ortavia::Velodash
