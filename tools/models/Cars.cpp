#include "tools/models/Cars.h"

namespace models {

namespace {

constexpr int bodyPart = 0, detailPart = 1;
constexpr uint32_t red = 0xff1e2c, black = 0x0c0d12;

struct Section {
  Vec3
      points[7];  // roof or bonnet: middle, edge; foot of the glass; shoulder; widest line; lower flank; sill
};

class CarMaker {
 public:
  CarMaker(const CarShape& shape, Detail detail)
      : car_(shape), near_(detail == Detail::Near), far_(detail == Detail::Far) {}

  engine::Ref<engine::Mesh> Make() {
    Loft();
    for (bool rear : {true, false}) EndStrip(rear);
    if (!far_) {
      mesh_.occlusion = .25f;
      Paint(0x08090c);
      float axles = car_.frontAxle - car_.rearAxle;
      mesh_.Box({0, .40f, (car_.rearAxle + car_.frontAxle) / 2},
                {car_.width * .40f, .17f, axles / 2 + ArchRadius()},
                near_ ? MeshBuilder::Closed : MeshBuilder::NoBottom);
    }
    mesh_.occlusion = 1;
    for (float side : {-1.f, 1.f}) {
      float x = side * (car_.width / 2 - car_.wheelWidth / 2 + .005f);
      Wheel(x, car_.rearAxle);
      if (!far_) Wheel(x, car_.frontAxle);
    }
    Folds();
    switch (car_.body) {
      case Body::Wedge:
        Wedge();
        break;
      case Body::Fastback:
        Fastback();
        break;
      case Body::Hatch:
        Hatch();
        break;
      case Body::OffRoader:
        OffRoader();
        break;
    }
    return mesh_.Build(32);
  }

 private:
  float ArchRadius() const { return car_.wheelRadius * 1.16f; }
  float TailEnd() const { return -car_.length / 2; }
  // The body is a part of its own, whose material gives it its colour.
  void PaintBody(float gloss = .63f, float bleached = 0) {
    mesh_.Paint(0xffffff, 0, gloss);
    mesh_.part = bodyPart;
    mesh_.bleached = bleached;
  }
  void Paint(uint32_t color, float glow = 0, float gloss = 0) {
    mesh_.Paint(color, glow, gloss);
    mesh_.part = detailPart;
    mesh_.bleached = 0;
  }
  void PaintUpwards(uint32_t low, uint32_t high, float fromHeight, float toHeight) {
    Paint(high);
    mesh_.PaintUpwards(low, high, fromHeight, toHeight);
  }

  Section SectionAt(float z) const {
    const CarShape& car = car_;
    float width = car.width / 2 * car.halfWidth.At(z), bonnet = car.bonnet.At(z),
          shoulder = car.shoulder.At(z);
    float top = bonnet, edgeX = width * .5f, edgeY = bonnet - .006f;
    float footX = width * .80f, footY = std::min(bonnet, shoulder) - .012f;

    auto [rearFoot, roofRear, roofFront, frontFoot] = car.cabin;
    if (z > rearFoot && z < frontFoot) {
      float rise = z < roofRear    ? (z - rearFoot) / (roofRear - rearFoot)
                   : z > roofFront ? (frontFoot - z) / (frontFoot - roofFront)
                                   : 1;
      float middle = (z - (roofRear + roofFront) / 2) / ((roofFront - roofRear) / 2 + .001f);
      float roof = car.roof - .025f * std::min(1.f, middle * middle);
      top = rise < 1 ? Mix(car.bonnet.At(z < roofRear ? rearFoot : frontFoot), roof, rise) : roof;
      edgeX = Mix(car.glassHalfWidth, car.roofHalfWidth, rise);
      edgeY = top - .035f * rise - .006f;
      footX = std::max(width * .82f, edgeX + .02f);
      footY = shoulder - .015f;
    }

    // The sill climbs over each wheel in a circle, and the body swells there.
    float sill = car.sill.At(z), flare = 0;
    for (float axle : {car.rearAxle, car.frontAxle}) {
      float radius = ArchRadius(), away = std::abs(z - axle);
      if (away < radius * .99f)
        sill = std::max(sill, car.wheelRadius + std::sqrt(radius * radius - away * away));
      float swell = away / (radius * 1.5f);
      if (swell < 1) flare = std::max(flare, (1 - swell * swell) * car.flare);
      if (away < car.wheelRadius * .9f)
        footY = std::max(footY, std::min(shoulder - .01f, 2 * car.wheelRadius + .035f));
    }
    float waist = std::min(std::max(Mix(car.sill.At(z), shoulder, car.waist), sill + .07f), shoulder - .03f);
    float flank = std::min(std::max(Mix(car.sill.At(z), waist, .42f), sill + .03f), waist - .02f);
    return {{{0, top, z},
             {edgeX, edgeY, z},
             {footX, footY, z},
             {width * .93f + flare * .6f, shoulder, z},
             {width + flare, waist, z},
             {width * .965f + flare * 1.1f, flank, z},
             {width * .95f + flare * 1.2f, sill, z}}};
  }

