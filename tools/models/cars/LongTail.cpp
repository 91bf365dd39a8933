/*
 * Builds a long, low racing car with a wing at every tuning and a fin from roof to tail. Wing and
 * Fin come before the far return in Dress, so the outline stays the same from a distance. Pipes,
 * tail blades and tuning parts follow for closer models, and the stripe, number and mirrors only
 * for near ones. Stripe and Number set their own paint, so they don't depend on what was drawn
 * before them.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 5.06f,
    .width = 2.04f,
    .bonnet = {{{-2.53f, .62f},
                {-1.9f, .68f},
                {-1.0f, .74f},
                {.8f, .62f},
                {1.65f, .58f},
                {2.1f, .47f},
                {2.53f, .32f}}},
    .shoulder = {{{-2.53f, .66f},
                  {-1.9f, .82f},
                  {-1.3f, .86f},
                  {-.5f, .66f},
                  {.4f, .62f},
                  {1.3f, .82f},
                  {1.9f, .66f},
                  {2.53f, .32f}}},
    .halfWidth =
        {{{-2.53f, .95f}, {-1.3f, 1}, {-.4f, .90f}, {.5f, .88f}, {1.3f, 1}, {2.0f, .95f}, {2.53f, .78f}}},
    .sill = {{{-2.53f, .36f}, {-1.8f, .30f}, {-.9f, .14f}, {1.8f, .14f}, {2.53f, .16f}}},
    .cabin = {-1.36f, -.38f, .02f, .86f},
    .roof = 1.08f,
    .roofHalfWidth = .34f,
    .glassHalfWidth = .50f,
    .pillar = .70f,
    .waist = .46f,
    .flare = .02f,
    .blackTail = true,
    .tail = {{.66f, .64f, .52f, .40f, .26f},
             {.02f, 0, .10f, .0f, .24f},
             {.84f, .94f, .95f, .95f, .74f},
             .02f},
    .nose = {{.32f, .30f, .25f, .20f, .15f},
             {.16f, .14f, .08f, .04f, .04f},
             {.66f, .78f, .84f, .86f, .86f},
             .20f},
    .paint = "CometWhite",
    .lamp = {.88f, .60f},
    .pipe = {.16f, .46f},
};

/// Built to drive through a whole night at full speed.
class LongTailMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    // One angle of light: a bar .045 high along the top and a leg .06 wide down the outer edge.
    Patch(true, {{.70f, .63f}, {.92f, .63f}, {.92f, .42f}, {.86f, .42f}, {.86f, .585f}, {.70f, .585f}}, red,
          1, 0, .02f);
    Patch(false, {{.52f, .285f}, {.80f, .29f}, {.84f, .22f}, {.64f, .21f}}, 0xe8f6ff, 1);
    Wing(.98f + .05f * tuning, end - .06f, .94f, .32f, .34f + .05f * tuning);
    Fin(end);
    if (far) return;

    Pipes(.16f, .46f, .07f, end - .04f);
    Paint(0x101116, 0, .24f);
    for (float x : {-.62f, -.31f, .31f, .62f})
      mesh.Box({x, .30f, end + .10f}, {.012f, .10f, .16f}, MeshBuilder::NoEnds);
    if (tuning > 0) Splitter();
    if (tuning > 0) Skirts(0x1f6fd1);
    if (!near) return;
    Stripe();
    Number();
    Mirrors(.66f);
  }

 private:
  void Fin(float end) {
    PaintBody();
    // Four corners make the fin, split into two triangles along the line from `front` to `foot`.
    // Both are added once for each side, as the fin has no thickness.
    Vec3 front{0, car.roof - .02f, -.44f}, top{0, 1.02f, end + .20f}, foot{0, .66f, end + .16f},
        low{0, .70f, -1.3f};
    for (float side : {-5.f, 5.f}) {
      mesh.Triangle(front, top, foot, {side, 1, -1.5f});
      mesh.Triangle(front, foot, low, {side, 1, -1.5f});
    }
  }

  void Stripe() {  // a blue band with a thin orange one beside it
    auto band = [&](float from, float to, uint32_t color) {
      Paint(color, 0, .5f);
      // The band is cut into four pieces so that it follows the bonnet, which falls only to .58 at
      // 1.65 but to .32 at 2.53. A single flat piece from .90 to 2.27 would sink below that bend.
      // The .014 keeps the paint off the surface under it.
      const float along[5] = {.90f, 1.14f, 1.46f, 1.68f, 2.27f};
      for (int i = 0; i < 4; i++)
        mesh.Quad({from, Deck(along[i]) + .014f, along[i]}, {to, Deck(along[i]) + .014f, along[i]},
                  {to, Deck(along[i + 1]) + .014f, along[i + 1]},
                  {from, Deck(along[i + 1]) + .014f, along[i + 1]}, {0, 0, 1});
    };
    band(-.20f, .20f, 0x1f6fd1);
    band(.23f, .28f, 0xff6a1a);
    // The orange band was painted last, so blue has to be set again for the roof. The piece there
    // runs from -.36 to 0, within the roof's own -.38 to .02.
    Paint(0x1f6fd1, 0, .5f);
    mesh.Quad({-.20f, car.roof - .005f, -.36f}, {.20f, car.roof - .005f, -.36f}, {.20f, car.roof - .005f, 0},
              {-.20f, car.roof - .005f, 0}, {0, 0, 0});
  }

  void Number() {  // 11 reads well from both sides
    Paint(0x1f6fd1);
    // Two upright strokes, each .09 wide with .10 between them. A digit that changes when mirrored
    // would read backwards on one flank.
    SidePatch(-.47f, {.30f, .56f}, -.38f, {.30f, .56f});
    SidePatch(-.28f, {.30f, .56f}, -.19f, {.30f, .56f});
  }
};

}  // namespace

CarModel LongTail() { return MakeModel<LongTailMaker>("LongTail", shape); }

}  // namespace models
