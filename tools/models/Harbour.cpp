// A harbour with the sun low over the water. At sunrise gold and teal, the road still wet from the night; at
// sunset red and wine.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// The two looks share all the building code below. The name is also what RoadPlan::Load is given,
// so each has a road plan of its own. Make finds the sky by comparing addresses, not values: a
// copy of sunrise handed to it would get the sunset sky.
struct Look {
  const char* name;
  float oldTown;    // where it begins, as a share of the way
  uint32_t sea[5];  // from the camera to the horizon
  // hills[0] colours the foot of the hills. With height it gives way, by at most .8, to hills[1]
  // on slopes whose normal points to negative x and to hills[2] on the others. The two ground
  // tones are blended by a hash of the place.
  uint32_t hills[3], ground[2];
};
constexpr Look sunrise{"Harbour",
                       .66f,
                       {0x2f8a9a, 0x2a7f98, 0x3f8a9e, 0x7a9a9c, 0xd8a880},
                       {0xf8b888, 0xd08a8a, 0xa87a90},
                       {0x8a8a94, 0x9a98a0}};
constexpr Look sunset{"HarbourDusk",
                      .10f,
                      {0x3a5a8a, 0x4a4f86, 0x7a4a7a, 0xc85a5a, 0xff8a4a},
                      {0xff8a4a, 0xb83a5a, 0x6a2a5a},
                      {0x7a7088, 0x8a7c90}};

constexpr uint32_t boxColors[8] = {0xe8523a, 0x1f8fb0, 0xf2b632, 0x2f6fd0,
                                   0xf4efe4, 0x18a08a, 0xd8436a, 0xff8a3a};
// Terminal sets its boxes 13.3 apart along the road and 2.9 across it. After the box itself and
// random shifts of up to .2 and .1 on both neighbours, .7 and .2 remain between them. Larger boxes
// need wider steps there.
constexpr float boxLength = 12.2f, boxHeight = 2.6f, boxWidth = 2.5f;

// The upper half is a container's ribbed side with a mark on it, the lower half its doors.
engine::Color PaintContainer(int x, int line) {
  float u = x / 256.f, v = line % 128 / 128.f, light = 1;
  if (line < 128) {
    light = .80f + .20f * SmoothStep(-.3f, .3f, std::sin(u * 2 * pi * 16));
    // Slanted bars, one to each fifth of the length. At v = .5 they cover u from .172 to .268 and
    // from .372 to .468; the test for .42 below cuts the second one short, and u > .12 keeps out
    // the one before them.
    bool mark =
        std::abs(v - .5f) < .22f && std::abs(std::fmod(u * 5 + v * .8f, 1.f) - .5f) < .24f && u > .12f;
    if (mark && u < .42f) light *= .62f;
  } else if (std::abs(u - .5f) < .02f || std::abs(std::abs(u - .5f) - .25f) < .03f) {
    light = .55f;
  }
  // The frame is set, not multiplied, and comes last. So it has the same .62 all round, whatever
  // rib, mark or door seam lies under it.
  if (u < .02f || u > .98f || v < .06f || v > .94f) light = .62f;
  return {0, 0, 0, light};
}

// Only what a driver sees: the side towards the road, the end towards the camera, and the topmost lid.
void Container(MeshBuilder& walls, Vec3 place, int side, bool topmost) {
  // x is the face towards the road and x2 the one away from it: side is 1 on the land side and -1
  // on the quay, and swaps the two. place.y is the bottom of the box, not its middle.
  float x = place.x - side * boxWidth / 2, x2 = place.x + side * boxWidth / 2, low = place.y,
        high = low + boxHeight;
  float near = place.z - boxLength / 2, far = place.z + boxLength / 2;
  Vec3 middle{place.x, low + boxHeight / 2, place.z};
  walls.TexturedQuad({{x, low, near}, {x, low, far}, {x, high, far}, {x, high, near}},
                     {{0, 0}, {1, 0}, {1, .5f}, {0, .5f}}, middle);
  walls.TexturedQuad({{x, low, near}, {x2, low, near}, {x2, high, near}, {x, high, near}},
                     {{0, .5f}, {1, .5f}, {1, 1}, {0, 1}}, middle);
  if (!topmost) return;
  // The lid borrows a tiny patch of the side picture. It lies in the dark groove of a rib, at
  // about .80, and clear of both the frame and the mark, so the lid comes out in one even shade.
  walls.TexturedQuad({{x, high, near}, {x, high, far}, {x2, high, far}, {x2, high, near}},
                     {{.05f, .28f}, {.06f, .28f}, {.06f, .30f}, {.05f, .30f}}, middle);
}

