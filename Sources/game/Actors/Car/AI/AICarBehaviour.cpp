/*
 * Steers and brakes bot cars during a race. The shared base runs one update: it asks the derived
 * driver whether it drives at all, follows the planned trajectory or keeps to a lane, brakes for
 * lethal obstacles, and replans at an interval. One kind of driver derives its skill from how far
 * it is from the player, and the movement parameter modifiers read that skill back from it; the
 * other kind drives at full skill. Race start has to come before the updates, because it sets up
 * the state they read and joins the update layer last. A respawn validator uses the same target
 * distance to choose where a bot comes back.
 */
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"

#include <algorithm>
#include <array>

#include "Sources/game/Actors/Car/AI/AITrajectoryRebuildLimiter.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Parameters/GameDifficultyConfig.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackDistancesCalculator.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(AIDriverBase) { BASE(Component); }
REFLECT(AICarBehaviour) { BASE(AIDriverBase); }
REFLECT(AIIndependentCarBehaviour) { BASE(AIDriverBase); }

// Positive when the first place lies ahead of the second. The callers depend on that sign and on
// the order of the arguments.
static float Ahead(float front, float back) {
  return RaceTrackDistancesCalculator::Instance()->GetShorterSignedDistance(front, back);
}

// ---- What all bots do ----

void AIDriverBase::OnCreate() {
  car_ = Get<CarActor>();
  parameters_ = The::AIParameters();
  movementTrajectory.reserve(32);
  car_->Respawned.Subscribe<&AIDriverBase::OnCarRespawned>(this);
}
void AIDriverBase::OnEnable() {
  The::RaceEvents()->RaceStarted.Subscribe<&AIDriverBase::OnRaceStarted>(this);
}
void AIDriverBase::OnDisable() {
  The::RaceEvents()->RaceStarted.Unsubscribe<&AIDriverBase::OnRaceStarted>(this);
  LayerComponent::OnDisable();
}

void AIDriverBase::OnDestroy() {
  // A destroyed car has nothing left to detach from, so the event and the modifiers are left
  // alone.
  if (car_->Destroyed()) return;
  car_->Respawned.Unsubscribe<&AIDriverBase::OnCarRespawned>(this);
  for (const auto& modifier : modifiers_) car_->RemoveMovementParameterModifier(modifier);
}

// Overrides set up their own state first and call this last: ChooseLane reads the skill, and once
// the layer is joined, UpdateObject calls Think, which needs that state. A trajectory left from an
// earlier race would hold places that no longer matter, so it is dropped.
void AIDriverBase::OnRaceStarted() {
  ChooseLane();
  car_->EnableAcceleration();
  movementTrajectory.clear();
  JoinLayer(EUpdateLayer::Gameplay);
}

void AIDriverBase::OnCarRespawned() {
  movementTrajectory.clear();
  ChooseLane();
  car_->EnableAcceleration();
}

void AIDriverBase::SetModifiers(bool andSpeed) {
  // The modifiers read the driver's current skill whenever they are applied, so one set serves
  // later races too. A second set would apply the same factors twice.
  if (modifiers_.empty()) modifiers_ = SetAISkillModifiers(*car_, *this, andSpeed);
}

void AIDriverBase::ChooseLane() {
  // The skill blends the two ranges into one, and a random value is drawn from it. It is mirrored
  // in about half of the cases: 0.5 with an allowed offset of 4 gives a lane at 2 or at -2.
  float offset = FloatRange::Lerp(parameters_->NormalizedLateralOffsetRangeAtMinAISkill,
                                  parameters_->NormalizedLateralOffsetRangeAtMaxAISkill, AISkillLevel())
                     .Random();
  if (Random::Rules().Range(0, 100) > 50) offset = -offset;
  targetNormalizedLateralOffset = offset;
  car_->SetTargetLateralOffset(car_->GetMaxLateralOffsetAllowed() * offset);
}

