// Snow pass. At dusk warm light on the peaks and blue shade on the road; in the morning all is white and
// blue.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

// What differs between evening and morning. `name` also picks the road plan that Make loads, so
// the two can run along different roads.
struct Look {
  const char* name;
  bool morning;
  uint32_t shaded[2], lit[2], forest, haze;  // of the mountains, from their foot up
  uint32_t rock[2];
  float shift;  // of what stands on the way, as a share of it
};
constexpr Look dusk{"Snow",   false,    {0x5a56a8, 0x7f86d6}, {0xff8f7a, 0xffd0a8},
                    0x4a3f80, 0xc08cbe, {0x6a5f8f, 0x8a7aa6}, 0};
constexpr Look morning{"SnowSun", true,     {0x5a94dc, 0x84b8f4}, {0xd8ecff, 0xffffff},
                       0x2f6a8a,  0xbfe4fa, {0x6a7c9c, 0x8c9cb8}, .30f};

constexpr uint32_t iron = 0x2a2c52, warm = 0xffc070;

// From afar just the glowing reflector is left. It sits on the side towards -z, which those who
// come along the road see.
void MarkerPost(MeshBuilder& mesh, bool far) {
  if (!far) {
    mesh.Paint(0xff5a2a);
    mesh.Box({0, 1.2f, 0}, {.07f, 1.4f, .07f}, 1);
    mesh.Paint(0x20264a);
    mesh.Box({0, 1.75f, 0}, {.075f, .28f, .075f}, 3);
  }
  mesh.Paint(0xffc95a, 1);
  mesh.Quad({-.075f, 2.1f, -.09f}, {.075f, 2.1f, -.09f}, {.075f, 2.45f, -.09f}, {-.075f, 2.45f, -.09f},
            {0, 2, 1});
}

void Lantern(MeshBuilder& mesh, bool far) {
  mesh.Paint(iron);
  if (!far) mesh.Lathe({0, 0, 0}, 4, {{.11f, 0}, {.07f, 5.2f}});
  mesh.Paint(warm, 1);
  mesh.Box({0, 5.4f, 0}, {.24f, .26f, .24f});
  mesh.Paint(0xffffff);
  mesh.Lathe({0, 5.7f, 0}, 4, {{.40f, 0}, {0, .3f}}, .78f);
}

/// The gable looks at those who come, the eaves at the road on its side `road` (-1 or 1).
void Chalet(MeshBuilder& mesh, Random& random, int road, bool far, bool morning) {
  static const uint32_t timbers[3] = {0x9a5232, 0xb8683a, 0x7a4236};
  // `x` and `z` are half the width and half the depth of the walls; the other heights count from
  // the ground up. The stone base below reaches from -2 to 1, so it still meets the ground on a
  // slope.
  constexpr float x = 4.3f, z = 4.4f, base = 1, eaves = 5.2f, ridge = 9, over = 1.1f, thick = .55f;
  uint32_t timber = random.Pick(timbers);
  mesh.Paint(0x8a80a8);
  mesh.Box({0, base / 2 - 1, 0}, {x + .12f, base / 2 + 1, z + .12f}, MeshBuilder::NoBottom);
  mesh.PaintUpwards(0x5f3436, timber, base, eaves);
  mesh.Box({0, (base + eaves) / 2, 0}, {x, (eaves - base) / 2, z}, MeshBuilder::NoEnds);
  mesh.Triangle({-x, eaves, -z}, {x, eaves, -z}, {0, ridge, -z}, {0, eaves, 0});
  if (!far) mesh.Triangle({-x, eaves, z}, {x, eaves, z}, {0, ridge, z}, {0, eaves, 0});

  // The roof's plane goes on past the wall: it falls 3.8 m over 4.3 m, so 1.1 m further out it is
  // at about 4.23. `thick` is the snow on top of it.
  float low = eaves - over * (ridge - eaves) / x, out = x + over, front = -z - over, back = z + over;
  for (float side : {-1.f, 1.f}) {
    mesh.Paint(0xffffff);
    mesh.Quad({side * out, low + thick, front}, {side * out, low + thick, back}, {0, ridge + thick, back},
              {0, ridge + thick, front}, {0, 0, 0});
    mesh.Paint(0xdfe6ff);
    mesh.Quad({side * out, low, front}, {side * out, low + thick, front}, {0, ridge + thick, front},
              {0, ridge, front}, {0, low, 0});
    // The snow and its front edge are enough from afar. The edge along the eaves and the wooden
    // underside are for those who drive by.
    if (far) continue;
    mesh.Quad({side * out, low, front}, {side * out, low + thick, front}, {side * out, low + thick, back},
              {side * out, low, back}, {0, low, 0});
    mesh.Paint(0x4a2c38);  // seen from below
    mesh.Quad({side * out, low, front}, {side * out, low, back}, {0, ridge, back}, {0, ridge, front},
              {0, 50, 0});
  }
  // Windows of the front, then of the side towards the road.
  for (int i = 0; i < 11; i++) {
    // Drawn before the skip, so that the near and the far chalet light the same windows from the
    // same random state. Far ones keep 0, 3, 6 and 9, two on the front and two on the side, and
    // make them wider.
    bool lit = random.Chance(.8f);
    if (far && i % 3) continue;
    if (morning)
      mesh.Paint(lit ? 0x3a78b0 : 0x5aa0d8);
    else
      mesh.Paint(lit ? 0xffb648 : 0x39405e, lit ? .92f : 0);
    // Odd windows are on the upper floor and even ones below; each pair shares a column. 0 to 5
    // fill three columns of the front, 6 to 9 two columns of the side, and 10 sits alone in the
    // gable. Window 3 is at 3.6 m in the middle.
    float y = i == 10 ? 6.3f : i % 2 ? 3.6f : 1.4f, along = i == 10 ? 0 : (i / 2 % 3 - 1) * 2.6f;
    auto corner = [&](float aside, float up) {
      float a = along + aside * (far ? .9f : .55f);
      return i < 6 || i == 10 ? Vec3{a, y + up, -z - .05f} : Vec3{road * (x + .05f), y + up, a};
    };
    mesh.Quad(corner(-1, 0), corner(1, 0), corner(1, 1.3f), corner(-1, 1.3f), {0, y, 0});
  }
  if (far) return;
  mesh.Paint(0xd88a4a);
  mesh.Box({0, 3.15f, -z - .65f}, {x - .2f, .1f, .65f}, MeshBuilder::NoTop);
  mesh.Box({0, 3.75f, -z - 1.25f}, {x - .2f, .12f, .05f}, MeshBuilder::NoBottom);
  mesh.Paint(0x8a80a8);
  // The chimney stands on the half of the roof away from the road. Its open bottom at 6.9 m stays
  // hidden, as the snow is still 7.2 m high at its outer edge.
  mesh.Box({-road * 2.2f, 8.4f, 1.5f}, {.45f, 1.5f, .45f}, MeshBuilder::NoEnds);
  mesh.Paint(0xffffff);
  mesh.Box({-road * 2.2f, 10.05f, 1.5f}, {.55f, .2f, .55f}, MeshBuilder::NoBottom);
}

