/*
 * Builds a low, flat car with its engine at the back. Much of its look is in the tail, so Dress
 * draws light blade, plate, pipes, mirrors and wing before the far check. Splitter, skirts and
 * tail fins come in closer, and louvres, stripes and intakes only when near. Parts on the sloping
 * rear are computed from the shape's cabin, bonnet and roof values, so they follow it when those
 * change.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// Dress reads .cabin by index: between the first two numbers the rear slope climbs from bonnet to
// roof, and the fourth is where the stripes on the bonnet begin. Keep them in rising order, since
// the difference of the first two is a divisor.
const CarShape shape = {
    .length = 4.46f,
    .width = 2.02f,
    .bonnet = {{{-2.23f, .90f},
                {-1.5f, .95f},
                {-.8f, .96f},
                {.3f, .84f},
                {.95f, .76f},
                {1.7f, .62f},
                {2.23f, .47f}}},
    .shoulder = {{{-2.23f, .89f},
                  {-1.4f, .96f},
                  {-.5f, .84f},
                  {.3f, .78f},
                  {.75f, .82f},
                  {1.28f, .87f},
                  {1.85f, .70f},
                  {2.23f, .47f}}},
    .halfWidth =
        {{{-2.23f, .94f}, {-1.35f, 1}, {-.2f, .93f}, {.5f, .93f}, {1.3f, .97f}, {1.9f, .92f}, {2.23f, .80f}}},
    .sill = {{{-2.23f, .42f}, {-1.70f, .40f}, {-.85f, .19f}, {1.7f, .18f}, {2.23f, .20f}}},
    .cabin = {-1.30f, -.38f, .22f, 1.12f},
    .roof = 1.16f,
    .roofHalfWidth = .50f,
    .glassHalfWidth = .66f,
    .pillar = .55f,
    .waist = .46f,
    .flare = .055f,
    .blackTail = true,
    .tail = {{.895f, .875f, .68f, .50f, .30f},
             {0, .01f, .13f, -.03f, .20f},
             {.80f, .93f, .955f, .95f, .64f},
             .05f},
    .nose = {{.46f, .45f, .38f, .28f, .18f},
             {.12f, .16f, .06f, .02f, .04f},
             {.70f, .80f, .86f, .86f, .84f},
             .14f},
    .paint = "MarlinBlue",
    .roofPaint = 0x101218,
    .lamp = {.80f, .75f},
    .pipe = {.10f, .47f},
};

/// Flat as a door stop, with the engine behind the seats.
class WedgeMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    // A blade of light across the whole tail, dropping into a wedge at each side.
    Patch(true, {{0, .765f}, {.90f, .785f}, {.915f, .74f}, {0, .725f}}, red, 1);
    // A paler core inside the blade: at the middle it spans .740 to .754 within the blade's .725
    // to .765.
    if (near) Patch(true, {{0, .754f}, {.86f, .772f}, {.865f, .757f}, {0, .740f}}, 0xff8a80, 1, 0, .020f);
    Patch(true, {{.60f, .735f}, {.905f, .735f}, {.86f, .655f}, {.70f, .655f}}, red, .92f);
    Patch(true, {{.25f, .60f}, {.58f, .62f}, {.54f, .53f}, {.25f, .53f}}, 0x090a0d, 0, .12f, .01f);
    Plate(.585f);
    Pipes(.10f, .47f, .078f, end - .05f);
    Mirrors(.62f);
    Patch(false, {{.42f, .435f}, {.80f, .445f}, {.84f, .405f}, {.50f, .395f}}, 0xe8f6ff, 1);
    Patch(false, {{.20f, .33f}, {.80f, .34f}, {.78f, .22f}, {.24f, .22f}}, 0x0a0b0e, 0, .08f);
    if (tuning == 2) Wing(1.205f, end + .01f, .93f, .30f, .30f);
    if (far) return;
    // Both calls hang on the one condition through the comma.
    if (tuning > 0) Splitter(), Skirts();

    Paint(0x101116, 0, .24f);
    for (float x : {-.50f, 0.f, .50f}) mesh.Box({x, .40f, end + .10f}, {.012f, .06f, .10f}, 2);
    if (!near) return;
    PaintBody(.55f);
    // The tuning test in the loop's condition means that level two, which has the wing, gets no
    // louvres.
    for (int i = 0; i < 3 && tuning < 2; i++) {  // louvres over the engine
      // rise is how far up the rear slope the louvre lies: for i = 0, (-1.10 + 1.30) / .92 = .22,
      // and for i = 2 it is .65.
      float z = -1.10f + i * .20f, rise = (z - car.cabin[0]) / (car.cabin[1] - car.cabin[0]);
      // Blends from the bonnet's height to the roof's by rise, then adds .012, the louvre's own
      // half height, so that it rests on the slope. The first comes out near 1.01 and the last
      // near 1.10.
      float y = Mix(car.bonnet.At(car.cabin[0]), car.roof, rise) + .012f;
      mesh.Box({0, y, z}, {.40f - .03f * i, .012f, .045f}, 1);
    }
    // The bonnet stripes start .03 ahead of the cabin's front end, at 1.15, and stop .3 short of
    // the nose.
    if (tuning > 0) {
      Paint(0xf6f2e6, 0, .5f);
      Stripes(car.cabin[3] + .03f, NoseEnd() - .3f), RoofStripes();
    }
    Paint(0x08090c);
    // Each intake is tallest at the back and narrows forwards. The lower one goes from .25 tall at
    // z -.87 to .11 at -.42, with its bottom edge level.
    SidePatch(-.87f, {.62f, .80f}, -.42f, {.66f, .72f});  // air intakes
    SidePatch(-.87f, {.25f, .50f}, -.42f, {.25f, .36f});
  }
};

}  // namespace

CarModel Wedge() { return MakeModel<WedgeMaker>("Wedge", shape); }

}  // namespace models
