// A city by night and in the rain: neon on a wet road. By night the sun gives nothing; light comes from the
// walls, pink and blue.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// The order matters as well as the length. Tunnel rings and light gates cycle through the first
// three entries, while the wheel's cabins and the stacked boxes index with % 5, so a change of
// size has to reach those places too.
constexpr uint32_t neons[5] = {0xff2f9a, 0x20e0ff, 0xa45bff, 0xffb02e, 0x35ffc2};
constexpr float lampStep = 32;  // metres; the environment names it too
constexpr uint32_t steel = 0x2a2748;

// Both constants below fill this by position, so a field added or moved shifts the values after
// it. Make also tells the two apart by address, so a Look has to be handed on by reference; a copy
// of night would get the rainy sky.
struct Look {
  const char* name;
  // Keep the three stretches apart. The tunnel is tested first and then the park, and either ends
  // the work on a piece, yet the ground on the left drops to the river wherever the river holds.
  float park, river, tunnel;  // where they begin, as shares of the way
  // Counted in road pieces of 40 m. The wheel stands 250 m after the river's start, so a river of
  // seven pieces, 280 m, still just contains it.
  int parkPieces, riverPieces, tunnelPieces;
  uint32_t walls[5], ground;  // its ground floors
  // The first colour surrounds the arch up to 12 m, the second paints the windowed wall above it.
  uint32_t gate[2];           // the tower over the tunnel
  // A floor for the glow and not its value: Tower adds a random share of what is left up to 1.
  float windows;              // how bright they are at least
  uint32_t pavement[2], kerb;
  // Water colours from the bank outwards, placed by River at 6.5, 18, 45 and 90 m.
  uint32_t water[4];
};
constexpr Look night{"City",   .2f,
                     .5f,      .8f,
                     8,        9,
                     4,        {0x2c2a58, 0x37265c, 0x1f3462, 0x40284f, 0x26406a},
                     0x14122c, {0x1c1838, 0x37265c},
                     .27f,     {0x3a3560, 0x454070},
                     0x6a64a0, {0xff5ac0, 0x8a3fc8, 0x3a2a90, 0x4a2a80}};
constexpr Look rain{"CityRain", .62f,
                    .16f,       .44f,
                    6,          7,
                    3,          {0x2f8f96, 0xf0d8a8, 0x3f6f9a, 0xe88a5a, 0x7fc0b4},
                    0x1f4250,   {0x1f5a66, 0xf0a85a},
                    .12f,       {0x5a8088, 0x6a9098},
                    0xc8e0d8,   {0x9ae0d4, 0x4aa8ac, 0x2f7a8c, 0x4a94a0}};

// 8 × 8 windows: color is light from inside, alpha the darkness of glass.
engine::Color PaintWindow(int x, int line) {
  int y = 511 - line;  // from below
  int column = x / 64, row = y / 64;
  // The remainder is taken in whole pixels and divided afterwards: x = 100 lies in column 1 at u =
  // 36 / 64 = .56. The hash takes the cell and not the pixel, so a whole window agrees on being
  // lit or dark.
  float u = x % 64 / 64.f, v = y % 64 / 64.f, chance = Hash(column * 7 + 1, row * 13 + 5);
  // Of a cell's 64 pixels, 11 to 53 across and 15 to 55 upwards are glass; the remainder is wall.
  bool glass = u > .16f && u < .84f && v > .22f && v < .86f;
  Vec3 c(0);
  // Row 5 stays dark whatever the hash says, which gives one unlit storey in each repeat of eight.
  if (glass && chance < .46f && row != 5) {
    float kind = Hash(column + 31, row * 3 + 7), light = .45f + .55f * Hash(column * 3 + 2, row * 5);
    if (v < .45f && Hash(column, row + 91) < .5f) light *= .55f;  // a sofa, a desk
    // A dark bar down the middle, three pixels wide: only pixels 31 to 33 lie within .03 of the
    // centre.
    if (std::abs(u - .5f) < .03f) light *= .3f;
    // The thresholds add up: .52 for warm light, the next .24 for blue, .14 for pink and the last
    // .10 for near white.
    c = Rgb(kind < .52f ? 0xffc27a : kind < .76f ? 0x8fdcff : kind < .90f ? 0xff86d0 : 0xfff0d8) * light;
  } else if (glass) {
    // Unlit glass still gets a faint blue, whereas wall pixels keep black. Alpha does not tell lit
    // from unlit, since both kinds of glass end at .35.
    c = Rgb(0x1a2350) * .55f;
  }
  return {c.r, c.g, c.b, glass ? .35f : 1};
}

