/*
 * Checks the collider shapes and the triangle mesh by themselves, without a scene or a physics
 * step. The shape tests fill a table with shapes placed by At, some of them over a mesh from
 * Floor, and a loop compares what Overlap, Raycast or ClosestPoint answers with the expected
 * value. The mesh tests shoot rays straight at a TriangleMesh: along its seams, between stacked
 * layers and at an empty one.
 */
#include "engine/physics/ColliderShape.h"

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/physics/TriangleMesh.h"

using namespace engine;

static Stand At(Vec3 place, float degrees = 0, Vec3 axis = up) {
  return {place, glm::mat3_cast(glm::angleAxis(glm::radians(degrees), glm::normalize(axis)))};
}

/// A floor of 20 by 20 squares of 1 m, around the origin, with waves when `height` isn't 0.
static TriangleMesh Floor(float height = 0) {
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  for (int z = 0; z <= 20; ++z) {
    for (int x = 0; x <= 20; ++x) vertices.push_back({x - 10, height * std::sin(float(x + z)), z - 10});
  }
  for (uint32_t z = 0; z < 20; ++z) {
    for (uint32_t x = 0; x < 20; ++x) {
      // A row holds 21 vertices, one more than its squares, so i + 21 is the neighbour one row on
      // in z. The first square gives the triangles 0, 21, 1 and 1, 21, 22, which share a diagonal
      // and wind the same way.
      const uint32_t i = z * 21 + x;
      indices.insert(indices.end(), {i, i + 21, i + 1, i + 1, i + 21, i + 22});
    }
  }
  return TriangleMesh(vertices, indices);
}

TEST(ColliderShape, OverlapsWhatItTouches) {
  const ColliderShape box = ColliderShape::Box(At({0, 0, 0}), {1, 1, 1});
  // Box takes half extents, so unturned boxes meet up to a distance of 2. Turned by 45 degrees, a
  // corner reaches 1.414 and gets from 2.3 to 0.886, inside the box. The bar can be told apart
  // only on the axis across two edges: along the diagonal the box reaches 1.414 and the bar 0.283,
  // together 1.697, while the bar's centre lies at 1.754 in its first row and at 1.640 in the
  // second.
  struct {
    const char* what;
    ColliderShape other;
    bool overlaps;
  } cases[] = {
      {"a box at its side", ColliderShape::Box(At({1.9f, 0, 0}), {1, 1, 1}), true},
      {"a box just beyond", ColliderShape::Box(At({2.1f, 0, 0}), {1, 1, 1}), false},
      {"a turned box whose corner reaches in", ColliderShape::Box(At({2.3f, 0, 0}, 45), {1, 1, 1}), true},
      {"a turned box whose bounds alone reach in", ColliderShape::Box(At({2.1f, 0, 2.1f}, 45), {1, 1, 1}),
       false},
      {"a bar whose edge passes one of its edges",
       ColliderShape::Box(At({1.24f, 1.24f, 0}, -45, forward) * At({0, 0, 0}, 45, right), {3, 0.2f, 0.2f}),
       false},
      {"the same bar, closer",
       ColliderShape::Box(At({1.16f, 1.16f, 0}, -45, forward) * At({0, 0, 0}, 45, right), {3, 0.2f, 0.2f}),
       true},
      {"a small box inside", ColliderShape::Box(At({0.2f, 0, 0}, 30), {0.1f, 0.1f, 0.1f}), true},
      {"a sphere at its side", ColliderShape::Sphere({1.9f, 0, 0}, 1), true},
      {"a sphere off its corner", ColliderShape::Sphere({1.7f, 1.7f, 1.7f}, 1), false},
  };
  for (const auto& [what, other, overlaps] : cases) {
    EXPECT_EQ(Overlap(box, other), overlaps) << what;
    // The answer must not depend on which of the two shapes comes first.
    EXPECT_EQ(Overlap(other, box), overlaps) << what;
  }
}

