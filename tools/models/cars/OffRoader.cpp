/*
 * Builds a tall off-road car with a spare wheel on its back and a rack on its roof. Lamps, grille
 * and mirrors come first in Dress and are kept in the far model. The rest is made from boxes,
 * beams and rings of quads, placed from the tail, the nose or the roof height, so most of it moves
 * along when the shape changes. Tuning trades load for equipment: the luggage goes when the bars
 * before the lamps come.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.30f,
    .width = 1.98f,
    .bonnet = {{{-2.15f, 1.14f}, {0, 1.14f}, {.7f, 1.13f}, {1.5f, 1.08f}, {2.15f, 1.00f}}},
    .shoulder = {{{-2.15f, 1.12f}, {-1.2f, 1.14f}, {.7f, 1.12f}, {1.5f, 1.07f}, {2.15f, .98f}}},
    .halfWidth = {{{-2.15f, .95f}, {-1.25f, 1}, {0, .965f}, {1.33f, 1}, {2.15f, .92f}}},
    .sill = {{{-2.15f, .58f}, {-1.72f, .56f}, {-.7f, .37f}, {1.8f, .36f}, {2.15f, .44f}}},
    .cabin = {-2.08f, -1.86f, .12f, .62f},
    .roof = 1.74f,
    .roofHalfWidth = .68f,
    .glassHalfWidth = .76f,
    .pillar = .42f,
    .waist = .60f,
    .flare = .07f,
    .rearWheels = 1.2f,
    .frontWheels = 1.2f,
    .tail = {{1.13f, 1.10f, .92f, .66f, .48f}, {0, 0, 0, -.07f, .04f}, {.80f, .90f, .94f, .95f, .66f}, .02f},
    .nose = {{.99f, .96f, .80f, .62f, .42f},
             {.03f, .03f, 0, -.03f, .05f},
             {.82f, .88f, .91f, .92f, .86f},
             .05f},
    .paint = "BrambleGreen",
    .roofPaint = 0xf4f1e6,
    .lamp = {.84f, 1.0f},
    .pipe = {.50f, .45f},
};

/// Where the road ends it goes on.
class OffRoaderMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    // The dark housing is lifted .012 and the two lamps on it .022, so they stay in front of it.
    Patch(true, {{.76f, 1.08f}, {.89f, 1.075f}, {.92f, .82f}, {.79f, .82f}}, 0x14060a, 0, .39f, .012f);
    Patch(true, {{.785f, 1.055f}, {.875f, 1.05f}, {.885f, .97f}, {.79f, .97f}}, red, 1, 0, .022f);
    Patch(true, {{.795f, .94f}, {.89f, .94f}, {.90f, .85f}, {.80f, .85f}}, 0xffa326, .78f, 0, .022f);
    Mirrors(.42f);
    Patch(false, {{.58f, .93f}, {.84f, .93f}, {.86f, .76f}, {.60f, .76f}}, 0xfff2d0, 1);
    Patch(false, {{0, .92f}, {.50f, .92f}, {.52f, .72f}, {0, .72f}}, 0x0c0d11, 0, .16f);
    if (far) return;
    // The plate sits on one side only, and the last argument keeps it from being doubled. Ending
    // at -.42, it clears the spare wheel, which reaches .34 from the middle.
    Patch(true, {{-.80f, .62f}, {-.42f, .62f}, {-.42f, .72f}, {-.80f, .72f}}, 0xf2f2ea, .16f, 0, .018f,
          false);

    int count = near ? 12 : 8;  // the spare wheel
    // The last point of a face lies behind it. The tread looks outwards and takes `hub`; the side
    // wall and the cap look backwards and take `deep`, .3 further into the car.
    Vec3 hub{0, 1.02f, end - .10f}, deep = hub + Vec3{0, 0, .3f};
    auto polar = [&](float radius, int k, float z) {
      float a = 2 * pi * k / count;
      return hub + Vec3{radius * std::cos(a), radius * std::sin(a), z};
    };
    for (int i = 0; i < count; i++) {
      Paint(0x1b1c21);
      mesh.Quad(polar(.34f, i, .1f), polar(.34f, i + 1, .1f), polar(.34f, i + 1, -.10f),
                polar(.34f, i, -.10f), hub);
      mesh.Quad(polar(.34f, i, -.10f), polar(.34f, i + 1, -.10f), polar(.24f, i + 1, -.13f),
                polar(.24f, i, -.13f), deep);
      // Two shades by turns round the cap. `count` has to stay even, as 12 and 8 are, or two
      // pieces of the same shade would meet where the ring closes.
      Paint(i % 2 ? 0xf4f1e6 : 0xe2ddce, 0, .24f);
      mesh.Triangle(polar(.24f, i, -.13f), polar(.24f, i + 1, -.13f), hub + Vec3{0, 0, -.11f}, deep);
    }
    if (near) {  // with the maker's V
      PaintBody(.39f);
      // The two strokes meet at x 0. They lie at -.135, just behind the cap, whose rim is at -.13
      // and whose middle is at -.11.
      for (float side : {-1.f, 1.f})
        mesh.Quad(hub + Vec3{0, -.13f, -.135f}, hub + Vec3{0, -.03f, -.135f},
                  hub + Vec3{side * .10f, .12f, -.135f}, hub + Vec3{side * .17f, .12f, -.135f}, deep);
    }
    float roof = car.roof;
    Paint(0x17181d);  // a loaded rack
    for (float side : {-1.f, 1.f}) mesh.Box({side * .60f, roof + .05f, -.85f}, {.02f, .03f, .90f});
    for (float z : {-1.65f, -.85f, -.05f}) mesh.Box({0, roof + .06f, z}, {.60f, .018f, .03f});
    // Both pieces of luggage start at roof + .07, .15 - .08 and .13 - .06, and so rest on the
    // cross bars, whose tops are at roof + .078. A change of height needs a new centre too.
    if (tuning < 2) {
      Paint(0xd98a3a);
      mesh.Box({-.20f, roof + .15f, -1.10f}, {.30f, .08f, .34f}, MeshBuilder::NoBottom);
      Paint(0x3a7d5c);
      mesh.Box({.30f, roof + .13f, -.62f}, {.16f, .06f, .24f}, MeshBuilder::NoBottom);
    }
    if (tuning > 0) {  // it breathes above the water, too
      Paint(0x17181d);
      // The snorkel stands on one side only, from the bonnet to just above the roof.
      Vec3 foot{.88f, 1.12f, .72f}, top{.76f, roof + .06f, .22f};
      mesh.Beam(foot, top, .04f, .05f);
      Scoop(1.45f, .30f, .09f, .6f);
    }
    if (tuning == 2) {  // bars before the lamps
      Paint(0xd8dde6, 0, .5f);
      float front = NoseEnd() + .09f;
      Bars({.42f, .46f, front}, {.42f, 1.02f, front - .02f}, .03f);
      mesh.Beam({-.80f, .98f, front - .02f}, {.80f, .98f, front - .02f}, .03f, .03f);
    }
    // The lamps have no check for `near`, so they are seen at middle distance too. Each glass is
    // .005 ahead of its housing, whose front is at .10 + .05 = .15, and leaves a rim of .02 round
    // it.
    for (float x : {-.42f, -.14f, .14f, .42f}) {
      Paint(0x17181d);
      mesh.Box({x, roof + .13f, .10f}, {.10f, .08f, .05f});
      Paint(0xfff0c4, .9f);
      mesh.Quad({x - .08f, roof + .07f, .155f}, {x + .08f, roof + .07f, .155f},
                {x + .08f, roof + .19f, .155f}, {x - .08f, roof + .19f, .155f}, {x, roof, 0});
    }
    Paint(0x15161b);
    mesh.Box({0, .52f, car.length / 2 + .02f}, {.80f, .07f, .06f});
  }
};

}  // namespace

CarModel OffRoader() { return MakeModel<OffRoaderMaker>("OffRoader", shape); }

}  // namespace models
