/*
 * Shapes display scenery and three booster models in code and hands each mesh to Content under a
 * name. SaveStages is the way in and runs the builders one after another; they share only two
 * colours and Room's wall depth. Paint and occlusion stay set in a MeshBuilder until changed, so
 * they have to come before the faces they are meant for. Where parts lie in layers, the smaller z
 * is in front, because the eye stands at z < 0.
 */
#include "tools/models/Stages.h"

#include "tools/models/MeshBuilder.h"
#include "tools/models/Portal.h"

namespace models {

namespace {

const Vec3 white(1), ink = Rgb(0x1e1440);

/// A floor that bends up into a wall, as photographers have it, for an eye at z < 0. Metres.
class Room {
 public:
  static constexpr float wall = 5, bend = 2.2f;

  explicit Room(uint32_t color) : color_(Rgb(color)) {}

  // Sweeps one outline, seen from the side, along x. Colour is worked out only at the corners of
  // the quads, so the spacing of rows and columns decides how smooth the light looks. mesh_ is not
  // emptied here, so call this once for each Room.
  engine::Ref<engine::Mesh> Build() {
    std::vector<Vec2> profile;  // z, y
    for (float z : {-14.f, -6.f, -5.f, -4.f, -3.f, -1.5f, 0.f, 1.5f}) profile.push_back({z, 0});
    constexpr int steps = 8;
    for (int i = 0; i <= steps; ++i) {
      const float angle = pi / 2 * float(i) / steps;
      // A quarter circle that leaves the floor level and meets the wall upright: step 0 gives
      // (2.8, 0), step 4 about (4.36, .64) and step 8 (5, 2.2).
      profile.push_back({wall - bend + bend * std::sin(angle), bend - bend * std::cos(angle)});
    }
    for (float y : {4.f, 6.f, 9.f, 14.f}) profile.push_back({wall, y});
    constexpr float columns[] = {-12, -5, -2.5, 0, 2.5, 5, 12};
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
      for (size_t k = 0; k + 1 < std::size(columns); ++k) {
        Add({{columns[k], profile[i].y, profile[i].x},
             {columns[k + 1], profile[i].y, profile[i].x},
             {columns[k + 1], profile[i + 1].y, profile[i + 1].x},
             {columns[k], profile[i + 1].y, profile[i + 1].x}});
      }
    }
    return mesh_.Build();
  }

 private:
  /// The floor ends in the plain colour, as the rooms of the interface have it: so a picture may end
  /// anywhere.
  Vec3 ColorAt(Vec3 place) const {
    // Up to z = -2.4 the colour stays plain; at z = 0 about an eighth of white is mixed in. The
    // first point of the bend already fails this test, so the last strip of floor blends from this
    // formula into the wall's.
    if (place.z < wall - bend) return Mix(color_, white, .3f * SmoothStep(-2.4f, 3, place.z));
    const float glow = Bump(place.x, 0, 6) * Bump(place.y, 1.4f, 3);  // behind what stands there
    return Mix(Mix(color_, ink, .1f), Mix(color_, white, .34f), glow);
  }
  void Add(const Vec3 (&corners)[4]) {
    Vec3 colors[4];
    for (int i = 0; i < 4; ++i) colors[i] = ColorAt(corners[i]);
    mesh_.ShadedQuad(corners, colors, {0, -100, 100});
  }

