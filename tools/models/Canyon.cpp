// Desert canyon: striped walls, one side burning, the other violet. In hard afternoon light, and under the
// clouds of a storm.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// Butte, Hoodoo and the rock of the backdrop take their colours from here with an index modulo 7.
// With another number of bands those sevens must change too.
constexpr uint32_t bands[7] = {0xc4552f, 0xe98a4e, 0xf6c98c, 0xd4623a, 0xb2462f, 0xf0a362, 0xffdca6};

// Rock is a pile of level stripes: one colour for each step of a wall, all along the canyon. Half way along
// they change.
struct Look {
  // Also the name by which Make loads the road plan.
  const char* name;
  // The two rows belong together by index: Stripe blends stripes[i] into others[i].
  uint32_t stripes[8], others[8];
  uint32_t sand[2], ledges[2];
  // Make adds it to each share and wraps round at 1: with .45, what stood at .14 of the track
  // moves to .59, and what stood at .93 to .38.
  float shift;  // of what stands on the way, as a share of it
};
constexpr Look afternoon{"Canyon",
                         {0xb8472c, 0xf2ab68, 0xe0693a, 0xffd79c, 0xeb9450, 0xcc5430, 0xf5b878, 0xe39a60},
                         {0xa8485e, 0xf4a890, 0xdc6a78, 0xffe2c4, 0xf29684, 0xb8506c, 0xffc0a0, 0xe08a78},
                         {0xe8a870, 0xf2bb84},
                         {0xe59a62, 0xf3b67c},
                         0};
constexpr Look storm{"CanyonStorm",
                     {0x7a3a5a, 0xf0b04a, 0xb8503a, 0xfff0c0, 0xe8923a, 0x8a3f5a, 0xf8c860, 0xd88a48},
                     {0x3a5a70, 0xd8d0a0, 0x5a8a8a, 0xfff4d0, 0xc8a070, 0x3f6478, 0xe8dcae, 0xa8a88c},
                     {0xdca868, 0xf0c080},
                     {0xe8a858, 0xf4bc70},
                     .45f};

Vec3 Stripe(const Look& look, float out, float change) {
  // Upper limits of the stripes, by distance from the road: 11 is past 10.5 but not past 12.5, so
  // it takes the second stripe. The last limit ends the loop, so `out` must not go beyond 1000.
  const float steps[8] = {10.5f, 12.5f, 14.5f, 16, 19, 23, 33, 1000};
  int i = 0;
  while (out > steps[i]) i++;
  return Mix(Rgb(look.stripes[i]), Rgb(look.others[i]), change);
}

void Saguaro(MeshBuilder& mesh, Random& random, float height, bool far) {
  // All measures follow from the height: a cactus 5 high is .425 thick, and its arms reach out by
  // 1.
  float thick = height * .085f;
  mesh.PaintUpwards(0x1f6a56, 0x7fc46a, 0, height);
  if (far)
    mesh.Lathe({}, 4, {{thick, 0}, {thick * .85f, height * .94f}, {0, height}});
  else
    mesh.Lathe({}, 6, {{thick * .8f, 0}, {thick, height * .5f}, {thick * .75f, height * .94f}, {0, height}});
  for (float side : {-1.f, 1.f}) {
    if (random.Chance(.2f)) continue;
    // Drawn before near and far part ways, so that both models get the same arms. A draw within
    // just one branch would shift all numbers after it.
    float low = height * random.Between(.32f, .52f), reach = height * .2f,
          top = low + height * random.Between(.22f, .38f);
    if (far)
      mesh.Quad({0, low - thick * .5f, 0}, {0, low + thick * .5f, 0}, {side * reach, low + thick, 0},
                {side * reach, low - thick * .2f, 0}, {0, low, 1});
    else
      mesh.Beam({0, low, 0}, {side * reach, low + thick * .4f, 0}, thick * .55f, thick * .55f);
    mesh.Lathe({side * reach, low, 0}, far ? 3 : 5,
               {{thick * .62f, -thick * .4f}, {thick * .62f, top - low}, {0, top - low + thick}});
  }
}

void Agave(MeshBuilder& mesh, Random& random) {
  float size = random.Between(.6f, 1.1f);
  for (int i = 0; i < 7; i++) {
    // The leaves are about .9 radians apart and stray by less than .4, so they never change
    // places.
    float a = 2 * pi * i / 7 + random.Next() * .4f;
    // `side` lies level and at a right angle to the leaf. A leaf that reaches out by 1 is .32 wide
    // at its foot.
    Vec3 out{std::cos(a) * size, size * random.Between(.5f, .9f), std::sin(a) * size},
        side{-out.z * .16f, 0, out.x * .16f};
    mesh.Paint(i % 2 ? 0x5fb08a : 0x3f8f7a);
    mesh.Triangle(side, -side, out, {0, -5, 0});
  }
}

void PowerPole(MeshBuilder& mesh, bool far) {
  mesh.Paint(0x6a4434);
  mesh.Lathe({}, far ? 3 : 5, {{.16f, -.5f}, {.11f, 8.6f}});
  mesh.Beam({-1.3f, 7.7f, 0}, {1.3f, 7.7f, 0}, .09f, .09f);
  // From afar the pole and its upper crossbeam are enough.
  if (far) return;
  mesh.Beam({-.9f, 6.9f, 0}, {.9f, 6.9f, 0}, .08f, .08f);
  mesh.Paint(0x9fe8e0);
  for (float x : {-1.15f, -.5f, .5f, 1.15f}) mesh.Box({x, 7.95f, 0}, {.07f, .14f, .07f}, 1);
}

