/*
 * Describes a narrow old car whose wheels stand beside the body, and adds a bare engine, axles and
 * painted flames. Dress() calls Engine() before its first return, and Engine() itself stops after
 * the block when far, so the block shows at any distance. Axles, headlamps and plate need a closer
 * view, the flames the nearest. Engine parts are measured from the bonnet's height at .95 and
 * follow it if the outline changes.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 3.90f,
    .width = 1.24f,
    .bonnet = {{{-1.95f, .80f}, {-1.4f, .98f}, {.2f, 1.00f}, {1.0f, .94f}, {1.95f, .86f}}},
    .shoulder = {{{-1.95f, .76f}, {-1.3f, .92f}, {.2f, .94f}, {1.0f, .86f}, {1.95f, .80f}}},
    .halfWidth = {{{-1.95f, .62f}, {-1.5f, .90f}, {-1.0f, 1}, {.15f, 1}, {.75f, .66f}, {1.95f, .46f}}},
    .sill = {{{-1.95f, .50f}, {-1.3f, .34f}, {1.95f, .34f}}},
    .cabin = {-1.34f, -1.02f, -.10f, .10f},
    .roof = 1.40f,
    .roofHalfWidth = .46f,
    .glassHalfWidth = .54f,
    .pillar = .52f,
    .waist = .60f,
    .flare = 0,
    .rearWheels = 1.28f,
    .frontWheels = .95f,
    .freeWheels = true,
    .paintedSill = true,
    .tail = {{.78f, .74f, .64f, .54f, .44f},
             {.05f, .02f, 0, .03f, .08f},
             {.30f, .36f, .39f, .38f, .32f},
             .08f},
    .nose = {{.85f, .82f, .68f, .54f, .40f}, {0, 0, 0, .01f, .03f}, {.22f, .27f, .29f, .28f, .24f}, .02f},
    .paint = "CopperBrown",
    .lamp = {.30f, .70f},
    .pipe = {.66f, .50f},
};

/// Grandfather's car, after his grandchildren had it for a winter.
class HotRodMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float front = NoseEnd();
    Patch(true, Disc({.27f, .68f}, .075f), chrome, 0, .5f, .012f);
    // The red disc is .02 smaller in radius than the chrome one beneath it, which leaves a bright
    // rim.
    Patch(true, Disc({.27f, .68f}, .055f), red, 1, 0, .022f);
    Patch(false, Rectangle(0, .46f, .25f, .82f), 0x0c0d11, 0, .3f);
    Engine();
    if (far) return;

    BothSides([&](float side) {
      Paint(chrome, 0, .5f);
      // The headlamps are solid boxes because at .44 they stand clear of the nose, whose half
      // width is at most .29.
      mesh.Box({side * .44f, .78f, front - .16f}, {.11f, .11f, .10f}, MeshBuilder::NoBottom, .8f);
      Paint(0xfff2d0, 1);
      mesh.Quad({side * .44f - .08f, .70f, front - .055f}, {side * .44f + .08f, .70f, front - .055f},
                {side * .44f + .07f, .86f, front - .055f}, {side * .44f - .07f, .86f, front - .055f},
                {0, .8f, 0});
    });
    Axles();
    Plate(.56f);
    if (tuning > 1) Wing(1.40f, -1.86f, .54f, .26f, .50f, 0xe9dcc0);
    if (!near) return;
    Flames();
  }

 private:
  static constexpr uint32_t chrome = 0xdde2ec;

  void Engine() {
    float deck = Deck(.95f);
    Paint(chrome, 0, .55f);
    mesh.Box({0, deck + .04f, .95f}, {.24f, .10f, .34f}, MeshBuilder::NoBottom);
    if (far) return;
    Paint(tuning > 0 ? 0xff3a22 : 0x8d939e, 0, .5f);  // what blows air into it
    // Centre and height both grow by .03 a step, so their difference stays at deck + .13 and the
    // part doesn't lift off the block.
    mesh.Box({0, deck + .20f + .03f * tuning, 1.0f}, {.15f, .07f + .03f * tuning, .20f},
             MeshBuilder::NoBottom, .9f);
    Paint(chrome, 0, .5f);  // open pipes along the flanks
    for (float z : {.72f, .95f, 1.18f}) Bars({.20f, deck + .05f, z}, {.50f, deck - .22f, z - .12f}, .032f);
    // The three pipes end at z .60, .83 and 1.06; this one starts at 1.08 to gather them and runs
    // back to near the shape's pipe.
    Bars({.50f, deck - .24f, 1.08f}, {.68f, .46f, -.62f}, .045f);
  }

  void Axles() {
    Paint(0x3a3d45, 0, .3f);
    for (float z : {-wheelAlong, wheelAlong}) {
      // A wheel's radius is also its axle's height above the ground. WheelSize() is private to
      // CarMaker, so the sum is repeated here.
      float size = wheelRadius * (z < 0 ? car.rearWheels : car.frontWheels);
      mesh.Beam({-.70f, size, z}, {.70f, size, z}, .035f, .035f);
    }
  }

  void Flames() {  // painted on the doors
    Paint(0xffc93c, 0, .5f);
    for (int i = 0; i < 3; i++) {
      // The rows lie at .86, .73 and .60 and reach back to -.35, -.60 and -.35. They taper from
      // .10 high at the front to .02, so .03 of body shows between them even at the front.
      float y = .86f - i * .13f, reach = -.35f - .25f * (i % 2);
      SidePatch(reach, {y - .02f, y}, .55f, {y - .10f, y});
    }
  }
};

}  // namespace

CarModel HotRod() { return MakeModel<HotRodMaker>("HotRod", shape); }

}  // namespace models
