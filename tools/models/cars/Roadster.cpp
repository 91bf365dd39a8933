/*
 * Builds an open two-seater, whose shape has a tub where a closed car has cabin and roof. Dress
 * therefore adds windscreen and driver itself, before the far check, so that the outline holds at
 * a distance. Fairings, plate and pipes follow for the middle distance, and steering wheel, scarf
 * and stripes only when near.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.06f,
    .width = 1.80f,
    .bonnet = {{{-2.03f, .70f},
                {-1.6f, .80f},
                {-1.0f, .86f},
                {.3f, .86f},
                {1.1f, .82f},
                {1.7f, .70f},
                {2.03f, .54f}}},
    .shoulder = {{{-2.03f, .68f},
                  {-1.3f, .84f},
                  {-.5f, .74f},
                  {.1f, .76f},
                  {1.3f, .80f},
                  {1.7f, .70f},
                  {2.03f, .52f}}},
    .halfWidth =
        {{{-2.03f, .66f}, {-1.6f, .90f}, {-1.2f, 1}, {-.2f, .94f}, {1.2f, 1}, {1.7f, .88f}, {2.03f, .62f}}},
    .sill = {{{-2.03f, .38f}, {-1.5f, .24f}, {1.5f, .22f}, {2.03f, .28f}}},
    .tubs = {{-.86f, .30f, .42f}},
    .waist = .52f,
    .flare = .06f,
    .paintedSill = true,
    .tail = {{.68f, .64f, .54f, .42f, .30f},
             {.05f, .03f, .0f, .02f, .08f},
             {.52f, .60f, .66f, .66f, .52f},
             .18f},
    .nose = {{.53f, .49f, .42f, .34f, .24f},
             {.08f, .06f, .03f, .02f, .06f},
             {.46f, .54f, .60f, .60f, .50f},
             .20f},
    .paint = "VesperViolet",
    .lamp = {.52f, .56f},
    .pipe = {.34f, .30f},
};

/// An open two-seater for summer evenings.
class RoadsterMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    // The centres lie .14 apart and the rims are .124 across, which leaves a gap of .016 between
    // the two lamps.
    for (float x : {.42f, .56f}) {  // two round lamps a side
      Patch(true, Disc({x, .555f}, .062f), 0xe6e9f2, 0, .4f, .012f);
      Patch(true, Disc({x, .555f}, .046f), red, 1, 0, .022f);
    }
    Patch(false, Disc({.44f, .43f}, .09f), 0xfff2d0, 1, 0, .02f);
    Windscreen(.36f, .66f, .34f, .20f);
    Driver({-.34f, 1.08f, -.42f}, 0xf6f2e6, 0x2a2d36);
    if (far) return;

    // Each fairing is a hump of three quads between a front arch and a back edge. The back halves
    // the arch's width and flattens it to .78, so the hump runs out on the deck: for the middle at
    // .34, the first corner goes from x .13, y .80 to x .235, y .78.
    for (float middle : {-.34f, .34f}) {  // a fairing behind each head
      const Vec2 arch[4] = {{-.21f, .80f}, {-.12f, 1.0f}, {.12f, 1.0f}, {.21f, .80f}};
      auto front = [&](int i) { return Vec3{middle + arch[i].x, arch[i].y, -.85f}; };
      auto back = [&](int i) { return Vec3{middle + arch[i].x * .5f, .78f, -1.72f}; };
      // Has to be set again for the second fairing, since the first one ends in leather.
      PaintBody();
      for (int i = 0; i < 3; i++)
        mesh.Quad(front(i), front(i + 1), back(i + 1), back(i), {middle, .6f, -1.2f});
      Paint(0x7a3a22);  // leather
      mesh.Quad(front(0), front(1), front(2), front(3), {middle, .8f, -1.2f});
      // The backrest goes on from the arch's two feet, down from .80 to .42 and forward from z
      // -.85 to -.61, into the tub.
      Vec3 down{0, -.38f, .24f};
      mesh.Quad(front(0), front(3), front(3) + down, front(0) + down, {0, .5f, -2});
    }
    Plate(.48f);
    Pipes(.34f, .30f, .05f, end - .12f);
    Patch(false, {{0, .44f}, {.30f, .43f}, {.28f, .33f}, {0, .32f}}, 0x0a0b0e, 0, .3f);
    if (tuning > 0) Splitter();
    if (tuning > 1) Scoop(1.05f, .26f, .07f);
    if (!near) return;
    // The steering wheel spans x -.48 to -.20, centred on the driver's -.34, and the scarf starts
    // just behind the driver's z of -.42. Whoever moves the driver must move both.
    Paint(0x101116);  // the wheel, and a scarf that the wind takes
    mesh.Quad({-.48f, .76f, .10f}, {-.20f, .76f, .10f}, {-.20f, .94f, .06f}, {-.48f, .94f, .06f}, {0, 0, 1});
    Paint(0xff2f4a);
    mesh.Quad({-.44f, .98f, -.48f}, {-.30f, .98f, -.48f}, {-.16f, 1.10f, -1.25f}, {-.34f, 1.05f, -1.20f},
              {0, 0, -.7f});
    if (tuning > 0) Stripes(.50f, 1.85f);
  }
};

}  // namespace

CarModel Roadster() { return MakeModel<RoadsterMaker>("Roadster", shape); }

}  // namespace models
