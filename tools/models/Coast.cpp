// A coast by day and by night: terraces and palms on the right, beach and sea on the left.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// One flag turns the day's coast into the night's: sky, far hills, lanterns, fires and lit windows
// follow it, while ground and planting stay the same code.
struct Look {
  const char* name;
  bool night;          // with lanterns
  float marina, cape;  // where they begin, as shares of the way
};
// By day the marina comes before the cape, by night the cape comes first.
constexpr Look noon{"Coast", false, .26f, .56f}, midnight{"CoastNight", true, .60f, .30f};
constexpr float litWindows = .7f;  // by night
// Picked with % 4 by posts and ropes alike, so the length is fixed there too.
constexpr uint32_t lanterns[4] = {0xff9a2e, 0xff5a4a, 0xffc45a, 0xff6ab0};

void Parasol(MeshBuilder& mesh, Random& random) {
  static const uint32_t colors[4] = {0xff4f6d, 0xffc928, 0xffffff, 0x19c3c0};
  // Adding 1 to 3 modulo 4 can never return to the first colour: first 3 with a draw of 2 gives 2.
  int first = random.Below(4), second = (first + 1 + random.Below(3)) % 4;
  mesh.Paint(0xf4ead6);
  mesh.Lathe({0, 0, 0}, 3, {{.05f, 0}, {.04f, 2.2f}});
  for (int i = 0; i < 8; i++) {
    float a = i * pi / 4, b = a + pi / 4;
    mesh.Paint(colors[i % 2 ? first : second]);
    mesh.Triangle({std::cos(a) * 1.5f, 2, std::sin(a) * 1.5f}, {std::cos(b) * 1.5f, 2, std::sin(b) * 1.5f},
                  {0, 2.6f, 0}, {0, 0, 0});
  }
}

void Sailboat(MeshBuilder& mesh, uint32_t sail) {
  mesh.Paint(0xffffff);
  mesh.Lathe({0, -.5f, 0}, 6, {{.6f, 0}, {1.7f, 1.3f}, {0, 1.4f}});
  mesh.Paint(sail);
  // The same sail twice with its back to either side, so that it is seen from both.
  for (float side : {-5.f, 5.f})
    mesh.Quad({0, 1.6f, -.4f}, {0, 1.6f, 3}, {.3f, 9, -.3f}, {.1f, 5, -.4f}, {side, 3, 0});
}

// Has to follow the tower built below: five drums of 4.6 m from a height of 11 end at 34, and the
// lamp glows from 34.6 to 37. Make hangs the turning beam at this height above the sea.
constexpr float lampHeight = 35.2f;  // of the lighthouse

void Lighthouse(MeshBuilder& mesh, Random& random, Vec3 place, const Look& look) {
  // The heights in here count from place, which Make puts at sea level.
  mesh.place = At(place);
  mesh.PaintUpwards(0x9a7a72, 0xf0d0a8, -2, 13);
  mesh.Blob({0, 0, 0}, {30, 10, 20}, random, .2f, true);
  mesh.Blob({20, 0, 6}, {20, 6, 15}, random, .2f, true);
  mesh.PaintUpwards(0x5f9a4a, 0x8fc653, 5, 12);
  mesh.Blob({-3, 6, 1}, {17, 6, 11}, random, .15f, true);
  float y = 11, radius = 3;
  // Each drum narrows to .92 of its radius, and the next one starts with just that, so the tower
  // tapers without steps, from 3 m to 1.98 m. y and radius are used after the loop for the
  // gallery, lamp and roof.
  for (int i = 0; i < 5; i++, y += 4.6f, radius *= .92f) {
    mesh.Paint(i % 2 ? 0xff4a36 : 0xffffff);
    mesh.Lathe({0, y, 0}, 8, {{radius, 0}, {radius * .92f, 4.6f}});
  }
  mesh.Paint(0x34425c);
  mesh.Lathe({0, y, 0}, 8, {{radius * 1.4f, 0}, {radius * 1.4f, .6f}, {0, .7f}});
  mesh.Paint(0xfff2b0, look.night ? 1 : .8f);
  mesh.Lathe({0, y + .6f, 0}, 8, {{radius * .7f, 0}, {radius * .7f, 2.4f}});
  mesh.Paint(0xff4a36);
  mesh.Lathe({0, y + 3, 0}, 8, {{radius, 0}, {0, 2.2f}});
  // Moves the builder to the keeper's house and leaves it there. Whoever draws next has to set the
  // place anew, as Make does for the bell tower.
  mesh.place = At(place + Vec3{10, 8.5f, -7});
  House(mesh, random, {7, 4, 9}, false, look.night ? litWindows : 0);
}

// Two fingers of light from the lamp, narrow there and wide far away.
engine::Ref<engine::Mesh> Beam() {
  MeshBuilder mesh;
  mesh.Paint(0xfff0c0);
  // Two sides with a short and a long sheet each. They overlap for the first 60 m, so the light is
  // laid on twice near the lamp.
  for (float side : {-1.f, 1.f})
    for (float reach : {60.f, 210.f}) {
      // Half the width grows with the reach: 2.7 m at 60 m and 9.45 m at 210 m.
      float wide = reach * .045f;
      mesh.occlusion = reach > 100 ? .75f : .5f;
      mesh.SoftQuad({0, -.8f, 0}, {0, .8f, 0}, {side * reach, wide, 0}, {side * reach, -wide, 0});
    }
  return mesh.Build();
}

