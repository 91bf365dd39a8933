/*
 * Makes meshes and one texture from constants and formulas, each function giving back a finished
 * result. Most meshes go through a MeshBuilder, whose paint, occlusion and place are state that
 * holds for the shapes added after them, so the order of the calls matters. Flakes fills its
 * vertices and indices by hand instead. The chest functions share two helpers and the hinge
 * constants, so that the separate box and lid fit together just as the whole chest does.
 */
#include "tools/models/Effects.h"

namespace models {

engine::Ref<engine::Mesh> CarShadow() {
  constexpr float x = 1.45f, z = 2.95f;
  MeshBuilder mesh;
  mesh.Paint(0x06061a);
  mesh.SoftQuad({-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z});
  return mesh.Build();
}

engine::Ref<engine::Texture> NeonGlow() {
  constexpr int width = 68, height = 124;  // 5 cm a pixel
  return engine::Texture::Draw(width, height, [](int x, int y) {
    // The centre of the pixel, measured from the middle of the picture, which covers 3.4 by 6.2 m.
    Vec2 place = Vec2(x + .5f - width / 2.f, y + .5f - height / 2.f) * .05f;
    Vec2 outside = glm::abs(place) - Vec2(.62f, 1.85f);  // of the tubes
    // Signed distance to the rectangle of the tubes: positive outside, negative inside. The first
    // term is zero inside, the second zero outside.
    float away = glm::length(glm::max(outside, Vec2(0))) + std::min(std::max(outside.x, outside.y), 0.f);
    // Outside, the light falls to nothing at 1.05 m, just before the border: the outermost column
    // has its centre at 1.675, so away is 1.055 there and the picture has no visible edge. Inside,
    // it sinks from 1 at the tubes to .35 at .4 m and stays so to the middle.
    float light = away > 0 ? std::pow(std::max(0.f, 1 - away / 1.05f), 2.2f)
                           : Mix(.35f, 1, Clamp(1 + away / .4f, 0, 1));
    return engine::Color{1, 1, 1, light};
  });
}

engine::Ref<engine::Mesh> AirStreaks() {
  constexpr float thickness = .026f;
  MeshBuilder mesh;
  Random random(3);
  mesh.Paint(0xffffff);
  mesh.occlusion = .26f;
  for (int i = 0; i < 30; i++) {
    // Even streaks go to the right, odd ones to the left. With at most .6 radians of slope and at
    // least 2.6 of distance, none comes nearer to the middle than about 2.1 in x.
    float angle = random.Between(-.6f, .6f) + i % 2 * pi, away = random.Between(2.6f, 6);
    Vec3 from{std::cos(angle) * away, std::sin(angle) * away * .8f + .3f, random.Between(1, 30)};
    // Along the circle around the z axis, so the flat side is turned towards the middle. The
    // streak is twice the thickness wide.
    Vec3 side{-std::sin(angle) * thickness, std::cos(angle) * thickness, 0};
    Vec3 reach{0, 0, random.Between(2, 5)};
    mesh.SoftQuad(from - side, from + side, from + side + reach, from - side + reach);
  }
  return mesh.Build();
}

engine::Ref<engine::Mesh> Flakes() {
  constexpr int count = 320;
  std::vector<engine::Vertex> vertices;
  std::vector<uint32_t> indices;
  Random random(7);
  for (uint32_t i = 0; i < count; i++) {
    engine::Vertex v;
    v.position = {random.Between(-12, 12), random.Between(-6, 6), random.Between(-12, 12)};
    v.SetColor({1, 1, 1, random.Between(.5f, 1)});  // its size
    // All four corners keep the flake's one position, so the quads have no area as stored. Only uv
    // tells the corners apart, and whatever draws them has to spread them by it.
    for (Vec2 corner : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{-1, 1}}) {
      v.uv = corner;
      vertices.push_back(v);
    }
    // Two triangles over the flake's own four vertices: flake 2 uses 8, 9, 10 and 8, 10, 11.
    for (uint32_t k : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + k);
  }
  auto mesh = engine::New<engine::Mesh>();
  mesh->Set(std::move(vertices), std::move(indices));
  return mesh;
}

