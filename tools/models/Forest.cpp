// Forest hills in summer's morning haze and in autumn's mist: the sun stands low behind the trees, and every
// layer is paler than the last.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// PaintUpwards blends from `dark` at the foot of a crown to `light` at its top.
struct Leaves {
  uint32_t dark, light;
};
// All that tells the two variants apart. `name` also picks the road plan in Make, and an `autumn`
// above zero puts pumpkins in the fields in place of bales.
struct Look {
  const char* name;
  uint32_t haze, hills[4], sky[3], clouds;  // from the horizon up, and from the farthest hill
  float viaduct;                            // where it crosses, as a share of the way
  Leaves golds[4];
  uint32_t grass[2], meadow, fallen[2], crop[2];
  float autumn;  // at least, from 0 to 1
};
constexpr Look summer{
    "Forest",
    0xfdf0c8,
    {0xd8e4c0, 0xbcd6b4, 0x98c2a4, 0x74ac92},
    {0xdcf0e0, 0x92d4e4, 0x4aa4dc},
    0xfffae0,
    .086f,
    {{0xd06a2a, 0xffc85a}, {0xc2482e, 0xff9a4a}, {0xc88a2a, 0xffe07a}, {0x5a8a3a, 0xf2dc5a}},
    {0x7fb04a, 0x639a48},
    0xd0c45a,
    {0xd8a04a, 0xb8863e},
    {0xffe04a, 0xf2c83a},
    0};
constexpr Look autumn{
    "ForestMist",
    0xf8dcd0,
    {0xe4c4cc, 0xc8a8c0, 0xa88ab0, 0x8a709c},
    {0xf0d0d4, 0xc0b8dc, 0x8aa0d4},
    0xfff0e4,
    .274f,
    {{0x9a2440, 0xff5a5a}, {0xb8382a, 0xff8a3e}, {0xc87a2a, 0xffd05a}, {0x8a2a5a, 0xf8708a}},
    {0x8a9a58, 0x7a8a5a},
    0xc8a058,
    {0xe0703a, 0xb84a3e},
    {0xb85a8a, 0x9a4a80},
    .85f};
constexpr float thinLeaves = .55f;  // share of the sun that comes through

// Tall, with a bare trunk: it leaves the view of the road open and gives the light bars to fall through.
void TallPine(MeshBuilder& mesh, Random& random, float height, bool far) {
  float lean = random.Between(-.4f, .4f), turn = random.Next() * 6;
  mesh.PaintUpwards(0x5a3a38, 0xc07a4c, 0, height * .8f);
  mesh.Beam({0, -.5f, 0}, {lean, height * .82f, 0}, height * .018f, height * .018f);
  int skirts = far ? 2 : 4;
  // Near skirts start at .40, .54, .68 and .82 of the height and are .24 tall, so each covers the
  // foot of the next. From afar two do, at .40 and .68; they are .34 tall to close the wider gap.
  for (int i = 0; i < skirts; i++) {
    float low = height * (.40f + .56f * i / skirts), width = height * (.17f - .10f * i / skirts);
    mesh.PaintUpwards(0x2a6e54, 0x9ccc58, low - .5f, low + height * .22f);
    mesh.SetGloss(thinLeaves);
    // The skirt moves sideways with its height, roughly as the leaning trunk does. Without this
    // the upper ones would stand beside the trunk.
    mesh.Lathe({lean * low / height, 0, 0}, far ? 4 : 6,
               {{width, low}, {0, low + height * (far ? .34f : .24f)}}, turn + i, .16f, &random);
  }
}

constexpr Leaves greens[4] = {
    {0x2f7a4a, 0xb8d85a}, {0x3a8a52, 0xd2e06a}, {0x2a6e4e, 0x9ccc5c}, {0x5a8a3a, 0xf2dc5a}};

/// `golds`: what it turns to, if it is autumn.
void LeafTree(MeshBuilder& mesh, Random& random, float height, const Leaves (*golds)[4], bool far) {
  // A pointer to the whole array, so that Pick still knows there are four; null means green
  // leaves.
  Leaves leaves = random.Pick(golds ? *golds : greens);
  bool birch = random.Chance(golds ? .8f : .4f);
  mesh.Paint(birch ? 0xf0ead8 : 0x7a5242);
  mesh.Lathe({}, far ? 3 : 5, {{height * .03f, -.4f}, {height * .02f, height * .6f}});
  mesh.PaintUpwards(leaves.dark, leaves.light, height * .32f, height);
  mesh.SetGloss(thinLeaves);
  Vec3 crown{0, height * .66f, 0};
  // The crown reaches from .33 to .99 of the height, which is why the paint above runs from .32 to
  // the full height.
  mesh.Blob(crown, {height * .25f, height * .33f, height * .25f}, random, .14f, far);
  if (far) return;
  mesh.Blob(crown + Vec3{height * .15f, -height * .13f, height * .05f},
            {height * .19f, height * .19f, height * .19f}, random, .14f, true);
}