// A lone table of rock: skirts of rubble below, cliffs above.
void Butte(MeshBuilder& mesh, Random& random, float radius, float height) {
  // The two rows go together: ring i lies at up[i] of the height and has out[i] of the radius. The
  // first ring is below the ground, so no gap shows on a slope.
  const float out[7] = {1.75f, 1.25f, 1.0f, .96f, .90f, .86f, .80f},
              up[7] = {-.2f, .24f, .42f, .58f, .74f, .90f, 1};
  constexpr int sides = 9;
  Vec3 rings[7][sides];
  for (int k = 0; k < sides; k++) {
    // Drawn once for a whole column of corners, so ridges and hollows run from foot to top. The
    // second draw, within 4 percent, roughens single corners.
    float rough = random.Between(.8f, 1.2f);
    for (int i = 0; i < 7; i++) {
      float a = 2 * pi * k / sides + i * .02f, r = radius * out[i] * rough * random.Between(.96f, 1.04f);
      rings[i][k] = {std::cos(a) * r, height * up[i], std::sin(a) * r};
    }
  }
  for (int i = 0; i < 6; i++)
    for (int k = 0; k < sides; k++) {
      // The last corner joins the first, which closes the ring.
      int next = (k + 1) % sides;
      // Steps of three through seven colours: the cliffs from i = 1 to 5 take bands 4, 0, 3, 6 and
      // 2, so none repeats.
      mesh.Paint(i < 1 ? Rgb(0xd9824e) : Rgb(bands[(i * 3 + 1) % 7]));
      mesh.Quad(rings[i][k], rings[i][next], rings[i + 1][next], rings[i + 1][k], {0, height * up[i], 0});
    }
  mesh.Paint(0xf6b878);
  for (int k = 0; k < sides; k++) mesh.Triangle(rings[6][k], rings[6][(k + 1) % sides], {0, height, 0}, {});
}

void Balloon(MeshBuilder& mesh, float size, uint32_t first, uint32_t second) {
  // Radius and height of each ring, as shares of the size. The last radius is 0, which closes the
  // top, while the bottom stays open above the basket.
  const Vec2 outline[6] = {{.16f, -1.05f}, {.55f, -.55f}, {.95f, .05f}, {.92f, .45f}, {.55f, .85f}, {0, 1}};
  constexpr int sides = 10;
  for (int i = 0; i < 5; i++)
    for (int k = 0; k < sides; k++) {
      auto corner = [&](int row, int column) {
        // Column 10 is a full turn and falls on column 0, so k + 1 needs no wrapping.
        float a = 2 * pi * column / sides;
        return Vec3{std::cos(a) * outline[row].x * size, outline[row].y * size,
                    std::sin(a) * outline[row].x * size};
      };
      // The third ring of panels is a pale belt, and the others change colour from panel to panel.
      // That works out all the way round because the number of sides is even.
      mesh.Paint(i == 2 ? 0xfff4dc : k % 2 ? first : second, .25f);
      mesh.Quad(corner(i, k), corner(i, k + 1), corner(i + 1, k + 1), corner(i + 1, k), {});
    }
  mesh.Paint(0x7a4a34);
  mesh.Box({0, -1.42f * size, 0}, {.13f * size, .10f * size, .13f * size});
}

/// What is left of a giant: the road runs through its ribs.
void Ribs(PieceBuilder& piece) {
  constexpr int bones = 6;
  constexpr float half = Track::halfWidth + 3.2f, high = 10.5f;
  for (float along = piece.from + 5; along < piece.from + pieceLength; along += 10) {
    // Drawn here and not while building the mesh, so the near and the far model are equally large.
    float size = piece.random.Between(.92f, 1.06f);
    piece.Put(piece.track.PlaceAcross(along, 0, -.6f), [&](MeshBuilder& mesh, Random&, bool far) {
      auto point = [&](int i, int count, float side) {
        // The angle stops at 1.52, just short of a quarter turn. So the cosine stays above zero,
        // as a power of .75 needs, and the two sides end a little apart below the block on top.
        float a = 1.52f * i / count;
        return Vec3{side * half * std::pow(std::cos(a), .75f) * size, high * std::sin(a) * size, -1.4f * a};
      };
      // Fewer, longer bones from afar. The angle depends on i / count, so both models begin and
      // end at the same points.
      int count = far ? 3 : bones;
      for (float side : {-1.f, 1.f})
        for (int i = 0; i < count; i++) {
          float thick = Mix(.30f, .62f, float(i) / count);
          mesh.PaintUpwards(0xf0c8a4, 0xfffaf0, 0, high * .7f);
          mesh.Beam(point(i, count, side), point(i + 1, count, side), thick, thick * .8f);
        }
      mesh.Paint(0xfff4e0);
      Vec3 top{0, high * 1.01f * size, -2};
      mesh.Box(top, {1.1f, .6f, 1.3f}, MeshBuilder::Closed, .7f);
      if (!far) mesh.Box(top + Vec3{0, .9f, .2f}, {.22f, .9f, .5f}, MeshBuilder::NoBottom, .5f);
      // The backbone: 8 long, with ribs every 10. The blocks on top of the ribs take up the rest.
      mesh.Beam(top + Vec3{0, 0, 1}, top + Vec3{0, 0, 9}, .45f, .4f);
    });
  }
}