TEST(ColliderShape, OverlapsTheTrianglesOfAMesh) {
  const TriangleMesh floor = Floor();
  const ColliderShape ground =
      ColliderShape::Mesh(At({0, 5, 0}, 90, {1, 0, 0}), floor);  // stands upright, facing forward
  // The mesh now fills the plane z = 0, with x from -10 to 10 and y from -5 to 15. The turned box
  // stands 1.4 away and reaches 1.414, and the box beside starts at x = 10.1, just past the rim.
  struct {
    const char* what;
    ColliderShape other;
    bool overlaps;
  } cases[] = {
      {"a box through it", ColliderShape::Box(At({3.3f, 5, 0.9f}), {1, 1, 1}), true},
      {"a box before it", ColliderShape::Box(At({3.3f, 5, 1.1f}), {1, 1, 1}), false},
      {"a box whose edge reaches it", ColliderShape::Box(At({3.3f, 5, 1.4f}, 45), {1, 1, 1}), true},
      {"a box beside it", ColliderShape::Box(At({11.1f, 5, 0}), {1, 1, 1}), false},
      {"a sphere that touches", ColliderShape::Sphere({-2, 8, -0.9f}, 1), true},
      {"a sphere before it", ColliderShape::Sphere({-2, 8, -1.1f}, 1), false},
  };
  for (const auto& [what, other, overlaps] : cases) EXPECT_EQ(Overlap(ground, other), overlaps) << what;
}

TEST(ColliderShape, StopsRaysFromOutside) {
  const TriangleMesh floor = Floor();
  struct {
    const char* what;
    ColliderShape shape;
    Vec3 from;
    float distance;  // 0: the ray passes
    Vec3 normal;
  } cases[] = {
      {"box", ColliderShape::Box(At({0, 0, 5}), {1, 1, 1}), {0.5f, 0, 0}, 4, {0, 0, -1}},
      {"turned box", ColliderShape::Box(At({0, 0, 5}, 90), {1, 1, 2}), {1.5f, 0, 0}, 4, {0, 0, -1}},
      {"box beside", ColliderShape::Box(At({0, 0, 5}), {1, 1, 1}), {1.5f, 0, 0}, 0, {}},
      {"box behind", ColliderShape::Box(At({0, 0, -5}), {1, 1, 1}), {0, 0, 0}, 0, {}},
      {"box around the start", ColliderShape::Box(At({0, 0, 0}), {1, 1, 1}), {0, 0, 0}, 0, {}},
      {"sphere", ColliderShape::Sphere({0, 0, 5}, 2), {0, 0, 0}, 3, {0, 0, -1}},
      {"sphere around the start", ColliderShape::Sphere({0, 0, 1}, 2), {0, 0, 0}, 0, {}},
      {"sphere too far", ColliderShape::Sphere({0, 0, 15}, 2), {0, 0, 0}, 0, {}},
      {"mesh from one side",
       ColliderShape::Mesh(At({0, 0, 5}, 90, {1, 0, 0}), floor),
       {0, 0, 0},
       5,
       {0, 0, -1}},
      {"mesh from the other",
       ColliderShape::Mesh(At({0, 0, 5}, -90, {1, 0, 0}), floor),
       {0, 0, 0},
       5,
       {0, 0, -1}},
  };
  for (const auto& [what, shape, from, expected, side] : cases) {
    // Goes in as the farthest reach and comes out as the distance of the hit, so it is set anew
    // for each row. The sphere at 15 with radius 2 would be met at 13, which is beyond 10 and
    // counts as a miss.
    float distance = 10;
    Vec3 normal(0);
    ASSERT_EQ(shape.Raycast(from, forward, distance, normal), expected > 0) << what;
    if (expected == 0) continue;
    EXPECT_NEAR(distance, expected, 1e-5f) << what;
    // The normal faces the start of the ray, so both sides of the mesh give (0, 0, -1).
    EXPECT_NEAR(glm::distance(normal, side), 0, 1e-5f) << what;
  }
}