// Flat-bottomed banks of cloud, lit from above.
Vec3 AddClouds(Vec3 sky, float azimuth, float elevation) {
  for (bool distant : {false, true}) {
    float base = distant ? .075f : .22f, height = distant ? .13f : .26f;
    // y runs from 0 at the bank's base to 1 at its full height.
    float x = azimuth * (distant ? 5.5f : 3.0f) + (distant ? 7 : 0) + 4.4f, y = (elevation - base) / height;
    float mass = SmoothStep(.32f, .86f, Noise(x * .62f + .6f, distant ? 9 : 0));
    // Where mass is small y is divided by as little as .04 and shoots past the limit below, so
    // there is no cloud. Where it is 1 the divisor is 1.09. Elevation .35 in the near bank gives
    // .5, which becomes .46 with full mass and 12.5 without any.
    y /= .04f + 1.05f * std::pow(mass, .28f);
    // Leaves before the costly noise is asked for.
    if (y < -.3f || y > 1.3f) continue;
    auto puffs = [&](float dx, float dy) { return Clouds((x + dx) * 3.5f + 17, (y + dy) * 2.56f + 5, 5); };
    float here = puffs(0, 0);
    float density = SmoothStep(0, .25f, mass) * (1.05f - std::abs(y - .12f)) - .15f + (here - .5f) * 1.25f;
    // The second factor cuts the cloud off just around its base, with a little wobble from the
    // puffs: that is the flat bottom.
    float alpha = SmoothStep(.10f, .22f, density) * SmoothStep(-.16f, .10f, y + (here - .5f) * .35f);
    Vec3 cloud =
        Mix(Rgb(0xa9cdec), {1, 1, 1}, Clamp(.55f + y * .55f + (here - puffs(-.13f, .22f)) * 2.4f, 0, 1));
    // The distant bank takes more of the horizon's colour, .35 against .08.
    sky = Mix(sky, Mix(cloud, Rgb(0xd6f2fb), distant ? .35f : .08f), alpha * .96f);
  }
  return sky;
}

// Azimuth and elevation are angles; colours are laid over each other from the gradient up, with
// the cloud bars last, so that they cover stars and Milky Way.
Vec3 MoonlitSky(float azimuth, float elevation) {
  Vec3 c = Mix(Rgb(0x3fb8b4), Rgb(0x1f6fa8), SmoothStep(0, .20f, elevation));
  c = Mix(c, Rgb(0x1a3f8a), SmoothStep(.14f, .42f, elevation));
  c = Mix(c, Rgb(0x101d58), SmoothStep(.36f, .95f, elevation));
  // The Milky Way climbs from the right.
  float across = azimuth * .8f - elevation * .9f - .12f, dust = Clouds(azimuth * 7 + 3, elevation * 7, 4);
  // A soft band around the line where across is 0: at .1 it still has .71 of its strength, at .3
  // only .05. It fades out towards the horizon.
  float way = std::exp(-across * across * 34) * SmoothStep(.14f, .4f, elevation);
  c = Mix(c, Rgb(0x6a86d8), way * SmoothStep(.38f, .72f, dust) * .55f);
  // Inside the band the threshold sinks from .9978 to .9938, so stars are almost three times as
  // frequent there, and brighter too, as their light is measured from the threshold.
  float star = Hash(int(azimuth * 520), int(elevation * 420)), rare = .9978f - .004f * way;
  if (star > rare) c = c + Vec3{.6f, .68f, .75f} * ((star - rare) * 400 * SmoothStep(.1f, .4f, elevation));
  float bank = Clouds(azimuth * 2.4f + 6, elevation * 13, 5);  // thin bars of cloud over the horizon
  return Mix(c, Rgb(0x2a5f9a), SmoothStep(.54f, .70f, bank) * Bump(elevation, .17f, .10f) * .8f);
}

// Foam and shallows between the beach and the open sea.
void Shore(PieceBuilder& piece) {
  const float out[4] = {15.5f, 19, 32, 62};
  const uint32_t colors[4] = {0xf6fffb, 0x9cf5e2, 0x45e0d6, 0x22c9cf};
  auto corner = [&](int row, int column) {
    // The wave depends on the distance along the whole road, so neighbouring pieces meet without a
    // seam. Both inner columns get the same shift, and the band of foam keeps its width of 3.5 m.
    float along = piece.from + row * 10, wave = column < 2 ? 4 * (Clouds(along * .06f, 3, 2) - .5f) : 0;
    Vec3 p = piece.track.Beside(-1, along, out[column] + wave);
    // A height in the world, not above the road: the sheet falls from .22 m to .01 m and so stays
    // just above the sea at 0.
    p.y = .22f - .07f * column;
    return p;
  };
  for (int row = 0; row < 4; row++)
    for (int column = 0; column < 3; column++) {
      Vec3 a = corner(row, column), near = Rgb(colors[column]), deep = Rgb(colors[column + 1]);
      // The point far below makes the quads face upwards.
      piece.water.ShadedQuad(
          {a, corner(row + 1, column), corner(row + 1, column + 1), corner(row, column + 1)},
          {near, near, deep, deep}, a - Vec3{0, 900, 0});
    }
}

