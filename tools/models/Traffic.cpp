/*
 * Builds the meshes of four slow vehicles and hands each to the content store. SaveTraffic gives
 * Save a name and a drawing function. Save runs it on a fresh MeshBuilder, checks the triangle
 * count and stores the result under Traffic/. The drawing functions extrude a side outline to a
 * half width, then lay windows, lamps, bumpers and wheels on it. Paint is state of the builder, so
 * each colour is set before the faces that wear it.
 */
#include "tools/models/Traffic.h"

#include "engine/core/Error.h"
#include "tools/models/Obstacle.h"

namespace models {

namespace {

constexpr uint32_t glass = 0x2a3c50, bumper = 0x4a505c;
constexpr WarningColors warning{0xffc21f, 0x1c2838, .4f, 0xff8a2a};

/// What one sees of it for a second: a flat tail with a window and two lamps.
struct Tail {
  float halfWidth, z;
  Vec2 window, lamps;  // from and to, above the road
  float lampWidth = .3f, lampsOut = .04f;
};
void AddTail(MeshBuilder& mesh, const Tail& tail) {
  auto plate = [&](float left, float right, Vec2 height, float out) {
    mesh.Quad({left, height.x, tail.z - out}, {right, height.x, tail.z - out},
              {right, height.y, tail.z - out}, {left, height.y, tail.z - out}, {0, height.x, tail.z + 1});
  };
  const float edge = tail.halfWidth - .12f;
  mesh.Paint(glass, 0, .5f);
  plate(-edge - .02f, edge + .02f, tail.window, .02f);
  mesh.Paint(0xff3020, 1);
  for (float side : {-1.f, 1.f}) {
    const float outer = side * edge, inner = side * (edge - tail.lampWidth);
    // On the left side outer is the smaller value, on the right the larger, so they are sorted for
    // plate. A half width of .78 and lamps .36 wide give -.66 to -.30 and .30 to .66.
    plate(std::min(outer, inner), std::max(outer, inner), tail.lamps, tail.lampsOut);
  }
}

/// A band of glass on both sides: from and to along the way, and above the road.
void AddSideWindows(MeshBuilder& mesh, float halfWidth, Vec2 along, Vec2 height, float lean = 0) {
  mesh.Paint(glass, 0, .5f);
  for (float side : {-1.f, 1.f}) {
    // The glass stands .02 outside the wall, or the two would lie in one plane. A lean draws the
    // top edge in and shortens it at both ends by the same amount.
    const float low = side * (halfWidth + .02f), high = side * (halfWidth - lean + .02f);
    mesh.Quad({low, height.x, along.x}, {low, height.x, along.y}, {high, height.y, along.y - lean},
              {high, height.y, along.x + lean}, {0, height.x, (along.x + along.y) / 2});
  }
}

void AddWheels(MeshBuilder& mesh, float halfWidth, float rear, float front, float radius) {
  for (float z : {rear, front})
    for (float x : {-halfWidth + .13f, halfWidth - .13f}) AddWheel(mesh, x, z, radius);
}

/// A family's car: tall, narrow, and as exciting as a fridge. 1.8 m wide, 4 m long.
void DrawCar(MeshBuilder& mesh, uint32_t low, uint32_t high) {
  constexpr float half = .88f, roof = .76f;
  mesh.PaintUpwards(low, high, .3f, 1.6f);
  Extrude(mesh, {{-2, .3f}, {-2, .98f}, {.9f, 1}, {1.9f, .86f}, {2, .3f}}, half);
  // The cabin starts slightly below the top of the body, at .97 under .98, so no gap opens between
  // them.
  Extrude(mesh, {{-1.95f, .97f}, {-1.86f, 1.62f}, {.25f, 1.62f}, {.95f, .98f}}, roof);
  mesh.Paint(bumper);
  mesh.Box({0, .42f, -2.03f}, {half, .12f, .08f}, MeshBuilder::NoTop);
  AddSideWindows(mesh, roof, {-1.75f, .75f}, {1.03f, 1.5f});
  // Lamps need .08 here: the cabin's tail is at -1.95 but the body below it reaches -2, and -2.03
  // just clears it.
  AddTail(mesh, {roof + .02f, -1.95f, {1.06f, 1.5f}, {.62f, .92f}, .36f, .08f});
  AddWheels(mesh, half, -1.25f, 1.25f, .33f);
}

/// 2 m wide, 2.3 m high, 5 m long.
void DrawVan(MeshBuilder& mesh, uint32_t low, uint32_t high, uint32_t band) {
  constexpr float half = .98f;
  mesh.PaintUpwards(low, high, .35f, 2.3f);
  Extrude(mesh, {{-2.5f, .35f}, {-2.45f, 2.3f}, {1.2f, 2.3f}, {1.95f, 1.3f}, {2.5f, 1.1f}, {2.5f, .35f}},
          half);
  mesh.Paint(band);
  mesh.Box({0, .78f, -.3f}, {half + .02f, .14f, 2.24f}, MeshBuilder::Closed);
  mesh.Paint(bumper);
  mesh.Box({0, .42f, -2.53f}, {half, .12f, .08f}, MeshBuilder::NoTop);
  // An upright bar from .5 to 2.1 splits the tail in two. It reaches -2.53, past the window at
  // -2.51.
  mesh.Box({0, 1.3f, -2.5f}, {.02f, .8f, .03f}, MeshBuilder::NoBottom);
  AddSideWindows(mesh, half, {.35f, 1.35f}, {1.4f, 2});
  AddTail(mesh, {half, -2.49f, {1.45f, 2.05f}, {.66f, 1.24f}, .16f});
  AddWheels(mesh, half, -1.5f, 1.6f, .36f);
}

/// Deadly, and marked like all that is. 2.5 m wide, 3 m high, 9 m long.
void DrawBus(MeshBuilder& mesh, uint32_t low, uint32_t high) {
  constexpr float half = 1.25f, tail = -4.5f;
  mesh.PaintUpwards(low, high, .4f, 3);
  Extrude(mesh, {{tail, .4f}, {tail, 3}, {4.2f, 3}, {4.5f, 1.4f}, {4.5f, .4f}}, half);
  AddSideWindows(mesh, half, {tail + .4f, 3.9f}, {1.55f, 2.5f});
  AddTail(mesh, {half, tail, {1.75f, 2.6f}, {1.18f, 1.5f}, .36f});
  const float z = tail - .03f;
  Stripes(mesh, {{-half, .45f, z}, {half, .45f, z}, {half, 1.1f, z}, {-half, 1.1f, z}}, 7, warning);
  mesh.Paint(warning.lamp, 1);
  // The lamps reach down to 2.98, into the roof at 3, so their open bottoms stay hidden.
  for (float x : {-.95f, .95f}) mesh.Box({x, 3.08f, tail + .2f}, {.16f, .1f, .14f}, MeshBuilder::NoBottom);
  AddWheels(mesh, half, tail + 1.6f, 2.9f, .48f);
}

template <typename Draw>
void Save(Content& content, const std::string& name, Draw draw) {
  constexpr int most = 220;
  MeshBuilder mesh;
  draw(mesh);
  // Exactly 220 triangles still pass. The check comes before saving, so a model that is too big
  // isn't stored, and the error also stops those after it.
  if (mesh.Triangles() > most)
    throw engine::Error(name + " has " + std::to_string(mesh.Triangles()) + " triangles: too many.");
  content.Save("Traffic/" + name, *mesh.Build());
}

}  // namespace

void SaveTraffic(Content& content) {
  Save(content, "Car", [](MeshBuilder& mesh) { DrawCar(mesh, 0xa89e90, 0xe8dfd0); });
  Save(content, "Hatch", [](MeshBuilder& mesh) { DrawCar(mesh, 0x6c7c8c, 0xa9bac6); });
  Save(content, "Van", [](MeshBuilder& mesh) { DrawVan(mesh, 0xb4b4b8, 0xf0eeea, 0x8a97a4); });
  Save(content, "Bus", [](MeshBuilder& mesh) { DrawBus(mesh, 0x9aa48c, 0xdfe4cf); });
}

}  // namespace models