void Adobe(MeshBuilder& mesh, Random& random, int road, bool far) {
  static const uint32_t walls[4] = {0xffd9a8, 0xf6b48a, 0xfff0d8, 0xf29a7a};
  static const uint32_t cloths[4] = {0x12a5a0, 0xff4f7a, 0xffc21f, 0x7a4ff0};
  // x and z are half the width and half the depth, but `height` is the whole height above the
  // ground.
  float x = random.Between(3, 4.2f), z = random.Between(3.6f, 5), height = random.Between(3.4f, 4.2f);
  uint32_t cloth = random.Pick(cloths), wall = random.Pick(walls);
  mesh.Paint(wall);
  // Reaches 2 below the ground, so that no gap opens on a slope: with a height of 4 the centre is
  // at 1 and half the size is 3, which gives -2 to 4.
  mesh.Box({0, height / 2 - 1, 0}, {x, height / 2 + 1, z}, MeshBuilder::NoBottom, .95f);
  bool tall = random.Chance(.5f);
  // The upper room stands back from the road and begins .2 below the roof, so there is no seam.
  if (tall) mesh.Box({-road * x * .3f, height + 1.3f, z * .2f}, {x * .6f, 1.5f, z * .6f}, 1, .95f);
  // Its front looks at the road; those who come see the side.
  auto face = [&](bool front, float along, float low, float width, float tallness, float off) {
    // Turns a place on a wall into a point: on the front `a` runs along z, on the other wall along
    // x. `off` lifts doors and windows a little off the wall, as faces in one plane would flicker.
    auto corner = [&](float a, float y) {
      return front ? Vec3{road * (x + off), y, a} : Vec3{a, y, -z - off};
    };
    mesh.Quad(corner(along - width, low), corner(along + width, low), corner(along + width, low + tallness),
              corner(along - width, low + tallness), {0, low, 0});
  };
  mesh.Paint(cloth);
  face(true, 0, 0, .6f, 2.3f, .05f);
  face(false, 0, 1.1f, .8f, 1.1f, .05f);
  if (far) return;
  mesh.Paint(0x3f6f8a);
  for (float side : {-1.f, 1.f}) face(true, side * z * .6f, 1.1f, .5f, 1, .05f);
  for (int i = 0; i < 6; i++) {  // an awning
    // Six strips from -.9 to .9 of z, each .3 of it wide: the first goes from -.9 to -.6. They
    // drop from 3.1 to 2.5 on their way out.
    float a = (i / 3.f - 1) * z * .9f, b = ((i + 1) / 3.f - 1) * z * .9f, out = road * (x + 1.8f);
    mesh.Paint(i % 2 ? 0xfff4e2 : cloth);
    mesh.Quad({road * x, 3.1f, a}, {road * x, 3.1f, b}, {out, 2.5f, b}, {out, 2.5f, a}, {0, 0, 0});
  }
  mesh.Paint(0x6a4434);  // ends of the beams
  // i / 1.5 - 1 gives -1, -.33, .33 and 1, so the four ends are spread evenly over the wall.
  for (int i = 0; i < 4; i++)
    mesh.Box({(i / 1.5f - 1) * x * .8f, height - .5f, -z - .2f}, {.12f, .12f, .3f}, MeshBuilder::Closed);
}

void WaterTower(MeshBuilder& mesh, bool far) {
  mesh.Paint(0x6a4434);
  // The legs lean inwards, from 1.875 at the foot to 1.5 below the tank.
  for (float x : {-1.5f, 1.5f})
    for (float z : {-1.5f, 1.5f}) mesh.Beam({x * 1.25f, -1, z * 1.25f}, {x, 8, z}, .14f, .14f);
  if (!far)
    for (float side : {-1.f, 1.f}) mesh.Beam({-1.7f * side, 2, -1.7f}, {1.6f * side, 7, -1.55f}, .07f, .07f);
  mesh.Paint(0xfff0d6);
  // The two bands and the roof stand on each other at 8, 9.2 and 10.5. They need the same number
  // of sides, or their edges wouldn't meet.
  mesh.Lathe({0, 8, 0}, far ? 6 : 9, {{2.3f, 0}, {2.3f, 1.2f}});
  mesh.Paint(0x12a5a0);
  mesh.Lathe({0, 9.2f, 0}, far ? 6 : 9, {{2.3f, 0}, {2.3f, 1.3f}});
  mesh.Paint(0xff4a36);
  mesh.Lathe({0, 10.5f, 0}, far ? 6 : 9, {{2.6f, 0}, {0, 1.5f}});
}

/// Soft rock, worn thin below a cap of hard rock.
void Hoodoo(MeshBuilder& mesh, Random& random, bool far) {
  // Drawn before the loop, whose length depends on `far`, so both models have the same size and
  // turn.
  float height = random.Between(5, 10), width = random.Between(1, 1.6f), turn = random.Next() * 6;
  const float waists[6] = {1.25f, .8f, .95f, .6f, .75f, .55f};
  // The far model skips every second waist: it goes from 0 to 2, from 2 to 4, and from 4 to 5,
  // where min keeps `next` within the array.
  for (int i = 0; i < 5; i += far ? 2 : 1) {
    int next = std::min(i + (far ? 2 : 1), 5);
    mesh.Paint(bands[(i + 4) % 7]);
    mesh.Lathe(
        {}, 5,
        {{width * waists[i], height * i / 6.f - .5f}, {width * waists[next], height * next / 6.f - .5f}},
        turn + i * .2f);
  }
  mesh.PaintUpwards(0x9a4030, 0xf6b878, height * .78f, height);
  mesh.Blob({0, height * .9f, 0}, {width * 1.35f, height * .13f, width * 1.25f}, random, .12f);
}