// As tall as a car, and it rolls across the road.
Obstacle BeachBall() {
  constexpr float radius = rollerRadius;
  constexpr int sides = 12, rings = 4;
  // The mesh is built around the ball's own centre, and the part is hung one radius above the
  // road: it touches the ground and can turn in place.
  Obstacle ball{Obstacle::Kind::Mover, {}};
  return ball.Add("Roller", {0, radius, 0}, [](MeshBuilder& mesh) {
    static const uint32_t colors[6] = {0xff3f5f, 0xffffff, 0xffc928, 0xffffff, 0x2f7af0, 0xffffff};
    auto point = [](int ring, int k) {  // the poles look along the road, so that its stripes are seen to turn
      // Ring 0 and ring 4 are the poles, at z = -radius and +radius.
      float a = 2 * pi * k / sides, b = pi * ring / rings;
      return Vec3{std::cos(a) * std::sin(b), std::sin(a) * std::sin(b), -std::cos(b)} * radius;
    };
    for (int k = 0; k < sides; k++) {
      // Two of the twelve sides share a colour, which gives six stripes.
      mesh.Paint(colors[k / 2], .15f);
      mesh.Triangle(point(0, 0), point(1, k), point(1, k + 1), {});
      // Rings 1 to 3 are joined by quads; at the poles these would shrink to a line, so triangles
      // close the ends.
      for (int ring = 1; ring + 1 < rings; ring++)
        mesh.Quad(point(ring, k), point(ring, k + 1), point(ring + 1, k + 1), point(ring + 1, k), {});
      mesh.Triangle(point(rings, 0), point(rings - 1, k), point(rings - 1, k + 1), {});
    }
  });
}

// The shapes here have to fill the sizes they are announced with. A crate is given as 1.25 × .9 ×
// .95 m: its box spans -.45 to .25 in height and the fruit .21 to .45, .04 m of it sunk into the
// crate.
std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xffffff, 0xf0287a, .2f};
  return {MakeBarrier(warning),
          MakeRoadblock(warning),
          MakeRamp({0xffd83a, 0x1f6ae0, .3f}),
          BeachBall(),
          MakeTruck(warning, 0xffc928,
                    [](MeshBuilder& mesh) {  // ice cream
                      mesh.Paint(0xff6fa8);
                      mesh.Box({0, 1.75f, -1.3f}, {1.25f, .65f, 3});
                      mesh.Paint(0xffffff);
                      mesh.Box({0, 2.85f, -1.3f}, {1.25f, .45f, 3});
                      mesh.Paint(0xe89a4a);
                      // The cone is 1.1 m high, and the scoop starts at that height with a wider
                      // rim, .75 against .6 m.
                      mesh.Lathe({0, 3.2f, -2.6f}, 6, {{.15f, 0}, {.6f, 1.1f}});
                      mesh.Paint(0xff3f7f, .2f);
                      mesh.Lathe({0, 3.2f, -2.6f}, 6, {{.75f, 1.1f}, {.6f, 1.7f}, {0, 2.1f}});
                    }),
          MakeStack({1.25f, .9f, .95f}, [](MeshBuilder& mesh, int index) {  // crates of fruit
            static const uint32_t fruits[3] = {0xff7a1f, 0xff2f4f, 0xc8e83a};
            mesh.Paint(0xfff0d0);
            mesh.Box({0, -.1f, 0}, {.62f, .35f, .47f});
            mesh.Paint(0xf0287a, .2f);
            mesh.Quad({-.62f, -.2f, -.49f}, {.62f, -.2f, -.49f}, {.62f, .05f, -.49f}, {-.62f, .05f, -.49f},
                      {});
            mesh.Paint(fruits[index % 3], .15f);
            mesh.Box({0, .33f, 0}, {.56f, .12f, .42f}, MeshBuilder::NoBottom, .8f);
          })};
}

void Yacht(MeshBuilder& mesh, Random& random, bool far) {
  static const uint32_t covers[4] = {0xff4f6d, 0x19a3d8, 0xffc928, 0x2f5fc0};
  // Everything follows the length: 6 m gives a half width of 1.8 m and a mast top at 13.2 m.
  float length = random.Between(5, 7), width = length * .3f, mast = length * 2.2f;
  uint32_t cover = random.Pick(covers);
  Hull(mesh, {width, 1.4f, length}, 0xffffff, 0xf0c890);
  mesh.Paint(0xfff8ee);
  if (!far) mesh.Box({0, 1.75f, -length * .1f}, {width * .55f, .45f, length * .35f}, 1, .85f);
  mesh.Paint(0xf4f0ea);
  mesh.Beam({0, 1.4f, length * .2f}, {0, mast, length * .2f}, .12f, .12f);
  // Each sail is drawn once for either side, since a triangle shows only the face turned away from
  // its last point.
  for (float face : {-9.f, 9.f}) {  // the sails dry in the sun
    mesh.Paint(cover);
    mesh.Triangle({0, 3, length * .15f}, {0, 3, -length * .8f}, {0, mast * .95f, length * .15f},
                  {face, 4, 0});
    mesh.Paint(0xffffff);
    mesh.Triangle({0, 2.4f, length * .95f}, {0, 3, length * .28f}, {0, mast * .85f, length * .24f},
                  {face, 4, 0});
  }
}

void BellTower(MeshBuilder& mesh, Random& random, bool night) {
  constexpr float half = 2.6f, height = 24;
  mesh.PaintUpwards(0xf0d8b4, 0xfffaf0, 0, height);
  // Reaches from -4 m to 24 m; the part below ground hides the slope under the tower's foot.
  mesh.Box({0, height / 2 - 2, 0}, {half, height / 2 + 2, half}, 3);
  mesh.Paint(0xe2683c);
  mesh.Box({0, height + .3f, 0}, {half + .5f, .35f, half + .5f});
  // Four sides turned by an eighth of a circle make a pyramid whose edges run parallel to the
  // walls. The radius counts to the corners: 3.77 m there means 2.67 m to the middle of a side,
  // just over the walls' 2.6.
  mesh.Lathe({0, height + .6f, 0}, 4, {{half * 1.45f, 0}, {0, 6}}, pi / 4);
  mesh.Paint(night ? 0xffb04a : 0x3a5a78, night ? .9f : 0);
  for (float y : {7.f, 13.f, 19.f})
    for (int face = 0; face < 2; face++) {
      // The opening at 19 m is the belfry, wider and higher than the slits at 7 and 13 m. Only the
      // front and the side at negative x get openings.
      float wide = y > 15 ? 1.2f : .5f, high = y > 15 ? 3.4f : 2, out = -half - .05f;
      auto corner = [&](float x, float up) { return face ? Vec3{out, up, x} : Vec3{x, up, out}; };
      mesh.Quad(corner(-wide, y), corner(wide, y), corner(wide, y + high), corner(-wide, y + high),
                {0, y, 0});
    }
  House(mesh, random, {9, 8, 9}, false, night ? litWindows : 0);
}

