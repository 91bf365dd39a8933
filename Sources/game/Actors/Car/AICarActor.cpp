/*
 * Adapts the common car to a bot: its delays and smoothing come from the AI parameters, and it
 * carries boosters that live from one Setup to the next. While it touches the player's car it may
 * also dodge sideways, through the movement module that the base creates in Setup.
 */
#include "Sources/game/Actors/Car/AICarActor.h"

#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Parameters/AIParameters.h"
#include "engine/physics/Contact.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(AICarActor) { BASE(CarActor); }

void AICarActor::OnCreate() {
  CarActor::OnCreate();
  AIParameters = The::AIParameters();
}

void AICarActor::OnDestroy() {
  DisposeBoosters();
  CarActor::OnDestroy();
}

/// A nitro would be lost on whoever drives right ahead, so it shoves him off the way.
void AICarActor::OnContactStay(const Contact& contact) {
  CarActor::OnContactStay(contact);
  constexpr float speed = 5;  // metres a second
  auto player = contact.object.Get<PlayerCarActor>();
  if (!player || !player->IsNitroActive() || player->DistanceFromStart() > DistanceFromStart()) return;
  // A bot at offset -1 beside a player at 0.5 is moved at -5, away from him; equal offsets give
  // +5.
  MovementModule()->Shove(LateralOffset() < player->LateralOffset() ? -speed : speed);
}

void AICarActor::DisposeBoosters() {
  // The field is emptied before Dispose runs, so a second call finds null and does nothing.
  if (auto boosters = std::exchange(boosters_, nullptr)) boosters->Dispose();
}

float AICarActor::RespawnDelayOnCrash() const { return AIParameters->RespawnDelayAfterCrash; }
float AICarActor::TargetPositionLateralOffsetChangeSmoothingTime() const {
  return AIParameters->LateralOffsetChangeSmoothingTime;
}
float AICarActor::TargetPositionLateralOffsetChangeSmoothingMaxSpeed() const {
  return AIParameters->LateralOffsetSmoothingMaxSpeed;
}

void AICarActor::Setup(Vec3 position, Quat rotation, Ref<RoadSlicesMap> road) {
  CarActor::Setup(position, rotation, std::move(road));
  ResetTargetPointOffsetOverride();
  CarTriggerForCollectables()->SetCar(this, collectableTriggerRadius);
  DisposeBoosters();
  boosters_ = New<BotBoosters>(this);
}

void AICarActor::TriggerRespawn(float distanceFromStart, float respawnDelay) {
  // A finished car is kinematic and left to its stopping animation, so it must not be put back on
  // the track.
  if (!IsFinished()) CarActor::TriggerRespawn(distanceFromStart, respawnDelay);
}

}  // namespace Ortavia::Velodash
