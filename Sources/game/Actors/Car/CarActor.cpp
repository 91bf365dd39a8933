/*
 * Moves a car along its track, one physics step after another: it finds the car's place on the
 * road, smooths the point it steers for, samples the ground below the wheels, feeds all this to
 * the movement module and then looks for a crash. Setup must come first, as it provides the road
 * map, crash detector and movement module that the update uses unchecked; EnableAcceleration then
 * frees the body and joins the physics layer. A crash sets m_IsRespawning, which reduces the
 * update to rolling the wreck until Respawn puts the car back.
 */
#include "Sources/game/Actors/Car/CarActor.h"

#include <algorithm>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarAfterFinishStoppingAnimation.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/SidewaysRoom.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Parameters/InvulnerabilityParameters.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "Sources/game/Track/RaceTrackSurfaceConfig.h"
#include "Sources/game/Track/RaceTrackSurfacesBank.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Values/Constants.h"
#include "engine/host/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// Counts the car 5 percent wider than it is, which leaves a gap to the edge: on a road 10 wide, a
// car with a half width of 1 may go 5 - 1.05 = 3.95 to either side.
static constexpr float widthMultiplierForOffsets = 1.05f;
static constexpr float wheelRayLength = 50, wheelRayLengthOnRespawn = 100;
static constexpr float longestStep = 3;  // metres that a car moves between two physics steps
static constexpr float steepest = 0.5f;  // cosine between a wheel's ground and the road
static constexpr float targetRayHeight = 2, targetRayLength = 5;
// Compared with a squared length, so the limit is a way of 2 and no root is needed.
static constexpr float squaredWayToProjectAgain = 4;
static constexpr float fullPowerCollisionVelocity = 25;
static constexpr float speedOfWildestCrash = 150;  // km/h
static constexpr float wreckRise = 7;              // metres a second

REFLECT(CarActor) {
  BASE(Component);
  FIELD(m_Rigidbody);
  FIELD(carBounds);
  FIELD(centerOfMass);
  FIELD(targetPositionOffset);
  FIELD(wheelColliders);
  FIELD(driveWheels);
  FIELD(turnWheels);
  FIELD(movementParameters);
  FIELD(carExplosionVFX);
  FIELD(carsCollisionSound);
  FIELD(collectableTriggerRadius);
}

int CarActor::InstanceID() const { return sceneObject().InstanceId(); }
float CarActor::SpeedInKmPerHour() const { return m_MovementModule ? m_MovementModule->SpeedKmPerHour() : 0; }
float CarActor::MaxSpeed() const { return movementParameters ? movementParameters->MaxSpeed() : 0; }
bool CarActor::IsAccelerating() const { return m_MovementModule && m_MovementModule->IsAccelerating(); }

Ref<RaceTrackSurfaceConfig> CarActor::CurrentSurfaceType() const {
  // Id 0 stands for no surface; UpdateObject sets it while the car is not above the road.
  return m_CurrentSurfaceTypeID ? The::RaceTrackSurfacesBank()->GetItem(m_CurrentSurfaceTypeID) : nullptr;
}

// ---- Life ----

void CarActor::OnCreate() {
  if (The::InvulnerabilityParameters() && The::InvulnerabilityParameters()->data.enabled) {
    carInvulnerability = Get<CarInvulnerability>();
    if (!carInvulnerability) carInvulnerability = sceneObject().Add<CarInvulnerability>();
  }
}

void CarActor::OnEnable() {
  listens_.To<&CarActor::OnCarFinished>(The::RaceEvents()->CarFinished, this);
  listens_.To<&CarActor::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
  listens_.To<&CarActor::OnRaceStarted>(The::RaceEvents()->RaceStarted, this);
}

void CarActor::OnDisable() {
  // A timer left running would respawn a car that is switched off.
  StopRespawnTimer();
  listens_.Clear();
  LayerComponent::OnDisable();
}

void CarActor::OnDestroy() {  // these hold the car in turn
  m_MovementModule = nullptr;
  _carTriggerForCollectables = nullptr;
  carRespawnDistanceValidator = nullptr;
  carInvulnerability = nullptr;
  carRaceData = nullptr;
  collisionSound_ = nullptr;
  m_CarBody = nullptr;
  m_CarRenderers.clear();
  m_CarColliders.clear();
}