// Ice cream, newspapers: a stall under a striped awning.
void Kiosk(MeshBuilder& mesh, Random& random, bool far) {
  static const uint32_t stripes[3] = {0xff4f6d, 0x19a3d8, 0xffa928};
  uint32_t stripe = random.Pick(stripes);
  mesh.Paint(0xfff4e0);
  mesh.Box({0, 1.2f, 0}, {1, 1.2f, 1.5f}, 1);
  if (!far) {
    mesh.Paint(0x2f5a70);
    // The counter is on the side of negative x, .03 m before the wall. Marina turns the stall by
    // half a circle so that it looks at the road.
    mesh.Quad({-1.03f, 1.1f, -1.1f}, {-1.03f, 1.1f, 1.1f}, {-1.03f, 2, 1.1f}, {-1.03f, 2, -1.1f}, {0, 1, 0});
  }
  for (int i = 0; i < 6; i++) {
    // Six stripes of .6 m run from -1.8 to 1.8, which lets the awning hang .3 m over each end.
    // Each stripe has a front slope, a hanging edge and a back slope.
    float z = -1.8f + i * .6f;
    mesh.Paint(i % 2 ? 0xffffff : stripe);
    mesh.Quad({-2.2f, 2.2f, z}, {-2.2f, 2.2f, z + .6f}, {0, 3.6f, z + .6f}, {0, 3.6f, z}, {0, 0, 0});
    mesh.Quad({-2.2f, 1.8f, z}, {-2.2f, 1.8f, z + .6f}, {-2.2f, 2.2f, z + .6f}, {-2.2f, 2.2f, z}, {0, 2, 0});
    mesh.Quad({1.2f, 2.4f, z}, {1.2f, 2.4f, z + .6f}, {0, 3.6f, z + .6f}, {0, 3.6f, z}, {0, 0, 0});
  }
}

/// 1 inside of a stretch, falling to 0 over its first and last 30 m.
float Share(const Stretch& stretch, float along) {
  // Halfway through the ramp, 15 m in, this gives .5. Heights use it so that cliffs grow out of
  // the beach, while Holds switches from one piece to the next.
  return SmoothStep(stretch.from, stretch.from + 30, along) *
         (1 - SmoothStep(stretch.to - 30, stretch.to, along));
}

// Terraces above beaches, but for a marina and a cape with cliffs.
class Country {
 public:
  // Keeps references, so track and look have to outlive it; Make holds both while the pieces are
  // built. Marina and cape are nine pieces long, 360 m.
  Country(const Track& track, const Look& look)
      : track(track), look(look), marina(track, look.marina, 9), cape(track, look.cape, 9) {}

  const Track& track;
  const Look& look;
  const Stretch marina, cape;

  /// Above the road.
  float Height(int side, float out, float along) const {
    float rough = Clouds(along * .045f, out * .07f + side * 9, 3) - .5f;
    // Heights here are relative to the road, while the sea lies at 0 in the world. bottom is 1.2 m
    // under the sea: with the road at 5 m it is -6.2.
    float cliff = Share(cape, along), bottom = -track.At(along).centre.y - 1.2f;
    if (side < 0) {
      // A level quay up to 9 m, then straight down under water. Here cliff and roughness play no
      // part.
      if (marina.Holds(along)) return out < 9 ? .12f : bottom;
      // The promenade ends at 2.1 m and drops as a wall to the beach.
      if (out < 2.6f) return out < 2.1f ? .12f : -2.2f;
      // From the wall's foot the beach falls by .26 m for each metre and the cliff by 1.3, never
      // below bottom. At 18 m out a smooth beach is at -2.4 - 15.4 × .26 = -6.4.
      return std::max(-2.4f - (out - 2.6f) * Mix(.26f, 1.3f, cliff) + rough * Mix(1.2f, 3, cliff), bottom);
    }
    if (out < 2.4f) return .14f;
    // Steps of 4.6 m in height, 10 m apart, at 6.9, 16.9 and 26.9 m. At 12 m out floor(1.51) gives
    // one step, 4.6 m; at 20 m floor(2.31) gives two, 9.2 m. Terraces places its houses by these
    // numbers.
    float terrace = std::floor((out - 2.4f) / 10 + .55f) * 4.6f + (out > 6 ? rough * 4.5f : 0);
    // At the cape a single wall rises 9 m between 4.5 and 8.5 m out and then goes on gently.
    float wall = 9 * SmoothStep(4.5f, 8.5f, out) + (out > 4 ? rough * 5 : 0) + std::max(0.f, out - 9) * .22f;
    // The .2 m and the slope beyond 40 m apply to both shapes; the cliff share blends between
    // them.
    return .2f + Mix(terrace, wall, cliff) + std::max(0.f, out - 40) * .35f;
  }
  Vec3 Color(int side, float out, float along, Vec3 normal) const {
    float grain = Hash(int(along * 3), int(out * 5) + side);
    bool quay = side < 0 && marina.Holds(along);
    // The normal tells the quay's top from its wall, which gets its colour in the next line but
    // one.
    if (out < 2.2f || (quay && normal.y > .5f)) return Mix(Rgb(0xe9d9bd), Rgb(0xdcc6a6), grain);
    if (quay) return Rgb(0xc8a888);
    // Turns over at half the ramp, 15 m inside the cape, in one step.
    bool rock = Share(cape, along) > .5f;
    if (side < 0 && !rock) return normal.y < .5f ? Rgb(0xe0bd95) : Mix(Rgb(0xffe9b8), Rgb(0xf7dca6), grain);
    // Slopes show bare earth: beyond about 49° on the terraces, and already beyond 37° on rock.
    if (normal.y < (rock ? .8f : .66f)) return Mix(Rgb(0xd9a084), Rgb(0xe9c2a0), grain);
    float meadow = Clouds(along * .035f + 5, out * .06f, 3);
    Vec3 c = Mix(Rgb(0x93bf58), Rgb(0x72aa52), grain);
    // Dark green takes the high values of meadow and straw the low ones, so the two patches don't
    // overlap.
    if (out > 20) c = Mix(c, Rgb(0x4c8c56), SmoothStep(.50f, .62f, meadow));
    return out > 12 ? Mix(c, Rgb(0xd6c57c), SmoothStep(.50f, .36f, meadow) * .7f) : c;
  }
  // Stands things on the ground that Height describes. sunk lowers them a little, so that no gap
  // shows beneath a trunk on a slope.
  Mat4 Place(int side, float along, float out, float sunk = 0, float turn = 0) const {
    return track.PlaceBeside(side, along, out, Height(side, out, along) - sunk, turn);
  }
  // Always on the left, where the sea is. The last column holds the position, and its y is set to
  // sea level whatever height the road has there.
  Mat4 Afloat(float along, float out, float turn) const {
    Mat4 place = track.PlaceBeside(-1, along, out, 0, turn);
    place[3].y = 0;
    return place;
  }
};

