#include "tools/models/Effects.h"

namespace models {

engine::Ref<engine::Mesh> CarShadow() {
  constexpr float x = 1.45f, z = 2.95f;
  MeshBuilder mesh;
  mesh.Paint(0x06061a);
  mesh.SoftQuad({-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z});
  return mesh.Build();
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