// Only the faces that a driver can see: towards the road, and towards those who come.
void Tower(PieceBuilder& piece, const Look& look, const Mat4& place, float width, float depth, float height,
           int side) {
  static const uint32_t shops[5] = {0xffb45e, 0xff5ab0, 0x6fe8ff, 0xffe2a8, 0xa98bff};
  Random& r = piece.random;
  // Local x points to the right, so a tower on the right has its road face at negative x. Above 46
  // m a tower steps back at two thirds: 30 × 1.7 = 51 m gets its shoulder at 33.7 m.
  float roadX = side > 0 ? -width / 2 : width / 2, shoulder = height > 46 ? height * .66f : height;

  uint32_t wall = r.Pick(look.walls);
  // u and v move the texture by whole eighths, which are whole windows, so neighbours show
  // different lights but no wall starts in the middle of a window.
  float lit = r.Next(), u = r.Below(8) / 8.f, v = r.Below(8) / 8.f;
  piece.walls.place = place;
  // Squaring keeps most towers near the minimum. By night lit = .5 gives .27 + .73 × .25 = .45,
  // and only values near 1 come close to full glow.
  piece.walls.Paint(wall, look.windows + (1 - look.windows) * lit * lit);
  auto face = [&](Vec3 a, Vec3 b, float length, float low, float high) {
    // One repeat covers 24 m by 27 m, eight windows each way. Columns are rounded to whole
    // windows: a 17 m wall gets 6, or .75 of the texture. Rows follow the true height, so they run
    // on unbroken from the lower block into the upper. The coordinates leave 0 to 1 and need the
    // repeating wrap that Make sets.
    float right = u + std::round(length / 3) * 3 / 24, bottom = -v - low / 27, top = -v - high / 27;
    piece.walls.TexturedQuad({{a.x, low, a.z}, {b.x, low, b.z}, {b.x, high, b.z}, {a.x, high, a.z}},
                             {{u, bottom}, {right, bottom}, {right, top}, {u, top}},
                             {0, (low + high) / 2, 0});
  };
  auto block = [&](float share, float low, float high) {
    // Both faces shrink around the tower's centre line. With share .72 a tower 16 m wide goes from
    // 8 m to 5.76 m on each side, which leaves a step of 2.24 m.
    float x = roadX * share, front = -depth / 2 * share, w = width / 2 * share;
    face({x, 0, front}, {x, 0, -front}, depth * share, low, high);
    face({-w, 0, front}, {w, 0, front}, width * share, low, high);
  };
  // 4.2 m is the top of the ground floor box below, whose centre and half height are both 2.1.
  // Change them together, or a gap opens between shops and windows.
  block(1, 4.2f, shoulder);
  if (shoulder < height) block(.72f, shoulder, height);
  // The walls' builder is shared by the whole piece, so its place goes back to the identity for
  // whoever draws into it next.
  piece.walls.place = Mat4(1);

  // Neon and corner are drawn outside the callback, so they are the same whether it runs for the
  // near or the far version.
  uint32_t neon = r.Pick(neons);
  bool corner = r.Chance(.45f);
  piece.Put(place, [&](MeshBuilder& mesh, Random& random, bool far) {
    auto edge = [&](float share, float y) {
      // Far strips are thicker so that they don't vanish in the distance. The factor 1.01 lifts
      // them off the wall, which would otherwise lie in the same plane and flicker.
      float half = far ? .28f : .20f, x = roadX * share * 1.01f, z = depth / 2 * share, w = width / 2 * share;
      mesh.Paint(neon, 1);
      mesh.Quad({x, y - half, -z}, {x, y - half, z}, {x, y + half, z}, {x, y + half, -z}, {0, y, 0});
      // z is reused for the front face: from the far end of the side strip to .1 m before the wall
      // that meets the traffic.
      z = -z - .1f;
      mesh.Quad({-w, y - half, z}, {w, y - half, z}, {w, y + half, z}, {-w, y + half, z}, {0, y, 0});
    };
    edge(1, shoulder);
    if (shoulder < height) edge(.72f, height);
    // No paint is set here: the strip takes the neon that edge left behind, so it has to stay
    // after the edge calls. It runs .5 m inwards from the road corner and lies .02 m before the
    // front strips.
    if (corner) {
      float x = roadX * 1.02f, x2 = x - (side > 0 ? -.5f : .5f), z = -depth / 2 - .12f;
      mesh.Quad({x, 5, z}, {x2, 5, z}, {x2, shoulder, z}, {x, shoulder, z}, {0, 9, 0});
    }
    mesh.Paint(look.ground);
    mesh.Box({0, 2.1f, 0}, {width / 2, 2.1f, depth / 2}, 3);
    for (int i = 0; i < 3; i++) {
      // Each shop takes the middle 84% of a third of the depth. For 18 m the first runs from -8.52
      // to -3.48 and the next starts at -2.52, so .96 m of wall stays between them.
      float near = depth * ((i + .08f) / 3 - .5f), end = depth * ((i + .92f) / 3 - .5f), x = roadX * 1.012f;
      // k pushes a layer further out from the wall: glass at 1, its bars at 1.006, the sign at
      // 1.01. Equal factors would make them fight for the same depth.
      auto pane = [&](float k, float low, float high, float z0, float z1) {
        mesh.Quad({x * k, low, z0}, {x * k, low, z1}, {x * k, high, z1}, {x * k, high, z0},
                  {0, low, (z0 + z1) / 2});
      };
      mesh.Paint(Rgb(random.Pick(shops)) * .5f, .88f);
      pane(1, .5f, 3, near, end);
      // Drawn before the far version leaves this pass, so near and far take equally many random
      // numbers for each shop and the next pane's colour doesn't depend on distance.
      uint32_t sign = random.Pick(neons);
      if (far) continue;
      mesh.Paint(0x1c1838);
      for (int k = 1; k < 3; k++)
        pane(1.006f, .5f, 3, Mix(near, end, k / 3.f) - .1f, Mix(near, end, k / 3.f) + .1f);
      mesh.Paint(sign, 1);
      pane(1.01f, 3.4f, 3.75f, near, end);
    }
  });
}