// Two thin bars, so that the water shows through. Posts every 5 m: closer ones seem to run backwards.
void Railing(PieceBuilder& piece) {
  const Track& track = piece.track;
  for (int i = 0; i < 8; i++) {
    float along = piece.from + i * 5;
    // A bar is 10 m long, two steps of the loop, so only even steps draw one.
    if (i % 2 == 0)
      piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
        mesh.Paint(0xffffff);
        for (float y : {.62f, 1.05f})
          if (!far || y > 1)
            mesh.Beam(track.Beside(-1, along, 1.75f, y), track.Beside(-1, along + 10, 1.75f, y), .035f,
                      .035f);
      });
    piece.PutNear(track.PlaceBeside(-1, along, 1.75f), [](MeshBuilder& mesh, Random&, bool) {
      mesh.Paint(0xfff3e0);
      mesh.Box({0, .58f, 0}, {.09f, .56f, .09f}, 1);
    });
  }
}

// The beat of the road: flags by the sea and palms on the land side, every 20 m.
void FlagsAndPalms(PieceBuilder& piece, bool night) {
  static const uint32_t flags[4] = {0xff4f6d, 0xffc928, 0x19c3c0, 0xffffff};
  const Track& track = piece.track;
  Random& r = piece.random;
  for (int i = 0; i < 2; i++) {
    // Things stand at 4 and 24 m of the piece, which carries the 20 m beat over the joints.
    float along = piece.from + i * 20 + 4;
    if (!night)
      piece.Put(track.PlaceBeside(-1, along, 1.2f), [&](MeshBuilder& mesh, Random&, bool) {
        mesh.Paint(0x3d4d66);
        mesh.Lathe({0, 0, 0}, 4, {{.10f, 0}, {.06f, 6.2f}});
        // Counted along the whole road, so the colours go on from piece to piece and repeat every
        // 80 m.
        mesh.Paint(flags[int(along / 20) % 4]);
        // Two faces .02 m apart, back to back, so that the flag shows from either direction.
        for (float z : {0.f, .02f})
          mesh.Quad({.08f, 3.2f, z}, {1.15f, 3.3f, z + .1f}, {1.15f, 5.8f, z + .1f}, {.08f, 5.8f, z},
                    {.5f, 4, z > 0 ? -9.f : 9.f});
      });
    auto palm = [](MeshBuilder& mesh, Random& random, bool far) {
      Palm(mesh, random, random.Between(6.5f, 8.5f), far);
    };
    // On the sea side one palm for each piece, at 15 m, against two on the land side at 12 and 32
    // m.
    if (i == 0) piece.Put(track.PlaceBeside(-1, along + 11, 1.1f, .1f, r.Between(0, 6)), palm);
    piece.Put(track.PlaceBeside(1, along + 8, 1.5f, .1f, r.Between(0, 6)), palm);
    piece.PutNear(track.PlaceBeside(1, along + 8, 1.5f), [](MeshBuilder& mesh, Random&, bool) {
      mesh.Paint(0xf6ead2);
      mesh.Lathe({0, 0, 0}, 6, {{.75f, 0}, {.75f, .45f}});
    });
  }
}

void PaperLantern(MeshBuilder& mesh, Vec3 place, float size, uint32_t color, bool far) {
  mesh.Paint(color, 1);
  // size is half the lantern's height. From afar three straight sides do.
  if (far) return mesh.Lathe(place, 3, {{size, -size}, {size, size}});
  mesh.Lathe(place, 6, {{size * .55f, -size}, {size, 0}, {size * .55f, size}});
}

