/*
 * Describes a closed car and hangs a horseshoe with clover leaves behind its tail. MakeModel lofts
 * the body from the shape table, then runs Dress() on the same maker, so the ornaments end up in
 * the same mesh. Dress() goes from what shows at a distance to fine detail and returns early by
 * level. The paint is shared state: a Paint() call holds for the mesh calls after it.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The outlines run from -length / 2 to length / 2, here 2.35 either way, so a new length needs new
// end points. The pipe's place is the one Dress() gives to Pipes(); change both together.
const CarShape shape = {
    .length = 4.70f,
    .width = 2.04f,
    .bonnet = {{{-2.35f, 1.0f}, {-1.4f, 1.04f}, {.4f, 1.0f}, {1.5f, .96f}, {2.35f, .88f}}},
    .shoulder = {{{-2.35f, .97f}, {-1.3f, 1.08f}, {-.5f, .94f}, {.4f, .93f}, {1.3f, .99f}, {2.35f, .86f}}},
    .halfWidth = {{{-2.35f, .92f}, {-1.3f, 1}, {-.2f, .90f}, {1.3f, .99f}, {2.35f, .90f}}},
    .sill = {{{-2.35f, .46f}, {-1.75f, .42f}, {-.9f, .22f}, {1.8f, .22f}, {2.35f, .28f}}},
    .cabin = {-1.78f, -.80f, -.10f, .52f},
    .roof = 1.40f,
    .roofHalfWidth = .54f,
    .glassHalfWidth = .66f,
    .pillar = 1.0f,
    .waist = .60f,
    .flare = .08f,
    .rearWheels = 1.12f,
    .paintedSill = true,
    .tail = {{.99f, .96f, .74f, .52f, .34f},
             {-.02f, 0, .08f, -.02f, .10f},
             {.80f, .92f, .94f, .95f, .70f},
             .03f},
    .nose = {{.87f, .85f, .66f, .42f, .26f},
             {-.04f, -.05f, .08f, -.02f, .06f},
             {.82f, .88f, .91f, .92f, .84f},
             .05f},
    .paint = "CloverGreen",
    .roofPaint = 0x0d3a1c,
    .lamp = {.74f, .84f},
    .pipe = {.56f, .40f},
};

/// Who finds it at the roadside has been lucky.
class CloverMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Patch(true, Rectangle(0, .62f, .93f, .95f), 0x0b1a10, 0, .5f, .010f);
    // The larger lift, .022 against .010, keeps the lamp outside the dark panel, where it would
    // otherwise flicker or vanish.
    Patch(true, Rectangle(.54f, .76f, .90f, .89f), red, 1, 0, .022f);
    Patch(false, Rectangle(0, .60f, .86f, .83f), 0x0a0b0e, 0, .2f, .01f);
    Patch(false, Rectangle(.56f, .66f, .82f, .79f), 0xfff2d0, 1, 0, .02f);
    Horseshoe({0, .96f, end - .10f});
    Paint(0x46e06a, .75f);
    Sign({0, .96f, end - .12f}, .06f, Scaled(CloverLeaves(), .27f), 0);
    if (far) return;

    Pipes(.56f, .40f, .075f, end - .03f);
    Paint(gold, .1f, .6f);
    mesh.Box({0, .44f, end - .01f}, {.30f, .03f, .05f}, MeshBuilder::NoBottom);
    if (tuning > 0) Splitter(gold);
    // Height and legs grow together: 1.32 less .26 and 1.46 less .42 leave the feet at 1.06 and
    // 1.04, close to the body.
    if (tuning > 0) Wing(1.18f + .14f * tuning, end + .12f, .92f, .28f, .10f + .16f * tuning, gold);
    if (!near) return;
    Mirrors(.22f);
    Paint(gold, .1f, .6f);
    Stripes(.60f, 2.25f), RoofStripes();
  }

 private:
  static constexpr uint32_t gold = 0xffc42a;

  /// Open above, or the luck runs out.
  void Horseshoe(Vec3 middle) {
    // An even count puts a corner at the very bottom: i = count / 2 gives -232 + 142 = -90
    // degrees.
    const int count = near ? 8 : far ? 4 : 6;
    auto at = [&](int i, float radius, float z) {
      // The arc runs from -232 to 52 degrees, which leaves 76 degrees open, centred on the top.
      const float angle = (-232 + 284 * float(i) / count) * pi / 180;
      return middle + Vec3{std::cos(angle) * radius, std::sin(angle) * radius * 1.12f, z};
    };
    for (int i = 0; i < count; i++) {
      const float inner = .31f, outer = .47f;
      Paint(i % 2 ? gold : 0xffd65c, .28f, .6f);
      mesh.Quad(at(i, inner, -.05f), at(i + 1, inner, -.05f), at(i + 1, outer, -.05f), at(i, outer, -.05f),
                middle);
      if (far) continue;
      Paint(0xd98a12, .15f, .6f);
      mesh.Quad(at(i, outer, -.05f), at(i + 1, outer, -.05f), at(i + 1, outer, .07f), at(i, outer, .07f),
                middle);
      if (near)
        mesh.Quad(at(i, inner, .07f), at(i + 1, inner, .07f), at(i + 1, outer, .07f), at(i, outer, .07f),
                  middle - Vec3{0, 0, 1});
    }
  }
};

}  // namespace

CarModel Clover() { return MakeModel<CloverMaker>("Clover", shape); }

}  // namespace models