// A sign that stands out from the wall and is read from the road. The marks mean nothing in any language.
void Sign(MeshBuilder& mesh, Random& random, float height, bool far) {
  uint32_t frame = random.Pick(neons), ink = random.Pick(neons);
  constexpr float width = 1.3f, line = .10f;
  // Bars lie at z = -.2, just before the board's front at -.18. The last point lies behind the
  // face and tells which way it looks, here towards oncoming cars.
  auto bar = [&](float x0, float y0, float x1, float y1) {
    mesh.Quad({x0, y0, -.2f}, {x1, y0, -.2f}, {x1, y1, -.2f}, {x0, y1, -.2f}, {x0, y0, 1});
  };
  mesh.Paint(0x120f28);
  mesh.Box({0, 0, 0}, {width, height / 2, .18f});
  mesh.Paint(frame, 1);
  bar(-width, -height / 2, line - width, height / 2);
  bar(width - line, -height / 2, width, height / 2);
  bar(-width, -height / 2, width, line - height / 2);
  bar(-width, height / 2 - line, width, height / 2);
  mesh.Paint(ink, 1);
  // One mark for each 2.2 m, but at least two. Signs are 5 to 10 m high, so they get two to four.
  int marks = std::max(2, int(height / 2.2f));
  for (int i = 0; i < marks; i++) {
    // Marks sit in the middle of equal parts: four on a sign of 10 m stand at -3.75, -1.25, 1.25
    // and 3.75.
    float y = height * ((i + .5f) / marks - .5f), s = .62f;
    // Drawn before far is looked at, so both versions take the same number of random values; from
    // afar the kinds melt into one plain bar.
    int kind = random.Below(5);
    if (far) {
      bar(-s, y - .3f, s, y + .3f);
    } else if (kind == 0) {
      bar(-s, y - .08f, s, y + .08f);
      bar(-.08f, y - s, .08f, y + s);
    } else if (kind == 1) {
      bar(-s, y + s - .16f, s, y + s);
      bar(-s, y - s, s, y - s + .16f);
      bar(-.3f, y - .1f, .3f, y + .1f);
    } else if (kind == 2) {
      mesh.Quad({-s, y, -.2f}, {0, y - s, -.2f}, {s, y, -.2f}, {0, y + s, -.2f}, {0, y, 1});
    } else if (kind == 3) {
      bar(-s, y - s, .16f - s, y + s);
      bar(-s, y - s, s, y - s + .16f);
      bar(s - .16f, y - s, s, y + .1f);
    } else {
      // Three strokes that share their left end and grow shorter upwards: the right ends are at
      // .62, .43 and .25.
      for (int k = 0; k < 3; k++) bar(-s, y - s + .5f * k, s * (1 - .3f * k), y - s + .5f * k + .17f);
    }
  }
}

// Two towers to a side stand 20 m apart along the road. Their depth stays below 18.6 m, so
// neighbours keep at least 1.4 m between them and also don't reach into the next piece.
void Towers(PieceBuilder& piece, const Look& look, int side) {
  Random& r = piece.random;
  for (int i = 0; i < 2; i++) {
    float width = r.Between(14, 20), depth = r.Between(15, 18.6f);
    // About a third grow by 1.7, up to 78 m. Only these can pass the 46 m at which Tower adds a
    // shoulder.
    float height = r.Between(20, 46) * (r.Chance(.35f) ? 1.7f : 1), along = piece.from + 10 + i * 20;
    // Half the width is added to the distance, so the road face stands 5.4 to 6.9 m out however
    // wide the tower is.
    Tower(piece, look, piece.track.PlaceBeside(side, along, 5.4f + width / 2 + r.Between(0, 1.5f)), width,
          depth, height, side);
    if (!r.Chance(.85f)) continue;
    // Half the size goes into the height below, which keeps the lower edge at 5.5 m or more. The
    // board reaches from 2.9 to 5.5 m beside the road, so it hangs over the pavement and meets the
    // walls that stand closest.
    float size = r.Between(5, 10);
    piece.Put(
        piece.track.PlaceBeside(side, along + r.Between(-8, -4), 4.2f, 5.5f + size / 2 + r.Between(0, 5)),
        [&](MeshBuilder& mesh, Random& random, bool far) { Sign(mesh, random, size, far); });
  }
}