// The beat of the night: a lantern every 20 m, on alternating sides, where the road shader draws its light.
void Lanterns(PieceBuilder& piece) {
  for (int i = 0; i < 2; i++) {
    // The left lantern stands at 10 m and the right one at 30 m.
    int side = i ? 1 : -1;
    piece.Put(piece.track.PlaceBeside(side, piece.from + i * 20 + 10, 1.3f), [&](MeshBuilder& mesh, Random&,
                                                                                 bool far) {
      mesh.Paint(0x24305a);
      if (!far) mesh.Beam({0, 0, 0}, {0, 5.6f, 0}, .08f, .08f);
      // side * -1.7 leads towards the road from either side. The lantern hangs near the arm's end,
      // its top at 5.65 m.
      if (!far) mesh.Beam({0, 5.6f, 0}, {side * -1.7f, 5.9f, 0}, .05f, .05f);
      PaperLantern(mesh, {side * -1.6f, 5.1f, 0}, .55f, lanterns[int(piece.from / pieceLength + i) % 4], far);
    });
  }
  // Pieces 2, 6, 10 and so on go on to get a rope.
  if (int(piece.from / pieceLength) % 4 != 2) return;
  constexpr float half = Track::halfWidth + 2, high = 8.6f, sag = 1.5f;  // and a rope of them every 160 m
  piece.Put(piece.track.PlaceAcross(piece.from + 30, 0), [](MeshBuilder& mesh, Random&, bool far) {
    // share runs from -1 to 1 across the road. The rope hangs in a parabola, at 8.6 m by the posts
    // and 7.1 m in the middle, where the lantern's lower end is still 6.1 m above the road.
    auto rope = [](float share) { return Vec3{share * half, high - sag * (1 - share * share), 0}; };
    mesh.Paint(0x24305a);
    if (!far)
      for (float side : {-1.f, 1.f}) mesh.Beam({side * half, 0, 0}, {side * half, high, 0}, .1f, .1f);
    for (int i = 0; i < 8; i++) {
      Vec3 a = rope(i / 4.f - 1), b = rope((i + 1) / 4.f - 1);
      mesh.Paint(0x24305a);
      if (!far) mesh.Quad(a, b, b + Vec3{0, .05f, 0}, a + Vec3{0, .05f, 0}, {0, 0, 9});
      // The first point is the post itself and gets no lantern, which leaves seven between the
      // posts.
      if (i) PaperLantern(mesh, a - Vec3{0, .6f, 0}, .42f, lanterns[i % 4], far);
    }
  });
}

// Set afloat for the feast: they drift on the water as far as one sees.
void DriftingLights(PieceBuilder& piece, const Country& country) {
  Random& r = piece.random;
  for (int i = 0; i < 9; i++) {
    // The product of two random numbers is mostly small, so the lights crowd near 20 m and thin
    // out towards 80 m.
    Mat4 place = country.Afloat(piece.from + r.Between(0, pieceLength), 20 + 60 * r.Next() * r.Next(),
                                r.Between(0, 3));
    piece.Put(place, [&](MeshBuilder& mesh, Random& random, bool far) {
      float size = random.Between(.35f, .6f);
      mesh.Paint(i % 5 ? 0xffa83e : 0xff6a8a, 1);
      // Only lights 0, 3 and 6 remain from afar.
      if (!far || i % 3 == 0) mesh.Lathe({}, 3, {{size, 0}, {size * .75f, size * 1.8f}}, random.Next());
    });
  }
}

void Bonfire(MeshBuilder& mesh, Random& random, bool far) {
  mesh.Paint(0x5a3440);
  // Each log runs from one corner to the opposite one, so the two cross.
  for (float side : {-.5f, .5f})
    if (!far) mesh.Beam({-.8f, .15f, side}, {.8f, .25f, -side}, .12f, .12f);
  for (int i = 0; i < (far ? 1 : 3); i++) {
    mesh.Paint(i ? 0xffd04a : 0xff7a1e, 1);
    // One large orange flame in the middle with two smaller yellow ones beside it; the far version
    // keeps the large one.
    float x = i == 2 ? -.25f : i * .2f, size = i ? .3f : .55f;
    mesh.Lathe({x, .2f, x}, 4, {{size, 0}, {0, size * 3.2f}}, random.Next());
  }
}

void FloweringHedge(PieceBuilder& piece) {
  for (int i = 0; i < 5; i++)
    piece.Put(piece.track.PlaceBeside(1, piece.from + i * 8 + piece.random.Between(0, 3), 3.4f, .3f,
                                      piece.random.Between(0, 3)),
              [&](MeshBuilder& mesh, Random& random, bool far) {
                // From afar only every second bush is kept, with one blob instead of two, and
                // stretched to 2.6 times its size along the road to fill the gap its neighbours
                // leave.
                for (int k = 0; k < (far ? i % 2 : 2); k++) {
                  float size = random.Between(.75f, 1.1f), z = far ? .2f : k ? 1.1f : -.5f;
                  mesh.PaintUpwards(k ? 0xa81c70 : 0xc42a86, k ? 0xff6fb4 : 0xff8fc6, 0, 1.9f);
                  mesh.Blob({0, .55f + .25f * k, z}, {size, size * .85f, size * (far ? 2.6f : 1.15f)}, random,
                            .08f, true);
                }
              });
}

