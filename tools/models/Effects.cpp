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
    Vec2 place = Vec2(x + .5f - width / 2, y + .5f - height / 2) * .05f;
    Vec2 outside = glm::abs(place) - Vec2(.62f, 1.85f);  // of the tubes
    float away = glm::length(glm::max(outside, Vec2(0))) + std::min(std::max(outside.x, outside.y), 0.f);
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
    float angle = random.Between(-.6f, .6f) + i % 2 * pi, away = random.Between(2.6f, 6);
    Vec3 from{std::cos(angle) * away, std::sin(angle) * away * .8f + .3f, random.Between(1, 30)};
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
    for (Vec2 corner : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{-1, 1}}) {
      v.uv = corner;
      vertices.push_back(v);
    }
    for (uint32_t k : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + k);
  }
  auto mesh = engine::New<engine::Mesh>();
  mesh->Set(std::move(vertices), std::move(indices));
  return mesh;
}

engine::Ref<engine::Mesh> Coin() {
  MeshBuilder mesh;
  constexpr int sides = 8;
  for (int i = 0; i < sides; i++) {
    auto ring = [&](int k, float radius, float z) {
      return Vec3{std::cos(2 * pi * k / sides) * radius, std::sin(2 * pi * k / sides) * radius, z};
    };
    mesh.Paint(0xffd84a, .27f, .63f);
    mesh.Quad(ring(i, .55f, -.08f), ring(i + 1, .55f, -.08f), ring(i + 1, .55f, .08f), ring(i, .55f, .08f),
              {0, 0, 0});
    mesh.Quad(ring(i, .55f, -.08f), ring(i + 1, .55f, -.08f), ring(i + 1, .40f, -.10f), ring(i, .40f, -.10f),
              {0, 0, 1});
    mesh.Paint(0xff9d1c, .16f, .63f);
    mesh.Triangle(ring(i, .40f, -.06f), ring(i + 1, .40f, -.06f), {0, 0, -.06f}, {0, 0, 1});
  }
  mesh.Paint(0xfff2b0, .71f);
  mesh.Quad({-.12f, 0, -.11f}, {0, -.26f, -.11f}, {.12f, 0, -.11f}, {0, .26f, -.11f}, {0, 0, 1});
  return mesh.Build();
}

}  // namespace models