// Lamps stand where the road shader draws their light.
void Lamps(PieceBuilder& piece) {
  const Track& track = piece.track;
  // Lamps stand at 16, 48, 80 and so on, counted from the start of the road and not of the piece,
  // so the spacing holds across joints. 32 doesn't divide 40: the piece from 40 has one lamp, at
  // 48, and the piece from 80 has two, at 80 and 112. The lamp at 80 belongs only to the piece
  // that begins there.
  for (float k = std::ceil((piece.from - 16) / lampStep); k * lampStep + 16 < piece.from + pieceLength; k++) {
    float along = k * lampStep + 16;
    // The parity of the road-wide number picks the side, so left and right also alternate from
    // piece to piece.
    int side = int(k) % 2 ? 1 : -1;
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      // Both points are in world space, hence the identity above. A negative distance lies over
      // the road: the arm leads from .9 m outside the edge to 1.6 m inside.
      Vec3 top = track.Beside(side, along, .9f, 7.4f), lamp = track.Beside(side, along, -1.6f, 7.9f);
      mesh.Paint(steel);
      if (!far) mesh.Beam(track.Beside(side, along, .9f), top, .09f, .09f);
      if (!far) mesh.Beam(top, lamp, .06f, .05f);
      mesh.Paint(0xffd9b0, 1);
      mesh.Beam(lamp, lamp + Normalize(top - lamp) * 1.1f - Vec3{0, .1f, 0}, .16f, .05f);
    });
  }
}

// Six beams join seven points into an arch that is open at the bottom, its posts .7 m outside the
// road's edges.
void GateOfLight(PieceBuilder& piece, uint32_t color) {
  constexpr float w = Track::halfWidth + .7f;
  static const Vec2 gate[7] = {{-w, 0},   {-w, 5.2f}, {2.2f - w, 7.6f}, {0, 7.6f}, {w - 2.2f, 7.6f},
                               {w, 5.2f}, {w, 0}};
  piece.Put(piece.track.PlaceAcross(piece.from + 30, 0), [&](MeshBuilder& mesh, Random&, bool) {
    mesh.Paint(color, 1);
    for (int i = 0; i < 6; i++)
      mesh.Beam({gate[i].x, gate[i].y, 0}, {gate[i + 1].x, gate[i + 1].y, 0}, .09f, .09f);
  });
}

void BlossomTree(MeshBuilder& mesh, Random& random, bool far) {
  float height = random.Between(5.5f, 7.5f), lean = random.Between(-.5f, .5f);
  mesh.Paint(0x2a1c3c);
  mesh.Beam({0, -.2f, 0}, {lean, height * .65f, 0}, .17f, .17f);
  static const uint32_t blossoms[3] = {0xff7ac8, 0xff9ad8, 0xe06aff};
  // From afar one larger crown stands in for three: for a tree of 6 m, 2.5 m instead of 2.0, 1.4
  // and 1.4. Height and lean are drawn before far is asked, so the outline stays alike.
  for (int i = 0; i < (far ? 1 : 3); i++) {
    float size = height * (far ? .42f : i ? .24f : .33f);
    Vec3 centre{lean + (i ? (i == 1 ? 1.3f : -1.2f) : 0), height * (i ? .68f : .82f), i ? i - 1.5f : 0};
    mesh.Paint(blossoms[random.Below(3)], .26f);
    mesh.Blob(centre, {size, size * .75f, size}, random, .14f, far);
  }
}

// Blossom lit from below, small houses, and lanterns that rise into an open sky.
void Park(PieceBuilder& piece, const Look& look) {
  const Track& track = piece.track;
  Random& r = piece.random;
  for (int side : {-1, 1}) {
    for (float along : {4.f, 14.f, 24.f, 34.f})
      piece.Put(track.PlaceBeside(side, piece.from + along, r.Between(2.6f, 3.6f), .1f, r.Between(0, 6)),
                [](MeshBuilder& mesh, Random& random, bool far) { BlossomTree(mesh, random, far); });
    // These towers are at most 13 m high and never get a shoulder. Their walls start 8.5 m out,
    // behind the trees at 2.6 to 3.6 m.
    for (float along : {10.f, 30.f}) {
      float width = r.Between(9, 12);
      Tower(piece, look, track.PlaceBeside(side, piece.from + along, 8.5f + width / 2), width,
            r.Between(13, 17), r.Between(8, 13), side);
    }
  }
  for (int i = 0; i < 9; i++) {
    // A negative distance puts some lanterns over the road itself; at 10 m and higher they clear
    // the traffic.
    Vec3 place = track.Beside(r.Chance(.5f) ? 1 : -1, piece.from + r.Between(0, pieceLength),
                              r.Between(-5, 12), r.Between(10, 26));
    piece.Put(At(place), [](MeshBuilder& mesh, Random& random, bool) {
      float size = random.Between(.35f, .6f);
      mesh.Paint(random.Chance(.7f) ? 0xffa04a : 0xff6a8a, .95f);
      mesh.Box({}, {size, size * 1.3f, size}, 0, .75f);
    });
  }
}

// On the left a river, where the city mirrors itself.
void River(PieceBuilder& piece, const Look& look, float level) {
  const Track& track = piece.track;
  WaterBeside(piece, -1, level,
              {{6.5f, look.water[0]}, {18, look.water[1]}, {45, look.water[2]}, {90, look.water[3]}});
  // Each 10 m section draws the posts at its start and middle only. The next section brings the
  // post at the joint, so none is drawn twice. The rail stands 6 m out, just before the ground
  // drops.
  for (float along = piece.from; along < piece.from + pieceLength; along += 10) {
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      auto rail = [&](float place, float height) { return track.Beside(-1, place, 6, height); };
      mesh.Paint(0x20e0ff, 1);
      mesh.Beam(rail(along, 1.1f), rail(along + 10, 1.1f), .05f, .06f);
      mesh.Paint(steel);
      if (!far)
        for (float post : {0.f, 5.f}) mesh.Beam(rail(along + post, 0), rail(along + post, 1.1f), .06f, .06f);
    });
  }
}

