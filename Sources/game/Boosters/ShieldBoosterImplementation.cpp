/*
 * Absorbs lethal hits on destructible obstacles, at one charge each, and ends the shield when the
 * charges run out. The car's trigger reports obstacles to OnObstacleTriggerTriggered, which counts
 * down, tells the variant through OnBoosterChargeIsUsed and may then call Remove. The player's
 * variant pays from the profile and shows the count. The collectable one also runs a timer, so it
 * ends by hits or by time, whichever comes first, and gives the player a magnet meanwhile.
 */
#include "Sources/game/Boosters/ShieldBoosterImplementation.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Boosters/MagnetBoosterImplementation.h"
#include "Sources/game/Boosters/ShieldBoosterEntity.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Track/ObstacleTrigger.h"

using namespace engine;

namespace Ortavia::Velodash {

ShieldBoosterImplementation::ShieldBoosterImplementation(Ref<ShieldBoosterDefinition> definition,
                                                         Ref<CarActor> car)
    : BoosterImplementationBase(std::move(car)), boosterDefinition(std::move(definition)) {}

EBoosterType ShieldBoosterImplementation::BoosterType() const { return EBoosterType::Shield; }

void ShieldBoosterImplementation::OnBoosterApplying() {
  // Set before the entity is made, as Make shows this number to the player.
  boosterChargesLeft = numberOfChargesToUse;
  StartBreakingObstacles();
  carTrigger = carActor->CarBody()->Trigger;
  shieldBoosterEntityInstance = ShieldBoosterEntity::Make(
      boosterDefinition->m_ShieldBoosterEntityPrefab.Address(), carActor, boosterChargesLeft);
  listens_.To<&ShieldBoosterImplementation::OnObstacleTriggerTriggered>(carTrigger->ObstacleTriggerTriggered,
                                                                        this);
}

void ShieldBoosterImplementation::OnBoosterRemoving() {
  // Listening stops first, so that no hit is handled while the rest is being taken down.
  listens_.Clear();
  carTrigger = nullptr;
  StopBreakingObstacles();
  if (auto entity = std::exchange(shieldBoosterEntityInstance, nullptr)) entity->DisposeWithDelay();
}

void ShieldBoosterImplementation::OnObstacleTriggerTriggered(const Ref<ObstacleTrigger>& trigger) {
  // Hits that would not end the ride, and obstacles that can't be destroyed, cost nothing.
  if (!IsBoosterActivated() || !trigger->IsLethal() || !trigger->IsAttachedToDestructibleObstacle()) return;
  --boosterChargesLeft;
  // Comes after the count is lowered and before Remove, since OnBoosterRemoving lets go of the
  // entity. On the last charge the player therefore still sees 0 and the drained event.
  OnBoosterChargeIsUsed();
  if (boosterChargesLeft == 0) Remove();
}

// A saved charge is spent at the hit and not at activation, so charges left over at the end of a
// ride stay in the profile.
void PlayerShieldBoosterImplementation::OnBoosterChargeIsUsed() {
  The::PlayerProfile()->BoostersChargesData().SpendBoosterCharges(EBoosterType::Shield, 1);
  if (shieldBoosterEntityInstance) shieldBoosterEntityInstance->ChangeProgressValue(boosterChargesLeft);
}

// 2 charges left and 3 more make 5. SetProgressValue is used because ChangeProgressValue would
// play a hit.
void PlayerShieldBoosterImplementation::ExtendByCharges(int numberOfCharges) {
  if (!IsBoosterActivated()) return;
  boosterChargesLeft += numberOfCharges;
  if (shieldBoosterEntityInstance) shieldBoosterEntityInstance->SetProgressValue(boosterChargesLeft);
}

CollectableShieldBoosterImplementation::CollectableShieldBoosterImplementation(
    Ref<ShieldBoosterDefinition> definition, Ref<CarActor> car)
    : ShieldBoosterImplementation(std::move(definition), std::move(car)),
      duration_(IsPlayer() ? boosterDefinition->_shieldDurationSecondsForPlayer
                           : boosterDefinition->_shieldDurationSecondsForBot) {
  _boosterTimer = New<TimerWithUpdateCallBack>(
      duration_, Bind<&CollectableShieldBoosterImplementation::OnTimerUpdate>(this), false, Action<>());
  if (IsPlayer()) {
    _magnetBoosterImplementation =
        New<MagnetBoosterImplementation>(carActor, AssetRef<SceneObject>(), EBoosterType::None,
                                         boosterDefinition->m_CollectableTriggerRadiusMultiplier);
  }
}

EBoosterType CollectableShieldBoosterImplementation::BoosterType() const {
  return EBoosterType::CollectableShield;
}

void CollectableShieldBoosterImplementation::ActivateBooster(int numberOfCharges) {
  // A second activation changes neither charges nor time; more time comes through ExtendByTime.
  if (IsBoosterActivated()) return;
  ShieldBoosterImplementation::ActivateBooster(numberOfCharges);
  if (_magnetBoosterImplementation) _magnetBoosterImplementation->ActivateBooster(numberOfCharges);
  // Last, because StartTimer draws on the entity that OnBoosterApplying creates.
  StartTimer(duration_);
}

void CollectableShieldBoosterImplementation::StartTimer(float seconds) {
  _boosterTimer->BaseTimer::Start(seconds, Bind<&CollectableShieldBoosterImplementation::Remove>(this));
  AddToUpdate(EUpdateLayer::Gameplay, _boosterTimer);
  // Shows the time at once; until the timer's first update the player would otherwise see the
  // charge count set by Make.
  OnTimerUpdate(0);
}

void CollectableShieldBoosterImplementation::OnTimerUpdate(float progress) {
  if (shieldBoosterEntityInstance) {
    shieldBoosterEntityInstance->ChangeTimerValue(_boosterTimer->TimeLeft(), progress);
  }
}

// With 4 seconds left and 5 more, the timer starts again with 9.
void CollectableShieldBoosterImplementation::ExtendByTime(float seconds) {
  if (!IsBoosterActivated()) return;
  StartTimer(_boosterTimer->TimeLeft() + seconds);
  if (_magnetBoosterImplementation) _magnetBoosterImplementation->ExtendByTime(seconds);
}

// Reached from the last hit as well as from the timer. HideShield has to come before the base's
// removal, while the entity is still referenced.
void CollectableShieldBoosterImplementation::Remove() {
  if (shieldBoosterEntityInstance) shieldBoosterEntityInstance->HideShield();
  ShieldBoosterImplementation::Remove();
  _boosterTimer->Stop();
  if (_magnetBoosterImplementation) _magnetBoosterImplementation->Remove();
}

}  // namespace Ortavia::Velodash
