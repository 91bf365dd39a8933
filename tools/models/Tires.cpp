/*
 * Holds the table of tire designs and turns one design into a wheel mesh at one of three levels of
 * detail. A design is only numbers and colours; MakeTire reads them and keeps nothing between
 * calls. The levels share the tread ring, and differ in the face towards +x: near by it gets
 * sidewall, well and spokes, at middle range coloured wedges, and far off one plain disc.
 */
#include "tools/models/Tires.h"

namespace models {

// The list is made on the first call and lives until the program ends, so references into it stay
// good. Fields left out of a row take the defaults of TireDesign, and those given must keep the
// order in which the struct declares them. atHub and atRim are half widths, as parts of the angle
// that one spoke has to itself; the rows all stay under .5, past which neighbouring spokes would
// overlap.
const std::vector<TireDesign>& TireDesigns() {
  static const std::vector<TireDesign> designs = {
      {.name = "Street", .spokes = 5, .atHub = .45f, .atRim = .16f, .metal = 0xc9ced8, .twist = .15f},
      {.name = "Grip", .spokes = 6, .atHub = .34f, .atRim = .2f, .metal = 0x8e959f, .knobs = 0x2b2d34},
      {.name = "Slick",
       .spokes = 3,
       .atHub = .4f,
       .atRim = .24f,
       .metal = 0x3a3e48,
       .rim = .80f,
       .wall = 0xffd21f},
      {.name = "Rally",
       .spokes = 8,
       .atHub = .3f,
       .atRim = .24f,
       .metal = 0xf4f2ea,
       .rim = .72f,
       .knobs = 0x33363e},
      {.name = "MudRunner",
       .spokes = 6,
       .atHub = .42f,
       .atRim = .26f,
       .metal = 0xd8c08a,
       .rim = .58f,
       .knobs = 0x3c3f47},
      {.name = "Turbine",
       .spokes = 8,
       .atHub = .22f,
       .atRim = .22f,
       .metal = 0xd5dbe6,
       .twist = .9f,
       .well = 0x50565f},
      {.name = "FiveStar", .spokes = 5, .atHub = .46f, .atRim = .05f, .metal = 0xf2f4fa, .well = 0x1b1d24},
      {.name = "Mesh", .spokes = 8, .atHub = .14f, .atRim = .14f, .metal = 0xd2a94c, .twist = .5f},
      {.name = "DeepDish",
       .spokes = 4,
       .atHub = .36f,
       .atRim = .22f,
       .metal = 0xdfe4ee,
       .dish = .13f,
       .well = 0x6d747f},
      {.name = "Cross", .spokes = 4, .atHub = .2f, .atRim = .2f, .metal = 0xff4a22},
      {.name = "Blade", .spokes = 7, .atHub = .34f, .atRim = .04f, .metal = 0xbfc6d2, .twist = .7f},
      {.name = "Retro",
       .spokes = 8,
       .atHub = .1f,
       .atRim = .1f,
       .metal = 0xe9edf5,
       .rim = .7f,
       .well = 0x50565f},
      {.name = "Disc",
       .spokes = 3,
       .atHub = .06f,
       .atRim = .06f,
       .metal = 0x23262d,
       .dish = .01f,
       .well = 0xd5dbe6},
      {.name = "Champion",
       .spokes = 5,
       .atHub = .4f,
       .atRim = .22f,
       .metal = 0xffc93c,
       .rim = .82f,
       .wall = 0xf4f2ea},
      {.name = "CometTail",
       .spokes = 7,
       .atHub = .1f,
       .atRim = .34f,
       .metal = 0xe8f0ff,
       .twist = .6f,
       .well = 0x243a6a},
      {.name = "Petal", .spokes = 6, .atHub = .1f, .atRim = .42f, .metal = 0xff8fb6, .well = 0x5a2340},
      {.name = "Anchor", .spokes = 3, .atHub = .14f, .atRim = .38f, .metal = 0x9fc4dc, .well = 0x123a56},
      {.name = "ClassicWhite",
       .spokes = 8,
       .atHub = .2f,
       .atRim = .12f,
       .metal = 0xf2f4fa,
       .rim = .80f,
       .well = 0x8a9099,
       .wall = 0xf6f2e6},
      {.name = "Spark",
       .spokes = 8,
       .atHub = .06f,
       .atRim = .28f,
       .metal = 0xffe14a,
       .twist = .45f,
       .glow = .35f},
      {.name = "BrambleClaw",
       .spokes = 7,
       .atHub = .44f,
       .atRim = .08f,
       .metal = 0x7ea05a,
       .twist = .35f,
       .rim = .64f,
       .knobs = 0x3c4a36},
      {.name = "CometRing",
       .spokes = 6,
       .atHub = .1f,
       .atRim = .1f,
       .metal = 0xf4f7ff,
       .rim = .82f,
       .wall = 0x9fd8ff},
      {.name = "VesperStar",
       .spokes = 5,
       .atHub = .48f,
       .atRim = .03f,
       .metal = 0xc79bff,
       .twist = .5f,
       .well = 0x2a1a45},
      {.name = "TempestRotor", .spokes = 8, .atHub = .2f, .atRim = .2f, .metal = 0xa8b6c6, .twist = 1.4f},
      {.name = "IronwoodBlock",
       .spokes = 4,
       .atHub = .48f,
       .atRim = .4f,
       .metal = 0x4a4038,
       .rim = .62f,
       .well = 0xd98a3a,
       .knobs = 0x3a3430},
      {.name = "Doubloon",
       .spokes = 8,
       .atHub = .3f,
       .atRim = .38f,
       .metal = 0xffc23d,
       .dish = .02f,
       .well = 0xa86a12},
      {.name = "QuestionMark",
       .spokes = 3,
       .atHub = .3f,
       .atRim = .3f,
       .metal = 0xff8a1f,
       .twist = .8f,
       .rim = .82f,
       .wall = 0x2fe6ff},
  };
  return designs;
}

engine::Ref<engine::Mesh> MakeTire(const TireDesign& design, Detail detail) {
  constexpr float outside = wheelWidth / 2, edge = wheelWidth * .36f;
  const bool near = detail == Detail::Near, far = detail == Detail::Far;
  // Keep these even: paint alternates by i % 2, and an odd count would put two equal segments side
  // by side where the ring closes.
  const int count = near ? 12 : far ? 6 : 8;
  MeshBuilder mesh;
  // The radius is a share of wheelRadius and turns a share of the full circle, so 0 points to +z
  // and .25 to +y; the axle runs along x.
  auto at = [](float radius, float turns, float x) {
    float angle = 2 * pi * turns;
    return Vec3{x, radius * wheelRadius * std::sin(angle), radius * wheelRadius * std::cos(angle)};
  };
  const Vec3 centre(0), deep{-1, 0, 0};
  // Without a sidewall the face has to reach nearly to the tread, so the other levels do not read
  // design.rim.
  const float rim = near ? design.rim : .98f;
  // A fan from the first corner takes count - 2 triangles: 4 for a far wheel, against 6 around a
  // point in the centre.
  auto cover = [&](float radius, float x, Vec3 inside) {
    for (int i = 1; i < count - 1; i++)
      mesh.Triangle(at(radius, 0, x), at(radius, float(i) / count, x), at(radius, float(i + 1) / count, x),
                    inside);
  };
  for (int i = 0; i < count; i++) {
    float a = float(i) / count, b = float(i + 1) / count;
    mesh.occlusion = .8f;
    mesh.Paint(i % 2 ? design.knobs : 0x1c1d22);
    mesh.Quad(at(1, a, -outside), at(1, b, -outside), at(1, b, edge), at(1, a, edge), centre);
    if (near) {
      // A wall of 0 stands for none chosen, so pure black cannot be asked for.
      mesh.Paint(design.wall ? design.wall : 0x24262c);
      mesh.Quad(at(1, a, edge), at(1, b, edge), at(rim, b, outside), at(rim, a, outside), deep);
      mesh.Paint(design.well);
      // The wedges form a hollow cone that starts at the rim on the outer face and sinks towards
      // the axle, deeper by design.dish.
      mesh.Triangle(at(rim, a, outside), at(rim, b, outside), at(0, 0, edge - design.dish), deep);
    } else if (!far) {
      mesh.Paint(i % 2 ? design.metal : 0x33363d, 0, .2f);
      mesh.Triangle(at(rim, a, edge), at(rim, b, edge), at(0, 0, edge), deep);
    }
  }
  if (far) {
    mesh.Paint(0x5a5f69);
    cover(rim, edge, deep);
  }
  if (!far) {
    mesh.Paint(0x131418);
    cover(1, -outside, centre);
  }
  if (near) {
    mesh.occlusion = 1;
    mesh.Paint(design.metal, design.glow, .35f);
    float hub = edge - design.dish + .03f;
    for (int i = 0; i < design.spokes; i++) {
      auto spoke = [&](float radius, float place, float x) {
        // One unit of place is one spoke's share of the circle, and twist shifts only the outer
        // end. Street has 72 degrees for each spoke: spoke 0 spans -32.4 to 32.4 at the hub and
        // about -.7 to 22.3 at the rim.
        return at(radius, (i + place) / design.spokes, x);
      };
      mesh.Quad(spoke(rim * .97f, design.twist - design.atRim, outside),
                spoke(rim * .97f, design.twist + design.atRim, outside), spoke(.14f, design.atHub, hub),
                spoke(.14f, -design.atHub, hub), deep);
    }
  }
  return mesh.Build(32);
}

}  // namespace models