  Section EndSection(bool rear) const {
    const EndFace& face = rear ? car_.tail : car_.nose;
    float inwards = rear ? 1 : -1, z = -inwards * car_.length / 2, bonnet = car_.bonnet.At(z);
    Section s;
    s.points[0] = {0, bonnet, z + inwards * (face.depth[0] - face.bulge)};
    s.points[1] = {face.halfWidth[0] * .62f, Mix(bonnet, face.height[0], .35f),
                   z + inwards * (face.depth[0] - face.bulge * .7f)};
    for (int i = 0; i < 5; i++)
      s.points[i + 2] = {face.halfWidth[i], face.height[i], z + inwards * face.depth[i]};
    return s;
  }

  std::vector<float> Stations() const {
    std::vector<float> wanted;
    for (float axle : {car_.rearAxle, car_.frontAxle}) {
      static const std::vector<float> aroundWheel[3] = {
          {-1.05f, -.96f, -.62f, 0, .62f, .96f, 1.05f}, {-1.05f, -.9f, -.4f, .4f, .9f, 1.05f}, {-.92f, .92f}};
      for (float k : aroundWheel[near_ ? 0 : far_ ? 2 : 1]) wanted.push_back(axle + k * ArchRadius());
    }
    if (near_) {
      float end = car_.length / 2;
      wanted.insert(wanted.end(), {(car_.rearAxle + car_.frontAxle) / 2, end - .26f, .14f - end,
                                   (car_.cabin[1] + car_.cabin[2]) / 2});
    }
    std::vector<float> stations(car_.cabin, car_.cabin + 4);
    float front = car_.length / 2 - .05f - std::max(car_.nose.depth[0], car_.nose.depth[1]);
    for (float z : wanted) {
      bool fits = z > TailEnd() + .08f && z < front;
      for (float cabin : car_.cabin) fits = fits && std::abs(cabin - z) >= .028f;
      if (fits) stations.push_back(z);
    }
    std::sort(stations.begin(), stations.end());
    return stations;
  }

  void Loft() {
    std::vector<Section> sections = {EndSection(true)};
    for (float z : Stations()) sections.push_back(SectionAt(z));
    sections.push_back(EndSection(false));

    static const float occlusion[6] = {1, 1, 1, .95f, .78f, .55f};
    for (size_t i = 0; i + 1 < sections.size(); i++) {
      const Section &a = sections[i], &b = sections[i + 1];
      float z = (a.points[0].z + b.points[0].z) / 2;
      bool cabin = z > car_.cabin[0] && z < car_.cabin[3];
      for (int row = 0; row < 6; row++) {
        bool glass = cabin && ((row == 0 && (z < car_.cabin[1] || z > car_.cabin[2])) ||
                               (row == 1 && z > car_.cabin[0] + car_.pillar));
        if (glass) {
          PaintUpwards(0x05070d, 0x22344a, .85f, car_.roof);
          mesh_.SetGloss(.39f);
        } else if (row == 5 && car_.body != Body::Fastback) {
          Paint(0x1b1d23, 0, .16f);
        } else if (cabin && row == 0 && car_.roofPaint) {
          Paint(car_.roofPaint, 0, .35f);
        } else {
          PaintBody();
        }
        mesh_.occlusion = occlusion[row];
        for (float side : {1.f, -1.f}) {
          auto sided = [&](Vec3 p) { return Vec3{p.x * side, p.y, p.z}; };
          Vec3 p = sided(a.points[row]), q = sided(b.points[row]);
          Vec3 r = sided(b.points[row + 1]), s = sided(a.points[row + 1]);
          Vec3 inside = row < 3 ? (p + r) * .5f - Vec3{0, 30, 0} : Vec3{0, .45f, z};
          if (row == 2) {  // bends both ways: a fixed diagonal looks calmer than the shorter one
            mesh_.Triangle(p, q, r, inside);
            mesh_.Triangle(p, r, s, inside);
          } else {
            mesh_.Quad(p, q, r, s, inside);
          }
        }
      }
    }
    mesh_.occlusion = 1;
  }

  void EndStrip(bool rear) {
    if (far_ && !rear) return;
    const EndFace& face = rear ? car_.tail : car_.nose;
    Section section = EndSection(rear);
    float inwards = rear ? 1 : -1;
    auto corner = [&](int row, int column) {  // columns run from -2 to 2
      static const float across[3] = {0, .62f, 1}, bulge[3] = {1, .7f, 0};
      int k = std::abs(column);
      float side = column < 0 ? -1 : 1;
      if (row == 2 && k < 2)
        return Vec3{section.points[k].x * side, section.points[k].y, section.points[k].z};
      Vec3 p = section.points[row];
      return Vec3{p.x * across[k] * side, p.y, p.z - inwards * face.bulge * bulge[k]};
    };
    int stride = far_ ? 2 : 1;
    for (int row = 2; row < 6; row++)
      for (int column = -2; column < 2; column += stride) {
        if (row == 5)
          Paint(0x15161b, 0, .14f);
        else if (rear && row == 3 && car_.body == Body::Wedge)
          Paint(0x0d0e13, 0, .47f);
        else
          PaintBody();
        mesh_.occlusion = row == 5 ? .6f : row == 4 ? .8f : 1;
        mesh_.Quad(corner(row, column), corner(row, column + stride), corner(row + 1, column + stride),
                   corner(row + 1, column), {0, corner(row, column).y, 0});
      }
    mesh_.occlusion = 1;
  }