// It stands astride the road; the boom reaches over the water.
void Crane(MeshBuilder& mesh, uint32_t color, bool raised, bool far) {
  // Here x runs across the road with the sea at negative x, y up and z along. The land legs come
  // down where the nearest row of containers would be, which is why Terminal leaves that row out
  // on pieces with a crane.
  constexpr float water = -13.5f, land = 8.6f, deck = 23, top = 38;
  auto beam = [&](Vec3 a, Vec3 b, float thick) { mesh.Beam(a, b, thick, thick); };
  mesh.Paint(color);
  for (float z : {-5.f, 5.f}) {
    beam({water, -1, z}, {water, deck + 3, z}, .7f);
    beam({land, -1, z}, {land, deck + 3, z}, .7f);
    beam({water, 10, z}, {land, 10, z}, .45f);
    if (!far) beam({water, deck, z}, {water + 8, 10, z}, .25f);
    if (!far) beam({land, deck, z}, {land - 8, 10, z}, .25f);
    beam({water, deck + 3, z}, {water + 2, top, 0}, .45f);
    if (!far) beam({land, deck + 3, z}, {water + 2, top, 0}, .28f);
  }
  Vec3 hinge{water, deck + 2, 0},
      tip = raised ? Vec3{water - 17, deck + 35, 0} : Vec3{water - 42, deck + 2.5f, 0};
  for (float z : {-1.8f, 1.8f}) {
    Vec3 aside{0, 0, z};
    beam(Vec3{land + 14, deck + 2, 0} + aside, hinge + aside, .65f);
    beam(hinge + aside, tip + aside, .55f);
  }
  if (!far) {  // stays: too thin for a distance, and for the mirror in the road
    // The stays are fixed at shares of the way from hinge to tip, so they follow the boom whether
    // it is raised or lowered.
    beam({water + 2, top, 0}, Mix(hinge, tip, .62f), .18f);
    beam({water + 2, top, 0}, Mix(hinge, tip, .95f), .18f);
    beam({water + 2, top, 0}, {land + 13, deck + 3, 0}, .18f);
  }
  mesh.Paint(0xfff4e0);
  mesh.Box({land + 5, deck + 4.6f, 0}, {4, 1.9f, 2.4f});
  mesh.Paint(0xffe09a, 1);
  mesh.Box({water + 2, top + .6f, 0}, {.35f, .35f, .35f});
  if (far) return;
  mesh.Paint(0x26415a);
  mesh.Box({water + 9, deck - .4f, 0}, {1.3f, 1.2f, 1.5f});
  mesh.Paint(0xffe9b0, .9f);
  // The lit window lies .1 in front of the cabin's near face at z = -1.5, or the cabin would hide
  // it.
  mesh.Quad({water + 7.8f, deck - 1.1f, -1.6f}, {water + 10.2f, deck - 1.1f, -1.6f},
            {water + 10.2f, deck + .3f, -1.6f}, {water + 7.8f, deck + .3f, -1.6f}, {water + 9, deck, 0});
  for (float z : {-5.f, 5.f})
    for (float x : {water, land}) {
      mesh.Paint(0xffc928);
      mesh.Box({x, .6f, z}, {1, .8f, 1.3f}, 1);
    }
}

constexpr uint32_t hulls[3] = {0x1f4a6a, 0x1a7a70, 0x8a2f3a};

void Ship(MeshBuilder& mesh, Random& random, bool far) {
  constexpr float length = 150, width = 11, deck = 9;
  uint32_t hull = random.Pick(hulls);
  // One side of the hull, from the stern at negative z to the bow, mirrored by side below. The
  // second point, for example, lies 9.46 out and at z = -70.5. The loop takes points in pairs, so
  // it ends one short of the last.
  const Vec2 outline[6] = {{0, -.5f}, {.86f, -.47f}, {1, -.38f},
                           {1, .36f}, {.62f, .45f},  {0, .5f}};  // half width, along
  for (int i = 0; i < 5; i++)
    for (float side : {-1.f, 1.f}) {
      Vec3 a{outline[i].x * width * side, 0, outline[i].y * length},
          b{outline[i + 1].x * width * side, 0, outline[i + 1].y * length};
      Vec3 middle{0, deck / 2, (a.z + b.z) / 2};
      auto band = [&](float low, float high, uint32_t color) {
        mesh.Paint(color);
        Vec3 l{0, low, 0}, h{0, high, 0};
        mesh.Quad(a + l, b + l, b + h, a + h, middle);
      };
      // The lowest band begins under the sea, which Afloat puts at height 0, so no lower edge
      // shows above the water.
      band(-2, 1.6f, 0xc23a34);
      band(1.6f, deck, hull);
      band(deck, deck + .8f, 0xfff2dc);
      mesh.Paint(0x6a5a60);
      mesh.Triangle(a + Vec3{0, deck, 0}, b + Vec3{0, deck, 0}, {0, deck, middle.z}, {0, 0, middle.z});
    }
  for (int bay = 0; bay < 8; bay++) {
    int high = 2 + random.Below(4);
    for (int level = 0; level < high; level++)
      for (float x : {-4.8f, 4.8f}) {
        // The colour is drawn before the skip for far ships. Near and far models thus use up the
        // same number of draws, and the later boxes don't change colour between them.
        mesh.Paint(random.Pick(boxColors));
        if (far && x > 0) continue;
        // From afar one box stands for the pair: two of half width 4.6 at 4.8 to each side reach
        // out to 9.4, just as the single one does.
        mesh.Box({far ? 0 : x, deck + 1.5f + level * 2.7f, -44 + bay * 13.4f},
                 {far ? 9.4f : 4.6f, 1.3f, 6.1f}, level + 1 < high ? 3 : 1);
      }
  }
  mesh.Paint(0xfff6e6);
  mesh.Box({0, deck + 10, -60}, {9, 10, 4.5f}, 1);
  mesh.Box({0, deck + 21, -60}, {11, 1.6f, 3.4f});
  mesh.Paint(0xffd88a, .9f);
  for (int floor = 0; floor < 5; floor++)
    mesh.Quad({-7.5f, deck + 3 + floor * 3.4f, -64.6f}, {7.5f, deck + 3 + floor * 3.4f, -64.6f},
              {7.5f, deck + 4.2f + floor * 3.4f, -64.6f}, {-7.5f, deck + 4.2f + floor * 3.4f, -64.6f},
              {0, deck, -60});
  mesh.Paint(0xf2702e);
  mesh.Box({0, deck + 25, -56}, {2.4f, 4, 2.4f}, 1, .8f);
}

