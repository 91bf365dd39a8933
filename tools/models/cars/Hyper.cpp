/*
 * Builds a low sports car with a line of light round its tail. The shape table describes the plain
 * body, Dress lays the details over it, and Hyper hands both to MakeModel. Dress adds lamps and
 * wing first, and a far model stops there; one that is not near stops before the side vents and
 * mirrors. Paint and PaintBody set the colour for the mesh calls that follow, so those lines can't
 * be reordered freely.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The curves are pairs of place along the car and value, from tail to nose, so their outer keys
// are half the length: 4.66 / 2 = 2.33. A new length needs new keys. halfWidth is a share of half
// the width, 1 at the widest place.
const CarShape shape = {
    .length = 4.66f,
    .width = 2.06f,
    .bonnet = {{{-2.33f, .94f}, {-1.5f, .92f}, {-.4f, .86f}, {.9f, .74f}, {1.7f, .58f}, {2.33f, .40f}}},
    .shoulder = {{{-2.33f, .90f},
                  {-1.35f, 1.0f},
                  {-.45f, .72f},
                  {.3f, .70f},
                  {1.3f, .88f},
                  {1.9f, .64f},
                  {2.33f, .38f}}},
    .halfWidth =
        {{{-2.33f, .88f}, {-1.35f, 1}, {-.4f, .84f}, {.4f, .86f}, {1.3f, .98f}, {1.9f, .92f}, {2.33f, .62f}}},
    .sill = {{{-2.33f, .46f}, {-1.7f, .40f}, {-.8f, .17f}, {1.7f, .16f}, {2.33f, .20f}}},
    .cabin = {-1.90f, -.30f, .10f, 1.36f},
    .roof = 1.15f,
    .roofHalfWidth = .40f,
    .glassHalfWidth = .52f,
    .pillar = 1.05f,
    .waist = .44f,
    .flare = .05f,
    .blackTail = true,
    .tail = {{.92f, .88f, .66f, .50f, .30f},
             {-.03f, 0, .16f, .06f, .26f},
             {.74f, .88f, .92f, .94f, .60f},
             .08f},
    .nose = {{.39f, .36f, .30f, .24f, .17f},
             {.10f, .08f, .05f, .02f, .04f},
             {.44f, .58f, .70f, .76f, .80f},
             .22f},
    .paint = "AuroraGreen",
    .roofPaint = 0x0c1016,
    .lamp = {.80f, .78f},
    .pipe = {.0f, .58f},
};

/// What cars may look like in a few years.
class HyperMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    // One line of light runs round the whole tail.
    Patch(true, Rectangle(0, .855f, .86f, .885f), red, 1, 0, .02f);
    Patch(true, {{.82f, .885f}, {.87f, .885f}, {.91f, .66f}, {.86f, .64f}}, red, 1, 0, .02f);
    Patch(true, {{.40f, .64f}, {.86f, .64f}, {.90f, .67f}, {.40f, .67f}}, red, 1, 0, .02f);
    Patch(false, {{.40f, .345f}, {.70f, .34f}, {.74f, .315f}, {.40f, .32f}}, 0xe8f6ff, 1, 0, .02f);
    if (tuning > 0) Wing(1.06f + .08f * tuning, end - .08f, .84f, .26f, .14f + .08f * tuning);
    if (far) return;

    Pipes(.085f, .58f, .075f, end - .03f);
    Paint(0x101116, 0, .24f);
    for (float x : {-.30f, .30f}) mesh.Box({x, .34f, end + .20f}, {.012f, .10f, .16f}, MeshBuilder::NoEnds);
    PaintBody();  // a fin from the roof to the tail
    // The fin is flat, so the same triangle is added twice, with its last point once on either
    // side, to give it a face to the left and one to the right.
    Vec3 front{0, car.roof - .02f, -.40f}, top{0, 1.16f, end + .18f}, foot{0, .92f, end + .12f};
    for (float side : {-5.f, 5.f}) mesh.Triangle(front, top, foot, {side, 1, -1.5f});
    if (tuning > 0) Splitter();
    if (tuning > 1) Skirts();
    if (!near) return;
    Paint(0x08090c);  // the air goes right through it
    SidePatch(-.98f, {.40f, .80f}, -.30f, {.40f, .62f});
    Patch(false, {{.14f, .30f}, {.56f, .29f}, {.62f, .19f}, {.20f, .19f}}, 0x0a0b0e, 0, .1f);
    Mirrors(.72f);
  }
};

}  // namespace

CarModel Hyper() { return MakeModel<HyperMaker>("Hyper", shape); }

}  // namespace models
