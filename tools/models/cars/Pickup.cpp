/*
 * Builds a pickup with a short cabin and an open bed. Dress puts lamps and grille on first, and
 * the far model keeps only those, without the dark housing round the tail lamps. Closer models get
 * a plate, a lamp hoop over the bed and a bumper. Tuning decides what the truck is for: Cargo
 * fills the bed of a plain one, while tuned ones get a scoop and then chimneys.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.90f,
    .width = 2.02f,
    .bonnet = {{{-2.45f, 1.10f}, {.6f, 1.18f}, {1.5f, 1.16f}, {2.45f, 1.08f}}},
    .shoulder = {{{-2.45f, 1.10f}, {-.6f, 1.12f}, {.6f, 1.15f}, {1.5f, 1.14f}, {2.45f, 1.04f}}},
    .halfWidth = {{{-2.45f, .96f}, {-1.3f, .98f}, {0, .96f}, {1.3f, 1}, {2.45f, .93f}}},
    .sill = {{{-2.45f, .58f}, {-1.8f, .54f}, {-.7f, .38f}, {1.9f, .38f}, {2.45f, .46f}}},
    .cabin = {-.62f, -.50f, .36f, .86f},
    .roof = 1.80f,
    .roofHalfWidth = .66f,
    .glassHalfWidth = .78f,
    .pillar = .16f,
    .tubs = {{-2.34f, -.72f, .74f}},
    .waist = .60f,
    .flare = .08f,
    .rearWheels = 1.2f,
    .frontWheels = 1.2f,
    .tail = {{1.09f, 1.07f, .86f, .66f, .50f}, {0, 0, 0, -.06f, .04f}, {.86f, .93f, .95f, .95f, .70f}, .01f},
    .nose = {{1.06f, 1.02f, .82f, .62f, .44f},
             {.02f, 0, -.03f, -.04f, .05f},
             {.84f, .90f, .92f, .93f, .86f},
             .05f},
    .paint = "IronwoodBlack",
    .lamp = {.86f, .96f},
    .pipe = {.62f, .48f},
};

/// Works all week and races on Sundays.
class PickupMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    if (!far) Patch(true, Rectangle(.80f, .72f, .93f, 1.06f), 0x14060a, 0, .4f, .010f);
    Patch(true, Rectangle(.815f, .86f, .92f, 1.04f), red, 1, 0, .020f);
    Patch(true, Rectangle(.815f, .75f, .92f, .83f), 0xffa326, .8f, 0, .020f);
    Patch(false, Rectangle(0, .70f, .88f, .98f), 0x0c0d11, 0, .2f, .01f);
    Patch(false, Rectangle(.58f, .84f, .86f, .95f), 0xfff2d0, 1, 0, .02f);
    if (far) return;

    Plate(.60f);
    Paint(0x2a2c33, 0, .3f);  // a hoop over the bed, with lamps
    float z = -.86f;
    Bars({.80f, 1.08f, z}, {.66f, 1.92f, z}, .045f);
    // The beam reaches .68 while the posts lean in to .66, so it covers their upper ends. The
    // lamps on it start at 1.94, below its top at 1.965, and therefore need no bottom.
    mesh.Beam({-.68f, 1.92f, z}, {.68f, 1.92f, z}, .045f, .045f);
    Bars({.70f, 1.80f, z}, {.80f, 1.10f, z - .85f}, .035f);
    for (float x : {-.39f, -.13f, .13f, .39f}) {
      Paint(0xfff0c4, .9f);
      mesh.Box({x, 2.0f, z + .02f}, {.09f, .06f, .05f}, MeshBuilder::NoBottom);
    }
    if (tuning == 0) Cargo();
    Paint(0x3a3d45, 0, .3f);
    mesh.Box({0, .56f, NoseEnd() + .06f}, {.86f, .08f, .08f}, MeshBuilder::NoBottom);
    if (tuning > 0) Scoop(1.5f, .34f, .10f, .7f);
    if (tuning > 1) {  // two chimneys behind the cabin
      Paint(0xd8dde6, 0, .5f);
      // The chimneys stand in the gap between the cabin, which ends at -.62, and the hoop at -.86.
      // At 2.05 they rise above both the roof at 1.80 and the hoop.
      Bars({.80f, 1.0f, -.70f}, {.80f, 2.05f, -.74f}, .055f);
    }
    if (!near) return;
    Mirrors(.66f);
    // The strip already runs from side to side. The last argument keeps it from being mirrored,
    // which would lay a second copy in the same place.
    Patch(true, Rectangle(-.60f, .90f, .60f, .98f), 0xd98a3a, 0, .2f, .012f, false);
  }

 private:
  void Cargo() {
    Paint(0x8a5a32);
    // Crate and cans reach down to .74 and .76 and up to about 1.2, so they show over the bed's
    // sides at 1.10. In x they end at -.06 and start at .28, and don't touch.
    mesh.Box({-.36f, .98f, -1.15f}, {.30f, .24f, .28f}, MeshBuilder::NoBottom);
    Paint(0xd8412f);  // cans
    mesh.Box({.42f, .98f, -1.0f}, {.14f, .22f, .10f}, MeshBuilder::NoBottom);
  }
};

}  // namespace

CarModel Pickup() { return MakeModel<PickupMaker>("Pickup", shape); }

}  // namespace models