void CarActor::OnRaceStarted() {
  m_IsFinished = false;
  // OnContactEnter asks this whether the race is over for the car; while it is null, contacts
  // count.
  carRaceData = CarActorExtensions::GetRaceData(this);
}

void CarActor::OnCarFinished(const Ref<CarActor>& car) {
  // The event tells of whichever car has finished, so each one has to pick out its own.
  if (!(car == this)) return;
  m_IsFinished = true;
  // Ends the updates by the physics layer, and the kinematic body below no longer yields to
  // forces, so nothing here works against the stopping animation.
  LeaveLayer();
  m_Rigidbody->SetKinematic(true);
  // Whoever is close behind still races, and would run into it as into a wall.
  for (const auto& collider : m_CarColliders) collider->SetEnabled(false);
  New<CarAfterFinishStoppingAnimation>()->Start(this, roadSlicesMap);
}

// ---- On the road ----

void CarActor::Setup(Vec3 position, Quat rotation, Ref<RoadSlicesMap> road) {
  StopRespawnTimer();  // of the race before
  // Undoes what OnCarFinished switched off when the same car races again.
  for (const auto& collider : m_CarColliders) collider->SetEnabled(true);
  roadSlicesMap = std::move(road);
  carCrashEventDetector = New<CarCrashEventDetector>(*this, roadSlicesMap);
  lateralOffsetSmoothingVelocity = 0;
  // Projected without a distance as a hint, since m_DistanceFromStart still belongs to the place
  // before.
  currentPositionRoadSlice = roadSlicesMap->Project(position);
  positionOfLastRoadSliceCalculation = position;
  m_IsAboveRoad = true;
  m_IsRespawning = m_IsFinished = false;
  m_DistanceFromStart = currentPositionRoadSlice.distanceFromStart;
  m_LateralOffset = currentPositionRoadSlice.ToLocal(position).x;
  // Current and target offset both begin where the car stands, else it would steer aside in its
  // first steps.
  targetPositionCurrentLateralOffsetValue = targetPositionTargetLateralOffset = m_LateralOffset;

  // The car stays fixed at its start until EnableAcceleration makes the body dynamic.
  m_Rigidbody->SetKinematic(true);
  m_Rigidbody->SetUsesGravity(false);
  // PutOnRoad reads the road map, m_DistanceFromStart and the current target offset, so these have
  // to be set by now.
  PutOnRoad(position, rotation);
  if (centerOfMass) m_Rigidbody->SetCenterOfMass(centerOfMass->LocalPosition());
  m_HeightAboveRoad = 0;
  m_LastFrameFrameRoadSample = {currentPositionRoadSlice.CenterPointPosition(),
                                currentPositionRoadSlice.Normal(), currentPositionRoadSlice.forward};
  m_CurrentSurfaceTypeID = currentPositionRoadSlice.surfaceTypeID;

  // The module is made once for a car; a later Setup only resets it and does not hand over wheels
  // or parameters again.
  if (m_MovementModule) {
    m_MovementModule->Reset();
  } else {
    m_MovementModule =
        New<CarMovementModule>(m_Rigidbody, movementParameters, wheelColliders, driveWheels, turnWheels);
  }
  if (!m_CarBody) m_CarBody = GetInChildren<Velodash::CarBody>(true);
  if (!carRespawnDistanceValidator) carRespawnDistanceValidator = New<CarRespawnDistanceValidatorBase>();
  HideExplosion();
  sceneObject().SetActive(true);
  // The null centre keeps the centre of mass set above. The call still has to be made for an
  // unchanged body, because it collects colliders and renderers and ties the control behaviours to
  // this car.
  OnCarBodyChanged(nullptr, m_CarBody);
  if (carInvulnerability) carInvulnerability->SetCarActor(this);
}

