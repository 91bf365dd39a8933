/*
 * Builds the shapes that several tracks share, from trees and rocks to bridges, water and the
 * mountains on the horizon. The functions that take a MeshBuilder draw one model around its own
 * origin, while those that take a PieceBuilder choose places along its track and put models there,
 * or write straight into its ground and water. Random numbers come from the caller's generator, so
 * adding or moving a draw changes what is drawn from it later. The last point given to a quad or
 * triangle lies behind the face, which looks away from it.
 */
#include "tools/models/Scenery.h"

#include <string_view>

#include "tools/models/Letters.h"

namespace models {

// From afar the trunk is one segment instead of two, and the leaves lose their undersides. The
// trunk's middle takes 35% of the lean at half the height, so the near palm curves instead of just
// tilting.
void Palm(MeshBuilder& mesh, Random& random, float height, bool far) {
  float lean = random.Between(-.8f, .8f);
  Vec3 top{lean, height, random.Between(-.4f, .4f)};
  const Vec3 trunk[3] = {{0, 0, 0}, {lean * .35f, height * .5f, 0}, top};
  const float thickness[3] = {.26f, .17f, .13f};
  mesh.Paint(0xb08a62);
  for (int low = 0; low < 2; low += far ? 2 : 1) {
    int high = far ? 2 : low + 1;
    for (int i = 0; i < 4; i++) {
      auto ring = [&](int level, int k) {
        return trunk[level] + Vec3{std::cos(k * pi / 2), 0, std::sin(k * pi / 2)} * thickness[level];
      };
      mesh.Quad(ring(low, i), ring(low, i + 1), ring(high, i + 1), ring(high, i),
                (trunk[low] + trunk[high]) * .5f);
    }
  }
  constexpr int leaves = 8;
  for (int i = 0; i < leaves; i++) {
    float angle = 2 * pi * (i + random.Next() * .5f) / leaves,
          length = height * .34f * random.Between(.85f, 1.15f);
    // The draws for angle and length come before this skip, so the six leaves that stay match
    // those of the near palm if both start from the same random state.
    if (far && i % 4 == 3) continue;
    Vec3 out{std::cos(angle), 0, std::sin(angle)}, side{-out.z, 0, out.x}, below = top - Vec3{0, 9, 0};
    Vec3 bend = top + out * (length * .5f) + Vec3{0, length * .20f, 0},
         tip = top + out * length - Vec3{0, length * .28f, 0};
    float width = length * .15f;
    // The ridge stands above the leaf's middle and folds it like a small roof. A leaf 3 m long is
    // .9 m wide there, with its ridge .27 m higher than its edges.
    Vec3 ridge = bend + Vec3{0, width * .6f, 0};
    mesh.Paint(i % 2 ? 0x5fae48 : 0x3f9150);
    mesh.Quad(top, bend + side * width, tip, ridge, below);
    mesh.Paint(i % 2 ? 0x3f8a46 : 0x2f7448);
    mesh.Quad(top, bend - side * width, tip, ridge, below);
    if (far) continue;
    mesh.Paint(0x2c6a44);  // near palms are seen from below
    mesh.Quad(top, bend + side * width, tip, bend - side * width, top + Vec3{0, 9, 0});
  }
  if (far) return;
  mesh.Paint(0xd98a2a);
  mesh.Blob(top - Vec3{0, .25f, 0}, {.28f, .22f, .28f}, random, .1f, true);
}

void Cypress(MeshBuilder& mesh, Random& random, float height, bool far) {
  float width = height * .13f;
  mesh.PaintUpwards(0x1c4a3a, 0x4f8f45, 0, height);
  if (far) return mesh.Lathe({}, 4, {{width, .2f * height}, {width * .7f, .7f * height}, {0, height}});
  mesh.Lathe({}, 5,
             {{width * .6f, .1f * height}, {width, .35f * height}, {width * .7f, .7f * height}, {0, height}},
             random.Next() * 6, .12f, &random);
}

void StonePine(MeshBuilder& mesh, Random& random, float height, bool far) {
  mesh.Paint(0x8a5a44);
  mesh.Lathe({0, 0, 0}, 4, {{.28f, 0}, {.17f, height * .75f}}, random.Next());
  // The crown has to swallow the end of the trunk. With a height of 10 it reaches from about 6.6
  // to 10.4, and the trunk stops at 7.5.
  Vec3 crown{random.Between(-.5f, .5f), height * .85f, random.Between(-.5f, .5f)};
  mesh.PaintUpwards(0x2c6a3e, 0x86b83f, height * .68f, height * 1.05f);
  mesh.Blob(crown, {height * .42f, height * .19f, height * .42f}, random, .16f, far);
  if (!far)
    mesh.Blob(crown + Vec3{height * .22f, -height * .06f, height * .12f},
              {height * .25f, height * .13f, height * .25f}, random, .16f, true);
}

// `detail` runs backwards: 0 is the finest with three skirts of six sides, 1 has two of five, and
// 2 is a pair of four-sided cones without a trunk.
void Spruce(MeshBuilder& mesh, Random& random, float height, int detail, bool snowy) {
  uint32_t dark = snowy ? 0x1d3a4a : 0x173f3a, light = snowy ? 0x2f5a5c : 0x3f8a52;
  uint32_t topDark = snowy ? 0xc9d6f2 : 0x2c6b48, topLight = snowy ? 0xffffff : 0x9cc65a;
  Vec3 foot(0);
  float turn = random.Next() * 6, thin = snowy ? 0 : .4f;  // sunlight through the needles
  if (detail == 2) {
    mesh.PaintUpwards(dark, light, height * .1f, height * .6f);
    mesh.SetGloss(thin);
    mesh.Lathe(foot, 4, {{height * .25f, height * .1f}, {height * .10f, height * .62f}}, turn);
    mesh.PaintUpwards(topDark, topLight, height * .3f, height);
    mesh.SetGloss(thin);
    mesh.Lathe(foot, 4, {{height * .17f, height * .45f}, {0, height}}, turn + .5f);
    return;
  }
  mesh.Paint(snowy ? 0x4a3340 : 0x5a3f34);
  mesh.Lathe(foot, 4, {{height * .035f, -.5f}, {height * .03f, height * .18f}});
  int skirts = detail ? 2 : 3, sides = detail ? 5 : 6;
  for (int i = 0; i < skirts; i++) {
    // For a height of 10 and detail 0 the skirts start at 1.2, 3.9 and 6.6 and end at 5.4, 8.1 and
    // 10, so each begins below the tip of the one before. Detail 1 has two, from 1.2 to 6.4 and
    // from 4.98 to 10.
    float low = height * (.12f + .27f * i * (detail ? 1.4f : 1)), width = height * (.25f - .065f * i);
    float high = i == skirts - 1 ? height : low + height * (detail ? .52f : .42f);
    mesh.PaintUpwards(dark, light, low - .2f, high);
    mesh.SetGloss(thin);
    // A skirt is a dark cut-off cone up to 46% of its height and a bright cone from 38% to its
    // tip. The overlap hides the seam, as the two are turned against each other and uneven.
    mesh.Lathe(foot, sides, {{width, low}, {width * .52f, Mix(low, high, .46f)}}, turn + i, .10f, &random);
    mesh.PaintUpwards(topDark, topLight, low, high);
    mesh.SetGloss(thin);
    mesh.Lathe(foot, sides, {{width * .60f, Mix(low, high, .38f)}, {0, high}}, turn + i + .2f, .10f, &random);
  }
}

void Boulder(MeshBuilder& mesh, Random& random, float size, uint32_t low, uint32_t high) {
  mesh.PaintUpwards(low, high, -size * .3f, size * .8f);
  // The centre sits low: a boulder of size 2 reaches from about -1.2 to 1.8, so its lower part is
  // buried.
  mesh.Blob({0, size * .15f, 0}, {size, size * .75f, size * .85f}, random, .25f, true);
}

void RockArch(MeshBuilder& mesh, Random& random, Vec2 size, uint32_t low, uint32_t high) {
  // An uneven ring, swept along a half circle.
  constexpr int steps = 12, sides = 6;
  mesh.PaintUpwards(low, high, -1, size.y + 3);
  std::vector<Vec3> rings[steps + 1];
  Vec3 centres[steps + 1];
  for (int i = 0; i <= steps; i++) {
    // The ring is thickest at the feet, 6.6 m, and thins to 3.2 m at the top. `size` measures the
    // centre line, which is also sunk by 3 m, so less than that stays free: with a height of 16,
    // the underside of the top can come down to 16 - 3 - 3.2 * 1.2 = 9.2 m.
    float a = pi * i / steps, fat = 3.2f + 3.4f * std::pow(std::abs(std::cos(a)), 2.f);
    Vec3 out{std::cos(a), std::sin(a), 0};
    centres[i] = {out.x * size.x, out.y * size.y - 3, random.Between(-1, 1)};
    for (int k = 0; k < sides; k++) {
      float b = 2 * pi * k / sides, r = fat * random.Between(.78f, 1.2f);
      rings[i].push_back(centres[i] + out * (std::cos(b) * r) + Vec3{0, 0, std::sin(b) * r * 1.15f});
    }
  }
  // Neighbouring segments read the same stored ring. Its radii are random, so drawing them anew
  // for each segment would tear the surface open.
  for (int i = 0; i < steps; i++)
    for (int k = 0; k < sides; k++) {
      int next = (k + 1) % sides;
      mesh.Quad(rings[i][k], rings[i][next], rings[i + 1][next], rings[i + 1][k],
                (centres[i] + centres[i + 1]) * .5f);
    }
}

void House(MeshBuilder& mesh, Random& random, Vec3 size, bool far, float lit) {
  float halfWidth = size.x / 2, halfDepth = size.z / 2, height = size.y;
  static const uint32_t walls[4] = {0xffe3c0, 0xffe8b4, 0xfff9ef, 0xfff9ef};
  Vec3 wall = Rgb(random.Pick(walls));
  mesh.Paint(wall);
  // The walls go down to 4 m below the ground, for houses on a slope. With a height of 6 the
  // centre is at 1 and half the height is 5: from -4 to 6.
  mesh.Box({0, height / 2 - 2, 0}, {halfWidth, height / 2 + 2, halfDepth}, 3);

  constexpr float over = .35f;
  // The roof climbs .44 m per metre, so with .35 m of overhang the eaves have to end about .15 m
  // below the top of the wall to stay in the roof's plane.
  float ridge = height + size.x * .22f, eaves = height - over * .45f;
  float x = halfWidth + over, z = halfDepth + over;
  Vec3 inside{0, height - 3, 0};
  mesh.Paint(random.Chance(.5f) ? 0xe2683c : 0xd5573a);
  for (float side : {-1.f, 1.f})
    mesh.Quad({side * x, eaves, -z}, {side * x, eaves, z}, {0, ridge, z}, {0, ridge, -z}, inside);
  mesh.Paint(wall * .92f);
  for (float end : {-1.f, 1.f})
    if (end < 0 || !far)
      mesh.Triangle({-halfWidth, height, end * halfDepth}, {halfWidth, height, end * halfDepth},
                    {0, ridge, end * halfDepth}, inside);

  int floors = std::max(1, int(height / 3));
  for (int floor = 0; floor < floors; floor++)
    for (int face = 0; face < 3; face++) {  // front, left, right
      // A front 8 m wide gets int(8 / 2.6) = 3 windows, with their middles at -1/3, 0 and 1/3 of
      // the width. A narrow one still gets 1.
      int count = std::max(1, int(face ? size.z / 2.8f : size.x / 2.6f));
      for (int i = 0; i < count; i++) {
        mesh.Paint(random.Chance(.6f) ? 0x2f7fa8 : 0x3f6f8a);
        bool shines = lit > 0 && random.Chance(lit);
        if (shines) mesh.Paint(0xffb84e, .9f);
        // The draws above have to come before this skip, or the near and the far house would light
        // different windows from the same random state. With `lit` at 0 a far house has no
        // windows.
        if (far && (!shines || i || face == 2)) continue;  // one each for the night
        float share = (i + .5f) / count - .5f, low = 1.1f + floor * 3, high = low + 1.35f;
        auto corner = [&](float along, float y) {
          if (face == 0) return Vec3{share * size.x + along, y, -halfDepth - .04f};
          return Vec3{(face == 1 ? -1 : 1) * (halfWidth + .04f), y, share * size.z + along};
        };
        mesh.Quad(corner(-.5f, low), corner(.5f, low), corner(.5f, high), corner(-.5f, high), {0, low, 0});
      }
    }
}

void Gantry(PieceBuilder& piece, float along, const GantryColors& colors) {
  constexpr float halfWidth = Track::halfWidth + 1, low = 6.4f, high = 8.6f;
  constexpr std::string_view word = "VELODASH";
  // Eight letters of 1.19 m make 9.52 m, so the first is centred at about -4.17 and the last at
  // 4.17. The arrows start from this width: a longer word pushes them outwards, and their tips,
  // now 6.45 m from the middle, must stay on the board.
  constexpr float letterHeight = 1.15f, letterStep = 1.19f, wordWidth = word.size() * letterStep;
  piece.Put(piece.track.PlaceAcross(along, 0), [&](MeshBuilder& mesh, Random&, bool) {
    mesh.Paint(colors.posts);
    for (float side : {-1.f, 1.f})
      mesh.Beam({side * halfWidth, -1, 0}, {side * halfWidth, high + .2f, 0}, .22f, .22f);
    for (float y : {low, high}) mesh.Beam({-halfWidth, y, 0}, {halfWidth, y, 0}, .16f, .12f);
    mesh.Paint(colors.board, colors.glow * .24f);
    float edge = halfWidth - .3f;
    mesh.Quad({-edge, low + .1f, -.2f}, {edge, low + .1f, -.2f}, {edge, high - .1f, -.2f},
              {-edge, high - .1f, -.2f}, {0, low, 9});

    mesh.Paint(colors.letters, colors.glow);
    for (size_t i = 0; i < word.size(); i++)
      AddLetter(mesh, word[i], {(i + .5f) * letterStep - wordWidth / 2, (low + high) / 2, -.28f},
                letterHeight);
    for (float side : {-1.f, 1.f})
      for (int i = 0; i < 3; i++) {
        float arrow = side * (wordWidth / 2 + .55f + i * .42f), y = low + 1.1f;
        mesh.Quad({arrow, y + .55f, -.28f}, {arrow + side * .30f, y, -.28f}, {arrow, y - .55f, -.28f},
                  {arrow + side * .05f, y, -.28f}, {arrow, y, 9});
      }
  });
}

void Chevron(PieceBuilder& piece, float along, int side, float direction, uint32_t board, uint32_t arrow,
             float glow) {
  piece.Put(piece.track.PlaceBeside(side, along, 1), [&](MeshBuilder& mesh, Random&, bool) {
    mesh.Paint(0x3a3d48);
    mesh.Box({0, .5f, 0}, {.06f, .6f, .06f}, 3);
    mesh.Paint(board, glow / 3);
    mesh.Quad({-.75f, .9f, -.08f}, {.75f, .9f, -.08f}, {.75f, 2.1f, -.08f}, {-.75f, 2.1f, -.08f}, {0, 1, 1});
    mesh.Paint(arrow, glow);
    // Two bars meet in a point: with direction 1 they start at x = -.60, at heights 1 and 2, and
    // join at x = .54, 1.5 m up. Direction -1 mirrors them.
    for (float half : {-.5f, .5f}) {
      float d = direction;
      mesh.Quad({-.60f * d, 1.5f + half, -.12f}, {-.22f * d, 1.5f + half, -.12f}, {.54f * d, 1.5f, -.12f},
                {.16f * d, 1.5f, -.12f}, {0, 1, 1});
    }
  });
}

// The cross product of the headings 10 m before and 10 m after gives the sine of the turn between
// them. On a radius of 100 m that turn is .2, and .2 / 20 = .01. The clamp keeps rounding errors
// out of asin, which can't tell turns of more than 90 degrees from smaller ones.
float BendAt(const Track& track, float along) {
  constexpr float reach = 10;
  Vec3 before = Level(track.At(along - reach).forward), after = Level(track.At(along + reach).forward);
  return std::asin(Clamp(before.z * after.x - before.x * after.z, -1, 1)) / (2 * reach);
}

// A slope that rises on the right looks to the left, hence the minus. Just the level directions
// count, not how steep the slope is or how high the sun stands.
float SunOnSlope(const Track& track, int side, float along, Vec3 sun) {
  return dot(Level(track.At(along).right), Level(sun)) * -side;
}

void BendSigns(PieceBuilder& piece, const SignColors& colors) {
  constexpr float widest = 320;  // metres of radius
  for (float along : {piece.from + 6, piece.from + 26}) {
    float bend = BendAt(piece.track, along);
    // A radius of 400 m gives .0025, less than 1 / 320, and gets no sign. A straight road stops
    // here too, so the choice of direction below doesn't meet 0.
    if (std::abs(bend) < 1 / widest) continue;
    int direction = bend > 0 ? 1 : -1;
    Chevron(piece, along, -direction, float(direction), colors.board, colors.arrow, colors.glow);
  }
}

void Bridge(PieceBuilder& piece, float foot, const BridgeColors& colors) {
  constexpr float edge = Track::halfWidth, rim = edge + 1.1f, step = 10;
  const Track& track = piece.track;
  for (float along = piece.from; along < piece.from + pieceLength; along += step) {
    // A point inside the deck, between the road and the underside at -1.9 m. The strips go from
    // the road's edge over the rim, down its side and in beneath the road, and turn away from this
    // point.
    Vec3 inside = track.OnRoad(along + step / 2, 0, -.6f);
    auto strip = [&](Vec2 a, Vec2 b) {  // between two points of its cross-section
      piece.ground.Quad(track.OnRoad(along, a.x, a.y), track.OnRoad(along + step, a.x, a.y),
                        track.OnRoad(along + step, b.x, b.y), track.OnRoad(along, b.x, b.y), inside);
    };
    for (float side : {-1.f, 1.f}) {
      piece.ground.Paint(colors.deck);
      strip({side * edge, 0}, {side * rim, .12f});
      strip({side * rim, .12f}, {side * rim, -1.1f});
      piece.ground.Paint(Rgb(colors.deck) * .7f);
      strip({side * rim, -1.1f}, {side * 3, -1.9f});
    }
    strip({-3, -1.9f}, {3, -1.9f});
    // The identity matrix, because OnRoad already gives places in the world. The function holds
    // `along` by reference, so Put has to call it before the loop moves on.
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      mesh.Paint(colors.rail);
      for (float side : {-1.f, 1.f}) {
        auto at = [&](float place, float height) { return track.OnRoad(place, side * (rim - .15f), height); };
        for (float height : {.6f, 1.05f})
          if (!far || height > 1) mesh.Beam(at(along, height), at(along + step, height), .05f, .06f);
        if (!far)
          for (float post : {0.f, 5.f}) mesh.Beam(at(along + post, 0), at(along + post, 1.1f), .07f, .07f);
      }
    });
  }
  float along = piece.from + pieceLength / 2;
  Mat4 place = track.PlaceAcross(along, 0);
  // `foot` is a height in the world, `low` the same seen from the road. With the road at 20 and
  // the foot at 0, the legs reach from -20 to -2, where the crossbeam takes over. `low` has to
  // stay below -2, or the legs get no height.
  float height = track.At(along).centre.y, low = foot - height;
  if (track.IsOnOtherStretch(Vec3(place[3]), along, 6)) return;
  // What lies below the road isn't mirrored in it, so it belongs to the ground.
  piece.ground.place = place;
  piece.ground.PaintUpwards(colors.pier, colors.deck, low, -1);
  for (float x : {-3.6f, 3.6f}) piece.ground.Box({x, (low - 2) / 2, 0}, {.9f, (-low - 2) / 2, 1.1f}, 3);
  piece.ground.Box({0, -2.4f, 0}, {5.4f, .5f, 1.2f});
  // The strips of the deck are in world coordinates, so the pier's place must not stay set for
  // what is added to the ground next.
  piece.ground.place = Mat4(1);
}

