/*
 * Shapes the letter tiles and the two-part prize wheel out of single polygons and saves each mesh
 * through Content under its own name. A tile is three plates of eight corners, which AddRing joins
 * along their edges and AddFace closes. What faces the player lies at negative z, and details sit
 * in thin layers, each a few centimetres nearer than the one below, so that they don't share a
 * plane. The box and the wheel both take their measures from wheelRadius, so that the pointer
 * reaches onto the wheel.
 */
#include "tools/models/EventPickUps.h"

#include <array>

#include "tools/models/Letters.h"

namespace models {

namespace {

constexpr uint32_t ink = 0x120a2c, paper = 0xfff3dc, sun = 0xffc414, orange = 0xff8a1f, coral = 0xff4b3e;

/// With its corners cut, facing who comes.
std::array<Vec3, 8> Plate(float half, float cut, float z) {
  const float edge = half - cut;
  return {{{-edge, half, z},
           {edge, half, z},
           {half, edge, z},
           {half, -edge, z},
           {edge, -half, z},
           {-edge, -half, z},
           {-half, -edge, z},
           {-half, edge, z}}};
}
void AddRing(MeshBuilder& mesh, const std::array<Vec3, 8>& from, const std::array<Vec3, 8>& to, Vec3 inside) {
  for (size_t i = 0; i < 8; ++i) mesh.Quad(from[i], from[(i + 1) % 8], to[(i + 1) % 8], to[i], inside);
}
void AddFace(MeshBuilder& mesh, const std::array<Vec3, 8>& corners, Vec3 inside) {
  // Three quads side by side: the top, the middle between corners 7, 2, 3 and 6, and the bottom.
  // This relies on the order of Plate, which starts at the top left.
  mesh.Quad(corners[7], corners[0], corners[1], corners[2], inside);
  mesh.Quad(corners[7], corners[2], corners[3], corners[6], inside);
  mesh.Quad(corners[6], corners[3], corners[4], corners[5], inside);
}

// ---- Letters ----

/// It doesn't turn: who comes at full speed has a second to read it.
engine::Ref<engine::Mesh> LetterTile(char letter) {
  constexpr float half = .85f, cut = .22f, deep = .16f, edge = .11f;
  constexpr Vec3 inside{0, 0, 0};
  // The face is .11 smaller all round and .03 nearer than the front, so the ring between them is a
  // bevel; the letter floats another .02 before it.
  const auto front = Plate(half, cut, -deep), back = Plate(half, cut, deep),
             face = Plate(half - edge, cut - edge * .4f, -deep - .03f);
  MeshBuilder mesh;
  mesh.Paint(0xe08a00, .4f);
  AddRing(mesh, front, back, inside);
  AddFace(mesh, back, inside);
  mesh.Paint(sun, .45f);
  AddRing(mesh, front, face, inside);
  mesh.Paint(paper, .3f);
  AddFace(mesh, face, inside);
  mesh.Paint(ink);
  AddLetter(mesh, letter, {0, 0, -deep - .05f}, 1.23f);
  return mesh.Build();
}

// ---- The jackpot ----

constexpr float wheelRadius = .88f, boxHalf = .78f, boxDeep = .42f;

engine::Ref<engine::Mesh> JackpotBox() {
  // The pointer hangs .12 before the box, which leaves room for the wheel, .06 deep. Its tip ends
  // at .55, inside the rim at .76.
  constexpr float front = boxDeep + .12f, tip = wheelRadius * .62f, top = wheelRadius + .17f;
  MeshBuilder mesh;
  mesh.Paint(orange, .5f);
  mesh.Box({0, 0, 0}, {boxHalf, boxHalf, boxDeep});
  mesh.Paint(ink);
  mesh.Triangle({-.24f, top, -front}, {.24f, top, -front}, {0, tip, -front}, {0, 0, 0});
  mesh.Paint(paper, .8f);
  mesh.Triangle({-.14f, top - .06f, -front - .02f}, {.14f, top - .06f, -front - .02f},
                {0, tip + .13f, -front - .02f}, {0, 0, 0});
  return mesh.Build();
}

/// Turns about its z axis.
engine::Ref<engine::Mesh> JackpotWheel() {
  constexpr int sides = 16;
  constexpr float rim = wheelRadius * .86f, hub = .2f;
  constexpr uint32_t colors[] = {coral, paper, sun, paper};
  MeshBuilder mesh;
  auto at = [](int i, float radius, float z) {
    float angle = 2 * pi * float(i) / sides;
    return Vec3{std::sin(angle) * radius, std::cos(angle) * radius, z};
  };
  constexpr Vec3 behind{0, 0, 1};
  for (int i = 0; i < sides; ++i) {
    mesh.Paint(ink);
    mesh.Quad(at(i, wheelRadius, 0), at(i + 1, wheelRadius, 0), at(i + 1, rim, -.04f), at(i, rim, -.04f),
              behind);
    // Two sides share a colour, so 16 sides make eight fields: 0 and 1 are coral, 2 and 3 paper, 4
    // and 5 sun.
    mesh.Paint(colors[i / 2 % 4], .42f);
    mesh.Triangle(at(i, rim, -.04f), at(i + 1, rim, -.04f), {0, 0, -.04f}, behind);
  }
  mesh.Paint(ink);
  for (int i = 0; i < sides; i += 4)
    mesh.Triangle(at(i, hub, -.06f), at(i + 4, hub, -.06f), {0, 0, -.06f}, behind);
  return mesh.Build();
}

}  // namespace

void SaveEventPickUps(Content& content) {
  content.Save("JackpotBox", *JackpotBox());
  content.Save("JackpotWheel", *JackpotWheel());
  for (char letter = 'A'; letter <= 'Z'; ++letter)
    content.Save(std::string("Letters/") + letter, *LetterTile(letter));
}

}  // namespace models