void Poplar(MeshBuilder& mesh, Random& random, float height, bool far) {
  float width = height * .11f, turn = random.Next() * 6;
  mesh.Paint(0x7a5242);
  mesh.Lathe({}, far ? 3 : 4, {{.2f, -.4f}, {.16f, height * .2f}});
  mesh.PaintUpwards(0x4a8a3e, 0xe8e06a, height * .1f, height);
  mesh.SetGloss(thinLeaves);
  // A profile lists radius and height from the bottom up, and a last radius of zero closes the
  // tip. The far form has one ring fewer and no random bumps.
  if (far) return mesh.Lathe({}, 4, {{width, height * .16f}, {width * .9f, height * .6f}, {0, height}}, turn);
  mesh.Lathe(
      {}, 6,
      {{width * .5f, height * .13f}, {width, height * .34f}, {width * .85f, height * .66f}, {0, height}},
      turn, .14f, &random);
}

void Fern(MeshBuilder& mesh, Random& random) {
  float size = random.Between(.7f, 1.3f);
  for (int i = 0; i < 6; i++) {
    // Leaves are about 1.05 rad apart and stray by .5 at most, so two never swap places or
    // coincide.
    float a = 2 * pi * i / 6 + random.Next() * .5f;
    Vec3 out{std::cos(a), 0, std::sin(a)}, side{-out.z * .22f * size, 0, out.x * .22f * size};
    // The leaf is widest halfway, at .55 of its size in height, and its tip hangs down to .25.
    Vec3 bend = out * (size * .55f) + Vec3{0, size * .55f, 0}, tip = out * size + Vec3{0, size * .25f, 0};
    mesh.Paint(i % 2 ? 0x8cc652 : 0x5aa04a, 0, thinLeaves);
    // The point far below the fern lies behind the leaves, so their upper sides count as the
    // outside.
    mesh.Quad({}, bend + side, tip, bend - side, {0, -5, 0});
  }
}

void Foxgloves(MeshBuilder& mesh, Random& random) {
  for (int i = 0; i < 3; i++) {
    float x = random.Between(-.8f, .8f), z = random.Between(-.8f, .8f), height = random.Between(.8f, 1.5f);
    mesh.PaintUpwards(0x4f9a4a, i % 2 ? 0xff9ad0 : 0xc08aff, .2f, height * .5f);
    mesh.Lathe({x, 0, z}, 3, {{.05f, 0}, {.16f, height * .4f}, {0, height}});
  }
}

// A log lying along z, with light ends.
void Log(MeshBuilder& mesh, Vec3 centre, float radius, float halfLength, int sides) {
  for (int k = 0; k < sides; k++) {
    auto ring = [&](int j, float z) {
      float a = 2 * pi * j / sides;
      return centre + Vec3{std::cos(a) * radius, std::sin(a) * radius, z};
    };
    mesh.Paint(0x8a5a40);
    mesh.Quad(ring(k, -halfLength), ring(k + 1, -halfLength), ring(k + 1, halfLength), ring(k, halfLength),
              centre);
    mesh.Paint(k % 2 ? 0xf2cf94 : 0xe8be80);
    // Only the end at -z gets a face, so a log has to lie with that end towards the viewer.
    mesh.Triangle(ring(k, -halfLength), ring(k + 1, -halfLength), centre - Vec3{0, 0, halfLength}, centre);
  }
}

// Of straw, rolled up.
void Bale(MeshBuilder& mesh, bool far) {
  constexpr float radius = .85f, halfWidth = .75f;
  int sides = far ? 5 : 8;
  for (int k = 0; k < sides; k++) {
    auto rim = [&](int j, float z) {
      float a = 2 * pi * j / sides;
      // The centre is one radius up, so the bale rests on the ground at y = 0.
      return Vec3{std::cos(a) * radius, radius + std::sin(a) * radius, z};
    };
    mesh.Paint(k % 2 ? 0xe8b84a : 0xf2c85a);
    mesh.Quad(rim(k, -halfWidth), rim(k + 1, -halfWidth), rim(k + 1, halfWidth), rim(k, halfWidth),
              {0, radius, 0});
    mesh.Paint(k % 2 ? 0xffe08a : 0xf8d47a);
    for (float z : {-halfWidth, halfWidth})
      mesh.Triangle(rim(k, z), rim(k + 1, z), {0, radius, z}, {0, radius, 0});
  }
}

void Pumpkin(MeshBuilder& mesh, Random& random, bool far) {
  float size = random.Between(.5f, .95f);
  mesh.PaintUpwards(0xd8481e, 0xffa83a, 0, size * 1.4f);
  mesh.Lathe({}, far ? 4 : 7,
             {{size * .6f, 0}, {size, size * .5f}, {size * .8f, size * 1.1f}, {0, size * 1.25f}},
             random.Next());
  mesh.Paint(0x5a7a3a);
  if (!far) mesh.Beam({0, size * 1.1f, 0}, {.1f, size * 1.6f, 0}, .07f, .07f);
}

