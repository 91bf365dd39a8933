/*
 * Builds a long car with tall tail fins and a mug of hot chocolate on its back. Fins and mug make
 * the outline, so Dress draws them at every distance and lets each simplify itself when far.
 * Bumpers, plate and tuning parts come in closer, and badge, side strips and stripes only when
 * near. The helpers Fin, Mug and Bumper each set their own paint and leave it changed.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 5.0f,
    .width = 2.0f,
    .bonnet = {{{-2.5f, .86f}, {-1.6f, .95f}, {.7f, 1.0f}, {1.6f, .98f}, {2.5f, .88f}}},
    .shoulder = {{{-2.5f, .86f}, {-1.4f, .98f}, {.6f, .96f}, {1.6f, .94f}, {2.5f, .84f}}},
    .halfWidth = {{{-2.5f, .90f}, {-1.4f, 1}, {0, .98f}, {1.3f, .99f}, {2.5f, .88f}}},
    .sill = {{{-2.5f, .42f}, {-1.7f, .36f}, {-.9f, .24f}, {1.8f, .24f}, {2.5f, .32f}}},
    .cabin = {-1.50f, -.86f, .04f, .62f},
    .roof = 1.42f,
    .roofHalfWidth = .58f,
    .glassHalfWidth = .72f,
    .pillar = .50f,
    .waist = .62f,
    .flare = .03f,
    .paintedSill = true,
    .tail = {{.85f, .82f, .68f, .52f, .36f},
             {.05f, 0, .04f, -.02f, .10f},
             {.74f, .84f, .88f, .88f, .70f},
             .05f},
    .nose = {{.87f, .83f, .68f, .48f, .32f},
             {.04f, .02f, 0, -.02f, .05f},
             {.72f, .82f, .86f, .87f, .80f},
             .06f},
    .paint = "TruffleBrown",
    .roofPaint = 0xfff0d6,
    .lamp = {.86f, .80f},
    .pipe = {.50f, .40f},
};

/// Long, sweet, and best on a cold evening.
class TruffleMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd(), front = NoseEnd();
    BothSides([&](float side) { Fin(side, end); });
    Mug({0, .88f, end + .42f});
    Patch(false, Disc({.62f, .70f}, .11f), 0xfff2d0, 1, 0, .02f);
    Patch(true, Rectangle(0, .58f, .70f, .76f), cream, 0, .3f, .012f);
    if (far) return;

    Bumper(end - .07f), Bumper(front + .07f);
    Plate(.67f);
    if (tuning > 0) Skirts(chrome);
    if (tuning > 1) Scoop(1.55f, .30f, .09f, .8f);
    if (!near) return;
    Patch(false, Rectangle(0, .60f, .44f, .76f), cream, 0, .3f, .012f);
    // Lies inside the cream panel on the nose, and its .02 against the panel's .012 puts it on
    // top.
    Patch(false, Rectangle(0, .655f, .40f, .70f), 0xe8242f, .1f, .3f, .02f);
    Paint(cream, 0, .4f);
    // Stripes are for untuned cars only. The paint above is set outside the condition because the
    // side strip needs it as well.
    if (tuning == 0) Stripes(.70f, 2.40f);
    // The upper edge stays at .74 while the lower climbs from .62 to .72, so the strip tapers from
    // .12 at the back to .02 at the front.
    SidePatch(-.80f, {.62f, .74f}, .80f, {.72f, .74f});
  }

 private:
  // cream has the same value as .roofPaint in the shape, and the two must be changed together for
  // the trim to match the roof.
  static constexpr uint32_t chrome = 0xdde2ec, cream = 0xfff0d6;

  /// Hot chocolate for who comes second.
  void Mug(Vec3 foot) {
    // Radius grows from .34 to .38 at level two. The band, the cream and the handle are placed
    // from it and grow along, while heights stay fixed.
    const int sides = far ? 4 : 8;
    const float radius = .34f + .02f * tuning;
    Paint(0xe8242f, .12f, .5f);
    mesh.Lathe(foot, sides, {{radius, 0}, {radius, .46f}}, pi / 2);
    if (far) return;
    Paint(0xffffff, .2f);
    // The angles run from -pi to 0, which is the half facing the tail. Four steps of 45 degrees
    // match the facets of the eight-sided wall, and .012 more radius keeps the band just outside
    // it.
    for (int i = 0; i < 4; i++) {  // its band, as far as one sees it
      auto at = [&](int k, float y) {
        const float angle = -pi + pi * float(k) / 4;
        return foot + Vec3{std::cos(angle) * (radius + .012f), y, std::sin(angle) * (radius + .012f)};
      };
      mesh.Quad(at(i, .15f), at(i + 1, .15f), at(i + 1, .29f), at(i, .29f), foot);
    }
    Paint(0x5a2f1c);
    // The chocolate is a flat disc at .43, a little below the rim at .46, so the wall still shows
    // above it.
    mesh.Lathe(foot, sides, {{radius, .43f}, {0, .43f}}, pi / 2);
    // Marshmallows are swapped for cream as soon as the car is tuned, whereas the sugar stick at
    // level two is added to the cream. It leans out to 1.02, above the cream's peak at .86.
    if (tuning == 0) {  // marshmallows
      Paint(0xffffff, .2f);
      mesh.Box(foot + Vec3{-.12f, .48f, -.08f}, {.11f, .08f, .10f}, MeshBuilder::NoBottom, .9f);
      mesh.Box(foot + Vec3{.13f, .50f, .02f}, {.10f, .08f, .10f}, MeshBuilder::NoBottom, .9f);
    }
    if (tuning > 0) {  // cream, and then a stick of sugar
      Paint(0xfff6e8, .2f);
      mesh.Lathe(foot, 6, {{radius * .92f, .46f}, {radius * .55f, .68f}, {0, .86f}});
    }
    if (tuning > 1) {
      Paint(0xff2f4a, .3f);
      mesh.Beam(foot + Vec3{-.16f, .46f, 0}, foot + Vec3{-.34f, 1.02f, 0}, .04f, .04f);
    }
    Paint(0xe8242f, .12f, .5f);  // its handle
    // Four points from rim to base, joined by three beams. The first and last lie at radius, so
    // the handle stays attached when the mug widens.
    const Vec3 top = foot + Vec3{radius, .36f, 0}, out = foot + Vec3{radius + .18f, .30f, 0};
    const Vec3 low = foot + Vec3{radius + .14f, .12f, 0}, end = foot + Vec3{radius, .08f, 0};
    mesh.Beam(top, out, .035f, .035f), mesh.Beam(out, low, .035f, .035f), mesh.Beam(low, end, .035f, .035f);
  }

  /// As tall as the cabin, with two lamps like rockets.
  void Fin(float side, float end) {
    // 1.50 untuned and 1.66 at level two, always above the roof's 1.42. in carries the sign of
    // side already and mustn't be multiplied by it again.
    const float top = 1.50f + .08f * tuning, in = side * .64f;
    const Vec3 tip{side * 1.08f, top, end - .14f}, root{side * .84f, .94f, -.90f},
        low{side * .93f, .60f, end - .02f};
    PaintBody();
    // Outer panel, inner panel and the cream rear face share the tip, so they close into one
    // blade. The reference point is near the middle of the car for the outer panel but far
    // outboard for the inner one, as they face opposite ways.
    mesh.Quad(tip, root, {side * .97f, .90f, -1.40f}, low, {0, .8f, -1.6f});
    mesh.Triangle(tip, root, {in, .86f, end + .05f}, {side * 5, .8f, -1.6f});
    Paint(cream, 0, .4f);
    mesh.Quad(tip, {in, .86f, end + .03f}, {in, .60f, end - .02f}, low, {0, .8f, 0});
    for (float y : {1.08f, .82f}) {
      // The lamps follow the fin's outward lean: x is .88 for the upper one at 1.08 and .82 for
      // the lower.
      const Vec3 lamp{side * (.64f + .22f * y), y, end - .07f};
      Paint(red, 1);
      // When far a flat quad stands in for the cone, and the continue skips the loop that would
      // build it.
      if (far) {
        mesh.Quad(lamp + Vec3{-.06f, -.07f, 0}, lamp + Vec3{.06f, -.07f, 0}, lamp + Vec3{.06f, .07f, 0},
                  lamp + Vec3{-.06f, .07f, 0}, {0, y, 0});
        continue;
      }
      const int sides = near ? 6 : 4;
      // A cone with its ring on the fin and its point .20 further back. At the last i, ring(i + 1)
      // is a full turn and lands on the first point again, which closes it.
      for (int i = 0; i < sides; i++) {
        auto ring = [&](int k) {
          return lamp + Vec3{std::cos(2 * pi * k / sides) * .085f, std::sin(2 * pi * k / sides) * .085f, 0};
        };
        Paint(red, 1);
        mesh.Triangle(ring(i), ring(i + 1), lamp - Vec3{0, 0, .20f}, lamp);
      }
    }
  }

  void Bumper(float z) {
    Paint(chrome, 0, .5f);
    mesh.Box({0, .46f, z}, {.92f, .06f, .06f}, MeshBuilder::NoBottom);
  }
};

}  // namespace

CarModel Truffle() { return MakeModel<TruffleMaker>("Truffle", shape); }

}  // namespace models