/// Its wheels stand on the ground, wherever that leans to.
void CarActor::PutOnRoad(Vec3 position, Quat rotation) {
  RoadSliceNative slice = roadSlicesMap->EvaluateByDistance(m_DistanceFromStart);
  RoadSlicePoint point = slice.GetRoadSlicePointByLateralOffset(targetPositionCurrentLateralOffsetValue);
  position.y = point.position.y;
  // Tilts the car onto the road first, so that the wheel offsets below spread along the slope and
  // not through it.
  Quat aligned = FromToRotation(rotation * up, point.normal) * rotation;
  Vec3 normals(0), contacts(0);
  for (const auto& wheel : wheelColliders) {
    Vec3 local = transform().PointToLocal(wheel->transform().Position());
    // The wheel's height is dropped and its offset turned into the road's directions. For a car
    // that faces along the road, a wheel 1.5 ahead and 0.8 to the right takes its normal from 1.5
    // further on and 0.8 further right.
    Vec3 offset = aligned * Vec3(local.x, 0, local.z), onRoad = slice.DirectionToLocal(offset);
    Vec3 normal = roadSlicesMap
                      ->EvaluateRoadSlicePoint(m_DistanceFromStart + onRoad.z,
                                               targetPositionCurrentLateralOffsetValue + onRoad.x)
                      .normal;
    RayHit hit = Physics::Raycast(position + offset + normal * 3.f, -normal, wheelRayLengthOnRespawn,
                                  RaycastMasksAndLayers::RoadLayerMask());
    // A wheel whose ray misses counts with its own place, so the division by the number of wheels
    // below stays right.
    contacts += hit ? hit.point : position + offset;
    normals += normal;
  }
  float lift = 0;
  if (!wheelColliders.empty()) {
    const WheelCollider& wheel = *wheelColliders.front();
    // The first wheel stands for all. With a radius of 0.35 and its centre at a local height of
    // 0.3, the car's origin goes 0.05 above the mean contact point.
    lift = wheel.Radius() - transform().PointToLocal(wheel.transform().Position()).y;
    position = contacts / float(wheelColliders.size());
    rotation = FromToRotation(rotation * up, Normalize(normals)) * rotation;
  }
  transform().SetPose(position + rotation * Vec3(0, lift, 0), rotation);
}

void CarActor::Locate() {
  Vec3 position = m_Rigidbody->Position(), way = position - positionOfLastRoadSliceCalculation;
  // Projects anew only when the car is more than 2 away from the last projection, which also
  // bounds the error of the cheaper way below. That one moves the slice on by the car's local z:
  // from 100, with the car 0.4 ahead of the slice, to 100.4.
  if (dot(way, way) > squaredWayToProjectAgain) {
    currentPositionRoadSlice = roadSlicesMap->Project(position, m_DistanceFromStart);
    positionOfLastRoadSliceCalculation = position;
  } else {
    currentPositionRoadSlice =
        roadSlicesMap->EvaluateByDistance(m_DistanceFromStart + currentPositionRoadSlice.ToLocal(position).z);
  }
  m_DistanceFromStart = currentPositionRoadSlice.distanceFromStart;
}