// Through the foot of a tower. A ring every 10 m makes speed felt.
void Tunnel(PieceBuilder& piece, const Look& look, bool first) {
  const Track& track = piece.track;
  constexpr float w = Track::halfWidth + 2;
  static const Vec2 arch[8] = {{-w, 0},      {-w, 4.6f},       {-w + 2.4f, 7.6f}, {-1.6f, 8.6f},
                               {1.6f, 8.6f}, {w - 2.4f, 7.6f}, {w, 4.6f},         {w, 0}};
  // Takes a point of the cross-section to its place in the world at a distance along the road.
  // Sections share the points at their joints, so the tube stays closed in bends.
  auto at = [&](float along, Vec2 p) { return Point(track.PlaceAcross(along, 0), {p.x, p.y, 0}); };
  for (float along = piece.from; along < piece.from + pieceLength; along += 10)
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      for (int i = 0; i < 7; i++) {
        // A point well outside the arch. The quads turn their backs to it and so are seen from
        // inside the tunnel.
        Vec3 outside = at(along + 5, arch[i] * 3.f + Vec2{0, 3});
        mesh.Paint(i % 2 ? 0x241f4c : 0x2e2860);
        mesh.Quad(at(along, arch[i]), at(along + 10, arch[i]), at(along + 10, arch[i + 1]),
                  at(along, arch[i + 1]), outside);
        // The colour changes every 40 m while rings come every 10 m, so four rings in a row share
        // one.
        mesh.Paint(neons[int(along / 40) % 3], 1);
        // Drawn in to 98.5%, so that the ring lies before the wall and not in it.
        Vec2 inner = arch[i] * .985f, next = arch[i + 1] * .985f;
        mesh.Quad(at(along, inner), at(along + .7f, inner), at(along + .7f, next), at(along, next), outside);
      }
      for (int side : {-1, 1}) {
        Vec2 low{side * (w - .06f), 2.2f}, high{side * (w - .06f), far ? 2.8f : 2.5f};
        mesh.Paint(side < 0 ? 0xff2f9a : 0x20e0ff, 1);
        mesh.Quad(at(along, low), at(along + 10, low), at(along + 10, high), at(along, high),
                  at(along, low * 3.f));
      }
    });
  // The front belongs to the tunnel's first piece alone; without this return each piece would put
  // a tower across the road.
  if (!first) return;
  // The tower's front, with the arch cut out of it.
  constexpr float half = 17, top = 62;
  piece.Put(track.PlaceAcross(piece.from, 0), [&](MeshBuilder& mesh, Random&, bool) {
    mesh.Paint(look.gate[0]);
    auto quad = [&](Vec2 a, Vec2 b, Vec2 c, Vec2 d) { mesh.Quad({a, 0}, {b, 0}, {c, 0}, {d, 0}, {0, 0, 9}); };
    for (int i = 0; i < 7; i++) {
      // The outer outline has a partner for each arch point: the ends lie on the ground at ±17 m,
      // points 1 and 6 at the upper corners, and 2 to 5 along the 12 m line at twice their own x.
      // Point 3, at -1.6, is paired with -3.2.
      auto outer = [&](int k) { return Vec2{k < 2 ? -half : k > 5 ? half : arch[k].x * 2, k % 7 ? 12 : 0}; };
      quad(arch[i], arch[i + 1], outer(i + 1), outer(i));
    }
    mesh.Paint(0xff2f9a, 1);
    for (int i = 0; i < 7; i++) {
      Vec2 grown = arch[i] * 1.05f, next = arch[i + 1] * 1.05f;
      mesh.Quad({arch[i], -.1f}, {arch[i + 1], -.1f}, {next, -.1f}, {grown, -.1f}, {0, 0, 9});
    }
  });
  piece.walls.place = track.PlaceAcross(piece.from, 0);
  piece.walls.Paint(look.gate[1], .8f);
  // The same scale as on the towers, 24 by 27 m: 34 m of width take 1.42 repeats and 50 m of
  // height 1.85. Columns aren't rounded here, so the last window may be cut.
  float columns = half * 2 / 24, rows = (top - 12) / 27;
  piece.walls.TexturedQuad({{-half, 12, 0}, {half, 12, 0}, {half, top, 0}, {-half, top, 0}},
                           {{0, 0}, {columns, 0}, {columns, -rows}, {0, -rows}}, {0, 20, 9});
  piece.walls.place = Mat4(1);
}