// A merchant's house, its gable to the road. Neighbours hide its other walls, but for a little of the one
// that looks at those who come.
void GableHouse(MeshBuilder& mesh, Random& random, float width, bool far) {
  static const uint32_t paints[6] = {0xc8442e, 0xf0a030, 0x2a8a90, 0xfff0d8, 0xe87a4a, 0x3a6ab0};
  constexpr float depth = 12, floorHeight = 3.1f;
  // Two to four floors. With three floors and a width of 8 the wall ends at 10.7 and the ridge at
  // 15.1. The front stands at x = 0 and the depth runs away from the road.
  int floors = 2 + random.Below(3);
  float half = width / 2, wall = 1.4f + floors * floorHeight, ridge = wall + width * .55f;
  Vec3 inside{depth / 2, wall / 2, 0};
  Vec3 paint = Rgb(random.Pick(paints));
  mesh.Paint(paint);
  mesh.Quad({0, 0, -half}, {0, 0, half}, {0, wall, half}, {0, wall, -half}, inside);
  mesh.Triangle({0, wall, -half}, {0, wall, half}, {0, ridge, 0}, inside);
  mesh.Quad({0, 0, -half}, {depth, 0, -half}, {depth, wall, -half}, {0, wall, -half}, inside);
  mesh.PaintUpwards(0x5a3a48, 0xb8604a, wall, ridge);
  for (float side : {-1.f, 1.f})
    mesh.Quad({-.4f, wall - .2f, side * (half + .2f)}, {depth, wall - .2f, side * (half + .2f)},
              {depth, ridge, 0}, {-.4f, ridge, 0}, inside);
  if (!far) {  // a hoist under the ridge
    mesh.Paint(0x2c3a48);
    mesh.Beam({0, ridge - .9f, 0}, {-1.6f, ridge - .9f, 0}, .1f, .1f);
  }
  // Panes lie .05 in front of the wall so that they don't sink into it. low is the lower edge, but
  // wide is half the width.
  auto pane = [&](float z, float low, float wide, float high) {
    mesh.Quad({-.05f, low, z - wide}, {-.05f, low, z + wide}, {-.05f, low + high, z + wide},
              {-.05f, low + high, z - wide}, inside);
  };
  mesh.Paint(0xffd890, .9f);  // the shop below has its lights on
  pane(-half * .38f, .5f, half * .42f, 2.2f);
  mesh.Paint(0x243848);
  pane(half * .55f, 0, half * .24f, 2.6f);
  for (int floor = 1; floor <= floors; floor++) {
    // The topmost row reaches up into the gable, where one window has room. Below it, houses wider
    // than 8 get three and the others two; at 8.5 the three stand 2.5 apart.
    int windows = floor == floors ? 1 : 2 + (width > 8);
    for (int i = 0; i < windows; i++) {
      // Drawn before the skip, so that near and far houses light the same windows if they start
      // from the same random state.
      bool lit = random.Chance(.45f);
      if (far && !lit) continue;
      mesh.Paint(lit ? 0xffc870 : 0x2f5468, lit ? .9f : 0);
      pane((i + .5f - windows * .5f) * width / (windows + .4f), 1 + floor * floorHeight, .55f, 1.5f);
    }
  }
}