// A trajectory takes precedence over the lane. While one is followed, the update returns before
// the last line, which would steer back to the lane. A plan made while none was followed is first
// used in the next update, by FollowTrajectory.
void AIDriverBase::UpdateObject(float deltaTime) {
  if (!Think(deltaTime)) return;
  bool isFollowing = FollowTrajectory();
  if (LooksWhereItDrives()) {
    ClampSpeedByDistanceToObstacle();
  } else {
    car_->EnableAcceleration();  // it may just have been braking
  }
  movementTrajectoryRebuildIntervalTimer += deltaTime;
  // MayPlan is asked only once the interval is over, and the timer restarts only if it agrees. A
  // bot that is refused therefore asks again in the next update instead of waiting a whole
  // interval.
  if (movementTrajectoryRebuildIntervalTimer >= parameters_->ObstaclesDetectionTimeInterval && MayPlan()) {
    movementTrajectoryRebuildIntervalTimer = 0;
    int ownBounds = car_->CarBody() && car_->CarBody()->CarObstacleBounds
                        ? car_->CarBody()->CarObstacleBounds->InstanceID()
                        : 0;
    ObstacleAvoidanceTrajectoryBuilder::BuildTrajectoryAroundObstacles(
        ownBounds, car_->LateralOffset(), car_->DistanceFromStart(), car_->SpeedInKmPerHour(),
        car_->CarBounds(), AISkillLevel(), movementTrajectory);
    if (isFollowing && !movementTrajectory.empty()) return;
    // The car was getting around something and the new plan is empty, so the way is free: the aim
    // is reset, a new lane is drawn, and the line at the end steers to it.
    if (isFollowing) {
      OnNearLethalObstacle({});
      ChooseLane();
      car_->EnableAcceleration();
    }
  } else if (isFollowing) {
    return;
  }
  car_->SetTargetLateralOffset(car_->GetMaxLateralOffsetAllowed() * targetNormalizedLateralOffset);
}

// Drops the points already passed and steers for the first one left. At 120 m, points at 100, 115
// and 130 m give -20, -5 and 10, so the first two go and the car aims for the third. The search
// stops at the first point not behind the car, so the points have to be in driving order.
bool AIDriverBase::FollowTrajectory() {
  if (movementTrajectory.empty()) return false;
  float distance = car_->DistanceFromStart();
  auto next = std::find_if(
      movementTrajectory.begin(), movementTrajectory.end(),
      [&](const CarMovementTrajectoryPoint& point) { return Ahead(point.distanceFromStart, distance) >= 0; });
  movementTrajectory.erase(movementTrajectory.begin(), next);
  // The last point has been passed, so this ends the avoidance just as an empty new plan does in
  // UpdateObject.
  if (movementTrajectory.empty()) {
    OnNearLethalObstacle({});
    ChooseLane();
    car_->EnableAcceleration();
    return false;
  }
  car_->SetTargetLateralOffset(movementTrajectory.front().lateralOffset);
  // Reports the nearest lethal point still to come, or nothing if the rest of the trajectory has
  // none, which makes the driver drop its override.
  auto lethal =
      std::find_if(movementTrajectory.begin(), movementTrajectory.end(),
                   [](const CarMovementTrajectoryPoint& point) { return point.isNearLethalObstacle; });
  OnNearLethalObstacle(lethal == movementTrajectory.end() ? std::optional<float>()
                                                          : Ahead(lethal->distanceFromStart, distance));
  return true;
}

float AIDriverBase::DistanceTo(ObstacleBounds& obstacle) const {
  return Ahead(obstacle.DistanceFromRaceTrackStart(), car_->DistanceFromStart());
}

/// One of two cars beside each other.
static bool HasToSteerSoon(const CarActor& car, const CarActor& other) {
  // Looks ahead from the first car but tests the width of both, since either one steering can push
  // into the other. A car at offset 1 with half width 0.9 covers 0.1 to 1.9 and so meets an
  // obstacle from 1.5 to 3; edges that just touch don't count. Entries that weren't filled are
  // skipped by the null check.
  constexpr float sight = 70;  // metres
  std::array<Ref<ObstacleBounds>, 4> ahead;
  The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
      car.DistanceFromStart(), sight, ahead, EObstaclesRequestFlags::Lethal);
  const auto isBefore = [](ObstacleBounds& obstacle, const CarActor& driver) {
    const float half = driver.CarBounds().extents.x, offset = driver.LateralOffset();
    return offset + half > obstacle.LeftSideLateraloffset() &&
           offset - half < obstacle.RightSideLateralOffset();
  };
  return std::ranges::any_of(ahead, [&](const Ref<ObstacleBounds>& obstacle) {
    return obstacle && (isBefore(*obstacle, car) || isBefore(*obstacle, other));
  });
}