  // How deep the tail or nose lies at a place on it.
  float FaceDepth(bool rear, float x, float y) const {
    const EndFace& face = rear ? car_.tail : car_.nose;
    int i = 0;
    while (i < 3 && y < face.height[i + 1]) i++;
    float t = Clamp((y - face.height[i]) / (face.height[i + 1] - face.height[i] + 1e-5f), 0, 1);
    float across = Clamp(std::abs(x) / Mix(face.halfWidth[i], face.halfWidth[i + 1], t), 0, 1);
    float bulge = across < .62f ? Mix(1, .7f, across / .62f) : Mix(.7f, 0, (across - .62f) / .38f);
    float inwards = rear ? 1 : -1;
    return inwards * (Mix(face.depth[i], face.depth[i + 1], t) - face.bulge * bulge - car_.length / 2);
  }

  static std::vector<Vec2> Cut(const std::vector<Vec2>& polygon, float Vec2::* axis, float at,
                               bool keepBelow) {
    std::vector<Vec2> kept;
    for (size_t i = 0; i < polygon.size(); i++) {
      Vec2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
      float da = (a.*axis - at) * (keepBelow ? -1 : 1), db = (b.*axis - at) * (keepBelow ? -1 : 1);
      if (da >= 0) kept.push_back(a);
      if ((da > 0 && db < 0) || (da < 0 && db > 0)) {
        float t = da / (da - db);
        kept.push_back({Mix(a.x, b.x, t), Mix(a.y, b.y, t)});
      }
    }
    return kept;
  }

  // Lamps, plates and grilles: a flat polygon laid on the tail or nose, cut at that strip's own edges so that
  // it never sinks in. It appears on both sides of the car.
  void Patch(bool rear, const std::vector<Vec2>& polygon, uint32_t color, float glow, float gloss = 0,
             float lift = .014f, bool bothSides = true) {
    Paint(color, glow, gloss);
    LayPatch(rear, polygon, lift, bothSides);
  }
  void LayPatch(bool rear, const std::vector<Vec2>& polygon, float lift, bool bothSides) {
    const EndFace& face = rear ? car_.tail : car_.nose;
    float inwards = rear ? 1 : -1;
    auto lay = [&](const std::vector<Vec2>& part, float flatZ) {
      for (float side : {1.f, -1.f}) {
        if (side < 0 && !bothSides) continue;
        auto corner = [&](Vec2 p) {
          return Vec3{p.x * side, p.y, far_ ? flatZ : FaceDepth(rear, p.x, p.y) - inwards * lift};
        };
        for (size_t i = 1; i + 1 < part.size(); i++)
          mesh_.Triangle(corner(part[0]), corner(part[i]), corner(part[i + 1]),
                         {corner(part[0]).x, part[0].y, 0});
      }
    };
    if (far_) {
      Vec2 middle(0);
      for (Vec2 p : polygon) middle = {middle.x + p.x / polygon.size(), middle.y + p.y / polygon.size()};
      lay(polygon, FaceDepth(rear, middle.x, middle.y) - inwards * .05f);
      return;
    }
    for (int row = 0; row < 4; row++) {
      std::vector<Vec2> level = polygon;
      if (row < 3) level = Cut(level, &Vec2::y, face.height[row + 1], false);
      if (row > 0) level = Cut(level, &Vec2::y, face.height[row], true);
      float fold = .62f * (face.halfWidth[row] + face.halfWidth[row + 1]) / 2;
      lay(Cut(level, &Vec2::x, -fold, true), 0);
      lay(Cut(Cut(level, &Vec2::x, -fold, false), &Vec2::x, 0, true), 0);
      lay(Cut(Cut(level, &Vec2::x, 0, false), &Vec2::x, fold, true), 0);
      lay(Cut(level, &Vec2::x, fold, false), 0);
    }
  }

