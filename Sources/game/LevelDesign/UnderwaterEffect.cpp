/*
 * Thickens the scene's fog as the main camera sinks below the water level. On the way down it
 * saves the air's own fog settings once, and while below it recomputes colour and range from those
 * saved values. On the way up it puts them back.
 */
#include "Sources/game/LevelDesign/UnderwaterEffect.h"

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/scene/Transform.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UnderwaterEffect) {
  BASE(Component);
  FIELD(underwaterLevel);
  FIELD(fogEndDistance);
  FIELD(underwaterFogColor);
  FIELD(lerpFactorAmount);
}

void UnderwaterEffect::OnLateUpdate() {
  constexpr float depthOfFullColor = 10;
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  float height = camera->transform().Position().y;
  Environment& air = Environment::Current();
  if (height < underwaterLevel) {
    // Saves on the first frame below; saving again later would take the underwater fog for the
    // air's.
    if (!std::exchange(underwaterEffectEnabled, true)) {
      defaultFogEnabled = std::exchange(air.fogEnabled, true);
      defaultFogColor = air.fogColor;
      defaultFogEndDistance = air.fogEnd;
    }
    air.fogColor = Lerp(defaultFogColor, underwaterFogColor, height / -depthOfFullColor);
    // With 100 saved, 15 a metre and the camera at -4, sight ends at 40, and never nearer than
    // fogEndDistance.
    air.fogEnd = std::max(std::min(defaultFogEndDistance + height * lerpFactorAmount, defaultFogEndDistance),
                          fogEndDistance);
  } else if (std::exchange(underwaterEffectEnabled, false)) {
    air.fogEnabled = defaultFogEnabled;
    air.fogColor = defaultFogColor;
    air.fogEnd = defaultFogEndDistance;
  }
}

}  // namespace Ortavia::Velodash