TEST(ColliderShape, NamesItsNearestPoint) {
  const TriangleMesh floor = Floor();
  // A point outside a box is clamped on each axis, here (5, 3, 0.5) to (2, 1, 0.5), and one inside
  // comes back unchanged. Beyond the rim of the mesh, x = 50 becomes 10.
  struct {
    ColliderShape shape;
    Vec3 from, nearest;
  } cases[] = {
      {ColliderShape::Box(At({1, 0, 0}), {1, 1, 1}), {5, 3, 0.5f}, {2, 1, 0.5f}},
      {ColliderShape::Box(At({1, 0, 0}), {1, 1, 1}), {1.5f, 0.5f, 0}, {1.5f, 0.5f, 0}},  // inside
      {ColliderShape::Sphere({1, 0, 0}, 2), {1, 5, 0}, {1, 2, 0}},
      {ColliderShape::Mesh(At({0, 0, 0}), floor), {2.3f, 4, 3.1f}, {2.3f, 0, 3.1f}},
      {ColliderShape::Mesh(At({0, 0, 0}), floor), {50, 4, 3.1f}, {10, 0, 3.1f}},
  };
  for (const auto& [shape, from, nearest] : cases) {
    EXPECT_NEAR(glm::distance(shape.ClosestPoint(from), nearest), 0, 1e-4f) << from.x;
  }
}

/// Straight down on the corners and edges of the triangles, where rounding could let a ray slip through.
TEST(TriangleMesh, HasNoHoles) {
  const TriangleMesh waves = Floor(0.5f);
  // Half steps on a grid of 1 m hit vertices, sides and the middles of diagonals. The rays start
  // 0.5 m inside the rim because the slanted ones drift by about 0.1 m on their way down.
  for (float z = -9.5f; z < 10; z += 0.5f) {
    for (float x = -9.5f; x < 10; x += 0.5f) {
      for (Vec3 direction : {Vec3(0, -1, 0), Vec3(0.01f, -1, 0), Vec3(0, -1, -0.02f)}) {
        float distance = 100;
        ASSERT_TRUE(waves.Raycast({x, 5, z}, direction, distance)) << x << " " << z;
        ASSERT_NEAR(distance, 5, 0.6f);
      }
    }
  }
}

TEST(TriangleMesh, GivesTheNearestOfManyLayers) {
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t layer = 0; layer < 100; ++layer) {
    // 37 and 100 share no factor, so the heights 0 to 99 come once each but out of order: 0, 37,
    // 74, 11. A search that kept the first layer it found would fail.
    const float y = float((layer * 37) % 100);
    vertices.insert(vertices.end(), {{-1, y, -1}, {0, y, 2}, {1, y, -1}});
    indices.insert(indices.end(), {layer * 3, layer * 3 + 1, layer * 3 + 2});
  }
  const TriangleMesh mesh(vertices, indices);
  for (float height = 0.5f; height < 99; ++height) {
    float down = INFINITY, above = INFINITY;
    ASSERT_TRUE(mesh.Raycast({0, height, 0}, {0, -1, 0}, down));
    ASSERT_TRUE(mesh.Raycast({0, height, 0}, {0, 1, 0}, above));
    ASSERT_FLOAT_EQ(down, 0.5f);
    ASSERT_FLOAT_EQ(above, 0.5f);
  }
}

TEST(TriangleMesh, RefusesWhatIsNoMeshAndTakesAnEmptyOne) {
  // Three vertices allow the indices 0 to 2, so 3 must throw, while a mesh without triangles is
  // valid and stops no ray.
  EXPECT_THROW(TriangleMesh(std::vector<Vec3>(3), std::vector<uint32_t>{0, 1, 3}), RangeError);
  const TriangleMesh empty({}, {});
  float distance = 10;
  EXPECT_FALSE(empty.Raycast(Vec3(0), forward, distance));
}