void LogPile(MeshBuilder& mesh, int rows, float radius, int sides) {
  // Each row has one log fewer and starts half a log further in, so it lies over the gaps below.
  // Three rows give 4, 3 and 2 logs. Steps of 1.9 and 1.65 radii are a little less than touching
  // logs need, so no light shows between them.
  for (int row = 0; row < rows; row++)
    for (int i = 0; i <= rows - row; i++)
      Log(mesh, {(i + row * .5f - rows * .5f) * radius * 1.9f, radius + row * radius * 1.65f, 0}, radius,
          2.5f, sides);
}

// A railway on tall arches across the valley, with a train on it.
void Viaduct(MeshBuilder& mesh, float height) {
  constexpr float span = 17, pier = 2.2f, depth = 2.6f;
  constexpr int arches = 12, steps = 6;
  float spring = height - 9;
  Vec3 behind{0, 0, 50};
  for (int i = -arches / 2; i < arches / 2; i++) {
    // With i = -1 the arch runs from -8.5 to 8.5, so its middle is at x = 0.
    float left = i * span + span / 2;  // the road passes under the middle of an arch
    mesh.PaintUpwards(0x8a8a86, 0xe4d8b8, -6, height);
    // The pier goes from 20 m below the origin up to where the arch springs, so it still meets the
    // ground where the valley is deep. The .86 comes back in arch(), which starts 2.2 * .86 = 1.89
    // m from the pier's middle; change both together.
    mesh.Box({left, (spring - 20) / 2, 0}, {pier, (spring + 20) / 2, depth}, 3, .86f);
    auto arch = [&](int k) {
      float a = pi * k / steps;
      return Vec3{left + span / 2 - std::cos(a) * (span / 2 - pier * .86f), spring + std::sin(a) * 6.2f,
                  -depth};
    };
    for (int k = 0; k < steps; k++) {
      Vec3 a = arch(k), b = arch(k + 1), depthwise{0, 0, 2 * depth};
      // The wall above the arch has to cover the piers as well, so the first and last strips reach
      // out to the middle of the pier. The triangles below fill the wedge that this leaves beside
      // the arch.
      float x0 = k ? a.x : left, x1 = k < steps - 1 ? b.x : left + span;
      mesh.Quad(a, b, {x1, height, -depth}, {x0, height, -depth}, behind);
      if (k == 0) mesh.Triangle(a, {left, spring, -depth}, {left, height, -depth}, behind);
      if (k == steps - 1)
        mesh.Triangle(b, {left + span, spring, -depth}, {left + span, height, -depth}, behind);
      // The underside of the arch. Its reference point is above the deck, unlike that of the wall,
      // so that it faces down.
      mesh.Quad(a, b, b + depthwise, a + depthwise, {left + span / 2, height + 20, 0});
    }
  }
  mesh.Paint(0xf2e8cc);
  mesh.Box({0, height + .4f, 0}, {arches * span / 2 + span, .5f, depth + .3f}, 3);
  for (int i = 0; i < 5; i++) {
    // Cars are 12.4 m long and 13.2 m apart, which leaves .8 m between them. The first has a
    // colour of its own, as the engine.
    float x = -30 + i * 13.2f;
    mesh.Paint(i ? 0x2f86a8 : 0xf2b632);
    mesh.Box({x, height + 2.7f, 0}, {6.2f, 1.7f, 1.5f}, 1);
    mesh.Paint(0xfff2c0, .8f);
    mesh.Quad({x - 5.6f, height + 2.6f, -1.55f}, {x + 5.6f, height + 2.6f, -1.55f},
              {x + 5.6f, height + 3.7f, -1.55f}, {x - 5.6f, height + 3.7f, -1.55f}, {x, height, 0});
  }
}

// For those who walk: it crosses the road between two stairs.
void Footbridge(MeshBuilder& mesh, bool far) {
  constexpr float half = Track::halfWidth + 3.2f, deck = 6.6f;
  auto beam = [&](Vec3 a, Vec3 b, float thick) { mesh.Beam(a, b, thick, thick); };
  mesh.PaintUpwards(0x6a3f34, 0xd89a5c, 0, deck + 3);
  for (float side : {-1.f, 1.f}) {
    for (float z : {-1.1f, 1.1f}) beam({side * half, -2, z}, {side * half, deck + 3.2f, z}, .2f);
    beam({side * half, 2.6f, -1}, {side * (half - 3.6f), deck - .2f, -1}, .16f);
    // The last two corners are the same point, so each quad is a triangle: two slopes that meet in
    // a peak over the posts.
    for (float z : {-1.3f, 1.3f})
      mesh.Quad({side * (half + 1.2f), deck + 2.9f, z}, {side * (half - 1.2f), deck + 2.9f, z},
                {side * half, deck + 4.2f, 0}, {side * half, deck + 4.2f, 0}, {side * half, 0, 0});
  }
  mesh.Box({0, deck, 0}, {half + .5f, .18f, 1.2f});
  for (float z : {-1.15f, 1.15f}) {
    beam({-half, deck + 1.1f, z}, {half, deck + 1.1f, z}, .09f);
    // Eight bays with two struts each, on both sides of the deck. The test for `far` stands in the
    // loop's condition, so none are built for the distance.
    for (int i = -4; i < 4 && !far; i++) {  // crossed struts
      float x = i * half / 4, x2 = (i + 1) * half / 4;
      beam({x, deck + .2f, z}, {x2, deck + 1, z}, .05f);
      beam({x, deck + 1, z}, {x2, deck + .2f, z}, .05f);
    }
  }
}