  void Wheel(float x, float z) {
    float radius = car_.wheelRadius, width = car_.wheelWidth, side = x > 0 ? 1 : -1;
    int count = near_ ? 12 : far_ ? 5 : 8;
    Vec3 centre{x, radius, z}, deep = centre - Vec3{side * width, 0, 0};
    auto polar = [&](float r, float angle, float out) {
      return Vec3{x + side * out, radius + r * std::sin(angle), z + r * std::cos(angle)};
    };
    for (int i = 0; i < count; i++) {
      float a = 2 * pi * i / count, b = 2 * pi * (i + 1) / count;
      Paint(0x1c1d22);
      if (std::sin((a + b) / 2) < .62f)  // the top hides in the arch
        mesh_.Quad(polar(radius, a, -width / 2), polar(radius, b, -width / 2), polar(radius, b, width * .36f),
                   polar(radius, a, width * .36f), centre);
      if (near_) {
        float rim = radius * .76f;
        Paint(0x24262c);
        mesh_.Quad(polar(radius, a, width * .36f), polar(radius, b, width * .36f), polar(rim, b, width / 2),
                   polar(rim, a, width / 2), deep);
        Paint(0x0c0d10);
        mesh_.Triangle(polar(rim, a, width / 2), polar(rim, b, width / 2), polar(0, 0, width * .18f), deep);
      } else {
        Paint(i % 2 ? 0x9aa0aa : 0x33363d);
        mesh_.Triangle(polar(radius * .98f, a, width * .36f), polar(radius * .98f, b, width * .36f),
                       polar(0, 0, width * .36f), deep);
      }
    }
    if (!near_) return;
    Paint(car_.body == Body::OffRoader ? 0xd8c08a : 0xc9ced8, 0, .35f);
    for (int i = 0; i < 5; i++) {
      float a = 2 * pi * i / 5 + .3f;
      mesh_.Quad(polar(radius * .74f, a - .20f, width * .50f), polar(radius * .74f, a + .20f, width * .50f),
                 polar(radius * .14f, a + .60f, width * .40f), polar(radius * .14f, a - .60f, width * .40f),
                 deep);
    }
  }

  // Thin light lines where the tail folds: they carry the shape when the paint is in shade.
  void Folds() {
    if (!near_) return;
    auto fold = [&](float y, float width, float thickness) {
      PaintBody(.59f, .42f);
      LayPatch(true, {{0, y}, {width, y}, {width, y - thickness}, {0, y - thickness}}, .007f, true);
    };
    const EndFace& tail = car_.tail;
    fold(tail.height[3] + .012f, tail.halfWidth[3] * .985f, .016f);
    if (car_.body == Body::Wedge) return;
    fold(tail.height[1] - .004f, tail.halfWidth[1] * .97f, .012f);

    // A slanted gleam on the rear window.
    auto glass = [&](float u, float v) {
      float foot = car_.bonnet.At(car_.cabin[0]);
      return Vec3{u * Mix(car_.glassHalfWidth, car_.roofHalfWidth, v),
                  Mix(foot, car_.roof - .025f, v) - .035f * v * std::abs(u) + .010f,
                  Mix(car_.cabin[0], car_.cabin[1], v)};
    };
    Paint(0x35506e, 0, .43f);
    for (Vec2 gleam : {Vec2{-.62f, -.30f}, Vec2{-.18f, -.08f}})
      mesh_.Quad(glass(gleam.x, .10f), glass(gleam.y, .10f), glass(gleam.y + .42f, .93f),
                 glass(gleam.x + .42f, .93f), {0, 0, 0});
  }

  void Pipes(float x, float y, float radius, float z) {
    if (far_) return;
    int count = near_ ? 8 : 4;
    for (float side : {-1.f, 1.f}) {
      Vec3 centre{side * x, y, z};
      for (int i = 0; i < count; i++) {
        auto ring = [&](int k, float r) {
          float a = 2 * pi * k / count;
          return centre + Vec3{r * std::cos(a), r * std::sin(a), 0};
        };
        Vec3 a = ring(i, radius), b = ring(i + 1, radius), depth{0, 0, .14f}, behind = centre + Vec3{0, 0, 1};
        Paint(0xaab0bc, 0, .47f);
        mesh_.Quad(a, b, b + depth, a + depth, centre + depth * .5f);
        Paint(0xe6e9f2, 0, .35f);
        mesh_.Quad(a, b, ring(i + 1, radius * .74f), ring(i, radius * .74f), behind);
        Paint(0x08080c);
        mesh_.Triangle(ring(i, radius * .74f), ring(i + 1, radius * .74f), centre + Vec3{0, 0, .04f}, behind);
      }
    }
  }

  void Plate(float y) {
    if (far_) return;
    auto rectangle = [&](float x, float halfWidth, float halfHeight) -> std::vector<Vec2> {
      return {{x - halfWidth, y - halfHeight},
              {x + halfWidth, y - halfHeight},
              {x + halfWidth, y + halfHeight},
              {x - halfWidth, y + halfHeight}};
    };
    Patch(true, rectangle(0, .24f, .055f), 0xf2f2ea, .16f, 0, .018f, false);
    if (near_)
      for (int i = -2; i <= 2; i++)
        Patch(true, rectangle(i * .085f, .024f, .03f), 0x23252e, 0, 0, .024f, false);
  }

  void Mirrors(float x, float y, float z) {
    if (!near_) return;
    PaintBody();
    for (float side : {-1.f, 1.f}) mesh_.Box({side * (x + .08f), y, z}, {.11f, .06f, .07f}, 1, .8f);
  }

