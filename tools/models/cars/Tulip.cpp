/*
 * Builds an open car whose tail carries a flower. Petals, lamps, driver and leaves are drawn at
 * every distance, since they make the outline. Windscreen and tuning parts are left out when far,
 * and the flower badge and side strips need near. Petals and leaves are flat outlines that are
 * scaled by tuning, some turned, and then stood up with Sign.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// There is no cabin or roof here. The tub spans z -.82 to .42, and the driver that Dress places at
// -.30 has to stay within it.
const CarShape shape = {
    .length = 3.80f,
    .width = 1.78f,
    .bonnet = {{{-1.90f, .80f},
                {-1.5f, .94f},
                {-1.0f, .98f},
                {.5f, .94f},
                {1.2f, .88f},
                {1.6f, .78f},
                {1.90f, .62f}}},
    .shoulder = {{{-1.90f, .76f}, {-1.3f, .94f}, {-.4f, .86f}, {.5f, .86f}, {1.3f, .88f}, {1.90f, .60f}}},
    .halfWidth =
        {{{-1.90f, .72f}, {-1.5f, .92f}, {-1.1f, 1}, {.2f, .92f}, {1.2f, .98f}, {1.5f, .90f}, {1.90f, .68f}}},
    .sill = {{{-1.90f, .40f}, {-1.3f, .26f}, {1.3f, .26f}, {1.90f, .34f}}},
    .tubs = {{-.82f, .42f, .46f}},
    .waist = .52f,
    .flare = .08f,
    .paintedSill = true,
    .tail = {{.78f, .72f, .58f, .44f, .32f},
             {.06f, .04f, .02f, .03f, .10f},
             {.56f, .66f, .72f, .70f, .56f},
             .18f},
    .nose = {{.61f, .57f, .48f, .38f, .28f},
             {.08f, .05f, .02f, .02f, .08f},
             {.52f, .60f, .66f, .66f, .56f},
             .18f},
    .paint = "TulipRose",
    .lamp = {.56f, .60f},
    .pipe = {.28f, .32f},
};

/// Opens in May, and is faster than any bee.
class TulipMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Petals(end);
    Patch(true, Disc({.55f, .59f}, .10f), 0xfff3dc, 0, .4f, .012f);
    Patch(true, Disc({.55f, .59f}, .074f), red, 1, 0, .024f);
    Patch(false, Disc({.48f, .50f}, .12f), 0xfff2d0, 1, 0, .02f);
    Driver({0, 1.14f, -.30f}, 0xffd23f, 0x2e9e3a);
    // Leaves stand out beside the rear wheels.
    static const std::vector<Vec2> leaf = {{-.20f, -.48f}, {.06f, -.30f}, {.20f, .02f},
                                           {.24f, .52f},   {-.06f, .22f}, {-.20f, -.10f}};
    // Leaves grow with tuning, from 1.05 to 1.17 and 1.29 times the outline.
    BothSides([&](float side) {
      Paint(0x35b04a, .08f, .3f);
      Sign({side * .98f, .86f, -1.25f}, .1f, Scaled(leaf, 1.05f + .12f * tuning), .025f, side);
    });
    if (far) return;

    Windscreen(.48f, .60f, .32f, .18f);
    if (tuning > 0) Splitter(0x2e9e3a);
    if (tuning > 1) Skirts(0x2e9e3a);
    if (!near) return;
    // Badge and its yellow centre share this point, with the centre .01 further forward so that it
    // isn't lost in the white petals.
    const Vec3 nose{0, .48f, NoseEnd() + .19f};
    Paint(0xffffff, .1f);
    Badge(nose, Scaled(Star(6, .62f), .19f));
    Paint(0xffc414, .3f);
    Badge(nose + Vec3{0, 0, .01f}, Scaled(Round(6), .08f));
    Paint(0x2e9e3a, 0, .3f);
    SidePatch(-.80f, {.28f, .44f}, .80f, {.28f, .36f});
  }

 private:
  // Places the petals in layers measured from the tail: the single one at end + .50 is the
  // rearmost, the outer pair stands at end + .72, and the tuned pair at end + .84 fills the gap
  // between them. Only the half of the outline with x from 0 up is written down, starting and
  // ending on the axis, and Mirrored supplies the rest.
  void Petals(float end) {
    static const std::vector<Vec2> petal =
        Mirrored({{0, -.5f}, {.26f, -.42f}, {.40f, -.08f}, {.34f, .26f}, {0, .62f}});
    const float size = 1 + .09f * tuning, z = end + .62f;
    BothSides([&](float side) {
      Paint(0xd61f50, .16f, .3f);
      Sign({side * .46f, 1.12f, z + .10f}, -.10f, Turned(Scaled(petal, size * 1.05f), -.42f), .025f, side);
    });
    // The extra pair is skipped when far, and turns from orange to gold at level two.
    if (tuning > 0 && !far)
      BothSides([&](float side) {
        Paint(tuning > 1 ? 0xffc93c : 0xff9a3c, .14f, .3f);
        Sign({side * .24f, 1.30f, z + .22f}, -.10f, Turned(Scaled(petal, size * 1.05f), -.16f), 0, side);
      });
    Paint(0xff4770, .22f, .3f);
    Sign({0, 1.06f, z - .12f}, -.16f, Scaled(petal, size * 1.02f), .025f);
  }

  // Rotates about the origin, anticlockwise for positive angles. The outline comes by value, so
  // the shared petal isn't touched.
  static std::vector<Vec2> Turned(std::vector<Vec2> outline, float angle) {
    // Both new coordinates are worked out before p is assigned, so the second still reads the old
    // x. The tip {0, .62} turned by -.42 becomes about {.25, .57}, leaning towards positive x.
    for (Vec2& p : outline)
      p = {p.x * std::cos(angle) - p.y * std::sin(angle), p.x * std::sin(angle) + p.y * std::cos(angle)};
    return outline;
  }
};

}  // namespace

CarModel Tulip() { return MakeModel<TulipMaker>("Tulip", shape); }

}  // namespace models
