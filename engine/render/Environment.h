// Air and light that come from no lamp, and how the picture is finished.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace engine {

class Material;

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };

/// Colours are as the eye sees them.
class Environment : public Asset {
 public:
  // Light from above, below, and both sides.
  Color skyLight{0.62f, 0.79f, 0.96f}, groundLight{0.85f, 0.66f, 0.54f}, leftLight{0, 0, 0},
      rightLight{0, 0, 0};
  float skyStrength = 0.6f, groundStrength = 0.4f, leftStrength = 0.1f, rightStrength = 0.1f;
  Color ambientEquator{0, 0, 0};  // more light, from all around

  bool fogEnabled = true;
  FogMode fogMode = FogMode::ExponentialSquared;
  Color fogColor{0.75f, 0.91f, 0.97f};
  Color fogTowardsSun{1, 0.94f, 0.81f};
  float fogStart = 90, fogEnd = 460;  // metres; at the end nothing is seen any more
  float fogDensity = 0.0017f;
  float valleyFog = 0;  // more fog below the eye

  Ref<Material> sky;  // unset: the camera's background colour

  // What shining paint mirrors.
  Color zenith{0.31f, 0.64f, 0.93f}, horizon{0.85f, 0.95f, 1}, ground{0.38f, 0.35f, 0.35f};
  Color cameraLight{0.4f, 0.4f, 0.4f};  // keeps things seen against the light from turning black

  // Street lamps that no Light stands for: their glow on the road, and on paint below them.
  Color streetLampColor{1, 0.79f, 0.63f};
  float streetLampStrength = 0, streetLampStep = 32;  // metres from lamp to lamp

  float narrowBloom = 0.45f, wideBloom = 0.35f;
  float saturation = 1.14f, contrast = 0.24f, vignette = 0.35f;
  Color darkTint{1, 1, 1}, brightTint{1, 1, 1};

  /// That of the picture now. Change its fields, or take over all of another's: Current() = *coast.
  static Environment& Current();

  REFLECTED(Environment);
};

}  // namespace engine