engine::Ref<engine::Mesh> MakeSea(const std::vector<WaterColor>& rings) {
  MeshBuilder mesh;
  constexpr int sides = 20;
  for (size_t ring = 0; ring + 1 < rings.size(); ring++)
    for (int i = 0; i < sides; i++) {
      auto corner = [&](size_t r, int k) {
        return Vec3{std::sin(2 * pi * k / sides), 0, std::cos(2 * pi * k / sides)} * rings[r].distance;
      };
      Vec3 inner = Rgb(rings[ring].color), outer = Rgb(rings[ring + 1].color);
      mesh.ShadedQuad({corner(ring, i), corner(ring + 1, i), corner(ring + 1, i + 1), corner(ring, i + 1)},
                      {inner, outer, outer, inner}, {0, -900, 0});
    }
  return mesh.Build();
}

void WaterBeside(PieceBuilder& piece, int side, float height, const std::vector<WaterColor>& columns) {
  auto corner = [&](float along, size_t column) {
    float out = columns[column].distance;
    // The first column keeps its distance and the others end where the free ground does. Columns
    // at 2, 10 and 60 with 25 m free become 2, 10 and 25; with 1 m free they shrink to 2, 2 and 2,
    // which leaves no water.
    if (column > 0) out = std::min(out, std::max(columns[0].distance, piece.track.Free(side, along)));
    Vec3 p = piece.track.Beside(side, along, out);
    return Vec3{p.x, height, p.z};
  };
  for (float along = piece.from; along < piece.from + pieceLength; along += 10)
    for (size_t column = 0; column + 1 < columns.size(); column++) {
      Vec3 a = corner(along, column), near = Rgb(columns[column].color), far = Rgb(columns[column + 1].color);
      piece.water.ShadedQuad(
          {a, corner(along + 10, column), corner(along + 10, column + 1), corner(along, column + 1)},
          {near, near, far, far}, a - Vec3{0, 900, 0});
    }
}