// Lights on a rope across the road.
void Garland(MeshBuilder& mesh, bool far) {
  // The ends hang where Make puts its lamp posts: 1.2 beside the road, at 6 and 26 along the
  // piece. Move the posts and Waterfront's two places have to move too. The rope drops from 7 at
  // the ends to 5.5 in the middle.
  constexpr float half = Track::halfWidth + 1.2f, high = 7, sag = 1.5f;
  constexpr int bulbs = 14;
  static const uint32_t colors[3] = {0xffe09a, 0xff8a5a, 0x8af0e0};
  auto at = [](int i) {
    float x = 2.f * i / bulbs - 1;
    return Vec3{x * half, high - sag * (1 - x * x), 0};
  };
  for (int i = 0; i <= bulbs; i++) {
    Vec3 p = at(i);
    float size = far ? .17f : .13f;
    mesh.Paint(colors[i % 3], 1);
    mesh.Quad(p + Vec3{-size, -.2f, 0}, p + Vec3{0, -.2f - size, 0}, p + Vec3{size, -.2f, 0},
              p + Vec3{0, size - .2f, 0}, {p.x, p.y, 9});
    if (far || i == bulbs) continue;
    mesh.Paint(0x2c3a48);
    mesh.Quad(p, at(i + 1), at(i + 1) + Vec3{0, .05f, 0}, p + Vec3{0, .05f, 0}, {p.x, p.y, 9});
  }
}

void FishingBoat(MeshBuilder& mesh, Random& random, bool far) {
  static const uint32_t hulls[4] = {0xe8523a, 0x1f8fb0, 0xf2b632, 0x18a08a};
  constexpr float deck = 3.4f;
  uint32_t color = random.Pick(hulls);
  Hull(mesh, {3.1f, deck, 10}, color, color);
  mesh.Paint(0xfff4e0);
  mesh.Box({0, deck + 1.6f, -4.6f}, {1.9f, 1.9f, 2.4f}, 1);
  mesh.Paint(0xffc870, .9f);
  mesh.Quad({-1.5f, deck + 2, -7.05f}, {1.5f, deck + 2, -7.05f}, {1.5f, deck + 2.9f, -7.05f},
            {-1.5f, deck + 2.9f, -7.05f}, {0, deck, 0});
  mesh.Paint(0x3a2c30);
  mesh.Beam({0, deck, 1}, {0, 14, 1}, .16f, .16f);
  if (!far) mesh.Beam({0, 12, 1}, {0, 6, -9}, .1f, .1f);
  mesh.Paint(0xffe09a, 1);
  mesh.Box({0, 14.1f, 1}, {.25f, .25f, .25f});
}

void Gull(MeshBuilder& mesh, Vec3 place, float span) {
  mesh.Paint(0xfffaf0, .5f);
  // Each wing is drawn twice, with the inner point once below and once above, so that it shows
  // from both sides. The raised elbow gives it its bend.
  for (float side : {-1.f, 1.f})
    for (float face : {-9.f, 9.f}) {
      Vec3 elbow = place + Vec3{side * span * .45f, span * .22f, 0},
           tip = place + Vec3{side * span, span * .05f, -span * .15f};
      Vec3 half{0, 0, span * .16f}, inside = place + Vec3{0, face, 0};
      mesh.Triangle(place, elbow + half, elbow - half, inside);
      mesh.Triangle(elbow + half, elbow - half, tip, inside);
    }
}

Vec3 SunriseSky(float azimuth, float elevation) {
  // From gold to blue by way of pale green: straight across, they would meet in grey.
  Vec3 c = Mix(Rgb(0xffc060), Rgb(0xffdc9c), SmoothStep(0, .10f, elevation));
  // The bands overlap: this one starts at .08, before the gold has settled at .10. Without that,
  // the sky would have visible steps.
  c = Mix(c, Rgb(0xd4ecd0), SmoothStep(.08f, .22f, elevation));
  c = Mix(c, Rgb(0x6cc4d8), SmoothStep(.18f, .42f, elevation));
  c = Mix(c, Rgb(0x2484c4), SmoothStep(.38f, .85f, elevation));
  // Long bars of cloud, burning from below.
  float x = azimuth * 1.9f, y = elevation * 15, bank = Clouds(x + 2, y, 5),
        below = Clouds(x + 2, y - .45f, 5);
  // Three masks multiplied: where the noise is thick enough, not right at the horizon, and fading
  // out towards the top. The noise runs much faster with height than with azimuth, which draws the
  // clouds out into bars.
  float cloud = SmoothStep(.49f, .66f, bank) * SmoothStep(.05f, .12f, elevation) *
                (1 - SmoothStep(.55f, .95f, elevation));
  // below is the same noise a little lower in the sky. Where the cloud is thicker here than there,
  // its underside is near and the bright colour wins. Equal values mix evenly, and a difference of
  // about .14 either way gives one pure colour.
  Vec3 lit = Mix(Rgb(0xe0708a), Rgb(0xffc79a), Clamp((bank - below) * 3.5f + .5f, 0, 1));
  return Mix(c, lit, cloud * .85f);
}