void Barn(MeshBuilder& mesh, bool far) {
  constexpr float x = 4.5f, z = 7, wall = 4.6f, ridge = 8.4f;
  mesh.PaintUpwards(0xa8382e, 0xe8583e, 0, ridge);
  // The walls go 2 m into the ground, since the barn stands on a slope.
  mesh.Box({0, wall / 2 - 1, 0}, {x, wall / 2 + 1, z}, 3);
  for (float end : {-z, z}) mesh.Triangle({-x, wall, end}, {x, wall, end}, {0, ridge, end}, {0, wall, 0});
  mesh.PaintUpwards(0x5a6a86, 0x9ab0c4, wall, ridge);
  for (float side : {-1.f, 1.f})
    mesh.Quad({side * (x + .6f), wall - .5f, -z - .5f}, {side * (x + .6f), wall - .5f, z + .5f},
              {0, ridge + .1f, z + .5f}, {0, ridge + .1f, -z - .5f}, {0, 0, 0});
  if (far) return;
  mesh.Paint(0xfff6e2);
  auto plank = [&](Vec2 a, Vec2 b) {
    // The direction of the plank turned by a right angle, half of its .26 m width. The two ends
    // must differ, or there is nothing to normalize.
    Vec2 wide = glm::normalize(Vec2(a.y - b.y, b.x - a.x)) * .13f;
    float front = -z - .06f;
    mesh.Quad({a - wide, front}, {b - wide, front}, {b + wide, front}, {a + wide, front}, {0, 0, 0});
  };
  for (float side : {-1.6f, 1.6f}) plank({side, 0}, {side, 3.2f});
  plank({-1.6f, 3.2f}, {1.6f, 3.2f});
  plank({-1.6f, 0}, {1.6f, 3.2f});
  plank({1.6f, 0}, {-1.6f, 3.2f});
}

void Windmill(MeshBuilder& mesh, bool far) {
  constexpr float height = 15;
  int sides = far ? 5 : 8;
  mesh.PaintUpwards(0xc8b49a, 0xfff8ea, 0, height);
  mesh.Lathe({}, sides, {{4, -2}, {2.5f, height}});
  mesh.PaintUpwards(0x8a3430, 0xe8583e, height, height + 3);
  mesh.Lathe({}, sides, {{3, height}, {2.2f, height + 1.6f}, {0, height + 3.2f}});
  Vec3 hub{0, height + .6f, -3.4f};
  mesh.Paint(0x5a3f34);
  mesh.Beam({0, height + .6f, 0}, hub, .3f, .3f);
  for (int i = 0; i < 4; i++) {
    float a = i * pi / 2 + .5f;
    Vec3 out{std::cos(a), std::sin(a), 0}, side{-out.y, out.x, 0};
    mesh.Paint(0x5a3f34);
    if (!far) mesh.Beam(hub, hub + out * 10.f, .14f, .14f);
    mesh.Paint(i % 2 ? 0xfff8ea : 0xf2e2c4);
    // Each sail is added twice, with the reference point once behind and once before it, so that
    // it can be seen from both sides.
    for (float face : {-9.f, 9.f})
      mesh.Quad(hub + out * 2.f, hub + out * 10.f, hub + out * 10.f + side * 1.9f,
                hub + out * 2.f + side * 1.5f, hub + Vec3{0, 0, face});
  }
}

Vec3 MorningSky(const Look& look, float azimuth, float elevation) {
  // Each Mix covers the result of the one before, so the order counts. The bands overlap: the
  // second colour starts at .14, before the first is full at .20. Below .04 there is only haze,
  // the colour into which the feet of the hills fade.
  Vec3 c = Mix(Rgb(look.haze), Rgb(look.sky[0]), SmoothStep(.04f, .20f, elevation));
  c = Mix(c, Rgb(look.sky[1]), SmoothStep(.14f, .42f, elevation));
  c = Mix(c, Rgb(look.sky[2]), SmoothStep(.36f, .85f, elevation));
  float bank = Clouds(azimuth * 2.6f + elevation * 1.5f + 4, elevation * 8, 5);
  // Clouds begin at .22 and are full from .42, so the horizon stays clear; even then they cover 65
  // % at most.
  return Mix(c, Rgb(look.clouds), SmoothStep(.50f, .74f, bank) * SmoothStep(.22f, .42f, elevation) * .65f);
}

