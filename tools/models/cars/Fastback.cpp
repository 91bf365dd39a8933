/*
 * Describes a car with a sloping rear and gives it barred lamps, a raised lip on the tail and
 * stripes. Dress() puts on the patches, pipes, plate and mirrors at every level of detail, and
 * only then returns for the far one. The lip is built from two mirrored halves, and the tail's
 * stripes are fitted to its slope by hand. Tuning adds a splitter, skirts and stripes at 1, and at
 * 2 a wing.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.62f,
    .width = 1.94f,
    .bonnet = {{{-2.31f, .93f},
                {-1.9f, .94f},
                {-1.3f, .95f},
                {-.2f, .94f},
                {.55f, .92f},
                {1.4f, .86f},
                {2.0f, .76f},
                {2.31f, .62f}}},
    .shoulder = {{{-2.31f, .91f},
                  {-1.35f, .97f},
                  {-.4f, .88f},
                  {.6f, .87f},
                  {1.42f, .88f},
                  {2.0f, .77f},
                  {2.31f, .62f}}},
    .halfWidth = {{{-2.31f, .90f}, {-1.4f, 1}, {-.3f, .95f}, {1.4f, .97f}, {2.0f, .92f}, {2.31f, .80f}}},
    .sill = {{{-2.31f, .44f}, {-1.72f, .42f}, {-.9f, .20f}, {1.8f, .19f}, {2.31f, .23f}}},
    .cabin = {-2.02f, -.62f, -.16f, .62f},
    .roof = 1.27f,
    .roofHalfWidth = .50f,
    .glassHalfWidth = .60f,
    .pillar = .75f,
    .waist = .55f,
    .flare = .055f,
    .paintedSill = true,
    .tail = {{.925f, .90f, .74f, .52f, .30f},
             {-.06f, 0, .06f, -.03f, .12f},
             {.72f, .86f, .92f, .93f, .64f},
             .09f},
    .nose = {{.61f, .60f, .50f, .34f, .21f},
             {.08f, .10f, .02f, 0, .05f},
             {.70f, .78f, .84f, .85f, .82f},
             .16f},
    .paint = "SaffronGold",
    .lamp = {.60f, .82f},
    .pipe = {.43f, .40f},
};

/// A long bonnet, a short tail, and stripes to tell which way it goes.
class FastbackMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    Patch(true, {{0, .875f}, {.84f, .865f}, {.90f, .76f}, {0, .77f}}, black, 0, .59f, .010f);
    for (int i = 0; i < 3; i++) {  // three leaning bars a side
      // The bars start at .36, .53 and .70. Each leans outwards by .02 towards the bottom, so the
      // gap between neighbours stays .045. The last ends at .845, still on the dark panel.
      float x = .36f + i * .17f;
      Patch(true, {{x, .852f}, {x + .125f, .850f}, {x + .145f, .785f}, {x + .02f, .787f}}, red, 1, 0, .020f);
      if (near)
        Patch(true, {{x + .022f, .836f}, {x + .112f, .835f}, {x + .122f, .804f}, {x + .030f, .805f}},
              0xff8a78, 1, 0, .026f);
    }
    Plate(.63f);
    Patch(true, {{0, .47f}, {.66f, .47f}, {.58f, .33f}, {0, .33f}}, 0x101115, 0, .12f);
    Pipes(.50f, .40f, .060f, end - .02f);
    // The two pipe places, .50 and .36, average .43, which is the shape's pipe.
    if (tuning < 2) Pipes(.36f, .40f, .060f, end - .03f);
    Mirrors(.30f);
    Patch(false, {{.50f, .585f}, {.80f, .585f}, {.82f, .50f}, {.52f, .50f}}, 0xfff2d0, 1);
    Patch(false, {{0, .56f}, {.44f, .56f}, {.46f, .36f}, {0, .36f}}, 0x0a0b0e, 0, .24f);
    if (far) return;

    if (tuning > 0) Splitter(), Skirts();
    // 1.22 less legs of .22 is 1.00, just below the lip's surface there, so the legs meet it.
    if (tuning == 2) Wing(1.22f, end - .08f, .82f, .28f, .22f);
    for (float side : {-1.f, 1.f}) {  // duck tail
      // The body's paint has to be set again for the second side, since the first one ended in
      // black.
      PaintBody();
      mesh.Quad({0, .96f, end + .12f}, {side * .78f, .95f, end + .16f}, {side * .74f, 1.015f, end - .08f},
                {0, 1.03f, end - .14f}, {0, 0, end});
      Paint(black);
      mesh.Quad({side * .74f, 1.015f, end - .08f}, {0, 1.03f, end - .14f}, {0, .93f, end - .14f},
                {side * .72f, .925f, end - .06f}, {0, .9f, end + 1});
    }
    if (tuning == 0) return;
    Paint(0xf6f2e6, 0, .59f);
    Stripes(.70f, 2.05f);
    RoofStripes();
    BothSides([&](float side) {  // and on the tail
      // These corners lie .007 to .009 above the lip's upper face; if the lip moves, they must
      // move too.
      mesh.Quad({side * .07f, 1.036f, end - .138f}, {side * .07f, .968f, end + .115f},
                {side * .25f, .964f, end + .115f}, {side * .25f, 1.032f, end - .138f}, {0, 0, end});
    });
  }
};

}  // namespace

CarModel Fastback() { return MakeModel<FastbackMaker>("Fastback", shape); }

}  // namespace models
