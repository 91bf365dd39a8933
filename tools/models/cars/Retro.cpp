/*
 * Builds the small round car from a table of body curves and a maker that puts the trimmings on.
 * Dress starts with what every distance gets, the lamps, then stops early when far, and again when
 * not near. Tuning is tested with greater-than, so parts of a higher level join those of the lower
 * one.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The pairs in the four body curves run from z -1.84 at the tail to 1.84 at the nose, half of
// .length each way, so a new length needs new ends in all four.
const CarShape shape = {
    .length = 3.68f,
    .width = 1.70f,
    .bonnet = {{{-1.84f, .78f},
                {-1.5f, .93f},
                {-1.0f, .99f},
                {.7f, .97f},
                {1.2f, .92f},
                {1.6f, .80f},
                {1.84f, .66f}}},
    .shoulder = {{{-1.84f, .74f}, {-1.3f, .90f}, {-.4f, .93f}, {.6f, .92f}, {1.3f, .86f}, {1.84f, .62f}}},
    .halfWidth =
        {{{-1.84f, .74f}, {-1.5f, .90f}, {-.9f, 1}, {.3f, 1}, {1.1f, .95f}, {1.5f, .88f}, {1.84f, .70f}}},
    .sill = {{{-1.84f, .38f}, {-1.3f, .26f}, {1.3f, .26f}, {1.84f, .34f}}},
    .cabin = {-1.52f, -.74f, .18f, .74f},
    .roof = 1.47f,
    .roofHalfWidth = .50f,
    .glassHalfWidth = .66f,
    .pillar = .55f,
    .posts = {-.18f},
    .waist = .52f,
    .flare = .06f,
    .paintedSill = true,
    .tail = {{.76f, .70f, .58f, .44f, .32f},
             {.06f, .04f, .02f, .03f, .10f},
             {.56f, .64f, .70f, .70f, .56f},
             .16f},
    .nose = {{.65f, .60f, .50f, .40f, .30f},
             {.08f, .05f, .02f, .02f, .08f},
             {.52f, .60f, .66f, .66f, .56f},
             .15f},
    .paint = "SkyBlue",
    .roofPaint = 0xfbf6e8,
    .lamp = {.56f, .62f},
    .pipe = {.30f, .33f},
};

/// Small, round and cheerful: the first car that a player owns.
class RetroMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    Patch(true, Disc({.53f, .61f}, .095f), 0xe6e9f2, 0, .4f, .012f);
    Patch(true, Disc({.53f, .61f}, .07f), red, 1, 0, .024f);
    Patch(false, Disc({.47f, .53f}, .125f), 0xe6e9f2, 0, .4f, .012f);
    Patch(false, Disc({.47f, .53f}, .10f), 0xfff2d0, 1, 0, .024f);
    if (far) return;
    Plate(.50f);
    Bumper(end - .17f, .39f, .62f, .10f);
    Bumper(NoseEnd() + .15f, .37f, .60f, -.10f);
    if (tuning > 0) Pipes(.30f, .31f, .05f, end - .10f);
    if (tuning > 1) Wing(1.24f, end - .06f, .54f, .24f, .34f, 0xfbf6e8);
    if (!near) return;
    Mirrors(.48f);
    Paint(0xf6f2e6, 0, .4f);
    // Tuned cars leave here with red stripes, so the pale strip along the side is for untuned
    // ones.
    if (tuning > 0) {
      Paint(0xff4b3e, 0, .4f);
      return Stripes(.78f, 1.62f), RoofStripes();
    }
    SidePatch(-.84f, {.765f, .79f}, .84f, {.765f, .79f});
  }

 private:
  // The box reaches .72 of halfWidth to each side and the beams start exactly there: .446 for the
  // rear bumper's .62, then on to .70. back bends the tips towards the car, hence positive at the
  // tail and negative at the nose.
  void Bumper(float z, float y, float halfWidth, float back) {
    Paint(0xd8dde6, 0, .5f);
    mesh.Box({0, y, z}, {halfWidth * .72f, .045f, .03f});
    BothSides([&](float side) {
      mesh.Beam({side * halfWidth * .72f, y, z}, {side * (halfWidth + .08f), y, z + back}, .03f, .045f);
    });
  }
};

}  // namespace

CarModel Retro() { return MakeModel<RetroMaker>("Retro", shape); }

}  // namespace models