std::vector<engine::Ref<engine::Mesh>> Hills(const Look& look) {
  struct Row {
    float distance, low, high, seed;
    uint32_t color;
  };
  std::vector<Range> ranges;
  // From the farthest to the nearest, in the order of look.hills; each is lower than the one
  // behind it, so that all of them show.
  for (Row row : {Row{1900, 120, 330, 3, look.hills[0]}, Row{1300, 40, 210, 7, look.hills[1]},
                  Row{850, 0, 120, 12, look.hills[2]}, Row{560, -22, 62, 19, look.hills[3]}})
    ranges.push_back(
        {row.distance, 140, .035f, -80,
         [=](float a) {
           // These functions are kept in `ranges` and run after the loop, when `row` is gone, so
           // they must hold copies. abs() mirrors the skyline about -.2.
           return Mix(row.low, row.high, Clouds(std::abs(a + .2f) * 3.4f + row.seed, row.seed, 3));
         },
         [=, haze = look.haze](Vec3 normal, float rise) {  // mist lies at the foot of every range
           return Mix(Rgb(haze), Rgb(row.color) * (1 + .10f * normal.x), SmoothStep(.15f, 1.05f, rise));
         }});
  return MakeBackdrop(33, ranges);
}

// Below the fence, on the right; its far bank has trees, too.
struct Lake {
  static constexpr float shore = 9, farShore = 62;  // metres beside the road
  static constexpr float length = 9 * pieceLength;
  float from = 0, level = 0;  // metres along the road, and above the sea

  /// Where the road is most level, and the land beside it free.
  explicit Lake(const Track& track) {
    // Tries every stretch of nine pieces, from the third piece on, and samples the road each 10 m.
    // With equal marks the earliest stays, as only a smaller one replaces it. If the track is too
    // short for any stretch, `from` and `level` remain 0.
    float best = 1e9f;
    for (float start = 2 * pieceLength; start + length < track.Length(); start += pieceLength) {
      float low = 1e9f, high = -1e9f, free = 90;
      for (float along = start; along <= start + length; along += 10) {
        float height = track.At(along).centre.y;
        low = std::min(low, height), high = std::max(high, height);
        free = std::min(free, track.Free(1, along));
      }
      // Metres of climb plus metres of missing room. A road that varies by 3 m with 50 m free
      // beside it scores 3 + 12 = 15. The water then lies 2 m below the lowest point of the road.
      float unfit = high - low + std::max(0.f, farShore - free);
      if (unfit < best) best = unfit, from = start, level = low - 2;
    }
  }
  bool Holds(float along) const { return along >= from && along < from + length; }
  /// From 0 to 1: how much the ground there is a lake's.
  float Share(int side, float along) const {
    if (side < 0) return 0;
    // The lake fades in and out over 60 m at its ends, so the ground sinks to its bed without a
    // step.
    return SmoothStep(from, from + 60, along) * (1 - SmoothStep(from + length - 60, from + length, along));
  }
};

// The land changes along the way: pines with a lake, golden birches, open fields.
class Country {
 public:
  Country(const Track& track, const Look& look) : track(track), look(look), lake(track) {}

  // Held by reference: track and look must outlive the country, as they do in Make.
  const Track& track;
  const Look& look;
  const Lake lake;

  // Both run from 0 to 1.
  float Autumn(float along) const { return std::max(Between(along, .36f, .66f), look.autumn); }
  static float Open(float along) { return Between(along, .70f, .95f); }