void CarActor::UpdateObject(float deltaTime) {
  if (m_IsRespawning) {
    // Driving on the road had switched gravity off, and a wreck needs it to fall back.
    m_Rigidbody->SetUsesGravity(true);
    RollWreck();
    m_VelocityBeforeCollision = m_Rigidbody->Velocity();  // else whoever hits the wreck is pushed by it
    return;
  }
  // Has to come first: the target point is sought from m_DistanceFromStart, and the rest of the
  // step reads the slice found here.
  Locate();
  FindTargetPoint(deltaTime);

  const RoadSliceNative& slice = currentPositionRoadSlice;
  m_LateralOffset = slice.ToLocal(m_Rigidbody->Position()).x;
  RoadSlicePoint point = slice.GetRoadSlicePointByLateralOffset(m_LateralOffset);
  // Cleared beforehand, so a slice that ignores the surface ray leaves the car in the air, with
  // ordinary gravity and no surface.
  m_IsAboveRoad = false;
  // Normal and position go in as the slice has them and come back as the mean of what the wheels
  // found, if any found ground.
  if (!slice.ignoreRoadSurfaceRaycast) FindRoadBelowWheels(point.normal, point.position);
  RoadSample& road = m_LastFrameFrameRoadSample;
  // Being square to the found normal, forward follows the real slope below the wheels and not the
  // one of the slice.
  road = {point.position, point.normal, Normalize(cross(slice.right, point.normal))};
  m_CurrentSurfaceTypeID = m_IsAboveRoad ? slice.surfaceTypeID : 0;
  m_HeightAboveRoad = road.ToLocal(transform().Position()).y;

  m_MovementModule->SetRoadSurfaceData(road.position, road.forward, road.upwards);
  m_MovementModule->SetSidewaysSpeedRange(AllowedSidewaysSpeed(*this));
  float halfWay = slice.width * 0.5f - carBounds.extents.x * widthMultiplierForOffsets;
  // Runs from -1 at one edge to 1 at the other: with 3.95 to each side, an offset of 1.975 gives
  // 0.5. A road too narrow for the car gives 0, which also avoids dividing by zero.
  float normalizedOffset = halfWay > 0 ? std::clamp(m_LateralOffset / halfWay, -1.f, 1.f) : 0;
  m_MovementModule->Update(normalizedOffset, m_LateralOffset, targetPositionCurrentLateralOffsetValue,
                           m_IsAboveRoad);

  // Above the road the ordinary gravity gives way to a pull against the road's normal, so the car
  // is pressed onto banked or steep ground and does not slide down it. The place of the speed in
  // its range, bent by the curve, decides how strong that pull is.
  m_Rigidbody->SetUsesGravity(!m_IsAboveRoad);
  if (m_IsAboveRoad) {
    const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
    float t = parameters.CarSpeedRangeForGravityScaling.GetInverseLerpValue(SpeedInKmPerHour());
    float scale =
        parameters.CarGravityScaleOverSpeedRange.Lerp(parameters.CarGravityScaleOverSpeedChangingCurve.At(t));
    m_Rigidbody->AddForce(-road.upwards * glm::length(Physics::Gravity()) * scale, ForceMode::Acceleration);
  }
  The::RaceEvents()->CarPositionChanged.Invoke(this);

  if (carCrashEventDetector->Process(road, slice.width)) {
    CarCrashData crash = carCrashEventDetector->LastCarCrashData();
    // Told before TriggerRespawn, so listeners still find the car at its place and not yet
    // respawning.
    The::RaceEvents()->CarCrashed.Invoke(this, crash);
    TriggerRespawn(crash.distanceFromStart, RespawnDelayOnCrash());
  }
  m_VelocityBeforeCollision = m_Rigidbody->Velocity();
  if (m_CarBody) m_CarBody->TickControls(ControlState(), deltaTime);
}

CarControlState CarActor::ControlState() const {
  CarControlState state{.IsRespawning = m_IsRespawning, .IsAboveRoad = m_IsAboveRoad};
  if (m_MovementModule) {
    state.SpeedKmPerHour = m_MovementModule->SpeedKmPerHour();
    state.SteerAngleDegrees = m_MovementModule->WheelsSteeringAngle();
    state.IsAccelerating = m_MovementModule->IsAccelerating();
    state.Velocity = m_MovementModule->LinearVelocity();
  }
  return state;
}

void CarActor::FindTargetPoint(float deltaTime) {
  // Both offsets are clamped in each step because the road may have become narrower since they
  // were set.
  ClampOffsets();
  targetPositionCurrentLateralOffsetValue =
      SmoothDamp(targetPositionCurrentLateralOffsetValue, targetPositionTargetLateralOffset,
                 lateralOffsetSmoothingVelocity, TargetPositionLateralOffsetChangeSmoothingTime(), deltaTime,
                 TargetPositionLateralOffsetChangeSmoothingMaxSpeed());
  const float ahead = m_DistanceFromStart + TargetPositionOffset();
  const Vec3 normal = roadSlicesMap->NormalAt(ahead);
  Vec3 target =
      roadSlicesMap->EvaluateRoadSlicePoint(ahead, targetPositionCurrentLateralOffsetValue).position;
  // Starts 2 above the point along the road's normal and reaches 5, so it finds ground up to 3
  // below it. On a miss the point from the map stays.
  if (RayHit hit = Physics::Raycast(target + normal * targetRayHeight, -normal, targetRayLength,
                                    RaycastMasksAndLayers::RoadLayerMask())) {
    target = hit.point;
  }
  m_MovementModule->SetTargetPosition(target);
}