/// Bulbs on a rope from side to side of the road.
void Garland(PieceBuilder& piece, float along) {
  static const uint32_t colors[3] = {0xffb84a, 0xffd890, 0xff7a3a};
  constexpr float half = Track::halfWidth + 1.4f, high = 7.4f;
  // The rope hangs in a parabola: `share` runs from -1 to 1, the ends are at 7.4 m and the middle
  // at 5.9 m.
  auto rope = [](float share) { return Vec3{share * half, high - 1.5f * (1 - share * share), 0}; };
  piece.Put(piece.track.PlaceAcross(along, 0), [&](MeshBuilder& mesh, Random&, bool far) {
    mesh.Paint(iron);
    for (float side : {-1.f, 1.f}) mesh.Beam({side * half, 0, 0}, {side * half, high, 0}, .09f, .09f);
    constexpr int bulbs = 12;
    // Bulbs grow with the distance, since the rope between them is left out there and they alone
    // have to show the line.
    float size = far ? .16f : .11f;
    for (int i = 0; i < bulbs; i++) {
      Vec3 a = rope(2.f * i / bulbs - 1), b = rope(2.f * (i + 1) / bulbs - 1), thick{0, .035f, 0};
      mesh.Paint(iron);
      if (!far) mesh.Quad(a, b, b + thick, a + thick, {0, 0, 9});
      // Bulbs hang at the start of each segment, and the first one would sit on the post. That
      // leaves 11.
      if (i == 0) continue;
      mesh.Paint(colors[i % 3], 1);
      // Lowered by half its own height, so that the bulb's upper tip touches the rope.
      a.y -= size * 1.4f;
      mesh.Quad(a - Vec3{size, 0, .02f}, a - Vec3{0, size * 1.4f, .02f}, a + Vec3{size, 0, -.02f},
                a + Vec3{0, size * 1.4f, -.02f}, {0, a.y, 9});
    }
  });
}