// The whole sky burns, from yellow through red to wine.
Vec3 SunsetSky(float azimuth, float elevation) {
  Vec3 c = Mix(Rgb(0xffd24a), Rgb(0xff8a2e), SmoothStep(0, .12f, elevation));
  c = Mix(c, Rgb(0xf04a3e), SmoothStep(.10f, .28f, elevation));
  c = Mix(c, Rgb(0x9a2a5e), SmoothStep(.24f, .52f, elevation));
  c = Mix(c, Rgb(0x2c1f56), SmoothStep(.46f, 1, elevation));
  // Elevation is added to x as well, so these bars lean instead of lying level.
  float x = azimuth * 2.4f + elevation * 1.2f, y = elevation * 9, bank = Clouds(x + 9, y, 5),
        below = Clouds(x + 9, y - .4f, 5);
  float cloud =
      SmoothStep(.47f, .64f, bank) * SmoothStep(.07f, .16f, elevation) * (1 - SmoothStep(.6f, 1, elevation));
  Vec3 lit = Mix(Rgb(0x7a2a58), Mix(Rgb(0xffc05a), Rgb(0xff6a5a), SmoothStep(.15f, .5f, elevation)),
                 Clamp((bank - below) * 3.5f + .45f, 0, 1));
  return Mix(c, lit, cloud * .9f);
}

// A reel of cable that has got loose. It rolls across the road.
Obstacle Reel() {
  constexpr float radius = rollerRadius, halfLength = .8f;
  constexpr int sides = 8;
  Obstacle reel{Obstacle::Kind::Mover, {}};
  // The level's ObstacleRolling looks for a part called Roller, so the name has to stay. The part
  // is set one radius above the road and its mesh built around its own origin: turned about that,
  // it stays in touch with the ground.
  return reel.Add("Roller", {0, radius, 0}, [](MeshBuilder& mesh) {
    auto ring = [](int k, float share, float z) {
      float a = 2 * pi * k / sides;
      return Vec3{std::cos(a) * radius * share, std::sin(a) * radius * share, z};
    };
    for (int k = 0; k < sides; k++) {
      // The two tones alternate around the reel. That needs an even number of sides, or the last
      // and the first would match.
      mesh.Paint(k % 2 ? 0x1f6fd8 : 0x2f8af0);
      mesh.Quad(ring(k, .72f, -halfLength), ring(k + 1, .72f, -halfLength), ring(k + 1, .72f, halfLength),
                ring(k, .72f, halfLength), {});
      for (float end : {-1.f, 1.f}) {
        float z = end * halfLength;
        mesh.Paint(k % 2 ? 0xffd23a : 0xff4a2a, .25f);
        mesh.Triangle(ring(k, 1, z), ring(k + 1, 1, z), {0, 0, z}, {});
        mesh.Paint(0xb8642a);
        mesh.Triangle(ring(k, 1, z - end * .12f), ring(k + 1, 1, z - end * .12f), {0, 0, z - end * .12f},
                      {0, 0, end * 9});
        mesh.Quad(ring(k, 1, z), ring(k + 1, 1, z), ring(k + 1, 1, z - end * .12f),
                  ring(k, 1, z - end * .12f), {0, 0, z});
      }
    }
  });
}

std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xffc21f, 0x1c2838, .4f, 0xff5a2a};
  return {MakeBarrier(warning),
          MakeRoadblock(warning),
          MakeRamp({0xffe04a, 0x1f5ad8, .4f, 0xff5a2a}),
          Reel(),
          MakeTruck(warning, 0xff4a2a,
                    [](MeshBuilder& mesh) {
                      mesh.Paint(0x18b0a0);
                      mesh.Box({0, 2.4f, -1.3f}, {1.25f, 1.3f, 3});
                      mesh.Paint(0x0f8078);
                      for (int i = 0; i < 6; i++) {  // the ribs of a container
                        float z = -3.8f + i;
                        // The ribs stand .02 outside the box, whose sides are at 1.25, or they
                        // would coincide with it.
                        for (float x : {-1.27f, 1.27f})
                          mesh.Quad({x, 1.2f, z}, {x, 1.2f, z + .4f}, {x, 3.6f, z + .4f}, {x, 3.6f, z},
                                    {0, 2, z});
                      }
                      mesh.Paint(0xfff4e0, .2f);
                      mesh.Quad({-.06f, 1.2f, -4.32f}, {.06f, 1.2f, -4.32f}, {.06f, 3.6f, -4.32f},
                                {-.06f, 3.6f, -4.32f}, {0, 2, 0});
                    }),
          MakeStack({.95f, 1.1f, .9f}, [](MeshBuilder& mesh, int index) {  // drums
            for (int band = 0; band < 3; band++) {
              mesh.Paint(band == 1 ? 0xfff4e0 : index % 2 ? 0xff4a2a : 0xffc21f, .2f);
              float low = -.55f + band * .37f;
              mesh.Lathe({}, 6, {{.45f, low}, {.45f, low + .37f}});
            }
            mesh.Lathe({}, 6, {{.45f, .55f}, {0, .56f}});
          })};
}

/// On the water beside the quay, whatever the road's height.
Mat4 Afloat(const Track& track, float along, float out) {
  Mat4 place = track.PlaceBeside(-1, along, out);
  // The last column holds the position. Its height is replaced by that of the sea, so a ship
  // floats level with the water even beside a high road.
  place[3].y = 0;
  return place;
}