/// As its Position, to the last bit, but without making its matrix anew: nothing else needs that in a step.
static Vec3 PositionOf(const Transform& part) {
  const Transform* parent = part.Parent();
  if (!parent) return part.Position();
  const Mat4& toWorld = parent->ToWorld();
  const Vec3 place = part.LocalPosition();
  return Vec3(toWorld[0] * place.x + toWorld[1] * place.y + toWorld[2] * place.z + toWorld[3]);
}

/// A wheel that rolls on the road knows its surface from the last step, which goes on as a plane: that spares
/// most rays.
static RayHit RoadBelow(const WheelCollider& wheel, Vec3 up) {
  const Vec3 from = PositionOf(wheel.transform()) + up * 0.5f;
  const std::optional<WheelHit>& known = wheel.GroundHit();
  if (known && known->layer == RaycastMasksAndLayers::RoadLayer() &&
      dot(up, known->ground.normal) > steepest &&
      glm::distance(known->ground.point, from) < longestStep) {  // else the car was put elsewhere
    RayHit hit = known->ground;
    // Cuts the line straight down from the wheel with the plane of the last contact. On level
    // ground with the start 0.85 above the plane, the point lies 0.85 below it. The check against
    // steepest keeps the divisor above 0.5, so the result cannot run off along a wall.
    hit.point = from - up * (dot(from - hit.point, hit.normal) / dot(up, hit.normal));
    return hit;
  }
  return Physics::Raycast(from, -up, wheelRayLength, RaycastMasksAndLayers::RoadLayerMask());
}

void CarActor::FindRoadBelowWheels(Vec3& normal, Vec3& position) {
  int hits = 0;
  Vec3 normals(0), points(0), up = normal;
  for (const auto& wheel : wheelColliders) {
    RayHit hit = RoadBelow(*wheel, up);
    if (!hit) continue;
    ++hits;
    normals += hit.normal;
    points += hit.point;
  }
  // Three wheels have to find ground before the car counts as above the road. One or two still
  // shape normal and position, and with none the caller's values stay as they were.
  m_IsAboveRoad = hits > 2;
  if (hits == 0) return;
  normal = Normalize(normals);
  position = points / float(hits);
}

// ---- What drivers ask for ----

float CarActor::GetMaxLateralOffsetAllowed() const {
  // Takes the narrower of the road here and at the target point, so the car draws in before a
  // bottleneck: 10 here and 8 ahead leave a half width of 1 only 4 - 1.05 = 2.95.
  float width = std::min(currentPositionRoadSlice.width,
                         roadSlicesMap->WidthAt(m_DistanceFromStart + TargetPositionOffset()));
  // Never below 0, because callers clamp between -most and most, and std::clamp needs its bounds
  // in order.
  return std::max(width * 0.5f - carBounds.extents.x * widthMultiplierForOffsets, 0.f);
}

void CarActor::ClampOffsets() {
  float most = GetMaxLateralOffsetAllowed();
  targetPositionCurrentLateralOffsetValue = std::clamp(targetPositionCurrentLateralOffsetValue, -most, most);
  targetPositionTargetLateralOffset = std::clamp(targetPositionTargetLateralOffset, -most, most);
}

void CarActor::EnableAcceleration() {
  if (!m_MovementModule || !CanAccelerate()) return;
  // Frees the body that Setup had fixed. This stands before the check for acceleration, so it
  // happens whatever state the module is in.
  if (m_Rigidbody->IsKinematic()) {
    m_Rigidbody->SetKinematic(false);
    m_Rigidbody->SetContinuous(true);
  }
  // Drivers may call this over and over; only the change from not accelerating starts the module
  // and joins the layer.
  if (m_MovementModule->IsAccelerating()) return;
  m_MovementModule->StartAccelerating();
  // From here on UpdateObject runs. StartStopping does not leave the layer, so a car that rolls to
  // a halt is still steered and watched for crashes.
  JoinLayer(EUpdateLayer::Physics);
}

void CarActor::StartStopping() {
  if (m_MovementModule) m_MovementModule->StopAcceleration();
}

void CarActor::ChangeLaterOffsetByAmountAndEnableAcceleration(float amount) {
  // Respawn sets the target offset from the new place, so a wish made in the meantime would be
  // lost anyway.
  if (m_IsRespawning) return;
  float most = GetMaxLateralOffsetAllowed();
  targetPositionTargetLateralOffset = std::clamp(targetPositionTargetLateralOffset + amount, -most, most);
  EnableAcceleration();
}