void WindPump(MeshBuilder& mesh, Random& random, bool far) {
  constexpr float height = 9;
  mesh.Paint(0x8a5a44);
  // From afar two legs remain, those at opposite corners, where x equals z.
  for (float x : {-1.f, 1.f})
    for (float z : {-1.f, 1.f})
      if (!far || x == z) mesh.Beam({x * 1.1f, -.5f, z * 1.1f}, {x * .12f, height, z * .12f}, .07f, .07f);
  float turn = random.Next();
  constexpr int blades = 8;
  for (int i = 0; i < blades; i++) {
    // Blades are .785 radians apart and .5 wide, which leaves gaps between them. `turn` is a share
    // of one such step, so it covers all positions in which the wheel can look different.
    float a = 2 * pi * (i + turn) / blades, b = a + .5f;
    auto at = [&](float angle, float away) {
      return Vec3{std::cos(angle) * away, height + std::sin(angle) * away, -.5f};
    };
    mesh.Paint(i % 2 ? 0xfff4e2 : 0x12a5a0);
    mesh.Quad(at(a, .5f), at(a, 2), at(b, 2), at(b, .5f), {0, height, 9});
  }
  mesh.Paint(0xff4a36);
  mesh.Quad({0, height - .6f, 1.2f}, {0, height - .6f, 2.6f}, {0, height + .8f, 2.6f},
            {0, height + .2f, 1.2f}, {9, height, 2});
}

/// Its roof reaches out towards the road on its side `road` (-1 or 1).
void FuelStop(MeshBuilder& mesh, int road, bool far) {
  mesh.Paint(0xfff4e2);
  // The house stands on the side away from the road, and `road` mirrors it along with the sign.
  mesh.Box({-road * 5.f, 1.4f, 2}, {2.4f, 2.2f, 4.5f}, MeshBuilder::NoBottom);
  mesh.Paint(0x3f8fb0);
  // The front wall is at 2 - 4.5 = -2.5, and the window hangs .05 before it.
  mesh.Quad({-road * 5.f - 1.6f, 1, -2.55f}, {-road * 5.f + 1.6f, 1, -2.55f},
            {-road * 5.f + 1.6f, 2.6f, -2.55f}, {-road * 5.f - 1.6f, 2.6f, -2.55f}, {-road * 5.f, 1, 0});
  mesh.Paint(0xffffff);
  mesh.Box({0, 5, 1}, {3.6f, .2f, 6});
  mesh.Paint(0xff4a36, .3f);  // its edge
  mesh.Box({0, 5.35f, 1}, {3.75f, .3f, 6.15f}, MeshBuilder::NoBottom);
  for (float z : {-3.f, 5.f}) {
    mesh.Paint(0x12a5a0);
    mesh.Box({0, 2.4f, z}, {.22f, 2.8f, .22f}, MeshBuilder::NoEnds);
    if (far) continue;
    mesh.Paint(0xff4a36);
    mesh.Box({0, .9f, z + 1.6f}, {.45f, 1.1f, .35f}, MeshBuilder::NoBottom);
    mesh.Paint(0xfff4e2, .3f);
    // A little wider than the pump, so the band shows on its faces and doesn't flicker with them.
    mesh.Box({0, 1.5f, z + 1.6f}, {.47f, .25f, .37f}, MeshBuilder::NoEnds);
  }
  // A drop on a high pole shows it from afar.
  mesh.Paint(0xfff4e2);
  // The pole ends at 10.5, inside the sign, whose lower edge is at 9.8.
  mesh.Box({road * 2.6f, 5, -7}, {.16f, 5.5f, .16f}, MeshBuilder::NoBottom);
  mesh.Paint(0x12a5a0, .3f);
  mesh.Box({road * 2.6f, 11.5f, -7}, {1.7f, 1.7f, .25f});
  mesh.Paint(0xffffff, .6f);
  // Before the face of the sign at -7.25. The shape is a drop because its upper corner is farther
  // from the centre, by 1.4, than the lower one, by .9.
  Vec3 sign{road * 2.6f, 11.2f, -7.3f};
  mesh.Quad(sign - Vec3{.8f, 0, 0}, sign - Vec3{0, .9f, 0}, sign + Vec3{.8f, 0, 0}, sign + Vec3{0, 1.4f, 0},
            {sign.x, sign.y, 9});
}

/// A freight train high above the road, from rim to rim.
void Trestle(PieceBuilder& piece) {
  static const uint32_t wagons[4] = {0x12a5a0, 0xffc21f, 0xff4a36, 0xfff0d6};
  constexpr float height = 13;
  piece.Put(piece.track.PlaceAcross(piece.from + 20, 0, 0, .12f), [&](MeshBuilder& mesh, Random&, bool far) {
    mesh.Paint(0x7a4636);
    mesh.Beam({-46, height, 0}, {46, height, 0}, 1.7f, .5f);
    // No pillar stands nearer to the middle than 10, which leaves the road free.
    for (float x : {-33.f, -21.f, -10.f, 10.f, 21.f, 33.f}) {
      // The legs start 30 below the road, because on the gorge side the ground falls by 26 and
      // more. On the wall side their feet are hidden in the rock.
      for (float z : {-1.f, 1.f}) mesh.Beam({x, -30, z * 4.5f}, {x, height, z * 1.2f}, .35f, .35f);
      if (far) continue;
      for (float y : {1.f, 7.f}) mesh.Beam({x, y, -2.6f}, {x, y, 2.6f}, .2f, .2f);
    }
    if (!far)
      for (float side : {-1.f, 1.f})
        mesh.Beam({side * 10, 5, -1.6f}, {side * 21, height - 1, -1.4f}, .18f, .18f);
    for (int i = 0; i < 5; i++) {
      // The wagons are 12.5 apart and their floors 11.2 long, so gaps of 1.3 stay between them.
      float x = -31 + i * 12.5f;
      mesh.Paint(0x4a3038);
      mesh.Box({x, height + 1.1f, 0}, {5.6f, .35f, 1.2f}, MeshBuilder::NoBottom);
      // The fifth is the engine. It has its own colour, as `wagons` ends at index 3.
      mesh.Paint(i == 4 ? 0xe8402a : wagons[i]);
      if (i == 4) {
        mesh.Beam({x - 5, height + 2.6f, 0}, {x + 5.6f, height + 2.6f, 0}, 1.15f, 1.1f);
        mesh.Box({x - 3.4f, height + 3.2f, 0}, {2, 1.8f, 1.4f}, MeshBuilder::NoBottom);
        mesh.Paint(0x4a3038);
        mesh.Lathe({x + 4, height + 3.5f, 0}, 5, {{.35f, 0}, {.6f, 1.4f}});
      } else {
        mesh.Box({x, height + 2.8f, 0}, {5.4f, 1.5f, 1.35f}, MeshBuilder::NoBottom);
      }
    }
  });
}

