/*
 * Shows a running nitro as flames at the car's exhausts and, for the player, as a countdown above
 * the car. Make spawns the entity, moves the flames to the body's exhausts and hands the timer to
 * the HUD, which then redraws itself in LateUpdate until that timer is no longer active. Changes
 * of ground contact switch the flames on and off. Apart from this, a trigger component halts cars
 * that drive into it.
 */
#include "Sources/game/Boosters/NitroBoosterEntity.h"

#include "Sources/Common/HelpersAndExtensions/Helpers.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(NitroBoosterTimerHUD) {
  BASE(Component);
  FIELD(m_TimerTextField);
  FIELD(m_ProgressBarTransform);
  FIELD(m_ProgressBarStart);
  FIELD(m_ProgressBarEnd);
}
REFLECT(NitroBoosterEntity) {
  BASE(BoosterEntityBase);
  FIELD(m_BoosterHUD);
  FIELD(m_NitroTrailLeft);
  FIELD(m_NitroTrailRight);
}
REFLECT(NitroBoosterCarTrigger) { BASE(Component); }

// The full x scale is the local distance between the two markers: a start at x 1 and an end at x 5
// give 4. UpdateObject relies on these three values.
void NitroBoosterTimerHUD::OnCreate() {
  progressBarPivot = m_ProgressBarStart->LocalPosition();
  defaultProgressBarScale = m_ProgressBarTransform->LocalScale();
  progressBarMaxScale = m_ProgressBarEnd->LocalPosition().x - progressBarPivot.x;
}

void NitroBoosterTimerHUD::Initialize(Ref<BoosterTimerInfoProvider> time, Vec3 place) {
  transform().SetPosition(place);
  boosterTimer = std::move(time);
  JoinLayer(EUpdateLayer::LateUpdate);
}

void NitroBoosterTimerHUD::UpdateObject(float) {
  if (!boosterTimer->IsActive()) return LeaveLayer();
  if (m_TimerTextField) m_TimerTextField->text = BoosterTimeText(boosterTimer->TimeLeft());
  Vec3 scale = defaultProgressBarScale;
  // With a full scale of 4, a progress of 0.25 leaves 3. Scaling around the start marker keeps
  // that end in place, so the bar shrinks towards it.
  scale.x = Lerp(progressBarMaxScale, 0, boosterTimer->NormalizedProgress());
  Helpers::ScaleTransformAroundPivot(*m_ProgressBarTransform, progressBarPivot, scale);
}

// Gives null if the template yields no such entity, so callers have to check. Without a body the
// flames stay where the template has them and the HUD is hidden.
Ref<NitroBoosterEntity> NitroBoosterEntity::Make(const std::string& address, const Ref<CarActor>& car,
                                                 const Ref<BoosterTimerInfoProvider>& time) {
  auto entity = As<NitroBoosterEntity>(MakeOn(car, address));
  if (!entity) return nullptr;
  const Ref<Velodash::CarBody>& body = car->CarBody();
  if (body) {  // each car has its exhausts elsewhere
    for (const auto& [flame, exhaust] : {std::pair(entity->m_NitroTrailLeft, "ExhaustLeft"),
                                         std::pair(entity->m_NitroTrailRight, "ExhaustRight")}) {
      const Transform* pipe = body->transform().FindBelow(exhaust);
      if (flame && pipe) flame->transform().SetPosition(pipe->Position());
    }
  }
  if (!entity->m_BoosterHUD) return entity;
  if (entity->isPlayerCar && body && body->CarObstacleBounds) {
    const Bounds& bounds = body->CarObstacleBounds->BoundsScaled();
    // Only a height, turned with the car below so that it follows the car's own up axis on a
    // slope. A centre at 0.5 and an extent of 0.7 put the HUD 1.2 up.
    Vec3 top = {0, bounds.center.y + bounds.extents.y, 0};
    entity->m_BoosterHUD->Initialize(time, car->transform().Position() + car->transform().Rotation() * top);
  } else {
    // Initialize is skipped here, so this HUD has no timer and must stay out of the update layer.
    entity->m_BoosterHUD->sceneObject().SetActive(false);
  }
  return entity;
}

void NitroBoosterEntity::Dispose() {
  LeaveLayer();
  Destroy(Ref<SceneObject>(&sceneObject()));
}

void NitroBoosterEntity::OnGroundedChanged(bool isGrounded) {
  for (const auto& flame : {m_NitroTrailLeft, m_NitroTrailRight}) {
    if (!flame) continue;
    if (isGrounded) {
      flame->Play();
    } else {
      flame->Stop();
    }
  }
}

void NitroBoosterCarTrigger::OnTriggerEnter(Collider& other) {
  auto trigger = other.Get<CarTrigger>();
  if (!trigger || !trigger->CarActor()) return;
  trigger->CarActor()->OnCollidedWithObstacle(true, nullptr);
  trigger->CarActor()->StopAndPushBack(100, ForceMode::Acceleration, 1);
}

}  // namespace Ortavia::Velodash