/// Two cars beside each other don't fit through where the road gets narrow: who is behind drops back. Not for
/// a player who brakes: he may stand there for ever.
bool AIDriverBase::LetsAnotherGoFirst() const {
  // Two half lengths and a gap: with a half length of 2.2 m, a car less than 4.9 m ahead counts as
  // beside this one.
  const float needed = 2 * car_->CarBounds().extents.z + 0.5f;  // metres
  return std::ranges::any_of(GameUtils::GetAllCarsInRace(), [&](const Ref<CarActor>& other) {
    const float lead = Ahead(other->DistanceFromStart(), car_->DistanceFromStart());
    // A lead of zero rules out this car itself, which is in the list too. As cars behind are ruled
    // out as well, just the rear one of a pair gives way, and the two don't both brake.
    if (lead <= 0 || lead >= needed || other->IsRespawning()) return false;
    return (other->IsAccelerating() || !(other == The::PlayerCar())) && HasToSteerSoon(*car_, *other);
  });
}

// Decides anew in each call between braking and accelerating, so a car above the limit brakes
// until it is below and then speeds up again.
void AIDriverBase::ClampSpeedByDistanceToObstacle() {
  if (LetsAnotherGoFirst()) return car_->StartStopping();
  const FloatRange& range = parameters_->DistanceToObstacleForSpeedClampingRange;
  // The factor counts twice: 0.8 turns a range of 10 to 50 m into 6.4 to 32 m. This scaled range
  // sets both how far the car looks and how its distance maps to a speed.
  FloatRange scaled = range * (RangeFactor() * RangeFactor());
  std::array<Ref<ObstacleBounds>, 4> ahead;
  int count = The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
      car_->DistanceFromStart(), scaled.max, ahead, EObstaclesRequestFlags::Lethal);
  for (int i = 0; i < count; ++i) {
    float distance = DistanceTo(*ahead[size_t(i)]);
    // Obstacles that are too near or not in the way are passed over. The first one that remains
    // settles the matter, and the break keeps those farther off from having a say.
    if (IsTooNearToSlowDown(distance) || !IsInTheWay(*ahead[size_t(i)], distance)) continue;
    float most = parameters_->MaxSpeedInKMPerHourByDistanceToObstacleRange.Lerp(
        parameters_->MaxSpeedChangeOverDistanceToObstacleCurve.At(scaled.GetInverseLerpValue(distance)));
    if (car_->SpeedInKmPerHour() > most) return car_->StartStopping();
    break;
  }
  car_->EnableAcceleration();
}

bool AIDriverBase::IsInTheWay(ObstacleBounds& obstacle, float distance) const {
  float offset = car_->LateralOffset(), half = car_->CarBounds().extents.x;
  float left = obstacle.LeftSideLateraloffset(), right = obstacle.RightSideLateralOffset();
  // In the way means that the car covers the whole obstacle, or that the car's middle lies between
  // its edges. A car at offset 1 with half width 0.9 merely grazes an obstacle from 1.5 to 3 and
  // doesn't brake for it here, although HasToSteerSoon would count it.
  if (!(offset - half <= left && offset + half >= right) && !(left <= offset && offset <= right))
    return false;
  // Who steers away already may keep its speed.
  float limit = parameters_->MinVelocityVectorAngleDeviationToSkipSpeedClamping.LerpRelativeToOtherRange(
      parameters_->DistanceToObstacleForSpeedClampingRange, distance);
  // The direction of travel is taken relative to the road, and its height is dropped so that
  // slopes and jumps don't pass for steering.
  Vec3 way = car_->LastFrameRoadSample().DirectionToLocal(car_->MovementModule()->VelocityDirection());
  return Angle(Vec3(way.x, 0, way.z), forward) < limit;
}