// A part from 0 to 2 gives three of the nine rings: part 1 makes rings 3, 4 and 5. Radius, height
// and turn follow from the ring's number in the whole, so the three meshes stack up when put at
// the same place.
engine::Ref<engine::Mesh> Whirl(int part) {
  constexpr int rings = 9, ofPart = 3, sides = 11;
  constexpr uint32_t colors[3] = {0xb8a08c, 0xd8c4a4, 0x9c8a90};
  MeshBuilder mesh;
  for (int ring = part * ofPart; ring < (part + 1) * ofPart; ++ring) {
    // The square keeps the foot narrow and flares the top: .8 at ring 0, 1.75 at ring 4, 4.6 at
    // ring 8.
    const float share = float(ring) / (rings - 1), radius = .8f + 3.8f * share * share;
    const float height = 13.f * float(ring) / rings, thick = 2.1f;  // each hides in the next one's foot
    // Each leans another way and off the middle, so that it is seen to turn.
    const float turn = float(ring) * 2.4f;
    // The ring leans 8 degrees about its own foot first and is then moved; the other order would
    // swing it around the origin.
    mesh.place = At({std::cos(turn) * .22f * radius, height, std::sin(turn) * .22f * radius}) *
                 glm::mat4_cast(engine::AngleAxis(8, {std::sin(turn), 0, std::cos(turn)}));
    mesh.Paint(colors[ring % 3], .12f);
    mesh.Lathe({}, sides,
               {{radius * .6f, 0}, {radius, thick * .5f}, {radius * .9f, thick}, {0, thick * .9f}});
  }
  return mesh.Build();
}

engine::Ref<engine::Mesh> Shard() {
  // The first three corners are the lower face, the last three the upper one, in matching order:
  // corner i lies below corner 3 + i, and the side quads rely on that.
  constexpr Vec3 corners[6] = {{-.5f, -.1f, -.3f}, {.5f, -.15f, -.2f}, {.1f, -.1f, .4f},
                               {-.4f, .15f, -.2f}, {.45f, .1f, -.25f}, {0, .15f, .3f}};
  constexpr uint32_t colors[5] = {0xfff0dc, 0xff5a2a, 0xffc23a, 0xff5a2a, 0x3a3550};
  MeshBuilder mesh;
  mesh.Paint(colors[0], .15f);
  mesh.Triangle(corners[0], corners[1], corners[2], {});
  mesh.Paint(colors[1], .15f);
  mesh.Triangle(corners[3], corners[4], corners[5], {});
  for (int i = 0; i < 3; ++i) {
    int next = (i + 1) % 3;
    mesh.Paint(colors[2 + i], .1f);
    mesh.Quad(corners[i], corners[next], corners[3 + next], corners[3 + i], {});
  }
  return mesh.Build();
}

/// Thick, and with two faces: it turns, and must be seen from everywhere.
engine::Ref<engine::Mesh> Coin() {
  MeshBuilder mesh;
  constexpr int sides = 8;
  constexpr float half = .12f;  // of its thickness
  for (int i = 0; i < sides; i++) {
    auto ring = [&](int k, float radius, float z) {
      return Vec3{std::cos(2 * pi * k / sides) * radius, std::sin(2 * pi * k / sides) * radius, z};
    };
    mesh.Paint(0xffc22e, .45f, .63f);
    mesh.Quad(ring(i, .55f, -half), ring(i + 1, .55f, -half), ring(i + 1, .55f, half), ring(i, .55f, half),
              {0, 0, 0});
    for (float face : {-1.f, 1.f}) {
      // The inner face lies .04 deeper than the raised rim around it, on both sides of the coin.
      const float rim = face * (half + .02f), ground = face * (half - .02f);
      mesh.Paint(0xffd84a, .27f, .63f);
      mesh.Quad(ring(i, .55f, face * half), ring(i + 1, .55f, face * half), ring(i + 1, .40f, rim),
                ring(i, .40f, rim), {0, 0, 0});
      mesh.Paint(0xff9d1c, .16f, .63f);
      mesh.Triangle(ring(i, .40f, ground), ring(i + 1, .40f, ground), {0, 0, ground}, {0, 0, 0});
    }
  }
  // The mark stands .01 beyond the rim, so neither rim nor ground can cover it.
  mesh.Paint(0xfff2b0, .71f);
  for (float z : {-half - .03f, half + .03f})
    mesh.Quad({-.12f, 0, z}, {0, -.26f, z}, {.12f, 0, z}, {0, .26f, z}, {0, 0, 0});
  return mesh.Build();
}

engine::Ref<engine::Mesh> MysteryBox() {
  constexpr float half = .6f, front = half + .02f;
  // Five joined strokes make the hook of a question mark, the sixth its dot. The ends of a stroke
  // must differ, as its direction is normalized.
  const Vec2 strokes[][2] = {{{-.24f, .2f}, {-.12f, .36f}}, {{-.12f, .36f}, {.14f, .36f}},
                             {{.14f, .36f}, {.24f, .16f}},  {{.24f, .16f}, {0, -.04f}},
                             {{0, -.04f}, {0, -.16f}},      {{0, -.27f}, {0, -.38f}}};
  constexpr float thickness = .065f;
  MeshBuilder mesh;
  mesh.PaintUpwards(0x5a28d8, 0x9a6bff, -half, half);
  mesh.Box({0, 0, 0}, {half, half, half});
  mesh.Paint(0xffd23f, .6f);
  for (int side = 0; side < 4; side++) {
    // The mark is drawn at -z and turned in quarters onto the four upright sides. The box was
    // added before place changed and isn't turned.
    mesh.place = glm::mat4_cast(engine::AngleAxis(90.f * side, engine::up));
    for (const auto& [from, to] : strokes) {
      // Thickness goes to both sides of the line, so a stroke is .13 wide.
      Vec2 along = glm::normalize(to - from), across = Vec2(-along.y, along.x) * thickness;
      auto at = [&](Vec2 p) { return Vec3{p, -front}; };
      mesh.Quad(at(from - across), at(to - across), at(to + across), at(from + across), {0, 0, 0});
    }
  }
  return mesh.Build();
}

