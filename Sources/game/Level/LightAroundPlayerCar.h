// Puts a track's light where the player looks.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class Light;
}

namespace Ortavia::Velodash {

/// Stands on the track's sun: sharp shadows lie on the road around the player's car.
class LightAroundPlayerCar final : public engine::Component, public engine::OnlySeen {
 public:
  engine::Ref<engine::SceneObject> headlights;  // what the car carries at night; unset by day

 protected:
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  engine::Ref<engine::SceneObject> focus_, carriedLights_;
  REFLECTED(LightAroundPlayerCar);
};

}  // namespace Ortavia::Velodash