  const Vec3 color_;
  MeshBuilder mesh_;
};

/// As in the rooms of the interface: three bands of light that climb to the right.
engine::Ref<engine::Mesh> Bands() {
  constexpr float thickness = .62f, near = Room::wall - .03f;
  constexpr Vec2 path[] = {{-12, 2.9f}, {-1.6f, 2.9f}, {1.2f, 4.5f}, {12, 4.5f}};
  MeshBuilder mesh;
  mesh.Paint(white);
  for (int band = 0; band < 3; ++band) {
    mesh.occlusion = std::array{.2f, .13f, .07f}[size_t(band)];
    // Each band begins where the one above it ends: on the left the second has its top at 2.9 -
    // .62 = 2.28. Thickness is measured straight down, so on the slope a band is only about .54
    // across.
    const float drop = thickness * float(band);
    for (size_t i = 0; i + 1 < std::size(path); ++i) {
      const Vec2 a = path[i] - Vec2(0, drop), b = path[i + 1] - Vec2(0, drop), down(0, thickness);
      mesh.Quad({a - down, near}, {b - down, near}, {b, near}, {a, near}, {0, 0, 100});
    }
  }
  return mesh.Build();
}

/// Light that shines from behind a prize, in the plane of x and y. It fades above the floor, which would cut
/// it off.
engine::Ref<engine::Mesh> Rays() {
  constexpr int count = 12;
  // The many rings serve the fade below, which works on vertices and needs some of them near the
  // floor. The first radius is 0, so the innermost quads close to a point.
  constexpr float rings[] = {0, .5f, 1, 1.5f, 2, 3, 5, 14};
  MeshBuilder builder;
  builder.Paint(white);
  builder.occlusion = .13f;
  for (int i = 0; i < count; ++i) {
    // A ray fills half of its 30 degree share, and the -.25 centres it: ray 0 runs from -7.5 to
    // 7.5 degrees, and ray 3 points straight up.
    auto at = [&](float turn, float radius) {
      const float angle = 2 * pi * (float(i) + turn - .25f) / count;
      return Vec3{std::cos(angle), std::sin(angle), 0} * radius;
    };
    for (size_t k = 0; k + 1 < std::size(rings); ++k)
      builder.Quad(at(0, rings[k]), at(0, rings[k + 1]), at(.5f, rings[k + 1]), at(.5f, rings[k]), {0, 0, 1});
  }
  const auto mesh = builder.Build();
  std::vector<engine::Vertex> vertices = mesh->Vertices();
  // Gone at y = -1 and untouched from y = 0 upwards; at -.5 a value of 33 becomes 16, as the cast
  // drops the fraction. This has to follow Build, which makes the vertices.
  for (engine::Vertex& vertex : vertices)
    vertex.color[3] = uint8_t(float(vertex.color[3]) * SmoothStep(-1, 0, vertex.position.y));
  mesh->SetVertices(std::move(vertices));
  return mesh;
}

engine::Ref<engine::Mesh> NitroBottle() {
  // Profiles list radius and height, and each starts at the point where the last one ended. They
  // are cut only where the paint changes, so a shared point has to be moved in both.
  MeshBuilder mesh;
  mesh.Paint(0x2f86f0, .3f, .5f);
  mesh.Lathe({}, 12, {{.24f, -.6f}, {.3f, -.54f}, {.3f, -.1f}});
  mesh.Paint(0xff4b3e, .4f, .5f);
  mesh.Lathe({}, 12, {{.3f, -.1f}, {.3f, .14f}});
  mesh.Paint(0x2f86f0, .3f, .5f);
  mesh.Lathe({}, 12, {{.3f, .14f}, {.3f, .3f}, {.22f, .44f}, {.09f, .5f}});
  mesh.Paint(0xd5dbea, .4f, .6f);
  mesh.Lathe({}, 12, {{.09f, .5f}, {.09f, .6f}, {.15f, .6f}, {.15f, .68f}, {0, .68f}});
  return mesh.Build(30);
}

/// A crest, for an eye at z < 0.
engine::Ref<engine::Mesh> Crest() {
  constexpr Vec2 half[] = {{0, .6f}, {.22f, .54f}, {.5f, .5f}, {.5f, .05f}, {.36f, -.34f}, {0, -.62f}};
  MeshBuilder mesh;
  auto layer = [&](float size, float front, float back, uint32_t left, uint32_t right) {
    for (float side : {-1.f, 1.f}) {
      for (size_t i = 0; i + 1 < std::size(half); ++i) {
        const Vec2 a = half[i] * Vec2(side, 1) * size, b = half[i + 1] * Vec2(side, 1) * size;
        mesh.Paint(side < 0 ? left : right, .35f, .4f);
        mesh.Triangle({0, 0, front - .05f}, {a, front}, {b, front}, {0, 0, 1});
        mesh.Quad({a, front}, {b, front}, {b, back}, {a, back}, {0, 0, (front + back) / 2});
      }
    }
  };
  layer(1, -.06f, .1f, 0xfff3dc, 0xf0dfc2);
  // The back at -.05 reaches behind the cream layer's front edge at -.06, so no slit shows between
  // them, and the front at -.12 clears that layer's raised middle at -.11.
  layer(.8f, -.12f, -.05f, 0x00a595, 0x00877f);
  return mesh.Build();
}

/// A horseshoe that pulls upwards.
engine::Ref<engine::Mesh> Magnet() {
  constexpr float inner = .22f, outer = .5f, depth = .14f;
  MeshBuilder mesh;
  // The corners must go round the outline in order, since each neighbouring pair becomes a side
  // wall. Their average, middle, lies inside the block.
  auto block = [&](Vec2 a, Vec2 b, Vec2 c, Vec2 d) {  // a and b outside
    const Vec3 middle((a + b + c + d) / 4.f, 0);
    for (float z : {-depth, depth}) mesh.Quad({a, z}, {b, z}, {c, z}, {d, z}, middle);
    for (auto [from, to] : {std::pair(a, b), std::pair(b, c), std::pair(c, d), std::pair(d, a)})
      mesh.Quad({from, -depth}, {to, -depth}, {to, depth}, {from, depth}, middle);
  };
  constexpr int steps = 10;
  mesh.Paint(0xff4b3e, .3f, .4f);
  for (int i = 0; i < steps; ++i) {
    auto at = [](int step, float radius) {
      // The lower half of a circle: the outer edge runs from (-.5, 0) through (0, -.5) to (.5, 0),
      // and the legs carry on from y = 0.
      const float angle = pi + pi * float(step) / steps;
      return Vec2(std::cos(angle), std::sin(angle)) * radius;
    };
    block(at(i, outer), at(i + 1, outer), at(i + 1, inner), at(i, inner));
  }
  for (float side : {-1.f, 1.f}) {
    auto leg = [&](float low, float high) {
      block({side * outer, low}, {side * outer, high}, {side * inner, high}, {side * inner, low});
    };
    mesh.Paint(0xff4b3e, .3f, .4f);
    leg(0, .3f);
    mesh.Paint(0xfff3dc, .4f, .4f);
    leg(.3f, .55f);
  }
  return mesh.Build();
}

/// Where no ad hangs, for an eye at z < 0.
engine::Ref<engine::Mesh> Poster() {
  constexpr Vec2 half(1.6f, .9f);
  constexpr uint32_t stripes[] = {0xff4b3e, 0xff8a1f, 0xffc414};
  MeshBuilder mesh;
  auto plate = [&](float left, float right, float low, float high, float lean, float z) {
    mesh.Quad({left, low, z}, {right, low, z}, {right + lean, high, z}, {left + lean, high, z}, {0, 0, 100});
  };
  mesh.Paint(0xfff3dc);
  plate(-half.x - .1f, half.x + .1f, -half.y - .1f, half.y + .1f, 0, .02f);
  mesh.Paint(0x1e1440);
  plate(-half.x, half.x, -half.y, half.y, 0, 0);
  for (int i = 0; i < 3; ++i) {
    mesh.Paint(stripes[i]);
    // The spacing allows for the lean of .3: the first stripe starts at -.95 at the bottom and the
    // last ends at .65 + .3 = .95 at the top, so the group sits in the middle.
    plate(-.95f + .6f * float(i), -.55f + .6f * float(i), -.55f, .55f, .3f, -.02f);
  }
  return mesh.Build();
}

/// What stands about in a pit stop: a chest of drawers.
engine::Ref<engine::Mesh> ToolChest() {
  MeshBuilder mesh;
  mesh.Paint(0xff4b3e, .2f, .4f);
  // Boxes go by centre and half size: the feet fill 0 to .12, this body .12 to 1.12, and the lid
  // sinks .01 into it.
  mesh.Box({0, .62f, 0}, {.6f, .5f, .35f});
  mesh.Paint(0x1e1440, .1f);
  mesh.Box({0, 1.15f, 0}, {.64f, .04f, .38f});
  for (float x : {-.5f, .5f}) mesh.Box({x, .06f, 0}, {.07f, .06f, .3f});
  mesh.Paint(0xffc414, .3f);
  for (float y : {.3f, .52f, .74f, .96f}) mesh.Box({0, y, -.36f}, {.42f, .025f, .02f});
  return mesh.Build();
}

/// Its top lies at y = 0.
engine::Ref<engine::Mesh> Turntable(uint32_t color) {
  constexpr int sides = 40;
  MeshBuilder mesh;
  auto ring = [&](float from, float to, float y) { mesh.Lathe({0, y - 1, 0}, sides, {{from, 1}, {to, 1}}); };
  mesh.Paint(Mix(Rgb(color), ink, .45f));
  mesh.Lathe({0, 0, 0}, sides, {{3.05f, -.14f}, {3.05f, -.01f}});
  mesh.Paint(0xfff3dc);
  ring(3.05f, 2.9f, -.01f);
  mesh.Paint(Mix(Rgb(color), white, .45f));
  ring(2.9f, 0, -.01f);
  return mesh.Build();
}

}  // namespace

void SaveStages(Content& content) {
  const std::pair<const char*, uint32_t> colors[] = {
      {"Violet", 0x6b3df5}, {"Teal", 0x00a595}, {"Blue", 0x1d86d8}};
  for (const auto& [name, color] : colors) {
    content.Save(std::string("Stages/") + name, *Room(color).Build());
    content.Save(std::string("Stages/Turntable") + name, *Turntable(color));
  }
  content.Save("Stages/Bands", *Bands());
  content.Save("Stages/Rays", *Rays());
  content.Save("Stages/Poster", *Poster());
  content.Save("Stages/ToolChest", *ToolChest());
  for (int i = 0; i < int(std::size(startLamps)); ++i)
    content.Save(std::string("Stages/") + startLamps[i].name, *MakeStartLamp(i));
  content.Save("Boosters/Nitro", *NitroBottle());
  content.Save("Boosters/Shield", *Crest());
  content.Save("Boosters/Magnet", *Magnet());
}

}  // namespace models
