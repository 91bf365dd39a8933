/*
 * Describes an open car with free-standing wheels and dresses its body with tubes, engine, driver
 * and flag. The shape feeds the body that CarMaker lofts, while Dress adds parts in stages: what
 * is seen from afar first, then the middle level, then what only the near model has. Tuning adds
 * to that, but not from afar.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The curves run from -1.80 to 1.80, half the length each way, where the end faces take over.
// halfWidth is a factor on half the width: 1 means .60 m, .42 at the nose about .25 m. The places
// in lamp and pipe appear again as numbers in Dress and Engine, so they move together.
const CarShape shape = {
    .length = 3.60f,
    .width = 1.20f,
    .bonnet = {{{-1.80f, .72f}, {-1.0f, .80f}, {.5f, .84f}, {1.2f, .80f}, {1.80f, .58f}}},
    .shoulder = {{{-1.80f, .70f}, {-1.0f, .82f}, {.5f, .82f}, {1.2f, .74f}, {1.80f, .52f}}},
    .halfWidth = {{{-1.80f, .55f}, {-1.05f, .92f}, {-.5f, 1}, {.45f, 1}, {1.1f, .74f}, {1.80f, .42f}}},
    .sill = {{{-1.80f, .46f}, {-1.0f, .30f}, {.7f, .28f}, {1.80f, .38f}}},
    .tubs = {{-.94f, .36f, .44f}},
    .waist = .62f,
    .flare = 0,
    .rearWheels = 1.22f,
    .frontWheels = 1.04f,
    .freeWheels = true,
    .paintedSill = true,
    .tail = {{.70f, .68f, .62f, .56f, .46f}, {.02f, 0, 0, .02f, .06f}, {.30f, .33f, .34f, .34f, .30f}, .02f},
    .nose = {{.56f, .52f, .48f, .44f, .38f},
             {.06f, .04f, .02f, .02f, .05f},
             {.22f, .25f, .26f, .26f, .22f},
             .08f},
    .paint = "DuneSand",
    .lamp = {.46f, 1.02f},
    .pipe = {.20f, .98f},
};

/// Tubes, an engine and a flag: made for sand.
class BuggyMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    Cage();
    BothSides([&](float side) {  // lamps on stalks
      Paint(red, 1);
      mesh.Box({side * .46f, 1.02f, end + .34f}, {.10f, .065f, .04f},
               far ? MeshBuilder::NoEnds : MeshBuilder::NoBottom);
    });
    Driver({-.24f, 1.16f, -.36f}, 0x2fe6c8, 0x33363e);
    if (far) return;

    Engine(end);
    Axles();
    BothSides([&](float side) {
      Paint(0xfff2d0, 1);
      mesh.Box({side * .30f, .80f, 1.50f}, {.10f, .09f, .05f}, MeshBuilder::NoBottom);
    });
    // Tuning adds up: 1 brings the wing, 2 the wing and the roof lamps.
    if (tuning > 0) Wing(1.66f, -1.35f, .56f, .34f, .12f);
    if (tuning > 1) Lamps();
    if (!near) return;
    Paint(0x2a2c33);
    Vec3 foot{.40f, .74f, -1.50f}, top{.46f, 2.15f, -1.72f};
    mesh.Beam(foot, top, .010f, .010f);
    Paint(0xff4a22);
    // The flag is a single sheet, drawn twice with the inner point on opposite sides, so that it
    // shows from left and right.
    for (float behind : {-5.f, 5.f})
      mesh.Triangle(top, top - Vec3{0, .24f, 0}, top + Vec3{.02f, -.10f, -.42f}, {behind, 2, -1.8f});
  }

 private:
  void Cage() {
    Paint(0xf4f1e6, 0, .35f);
    float thick = far ? .04f : .03f;
    Vec3 front{.50f, .82f, .52f}, screen{.44f, 1.50f, .10f}, back{.44f, 1.54f, -.80f},
        foot{.34f, .74f, -1.66f};
    Bars(front, screen, thick);
    Bars(back, foot, thick);
    if (far) return;
    Bars(screen, back, thick);
    // Bars mirrors whole bars and can't join left to right, so the two cross bars are drawn
    // directly.
    mesh.Beam({-screen.x, screen.y, screen.z}, screen, thick, thick);
    mesh.Beam({-back.x, back.y, back.z}, back, thick, thick);
    if (near) Bars(back, {.52f, .80f, -.80f}, thick);
    PaintBody();  // a sheet of metal for shade
    mesh.Box({0, 1.555f, -.36f}, {.44f, .012f, .40f});
  }

  void Engine(float end) {
    Paint(0x8d939e, 0, .5f);
    mesh.Box({0, .86f, end + .30f}, {.24f, .14f, .24f}, MeshBuilder::NoBottom);
    Paint(0x2a2c33);
    // Sunk .02 into the block, whose top is at 1.00, so the missing bottom doesn't show.
    mesh.Box({0, 1.03f, end + .32f}, {.12f, .05f, .12f}, MeshBuilder::NoBottom);
    Pipes(.20f, .98f, .055f, end - .06f);
  }

  void Axles() {
    Paint(0x3a3d45);
    for (float z : {-wheelAlong, wheelAlong}) {
      // A wheel's radius is also the height of its hub, so the arms end there whatever the wheel's
      // size.
      float size = wheelRadius * (z < 0 ? car.rearWheels : car.frontWheels);
      Bars({.25f, .52f, z * .86f}, {.70f, size, z}, .035f);
    }
    if (!near) return;
    Paint(0xff4a22);  // springs
    Bars({.42f, .95f, -1.15f}, {.62f, .48f, -1.28f}, .035f);
  }

  void Lamps() {
    for (float x : {-.27f, 0.f, .27f}) {
      Paint(0xfff0c4, .9f);
      mesh.Box({x, 1.61f, .12f}, {.10f, .07f, .04f}, MeshBuilder::NoBottom);
    }
  }
};

}  // namespace

CarModel Buggy() { return MakeModel<BuggyMaker>("Buggy", shape); }

}  // namespace models