/// A roof against avalanches: a wall on the side of the slope, columns on the other one.
void Gallery(PieceBuilder& piece, int slope) {
  const Track& track = piece.track;
  piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
    for (float along = piece.from; along < piece.from + pieceLength; along += 10) {
      auto at = [&](int side, float out, float height, float ahead) {
        // `out` counts from the road's edge on the given side, and `ahead` from the start of this
        // 10 m section. With these the strips follow the road through its bends.
        return track.Beside(side, along + ahead, out, height);
      };
      auto strip = [&](int side, Vec2 a, int otherSide, Vec2 b, Vec3 inside) {
        mesh.Quad(at(side, a.x, a.y, 0), at(side, a.x, a.y, 10), at(otherSide, b.x, b.y, 10),
                  at(otherSide, b.x, b.y, 0), inside);
      };
      // Points far above and below the road. The ceiling takes the upper one and so looks down;
      // the snow takes the lower one and looks up.
      Vec3 above = at(slope, 0, 60, 5), below = at(slope, 0, -60, 5);
      mesh.Paint(0x7d76a6);
      strip(slope, {1.6f, -.5f}, slope, {1.6f, 6.6f}, at(slope, 30, 3, 5));
      mesh.Paint(0x5a5488);
      strip(slope, {1.6f, 6.6f}, -slope, {2.2f, 6}, above);
      mesh.Paint(0xf4f6ff);
      strip(slope, {1.6f, 7.9f}, -slope, {2.2f, 7.1f}, below);
      strip(-slope, {2.2f, 6.7f}, -slope, {2.2f, 7.1f}, at(slope, 0, 6, 5));
      mesh.Paint(0x9a92c0);
      strip(-slope, {2.2f, 6}, -slope, {2.2f, 6.7f}, at(slope, 0, 6, 5));
      mesh.Beam(at(-slope, 1.6f, -1, 0), at(-slope, 1.6f, 6.1f, 0), .3f, .45f);
      mesh.Paint(warm, 1);  // a row of lamps, and reflectors on the wall
      // Each lamp covers 2.5 m of its 10 m section, so there are gaps between them. It hangs at
      // 6.1 m, under a roof that slopes from 6.6 m at the wall to 6 m at the columns.
      Vec3 lamp = track.OnRoad(along + 5, 0);
      lamp.y += 6.1f;
      mesh.Beam(lamp, track.OnRoad(along + 7.5f, 0) + Vec3{0, 6.1f, 0}, .22f, .06f);
      if (far) continue;
      mesh.Paint(0x8a82b4);
      mesh.Beam(at(slope, 1.6f, 6.4f, 0), at(-slope, 2.2f, 5.85f, 0), .3f, .22f);
      mesh.Paint(0xff5a2a, .7f);
      // 5 cm in front of the wall, which stands at 1.6 m, or the two would flicker through each
      // other.
      strip(slope, {1.55f, 1.1f}, slope, {1.55f, 1.3f}, at(slope, 30, 1, 5));
    }
    for (float end : {0.f, pieceLength}) {  // the roof's front, and its back
      auto at = [&](int side, float out, float height) {
        return track.Beside(side, piece.from + end, out, height);
      };
      // A point in the middle of the roof, so the same two quads look outwards at both ends of the
      // piece.
      Vec3 middle = track.Beside(slope, piece.from + pieceLength / 2, 0, 6.5f);
      mesh.Paint(0x9a92c0);
      mesh.Quad(at(slope, 1.6f, 6.6f), at(slope, 1.6f, 7.3f), at(-slope, 2.2f, 6.7f), at(-slope, 2.2f, 6),
                middle);
      mesh.Paint(0xf4f6ff);
      mesh.Quad(at(slope, 1.6f, 7.3f), at(slope, 1.6f, 7.9f), at(-slope, 2.2f, 7.1f), at(-slope, 2.2f, 6.7f),
                middle);
    }
  });
}

/// Cabins that float over the road from one slope to the other.
void CableCar(PieceBuilder& piece) {
  // Both ends are places in the world, which is why Put gets the identity below. The rope climbs
  // from 13 to 27 m across the road. On level ground the cabin at .44 is centred at 13 + .44 * 14
  // - 3.4 = 15.8 m.
  Vec3 from = Point(piece.track.PlaceAcross(piece.from + 12, -48, 13), {});
  Vec3 to = Point(piece.track.PlaceAcross(piece.from + 24, 52, 27), {}), way = to - from;
  piece.Put(Mat4(1), [&](MeshBuilder& mesh, Random&, bool far) {
    mesh.Paint(iron);
    // The masts reach 40 m down from the rope's ends, because the land there may rise or fall.
    for (Vec3 end : {from, to}) mesh.Beam(end - Vec3{0, 40, 0}, end + Vec3{0, .6f, 0}, .5f, .5f);
    mesh.Beam(from, to, .09f, .09f);
    for (float share : {.2f, .44f, .7f, .92f}) {
      Vec3 cabin = from + way * share - Vec3{0, 3.4f, 0}, ahead = Level(way);
      if (!far) mesh.Paint(iron);
      if (!far) mesh.Beam(cabin, cabin + Vec3{0, 3.4f, 0}, .08f, .08f);
      mesh.Paint(0xe8402a);
      // `ahead` is level, so the cabins hang straight although the rope climbs. The body, the band
      // of windows and the snow on the roof are three beams: the band is a little smaller than the
      // body, the snow a little larger.
      mesh.Beam(cabin - ahead * 1.5f - Vec3{0, .75f, 0}, cabin + ahead * 1.5f - Vec3{0, .75f, 0}, 1.1f, .55f);
      mesh.Paint(0xffb060, .6f);
      mesh.Beam(cabin - ahead * 1.42f + Vec3{0, .35f, 0}, cabin + ahead * 1.42f + Vec3{0, .35f, 0}, 1.05f,
                .55f);
      mesh.Paint(0xffffff);
      mesh.Beam(cabin - ahead * 1.55f + Vec3{0, 1.05f, 0}, cabin + ahead * 1.55f + Vec3{0, 1.05f, 0}, 1.15f,
                .17f);
    }
  });
}