  /// Above the road.
  float Height(int side, float out, float along) const {
    float rough = Clouds(along * .04f, out * .06f + side * 9, 3) - .5f;
    if (out < 1.6f) return .03f;
    float ditch = -.35f * Bump(out, 2.4f, .8f);
    // The land climbs on the left and falls on the right. At 22 m the slope alone gives 4 m up or
    // 3.2 m down.
    float slope = side < 0 ? .20f * SmoothStep(2, 8, out) : -.16f * SmoothStep(3, 10, out);
    float land = ditch + (out - 2) * slope + rough * 5 * SmoothStep(4, 16, out);
    // Heights here count from the road, but the lake's level from the sea, so the road's own
    // height comes off. The bed is 2 m under water and climbs 8 m beyond the far shore, so it
    // breaks the surface about 69 m out.
    float bed = lake.level - track.At(along).centre.y - 2 + 8 * SmoothStep(lake.farShore, 84, out);
    // The second factor keeps the first 5 m beside the road as they are, so that the fence never
    // stands in the lake.
    return Mix(land, bed, lake.Share(side, along) * SmoothStep(5, 12, out));
  }
  Vec3 Color(int side, float out, float along, Vec3 normal) const {
    float grain = Hash(int(along * 3), int(out * 5) + side);
    float meadow = Clouds(along * .03f + side * 5, out * .05f, 3);
    if (out < 1.2f) return Mix(Rgb(0xb0a080), Rgb(0xc4b48c), grain);
    // Ground steeper than about 45 degrees is bare earth. This comes before the grass, so neither
    // leaves nor crops grow there.
    if (normal.y < .7f) return Rgb(0x7a6a58);
    Vec3 c = Mix(Rgb(look.grass[0]), Rgb(look.grass[1]), grain);
    c = Mix(c, Rgb(look.meadow), SmoothStep(.52f, .66f, meadow) * .7f);
    c = Mix(c, Mix(Rgb(look.fallen[0]), Rgb(look.fallen[1]), grain), Autumn(along) * .75f);  // fallen leaves
    // Crops alternate every 60 m, and out / 25 makes the borders slant. On the left the sum can be
    // negative and the remainder -1, which counts as sown just like 1. At 1000 m along and 12.5 m
    // out on the right it is 67, so sown.
    bool sown = Open(along) > .5f && out > 9 && int(along / 60 + 50 * side + out / 25) % 2;
    return sown ? Mix(Rgb(look.crop[0]), Rgb(look.crop[1]), grain) : c;
  }
  bool IsWater(int side, float out, float along) const {
    // From 7 to 71 m out. Trees moves what would stand here to 72 m or more, so the two limits
    // belong together.
    return out > lake.shore - 2 && out < lake.farShore + 9 && lake.Share(side, along) > .1f;
  }
  /// On the ground, turned at random.
  Mat4 Place(Random& random, int side, float along, float out, float sunk = .2f) const {
    return track.PlaceBeside(side, along, out, Height(side, out, along) - sunk, random.Between(0, 6));
  }

 private:
  static float Between(float along, float from, float to) {
    // The land repeats every 1300 m. Autumn runs from about 468 to 858 m and the open fields from
    // 910 to 1235 m, each with a blend of 52 m to either side of its ends.
    float place = std::fmod(along / 1300, 1.f);
    return SmoothStep(from - .04f, from + .04f, place) * (1 - SmoothStep(to - .04f, to + .04f, place));
  }
};

// Straight trunks near the road are its beat; smaller trees stand behind.
void Trees(PieceBuilder& piece, const Country& country, int side) {
  Random& r = piece.random;
  for (float beat : {4.f, 17.f, 30.f}) {
    float along = piece.from + beat + r.Between(-2, 2), out = r.Between(4.6f, 7);
    // Fewer trunks in the fields and by the lake, where up to 70 % are left out to keep the view
    // of the water.
    if (r.Chance(std::max(country.Open(along), .7f * country.lake.Share(side, along)))) continue;
    bool golden = r.Chance(country.Autumn(along));
    // The function holds `golden` by reference, a variable of this pass of the loop, so it has to
    // run before the pass ends. The same goes for `size` and `leafy` below.
    piece.Put(country.Place(r, side, along, out), [&](MeshBuilder& mesh, Random& random, bool far) {
      if (golden)
        LeafTree(mesh, random, random.Between(9, 13), &country.look.golds, far);
      else
        TallPine(mesh, random, random.Between(14, 19), far);
    });
  }
  for (int i = 0; i < 5; i++) {
    // The product of two random numbers is mostly small, so trees crowd near 9 m and thin out
    // towards 59 m.
    float along = piece.from + r.Between(0, pieceLength), out = 9 + r.Next() * r.Next() * 50;
    float size = r.Between(6, 10);
    if (country.IsWater(side, out, along)) out = r.Between(72, 86);
    if (r.Chance(country.Open(along) * .75f)) continue;
    bool golden = r.Chance(country.Autumn(along)), leafy = golden || r.Chance(.55f);
    piece.Put(country.Place(r, side, along, out), [&](MeshBuilder& mesh, Random& random, bool far) {
      if (leafy)
        LeafTree(mesh, random, size, golden ? &country.look.golds : nullptr, far);
      else
        Spruce(mesh, random, size * 1.25f, far ? 2 : 1, false);
    });
  }
}

void Fields(PieceBuilder& piece, const Country& country, int side) {
  Random& r = piece.random;
  for (float along : {5.f, 25.f})
    piece.Put(country.Place(r, side, piece.from + along, 4.6f),
              [](MeshBuilder& mesh, Random& random, bool far) {
                Poplar(mesh, random, random.Between(12, 15), far);
              });
  for (int i = 0; i < 3; i++)
    piece.Put(country.Place(r, side, piece.from + r.Between(0, pieceLength), r.Between(7, 26), 0),
              [&](MeshBuilder& mesh, Random& random, bool far) {
                country.look.autumn > 0 ? Pumpkin(mesh, random, far) : Bale(mesh, far);
              });
  int index = int(piece.from / pieceLength);
  // Left side only, on every other piece. As the index is even here, its remainder by 4 is 0 for a
  // windmill and 2 for a barn, so they take turns.
  if (side > 0 || index % 2) return;
  float along = piece.from + 20;
  // Not through Country::Place, which would turn it at random: the front with the door or the
  // sails must keep its direction.
  piece.Put(country.track.PlaceBeside(-1, along, 21, country.Height(-1, 21, along), .35f),
            [&](MeshBuilder& mesh, Random&, bool far) { index % 4 ? Barn(mesh, far) : Windmill(mesh, far); });
}

