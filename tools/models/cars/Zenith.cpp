/*
 * Builds the model of one car: a table of measures gives the body, and a maker class dresses it
 * with patches, signs and add-ons. Zenith() hands both to MakeModel. Dress begins with what stays
 * on the car when it is seen from far, then leaves early twice, so that the small parts are made
 * only for near views. The maker's own state, tuning, far and near, decides what is added and how
 * large the sun behind the cabin grows.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The four curves, bonnet, shoulder, halfWidth and sill, run in ascending order from -2.36 to
// 2.36, half of the length of 4.72 to either side. Whoever changes the length has to move their
// first and last points with it.
const CarShape shape = {
    .length = 4.72f,
    .width = 2.02f,
    .bonnet = {{{-2.36f, .80f}, {-1.5f, .86f}, {-.6f, .84f}, {.9f, .72f}, {1.7f, .58f}, {2.36f, .38f}}},
    .shoulder = {{{-2.36f, .78f},
                  {-1.3f, .96f},
                  {-.5f, .74f},
                  {.3f, .72f},
                  {1.3f, .92f},
                  {1.8f, .70f},
                  {2.36f, .36f}}},
    .halfWidth =
        {{{-2.36f, .84f}, {-1.3f, 1}, {-.5f, .88f}, {.4f, .88f}, {1.3f, 1}, {1.8f, .92f}, {2.36f, .60f}}},
    .sill = {{{-2.36f, .42f}, {-1.7f, .36f}, {-.8f, .17f}, {1.7f, .16f}, {2.36f, .20f}}},
    .cabin = {-1.30f, -.34f, .04f, .96f},
    .roof = 1.16f,
    .roofHalfWidth = .36f,
    .glassHalfWidth = .50f,
    .pillar = .46f,
    .waist = .46f,
    .flare = .06f,
    .tail = {{.78f, .74f, .60f, .46f, .28f},
             {.02f, 0, .04f, .04f, .20f},
             {.76f, .86f, .90f, .92f, .60f},
             .10f},
    .nose = {{.37f, .34f, .29f, .23f, .17f},
             {.10f, .08f, .05f, .02f, .04f},
             {.42f, .56f, .68f, .74f, .78f},
             .26f},
    .paint = "ZenithBlue",
    .roofPaint = 0xffc414,
    .lamp = {.72f, .66f},
    .pipe = {.30f, .40f},
};

/// The sun follows it, not the other way round.
class ZenithMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Sun({0, .90f, end + .12f});
    Patch(true, Rectangle(.46f, .62f, .88f, .70f), red, 1, 0, .02f);
    Patch(false, {{.36f, .335f}, {.66f, .33f}, {.70f, .30f}, {.36f, .30f}}, 0xfff2d0, 1, 0, .02f);
    if (far) return;

    Plate(.46f);
    Pipes(.30f, .38f, .075f, end - .02f);
    if (tuning > 0) Splitter(0xffc414);
    if (tuning > 1) Skirts(0xffc414);
    if (!near) return;
    Paint(0xffc414, .1f, .5f);
    Stripes(1.05f, 2.15f);
    SidePatch(-.86f, {.30f, .40f}, .86f, {.34f, .40f});
    Mirrors(.56f);
  }

 private:
  /// Rises behind the cabin: its rays are the wing.
  void Sun(Vec3 middle) {
    const int rays = 7;
    const float reach = .80f + .07f * tuning, inner = .50f;
    std::vector<Vec2> crown = {{-inner, -.06f}, {inner, -.06f}};
    // Each turn adds a valley at the inner radius and a tip in the middle of its step of pi / 7.
    // Odd rays reach 86 %: untuned that is about .69 instead of .80, so the upright one, i = 3, is
    // a short one.
    for (int i = 0; i < rays; i++) {
      const float step = pi / rays;
      auto at = [&](float angle, float radius) { return Vec2(std::cos(angle), std::sin(angle)) * radius; };
      crown.push_back(at(step * (i + .08f), inner));
      crown.push_back(at(step * (i + .5f), i % 2 ? reach * .86f : reach));
    }
    crown.push_back({-inner, 0});
    if (tuning > 0 && !far) {  // a second crown glows behind it
      Paint(tuning > 1 ? 0xff3a1c : 0xff7a1c, .6f);
      Sign(middle + Vec3{0, 0, .05f}, .10f, Scaled(crown, -1.16f - .06f * tuning, 1.16f + .06f * tuning), 0);
    }
    Paint(0xffa51c, .55f);
    Sign(middle, .10f, crown, .03f);
    std::vector<Vec2> half = {{-.44f, -.06f}, {.44f, -.06f}};
    for (int i = 0; i <= 6; i++) half.push_back(Vec2(std::cos(pi * i / 6), std::sin(pi * i / 6)) * .44f);
    Paint(0xffe25a, .85f);
    Sign(middle - Vec3{0, 0, .02f}, .10f, half, 0);
  }
};

}  // namespace

CarModel Zenith() { return MakeModel<ZenithMaker>("Zenith", shape); }

}  // namespace models