// ---- Those that keep to the player ----

void AICarBehaviour::SetAIProfile(Ref<AICarProfile> profile) {
  aiCarProfile = std::move(profile);
  // The car may never have been active yet.
  Get<CarActor>()->SetMovementParameters(aiCarProfile->movementParameters);
}

void AICarBehaviour::OnEnable() {
  AIDriverBase::OnEnable();
  // Booster events that came while this was disabled were missed, so the nitro state starts
  // afresh.
  isPlayerNitroBoosterActive = false;
  nitroFadeoutTimer_.reset();
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&AICarBehaviour::OnPlayerBoosterActivated>(events.PlayerBoosterActivated, this);
  listens_.To<&AICarBehaviour::OnPlayerBoosterEffectEnded>(events.PlayerBoosterEffectEnded, this);
}

void AICarBehaviour::OnDisable() {
  listens_.Clear();
  AIDriverBase::OnDisable();
  // Balances the report made at race start. The flag keeps a bot that never raced, or one disabled
  // twice, from signing off without having signed on.
  if (std::exchange(isAgent_, false)) {
    AITrajectoryRebuildLimiter::Instance()->OnAIAgentDisabled(Car()->InstanceID());
  }
}

void AICarBehaviour::OnPlayerBoosterActivated(EBoosterType type) {
  if (!BoosterTypeExtensions::IsNitro(type)) return;
  isPlayerNitroBoosterActive = true;
  // A new nitro during the fade-out cancels it, so the full decrease applies again.
  nitroFadeoutTimer_.reset();
}
void AICarBehaviour::OnPlayerBoosterEffectEnded(EBoosterType type) {
  if (!BoosterTypeExtensions::IsNitro(type)) return;
  isPlayerNitroBoosterActive = false;
  nitroFadeoutTimer_ = 0;
}

void AICarBehaviour::OnRaceStarted() {
  // The order matters: the curve and the skill modifiers read difficulty_, and the start timer has
  // to run before the first skill is worked out. The fallback needs at least one entry in the
  // list.
  difficulty_ = Parameters().GetAICarByGameDifficultyParameters(
      Race::Current() ? Race::Current()->Difficulty() : EGameDifficultyLevel::Normal);
  // The server may name one that this game doesn't know.
  if (!difficulty_) difficulty_ = &Parameters().AICarByGameDifficultyLevelParameters.front();
  BuildDistanceFromPlayerCurve();
  raceStartAISkillModifierTimer->Start(aiCarProfile->AISkillMultiplierAtRaceStartFadeOutTime);
  // Starts from the low end of the difficulty's skill range, times the multiplier for the race
  // start. Reset puts the damper there at once, so no skill from an earlier race carries over.
  float skill = 0;
  ApplyAISkillLevelModifiers(0, skill);
  skill_->Reset(skill);
  carRaceData = CarActorExtensions::GetRaceData(Car());
  Car()->SetRespawnDistanceValidator(New<AICarRespawnDistanceValidator>(carRaceData, *this));
  if (!std::exchange(isAgent_, true)) AITrajectoryRebuildLimiter::Instance()->OnAIAgentEnabled();
  SetModifiers(true);
  AIDriverBase::OnRaceStarted();
}

void AICarBehaviour::BuildDistanceFromPlayerCurve() {
  float match = aiCarProfile->trackDistancePercentToMatchWithThePlayer;
  float from = match + difficulty_->pointOfOvertakingByPlayerStartOffset,
        to = match + difficulty_->pointOfOvertakingPlayerEndOffset;
  Curve curve;
  auto add = [&](float time, float value) { curve.Add({time, value, 0, 0}); };
  add(0, from > 0 ? 0 : match);
  if (from > 0) add(from, match);
  if (to < 1) add(to, match);
  add(1, to < 1 ? 1 : match);
  distanceFromPlayerInterpolationCurve = std::move(curve);
}