  void Wedge() {
    float end = TailEnd();
    // A blade of light across the whole tail, dropping into a wedge at each side.
    Patch(true, {{0, .765f}, {.90f, .785f}, {.915f, .74f}, {0, .725f}}, red, 1);
    if (near_) Patch(true, {{0, .754f}, {.86f, .772f}, {.865f, .757f}, {0, .740f}}, 0xff8a80, 1, 0, .020f);
    Patch(true, {{.60f, .735f}, {.905f, .735f}, {.86f, .655f}, {.70f, .655f}}, red, .92f);
    Patch(true, {{.25f, .60f}, {.58f, .62f}, {.54f, .53f}, {.25f, .53f}}, 0x090a0d, 0, .12f, .01f);
    Plate(.585f);
    Pipes(.10f, .47f, .078f, end - .05f);
    Mirrors(.84f, .93f, .62f);
    Patch(false, {{.42f, .435f}, {.80f, .445f}, {.84f, .405f}, {.50f, .395f}}, 0xe8f6ff, 1);
    Patch(false, {{.20f, .33f}, {.80f, .34f}, {.78f, .22f}, {.24f, .22f}}, 0x0a0b0e, 0, .08f);
    if (far_) return;

    Paint(0x101116, 0, .24f);
    for (float x : {-.55f, -.32f, .32f, .55f}) mesh_.Box({x, .40f, end + .10f}, {.012f, .06f, .10f}, 2);
    Paint(0x121319, 0, .51f);  // the wing stands on two necks
    mesh_.Box({0, 1.205f, end + .16f}, {.93f, .016f, .15f});
    for (float side : {-1.f, 1.f}) {
      PaintBody();
      mesh_.Box({side * .94f, 1.19f, end + .17f}, {.014f, .085f, .19f});
      Paint(0x121319);
      mesh_.Box({side * .46f, 1.05f, end + .24f}, {.018f, .15f, .06f}, 3);
    }
    if (!near_) return;
    PaintBody(.55f);
    for (int i = 0; i < 4; i++) {  // louvres over the engine
      float z = -1.12f + i * .17f, rise = (z - car_.cabin[0]) / (car_.cabin[1] - car_.cabin[0]);
      float y = Mix(car_.bonnet.At(car_.cabin[0]), car_.roof, rise) + .012f;
      mesh_.Box({0, y, z}, {.40f - .03f * i, .012f, .045f}, 1);
    }
    Paint(0x08090c);
    Section back = SectionAt(-.87f), front = SectionAt(-.42f);
    for (float side : {-1.f, 1.f}) {  // air intakes
      auto between = [&](const Section& s, int row, float t) {
        Vec3 p = Mix(s.points[row], s.points[row - 1], t);
        return Vec3{side * (p.x + .012f), p.y, p.z};
      };
      mesh_.Quad(between(back, 4, .62f), between(back, 4, 0), between(front, 4, 0), between(front, 4, .12f),
                 {0, .6f, -.6f});
      mesh_.Quad(between(back, 5, 1), between(back, 5, .1f), between(front, 5, .55f), between(front, 5, 1),
                 {0, .5f, -.6f});
    }
  }

  void Fastback() {
    float end = TailEnd();
    Patch(true, {{0, .875f}, {.84f, .865f}, {.90f, .76f}, {0, .77f}}, black, 0, .59f, .010f);
    for (int i = 0; i < 3; i++) {  // three leaning bars a side
      float x = .36f + i * .17f;
      Patch(true, {{x, .852f}, {x + .125f, .850f}, {x + .145f, .785f}, {x + .02f, .787f}}, red, 1, 0, .020f);
      if (near_)
        Patch(true, {{x + .022f, .836f}, {x + .112f, .835f}, {x + .122f, .804f}, {x + .030f, .805f}},
              0xff8a78, 1, 0, .026f);
    }
    Plate(.63f);
    Patch(true, {{0, .47f}, {.66f, .47f}, {.58f, .33f}, {0, .33f}}, 0x101115, 0, .12f);
    Pipes(.50f, .40f, .060f, end - .02f);
    Pipes(.36f, .40f, .060f, end - .03f);
    Mirrors(.80f, .99f, .30f);
    Patch(false, {{.50f, .585f}, {.80f, .585f}, {.82f, .50f}, {.52f, .50f}}, 0xfff2d0, 1);
    Patch(false, {{0, .56f}, {.44f, .56f}, {.46f, .36f}, {0, .36f}}, 0x0a0b0e, 0, .24f);
    if (far_) return;

    for (float side : {-1.f, 1.f}) {  // duck tail
      PaintBody();
      mesh_.Quad({0, .96f, end + .12f}, {side * .78f, .95f, end + .16f}, {side * .74f, 1.015f, end - .08f},
                 {0, 1.03f, end - .14f}, {0, 0, end});
      Paint(black);
      mesh_.Quad({side * .74f, 1.015f, end - .08f}, {0, 1.03f, end - .14f}, {0, .93f, end - .14f},
                 {side * .72f, .925f, end - .06f}, {0, .9f, end + 1});
    }
    if (!near_) return;
    Paint(0xf6f2e6, 0, .59f);
    for (float side : {-1.f, 1.f}) {  // twin stripes over bonnet, tail and roof
      auto stripe = [&](float y0, float z0, float y1, float z1) {
        mesh_.Quad({side * .07f, y0, z0}, {side * .07f, y1, z1}, {side * .25f, y1 - .004f, z1},
                   {side * .25f, y0 - .004f, z0}, {0, 0, z0});
      };
      const float bonnet[5] = {.70f, 1.0f, 1.4f, 1.75f, 2.05f};
      for (int i = 0; i < 4; i++)
        stripe(car_.bonnet.At(bonnet[i]) + .008f, bonnet[i], car_.bonnet.At(bonnet[i + 1]) + .008f,
               bonnet[i + 1]);
      stripe(1.036f, end - .138f, .968f, end + .115f);
      stripe(car_.roof - .012f, car_.cabin[1] + .01f, car_.roof - .012f, car_.cabin[2] - .01f);
    }
  }

