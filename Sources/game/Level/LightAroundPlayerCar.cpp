/*
 * Moves a focus object along the road with the player's car on each late update, and the light
 * centres its shadows on it. The focus and the headlights are made on the first update that finds
 * a car.
 */
#include "Sources/game/Level/LightAroundPlayerCar.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "engine/render/Light.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LightAroundPlayerCar) {
  BASE(Component);
  FIELD(headlights);
}

void LightAroundPlayerCar::OnLateUpdate() {
  const Ref<PlayerCarActor>& car = The::PlayerCar();
  if (!car) return;
  if (!focus_) {
    focus_ = SceneObject::Make("Focus", &transform());
    Get<Light>()->shadowFocus = &focus_->transform();
    if (headlights) carriedLights_ = Instantiate(headlights, &car->transform());
  }
  // Along the road, as shadows would swim with every turn of the car.
  const RoadSliceNative& road = car->RoadSliceAtPosition();
  focus_->transform().SetPose(road.CenterPointPosition(), LookRotation(road.forward));
}

// The headlights were attached to the car, not to this object, so they have to be taken away
// separately.
void LightAroundPlayerCar::OnDestroy() {
  if (carriedLights_) Destroy(carriedLights_);
}

}  // namespace Ortavia::Velodash
