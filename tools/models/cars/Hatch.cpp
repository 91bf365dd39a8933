/*
 * Describes a short car with a steep tail, ring-shaped lamps and a spoiler at the roof's rear
 * edge. Patches, plate, pipes and mirrors come first and for any distance; the spoiler needs a
 * closer view, and the stripes need the nearest one and some tuning. Two small lambdas build the
 * spoiler from points measured from the roof's height and its rear station, so it follows the
 * shape when those change.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.02f,
    .width = 1.86f,
    .bonnet = {{{-2.01f, .98f}, {-1.2f, 1.0f}, {0, .99f}, {.85f, .97f}, {1.5f, .88f}, {2.01f, .72f}}},
    .shoulder = {{{-2.01f, .96f}, {-1.2f, .99f}, {-.3f, .94f}, {.8f, .93f}, {1.4f, .90f}, {2.01f, .70f}}},
    .halfWidth = {{{-2.01f, .93f}, {-1.25f, 1}, {0, .965f}, {1.27f, .99f}, {1.7f, .95f}, {2.01f, .84f}}},
    .sill = {{{-2.01f, .44f}, {-1.58f, .42f}, {-.8f, .21f}, {1.6f, .20f}, {2.01f, .24f}}},
    .cabin = {-1.97f, -1.52f, .10f, .93f},
    .roof = 1.46f,
    .roofHalfWidth = .58f,
    .glassHalfWidth = .70f,
    .pillar = .62f,
    .waist = .52f,
    .flare = .045f,
    .tail = {{.975f, .95f, .80f, .54f, .31f},
             {-.02f, 0, 0, -.05f, .10f},
             {.74f, .86f, .91f, .92f, .62f},
             .05f},
    .nose = {{.71f, .69f, .56f, .38f, .22f},
             {.07f, .09f, .02f, 0, .05f},
             {.72f, .80f, .85f, .86f, .82f},
             .13f},
    .paint = "LarkYellow",
    .roofPaint = 0x15171c,
    .lamp = {.78f, .85f},
    .pipe = {.08f, .40f},
};

/// Small outside, large inside, and always in a hurry.
class HatchMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd(), roofEnd = car.cabin[1];
    Patch(true, {{.60f, .955f}, {.85f, .945f}, {.90f, .80f}, {.66f, .70f}, {.62f, .80f}}, 0x14060a, 0, .47f,
          .012f);
    // An open ring.
    Patch(true, {{.64f, .93f}, {.83f, .925f}, {.835f, .885f}, {.64f, .885f}}, red, 1, 0, .022f);
    // The three strips of the ring overlap at their ends: this one starts at .90, above the first
    // one's lower edge of .885, so no gap shows.
    Patch(true, {{.80f, .90f}, {.835f, .90f}, {.88f, .80f}, {.84f, .79f}}, red, 1, 0, .022f);
    Patch(true, {{.66f, .745f}, {.70f, .70f}, {.87f, .79f}, {.86f, .825f}}, red, 1, 0, .022f);
    Plate(.72f);
    Patch(true, {{0, .47f}, {.66f, .47f}, {.58f, .34f}, {0, .34f}}, 0x121318, 0, .12f);
    Pipes(.075f, .40f, .062f, end - .05f);
    Mirrors(.52f);
    Patch(false, {{.50f, .675f}, {.80f, .675f}, {.83f, .57f}, {.62f, .55f}}, 0xfff2d0, 1);
    Patch(false, {{0, .52f}, {.70f, .50f}, {.62f, .28f}, {0, .28f}}, 0x0a0b0e, 0, .12f);
    if (far) return;

    if (tuning > 0) Splitter(), Skirts();
    if (tuning == 2) Wing(car.roof + .17f, roofEnd - .40f, .64f, .28f, .17f), Scoop(1.28f, .28f, .08f);
    Paint(0x15171c, 0, .47f);  // roof spoiler with the third brake lamp
    // With a roof of 1.46 ending at -1.52, bar(.62, .015, -.36) is the point {.62, 1.475, -1.88}.
    auto bar = [&](float halfWidth, float y, float z) { return Vec3{halfWidth, car.roof + y, roofEnd + z}; };
    auto plane = [&](Vec3 a, Vec3 b, Vec3 inside) {
      // One right-hand point gives both corners of an edge, so the quad spans the full width.
      mesh.Quad({-a.x, a.y, a.z}, a, b, {-b.x, b.y, b.z}, inside);
    };
    // Top, rear edge and underside share their end points, which keeps the spoiler closed along
    // its length. The last point lies on the side that the face turns away from.
    plane(bar(.60f, -.03f, .05f), bar(.62f, .015f, -.36f), {0, 0, roofEnd});
    plane(bar(.62f, .015f, -.36f), bar(.60f, -.04f, -.34f), {0, car.roof, 0});
    plane(bar(.60f, -.04f, -.34f), bar(.58f, -.10f, 0), {0, 2, roofEnd});
    Paint(red, 1);
    // The lamp stands about .01 behind the rear edge, so the edge doesn't cover it.
    plane(bar(.20f, 0, -.365f), bar(.20f, -.022f, -.358f), {0, car.roof, 0});
    if (!near || tuning == 0) return;
    Paint(0x15171c, 0, .4f);
    Stripes(1.05f, 1.85f);
  }
};

}  // namespace

CarModel Hatch() { return MakeModel<HatchMaker>("Hatch", shape); }

}  // namespace models