float AICarBehaviour::GetTargetOffsetFromPlayerCar(float racePercent) const {
  return Lerp(aiCarProfile->targetDistanceFromPlayerAtTheStart,
              aiCarProfile->targetDistanceFromPlayerAtTheEnd,
              distanceFromPlayerInterpolationCurve.At(racePercent));
}

// Behind its target the bot gets better, up to 1; ahead of it, worse, down to 0. With 0.6 near the
// target and a full deviation of 50 m, being 25 m behind gives 0.8 and 25 m ahead gives 0.3.
float AICarBehaviour::GetAISkillByDistanceFromPlayerCar(float target, float offset) const {
  float ahead = offset - target, near = aiCarProfile->AISkillNearTargetDistance;
  float share = Clamp01(std::abs(ahead) / aiCarProfile->offsetFromTargetDistanceForMaxSkillDeviation);
  return ahead < 0 ? near + (1 - near) * share : near - near * share;
}

// Advances the nitro and race start timers as well, so it must run once per update; callers that
// just want a value pass a time of 0.
void AICarBehaviour::ApplyAISkillLevelModifiers(float deltaTime, float& skill) {
  skill = difficulty_->AISkillRemap.Lerp(skill);
  float duringNitro = difficulty_->AISkillDecreaseFactorDuringPlayerNitroBooster;
  if (isPlayerNitroBoosterActive) {
    skill *= duringNitro;
  } else if (nitroFadeoutTimer_) {
    *nitroFadeoutTimer_ += deltaTime;
    float time = difficulty_->AISkillDecreaseFactorDuringPlayerNitroBoosterFadeOutTime;
    if (*nitroFadeoutTimer_ < time) {
      // Brings the skill back gradually. With a factor of 0.5 and a fade-out of 2 s, one second
      // after the nitro the skill is multiplied by 0.75.
      skill *= Lerp(duringNitro, 1, *nitroFadeoutTimer_ / time);
    } else {
      nitroFadeoutTimer_.reset();
    }
  }
  if (raceStartAISkillModifierTimer->IsActive() && !raceStartAISkillModifierTimer->Update(deltaTime)) {
    skill *= Lerp(aiCarProfile->AISkillMultiplierAtRaceStart, 1,
                  raceStartAISkillModifierTimer->NormalizedProgress());
  }
}

// Besides returning the skill, this refreshes the offset and the catch-up flag that the modifiers
// read, and switches the obstacle ignore mode.
float AICarBehaviour::FindSkill(float deltaTime) {
  auto player = CarActorExtensions::GetRaceData(The::PlayerCar());
  offsetFromPlayerCar_ = carRaceData->TotalDistanceTravelled() - player->TotalDistanceTravelled();
  targetOffset_ = GetTargetOffsetFromPlayerCar(carRaceData->RacePercentCompleted());
  float skill = GetAISkillByDistanceFromPlayerCar(targetOffset_, offsetFromPlayerCar_);
  float behind = offsetFromPlayerCar_ - targetOffset_;
  float toCatchUp = aiCarProfile->offsetFromTargetDistanceFromPlayerToEnableCatchUpMode *
                    difficulty_->catchUpModeDistanceMultiplier;
  // Offsets are negative behind the player, and the threshold is meant to be negative too. With a
  // target of 10, an offset of -60 and a threshold of -50, the bot is 70 m short and may catch up,
  // provided it is also farther back than the zone in which its top speed is clamped.
  isInCatchUpMode_ = behind < 0 && behind < toCatchUp &&
                     offsetFromPlayerCar_ < Parameters().DistanceBehindPlayerForMaxSpeedBoostClamping;
  ApplyAISkillLevelModifiers(deltaTime, skill);
  skill *= FactorInFightForLead();
  ToggleObstaclesIgnoreMode(offsetFromPlayerCar_ < 0 && targetOffset_ > offsetFromPlayerCar_ &&
                            -offsetFromPlayerCar_ > aiCarProfile->distanceBehindPlayerToIgnoreObstacles);
  return skill;
}

