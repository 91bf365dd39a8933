/*
 * Takes a booster on a car from activation to removal. Subclasses supply the effect in
 * OnBoosterApplying and OnBoosterRemoving and can let the car break obstacles meanwhile. The
 * activation flag keeps the two halves in pairs, and the level's events are listened to only in
 * between.
 */
#include "Sources/game/Boosters/BoosterImplementationBase.h"

#include "Sources/game/Actors/Car/CarObstacleDestroyer.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

BoosterImplementationBase::BoosterImplementationBase(Ref<CarActor> car)
    : carActor(std::move(car)), isPlayer_(bool(As<PlayerCarActor>(carActor))) {}

void BoosterImplementationBase::ActivateBooster(int numberOfCharges) {
  // A second activation is dropped with its charges: 3 on top of a running 1 leave 1.
  if (m_IsBoosterActivated) return;
  numberOfChargesToUse = numberOfCharges;
  OnBoosterApplying();
  m_IsBoosterActivated = true;
  if (isPlayer_) The::RaceEvents()->PlayerBoosterActivated.Invoke(BoosterType());
  listens_.To<&BoosterImplementationBase::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&BoosterImplementationBase::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
}

void BoosterImplementationBase::Remove() {
  if (!m_IsBoosterActivated) return;
  if (isPlayer_) The::RaceEvents()->PlayerBoosterEffectEnded.Invoke(BoosterType());
  // Cleared before OnBoosterRemoving, so a Remove called from there returns at once.
  m_IsBoosterActivated = false;
  OnBoosterRemoving();
  listens_.Clear();
}

void BoosterImplementationBase::StartBreakingObstacles() {
  // Stopping only disables the component, so a later start finds it on the car again.
  carObstacleDestroyer = carActor->Get<CarObstacleDestroyer>();
  if (!carObstacleDestroyer) carObstacleDestroyer = carActor->sceneObject().Add<CarObstacleDestroyer>();
  carObstacleDestroyer->SetCarActor(carActor);
  carObstacleDestroyer->EnableObstacleDestroyer();
}

void BoosterImplementationBase::StopBreakingObstacles() {
  if (auto destroyer = std::exchange(carObstacleDestroyer, nullptr)) destroyer->DisableObstacleDestroyer();
}

}  // namespace Ortavia::Velodash