// A cask as tall as a car, which rolls across the road.
Obstacle Cask() {
  constexpr float radius = rollerRadius;
  Obstacle cask{Obstacle::Kind::Mover, {}};
  // The mesh is built round its own axis z, and the part is placed one radius up, so the widest
  // ring just touches the road.
  return cask.Add("Roller", {0, radius, 0}, [](MeshBuilder& mesh) {
    constexpr int sides = 10, bands = 4;
    // Place along the axis, and radius as a share of the full one: the cask bulges in the middle.
    const Vec2 profile[bands + 1] = {{-1, .8f}, {-.45f, .98f}, {0, 1}, {.45f, .98f}, {1, .8f}};
    auto ring = [&](int k, int i) {
      float a = 2 * pi * k / sides;
      return Vec3{std::cos(a) * profile[i].y * radius, std::sin(a) * profile[i].y * radius, profile[i].x};
    };
    for (int k = 0; k < sides; k++) {
      for (int i = 0; i < bands; i++) {
        // Sides 0 and 5 are white from end to end. On the others the outer bands are violet and
        // the two inner ones teal.
        mesh.Paint(k % 5 == 0 ? 0xffffff : i % 3 ? 0x12b5ae : 0x5a2aa8, .15f);
        mesh.Quad(ring(k, i), ring(k + 1, i), ring(k + 1, i + 1), ring(k, i + 1), {});
      }
      // Both ends are fans of triangles. The white parts, sides 0 and 1 and sides 5 and 6, lie
      // opposite each other, so one can see the cask turn.
      for (int end : {0, bands}) {
        mesh.Paint(k % 5 < 2 ? 0xffffff : 0x5a2aa8, .25f);
        mesh.Triangle(ring(k, end), ring(k + 1, end), {0, 0, profile[end].x}, {});
      }
    }
  });
}

// Heaps of cloud, lit from below by what is left of the day.
Vec3 StormySky(float azimuth, float elevation) {
  // Colours are laid on from the horizon upwards, each over the result of those before, so their
  // order matters. From an elevation of .9 on just the last one remains, before clouds and rain.
  Vec3 c = Mix(Rgb(0xffe07a), Rgb(0xf8a85a), SmoothStep(0, .07f, elevation));
  c = Mix(c, Rgb(0x8a6a8a), SmoothStep(.06f, .17f, elevation));
  c = Mix(c, Rgb(0x3a4a7a), SmoothStep(.14f, .36f, elevation));
  c = Mix(c, Rgb(0x1c2a58), SmoothStep(.34f, .9f, elevation));
  // The sine brings both ends of a full turn to the same value, so the clouds have no seam behind
  // the player.
  float x = std::sin(azimuth) * 5.5f + 8, y = elevation * 10, torn = Clouds(x * .8f, y * .7f + 20, 3) - .5f;
  // Noise shifts the places at which the noise below is read, which tears the edges of the clouds.
  x += 1.3f * torn, y += .9f * torn;
  float heap = Clouds(x, y, 5);
  // Compares the cloud with what is .3 lower: where it is thicker than there, this is an
  // underside, and it gets the light. Equal thickness gives .45.
  float below = Clamp((heap - Clouds(x, y - .3f, 5)) * 4.5f + .45f, 0, 1);
  // The second factor keeps clouds off the bright strip below an elevation of .09.
  float cloud = SmoothStep(.40f, .52f, heap) * SmoothStep(.09f, .2f, elevation);
  Vec3 lit = Mix(Rgb(0xffa868), Rgb(0x6a7ab0), SmoothStep(.12f, .42f, elevation));
  c = Mix(c, Mix(Rgb(0x1f2a54), lit, below * below), cloud * .85f);
  // Rain hangs from them far away.
  float veil = SmoothStep(.52f, .75f, Noise(azimuth * 4.2f + 30, 3)) * (1 - SmoothStep(.1f, .26f, elevation));
  return Mix(c, Rgb(0x5a6a94), veil * (.6f + .25f * Noise((azimuth + elevation * .25f) * 70, 5)));
}