  void Hatch() {
    float end = TailEnd(), roofEnd = car_.cabin[1];
    Patch(true, {{.60f, .955f}, {.85f, .945f}, {.90f, .80f}, {.66f, .70f}, {.62f, .80f}}, 0x14060a, 0, .47f,
          .012f);
    // An open ring.
    Patch(true, {{.64f, .93f}, {.83f, .925f}, {.835f, .885f}, {.64f, .885f}}, red, 1, 0, .022f);
    Patch(true, {{.80f, .90f}, {.835f, .90f}, {.88f, .80f}, {.84f, .79f}}, red, 1, 0, .022f);
    Patch(true, {{.66f, .745f}, {.70f, .70f}, {.87f, .79f}, {.86f, .825f}}, red, 1, 0, .022f);
    Plate(.72f);
    Patch(true, {{0, .47f}, {.66f, .47f}, {.58f, .34f}, {0, .34f}}, 0x121318, 0, .12f);
    Pipes(.075f, .40f, .062f, end - .05f);
    Mirrors(.80f, 1.04f, .52f);
    Patch(false, {{.50f, .675f}, {.80f, .675f}, {.83f, .57f}, {.62f, .55f}}, 0xfff2d0, 1);
    Patch(false, {{0, .52f}, {.70f, .50f}, {.62f, .28f}, {0, .28f}}, 0x0a0b0e, 0, .12f);
    if (far_) return;

    Paint(0x15171c, 0, .47f);  // roof spoiler with the third brake lamp
    auto bar = [&](float halfWidth, float y, float z) { return Vec3{halfWidth, car_.roof + y, roofEnd + z}; };
    auto plane = [&](Vec3 a, Vec3 b, Vec3 inside) {
      mesh_.Quad({-a.x, a.y, a.z}, a, b, {-b.x, b.y, b.z}, inside);
    };
    plane(bar(.60f, -.03f, .05f), bar(.62f, .015f, -.36f), {0, 0, roofEnd});
    plane(bar(.62f, .015f, -.36f), bar(.60f, -.04f, -.34f), {0, car_.roof, 0});
    plane(bar(.60f, -.04f, -.34f), bar(.58f, -.10f, 0), {0, 2, roofEnd});
    Paint(red, 1);
    plane(bar(.20f, 0, -.365f), bar(.20f, -.022f, -.358f), {0, car_.roof, 0});
  }

  void OffRoader() {
    float end = TailEnd();
    Patch(true, {{.76f, 1.08f}, {.89f, 1.075f}, {.92f, .82f}, {.79f, .82f}}, 0x14060a, 0, .39f, .012f);
    Patch(true, {{.785f, 1.055f}, {.875f, 1.05f}, {.885f, .97f}, {.79f, .97f}}, red, 1, 0, .022f);
    Patch(true, {{.795f, .94f}, {.89f, .94f}, {.90f, .85f}, {.80f, .85f}}, 0xffa326, .78f, 0, .022f);
    Mirrors(.90f, 1.22f, .42f);
    Patch(false, {{.58f, .93f}, {.84f, .93f}, {.86f, .76f}, {.60f, .76f}}, 0xfff2d0, 1);
    Patch(false, {{0, .92f}, {.50f, .92f}, {.52f, .72f}, {0, .72f}}, 0x0c0d11, 0, .16f);
    if (far_) return;
    Patch(true, {{-.80f, .62f}, {-.42f, .62f}, {-.42f, .72f}, {-.80f, .72f}}, 0xf2f2ea, .16f, 0, .018f,
          false);

    int count = near_ ? 12 : 8;  // the spare wheel
    Vec3 hub{0, 1.02f, end - .10f}, deep = hub + Vec3{0, 0, .3f};
    auto polar = [&](float radius, int k, float z) {
      float a = 2 * pi * k / count;
      return hub + Vec3{radius * std::cos(a), radius * std::sin(a), z};
    };
    for (int i = 0; i < count; i++) {
      Paint(0x1b1c21);
      mesh_.Quad(polar(.34f, i, .1f), polar(.34f, i + 1, .1f), polar(.34f, i + 1, -.10f),
                 polar(.34f, i, -.10f), hub);
      mesh_.Quad(polar(.34f, i, -.10f), polar(.34f, i + 1, -.10f), polar(.24f, i + 1, -.13f),
                 polar(.24f, i, -.13f), deep);
      Paint(i % 2 ? 0xf4f1e6 : 0xe2ddce, 0, .24f);
      mesh_.Triangle(polar(.24f, i, -.13f), polar(.24f, i + 1, -.13f), hub + Vec3{0, 0, -.11f}, deep);
    }
    if (near_) {  // with the maker's V
      PaintBody(.39f);
      for (float side : {-1.f, 1.f})
        mesh_.Quad(hub + Vec3{0, -.13f, -.135f}, hub + Vec3{0, -.03f, -.135f},
                   hub + Vec3{side * .10f, .12f, -.135f}, hub + Vec3{side * .17f, .12f, -.135f}, deep);
    }
    float roof = car_.roof;
    Paint(0x17181d);  // a loaded rack
    for (float side : {-1.f, 1.f}) mesh_.Box({side * .60f, roof + .05f, -.85f}, {.02f, .03f, .90f});
    for (float z : {-1.65f, -.85f, -.05f}) mesh_.Box({0, roof + .06f, z}, {.60f, .018f, .03f});
    Paint(0xd98a3a);
    mesh_.Box({-.20f, roof + .15f, -1.10f}, {.30f, .08f, .34f});
    Paint(0x3a7d5c);
    mesh_.Box({.30f, roof + .13f, -.62f}, {.16f, .06f, .24f});
    for (float x : {-.42f, -.14f, .14f, .42f}) {
      Paint(0x17181d);
      mesh_.Box({x, roof + .13f, .10f}, {.10f, .08f, .05f});
      Paint(0xfff0c4, .9f);
      mesh_.Quad({x - .08f, roof + .07f, .155f}, {x + .08f, roof + .07f, .155f},
                 {x + .08f, roof + .19f, .155f}, {x - .08f, roof + .19f, .155f}, {x, roof, 0});
    }
    Paint(0x15161b);
    mesh_.Box({0, .52f, car_.length / 2 + .02f}, {.80f, .07f, .06f});
  }