namespace {

constexpr Vec3 chestHalf{.7f, .28f, .45f}, chestHinge{0, .06f, chestHalf.z};

void AddChestBox(MeshBuilder& mesh) {
  mesh.Paint(0xff4b3e, .34f);
  mesh.Box({0, -.22f, 0}, chestHalf);
  mesh.Paint(0xffc414, .5f, .6f);
  for (float x : {-.42f, .42f}) mesh.Box({x, -.22f, 0}, {.1f, .29f, chestHalf.z + .03f});
  // From .01 to .15 in height, so it rises .09 above the box's edge and into the hollow of the
  // lid's place.
  mesh.Box({0, .08f, 0}, {chestHalf.x * .9f, .07f, chestHalf.z * .86f}, MeshBuilder::NoBottom,
           .6f);  // what it holds
  mesh.Paint(0x1e1440, .3f);
  mesh.Box({0, .03f, -chestHalf.z}, {chestHalf.x + .02f, .035f, .05f});
}

/// It turns about its own x axis.
void AddChestLid(MeshBuilder& mesh) {
  mesh.Paint(0xff5a4a, .42f);
  // The lid reaches from z 0 to -.9, with its back lower edge on the x axis. Centred on the origin
  // instead, it would turn about its middle and not its hinge.
  mesh.Box({0, .2f, -chestHalf.z}, {chestHalf.x, .2f, chestHalf.z}, 0, .72f);
  mesh.Paint(0xffc414, .5f, .6f);
  for (float x : {-.42f, .42f})
    mesh.Box({x * .93f, .21f, -chestHalf.z}, {.1f, .22f, chestHalf.z + .03f}, 0, .74f);
  mesh.Paint(0xfff3dc, .8f);
  mesh.Box({0, 0, -2 * chestHalf.z - .05f}, {.14f, .15f, .05f});
  mesh.Paint(0x1e1440, .3f);
  mesh.Box({0, 0, -2 * chestHalf.z - .1f}, {.03f, .07f, .01f});
}

}  // namespace

engine::Ref<engine::Mesh> ChestBox() {
  MeshBuilder mesh;
  AddChestBox(mesh);
  return mesh.Build();
}

// Left with the hinge at the origin, so it has to be put at chestHinge to sit on ChestBox.
engine::Ref<engine::Mesh> ChestLid() {
  MeshBuilder mesh;
  AddChestLid(mesh);
  return mesh.Build();
}

engine::Ref<engine::Mesh> TreasureChest() {
  MeshBuilder mesh;
  AddChestBox(mesh);
  mesh.place = glm::translate(Mat4(1), chestHinge);
  AddChestLid(mesh);
  return mesh.Build();
}

engine::Ref<engine::Mesh> Shield() {
  MeshBuilder mesh;
  mesh.Paint(0xffffff);
  std::vector<Vec2> profile;
  for (int i = 0; i <= 7; i++) {
    float height = -.35f + 1.35f * i / 7;  // open below, where the road is
    // Radius of a unit sphere at this height. The max keeps rounding at the top, where height is
    // 1, from giving the root of a negative number.
    profile.push_back({std::sqrt(std::max(0.f, 1 - height * height)), height});
  }
  mesh.place = glm::scale(Mat4(1), Vec3(1.5f, 1.25f, 2.7f));
  mesh.Lathe({0, 0, 0}, 14, profile);
  return mesh.Build(180);
}

engine::Ref<engine::Mesh> Arch() {
  constexpr int parts = 18;
  constexpr float inner = 1.36f, outer = 1.5f;
  MeshBuilder mesh;
  mesh.Paint(0xffffff);
  auto at = [](int i, float radius) {
    // Runs from pi down to 0, so from -x over the top to +x, in steps of 10 degrees.
    float angle = pi - pi * i / parts;
    return Vec3{std::cos(angle) * radius, std::sin(angle) * radius, 0};
  };
  for (int i = 0; i < parts; i++) {
    // The texture runs once along the whole arch, with .5 at the top, and across from the inner to
    // the outer edge. Neighbouring parts share their values, so no seam shows.
    float from = float(i) / parts, to = float(i + 1) / parts;
    mesh.TexturedQuad({at(i, inner), at(i + 1, inner), at(i + 1, outer), at(i, outer)},
                      {{from, 0}, {to, 0}, {to, 1}, {from, 1}}, {0, 0, 1});
  }
  return mesh.Build();
}

}  // namespace models