/// Where the road is high above the water, it hangs from cables. In whole pieces.
struct HighBridge {
  float from = 0, to = 0, span = 1;

  explicit HighBridge(const Track& track) {
    constexpr float high = 11, longestSpan = 200;  // metres above the sea; from pylon to pylon
    // A piece counts when both its ends are at least 11 up. from is the start of the first such
    // piece and to the end of the last one, so there is one bridge, including whatever lies
    // between. With none, both stay 0 and Holds is false for every place.
    for (float along = 0; along + pieceLength <= track.Length(); along += pieceLength) {
      if (std::min(track.At(along).centre.y, track.At(along + pieceLength).centre.y) < high) continue;
      if (to == 0) from = along;
      to = along + pieceLength;
    }
    // A bridge of 520 metres gets three spans of 173.3. At least one is kept, so that no bridge at
    // all doesn't divide by zero.
    int spans = std::max(1, int(std::ceil((to - from) / longestSpan)));
    span = (to - from) / spans;
  }
  bool Holds(float along) const { return along >= from && along < to; }
  /// Metres from the road to the cable; the pylons stand in the middle of the spans.
  float CableHeight(float along) const {
    // 1 at both ends of a span and 0 at its middle, where the pylon stands. In a span of 200 the
    // cable hangs 2.5 above the road at the ends, 8.75 at 50 and 27.5 at the pylon.
    float fromPylon = std::abs(std::fmod((along - from) / span, 1.f) * 2 - 1);
    return 2.5f + 25 * (1 - fromPylon) * (1 - fromPylon);
  }
};

constexpr uint32_t bridgeRed = 0xf0502e;

void Pylon(PieceBuilder& piece, float along) {
  constexpr float x = Track::halfWidth + 1.9f, top = 29;
  Mat4 place = piece.track.PlaceAcross(along, 0);
  piece.Put(place, [](MeshBuilder& mesh, Random&, bool) {
    mesh.PaintUpwards(0xd8442e, 0xff6a3c, 0, top);
    for (float side : {-x, x}) mesh.Box({side, top / 2, 0}, {.75f, top / 2, 1.1f}, 1);
    for (float y : {11.f, 19.f, 27.f}) mesh.Box({0, y, 0}, {x, .7f, .7f});
    mesh.Paint(0xffe09a, 1);
    for (float side : {-x, x}) mesh.Box({side, top + .4f, 0}, {.3f, .4f, .3f});
  });
  // The pylon's foot, measured from the road, two metres under the sea. With the road at 14 it is
  // -16, and the box around -8 with half height 8 reaches from there up to the road.
  float foot = -2 - piece.track.At(along).centre.y;
  piece.ground.place = place;
  piece.ground.PaintUpwards(0x9a3028, 0xd8442e, foot, 0);
  for (float side : {-x, x}) piece.ground.Box({side, foot / 2, 0}, {.75f, -foot / 2, 1.1f}, 3);
  piece.ground.Box({0, -2.4f, 0}, {x, .5f, .7f});
  // The ground mesh is shared by whatever else the piece builds, so its place has to go back to
  // the identity.
  piece.ground.place = Mat4(1);
}

void HangRoad(PieceBuilder& piece, const HighBridge& bridge) {
  const Track& track = piece.track;
  Bridge(piece, -2, {0x8a8a94, bridgeRed, 0x5a6a7a});
  for (float along = piece.from; along < piece.from + pieceLength; along += 10) {
    piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
      mesh.Paint(bridgeRed);
      for (int side : {-1, 1}) {
        Vec3 a = track.Beside(side, along, 1.9f, bridge.CableHeight(along));
        Vec3 b = track.Beside(side, along + 10, 1.9f, bridge.CableHeight(along + 9.99f));
        mesh.Beam(a, b, .2f, .2f);
        if (!far) mesh.Beam(track.Beside(side, along, 1.9f, -.8f), a, .06f, .06f);
      }
    });
    // The middle of the span that this step lies in. The test takes in the start of the step and
    // leaves out its end, so a pylon right on a border between two steps is built once.
    float middle = bridge.from + (std::floor((along - bridge.from) / bridge.span) + .5f) * bridge.span;
    if (middle >= along && middle < along + 10) Pylon(piece, middle);
  }
}