void FerrisWheel(MeshBuilder& mesh) {
  constexpr float radius = 30, axle = 34;
  constexpr int parts = 20;
  // A point at angle k of 20 and at any distance from the axle, which lies 34 m up. Hoops, spokes
  // and cabins all start from it.
  auto rim = [&](int k, float away) {
    float a = 2 * pi * k / parts;
    return Vec3{std::cos(a) * away, axle + std::sin(a) * away, 0};
  };
  for (int k = 0; k < parts; k++) {
    mesh.Paint(k % 2 ? 0xff2f9a : 0xa45bff, 1);
    for (float away : {radius, radius * .88f})
      mesh.Quad(rim(k, away), rim(k + 1, away), rim(k + 1, away - .7f), rim(k, away - .7f), {0, axle, 9});
    mesh.Paint(0x35e8ff, .8f);
    // rim(k, 1) minus the axle has length 1, so the cross product is a vector .16 m long across
    // the spoke, which becomes .32 m wide at any angle.
    Vec3 side = cross(rim(k, 1) - Vec3{0, axle, 0}, {0, 0, .16f});
    if (k % 2 == 0)
      mesh.Quad(rim(k, 2) - side, rim(k, radius) - side, rim(k, radius) + side, rim(k, 2) + side,
                {0, axle, 9});
    mesh.Paint(neons[k % 5], .9f);
    // The 1.4 m are taken off in y and not along the radius, so cabins hang down wherever they are
    // on the wheel. The lowest one's floor is at 34 - 31.5 - 1.4 - 1.2 = -.1 m, level with the
    // road.
    mesh.Box(rim(k, radius + 1.5f) - Vec3{0, 1.4f, 0}, {1.1f, 1.2f, 1.1f}, MeshBuilder::NoTop);
  }
  mesh.Paint(0x5a4f98);
  // The legs begin 6 m below the road's level, because the river lies at least 3 m below it.
  for (float x : {-15.f, 15.f}) mesh.Beam({x, -6, 1}, {0, axle, 1}, .7f, .7f);
  mesh.Paint(0xffe2a8, 1);
  mesh.Lathe({0, axle - 1.5f, 0}, 6, {{1.8f, 0}, {1.8f, 3}});
}

void TrainAbove(PieceBuilder& piece) {
  auto point = [&](float along, float across) {
    return Point(piece.track.PlaceAcross(along, across, 13), {});
  };
  // The line crosses the road slightly aslant, 6 m further on at its right end, 13 m above the
  // road.
  Vec3 from = point(piece.from + 12, -45), to = point(piece.from + 18, 45);
  piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool) {
    Vec3 along = Normalize(to - from);
    mesh.Paint(0x2b2654);
    mesh.Beam(from, to, 1.6f, .7f);
    mesh.Paint(0xff7a2e, 1);
    mesh.Beam(from + Vec3{0, -.2f, -1.7f}, to + Vec3{0, -.2f, -1.7f}, .05f, .12f);
    for (int i = 0; i < 4; i++) {
      // Cars of 10 m follow each other every 10.5 m and cover 23 to 64.5 m of a line about 90 m
      // long, so the train stands over the road near the middle.
      Vec3 car = from + along * (23 + i * 10.5f) + Vec3{0, 2.5f, 0};
      mesh.Paint(0x4a447f);
      mesh.Beam(car, car + along * 10.f, 1.3f, 1.5f);
      mesh.Paint(0xfff0c8, .9f);
      mesh.Beam(car + along * .5f + Vec3{0, .3f, -1.35f}, car + along * 9.5f + Vec3{0, .3f, -1.35f}, .03f,
                .45f);
    }
  });
}

// Painted from back to front: gradient, haze, stars, then the skyline, which simply overwrites
// what lies behind it.
Vec3 NightSky(float azimuth, float elevation) {
  Vec3 c = Mix(Rgb(0x9a2f8f), Rgb(0x4a2380), SmoothStep(0, .20f, elevation));
  c = Mix(c, Rgb(0x15113f), SmoothStep(.12f, .62f, elevation));
  float haze = SmoothStep(.45f, .75f, Clouds(azimuth * 4 + 3, elevation * 9, 4));
  c = Mix(c, Rgb(0x7a2f8a), haze * .35f * (1 - SmoothStep(.1f, .6f, elevation)));
  // One hash for each small cell of sky; about one in 400 holds a star. Its brightness grows from
  // 0 at the threshold: .999 gives .6. Near the horizon stars fade out.
  float star = Hash(int(azimuth * 520), int(elevation * 420));
  if (star > .9975f) c = c + Vec3{.5f, .55f, .7f} * ((star - .9975f) * 400 * SmoothStep(.3f, .6f, elevation));

  for (int row = 0; row < 3; row++) {  // three rows of towers, the nearest last
    const float perHalfCircle[3] = {92, 68, 44}, tallest[3] = {.30f, .24f, .17f};
    // Whole numbers of x are towers and the fraction is the place within one. The shift for each
    // row keeps the edges of the rows from lining up.
    float x = azimuth * perHalfCircle[row] / pi + row * 11.3f, part = x - std::floor(x);
    int id = int(std::floor(x));
    float top = tallest[row] * (.35f + .75f * Hash(id, row * 7));
    // Some towers get a narrower upper part, a fifth higher, and a few a thin mast; both just
    // raise top for the middle columns.
    if (Hash(id, row + 40) < .3f && part > .2f && part < .8f) top *= 1.18f;
    if (Hash(id, row + 50) < .12f && std::abs(part - .5f) < .025f) top *= 1.5f;
    if (elevation >= top) continue;
    // The share of the lighter colour falls from .55 to .28 to .01, so the nearest row is darkest.
    c = Mix(Rgb(0x3b2070), Rgb(0x5e2a86), .55f - .27f * row);
    c = Mix(c, Rgb(0x9a2f8f), .5f * (1 - SmoothStep(0, top, elevation)));
    // The offsets keep both numbers positive for negative azimuths, where truncation and fmod
    // would otherwise mirror the windows around zero.
    float column = azimuth * 330 + 9999, floor = elevation * 210 + 99;
    float window = Hash(int(column / 3) + id * 31, int(floor / 3));
    if (std::fmod(column, 3) < 1.9f && std::fmod(floor, 3) < 1.7f && window < .32f + .05f * row)
      c = Mix(c, Rgb(window < .14f ? 0xffc48a : window < .22f ? 0xff7fd0 : 0x8fd8ff), .5f + .12f * row);
    if (top - elevation < .004f && Hash(id, row + 9) < .5f) c = Rgb(Hash(id, 3) < .5f ? 0xff4fb0 : 0x3fe0ff);
  }
  return c;
}