void CarActor::ChangeLateralOffsetAndEnableAcceleration(float share) {
  if (m_IsRespawning) return;
  // The share is of the allowed way to one side: 0.5 with 3.95 allowed moves the target by 1.975,
  // where the method above takes the distance itself.
  SetTargetLateralOffset(targetPositionTargetLateralOffset + share * GetMaxLateralOffsetAllowed());
  EnableAcceleration();
}

void CarActor::SetTargetLateralOffset(float lateralOffset) {
  targetPositionTargetLateralOffset = lateralOffset;
  ClampOffsets();
}

void CarActor::SetMovementParameters(Ref<CarMovementParameters> parameters) {
  // Kept even without a module, because Setup builds the module from it.
  movementParameters = std::move(parameters);
  if (m_MovementModule) m_MovementModule->SetMovementParameters(movementParameters);
}
void CarActor::SetMovementParameterModifier(const Ref<CarMovementParameterModifierBase>& modifier) {
  // Before Setup has made the module there is nothing to hold the modifier, so it has to be set
  // afterwards.
  if (m_MovementModule) m_MovementModule->SetCarMovementParameterModifier(modifier);
}
void CarActor::RemoveMovementParameterModifier(const Ref<CarMovementParameterModifierBase>& modifier) {
  if (m_MovementModule) m_MovementModule->RemoveCarMovementParameterModifier(modifier);
}

// ---- Crashes and contacts ----

void CarActor::OnCollidedWithObstacle(bool isLethal, const Ref<ObstacleTrigger>& trigger) {
  if (m_IsRespawning) return;
  The::RaceEvents()->CarCollidedWithObstacle.Invoke(this, isLethal);
  // A harmless touch is only reported; what follows is for the car that bursts.
  if (!isLethal) return;
  if (carExplosionVFX) {
    carExplosionVFX->SetActive(true);
    if (auto particles = carExplosionVFX->GetInChildren<ParticleSystem>()) particles->Play();
  }
  The::RaceEvents()->CarCrashed.Invoke(
      this, {transform().Position(), m_DistanceFromStart, roadSlicesMap->TrackLength(),
             ECarCrashReason::ObstacleCollision, trigger ? trigger->Name() : ""});
  TriggerRespawn(m_DistanceFromStart, RespawnDelayOnCrash());
  // Without a delay TriggerRespawn has already put the car back, and then there is no wreck to
  // throw.
  if (m_IsRespawning) ThrowWreck();
}

/// It rears up where it burst, and rolls to the side that is freer. A spin would throw it at the camera.
void CarActor::ThrowWreck() {
  // Has to be taken before the repulsion below changes the speed. It grows up to 1: 75 km/h gives
  // 0.5 and so a rise of 3.5 metres a second.
  const float force = Clamp01(SpeedInKmPerHour() / speedOfWildestCrash);
  ApplyRepulsionOnCollisionWithObstacle();  // which stops it
  const RoadSample& road = m_LastFrameFrameRoadSample;
  // Keeps only the part of the velocity that runs along the road.
  const Vec3 back = road.forward * dot(m_Rigidbody->Velocity(), road.forward);
  const Vec3 aside = cross(road.upwards, road.forward);
  // Left of the centre, where the offset is below 0, the wreck goes right, and otherwise left.
  const float side = m_LateralOffset < 0 ? 1.f : -1.f;
  m_Rigidbody->SetVelocity(back + (road.upwards * wreckRise + road.forward * 4.8f + aside * side) * force);
  m_Rigidbody->SetAngularVelocity((aside * 240.f - road.forward * (side * 260)) * force);
}

/// It rolls on, though a car that drives is damped. Whoever runs into it would throw it as high as a house.
void CarActor::RollWreck() {
  // Makes up for what damping takes in a step: with a damping of 2 and a step of 0.02 the spin is
  // multiplied by 1.04.
  m_Rigidbody->SetAngularVelocity(m_Rigidbody->AngularVelocity() *
                                  (1 + m_Rigidbody->AngularDamping() * Time::Step()));
  const Vec3 upwards = m_LastFrameFrameRoadSample.upwards;
  // Only the speed away from the road is limited: of 10 metres a second 3 are taken off, while the
  // motion along the road and to the side stays.
  const float tooFast = dot(m_Rigidbody->Velocity(), upwards) - wreckRise;
  if (tooFast > 0) m_Rigidbody->SetVelocity(m_Rigidbody->Velocity() - upwards * tooFast);
}

