/*
 * Bends a linear share of time into the way done. Formulas exist for the In curves alone: Out runs
 * one backwards from the end, and InOut joins a half-size In to a half-size Out.
 */
#include "engine/animation/Ease.h"

#include <cmath>
#include <numbers>

#include "engine/core/Maths.h"

namespace engine {

namespace {

/// All are made of their beginnings: an end is the beginning backwards.
float In(Ease family, float t) {
  switch (family) {
    case Ease::InSine:
      return 1 - std::cos(t * pi / 2);
    case Ease::InQuad:
      return t * t;
    case Ease::InCubic:
      return t * t * t;
    case Ease::InQuart:
      return t * t * t * t;
    case Ease::InQuint:
      return t * t * t * t * t;
    case Ease::InExpo:
      // The power alone would give about 0.001 at the start, so 0 is set apart.
      return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case Ease::InCirc:
      return 1 - std::sqrt(std::max(0.f, 1 - t * t));
    case Ease::InBack:
      return t * t * (2.70158f * t - 1.70158f);
    case Ease::InElastic:
      if (t <= 0 || t >= 1) return t;
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    case Ease::InBounce: {
      float u = 1 - t;
      constexpr float n = 7.5625f, d = 2.75f;
      if (u < 1 / d) return 1 - n * u * u;
      float middle = u < 2 / d ? 1.5f : u < 2.5f / d ? 2.25f : 2.625f;
      float low = u < 2 / d ? 0.75f : u < 2.5f / d ? 0.9375f : 0.984375f;
      u -= middle / d;
      return 1 - (n * u * u + low);
    }
    default:
      return t;
  }
}

}  // namespace

float Eased(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  // Relies on the enum's order of In, Out, InOut in each family. InOutQuad has place 5: 5 / 3 * 3
  // is 3, which is InQuad, and the remainder 2 picks the joined form.
  int place = int(ease) - int(Ease::InSine);
  auto family = Ease(int(Ease::InSine) + place / 3 * 3);
  switch (place % 3) {
    case 0:
      return In(family, t);
    case 1:
      return 1 - In(family, 1 - t);
    default:
      return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
  }
}

}  // namespace engine