// Banks of cloud one above the other, and light where they end.
Vec3 RainySky(float azimuth, float elevation) {
  Vec3 c = Mix(Rgb(0xf4f2c8), Rgb(0x9ad8cc), SmoothStep(0, .16f, elevation));
  c = Mix(c, Rgb(0x4f9aac), SmoothStep(.12f, .44f, elevation));
  c = Mix(c, Rgb(0x2c6286), SmoothStep(.4f, .95f, elevation));
  float x = azimuth * 2.2f + 5, y = elevation * 6.5f, bank = Clouds(x, y, 5);
  // Compares the cloud with a sample lower down and to the side. Equal density gives .5, and a
  // difference of .19 either way reaches full light or full shade.
  float lit = Clamp((bank - Clouds(x + .1f, y - .4f, 5)) * 2.6f + .5f, 0, 1);
  c = Mix(c, Mix(Rgb(0x2f6a88), Rgb(0xc4ece0), lit),
          SmoothStep(.42f, .66f, bank) * SmoothStep(.1f, .3f, elevation) * .7f);
  for (int row = 0; row < 3; row++) {  // three rows of towers, each paler than the one before it
    const float perHalfCircle[3] = {80, 56, 36}, tallest[3] = {.32f, .24f, .16f};
    // From the farthest row to the nearest the paint gets darker, and the nearest is drawn last.
    const uint32_t paints[3] = {0x9ccfc8, 0x74b0b4, 0x4f8e9c};
    float x = azimuth * perHalfCircle[row] / pi + row * 7.7f, part = x - std::floor(x);
    int id = int(std::floor(x));
    float top = tallest[row] * (.3f + .8f * Hash(id, row * 7 + 3));
    if (Hash(id, row + 40) < .3f && part > .25f && part < .75f) top *= 1.2f;
    if (Hash(id, row + 50) < .12f && std::abs(part - .5f) < .025f) top *= 1.5f;
    if (elevation >= top) continue;
    c = Mix(Rgb(0xd8ecd0), Rgb(paints[row]), SmoothStep(-.04f, top, elevation) * .85f + .1f);
    float column = azimuth * 330 + 9999, floor = elevation * 210 + 99;
    if (std::fmod(column, 3) < 1.9f && std::fmod(floor, 3) < 1.7f &&
        Hash(int(column / 3) + id * 31, int(floor / 3)) < .16f)
      c = Mix(c, Rgb(0xffe08a), .25f + .2f * row);
  }
  return c;
}

// The truck's light strips lie at z = -4.33, .03 m before its body, and those along the flanks at
// 1.27 m beside walls of 1.25 m.
std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xffd21f, 0x14122c, 1, 0xff4a2a};
  return {MakeBarrier(warning),
          MakeRoadblock({0xff3a4a, 0x14122c, 1, 0xffd21f}),
          MakeRamp({0x35ffc2, 0x1c1838, 1, 0x35ffc2}),
          MakeGate({0xff3a4a, 0x14122c, 1, 0xffd21f}),
          MakeTruck(warning, 0x5a3fd0,
                    [](MeshBuilder& mesh) {
                      mesh.Paint(0x332a70);
                      mesh.Box({0, 2.2f, -1.3f}, {1.25f, 1.1f, 3});
                      mesh.Paint(0xff2f9a, 1);
                      for (float y : {1.2f, 3.2f})
                        mesh.Quad({-1.25f, y, -4.33f}, {1.25f, y, -4.33f}, {1.25f, y + .1f, -4.33f},
                                  {-1.25f, y + .1f, -4.33f}, {0, y, 0});
                      for (float x : {-1.2f, 1.2f}) {
                        mesh.Quad({x - .05f, 1.2f, -4.33f}, {x + .05f, 1.2f, -4.33f},
                                  {x + .05f, 3.3f, -4.33f}, {x - .05f, 3.3f, -4.33f}, {x, 2, 0});
                        float side = x * 1.06f;
                        mesh.Quad({side, 1.7f, -4.1f}, {side, 1.7f, 1.5f}, {side, 1.82f, 1.5f},
                                  {side, 1.82f, -4.1f}, {0, 1.7f, 0});
                      }
                    }),
          MakeStack({1.2f, 1, 1}, [](MeshBuilder& mesh, int index) {  // boxes with edges of light
            mesh.Paint(0x2a2460);
            mesh.Box({}, {.58f, .48f, .5f});
            mesh.Paint(neons[index % 5], 1);
            for (int face = 0; face < 4; face++) {  // it tumbles, and is seen from all sides
              // Faces 0 and 2 span the box's width, 1 and 3 its depth. half is the reach along the
              // face, away the distance from the centre, .02 m more than the box itself.
              float half = face % 2 ? .5f : .58f, away = face % 2 ? .6f : .52f;
              auto at = [&](float along, float y) {
                // The same point turned by a quarter for each face, so one outline serves four
                // sides.
                Vec3 turned[4] = {{along, y, -away}, {away, y, along}, {-along, y, away}, {-away, y, -along}};
                return turned[face];
              };
              auto light = [&](float left, float right, float low, float high) {
                mesh.Quad(at(left, low), at(right, low), at(right, high), at(left, high), {});
              };
              for (float side : {-1.f, 1.f}) {
                float x = side * (half - .04f), y = side * .44f;
                light(x - .04f, x + .04f, -.48f, .48f);
                light(-half, half, y - .04f, y + .04f);
              }
            }
          })};
}