// Houses stand on the terraces, trees between them.
void Terraces(PieceBuilder& piece, const Country& country) {
  Random& r = piece.random;
  for (int i = 0; i < 5; i++) {
    float along = piece.from + i * 8 + r.Between(0, 4);
    // Distances that fit the steps in Height: 11 to 14 m is on the first terrace, 20 to 24 m on
    // the second, and the last house stands at 30 m or beyond. Move the steps and these have to
    // follow, or houses will hang over an edge.
    float out = i == 4 ? r.Between(30, 42) : i % 2 ? r.Between(11, 14) : r.Between(20, 24);
    if (r.Chance(.62f)) {
      Vec3 size{r.Between(5, 8), r.Chance(.5f) ? 3.4f : 6.4f, r.Between(5, 7.5f)};
      piece.Put(country.Place(1, along, out, 0, r.Between(-.12f, .12f)),
                [&](MeshBuilder& mesh, Random& random, bool far) {
                  House(mesh, random, size, far, country.look.night ? litWindows : 0);
                });
    } else {
      piece.Put(country.Place(1, along, out, .3f, r.Between(0, 6)),
                [](MeshBuilder& mesh, Random& random, bool far) { StonePine(mesh, random, 8, far); });
    }
    // Planted whether a house or a pine came before, 4 m further along and 1 m closer to the road.
    piece.Put(country.Place(1, along + 4, out - 1, .3f), [](MeshBuilder& mesh, Random& random, bool far) {
      Cypress(mesh, random, random.Between(5, 9), far);
    });
  }
}

void Beach(PieceBuilder& piece, const Country& country) {
  Random& r = piece.random;
  Shore(piece);
  for (int i = 0; i < 4; i++)
    piece.Put(country.Place(-1, piece.from + r.Between(0, pieceLength), r.Between(5.5f, 12)),
              [&](MeshBuilder& mesh, Random& random, bool far) {
                // From afar one parasol or fire stands for four.
                if (far && i > 0) return;
                country.look.night ? Bonfire(mesh, random, far) : Parasol(mesh, random);
              });
  for (int i = 0; i < 2; i++)
    piece.PutNear(
        country.Place(-1, piece.from + r.Between(0, pieceLength), r.Between(14, 19), 0, r.Between(0, 6)),
        [](MeshBuilder& mesh, Random& random, bool) {
          Boulder(mesh, random, random.Between(.8f, 1.8f), 0xa88070, 0xeccaa8);
        });
}

void Marina(PieceBuilder& piece, const Country& country) {
  Random& r = piece.random;
  for (int i = 0; i < 4; i++)
    piece.Put(country.Afloat(piece.from + i * 10 + 3, 17, -pi / 2 + r.Between(-.05f, .05f)),
              [](MeshBuilder& mesh, Random& random, bool far) { Yacht(mesh, random, far); });
  for (int i = 0; i < 2; i++)
    piece.Put(country.Afloat(piece.from + r.Between(0, pieceLength), r.Between(32, 55), r.Between(0, 6)),
              [](MeshBuilder& mesh, Random& random, bool) { Yacht(mesh, random, true); });
  piece.Put(piece.track.PlaceBeside(-1, piece.from + 18, 6, .1f, pi),
            [](MeshBuilder& mesh, Random& random, bool far) { Kiosk(mesh, random, far); });
}

// Pines above a wall of rock, and the foot of the cliff in the surf.
void Cape(PieceBuilder& piece, const Country& country) {
  Random& r = piece.random;
  for (int i = 0; i < 7; i++)
    piece.Put(country.Place(1, piece.from + r.Between(0, pieceLength), 9 + r.Next() * r.Next() * 34, .3f,
                            r.Between(0, 6)),
              [](MeshBuilder& mesh, Random& random, bool far) {
                StonePine(mesh, random, random.Between(7, 10), far);
              });
  for (int i = 0; i < 3; i++) {
    Mat4 place = country.Afloat(piece.from + r.Between(0, pieceLength), r.Between(11, 26), r.Between(0, 6));
    // Drawn outside the callback because foam and boulder share it: the ring of foam is half as
    // wide again as the rock.
    float size = r.Between(2, 4.5f);
    piece.Put(place, [&](MeshBuilder& mesh, Random& random, bool) {
      mesh.Paint(0xf6fffb);
      mesh.Lathe({0, .1f, 0}, 7, {{size * 1.5f, 0}, {0, .12f}}, 0, .2f, &random);
      Boulder(mesh, random, size, 0xa88070, 0xf4d0a8);
    });
  }
}

// Both ranges of hills by night fade into this one tone, which ties them to the same horizon.
constexpr uint32_t nightHaze = 0x2f8aa0;