void Terminal(PieceBuilder& piece, int index) {
  const Track& track = piece.track;
  float from = piece.from;
  Random& r = piece.random;

  // Stacks on the land side, lower near the road.
  for (int slot = 0; slot < 3; slot++)
    for (int row = 0; row < 3; row++) {
      if (index % 4 == 0 && row == 0) continue;  // a crane's leg stands here
      // Row 0 gets none to two boxes, row 1 three to five and row 2 five or six, so the rows rise
      // away from the road. With none, the loop below adds nothing.
      int high = std::min(6, row * 2 + r.Below(3) + (row ? 1 : 0));
      piece.walls.place = track.PlaceBeside(1, from + 6.7f + slot * 13.3f, 5.6f + row * 2.9f);
      // Where the road winds back, a stack could land on another part of it; such a stack is left
      // out.
      if (track.IsOnOtherStretch(Vec3(piece.walls.place[3]), from, 9)) continue;
      for (int level = 0; level < high; level++) {
        piece.walls.Paint(r.Pick(boxColors));
        Container(piece.walls, {r.Between(-.1f, .1f), level * boxHeight + .1f, r.Between(-.2f, .2f)}, 1,
                  level == high - 1);
      }
    }
  if (index % 3 == 1) {  // a few on the quay
    piece.walls.place = track.PlaceBeside(-1, from + 10, 6.6f);
    int high = 1 + r.Below(2);
    for (int level = 0; level < high; level++) {
      piece.walls.Paint(r.Pick(boxColors));
      Container(piece.walls, {0, level * boxHeight + .1f, 0}, -1, level == high - 1);
    }
  }
  piece.walls.place = Mat4(1);

  if (index % 4 != 0) return;
  static const uint32_t paints[3] = {0xff6a3c, 0x2f9ae8, 0xfff6e8};
  piece.Put(track.PlaceAcross(from + 20, 0), [&](MeshBuilder& mesh, Random&, bool far) {
    // Cranes come on every fourth index. The boom is raised on 0, lowered on 4, raised on 8, while
    // the paint goes through three colours, so a pair comes back after six cranes.
    Crane(mesh, paints[(index / 4 + 2) % 3], index / 4 % 2 == 0, far);
  });
}

void Waterfront(PieceBuilder& piece) {
  const Track& track = piece.track;
  Random& r = piece.random;
  float along = piece.from;
  for (float width : {7.f, 8.5f, 7.5f, 9.f, 8.f}) {
    piece.Put(track.PlaceBeside(1, along + width / 2, r.Between(5.4f, 6.2f), .1f),
              [&](MeshBuilder& mesh, Random& random, bool far) { GableHouse(mesh, random, width, far); });
    along += width;
  }
  // The boat is 3.1 wide to each side, so its near side is at least 11.4 from the road, clear of
  // the quay wall at 10.2.
  float berth = piece.from + r.Between(12, 28);
  piece.Put(Afloat(track, berth, r.Between(14.5f, 18)),
            [](MeshBuilder& mesh, Random& random, bool far) { FishingBoat(mesh, random, far); });
  for (float lamp : {6.f, 26.f})
    piece.Put(track.PlaceAcross(piece.from + lamp, 0),
              [](MeshBuilder& mesh, Random&, bool far) { Garland(mesh, far); });
}

/// Where ships lie: the water is wide enough, and they hide no bend.
std::vector<float> Berths(const Track& track) {
  std::vector<float> berths;
  // The ends are left out because the loop below looks 90 metres both ways, further than the 75
  // that a ship reaches from its middle. It must not look past the track.
  for (float along = 200; along + 100 < track.Length(); along += 40) {
    float free = 90, bend = 1;
    for (float reach = -90; reach <= 90; reach += 30) {
      free = std::min(free, track.Free(-1, along + reach));
      bend = std::min(bend, BendAt(track, along + reach));
    }
    // A ship lies 28 out and is 11 wide to each side, so it needs 39 of free water; 45 leaves some
    // to spare.
    if (free < 45 || bend < -1 / 600.f) continue;
    berths.push_back(along);
    // With the step of the loop, the next ship lies at least 320 metres on.
    along += 280;
  }
  return berths;
}

