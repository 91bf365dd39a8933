/*
 * Puts a booster's visual object on a car and tells the subclass when the car leaves or touches
 * the ground. MakeOn sets the car before joining the Physics layer, because UpdateObject uses it
 * unchecked.
 */
#include "Sources/game/Boosters/BoosterEntityBase.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BoosterEntityBase) { BASE(Component); }

Ref<BoosterEntityBase> BoosterEntityBase::MakeOn(const Ref<CarActor>& car, const std::string& address) {
  if (address.empty()) return nullptr;
  Ref<SceneObject> prefab = Assets::Get<SceneObject>(address);
  if (!prefab) return nullptr;
  auto entity = Instantiate(prefab, &car->transform())->Get<BoosterEntityBase>();
  if (!entity) return nullptr;
  entity->m_CarActor = car;
  entity->isPlayerCar = bool(As<PlayerCarActor>(car));
  entity->JoinLayer(EUpdateLayer::Physics);
  return entity;
}

void BoosterEntityBase::UpdateObject(float) {
  constexpr int wheels = 3;
  constexpr float probeOffset = 0.15f;
  bool isGrounded = m_CarActor->CheckThatCarIsGrounded(wheels, probeOffset);
  // The last state starts as true: a car already in the air is reported at the first update, one
  // on the ground isn't.
  if (isGrounded != std::exchange(m_LastIsCarGrounded, isGrounded)) OnGroundedChanged(isGrounded);
}

}  // namespace Ortavia::Velodash