/// Filled with air, over the finish of a ski run.
void AirArch(MeshBuilder& mesh, bool far) {
  static const uint32_t colors[3] = {0xff3a4a, 0xffffff, 0x2a6af0};
  constexpr float half = Track::halfWidth + 2.6f, high = 8.6f;
  const int count = far ? 6 : 11;
  auto point = [&](int i) {
    // The power of .6 pushes the half circle outwards into a squarer arch: at 45 degrees x is .81
    // of the half width instead of .71. std::pow gives no number for a negative base with such an
    // exponent, so x loses its sign first and gets it back from copysign.
    float a = pi * i / count, x = std::cos(a), y = std::sin(a);
    return Vec3{half * std::copysign(std::pow(std::abs(x), .6f), x), high * std::pow(y, .6f), 0};
  };
  for (int i = 0; i < count; i++) {
    mesh.Paint(colors[i % 3], .2f);
    mesh.Beam(point(i), point(i + 1), .75f, .75f);
  }
}

void SlalomFlag(MeshBuilder& mesh, bool far, bool red) {
  mesh.Paint(red ? 0xff3a4a : 0x2a6af0, .25f);
  for (float x : {-.9f, .9f})
    if (!far) mesh.Box({x, 1, 0}, {.05f, 1.1f, .05f}, MeshBuilder::NoEnds);
  mesh.Quad({-.9f, .9f, 0}, {.9f, .9f, 0}, {.9f, 2, 0}, {-.9f, 2, 0}, {0, 1, 1});
}

// The foot is sunk by 1 m, so a crystal of height 8 stands 7 m out of the ground.
void IceCrystal(MeshBuilder& mesh, Random& random, bool far) {
  float height = random.Between(4, 12), width = height * random.Between(.13f, .2f);
  mesh.PaintUpwards(0x2a7ae0, 0xe0fbff, 0, height * .9f);
  mesh.Lathe({0, -1, 0}, far ? 4 : 5,
             {{width * .9f, 0}, {width, height * .35f}, {width * .8f, height * .75f}, {0, height}},
             random.Next() * 6, .2f, &random);
}

// It took a pair of skis along, which show that it rolls.
Obstacle Snowball() {
  constexpr float radius = rollerRadius;
  Obstacle ball{Obstacle::Kind::Mover, {}};
  return ball.Add("Roller", {0, radius, 0}, [](MeshBuilder& mesh) {
    constexpr int sides = 9, rings = 5;
    // A fixed seed: the ball has the same dents each time it is made.
    Random random(4);
    Vec3 points[rings + 1][sides];
    for (int ring = 0; ring <= rings; ring++)
      for (int k = 0; k < sides; k++) {
        // Odd rings are turned by half a side, so the corners of one lie between those of the
        // next.
        float a = 2 * pi * (k + ring % 2 * .5f) / sides, b = pi * ring / rings;
        // The first and the last ring are the poles, where the nine corners fall together. They
        // need one common distance; random ones would pull the pole apart into a spike.
        float away = radius * (ring % rings ? random.Between(.9f, 1.02f) : .95f);
        points[ring][k] = Vec3{std::cos(a) * std::sin(b), std::sin(a) * std::sin(b), -std::cos(b)} * away;
      }
    for (int ring = 0; ring < rings; ring++)
      for (int k = 0; k < sides; k++) {
        int next = (k + 1) % sides;
        mesh.Paint((k + ring) % 3 ? 0xffffff : 0xffc890, .4f);  // or it would be lost on the snow
        mesh.Quad(points[ring][k], points[ring][next], points[ring + 1][next], points[ring + 1][k], {});
      }
    mesh.Paint(0xff4a1a, .9f);
    for (float side : {-1.f, 1.f})
      mesh.Beam({-1.9f, side * .9f, side * .3f}, {1.9f, side * -.2f, side * .3f}, .2f, .05f);
    mesh.Paint(0x20264a);
    mesh.Box({.2f, 1.2f, .1f}, {.35f, .2f, .35f}, MeshBuilder::NoBottom, .7f);
  });
}

