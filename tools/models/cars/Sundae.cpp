/*
 * Builds a car with two ice-cream scoops on its roof and a waffle for a tail. The scoops are drawn
 * at every distance, with fewer sides and rings when far. Cream, cherry and wafers come in closer
 * up, and sauce and the waffle's lines only when near. Tuning lifts and enlarges the topping, and
 * heights on the roof are derived from car.roof so that the pile stays seated.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 3.84f,
    .width = 1.82f,
    .bonnet = {{{-1.92f, .94f}, {-1.2f, 1.02f}, {.6f, 1.0f}, {1.2f, .94f}, {1.6f, .84f}, {1.92f, .68f}}},
    .shoulder = {{{-1.92f, .92f}, {-1.2f, 1.0f}, {.6f, .96f}, {1.3f, .90f}, {1.92f, .64f}}},
    .halfWidth = {{{-1.92f, .86f}, {-1.4f, .98f}, {-.8f, 1}, {.6f, 1}, {1.3f, .96f}, {1.92f, .74f}}},
    .sill = {{{-1.92f, .40f}, {-1.4f, .30f}, {1.4f, .28f}, {1.92f, .34f}}},
    .cabin = {-1.78f, -1.40f, .16f, .84f},
    .roof = 1.46f,
    .roofHalfWidth = .60f,
    .glassHalfWidth = .72f,
    .pillar = .50f,
    .waist = .52f,
    .flare = .06f,
    .paintedSill = true,
    .tail = {{.93f, .90f, .72f, .50f, .32f}, {.02f, 0, 0, .02f, .10f}, {.68f, .78f, .82f, .80f, .60f}, .10f},
    .nose = {{.67f, .62f, .50f, .40f, .30f},
             {.08f, .05f, .02f, .02f, .08f},
             {.56f, .64f, .70f, .70f, .60f},
             .16f},
    .paint = "SundaeMint",
    .roofPaint = 0xfff3dc,
    .lamp = {.70f, .78f},
    .pipe = {.34f, .34f},
};

/// Two scoops, and it never melts: it's too fast for that.
class SundaeMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float roof = car.roof;
    const int sides = near ? 8 : far ? 5 : 6;
    // A dome in rings, or a plain cone when far. The lowest ring is a lip, wider than the scoop
    // and .12 below its centre: with the centre at 1.50 it sits at 1.38, sunk into the roof at
    // 1.46, so no gap shows. The colour runs from low to high over the scoop's own height.
    auto scoop = [&](Vec3 at, float radius, uint32_t low, uint32_t high) {
      PaintUpwards(low, high, at.y - radius * .3f, at.y + radius);
      if (far) return mesh.Lathe(at, sides, {{radius, 0}, {0, radius}});
      mesh.Lathe(at, sides,
                 {{radius * 1.08f, -.12f},
                  {radius * .98f, radius * .34f},
                  {radius * .62f, radius * .78f},
                  {0, radius}});
    };
    // Untuned this is 1.76, and 1.92 at level two.
    const float top = roof + .30f + .08f * tuning;  // the cream, and what lies on it
    scoop({-.33f, roof + .04f, -.92f}, .38f, 0xf0568e, 0xffa6c8);
    scoop({.33f, roof + .04f, -.92f}, .38f, 0x5a2f1c, 0xa8683e);
    if (!far) {
      const float cream = .22f + .07f * tuning;
      PaintUpwards(0xf2e6d8, 0xffffff, top - .1f, top + cream);
      mesh.Lathe({0, top, -.80f}, 6, {{cream, 0}, {cream * .7f, cream * .7f}, {0, cream}});
      Paint(0xe8142c, .25f, .6f);
      // Two cones base to base make the cherry. Its centre is .04 above the cream's peak and it
      // reaches .11 down, so it is stuck .07 deep in the cream at each tuning level.
      mesh.Lathe({0, top + cream + .04f, -.80f}, 5, {{0, -.11f}, {.11f, 0}, {0, .11f}});
    }
    // The tail is a waffle.
    Patch(true, {{0, .90f}, {.66f, .90f}, {.72f, .44f}, {0, .40f}}, 0xe8a24a, 0, .1f, .010f);
    // The last number grows from waffle (.010) to rim (.016) to light (.026), which keeps the
    // stacked patches apart in that order.
    Patch(true, Disc({.64f, .76f}, .115f), 0xfff3dc, 0, .4f, .016f);
    Patch(true, Disc({.64f, .76f}, .085f), red, 1, 0, .026f);
    Patch(false, Disc({.50f, .52f}, .12f), 0xfff2d0, 1, 0, .02f);
    if (far) return;
    // The tips spread and rise with tuning: x .80 and y 2.00 at level one, .90 and 2.14 at level
    // two.
    if (tuning > 0) {  // two wafers
      Paint(0xd98a3a, .05f);
      BothSides([&](float side) {
        mesh.Beam({side * .50f, roof, -1.30f},
                  {side * (.70f + .10f * tuning), roof + .40f + .14f * tuning, -1.62f}, .055f, .055f);
      });
    }
    if (!near) return;
    Patch(false, Rectangle(0, .40f, .34f, .58f), 0xe8a24a, 0, .1f);
    Paint(0xff5f9a, .05f, .5f);  // sauce runs down the bonnet
    // Strips are .24 wide at the top and .24 apart, so they begin as one sheet, then narrow to
    // half as they run. Odd ones stop at 1.22 and even ones at 1.46 for an uneven edge. Deck gives
    // the body's height there, and the .008 lifts the sauce off it.
    for (int i = 0; i < 5; i++) {
      const float x = -.48f + .24f * i, from = .88f, to = i % 2 ? 1.22f : 1.46f;
      auto at = [&](float aside, float z) { return Vec3{x + aside, Deck(z) + .008f, z}; };
      mesh.Quad(at(-.12f, from), at(.12f, from), at(.06f, to), at(-.06f, to), {x, 0, 1});
    }
    // These give x on both sides of the middle themselves, and pass false at the end, where the
    // waffle above gives only its half from x 0 outwards.
    for (float x : {-.36f, -.12f, .12f, .36f})
      Patch(true, {{x - .015f, .42f}, {x + .015f, .42f}, {x + .015f, .88f}, {x - .015f, .88f}}, 0xb56a24, 0,
            0, .015f, false);
    Patch(true, Rectangle(0, .65f, .50f, .675f), 0xb56a24, 0, 0, .015f);
  }
};

}  // namespace

CarModel Sundae() { return MakeModel<SundaeMaker>("Sundae", shape); }

}  // namespace models