// Applies to the first two entries when neither is the player: the second gets better and the
// first worse, so they stay close. A deviation of 0.1 gives factors of 1.1 and 0.9.
float AICarBehaviour::FactorInFightForLead() const {
  const auto& cars = Race::Current()->CarsRaceDataUpdateSystem()->CarsRaceData();
  if (cars.size() < 2) return 1;
  const size_t own = cars[0] == carRaceData ? 0 : 1;
  if (!(cars[own] == carRaceData) || cars[1 - own]->IsPlayer()) return 1;
  const float deviation = Parameters().AISkillDeviationInFightForLead;
  return own == 1 ? 1 + deviation : 1 - deviation;
}

void AICarBehaviour::ToggleObstaclesIgnoreMode(bool ignore) {
  // Colliders are touched just when the mode changes, not in each update.
  if (std::exchange(isInObstaclesIgnoreMode, ignore) == ignore || !Car()->CarBody()) return;
  for (const auto& collider : Car()->CarBody()->collidersToDisableInObstacleIgnoreMode)
    collider->SetEnabled(!ignore);
}

bool AICarBehaviour::Think(float deltaTime) {
  AITrajectoryRebuildLimiter::Instance()->SetResetRebuildsLimitFlag();
  if (Car()->IsRespawning() || Car()->IsFinished()) {
    // Returning false keeps UpdateObject from reaching MayPlan, so the limiter is told about this
    // bot here instead.
    if (GlobalGameParameters::Instance()->AIAirbornBehaviourFix) {
      AITrajectoryRebuildLimiter::Instance()->MarkAIAgentTrajectoryAsRebuilded(Car()->InstanceID());
    }
    return false;
  }
  if (!carRaceData->IsFinished())
    skill_->UpdateObject(FindSkill(deltaTime), Parameters().AISkillChangingTime, deltaTime);
  return true;
}

bool AICarBehaviour::MayPlan() {
  return AITrajectoryRebuildLimiter::Instance()->IsTrajectoryCanBeRebuilded(Car()->InstanceID());
}

// No distance, or one beyond the range, removes the override, so the car aims normally again once
// the obstacle is passed.
void AICarBehaviour::OnNearLethalObstacle(std::optional<float> distance) {
  auto car = As<AICarActor>(Car());
  if (!car) return;
  const FloatRange& range = Parameters().DistanceToObstacleForTargetPointOffsetRange;
  if (distance && *distance <= range.max) {
    car->SetTargetPointOffsetOverride(
        Parameters().TargetPointOffsetOverDistanceToObstacleRange.LerpRelativeToOtherRange(range, *distance));
  } else {
    car->ResetTargetPointOffsetOverride();
  }
}

bool AICarBehaviour::IsTooNearToSlowDown(float distance) const {
  return distance <= Parameters().DistanceToObstacleForSpeedClampingRange.min;
}
float AICarBehaviour::DistanceTo(ObstacleBounds& obstacle) const {
  // Counts from the obstacle's near side: 30 m with a half length of 2 m becomes 28 m.
  return AIDriverBase::DistanceTo(obstacle) - obstacle.BoundsScaled().extents.z;
}
float AICarBehaviour::RangeFactor() const {
  return Parameters().DistanceToObstacleForSpeedClampingFactorByAISkill.Lerp(AISkillLevel());
}

void AICarBehaviour::OnCarRespawned() {
  // Without race data the race hasn't started for this bot, and FindSkill couldn't work.
  // Afterwards the skill jumps to its new value rather than drifting there, before the base class
  // draws a lane by it.
  if (!carRaceData) return;
  skill_->Reset(FindSkill(0));
  AIDriverBase::OnCarRespawned();
}

// ---- Those that race on their own ----

void AIIndependentCarBehaviour::TakeOverPlayerCar() {
  The::InputController()->SetIsActive(false);
  SceneObject& car = The::PlayerCar()->sceneObject();
  if (!car.Get<AIIndependentCarBehaviour>()) car.Add<AIIndependentCarBehaviour>();
}