TrackModels Make(const Look& look) {
  TrackModels t;
  t.name = look.name;
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 4.6f);
  t.sky = PaintSky(&look == &sunrise ? SunriseSky : SunsetSky);
  t.obstacles = Obstacles();
  t.portals = {0xffc21f, 0x1c2838, .45f, 0xff5a2a};
  t.walls = engine::Texture::Draw(256, 256, PaintContainer);
  t.sea = MakeSea(
      {{0, look.sea[0]}, {80, look.sea[1]}, {300, look.sea[2]}, {1200, look.sea[3]}, {4200, look.sea[4]}});
  t.backdrop = MakeBackdrop(
      41, {{1700, 130, .06f, -20,
            [](float a) { return -6 + 150 * std::pow(Clouds(std::abs(a - .2f) * 4 + 1, 6, 3), 1.6f); },
            [=](Vec3 normal, float rise) {
              return Mix(Rgb(look.hills[0]), Rgb(look.hills[normal.x < 0 ? 1 : 2]),
                         SmoothStep(0, 1, rise) * .8f);
            }}});

  const Track& track = t.track;
  const std::vector<float> berths = Berths(track);
  const HighBridge bridge(track);
  const Stretch oldTown(track, look.oldTown, 14);
  constexpr SignColors signs{0x24303e, 0xffc21f, .6f};
  // Gives the place across the road and the height above it. Points beyond the edge are pulled
  // back to just behind it and 1.5 under the sea, which makes the wall: with the road at 3, the
  // sea side's 11 becomes 10.2 and -4.5. So each list of offsets below must end past its edge.
  auto quay = [&](int side, float out, float along) {  // its walls stand in the sea
    float edge = side < 0 ? 10 : 35;
    if (out > edge) return Vec2{edge + .2f, -1.5f - track.At(along).centre.y};
    return Vec2{out, out < .05f ? 0 : .12f};
  };
  auto color = [&](int side, float out, float along, Vec3 normal, float) {
    float grain = Hash(int(along * 3), int(out * 5) + side);
    // Walls are told by their normal and tested first, or the upright face of the quay would get
    // the stripes of its edge.
    if (normal.y < .5f) return Rgb(0x4a5a6a);
    if (side < 0 && out > 9) return Rgb(int(along / 4) % 2 ? 0xffc21f : 0x2c3a48);  // the edge of the quay
    if (out < .6f) return Rgb(0xb8a8a0);
    return Mix(Rgb(look.ground[0]), Rgb(look.ground[1]), grain);
  };

  t.pieces = BuildPieces(track, 29, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    // A ship belongs to the one piece whose range holds its berth. This comes before the bridge
    // returns early, so ships also lie beside the bridge.
    for (float berth : berths)
      if (berth >= from && berth < from + pieceLength)
        piece.Put(Afloat(track, berth, 28),
                  [](MeshBuilder& mesh, Random& random, bool far) { Ship(mesh, random, far); });
    // A bridge piece has no quay: ground, buildings, lamps and gulls are passed over, but the bend
    // signs are still needed.
    if (bridge.Holds(from)) {
      HangRoad(piece, bridge);
      return BendSigns(piece, signs);
    }
    GroundStrip(piece.ground, track, from, 10, -1, {0, .3f, 2.6f, 6, 9, 9.9f, 11}, quay, color);
    GroundStrip(piece.ground, track, from, 10, 1, {0, .3f, 2.6f, 8, 20, 34, 36}, quay, color);
    if (oldTown.Holds(from))
      Waterfront(piece);
    else
      Terminal(piece, index);

    for (float along : {0.f, 10.f, 20.f, 30.f})
      piece.Put(track.PlaceBeside(-1, from + along, 8.7f),
                [](MeshBuilder& mesh, Random&, bool far) {  // bollards
                  mesh.Paint(0x26323e);
                  mesh.Lathe({}, far ? 3 : 6, {{.26f, 0}, {.20f, .5f}, {.38f, .62f}, {.34f, .8f}, {0, .82f}});
                });
    // On the right the post is turned by half a circle, so that its arm reaches over the road on
    // both sides. From afar the thin post goes and the lamp stays.
    for (int i = 0; i < 2; i++)  // the beat: lamp posts, still burning
      for (int side : {-1, 1})
        piece.Put(track.PlaceBeside(side, from + i * 20 + 6, 1.2f, 0, side < 0 ? 0 : pi),
                  [](MeshBuilder& mesh, Random&, bool far) {
                    mesh.Paint(0x2c4a5c);
                    if (!far) mesh.Lathe({}, 4, {{.11f, 0}, {.07f, 7.2f}});
                    mesh.Beam({0, 7.2f, 0}, {1.9f, 7.5f, 0}, .06f, .06f);
                    mesh.Paint(0xfff0c0, 1);
                    mesh.Beam({1.1f, 7.36f, 0}, {2.0f, 7.46f, 0}, .17f, .07f);
                  });
    for (int i = 0; i < 4; i++)
      piece.Put(track.PlaceBeside(1, from + i * 10 + 3, .9f),
                [](MeshBuilder& mesh, Random&, bool) {  // guard posts
                  mesh.Paint(0xffc21f);
                  mesh.Box({0, .45f, 0}, {.10f, .5f, .10f}, 1);
                  mesh.Paint(0x24303e);
                  mesh.Box({0, .62f, 0}, {.105f, .12f, .105f}, 3);
                });
    if (index % 30 == 11) Gantry(piece, from + 34, {0x24303e, 0x1c2c3c, 0xffc83a, .9f});
    if (index % 2) {
      Vec3 place = track.Beside(-1, from, piece.random.Between(-14, 20), piece.random.Between(13, 26));
      for (float x : {0.f, 5.f, 10.f}) {  // one by one, or some would hang in the way on the bridge
        Vec3 apart{x, piece.random.Between(-3, 3), piece.random.Between(-9, 9)};
        piece.Put(At(place + apart),
                  [](MeshBuilder& mesh, Random& random, bool) { Gull(mesh, {}, random.Between(.8f, 1.2f)); });
      }
    }
    BendSigns(piece, signs);
  });
  return t;
}

}  // namespace

TrackModels Harbour() { return Make(sunrise); }
TrackModels HarbourDusk() { return Make(sunset); }

}  // namespace models
