// What happens to a camera's picture after it is drawn.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

/// Stands beside a camera. Without one, its picture is only graded. How strong the bloom is, the environment
/// says.
class ImageEffects : public Component {
 public:
  bool bloom = true;
  float edgeBlur = 0;  // 0..1: towards the vanishing point, at the left and right edges
  int edgeBlurSamples = 6;
  float edgeBlurFalloff = 1;  // above 1 it begins farther out
  Vec2 vanishingPoint{0.5f, 0.58f};
  float flash = 0;  // 0..1: the rim of the picture lights up, its middle stays clear
  Color flashColor{0.32f, 0.65f, 0.77f};

  REFLECTED(ImageEffects);
};

}  // namespace engine