std::vector<Obstacle> Obstacles() {
  constexpr WarningColors warning{0xffa01a, 0x20264a, .6f, 0xff3a2a};
  return {MakeBarrier(warning),
          MakeRoadblock(warning),
          MakeRamp({0x3af0ff, 0x3a2a8a, .6f}),
          Snowball(),
          MakeTruck(warning, 0xff6a1a,
                    [](MeshBuilder& mesh) {  // grit, and snow that nobody swept off
                      mesh.Paint(0xff6a1a, .35f);
                      mesh.Box({0, 1.7f, -1.3f}, {1.22f, .65f, 2.95f}, MeshBuilder::NoTop);
                      mesh.Paint(0xffd23a, .4f);
                      mesh.Quad({-1.1f, 1.5f, -4.28f}, {1.1f, 1.5f, -4.28f}, {1.1f, 1.9f, -4.28f},
                                {-1.1f, 1.9f, -4.28f}, {0, 1.7f, 0});
                      mesh.Paint(0xffffff);
                      // The snow starts at 2.3 m, a little below the top of the load at 2.35 m.
                      // That closes the load, whose own top is left out.
                      mesh.Box({0, 2.6f, -1.3f}, {1.2f, .3f, 2.9f}, MeshBuilder::NoBottom, .6f);
                      mesh.Box({0, 3, 2.6f}, {1.15f, .14f, .75f}, MeshBuilder::NoBottom, .9f);
                    }),
          MakeStack({1.1f, 1, 1.1f}, [](MeshBuilder& mesh, int index) {  // ice for the bar
            mesh.Paint(index % 3 ? 0x4ad4ff : 0xa0f0ff, .28f);
            mesh.Box({}, {.53f, .49f, .53f}, MeshBuilder::Closed, .94f);
            mesh.Paint(index % 2 ? 0xff4a8a : 0xffa01a, .6f);
            for (float side : {-1.f, 1.f})
              mesh.Quad({side * .18f, -.49f, -.55f}, {side * .3f, -.49f, -.55f}, {side * .3f, .49f, -.52f},
                        {side * .18f, .49f, -.52f}, {0, 0, 0});
          })};
}

// From the gold of the early hour to a blue that is almost black.
Vec3 ClearSky(float azimuth, float elevation) {
  // Each line lays a colour over the ones before it, from the horizon up. The ranges overlap, so
  // no edge shows between two of them.
  Vec3 c = Mix(Rgb(0xfff0d0), Rgb(0xc4ecfa), SmoothStep(0, .13f, elevation));
  c = Mix(Rgb(0xd0e8fa), c, SmoothStep(-.02f, .03f, elevation));  // mist in the valley below the bridge
  c = Mix(c, Rgb(0x5ab4f6), SmoothStep(.10f, .36f, elevation));
  c = Mix(c, Rgb(0x1666d0), SmoothStep(.32f, .95f, elevation));
  // The sine is the same at -pi and pi, so the clouds meet without a seam where the azimuth wraps.
  float turn = std::sin(azimuth);  // level behind the camera, where the sky is mirrored
  float comb = Clouds(turn * 2.4f + elevation * 1.5f, elevation * 12 + turn * 2, 5);
  return Mix(c, {1, 1, 1}, SmoothStep(.56f, .8f, comb) * SmoothStep(.12f, .3f, elevation) * .6f);
}

/// Where the road jumps over itself, on a long bridge.
struct Crossing {
  static constexpr float reach = 3 * pieceLength;
  // These stay far off the track if no crossing is found. Holds is then false and Valley 0 along
  // the road.
  float over = -1e6f, under = -1e6f;  // metres along the road

  explicit Crossing(const Track& track) {
    // Also the limit: two points count as a crossing if they are less than 6 m apart on the map
    // and the upper one, on a bridge, is more than 4 m higher. The height keeps a point from
    // matching its own stretch.
    float nearest = 6;
    for (float a = 0; a < track.Length(); a += 5) {
      if (!track.IsBridge(a)) continue;
      for (float b = 0; b < track.Length(); b += 5) {
        Vec3 way = track.At(a).centre - track.At(b).centre;
        float away = glm::length(Vec2(way.x, way.z));
        if (way.y > 4 && away < nearest) nearest = away, over = a, under = b;
      }
    }
    // Rounded to where a piece begins, because Holds is asked with the start of a piece. The
    // bridge then takes six whole pieces, three on each side of this point.
    over = std::round(over / pieceLength) * pieceLength;
  }
  bool Holds(float along) const { return along >= over - reach && along < over + reach; }
  /// From 0 to 1: how much the land is a valley below the bridge.
  float Valley(float along) const { return 1 - SmoothStep(50, 130, std::abs(along - under)); }
};