void CarActor::OnCollidedWithCar() {
  if (!m_IsRespawning) The::RaceEvents()->CarCollidedWithCar.Invoke(this);
}

void CarActor::HideExplosion() {
  if (carExplosionVFX) carExplosionVFX->SetActive(false);
}

void CarActor::TriggerRespawn(float distanceFromStart, float respawnDelay) {
  // A second crash during the wait must neither start another timer nor move the place of return.
  if (m_IsRespawning) return;
  // Set before the controls are ticked, since ControlState passes it on to the body.
  m_IsRespawning = true;
  StartStopping();
  if (m_CarBody) m_CarBody->TickControls(ControlState(), 0);  // a rider takes the return for no landing
  m_DistanceFromStart = distanceFromStart;
  // With no delay the whole return happens within this call, and m_IsRespawning is false again
  // when the caller goes on.
  if (respawnDelay <= 0) return Respawn();
  respawnTimer = CallActionDelayed(EUpdateLayer::Gameplay, Bind<&CarActor::Respawn>(this), respawnDelay);
}

void CarActor::StopRespawnTimer() {
  if (respawnTimer) respawnTimer->Stop();
  respawnTimer = nullptr;
}

void CarActor::Respawn() {
  respawnTimer = nullptr;
  m_IsRespawning = false;
  m_IsAboveRoad = true;
  HideExplosion();
  lateralOffsetSmoothingVelocity = 0;

  float travelled = carRespawnDistanceValidator->ValidateDistanceFromStartBeforeRespawn(m_DistanceFromStart);
  RespawnPoint place = CarRespawnPositionCalculationUtility::ResolveRespawnPoint(
      InstanceID(), travelled, GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash, carBounds);
  RoadSliceNative slice = roadSlicesMap->EvaluateByDistance(place.distanceFromStart);
  // Distance and offsets have to be those of the new place before PutOnRoad, which samples the
  // road by them.
  m_DistanceFromStart = slice.distanceFromStart;
  m_LateralOffset = slice.ToLocal(place.position).x;
  targetPositionCurrentLateralOffsetValue = targetPositionTargetLateralOffset = m_LateralOffset;

  PutOnRoad(place.position, place.rotation);
  // PutOnRoad may have shifted the car to the mean of its wheel contacts, so its place is
  // projected once more from where it really stands.
  positionOfLastRoadSliceCalculation = transform().Position();
  currentPositionRoadSlice = roadSlicesMap->Project(positionOfLastRoadSliceCalculation, m_DistanceFromStart);
  m_DistanceFromStart = currentPositionRoadSlice.distanceFromStart;
  m_MovementModule->Reset();
  carCrashEventDetector->Reset();
  // A body that is still kinematic has no motion of its own to clear.
  if (!m_Rigidbody->IsKinematic()) {
    m_Rigidbody->SetVelocity(Vec3(0));
    m_Rigidbody->SetAngularVelocity(Vec3(0));
  }
  // Comes after all state is renewed, so listeners see the car at its new place and at rest.
  The::RaceEvents()->CarRespawned.Invoke(this);
  Respawned();
}

void CarActor::StopAndPushBack(float force, ForceMode mode, float time) {
  if (m_MovementModule) m_MovementModule->StopAndPushBack(force, mode, time);
}

void CarActor::ApplyRepulsionOnCollisionWithObstacle() {
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  float t = parameters.CarSpeedRangeForObstacleRepulsionForce.GetInverseLerpValue(SpeedInKmPerHour());
  StopAndPushBack(parameters.ObstalceRepulsionForceOverCarSpeed.Lerp(t),
                  parameters.ObstalceRepulsionForceMode, parameters.ObstacleRepulsionEffectTime);
}

void CarActor::ApplyRepulsionForceAtPosition(Vec3 force, Vec3 position, ForceMode mode, float time,
                                             float factor) {
  if (m_MovementModule) {
    m_MovementModule->ApplyRepulsionForceAtPosition(force, position, mode, time, factor);
  }
}