void AIIndependentCarBehaviour::OnCreate() {
  AIDriverBase::OnCreate();
  // When the player's car is taken over in mid-race, the start event has already gone by, so its
  // work is done here.
  if (Race::Current() && Race::Current()->IsStarted()) OnRaceStarted();
}
void AIIndependentCarBehaviour::OnRaceStarted() {
  SetModifiers(false);
  AIDriverBase::OnRaceStarted();
}
bool AIIndependentCarBehaviour::Think(float) { return !Car()->IsRespawning() && !Car()->IsFinished(); }

// ---- Where they come back ----

AICarRespawnDistanceValidator::AICarRespawnDistanceValidator(Ref<CarRaceData> data,
                                                             const AICarBehaviour& behaviour)
    : carRaceData(std::move(data)), aiCarBehaviour(behaviour) {}

// The car is set back by the rollback distance after a crash, so the comparison uses the place
// after that and the result adds it back. Distances are within a lap, which is why bots on another
// lap than the player keep their place.
float AICarRespawnDistanceValidator::ValidateDistanceFromStartBeforeRespawn(float distance) {
  auto player = CarActorExtensions::GetRaceData(The::PlayerCar());
  if (carRaceData->IsFinished() || !player || player->LapsCompleted() != carRaceData->LapsCompleted()) {
    return distance;
  }
  float rollback = GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash;
  float offset = distance - rollback - player->CarDistanceFromStart();
  float least = MinOffsetFromPlayer(offset, distance - rollback, *player);
  if (offset >= least) return distance;

  LevelPrefabConfig& level = *LevelPrefabConfig::Current();
  float finish = level.TrackFinishPointDistanceFromStart(), track = carRaceData->TrackLength();
  int laps = carRaceData->LapsNumber();
  // The finish as a distance over the whole race: with 3 laps of 1000 m, a merged finish at 0
  // gives 3000, and a separate one at 800 gives 2800.
  finish += track * float(level.IsStartAndFinishMerged() ? laps : std::max(laps - 1, 0));
  float place = least + player->CarDistanceFromStart(), completed = carRaceData->FullyCompletedLapsDistance();
  float last = finish - The::AIParameters()->BotMinDistanceToFinishOnRespawn;
  // Holds the bot back from the finish. If the last allowed place is 2950 and 2000 m are
  // completed, a place of 970 becomes 950. A negative result belongs to the lap before and is
  // wrapped by a track length.
  if (last < place + completed) {
    place = last - completed;
    if (place < 0) place += track;
  }
  return rollback + place;
}

// Returning the offset or something below it leaves the bot where it is. Otherwise, with an offset
// of -200, a target of -20, an allowed deviation of 50 and a limit of -60, the gap of 180 is too
// large and the bot moves to 60 m behind the player.
float AICarRespawnDistanceValidator::MinOffsetFromPlayer(float offset, float pointDistance,
                                                         const CarRaceData& player) const {
  if (offset >= 0) return offset;
  const AIParameters& parameters = *The::AIParameters();
  float target =
      aiCarBehaviour.GetTargetOffsetFromPlayerCar(carRaceData->GetRacePercentCompletedUsingDistanceTravelled(
          carRaceData->FullyCompletedLapsDistance() + pointDistance));
  if (target - offset <= parameters.DeviationFromTargetDistanceToPlayerToAlterRespawnPosition) return offset;
  float nearest = std::min(target, parameters.OffsetFromPlayerOnRespawnIfBotTooFarBehind);
  if (offset >= nearest) return nearest;
  // The target changes along the race, so it is read again for the place the bot would move to,
  // not for where it crashed.
  float moved = std::min(
      aiCarBehaviour.GetTargetOffsetFromPlayerCar(
          player.GetRacePercentCompletedUsingDistanceTravelled(player.TotalDistanceTravelled() + nearest)),
      parameters.OffsetFromPlayerOnRespawnIfBotTooFarBehind);
  LogInfo(Format("{0}  {1} -> {2}", carRaceData->CarActor()->Name(), offset, moved));
  return moved;
}

}  // namespace Ortavia::Velodash
