/*
 * Holds the air, light and grading values now in force, and lists the fields for reflection.
 * Current makes the shared object with the header's defaults if there is none yet and otherwise
 * returns the one it has, so whoever changes a field through the reference changes it for
 * everyone.
 */
#include "engine/render/Environment.h"

#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/render/Material.h"

namespace engine {

static const bool isFreed = Assets::AddFreed<Environment>();

REFLECT(Environment) {
  BASE(Asset);
  FIELD(skyLight);
  FIELD(groundLight);
  FIELD(leftLight);
  FIELD(rightLight);
  FIELD(skyStrength);
  FIELD(groundStrength);
  FIELD(leftStrength);
  FIELD(rightStrength);
  FIELD(ambientEquator);
  FIELD(fogEnabled);
  FIELD(fogMode);
  FIELD(fogColor);
  FIELD(fogTowardsSun);
  FIELD(fogStart);
  FIELD(fogEnd);
  FIELD(fogDensity);
  FIELD(valleyFog);
  FIELD(sky);
  FIELD(zenith);
  FIELD(horizon);
  FIELD(ground);
  FIELD(cameraLight);
  FIELD(streetLampColor);
  FIELD(streetLampStrength);
  FIELD(streetLampStep);
  FIELD(narrowBloom);
  FIELD(wideBloom);
  FIELD(saturation);
  FIELD(contrast);
  FIELD(vignette);
  FIELD(darkTint);
  FIELD(brightTint);
}

Environment& Environment::Current() {
  static Static<Ref<Environment>> current;
  if (!*current) *current = New<Environment>();
  return **current;
}

}  // namespace engine