void Undergrowth(PieceBuilder& piece, const Country& country, int side) {
  Random& r = piece.random;
  for (int i = 0; i < 4; i++)
    piece.PutNear(country.Place(r, side, piece.from + r.Between(0, pieceLength), r.Between(2.6f, 6), 0),
                  [&](MeshBuilder& mesh, Random& random, bool) {
                    i % 3 ? Fern(mesh, random) : Foxgloves(mesh, random);
                  });
  piece.PutNear(country.Place(r, side, piece.from + r.Between(0, pieceLength), r.Between(3, 6)),
                [](MeshBuilder& mesh, Random& random, bool) {
                  Boulder(mesh, random, random.Between(.5f, 1.1f), 0x5a6a62, 0xc8cfa8);
                });
}

// Water, and now and then a jetty with a boat.
void LakeSide(PieceBuilder& piece, const Country& country) {
  const Track& track = piece.track;
  const Lake& lake = country.lake;
  // The strips reach a little under the land on both shores, so that the ground itself draws the
  // waterline.
  WaterBeside(piece, 1, lake.level,
              {{lake.shore - 3, 0xbfe8c8},
               {lake.shore + 5, 0x6cc8b8},
               {34, 0x3a9aa8},
               {lake.farShore + 12, 0x5aa8a8}});
  float along = piece.from + 24, above = lake.level - track.At(along).centre.y;
  int index = int(piece.from / pieceLength);
  // Only where the bed is nearly at full depth, so no jetty stands on the fading ends. Every other
  // piece gets one.
  if (index % 2 || country.lake.Share(1, along) < .9f) return;
  piece.Put(track.PlaceBeside(1, along, lake.shore, above), [](MeshBuilder& mesh, Random&, bool far) {
    mesh.Paint(0xe0b078);
    mesh.Box({5, .7f, 0}, {7, .1f, .9f});
    mesh.Paint(0x8a5f44);
    for (float x : {2.f, 6.5f, 11.f})
      for (float z : {-.8f, .8f})
        if (!far || x > 6) mesh.Beam({x, -1.5f, z}, {x, 1.3f, z}, .12f, .12f);
  });
  piece.Put(track.PlaceBeside(1, along - 3, lake.shore + 9, above, .3f),
            [&](MeshBuilder& mesh, Random&, bool) {
              Hull(mesh, {.85f, .5f, 2}, index % 4 ? 0xe8402e : 0x2f86c8, 0xd8a870);
            });
}

void Roadside(PieceBuilder& piece) {
  const Track& track = piece.track;
  for (int i = 0; i < 8; i++) {  // a rail fence towards the valley
    float along = piece.from + i * 5;
    // No placement: the points come from track.Beside and are already in place, so the rails
    // follow the bends.
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      mesh.Paint(0xd8b07c);
      // A rail spans two posts, 10 m, so only even steps add one. From afar the upper rail alone
      // stands for the fence.
      if (i % 2 == 0)
        for (float y : {.45f, .88f})
          if (!far || y > .5f)
            mesh.Beam(track.Beside(1, along, 1.7f, y), track.Beside(1, along + 10, 1.7f, y), .04f, .07f);
      if (!far)
        mesh.Beam(track.Beside(1, along, 1.78f, -.2f), track.Beside(1, along, 1.78f, 1.12f), .08f, .08f);
    });
    if (i % 2) continue;
    piece.Put(track.PlaceBeside(-1, along, .9f), [](MeshBuilder& mesh, Random&, bool) {  // reflector posts
      mesh.Paint(0xfff6e2);
      mesh.Box({0, .5f, 0}, {.07f, .5f, .07f}, 1);
      mesh.Paint(0xff5a2a, .6f);
      mesh.Quad({-.075f, .72f, -.08f}, {.075f, .72f, -.08f}, {.075f, .88f, -.08f}, {-.075f, .88f, -.08f},
                {0, .8f, 1});
    });
  }
}

// The sun stands here; the same as its object in content/Tracks/Forest.json.
const Vec3 sunDirection = Normalize({-.30f, .42f, .86f});

