#include "Sources/game/Actors/Car/AICarActor.h"

#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Parameters/AIParameters.h"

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

void AICarActor::DisposeBoosters() {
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
  if (!IsFinished()) CarActor::TriggerRespawn(distanceFromStart, respawnDelay);
}

}  // namespace Ortavia::Velodash
