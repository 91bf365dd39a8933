/*
 * Makes the component's settings known to reflection, except radialBlur, which isn't listed.
 */
#include "engine/render/ImageEffects.h"

namespace engine {

REFLECT(ImageEffects) {
  BASE(Component);
  FIELD(bloom);
  FIELD(edgeBlur);
  FIELD(edgeBlurSamples);
  FIELD(edgeBlurDivisor);
  FIELD(edgeBlurFalloff);
  FIELD(vanishingPoint);
  FIELD(flash);
  FIELD(flashColor);
}

}  // namespace engine
