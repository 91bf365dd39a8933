/*
 * Displays a shield around a car, either as a count of charges or as a countdown with an arc.
 * SetProgressValue and ChangeProgressValue show the count, ChangeTimerValue the time, and
 * switching between them also turns the arc off or on. Scene events announce hits, the drained
 * shield and the last seconds. At the end HideShield clears the display, while DisposeWithDelay
 * keeps the object alive a little longer.
 */
#include "Sources/game/Boosters/ShieldBoosterEntity.h"

#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ShieldBoosterEntity) {
  BASE(BoosterEntityBase);
  FIELD(hitShieldEvent);
  FIELD(shieldDrainedEvent);
  FIELD(shieldTimerEndingEvent);
  FIELD(shieldTimerRestoredEvent);
  FIELD(m_ShieldValueTextField);
  FIELD(particlesToDisableIfNotGrounded);
  FIELD(barObjects);
  FIELD(delayBeforeDestroy);
  FIELD(_progressBarRenderers);
}

Ref<ShieldBoosterEntity> ShieldBoosterEntity::Make(const std::string& address, const Ref<CarActor>& car,
                                                   int boosterChargesLeft) {
  auto entity = As<ShieldBoosterEntity>(MakeOn(car, address));
  if (!entity) return nullptr;
  if (entity->isPlayerCar) {
    entity->SetProgressValue(boosterChargesLeft);
  } else {
    entity->SetBarShown(false);
  }
  return entity;
}

void ShieldBoosterEntity::ShowText(std::string text) {
  if (m_ShieldValueTextField) m_ShieldValueTextField->text = std::move(text);
}
void ShieldBoosterEntity::SetBarShown(bool shown) {
  for (const auto& object : barObjects) object->SetActive(shown);
}
void ShieldBoosterEntity::SetArcShown(bool shown) {
  for (const auto& renderer : _progressBarRenderers) renderer->SetEnabled(shown);
}

void ShieldBoosterEntity::SetProgressValue(int boosterChargesLeft) {
  ShowText(std::to_string(boosterChargesLeft));
  SetArcShown(false);
}

void ShieldBoosterEntity::ChangeProgressValue(int boosterChargesLeft) {
  SetProgressValue(boosterChargesLeft);
  // The last hit raises both events, the hit first and then the drained one.
  hitShieldEvent();
  if (boosterChargesLeft == 0) shieldDrainedEvent();
}

void ShieldBoosterEntity::ChangeTimerValue(float secondsLeft, float progress) {
  if (isPlayerCar) {
    SetArcShown(true);
    ShowText(BoosterTimeText(secondsLeft));
    static const PropertyId arc = "_Arc1";
    if (!_progressBarRenderers.empty()) {
      // The arc spans 180 degrees and moves in whole ones: progress 0.5 gives 90, and 0.999 gives
      // 179. Only the first renderer is driven, though the arc is shown and hidden on the whole
      // list.
      _progressBarRenderers[0]->Overrides().SetFloat(arc, std::floor(progress * 180));
    }
  }
  const float drainedTime = isPlayerCar ? 6 : 3;
  bool isEnding = secondsLeft < drainedTime;
  // Stores the new state and compares it with the old, so the events fire on a change and not on
  // each update. For the player, falling from 6.1 to 5.9 seconds raises the ending event once; an
  // extension to 9 raises the restored one.
  if (isEnding == std::exchange(_shieldTimerTriggered, isEnding)) return;
  if (isEnding) {
    shieldTimerEndingEvent();
  } else {
    shieldTimerRestoredEvent();
  }
}

void ShieldBoosterEntity::HideShield() {
  shieldDrainedEvent();
  ShowText("");
  SetBarShown(false);
  SetArcShown(false);
}

void ShieldBoosterEntity::OnGroundedChanged(bool isGrounded) {
  for (const auto& particles : particlesToDisableIfNotGrounded) {
    if (isGrounded) {
      particles->Play();
    } else {
      particles->Stop(true, true);
    }
  }
  // Other cars had their bar hidden in Make, and landing must not bring it back.
  if (isPlayerCar) SetBarShown(isGrounded);
}

// The delay, 1 second by default, leaves time for what the drained event has set off.
void ShieldBoosterEntity::DisposeWithDelay() {
  CallActionDelayed(EUpdateLayer::Common, Bind<&ShieldBoosterEntity::DestroyObject>(this),
                    delayBeforeDestroy);
}

void ShieldBoosterEntity::DestroyObject() {
  LeaveLayer();
  Destroy(Ref<SceneObject>(&sceneObject()));
}

}  // namespace Ortavia::Velodash