// Builds the whole track for one look. The plan gives the track, the track the stretches, and
// these decide for each piece what is built beside the road. The water level, the stretches and
// the two ground functions are settled first, because the callback for the pieces reads them.
TrackModels Make(const Look& look) {
  TrackModels t;
  t.name = look.name;
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 30);
  // Compares addresses, not contents: whatever is not the night object itself gets the rain's sky.
  t.sky = PaintSky(&look == &night ? NightSky : RainySky);
  t.obstacles = Obstacles();
  t.portals = {0xff2f9a, 0x14122c, 1, 0x35ffc2};
  t.walls = engine::Texture::Draw(512, 512, PaintWindow);
  t.walls->SetWrapMode(engine::Texture::Wrap::Repeat);

  const Track& track = t.track;
  const Stretch park(track, look.park, look.parkPieces), river(track, look.river, look.riverPieces),
      tunnel(track, look.tunnel, look.tunnelPieces);
  // Still water needs one level for the whole river: 3 m below the lowest road point found,
  // sampled every 10 m. Where the road climbs, the bank gets higher.
  float water = 1e9f;
  for (float along = river.from; along < river.to; along += 10)
    water = std::min(water, track.At(along).centre.y - 3);

  MeshBuilder landmarks;
  landmarks.place = track.PlaceBeside(-1, river.from + 250, 52);
  FerrisWheel(landmarks);
  t.landmarks = landmarks.Build();

  auto pavement = [&](int side, float out, float along) {
    // Of the outlines given to GroundStrip only 12 lies beyond 6.2. Along the river that edge is
    // pulled in to 6.4 m and sent 1 m under water, which makes a steep quay wall. With the road at
    // 10 m and water at 4 m it returns -7.
    if (side < 0 && out > 6.2f && river.Holds(along)) return Vec2{6.4f, water - 1 - track.At(along).centre.y};
    // The first point lies at road height and the others .16 m above: that step is the kerb.
    return Vec2{out, out < .05f ? 0 : .16f};
  };
  auto color = [&](int, float out, float along, Vec3, float) {
    return out > .6f ? Mix(Rgb(look.pavement[0]), Rgb(look.pavement[1]), Hash(int(along * 4), int(out * 3)))
                     : Rgb(look.kerb);
  };
  t.pieces = BuildPieces(track, 5, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    for (int side : {-1, 1}) {
      GroundStrip(piece.ground, track, from, 10, side, {0, .3f, 2.4f, 5.2f, 6.1f, 12}, pavement, color);
      piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {  // a line of light along the pavement
        mesh.Paint(side < 0 ? 0xff2f9a : 0x20e0ff, 1);
        for (float along = 0; along < pieceLength; along += 10) {
          Vec3 a = track.Beside(side, from + along, .12f, .05f),
               b = track.Beside(side, from + along + 10, .12f, .05f);
          // Taller from afar, so that the line still shows.
          Vec3 up{0, far ? .32f : .14f, 0};
          mesh.Quad(a, b, b + up, a + up, a + Level(track.At(from).right) * (side * 9.f));
        }
      });
    }
    // The ground and the lines of light are already laid here; lamps, towers and gates would stand
    // inside the tube.
    if (tunnel.Holds(from)) return Tunnel(piece, look, from == tunnel.from);
    Lamps(piece);
    if (park.Holds(from)) return Park(piece, look);
    Towers(piece, look, 1);
    if (river.Holds(from))
      River(piece, look, water);
    else
      Towers(piece, look, -1);
    // Every second piece, with the number halved before % 3: pieces 0, 2, 4 and 6 take colours 0,
    // 1, 2 and 0. Without the halving the order would be 0, 2, 1.
    if (index % 2 == 0) GateOfLight(piece, neons[index / 2 % 3]);
    if (index % 9 == 5) TrainAbove(piece);
    if (index == 3) Gantry(piece, from + 28, {steel, 0x120f2c, 0x35e8ff, 1});
  });
  return t;
}

}  // namespace

TrackModels City() { return Make(night); }
TrackModels CityRain() { return Make(rain); }

}  // namespace models
