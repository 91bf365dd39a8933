/*
 * Builds the meshes that mark the start, the finish and the boosts of a track. MakePortal sets two
 * posts and a beam for both kinds, gives the beam either chequers or stripes with four dark lamps,
 * and lays a chequered line on the road. MakeStartLamp draws a lit lamp through the same Lamp
 * function, so that it fits over its dark twin.
 */
#include "tools/models/Portal.h"

#include "tools/models/Track.h"

namespace models {

namespace {

constexpr float reach = Track::halfWidth + .7f;  // of its posts, from the middle of the road

/// Squares of two colours, in a rectangle that is spanned from its lower left corner.
void Chequers(MeshBuilder& mesh, Vec3 corner, Vec3 right, Vec3 up, int columns, int rows, Vec3 behind,
              const WarningColors& colors) {
  Vec3 x = right / float(columns), y = up / float(rows);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      bool light = (row + column) % 2;
      mesh.Paint(light ? 0xffffff : colors.dark, light ? colors.glow * .45f : 0);
      Vec3 at = corner + x * float(column) + y * float(row);
      mesh.Quad(at, at + x, at + x + y, at + y, behind);
    }
}

void Post(MeshBuilder& mesh, float x, const WarningColors& colors) {
  mesh.Paint(colors.dark);
  mesh.Box({x, 3.5f, 0}, {.32f, 3.5f, .32f}, MeshBuilder::NoBottom, .8f);
  // Glows by at least .5, also where the track's colours glow less.
  mesh.Paint(colors.light, std::max(colors.glow, .5f));
  mesh.Quad({x - .12f, .3f, -.36f}, {x + .12f, .3f, -.36f}, {x + .1f, 4.8f, -.36f}, {x - .1f, 4.8f, -.36f},
            {x, 2, 0});
  mesh.Paint(colors.lamp, 1);
  mesh.Lathe({x, 7, 0}, 5, {{.34f, 0}, {.34f, .3f}, {0, .6f}});
}

// The face of the beam. `front` lies 6 cm before the beam itself, which reaches to .24, so that
// the two don't flicker through each other.
constexpr float low = 4.9f, high = 6.7f, front = -.3f;

/// One of the four over the start.
void Lamp(MeshBuilder& mesh, int index, float radius, float before) {
  // Index 0 to 3 gives x = -2.25, -.75, .75 and 2.25. A larger `before` brings the lamp closer to
  // those who come.
  const Vec3 middle{(index - 1.5f) * 1.5f, (low + high) / 2, front - before};
  for (int k = 0; k < 8; ++k) {
    auto rim = [&](int at) {
      return middle + Vec3{std::cos(pi * at / 4), std::sin(pi * at / 4), 0} * radius;
    };
    mesh.Triangle(middle - Vec3{0, 0, .02f}, rim(k), rim(k + 1), {});
  }
}

}  // namespace

engine::Ref<engine::Mesh> MakeStartLamp(int index) {
  MeshBuilder mesh;
  mesh.Paint(startLamps[index].color, 1);
  // Larger than the dark lamp (.52) and 4 cm before it, so that it covers it wholly. `index` must
  // be one of startLamps.
  Lamp(mesh, index, .56f, .2f);
  return mesh.Build();
}

engine::Ref<engine::Mesh> MakePortal(Portal kind, const WarningColors& colors) {
  MeshBuilder mesh;
  for (float side : {-1.f, 1.f}) Post(mesh, side * reach, colors);
  mesh.Paint(colors.dark);
  mesh.Box({0, (low + high) / 2, 0}, {reach, (high - low) / 2 + .12f, .24f});
  if (kind == Portal::Finish) {
    for (float side : {front, -front})  // the cars are also seen from beyond the line
      Chequers(mesh, {-reach, low, side}, {2 * reach, 0, 0}, {0, high - low, 0}, 15, 2, {}, colors);
  } else {
    Stripes(mesh, {{-reach, low, front}, {reach, low, front}, {reach, high, front}, {-reach, high, front}},
            15, colors);
    for (int i = 0; i < int(std::size(startLamps)); ++i) {
      mesh.Paint(colors.dark);
      mesh.Box({(i - 1.5f) * 1.5f, (low + high) / 2, front - .08f}, {.75f, .8f, .06f}, MeshBuilder::NoEnds);
      mesh.Paint(0x4a4560);
      Lamp(mesh, i, .52f, .16f);
    }
  }
  constexpr float half = Track::halfWidth, above = .04f;
  Chequers(mesh, {-half, above, -.7f}, {2 * half, 0, 0}, {0, 0, 1.4f}, 14, 2, {0, -9, 0}, colors);
  return mesh.Build();
}

engine::Ref<engine::Mesh> MakeBoost() {
  constexpr float half = 1.7f, length = 5, above = .05f;
  MeshBuilder mesh;
  mesh.TexturedQuad(
      {{-half, above, -length}, {half, above, -length}, {half, above, length}, {-half, above, length}},
      {{-half, 0}, {half, 0}, {half, 2 * length}, {-half, 2 * length}}, {0, -9, 0});
  // What follows goes into the second part, so that the field keeps the first for itself.
  mesh.part = 1;
  mesh.Paint(0x2ff0ff, 1);
  for (int i = 0; i < 3; ++i) {  // arrows are seen from afar, above the camera
    // The arrows hang at z = -5, 0 and 5, each .85 m higher than the one before, so that a near
    // one doesn't hide those beyond it.
    auto at = [&](float side, float x, float y) { return Vec3{side * x, y + i * .85f, (i - 1) * length}; };
    for (float side : {-1.f, 1.f})
      mesh.Quad(at(side, 0, 4.2f), at(side, 0, 4.65f), at(side, 1.3f, 3.95f), at(side, 1.3f, 3.5f),
                {0, 2, 99});
  }
  return mesh.Build();
}

}  // namespace models