std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xffffff, 0x0a8f9a, .3f, 0xff2a5a};
  return {MakeBarrier(warning),
          MakeRoadblock(warning),
          MakeRamp({0xffffff, 0x5a2aa8, .35f, 0xff2a5a}),
          Cask(),
          MakeTruck(warning, 0x12b5ae,
                    [](MeshBuilder& mesh) {  // melons in a crate
                      // A fixed seed, so the load looks the same each time the models are made.
                      Random random(6);
                      mesh.Paint(0xfff0d6);
                      mesh.Box({0, 1.5f, -1.3f}, {1.22f, .45f, 2.95f}, MeshBuilder::NoTop);
                      for (int i = 0; i < 5; i++) {
                        mesh.PaintUpwards(0x0f7a4a, 0x7ae05a, 1.5f, 2.9f);
                        // Left and right in turn, from -3.6 to 1 along the crate, which reaches
                        // from -4.25 to 1.65.
                        mesh.Blob({i % 2 ? .35f : -.35f, 2.05f, -3.6f + i * 1.15f}, {.85f, .75f, .8f}, random,
                                  .05f, true);
                      }
                    }),
          MakeStack({1, 1.15f, 1}, [](MeshBuilder& mesh, int index) {  // painted jars
            const Vec2 profile[5] = {{.26f, -.57f}, {.48f, -.1f}, {.42f, .25f}, {.2f, .42f}, {.3f, .57f}};
            // Five points of the outline make four bands.
            for (int band = 0; band < 4; band++) {
              mesh.Paint(band % 2 ? 0xffffff : index % 2 ? 0x12b5ae : 0x6a3ad0, .2f);
              mesh.Lathe({}, 6, {profile[band], profile[band + 1]});
            }
          })};
}

