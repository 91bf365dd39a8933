/*
 * Describes a low car and covers its tail with ice: flat icicles under a line of light and solid
 * shards standing on the deck. Dress() places the light, the lamps and a few shards at any
 * distance, then adds finer pieces as the detail allows. Shard() does the solid ice for both tail
 * and front wheels, and sets its own paint, so whatever comes after it must choose a colour anew.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.46f,
    .width = 2.04f,
    .bonnet = {{{-2.23f, .92f}, {-1.5f, .94f}, {-.4f, .88f}, {.9f, .76f}, {1.7f, .58f}, {2.23f, .40f}}},
    .shoulder = {{{-2.23f, .88f},
                  {-1.3f, 1.0f},
                  {-.4f, .80f},
                  {.4f, .78f},
                  {1.3f, .90f},
                  {1.9f, .64f},
                  {2.23f, .38f}}},
    .halfWidth =
        {{{-2.23f, .90f}, {-1.3f, 1}, {-.3f, .90f}, {.4f, .90f}, {1.3f, .99f}, {1.9f, .92f}, {2.23f, .66f}}},
    .sill = {{{-2.23f, .46f}, {-1.7f, .40f}, {-.8f, .18f}, {1.7f, .17f}, {2.23f, .20f}}},
    .cabin = {-1.66f, -.40f, .12f, 1.25f},
    .roof = 1.20f,
    .roofHalfWidth = .42f,
    .glassHalfWidth = .56f,
    .pillar = .80f,
    .waist = .46f,
    .flare = .05f,
    .rearWheels = 1.06f,
    .blackTail = true,
    .tail = {{.90f, .86f, .66f, .50f, .30f},
             {-.02f, 0, .12f, .04f, .22f},
             {.78f, .90f, .93f, .94f, .62f},
             .06f},
    .nose = {{.39f, .36f, .30f, .24f, .17f},
             {.10f, .08f, .05f, .02f, .04f},
             {.46f, .60f, .72f, .78f, .82f},
             .20f},
    .paint = "GlacierBlue",
    .roofPaint = 0xf6fbff,
    .lamp = {.80f, .78f},
    .pipe = {.16f, .58f},
};

/// It broke off a glacier, and hasn't stopped since.
class GlacierMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    // Icicles hang from a line of light.
    Patch(true, Rectangle(0, .81f, .88f, .85f), 0xc8f4ff, 1, 0, .02f);
    Patch(true, {{.58f, .79f}, {.89f, .80f}, {.84f, .66f}}, red, 1, 0, .02f);
    if (!far)
      for (int i = 0; i < 4; i++) {
        // Icicles sit at .06, .19, .32 and .45 and are .10 wide. The first begins at .01, so it
        // stays clear of its mirror image.
        const float x = .06f + .13f * i;
        Patch(true, {{x - .05f, .81f}, {x + .05f, .81f}, {x, i % 2 ? .66f : .57f}}, 0x9fe8ff, .8f, 0, .024f);
      }
    // Ice along the tail, high at the sides so that one sees the road.
    const int count = far ? 2 : 3 + tuning / 2;
    BothSides([&](float side) {
      for (int i = 0; i < count; i++) {
        // `out` falls from 1 at the side towards the middle but never reaches 0. With three shards
        // and no tuning it is 1, .67 and .33, and the tips stand at 1.66, 1.37 and 1.20. Without
        // the float the division would give 0 each time.
        const float out = 1 - float(i) / count, x = .16f + .70f * out;
        const float height = .20f + (.52f + .08f * tuning) * out * out;
        Shard({side * x, .80f, end + .34f + .06f * i}, {side * (x + .28f * out), .94f + height, end + .02f},
              .09f + .09f * out);
      }
    });
    if (far) return;

    Pipes(.16f, .58f, .07f, end - .01f);
    // Wing height and legs both grow by .12 a step, so their difference stays 1.02.
    if (tuning > 0)
      Splitter(0xdff6ff), Wing(1.24f + .12f * tuning, end + .10f, .80f, .26f, .22f + .12f * tuning, 0xc8f4ff);
    if (tuning > 1) Skirts(0xdff6ff);
    if (!near) return;
    BothSides([&](float side) {  // and over the front wheels
      Shard({side * .84f, .82f, 1.28f}, {side * 1.0f, 1.02f, .78f}, .09f);
    });
    Paint(0x0b1420);
    // A dark wedge with a level lower edge: .34 high at its rear, .18 at its front.
    SidePatch(-.92f, {.42f, .76f}, -.30f, {.42f, .60f});
    Mirrors(.70f);
    Paint(0xf6fbff, 0, .4f);
    Stripes(1.30f, 2.10f);
  }

 private:
  void Shard(Vec3 foot, Vec3 tip, float radius) {
    // The widest part is 38% of the way up. Four faces rise from it to the tip and four go down to
    // the foot; from afar the lower four are left out.
    const Vec3 belly = foot + (tip - foot) * .38f;
    const Vec3 ring[4] = {{radius, 0, 0}, {0, 0, radius * 1.5f}, {-radius, 0, 0}, {0, 0, -radius * 1.5f}};
    for (int i = 0; i < 4; i++) {
      const Vec3 a = belly + ring[i], b = belly + ring[(i + 1) % 4];
      Paint(i % 2 ? 0xf4fdff : 0x7fdcff, .34f, .6f);
      mesh.Triangle(a, b, tip, belly);
      if (far) continue;
      Paint(i % 2 ? 0x8fe2ff : 0x35a6e6, .2f, .6f);
      mesh.Triangle(a, b, foot, belly);
    }
  }
};

}  // namespace

CarModel Glacier() { return MakeModel<GlacierMaker>("Glacier", shape); }

}  // namespace models
