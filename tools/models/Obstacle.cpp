/*
 * Builds the things that stand in the way on a road, each as an Obstacle with named parts that a
 * function draws into a MeshBuilder. Barrier, roadblock, ramp and truck are one body, while the
 * stack and the gate have several parts with places of their own. Extrude, Stripes and Lamp do the
 * shared work and take the warning colours where they need them. Stripes lie a few hundredths in
 * front of the body, as surfaces in one plane would flicker.
 */
#include "tools/models/Obstacle.h"

namespace models {

namespace {

void Lamp(MeshBuilder& mesh, Vec3 foot, const WarningColors& colors) {
  mesh.Paint(colors.lamp, 1);
  // The profile starts at its full radius, so the lamp is open below and has to stand on
  // something.
  mesh.Lathe(foot, 4, {{.13f, 0}, {.13f, .2f}, {0, .27f}});
}

}  // namespace

// A point of the section is {z, y}, and x runs across the road. The mean of the points serves as
// the inside, so it has to lie behind every side of the section.
void Extrude(MeshBuilder& mesh, const std::vector<Vec2>& section, float halfWidth) {
  Vec2 middle(0);
  for (Vec2 p : section) middle += p / float(section.size());
  Vec3 inside{0, middle.y, middle.x};
  auto corner = [&](size_t i, float x) {
    Vec2 p = section[i % section.size()];
    return Vec3{x, p.y, p.x};
  };
  for (size_t i = 0; i < section.size(); ++i) {
    if (section[i].y <= 0 && section[(i + 1) % section.size()].y <= 0) continue;  // lies on the road
    mesh.Quad(corner(i, -halfWidth), corner(i, halfWidth), corner(i + 1, halfWidth),
              corner(i + 1, -halfWidth), inside);
  }
  for (float x : {-halfWidth, halfWidth})
    for (size_t i = 1; i + 1 < section.size(); ++i)
      mesh.Triangle(corner(0, x), corner(i, x), corner(i + 1, x), inside);
}

// The lowest corner is at k = 3, where the cosine is -1 and the height 0, so the wheel touches the
// road. Only the disc turned away from x = 0 is drawn.
void AddWheel(MeshBuilder& mesh, float x, float z, float radius) {
  constexpr float width = .3f;
  constexpr int sides = 6;
  float outer = x + (x > 0 ? width : -width) / 2, inner = x - (x > 0 ? width : -width) / 2;
  auto rim = [&](int k, float at) {
    float a = 2 * pi * k / sides;
    return Vec3{at, radius + std::cos(a) * radius, z + std::sin(a) * radius};
  };
  for (int k = 0; k < sides; ++k) {
    mesh.Paint(0x1c2028);
    mesh.Quad(rim(k, inner), rim(k + 1, inner), rim(k + 1, outer), rim(k, outer), {x, radius, z});
    mesh.Triangle(rim(k, outer), rim(k + 1, outer), {outer, radius, z}, {inner, radius, z});
  }
}

// The corners go round from the lower left, as seen from the front; their order decides which way
// the stripes face. Neighbours compute their common edge from the same share, so no gaps show.
void Stripes(MeshBuilder& mesh, const Vec3 (&face)[4], int count, const WarningColors& colors) {
  Vec3 middle = (face[0] + face[1] + face[2] + face[3]) / 4.f;
  Vec3 behind = middle + cross(face[1] - face[0], face[3] - face[0]);
  const float slant = .6f / count;
  // Slanted stripes leave a corner bare at either end, which one more stripe on each side fills.
  // With 8 stripes the slant is .075: stripe -1 shrinks to a point at the foot and covers 0 to
  // .075 at the top, which makes it a triangle.
  for (int i = -1; i <= count; ++i) {
    auto place = [&](float share, bool above) {
      share = Clamp(share + (above ? slant : -slant), 0, 1);
      return above ? Mix(face[3], face[2], share) : Mix(face[0], face[1], share);
    };
    float from = float(i) / count, to = float(i + 1) / count;
    Vec3 a = place(from, false), b = place(to, false), c = place(to, true), d = place(from, true);
    if (a == b && c == d) continue;
    // In C++ -1 % 2 is -1, which counts as true, so the extra stripe at the start is dark and the
    // colours alternate without a break.
    mesh.Paint(i % 2 ? colors.dark : colors.light, i % 2 ? 0 : colors.glow);
    if (a == b)
      mesh.Triangle(a, c, d, behind);
    else if (c == d)
      mesh.Triangle(a, b, c, behind);
    else
      mesh.Quad(a, b, c, d, behind);
  }
}

Obstacle MakeBarrier(const WarningColors& colors) {
  Obstacle barrier{Obstacle::Kind::Barrier, {}};
  return barrier.Add("Body", {0, 0, 0}, [&](MeshBuilder& mesh) {
    constexpr float half = 1.6f;
    mesh.PaintUpwards(0x8a8690, 0xf4efe6, 0, .9f);
    Extrude(mesh,
            {{-.42f, 0}, {-.42f, .14f}, {-.2f, .36f}, {-.14f, .95f}, {.14f, .95f}, {.42f, .14f}, {.42f, 0}},
            half);
    // Leans with the body: at y = .38 the body's front is at z = -.198 and the stripes are at
    // -.23.
    Stripes(mesh, {{-half, .38f, -.23f}, {half, .38f, -.23f}, {half, .9f, -.18f}, {-half, .9f, -.18f}}, 8,
            colors);
    for (float x : {-half + .3f, half - .3f}) {  // beacons, or it would be seen too late
      mesh.Paint(colors.dark);
      // Reaches from .9 to 2.2, so its foot is sunk .05 into the body, whose top is at .95.
      mesh.Box({x, 1.55f, 0}, {.24f, .65f, .04f});
      Stripes(mesh,
              {{x - .24f, .95f, -.06f},
               {x + .24f, .95f, -.06f},
               {x + .24f, 2.2f, -.06f},
               {x - .24f, 2.2f, -.06f}},
              3, colors);
      mesh.Paint(colors.lamp, 1);
      mesh.Lathe({x, 2.2f, 0}, 5, {{.22f, 0}, {.22f, .26f}, {0, .42f}});
    }
  });
}

Obstacle MakeRoadblock(const WarningColors& colors) {
  Obstacle block{Obstacle::Kind::Roadblock, {}};
  return block.Add("Body", {0, 0, 0}, [&](MeshBuilder& mesh) {
    constexpr float half = 2.7f;
    mesh.Paint(0x3a3f4c);
    for (float x : {-half + .4f, 0.f, half - .4f}) {
      mesh.Beam({x, 0, -.55f}, {x, 1.55f, 0}, .06f, .06f);
      mesh.Beam({x, 0, .55f}, {x, 1.55f, 0}, .06f, .06f);
    }
    for (float low : {.4f, 1.05f}) {
      mesh.Paint(colors.dark);
      // The plank's front is at z = -.11, just behind the stripes at -.13.
      mesh.Box({0, low + .25f, -.06f}, {half, .25f, .05f});
      Stripes(mesh,
              {{-half, low, -.13f}, {half, low, -.13f}, {half, low + .5f, -.13f}, {-half, low + .5f, -.13f}},
              11, colors);
    }
    for (float x : {-half + .2f, -half / 3, half / 3, half - .2f}) Lamp(mesh, {x, 1.55f, -.06f}, colors);
  });
}

Obstacle MakeRamp(const WarningColors& colors) {
  Obstacle ramp{Obstacle::Kind::Ramp, {}};
  return ramp.Add("Body", {0, 0, 0}, [&](MeshBuilder& mesh) {
    constexpr float half = 1.7f, length = 4, top = 1.3f;
    // Rises evenly from 0 at z = -4 through .65 in the middle to 1.3 at z = 4. The arrows use it
    // to follow the slope.
    auto height = [](float z) { return top * (z + length) / (2 * length); };
    mesh.Paint(colors.dark);
    Extrude(mesh, {{-length, 0}, {length, top}, {length, 0}}, half);
    for (int i = 0; i < 5; ++i) {  // arrows that lead up
      float z = -length + .4f + i * 1.45f;
      mesh.Paint(colors.light, Clamp(colors.glow + .12f * i, 0, 1));
      for (float side : {-1.f, 1.f}) {
        auto at = [&](float x, float along) { return Vec3{x * side, height(along) + .03f, along}; };
        // Mirroring by side reverses the order of the corners; the point far below turns both
        // halves upwards all the same. The last arrow starts at z = 2.2 and its tip is at 3.9,
        // just short of the edge at 4.
        mesh.Quad(at(0, z + 1.1f), at(1.4f, z - .3f), at(1.4f, z + .3f), at(0, z + 1.7f), {0, -9, 0});
      }
    }
    for (float side : {-1.f, 1.f}) {
      float x = side * (half + .02f), inner = side * (half - .2f);
      mesh.Paint(colors.light, colors.glow);
      mesh.Quad({x, .04f, -length}, {x, top + .04f, length}, {inner, top + .04f, length},
                {inner, .04f, -length}, {0, -9, 0});
      mesh.Quad({x, 0, -length + 1}, {x, top - .3f, length}, {x, top, length}, {x, 0, -length}, {0, 0, 0});
      Lamp(mesh, {side * (half - .15f), top, length - .2f}, colors);
    }
  });
}

Obstacle MakeTruck(const WarningColors& colors, uint32_t cab, const std::function<void(MeshBuilder&)>& load) {
  Obstacle truck{Obstacle::Kind::Truck, {}};
  return truck.Add("Body", {0, 0, 0}, [&](MeshBuilder& mesh) {
    constexpr float half = 1.25f, tail = -4.3f;
    mesh.Paint(0x343a48);
    // The bed reaches from the tail at z = -4.3 to 1.7, and its top is at 1.08, where a load can
    // stand. The cab begins at 1.85.
    mesh.Box({0, .92f, -1.3f}, {half, .16f, 3});
    for (float z : {tail + 1.5f, 2.9f})
      for (float x : {-half + .16f, half - .16f}) AddWheel(mesh, x, z, .5f);

    mesh.Paint(cab);
    // No point of this section is at height 0, so Extrude closes the underside as well.
    Extrude(mesh, {{1.85f, .5f}, {1.85f, 2.9f}, {3.6f, 2.9f}, {4.2f, 1.7f}, {4.3f, .5f}}, half - .02f);
    mesh.Paint(0x23384e);
    mesh.Quad({-.95f, 1.9f, 1.82f}, {.95f, 1.9f, 1.82f}, {.95f, 2.6f, 1.82f}, {-.95f, 2.6f, 1.82f},
              {0, 2, 3});

    Stripes(mesh,
            {{-half, .5f, tail - .06f},
             {half, .5f, tail - .06f},
             {half, 1.08f, tail - .06f},
             {-half, 1.08f, tail - .06f}},
            7, colors);
    for (float x : {-half + .2f, half - .2f}) {
      mesh.Paint(0xff3020, 1);
      // Lies at tail - .1, in front of the stripes at tail - .06.
      mesh.Quad({x - .18f, .68f, tail - .1f}, {x + .18f, .68f, tail - .1f}, {x + .18f, .9f, tail - .1f},
                {x - .18f, .9f, tail - .1f}, {x, .8f, 0});
    }
    for (float x : {-.8f, .8f}) Lamp(mesh, {x, 2.9f, 2.5f}, colors);
    // Draws into the same mesh, in the truck's coordinates. The glowing paint of the lamps is
    // still set, so the load has to choose its own first. An empty std::function would throw here.
    load(mesh);
  });
}

// Sets up six pieces in rows of three, two and one, named Piece0 to Piece5 from the bottom up.
// Each is a part of its own, drawn about its own centre.
Obstacle MakeStack(Vec3 size, const std::function<void(MeshBuilder&, int index)>& draw) {
  Obstacle stack{Obstacle::Kind::Stack, {}};
  int index = 0;
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < 3 - row; ++i, ++index) {
      // Centres each row: for a width of 1 the lowest has x = -1.03, 0 and 1.03, the next -.515
      // and .515, the last 0. The 3 percent keep neighbours from touching.
      Vec3 place{(i - (2 - row) * .5f) * size.x * 1.03f, (row + .5f) * size.y, 0};
      // The index is captured by reference, so the drawing has to happen before the loop counts
      // on.
      stack.Add("Piece" + std::to_string(index), place, [&](MeshBuilder& mesh) { draw(mesh, index); });
    }
  return stack;
}