TrackModels Make(const Look& look) {
  // Compares addresses, not values, so `look` must be the constant itself. A copy of `storm` would
  // get the sky and balloons of the afternoon.
  const bool stormy = &look == &storm;
  TrackModels t;
  t.name = look.name;

  // The track is made from the plan, and all that follows needs the track, so these two come
  // first.
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 80);

  t.sky = stormy ? PaintSky(StormySky) : PaintSky([](float azimuth, float elevation) {
    Vec3 c = Mix(Rgb(0xffe4bd), Rgb(0x9bd3e6), SmoothStep(0, .22f, elevation));
    c = Mix(c, Rgb(0x35a0dc), SmoothStep(.12f, .50f, elevation));
    c = Mix(c, Rgb(0x1266b8), SmoothStep(.45f, 1.05f, elevation));
    // High thin streaks, combed by the wind.
    float comb = Clouds(azimuth * 2.2f + elevation * 1.8f + 3, elevation * 13 - azimuth * 2.5f, 5);
    float streak = SmoothStep(.54f, .78f, comb) * SmoothStep(.14f, .30f, elevation) *
                   (1 - SmoothStep(.7f, 1, elevation));
    return Mix(c, Rgb(0xfff3e0), streak * .75f);
  });

  Vec3 sun = Normalize({-.60f, .60f, -.10f});
  auto tables = [](float seed, float low, float high) {
    return [=](float a) {  // steps, not peaks
      // Noise that would make peaks is pressed into three levels. Below .42 it gives `low`,
      // between .50 and .62 it stays at 62 percent of the way, and above .68 it gives `high`: for
      // 40 and 230 that is 40, about 158 and 230.
      float n = Noise(std::abs(a + .35f) * 5.2f + seed, seed);
      return low + (high - low) * (SmoothStep(.42f, .50f, n) * .62f + SmoothStep(.62f, .68f, n) * .38f);
    };
  };
  auto rock = [=](float haze) {
    return [=](Vec3 normal, float rise) {
      float lit = SmoothStep(-.1f, .7f, dot(normal, sun));
      // Adding 7 keeps the index from falling below zero if `rise` is slightly negative. A rise of
      // 0 gives band 0, .5 gives band 3 and 1 gives band 6.
      Vec3 c = Rgb(bands[int(rise * 6 + 7) % 7]);
      if (stormy)
        return Mix(Mix(Rgb(0x3a3a6a), c, .2f + .6f * lit * rise), Rgb(0xc88a78), haze * (1 - .5f * rise));
      // Shade is the rock's own colour mixed with violet, and `lit` leads from it back to the full
      // colour. Haze goes on last, over light and shade alike.
      c = Mix(Mix(c, Rgb(0x7a4a9a), .62f), c, lit);
      return Mix(c, Rgb(0xf6cfae), haze);
    };
  };
  t.backdrop = MakeBackdrop(21, {{1500, 150, .01f, -60, tables(4, 40, 230), rock(.50f)},
                                 {900, 130, .01f, -60, tables(11, 10, 120), rock(.30f)}});

  t.obstacles = Obstacles();
  t.portals = {0x12b5b0, 0x3a2430, .35f, 0xff2a5a};

  // Refers into `t`, so t.track must not be replaced from here on.
  const Track& track = t.track;
  auto at = [&](float share, int pieces) {
    // fmod keeps the share below 1 after the shift, so a stretch that would start past the end
    // starts near the beginning.
    return Stretch(track, std::fmod(share + look.shift, 1.f), pieces);
  };
  const Stretch arches[] = {at(.14f, 1), at(.58f, 1)}, trestles[] = {at(.34f, 1), at(.93f, 1)},
                hoodoos[] = {at(.28f, 3), at(.5f, 3), at(.87f, 4)}, fuelStops[] = {at(.11f, 1), at(.74f, 1)},
                ribs[] = {at(.44f, 3)}, towns[] = {at(.24f, 3), at(.8f, 3)},
                buttes[] = {at(.19f, 1), at(.31f, 1), at(.54f, 1), at(.9f, 1)},
                balloons[] = {at(.04f, 1), at(.38f, 1), at(.7f, 1)};
  const Stretch narrows = at(.62f, 5);
  auto isIn = [](const auto& stretches, float along) {
    return std::ranges::any_of(stretches, [&](const Stretch& s) { return s.Holds(along); });
  };

  // The side that the sun shines on is a wall; on the other one the ground falls into the gorge.
  auto wallAt = [&](int side, float along) {
    // Rises from 30 before the narrows to 20 within them, and falls in the same way at their end.
    float narrow = SmoothStep(narrows.from - 30, narrows.from + 20, along) *
                   (1 - SmoothStep(narrows.to - 20, narrows.to + 30, along));
    // 1 is full wall and 0 full gorge. The larger value wins, so both sides are walls in the
    // narrows, wherever the sun stands.
    return std::max(SmoothStep(-.25f, .35f, SunOnSlope(track, side, along, sun)), narrow);
  };
  auto wall = [](float out, float along, int side) {
    // Distance from the road and height there. Short steps are cliffs, long ones ledges: halfway
    // between 10 and 11 the height is already 4.9.
    const Vec2 steps[11] = {{3, .1f},    {7, .8f}, {10, 1.8f},  {11, 8},  {14, 9.2f}, {15, 17},
                            {16.5f, 25}, {22, 27}, {23.5f, 41}, {40, 44}, {95, 50}};
    int i = 0;
    while (i < 9 && steps[i + 1].x < out) i++;
    // i stops at 9, so i + 1 stays within the table, and the clamp holds the height level before
    // the first step and past the last.
    float height =
        Mix(steps[i].y, steps[i + 1].y, Clamp((out - steps[i].x) / (steps[i + 1].x - steps[i].x), 0, 1));
    return height * (.8f + .5f * Noise(along * .022f, side * 5 + 17));
  };
  auto shape = [&](int side, float out, float along) {
    // The strip next to the road keeps its shape everywhere. Its first part lies slightly below
    // the road, so that the two don't flicker through each other.
    if (out < 3) return Vec2{out, out < 1 ? -.06f : .05f};
    float rough = Clouds(along * .05f, out * .06f + side * 9, 3) - .5f, walled = wallAt(side, along);
    float ledge = SmoothStep(4, 9, out) * 2.4f * SmoothStep(.45f, .6f, Noise(along * .03f, 2));
    // The ground drops by 26 between 13 and 26 from the road, and by another .1 for each unit
    // beyond 30.
    float gorge = ledge + rough * 2.5f * SmoothStep(3, 8, out) - SmoothStep(13, 26, out) * 26 -
                  std::max(0.f, out - 30) * .1f;
    // The wall climbs in steps, and swings in and out.
    float swing = 9 * (Noise(along * .028f, side * 3 + 8) - .35f) + 2.4f * (Noise(along * .13f, 8) - .5f);
    // The swing fades in between 6 and 11 and goes inwards by 3 at most, so the wall doesn't reach
    // the road. In the gorge `walled` is 0 and nothing swings.
    return Vec2{out + walled * std::max(-3.f, swing) * SmoothStep(6, 11, out),
                Mix(gorge, wall(out, along, side) + rough * SmoothStep(4, 12, out) * 1.6f, walled)};
  };
  auto color = [&](int side, float out, float along, Vec3 normal, float height) {
    float grain = Hash(int(along * 3), int(out * 5) + side);
    if (out < 3) return Mix(Rgb(look.sand[0]), Rgb(look.sand[1]), grain);
    // Ground that leans less than about 44 degrees is a ledge and takes the colour of sand, not of
    // a stripe.
    if (normal.y > .72f) return Mix(Rgb(look.ledges[0]), Rgb(look.ledges[1]), grain);
    float share = along / track.Length();
    float change = SmoothStep(.36f, .46f, share) * (1 - SmoothStep(.70f, .80f, share));
    // On a wall the distance picks the stripe, on the gorge side the height does: a height of 5
    // gives 14, the third stripe. The other set of colours holds fully from .46 to .70 of the
    // track.
    return Stripe(look, wallAt(side, along) > .5f ? out : 10 + height * .8f, change) *
           Mix(.94f, 1.04f, grain);
  };
  // What stands beside the road takes its height from the same function as the ground, so the two
  // change together.
  auto heightAt = [&](int side, float out, float along) { return shape(side, out, along).y; };

  t.pieces = BuildPieces(track, 17, [&](PieceBuilder& piece) {
    float from = piece.from, middle = from + pieceLength / 2;
    // The sunlit side, judged at the middle of the piece, carries the wall. So -sunny below means
    // the gorge side.
    int sunny = SunOnSlope(track, 1, middle, sun) > 0 ? 1 : -1;
    bool inTown = isIn(towns, from);
    // A reference, so each draw moves the piece's own chance on. One more draw here changes all
    // that comes later in the piece.
    Random& r = piece.random;
    for (int side : {-1, 1}) {
      // The distances are those of the steps in `wall`, with 0 added. If they differ, cliffs are
      // cut at a slant, so change both together.
      GroundStrip(piece.ground, track, from, 10, side, {0, 3, 7, 10, 11, 14, 15, 16.5f, 22, 23.5f, 40, 95},
                  shape, color);
      for (int i = 0; i < 4; i++)  // white stones with a red band
        piece.Put(track.PlaceBeside(side, from + i * 10 + 5, .8f), [](MeshBuilder& mesh, Random&, bool far) {
          mesh.Paint(0xfff4e2);
          mesh.Box({0, .42f, 0}, {.13f, .46f, .13f}, 1, .8f);
          mesh.Paint(0xff4a36);
          if (!far) mesh.Box({0, .62f, 0}, {.135f, .10f, .135f}, 3, .96f);
        });
    }
    if (!isIn(ribs, from))
      for (float along : {4.f, 24.f})  // the beat: poles on the gorge side
        piece.Put(track.PlaceBeside(-sunny, from + along, 2.6f, 0, .1f),
                  [](MeshBuilder& mesh, Random&, bool far) { PowerPole(mesh, far); });
    for (int i = 0; i < (inTown ? 2 : 5); i++) {
      int side = i % 2 ? 1 : -1;
      // On the wall side cacti keep closer to the road, because the rock begins to climb there.
      float along = from + r.Between(0, pieceLength),
            out = side != sunny ? r.Between(4, 11) : r.Between(3.2f, 6.5f);
      float size = r.Between(3.2f, 6.4f);
      piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along) - .2f, r.Between(0, 6)),
                [&](MeshBuilder& mesh, Random& random, bool far) { Saguaro(mesh, random, size, far); });
    }
    for (int i = 0; i < 8; i++) {
      int side = i % 2 ? 1 : -1;
      float along = from + r.Between(0, pieceLength), out = r.Between(2.4f, 8);
      // Made before the choice below, so a plant and a stone use up the same draws here. Each
      // sinks .05 into the ground.
      Mat4 place = track.PlaceBeside(side, along, out, heightAt(side, out, along) - .05f, r.Between(0, 6));
      if (i < 5)
        piece.PutNear(place, [](MeshBuilder& mesh, Random& random, bool) { Agave(mesh, random); });
      else
        piece.PutNear(place, [](MeshBuilder& mesh, Random& random, bool) {
          Boulder(mesh, random, random.Between(.6f, 1.7f), 0x9a4a4a, 0xf6b27a);
        });
    }
    if (inTown) {
      for (int side : {-1, 1})
        for (float along : {8.f, 26.f}) {
          // Houses on one side stand 4 farther along than those across the road: at 10 and 28,
          // against 6 and 24.
          float place = from + along + side * 2;
          piece.Put(
              track.PlaceBeside(side, place, 7.6f, heightAt(side, 7.6f, place) - .2f, r.Between(-.1f, .1f)),
              [&](MeshBuilder& mesh, Random& random, bool far) { Adobe(mesh, random, -side, far); });
        }
      // The tower stands on the gorge side, at the height of the ground there.
      piece.Put(track.PlaceBeside(-sunny, middle, 11, heightAt(-sunny, 11, middle)),
                [](MeshBuilder& mesh, Random&, bool far) { WaterTower(mesh, far); });
    }
    if (isIn(arches, from))
      piece.Put(track.PlaceAcross(from + 30, 1), [](MeshBuilder& mesh, Random& random, bool) {
        RockArch(mesh, random, {15, 17}, 0xc2502f, 0xffbe7c);
      });
    if (isIn(hoodoos, from))
      for (int i = 0; i < 5; i++) {
        // The first and the fourth go to the gorge side, the other three to the wall.
        int side = i % 3 ? sunny : -sunny;
        float along = from + i * 8 + r.Between(0, 5), out = r.Between(4.6f, 8);
        piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along)),
                  [](MeshBuilder& mesh, Random& random, bool far) { Hoodoo(mesh, random, far); });
      }
    else if (r.Chance(.2f))
      piece.Put(track.PlaceBeside(-sunny, middle, 8, heightAt(-sunny, 8, middle)),
                [](MeshBuilder& mesh, Random& random, bool far) { WindPump(mesh, random, far); });
    if (isIn(fuelStops, from))
      piece.Put(track.PlaceBeside(-sunny, middle, 8.5f, .1f),
                [&](MeshBuilder& mesh, Random&, bool far) { FuelStop(mesh, sunny, far); });
    if (isIn(trestles, from)) Trestle(piece);
    if (isIn(ribs, from)) Ribs(piece);
    // At 64 from the road the gorge is about 29 deep, 26 plus 34 times .1, so a foot at -32 is
    // hidden. The top, at 84 - 32 = 52, rises above the road.
    if (isIn(buttes, from))
      piece.Put(track.PlaceBeside(-sunny, middle, 64, -32),
                [](MeshBuilder& mesh, Random& random, bool) { Butte(mesh, random, 17, 84); });
    if (isIn(balloons, from) && !stormy) {
      const Vec3 places[3] = {{-42, 62, 230}, {26, 96, 320}, {-96, 84, 390}};
      static const uint32_t colors[3][2] = {{0xff4f7a, 0xffc21f}, {0x14b8b4, 0xfff0d0}, {0x7a4ff0, 0xff8a3a}};
      // The places are measured from the start of the piece and turned with the road. At() then
      // keeps just the position, so the balloons themselves stay upright.
      for (int i = 0; i < 3; i++)
        piece.Put(At(Point(track.PlaceAcross(from, 0), places[i])), [&](MeshBuilder& mesh, Random&, bool) {
          Balloon(mesh, 11.5f, colors[i][0], colors[i][1]);
        });
    }
    BendSigns(piece, {0xfff4e2, 0xff4a36, .5f});
    // Puts one gantry at the entrance of each town. The comparison is exact, so a stretch has to
    // begin just where a piece does.
    if (from == towns[0].from || from == towns[1].from)
      Gantry(piece, from + 2, {0x6a4434, 0x7a4a38, 0xffe9b0, 0});
  });
  return t;
}

}  // namespace

TrackModels Canyon() { return Make(afternoon); }
TrackModels CanyonStorm() { return Make(storm); }

}  // namespace models
