/*
 * Builds a broad car with its engine standing out of the bonnet. Dress starts with the lamps,
 * which are all a far model gets, then adds plate, pipes, boot lip and Engine. Tuning brings
 * splitter and skirts first and the wing at the next step. Mirrors need a near model, and the
 * stripes a near and tuned one.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.84f,
    .width = 2.02f,
    .bonnet = {{{-2.42f, .98f}, {-1.4f, 1.02f}, {.4f, .99f}, {1.5f, .96f}, {2.2f, .92f}, {2.42f, .88f}}},
    .shoulder = {{{-2.42f, .96f}, {-1.3f, 1.04f}, {-.5f, .94f}, {.4f, .93f}, {1.3f, .96f}, {2.42f, .86f}}},
    .halfWidth = {{{-2.42f, .93f}, {-1.3f, 1}, {-.2f, .92f}, {1.3f, .98f}, {2.42f, .92f}}},
    .sill = {{{-2.42f, .46f}, {-1.75f, .42f}, {-.9f, .22f}, {1.8f, .22f}, {2.42f, .28f}}},
    .cabin = {-1.62f, -.86f, -.04f, .50f},
    .roof = 1.38f,
    .roofHalfWidth = .54f,
    .glassHalfWidth = .66f,
    .pillar = .95f,
    .waist = .60f,
    .flare = .07f,
    .rearWheels = 1.1f,
    .paintedSill = true,
    .tail = {{.975f, .95f, .74f, .52f, .34f},
             {-.04f, 0, .10f, -.04f, .10f},
             {.82f, .92f, .94f, .95f, .70f},
             .03f},
    .nose = {{.87f, .85f, .66f, .42f, .26f},
             {-.04f, -.05f, .08f, -.02f, .06f},
             {.84f, .90f, .92f, .93f, .84f},
             .03f},
    .paint = "BonfireOrange",
    .lamp = {.66f, .83f},
    .pipe = {.60f, .40f},
};

/// Too much engine: it looks out of the bonnet.
class MuscleMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    Patch(true, Rectangle(0, .745f, .92f, .935f), black, 0, .5f, .010f);
    // The blocks span .24 to .53 and .58 to .87, doubled on the other side. The panel, blocks and
    // bright cores are lifted .010, .022 and .028, so that none lies in the plane of another.
    for (int i = 0; i < 2; i++) {  // four wide blocks of light
      float x = .24f + i * .34f;
      Patch(true, Rectangle(x, .775f, x + .29f, .90f), red, 1, 0, .022f);
      if (near) Patch(true, Rectangle(x + .04f, .805f, x + .25f, .87f), 0xff8a78, 1, 0, .028f);
    }
    Patch(false, Rectangle(0, .60f, .86f, .83f), 0x0a0b0e, 0, .2f, .01f);
    Patch(false, Rectangle(.62f, .64f, .82f, .80f), 0xfff2d0, 1, 0, .02f);
    if (far) return;

    Plate(.63f);
    Pipes(.60f, .40f, .065f, end - .03f);
    PaintBody();  // a lip on the boot
    mesh.Box({0, 1.02f, end + .10f}, {.84f, .035f, .07f}, MeshBuilder::NoBottom);
    Engine();
    if (tuning > 0) Splitter(), Skirts();
    if (tuning > 1) Wing(1.24f, end + .02f, .86f, .26f, .24f);
    if (!near) return;
    Mirrors(.20f);
    if (tuning == 0) return;
    Paint(0x121319, 0, .4f);
    // The gaps keep the stripes off other parts: the cabin spans -1.62 to .50, and the engine
    // block 1.15 - .30 = .85 to 1.45. Moving either means moving these ends.
    Stripes(.55f, .80f), Stripes(1.60f, 2.34f), Stripes(end + .2f, -1.66f);
  }

 private:
  void Engine() {
    float deck = Deck(1.15f);
    Paint(0x9aa0ac, 0, .5f);
    // Box takes a centre and half sizes, so the block starts .02 below the deck and no slit shows.
    // The scoop above it reaches .01 down into the block for the same reason.
    mesh.Box({0, deck + .06f, 1.15f}, {.20f, .08f, .30f}, MeshBuilder::NoBottom);
    Paint(tuning > 1 ? 0xff2a1c : 0xdfe3ec, 0, .5f);
    mesh.Box({0, deck + .18f, 1.20f}, {.24f, .05f, .17f}, MeshBuilder::NoBottom, .85f);
    Paint(0x08090c);
    // The dark mouth leans back with the scoop and stays just ahead of its front, which is at 1.20
    // + .17 = 1.37 at the foot.
    mesh.Quad({-.21f, deck + .15f, 1.375f}, {.21f, deck + .15f, 1.375f}, {.19f, deck + .22f, 1.355f},
              {-.19f, deck + .22f, 1.355f}, {0, deck, 0});
  }
};

}  // namespace

CarModel Muscle() { return MakeModel<MuscleMaker>("Muscle", shape); }

}  // namespace models