Obstacle MakeGate(const WarningColors& colors) {
  constexpr float hinge = 2.6f, length = 5;
  Obstacle gate{Obstacle::Kind::Gate, {}};
  gate.Add("Post", {hinge, 0, 0}, [&](MeshBuilder& mesh) {
    mesh.Paint(colors.dark);
    mesh.Box({.25f, .65f, 0}, {.25f, .65f, .28f}, MeshBuilder::NoBottom);
    Lamp(mesh, {.25f, 1.3f, 0}, colors);
  });
  // The arm's origin is at the hinge and its boards run to -x, so turning the part swings it about
  // the post. Closed, it spans x = -2.4 to 2.6.
  gate.Add("Arm", {hinge, 1, 0}, [&](MeshBuilder& mesh) {
    for (float low : {-.55f, -.05f}) {
      mesh.Paint(colors.dark);
      mesh.Box({-length / 2, low + .16f, 0}, {length / 2, .16f, .05f});
      for (float z : {-.07f, .07f}) {  // seen from both sides, as it swings
        // For the rear side left and right change places, which reverses the order of the corners
        // and makes Stripes face +z.
        float left = z < 0 ? -length : 0, right = -length - left;
        Stripes(mesh, {{left, low, z}, {right, low, z}, {right, low + .32f, z}, {left, low + .32f, z}}, 9,
                colors);
      }
    }
    mesh.Paint(colors.dark);
    // The 3 is NoEnds. The struts are thinner than the boards and end within the upper one and
    // level with the lower edge of the other.
    for (float x : {-length + .1f, -length / 2, -.2f}) mesh.Box({x, -.2f, 0}, {.05f, .35f, .03f}, 3);
    Lamp(mesh, {-length + .2f, .27f, 0}, colors);
  });
  return gate;
}

}  // namespace models