// Bars of light between the crowns, along the sun's rays. They shine for those who look towards the sun; from
// the side they would be thin scratches.
void LightBars(PieceBuilder& piece) {
  float towards = std::max(0.f, dot(Level(piece.track.At(piece.from + 20).forward), Level(sunDirection)));
  // The fifth power falls off fast: .8 leaves .33, and .6 leaves .08, which is below the limit and
  // gives no bars.
  float strength = std::pow(towards, 5.f);
  if (strength < .1f) return;
  Random& r = piece.random;
  for (int i = 0; i < 4; i++) {
    // Negative distances reach from the left edge over the road, so some bars fall across it.
    Vec3 foot = piece.track.Beside(-1, piece.from + i * 10 + r.Between(0, 6), r.Between(-9, 5));
    // At right angles to the rays, so each bar is a true rectangle, 1 to 3 m wide and 28 m long.
    Vec3 side = Normalize(cross(sunDirection, {.6f, .8f, 0})) * r.Between(.5f, 1.5f);
    Vec3 ray = sunDirection * 28.f;
    // Sets how strong the bar is. As strength is a factor, bars are already faint when they reach
    // the limit above, and don't end abruptly.
    piece.air.occlusion = r.Between(.16f, .34f) * strength;
    piece.air.Paint(0xffe9a0);
    piece.air.SoftQuad(foot - side, foot + side, foot + side + ray, foot - side + ray);
  }
}

std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xfff6e2, 0xf4402e, .3f};
  return {MakeBarrier(warning),
          MakeRoadblock(warning),
          MakeRamp({0xffd23a, 0xc8322a, .35f}),
          MakeGate(warning),
          MakeTruck(warning, 0xff5a2a,
                    [](MeshBuilder& mesh) {
                      // Three logs below at -.78, 0 and .78, and two above at -.39 and .39, in the
                      // gaps.
                      for (int i = 0; i < 5; i++)
                        Log(mesh, {(i % 3 - (i < 3 ? 1 : .5f)) * .78f, i < 3 ? 1.5f : 2.2f, -1.3f}, .4f, 2.9f,
                            6);
                    }),
          MakeStack({1.3f, .85f, .95f}, [](MeshBuilder& mesh, int) {  // bales of straw
            mesh.Paint(0xffc83a, .35f);
            // Fills the size given to MakeStack, in half measures; the bands lie .02 before its
            // front.
            mesh.Box({}, {.65f, .42f, .48f});
            mesh.Paint(0xe8302a, .3f);
            for (float x : {-.3f, .3f})
              mesh.Quad({x - .06f, -.42f, -.5f}, {x + .06f, -.42f, -.5f}, {x + .06f, .42f, -.5f},
                        {x - .06f, .42f, -.5f}, {x, 0, 0});
          })};
}

TrackModels Make(const Look& look) {
  TrackModels t;
  t.name = look.name;
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 60);
  t.sky = PaintSky([&](float azimuth, float elevation) { return MorningSky(look, azimuth, elevation); });
  t.backdrop = Hills(look);
  t.obstacles = Obstacles();
  t.portals = {0xf4402e, 0x24302e, .3f, 0xffd23a};

  const Track& track = t.track;
  MeshBuilder landmarks;
  // Set before the viaduct is added, since the builder places what comes after.
  landmarks.place = track.PlaceAcross(track.Length() * look.viaduct, 0, 0, -.12f);
  Viaduct(landmarks, 30);
  t.landmarks = landmarks.Build();

  const Country country(track, look);
  auto shape = [&](int side, float out, float along) { return Vec2{out, country.Height(side, out, along)}; };
  auto color = [&](int side, float out, float along, Vec3 normal, float) {
    return country.Color(side, out, along, normal);
  };
  t.pieces = BuildPieces(track, 23, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    for (int side : {-1, 1}) {
      // The edges are close together by the road, where the shape changes fast, and one at 2.4 m
      // meets the bottom of the ditch. The last, at 90 m, is beyond the farthest trees.
      GroundStrip(piece.ground, track, from, 10, side, {0, 1.4f, 2.4f, 4.2f, 8, 14, 22, 34, 54, 90}, shape,
                  color);
      // Trees, Fields, Undergrowth and LightBars draw from the same piece.random. One more draw,
      // or another order, moves everything that comes later in the piece.
      Trees(piece, country, side);
      if (country.Open(from) > .5f) Fields(piece, country, side);
      Undergrowth(piece, country, side);
    }
    if (country.lake.Holds(from)) LakeSide(piece, country);
    Roadside(piece);
    if (index % 4 == 3)
      piece.Put(track.PlaceBeside(-1, from + 26, 4.4f, country.Height(-1, 4.4f, from + 26), .1f),
                [](MeshBuilder& mesh, Random&, bool far) { LogPile(mesh, 3, .42f, far ? 4 : 7); });
    // Every 32 pieces, at 18, 50 and so on. The gantry comes at 12, 44 and so on, so the two never
    // share a piece.
    if (index % 32 == 18)
      piece.Put(track.PlaceAcross(from + 20, 0),
                [](MeshBuilder& mesh, Random&, bool far) { Footbridge(mesh, far); });
    if (index % 32 == 12) Gantry(piece, from + 30, {0x7a5242, 0x2f7a5a, 0xfff2c0, 0});
    BendSigns(piece, {0xfff6e2, 0xf4402e});
    LightBars(piece);
  });
  return t;
}

}  // namespace

TrackModels Forest() { return Make(summer); }
TrackModels ForestMist() { return Make(autumn); }

}  // namespace models