bool CarActor::IsCarCollidedWithOtherCarByCooldown(float seconds) const {
  // Measured in real time: after a hit at 10.0, asking at 10.3 with 0.5 seconds gives true.
  return Time::Real() - lastCollisionWithOtherCarTime < seconds;
}

bool CarActor::CheckThatCarIsGrounded(int minContacts, float rayExtraLength) const {
  int contacts = 0;
  // Casts along the car's own down axis, so a car on its roof looks skywards and finds no ground.
  // Unlike m_IsAboveRoad this also accepts the default layer, and the ground has to be within the
  // wheel's radius plus the extra length.
  Vec3 down = -transform().Up();
  for (const auto& wheel : wheelColliders) {
    Vec3 center = wheel->WorldPose().position;
    if (Physics::Raycast(center, down, wheel->Radius() + rayExtraLength,
                         RaycastMasksAndLayers::RoadAndDefaultLayerMask())) {
      ++contacts;
    }
  }
  return contacts >= minContacts;
}

void CarActor::OnContactEnter(const Contact& contact) {
  // Once the race is over for this car, its touches neither push nor sound.
  if (carRaceData && carRaceData->IsFinished()) return;
  auto other = contact.object.Get<IRepulsionActor>();
  if (!other) return;
  CarsRepulsionResolver::Instance()->ResolveRepulsion(this, other, contact);
  TellOfTouch(contact);
  // An impact at 10 gives 0.4, and from 25 on it stays at 1.
  float power = std::min(glm::length(contact.relativeVelocity) / fullPowerCollisionVelocity, 1.f);
  Vec3 direction =
      contact.points.empty() ? Vec3(0) : Normalize(contact.points[0].position - transform().Position());
  // Made at the first collision and played again at later ones.
  if (!collisionSound_) collisionSound_ = carsCollisionSound.CreateInstance(&sceneObject());
  if (collisionSound_) {
    collisionSound_->SetParameter(The::SoundParameters()->CarCollisionsPowerParameter, power);
    collisionSound_->Play();
  }
  // A wreck still pushes and is heard, but it is not reported as a collision and does not renew
  // the cooldown.
  if (m_IsRespawning) return;
  lastCollisionWithOtherCarTime = Time::Real();
  The::RaceEvents()->CarCollidedWithOtherCar.Invoke(this, direction, power);
}

void CarActor::OnContactStay(const Contact& contact) {
  if (contact.object.Get<IRepulsionActor>()) TellOfTouch(contact);
}

void CarActor::TellOfTouch(const Contact& contact) {
  Vec3 away(0);
  // Summing the normals gives one direction for the whole touch, to which each contact point adds
  // equally.
  for (const ContactPoint& point : contact.points) away += point.normal;
  if (m_MovementModule) m_MovementModule->Touch(Normalize(away));
}

// ---- What it consists of ----

/// The body in the physical sense stays: what belongs to it is found anew by itself.
void CarActor::OnCarBodyChanged(const Ref<Transform>& center, Ref<Velodash::CarBody> newCarBody) {
  if (center) m_Rigidbody->SetCenterOfMass(transform().PointToLocal(center->Position()));
  m_CarBody = std::move(newCarBody);
  if (m_CarBody) m_CarBody->InitControlBehaviours(this);
  m_CarColliders.clear();
  for (const auto& collider : sceneObject().GetAllInChildren<Collider>()) {
    // Triggers are left out because OnCarFinished and Setup switch this list off and on, and that
    // is meant for solid parts only.
    if (!collider->IsTrigger()) m_CarColliders.push_back(collider);
  }
  UpdateCarRendererArray();
}

void CarActor::UpdateCarRendererArray() { m_CarRenderers = sceneObject().GetAllInChildren<Renderer>(true); }

const Ref<CarTriggerForCollectables>& CarActor::CarTriggerForCollectables() {
  // Made at the first request as a child of the car, so it moves along with it, and used again
  // afterwards.
  if (!_carTriggerForCollectables) {
    _carTriggerForCollectables = SceneObject::Make("CarTriggerForCollectables", &transform())
                                     ->Add<Velodash::CarTriggerForCollectables>();
  }
  return _carTriggerForCollectables;
}

}  // namespace Ortavia::Velodash