// Country is the common ground for what follows: the strips take heights and colours from it, and
// houses, trees and boats ask it for their places, so whatever stands on land fits the ground
// beneath. Sky, sea and hills need no track and come first.
TrackModels Make(const Look& look) {
  TrackModels t;
  t.name = look.name;
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 6.2f);
  t.sky = look.night ? PaintSky(MoonlitSky) : PaintSky([](float azimuth, float elevation) {
    Vec3 c = Mix(Rgb(0xc6eefa), Rgb(0x58b4f2), SmoothStep(0, .34f, elevation));
    return AddClouds(Mix(c, Rgb(0x1f78dc), SmoothStep(.25f, 1, elevation)), azimuth, elevation);
  });
  // Colours by distance in metres. The last two are equal, so the sea keeps one tone beyond 1100
  // m.
  t.sea = MakeSea(
      {{0, 0x2fd6cf}, {60, 0x22c9cf}, {160, 0x14a6cc}, {400, 0x0f86c4}, {1100, 0x1272b8}, {4200, 0x1272b8}});
  t.obstacles = Obstacles();
  t.portals = {0xf0287a, 0x24224a, .3f, 0xffd23a};

  Vec3 sun = Normalize({-.6f, .6f, -.4f});
  t.backdrop = MakeBackdrop(
      5, {{1500, 240, .12f, -30,
           [](float a) {
             // The base of -28 with its ripple of 9 stays below the sea, so only the two bumps
             // show as hills.
             return -28 + 112 * Bump(a, -.27f, .12f) + 66 * Bump(a, -.08f, .10f) + 9 * std::sin(a * 47);
           },
           [=](Vec3 normal, float rise) {
             Vec3 c = Mix(Rgb(0x6fa6c4), Rgb(0xc9d8c4), Clamp(.5f + .5f * dot(normal, sun), 0, 1));
             return look.night ? Mix(Rgb(0x1a3a78), Rgb(nightHaze), .5f - .4f * rise)
                               : Mix(c, Rgb(0xbfe6f4), .42f - .2f * rise);
           }},
          {700, 100, .03f, -30,
           [](float a) {
             // 1 between the two ramps and 0 outside, where the height falls to -25 and the range
             // sinks out of sight.
             float land = SmoothStep(.10f, .42f, a) * (1 - SmoothStep(2.6f, 2.9f, a));
             return -25 + (100 + 22 * std::sin(a * 9) + 14 * std::sin(a * 17 + 1)) * land;
           },
           [=](Vec3 normal, float rise) {
             if (look.night) return Mix(Rgb(0x14285c), Rgb(nightHaze), .4f - .4f * rise);
             Vec3 c = Mix(Rgb(0x5f9a8a), Rgb(0xd9cf94), Clamp(.45f + .6f * dot(normal, sun), 0, 1));
             return Mix(c, Rgb(0xbfe6f4), .46f);
           }}});

  const Track& track = t.track;
  const Country country(track, look);
  MeshBuilder landmarks;
  // A fixed seed, so the landmarks come out the same each time.
  Random random(5);
  for (float before : {186.f, country.cape.from + 60}) {  // seen from there, straight ahead over the water
    RoadSlice road = track.At(before);
    // 205 m straight ahead and 50 m to the left of where the driver then is, which in a bend may
    // be where the road itself comes back; the test below leaves such an island out.
    Vec3 island = road.centre + Level(road.forward) * 205.f - Level(road.right) * 50.f;
    if (track.IsOnOtherStretch(island, -1e6f, 40)) continue;
    Lighthouse(landmarks, random, {island.x, 0, island.z}, look);
    // The same x and z as the tower, at the lamp's height above the sea. By day nothing turns.
    if (look.night) t.turning.push_back({"Beam", {island.x, lampHeight, island.z}, Beam(), 24});
  }
  // 270 m into the marina's 360 and 13 m out, on the first terrace, sunk by 1 m.
  landmarks.place = country.Place(1, country.marina.from + 270, 13, 1);
  BellTower(landmarks, random, look.night);
  t.landmarks = landmarks.Build();

  auto shape = [&](int side, float out, float along) { return Vec2{out, country.Height(side, out, along)}; };
  auto color = [&](int side, float out, float along, Vec3 normal, float) {
    return country.Color(side, out, along, normal);
  };
  t.pieces = BuildPieces(track, 3, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    // The outlines have to enclose the steps in Height: 1.9 and 2.7 lie on either side of the
    // promenade's wall, as 2.9 and 7 on the land side do for the first terrace and 12.5 and 17.5
    // for the second.
    GroundStrip(piece.ground, track, from, 10, -1, {0, 1.9f, 2.7f, 7, 12, 18, 26}, shape, color);
    GroundStrip(piece.ground, track, from, 10, 1, {0, 2.3f, 2.9f, 7, 12.5f, 17.5f, 23, 34, 54, 90}, shape,
                color);
    Railing(piece);
    FlagsAndPalms(piece, look.night);
    if (look.night) Lanterns(piece);
    // The marina has its yachts in the same water and gets no lights.
    if (look.night && !country.marina.Holds(from)) DriftingLights(piece, country);
    // The cape is asked for before the marina and replaces hedge, houses and beach altogether.
    if (country.cape.Holds(from)) {
      Cape(piece, country);
    } else {
      FloweringHedge(piece);
      Terraces(piece, country);
      if (country.marina.Holds(from))
        Marina(piece, country);
      else
        Beach(piece, country);
    }
    // Pieces get 0, 1 or 2 sailboats in turn; the second has the orange sail.
    for (int i = 0; i < index % 3; i++) {
      Vec3 place =
          track.Beside(-1, from + piece.random.Between(0, pieceLength), piece.random.Between(60, 150));
      piece.Put(At({place.x, 0, place.z}),
                [&](MeshBuilder& mesh, Random&, bool) { Sailboat(mesh, i ? 0xff6a4a : 0xfffdf6); });
    }
    // Arches stand two pieces inside either end of the cape. The comparison is exact, so it relies
    // on the stretch beginning and ending on piece boundaries.
    if (from == country.cape.from + 80 || from == country.cape.to - 80)
      piece.Put(track.PlaceAcross(from, 0), [](MeshBuilder& mesh, Random& random, bool) {
        RockArch(mesh, random, {14, 16}, 0xb88468, 0xffdcae);
      });
    // Gantries at 334 m and at 1934 m along the road.
    if (index == 8 || index == 48)
      Gantry(piece, from + 14, {0x34425c, 0xfff6e6, 0xff4a36, look.night ? .8f : 0});
    BendSigns(piece, {0xfff8ea, 0xff4a36, look.night ? .6f : 0});
  });
  return t;
}

}  // namespace

TrackModels Coast() { return Make(noon); }
TrackModels CoastNight() { return Make(midnight); }

}  // namespace models