void Hull(MeshBuilder& mesh, Vec3 size, uint32_t color, uint32_t deck) {
  // The outline seen from above, with the bow at {0, 1}. The sides widen from 80% of it, .3 m
  // under water, to all of it at the top; the deck lies a tenth lower, which leaves a low rim
  // around it.
  const Vec2 rim[5] = {{-.8f, -1}, {-1, .1f}, {0, 1}, {1, .1f}, {.8f, -1}};
  auto corner = [&](int i, float share, float height) {
    Vec2 p = rim[i % 5] * share;
    return Vec3{p.x * size.x, height, p.y * size.z};
  };
  for (int i = 0; i < 5; i++) {
    mesh.Paint(color);
    mesh.Quad(corner(i, .8f, -.3f), corner(i + 1, .8f, -.3f), corner(i + 1, 1, size.y), corner(i, 1, size.y),
              {0, size.y / 2, 0});
    mesh.Paint(deck);
    mesh.Triangle(corner(i, 1, size.y * .9f), corner(i + 1, 1, size.y * .9f), {0, size.y * .9f, 0},
                  {0, -9, 0});
  }
}

std::vector<engine::Ref<engine::Mesh>> MakeBackdrop(uint32_t seed, const std::vector<Range>& ranges) {
  constexpr int sectors = 8;
  MeshBuilder meshes[sectors];
  Random random(seed);
  for (const Range& range : ranges) {
    const float levels[4] = {0, .38f, .72f, 1}, steps[4] = {-.10f, -.05f, -.02f, 0};
    std::vector<Vec3> rows[4];
    float width = 2 * pi / range.facets;
    for (int i = 0; i < range.facets; i++) {
      float azimuth = i * width - pi;
      float top = range.height(azimuth) * (1 + (i % 2 ? range.rough : -range.rough));
      for (int k = 0; k < 4; k++) {
        // The two middle rows shift sideways by up to .4 of a facet. Less than half keeps
        // neighbours in their order, so facets don't fold over. Foot and ridge stay at their
        // azimuth.
        float a = azimuth + (k % 3 ? random.Between(-.4f, .4f) * width : 0);
        float away = range.distance * (1 + steps[k] + random.Between(-.02f, .02f));
        float rise = levels[k] * (k == 3 ? 1 : random.Between(.88f, 1.1f));
        rows[k].push_back({std::sin(a) * away, Mix(range.foot, top, rise), std::cos(a) * away});
      }
    }
    for (int i = 0; i < range.facets; i++)
      for (int k = 0; k < 3; k++) {
        // Facets are shared out by azimuth, beginning at -pi: of 128 facets, 0 to 15 go into the
        // first mesh and 112 to 127 into the last.
        MeshBuilder& mesh = meshes[i * sectors / range.facets];
        int next = (i + 1) % range.facets;
        Vec3 a = rows[k][i], b = rows[k][next], c = rows[k + 1][next], d = rows[k + 1][i];
        float top = range.height((i + .5f) * width - pi);
        auto facet = [&](Vec3 x, Vec3 y, Vec3 z) {
          Vec3 middle = (x + y + z) * (1 / 3.f), normal = Normalize(cross(z - x, y - x));
          // The camera stands at the origin, so a normal that points away from it is flipped
          // before `color` gets to see it.
          if (dot(normal, x) > 0) normal = -normal;
          // The share of the height is measured against the smooth outline, not the jagged
          // corners, and isn't clamped. The 1 avoids a division by zero where the outline comes
          // down to the foot.
          mesh.Paint(range.color(normal, (middle.y - range.foot) / (top - range.foot + 1)));
          mesh.Triangle(x, y, z, middle * 1.5f);
        };
        if ((i + k) % 2) {
          facet(a, b, c);
          facet(a, c, d);
        } else {
          facet(a, b, d);
          facet(b, c, d);
        }
      }
  }
  std::vector<engine::Ref<engine::Mesh>> result;
  for (const MeshBuilder& mesh : meshes) result.push_back(mesh.Build());
  return result;
}

}  // namespace models