  const CarShape& car_;
  bool near_, far_;
  MeshBuilder mesh_;
};

const CarShape shapes[] = {
    {
        .body = Body::Wedge,
        .length = 4.46f,
        .width = 2.02f,
        .rearAxle = -1.34f,
        .frontAxle = 1.30f,
        .wheelRadius = .36f,
        .wheelWidth = .35f,
        .bonnet = {{{-2.23f, .90f},
                    {-1.5f, .95f},
                    {-.8f, .96f},
                    {.3f, .84f},
                    {.95f, .76f},
                    {1.7f, .62f},
                    {2.23f, .47f}}},
        .shoulder = {{{-2.23f, .89f},
                      {-1.4f, .96f},
                      {-.5f, .84f},
                      {.3f, .78f},
                      {.75f, .82f},
                      {1.28f, .87f},
                      {1.85f, .70f},
                      {2.23f, .47f}}},
        .halfWidth = {{{-2.23f, .94f},
                       {-1.35f, 1},
                       {-.2f, .93f},
                       {.5f, .93f},
                       {1.3f, .97f},
                       {1.9f, .92f},
                       {2.23f, .80f}}},
        .sill = {{{-2.23f, .42f}, {-1.70f, .40f}, {-.85f, .19f}, {1.7f, .18f}, {2.23f, .20f}}},
        .cabin = {-1.30f, -.38f, .22f, 1.12f},
        .roof = 1.16f,
        .roofHalfWidth = .50f,
        .glassHalfWidth = .66f,
        .pillar = .55f,
        .waist = .46f,
        .flare = .055f,
        .tail = {{.895f, .875f, .68f, .50f, .30f},
                 {0, .01f, .13f, -.03f, .20f},
                 {.80f, .93f, .955f, .95f, .64f},
                 .05f},
        .nose = {{.46f, .45f, .38f, .28f, .18f},
                 {.12f, .16f, .06f, .02f, .04f},
                 {.70f, .80f, .86f, .86f, .84f},
                 .14f},
        .paint = 0xff4a1c,
        .roofPaint = 0x101218,
    },
    {
        .body = Body::Fastback,
        .length = 4.62f,
        .width = 1.94f,
        .rearAxle = -1.36f,
        .frontAxle = 1.42f,
        .wheelRadius = .365f,
        .wheelWidth = .32f,
        .bonnet = {{{-2.31f, .93f},
                    {-1.9f, .94f},
                    {-1.3f, .95f},
                    {-.2f, .94f},
                    {.55f, .92f},
                    {1.4f, .86f},
                    {2.0f, .76f},
                    {2.31f, .62f}}},
        .shoulder = {{{-2.31f, .91f},
                      {-1.35f, .97f},
                      {-.4f, .88f},
                      {.6f, .87f},
                      {1.42f, .88f},
                      {2.0f, .77f},
                      {2.31f, .62f}}},
        .halfWidth = {{{-2.31f, .90f}, {-1.4f, 1}, {-.3f, .95f}, {1.4f, .97f}, {2.0f, .92f}, {2.31f, .80f}}},
        .sill = {{{-2.31f, .44f}, {-1.72f, .42f}, {-.9f, .20f}, {1.8f, .19f}, {2.31f, .23f}}},
        .cabin = {-2.02f, -.62f, -.16f, .62f},
        .roof = 1.27f,
        .roofHalfWidth = .50f,
        .glassHalfWidth = .60f,
        .pillar = .75f,
        .waist = .55f,
        .flare = .055f,
        .tail = {{.925f, .90f, .74f, .52f, .30f},
                 {-.06f, 0, .06f, -.03f, .12f},
                 {.72f, .86f, .92f, .93f, .64f},
                 .09f},
        .nose = {{.61f, .60f, .50f, .34f, .21f},
                 {.08f, .10f, .02f, 0, .05f},
                 {.70f, .78f, .84f, .85f, .82f},
                 .16f},
        .paint = 0x0fb5ae,
        .roofPaint = 0,
    },
    {
        .body = Body::Hatch,
        .length = 4.02f,
        .width = 1.86f,
        .rearAxle = -1.22f,
        .frontAxle = 1.27f,
        .wheelRadius = .35f,
        .wheelWidth = .29f,
        .bonnet = {{{-2.01f, .98f}, {-1.2f, 1.0f}, {0, .99f}, {.85f, .97f}, {1.5f, .88f}, {2.01f, .72f}}},
        .shoulder = {{{-2.01f, .96f}, {-1.2f, .99f}, {-.3f, .94f}, {.8f, .93f}, {1.4f, .90f}, {2.01f, .70f}}},
        .halfWidth = {{{-2.01f, .93f}, {-1.25f, 1}, {0, .965f}, {1.27f, .99f}, {1.7f, .95f}, {2.01f, .84f}}},
        .sill = {{{-2.01f, .44f}, {-1.58f, .42f}, {-.8f, .21f}, {1.6f, .20f}, {2.01f, .24f}}},
        .cabin = {-1.97f, -1.52f, .10f, .93f},
        .roof = 1.46f,
        .roofHalfWidth = .58f,
        .glassHalfWidth = .70f,
        .pillar = .62f,
        .waist = .52f,
        .flare = .045f,
        .tail = {{.975f, .95f, .80f, .54f, .31f},
                 {-.02f, 0, 0, -.05f, .10f},
                 {.74f, .86f, .91f, .92f, .62f},
                 .05f},
        .nose = {{.71f, .69f, .56f, .38f, .22f},
                 {.07f, .09f, .02f, 0, .05f},
                 {.72f, .80f, .85f, .86f, .82f},
                 .13f},
        .paint = 0xffd21f,
        .roofPaint = 0x15171c,
    },
    {
        .body = Body::OffRoader,
        .length = 4.30f,
        .width = 1.98f,
        .rearAxle = -1.25f,
        .frontAxle = 1.33f,
        .wheelRadius = .42f,
        .wheelWidth = .30f,
        .bonnet = {{{-2.15f, 1.14f}, {0, 1.14f}, {.7f, 1.13f}, {1.5f, 1.08f}, {2.15f, 1.00f}}},
        .shoulder = {{{-2.15f, 1.12f}, {-1.2f, 1.14f}, {.7f, 1.12f}, {1.5f, 1.07f}, {2.15f, .98f}}},
        .halfWidth = {{{-2.15f, .95f}, {-1.25f, 1}, {0, .965f}, {1.33f, 1}, {2.15f, .92f}}},
        .sill = {{{-2.15f, .58f}, {-1.72f, .56f}, {-.7f, .37f}, {1.8f, .36f}, {2.15f, .44f}}},
        .cabin = {-2.08f, -1.86f, .12f, .62f},
        .roof = 1.74f,
        .roofHalfWidth = .68f,
        .glassHalfWidth = .76f,
        .pillar = .42f,
        .waist = .60f,
        .flare = .07f,
        .tail =
            {{1.13f, 1.10f, .92f, .66f, .48f}, {0, 0, 0, -.07f, .04f}, {.80f, .90f, .94f, .95f, .66f}, .02f},
        .nose = {{.99f, .96f, .80f, .62f, .42f},
                 {.03f, .03f, 0, -.03f, .05f},
                 {.82f, .88f, .91f, .92f, .86f},
                 .05f},
        .paint = 0x3d6dff,
        .roofPaint = 0xf4f1e6,
    },
};

}  // namespace

float Outline::At(float x) const {
  size_t last = points.size() - 1, i = 0;
  if (x <= points[0].x) return points[0].y;
  if (x >= points[last].x) return points[last].y;
  while (points[i + 1].x < x) i++;
  auto slope = [&](size_t a) { return (points[a + 1].y - points[a].y) / (points[a + 1].x - points[a].x); };
  auto tangent = [&](size_t a) {  // harmonic mean: flat at turning points, so that nothing overshoots
    if (a == 0 || a == last) return slope(a ? last - 1 : 0);
    float before = slope(a - 1), after = slope(a);
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
  };
  float width = points[i + 1].x - points[i].x, t = (x - points[i].x) / width, u = 1 - t;
  return u * u * (1 + 2 * t) * points[i].y + t * t * (3 - 2 * t) * points[i + 1].y +
         width * t * u * (u * tangent(i) - t * tangent(i + 1));
}

const CarShape& ShapeOf(Body body) { return shapes[int(body)]; }

engine::Ref<engine::Mesh> MakeCar(Body body, Detail detail) { return CarMaker(ShapeOf(body), detail).Make(); }

}  // namespace models