TrackModels Make(const Look& look) {
  TrackModels t;
  t.name = look.name;
  t.plan = RoadPlan::Load(t.name);
  t.track = Track(t.plan, 60);
  t.sky = look.morning ? PaintSky(ClearSky) : PaintSky([](float azimuth, float elevation) {
    Vec3 c = Mix(Rgb(0xffb48a), Rgb(0xe98ab0), SmoothStep(0, .16f, elevation));
    c = Mix(c, Rgb(0x8a74cc), SmoothStep(.12f, .36f, elevation));
    c = Mix(c, Rgb(0x3a4aa6), SmoothStep(.30f, .95f, elevation));
    Vec3 direction = Normalize({std::sin(azimuth), elevation, std::cos(azimuth)});
    float glow = std::max(0.f, dot(direction, Normalize({-.72f, .16f, .62f})));
    c = Mix(c, Rgb(0xffe0a0), std::pow(glow, 14.f) * .75f);
    float x = azimuth * 3.2f + elevation * 2.75f, y = elevation * 11, bank = Clouds(x, y, 5);
    float cloud = SmoothStep(.50f, .72f, bank) * SmoothStep(.06f, .16f, elevation) *
                  (1 - SmoothStep(.45f, .8f, elevation));
    // Compares the cloud with what lies just below it. Where it is thinner below, the low sun
    // reaches it: equal density gives .55, .15 less below gives full light, and .2 more gives
    // shade.
    float lit = Clamp((bank - Clouds(x, y - .35f, 5)) * 3 + .55f, 0, 1);
    c = Mix(c, Mix(Rgb(0x8a6fb8), Rgb(0xffa08a), lit), cloud * .8f);
    // One value for each small cell of the sky. Those above .998 become stars, brighter the higher
    // the value, and they fade in between .45 and .8, where the clouds fade out.
    float star = Hash(int(azimuth * 520), int(elevation * 420));
    if (star > .998f) c = c + Vec3{.6f, .6f, .7f} * ((star - .998f) * 450 * SmoothStep(.45f, .8f, elevation));
    return c;
  });

  Vec3 sunset = Normalize({-.78f, .42f, -.12f});  // a little beside the sun, for clearer edges
  // Returns a function for MakeBackdrop. It copies what it needs, as it is called after this one
  // has returned.
  auto peaks = [=](float haze, float forest) {
    return [=](Vec3 normal, float rise) {
      Vec3 shaded = Mix(Rgb(look.shaded[0]), Rgb(look.shaded[1]), rise);
      Vec3 lit = Mix(Rgb(look.lit[0]), Rgb(look.lit[1]), rise);
      float sunlight = dot(normal, sunset);
      // Three tones: shade, a cooler or pinker middle at .4, and full light from .8 on. That keeps
      // the facets apart.
      Vec3 c = Mix(shaded, Mix(lit, Rgb(look.morning ? 0xb0d4f8 : 0xf07a9a), .45f),
                   SmoothStep(-.05f, .4f, sunlight));
      c = Mix(c, lit, SmoothStep(.4f, .8f, sunlight));
      // Forest tints the steep facets in the lower part of a range; flatter ones keep their snow.
      if (rise < forest && normal.y < .5f) c = Mix(c, Rgb(look.forest), .45f);
      // Haze thins out with the height: .26 at the foot is .17 at the top.
      return Mix(c, Rgb(look.haze), haze * (1 - .35f * rise));
    };
  };
  // A few clear summits all round, and the one that the road begins towards.
  auto summits = [](int count, int seed, float low, float high) {
    return [=](float azimuth) {
      float top = low;
      for (int i = 0; i < count; i++) {
        // The numbers 50 and 90 keep the three rows of hashes for place, width and height apart,
        // which works for up to 40 summits.
        float centre = 2 * pi * (i + .5f * Hash(i, seed)) / count - pi,
              width = Mix(.16f, .34f, Hash(i + 50, seed));
        // The difference wraps at half a turn, so a summit close to -pi also shows its flank on
        // the other side, near pi.
        float away = std::abs(std::remainder(azimuth - centre, 2 * pi)) / width;
        top = std::max(top, Mix(Mix(low, high, .4f + .6f * Hash(i + 90, seed)), low, std::min(away, 1.f)));
      }
      return top * (1 + .3f * (Noise(azimuth * 9 + 60, seed) - .5f));
    };
  };
  auto far = summits(13, 3, 150, 470), near = summits(17, 8, 60, 150);
  // Two ranges, the far one with the main summit a little right of straight ahead. There the near
  // one is lowered, so that it doesn't hide it.
  t.backdrop = MakeBackdrop(
      9, {{1300, 128, .08f, -60, [=](float a) { return std::max(far(a), 170 + 330 * Bump(a, .03f, .13f)); },
           peaks(.26f, .40f)},
          {760, 112, .08f, -60, [=](float a) { return near(a) * (1 - .4f * Bump(a, .02f, .18f)); },
           peaks(.14f, .55f)}});
  t.obstacles = Obstacles();
  t.portals = {0xff7a1a, 0x20264a, .7f, 0xffd06a};

  const Track& track = t.track;
  const Crossing crossing(track);
  auto at = [&](float share, int pieces) {
    // Wraps at the end of the track: .86 with a shift of .30 becomes .16.
    return Stretch(track, std::fmod(share + look.shift, 1.f), pieces);
  };
  // Places as shares of the track, and lengths in pieces. Keep villages and galleries apart: a
  // village puts up its chalets without asking whether there is a gallery. On the crossing's
  // bridge none of these is built.
  const Stretch villages[] = {at(.05f, 4), at(.66f, 4)}, galleries[] = {at(.4f, 4)};
  const Stretch cableCars[] = {at(.27f, 1), at(.86f, 1)}, skiRuns[] = {at(.19f, 4), at(.74f, 3)},
                ice[] = {at(.32f, 4), at(.93f, 2)}, woods[] = {at(.5f, 6), at(.79f, 4)};
  auto isIn = [](const auto& stretches, float along) {
    return std::ranges::any_of(stretches, [&](const Stretch& s) { return s.Holds(along); });
  };

  // The side that the sun shines on climbs, the other one falls; here and there both do the same.
  const Vec3 sun{-.72f, .30f, .30f};
  auto height = [&](int side, float out, float along) {
    float rough = Clouds(along * .05f, out * .08f + side * 9, 3) - .5f;
    if (out < .4f) return -.08f;                // under the road's edge, or the sky shines through the gap
    if (out < 3.5f) return .75f + rough * .5f;  // low, or it hides the road in bends
    // Noise decides for each side how much it climbs, changing over some 200 m. The line after it
    // lifts slopes that face the sun to at least .8.
    float climb = SmoothStep(.38f, .58f, Noise(along / 210 + 40, side * 5 + 7.5f));
    climb = std::max(climb, .8f * SmoothStep(-.2f, .4f, SunOnSlope(track, side, along, sun)));
    // At 58 m a climbing side is 24.2 m up, and a falling one is 11 + 4.5 = 15.5 m down, because
    // it gets steeper after 40 m.
    float up = (out - 3) * .44f, down = -(out - 3) * .20f - std::max(0.f, out - 40) * .25f;
    float land = .8f + Mix(down, up, climb) + rough * 7 * SmoothStep(3, 16, out);
    // Within 50 m of the lower road the land is nearly flat, and from 130 m on it is as computed
    // above. Without this a slope could grow into the bridge.
    return Mix(land, .8f + rough, crossing.Valley(along));
  };
  // Asked once for the whole gallery, or the wall could change sides in a bend. It is the sunny
  // side, the one that height() lets climb.
  const int gallerySlope = SunOnSlope(track, 1, galleries[0].from + pieceLength, sun) > 0 ? 1 : -1;
  auto shape = [&](int side, float out, float along) {
    Vec2 p{out, height(side, out, along)};
    // Asking again 10 m back includes the row of points at the gallery's very end, where the last
    // strip of ground closes.
    if (side == gallerySlope && out > .4f && (isIn(galleries, along) || isIn(galleries, along - 10))) {
      // The slope begins behind the wall.
      if (out < 1.5f) return Vec2{1.5f, .1f};
      // At least 7.4 m up, higher than the top of the wall at 6.6 m, so the slope runs on over the
      // roof.
      p = {std::max(p.x, 1.75f), std::max(p.y, 7.4f + out * .1f)};
    }
    return p;
  };
  // What stands beside the road asks the same function as the ground, so it follows the raised
  // slope at the gallery too.
  auto heightAt = [&](int side, float out, float along) { return shape(side, out, along).y; };
  auto color = [&](int, float out, float along, Vec3 normal, float) {
    float grain = Hash(int(along * 3), int(out * 5));
    // Faces steeper than about 52 degrees are bare rock, except close to the road.
    if (normal.y < .62f && out > 5) return Mix(Rgb(look.rock[0]), Rgb(look.rock[1]), grain);
    return Mix(Rgb(0xe6ecff), Rgb(0xffffff), grain);
  };
  t.pieces = BuildPieces(track, 5, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    // The bridge replaces the ground and what stands on it, so this returns before the rest. The
    // piers go down to 1 m below the lower road.
    if (crossing.Holds(from)) {
      Bridge(piece, track.At(crossing.under).centre.y - 1, {0xd8e4f8, 0xff5a2a, 0x8c9cb8});
      return BendSigns(piece, {0x20264a, 0xffc83a, .86f});
    }
    bool inVillage = isIn(villages, from), inGallery = isIn(galleries, from), onSkis = isIn(skiRuns, from);
    Random& r = piece.random;
    for (int side : {-1, 1}) {
      // Points lie closer near the road, where height() has its steps at .4 and 3.5 m. The columns
      // at 0, .8, 2.4 and 5 m fall on both sides of these.
      GroundStrip(piece.ground, track, from, 10, side, {0, .8f, 2.4f, 5, 9, 15, 23, 36, 58, 95}, shape,
                  color);
      if (!inGallery)
        for (int i = 0; i < 4; i++)  // the beat of the pass
          piece.Put(track.PlaceBeside(side, from + i * 10, .75f, .3f),
                    [](MeshBuilder& mesh, Random&, bool far) { MarkerPost(mesh, far); });
      float forest = SmoothStep(.3f, .55f, Noise(from / 170 + 9, side * 3 + 20.5f));
      // From 3 trees a side in the open to 10 in dense forest, and 2 beside ski runs, to keep the
      // slope clear.
      for (int i = 0; i < (onSkis ? 2 : 3 + int(7 * forest)); i++) {
        // The product of two draws crowds the trees near the road. In a village they begin at 20
        // m, behind the chalets.
        float out = (inVillage ? 20 : 7) + r.Next() * r.Next() * 48, along = from + r.Between(0, pieceLength),
              size = r.Between(6, 12);
        piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along) - .3f, r.Between(0, 6)),
                  [&](MeshBuilder& mesh, Random& random, bool far) {
                    // `out > 12` becomes 0 or 1: a near tree has full detail up to 12 m from the
                    // road, less up to 30 m, and the least beyond or from afar.
                    Spruce(mesh, random, size, far || out > 30 ? 2 : out > 12, true);
                  });
      }
      // True on the inner side of a bend tighter than 208 m. With a radius of 150 m to the right,
      // the right side gets no tall trees and the left one keeps them.
      bool opens =
          BendAt(track, from + pieceLength / 2) * side > 1 / 208.f;  // or nobody sees through the bend
      if (isIn(woods, from) && !opens)
        for (int i = 0; i < 5; i++) {  // tall ones that stand over the road
          float along = from + i * 8 + r.Between(0, 4), out = r.Between(3.8f, 6.5f), size = r.Between(13, 18);
          piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along) - .3f, r.Between(0, 6)),
                    [&](MeshBuilder& mesh, Random& random, bool far) {
                      Spruce(mesh, random, size, far ? 2 : 1, true);
                    });
        }
      bool sunny = SunOnSlope(track, side, from, sun) > 0;
      if (onSkis && sunny)
        for (int i = 0; i < 6; i++) {
          // The flags alternate between two rows, 9 to 14 m and 22 to 27 m from the road, and the
          // outer ones are red.
          float along = from + i * 6.6f, out = 9 + 13 * (i % 2) + r.Between(0, 5);
          piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along)),
                    [&](MeshBuilder& mesh, Random&, bool far) { SlalomFlag(mesh, far, i % 2); });
        }
      if (isIn(ice, from) && sunny)
        for (int i = 0; i < 9; i++) {
          float along = from + i * 4.4f, out = r.Between(5, 8);
          piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along)),
                    [](MeshBuilder& mesh, Random& random, bool far) { IceCrystal(mesh, random, far); });
        }
      for (int i = 0; i < 2; i++) {
        float out = r.Between(5, 20), along = from + r.Between(0, pieceLength);
        piece.PutNear(track.PlaceBeside(side, along, out, heightAt(side, out, along), r.Between(0, 6)),
                      [](MeshBuilder& mesh, Random& random, bool) {
                        Boulder(mesh, random, random.Between(1, 2.2f), 0x5f5688, 0xf2f4ff);
                      });
      }
      // Two chalets on each side in a village. Elsewhere a single one in every fifth piece, on
      // alternating sides: the left for index 2, the right for index 7.
      if (inVillage || (!inGallery && index % 5 == 2 && side == (index % 2 ? 1 : -1)))
        for (float along : {10.f, 30.f}) {
          if (!inVillage && along > 20) continue;
          // The sides are shifted against each other by 6 m, so that chalets don't stand exactly
          // opposite.
          float place = from + along + side * 3, out = r.Between(9.5f, 12);
          piece.Put(track.PlaceBeside(side, place, out, heightAt(side, out, place) - .4f,
                                      -side * r.Between(.05f, .3f)),
                    [&](MeshBuilder& mesh, Random& random, bool far) {
                      // A chalet on the right has the road on its left, hence -side.
                      Chalet(mesh, random, -side, far, look.morning);
                    });
        }
    }
    // Garlands light the villages, and lanterns on alternating sides the open road. A gallery has
    // its own lamps and gets neither.
    if (inVillage)
      for (float along : {0.f, 20.f}) Garland(piece, from + along);
    else if (!inGallery)
      piece.Put(track.PlaceBeside(index % 2 ? 1 : -1, from + 12, 1.6f, .8f),
                [](MeshBuilder& mesh, Random&, bool far) { Lantern(mesh, far); });
    if (inGallery) Gallery(piece, gallerySlope);
    if (isIn(cableCars, from)) CableCar(piece);
    // One arch for each run, in its first piece. The exact comparison works as long as a Stretch
    // begins at the very number that a piece has as its `from`.
    for (const Stretch& run : skiRuns)
      if (from == run.from)
        piece.Put(track.PlaceAcross(from + 20, 0),
                  [](MeshBuilder& mesh, Random&, bool far) { AirArch(mesh, far); });
    BendSigns(piece, {0x20264a, 0xffc83a, .86f});
    // The first piece after a village. If that piece belongs to the crossing's bridge, it has
    // already returned and there is no gantry.
    if (from == villages[0].to || from == villages[1].to)
      Gantry(piece, from + 10, {iron, 0x20264a, 0xffb040, 1});
  });
  return t;
}

}  // namespace

TrackModels Snow() { return Make(dusk); }
TrackModels SnowSun() { return Make(morning); }

}  // namespace models
