// What happens to a camera's picture after it is drawn.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

/// Around the middle of the picture: two passes over a tiny copy of it.
struct RadialBlur {
  struct Pass {
    int samples = 8;
    float amount = 0;  // share of the way to the middle that each pixel is smeared over
    float radius = 0;  // where it begins; 0.5: at the edges
  };
  float power = 0;  // 0..1
  int divisor = 40;
  bool smooth = true;  // false: its pixels are seen
  Pass passes[2];
};

/// Stands beside a camera. Without one, its picture is only graded. How strong the bloom is, the environment
/// says. Blurs leave alone what a renderer's override "_BlurPower" keeps sharp: 1 does so wholly.
class ImageEffects : public Component {
 public:
  bool bloom = true;
  float edgeBlur = 0;  // 0..1: towards the vanishing point, at the left and right edges
  int edgeBlurSamples = 6;
  int edgeBlurDivisor = 4;    // of the picture's size, for what is blurred; the usual 4 costs least
  float edgeBlurFalloff = 1;  // above 1 it begins farther out
  Vec2 vanishingPoint{0.5f, 0.58f};
  RadialBlur radialBlur;
  float flash = 0;  // 0..1: the rim of the picture lights up, its middle stays clear
  Color flashColor{0.32f, 0.65f, 0.77f};

  REFLECTED(ImageEffects);
};

}  // namespace engine
