/*
 * Builds a car's body as a loft and offers the parts that are put on it. Stations picks places
 * along the car, SectionAt turns the shape's curves into seven points at each, and Loft joins
 * neighbouring sections by rows of faces, mirrored to both sides, between the two end sections.
 * The later methods ask the same curves and end faces for the surface, so that patches, stripes
 * and scoops lie on it. All of them write to one mesh whose paint, part and occlusion persist from
 * call to call, so the order of setting and drawing matters.
 */
#include "tools/models/cars/CarMaker.h"

#include "tools/models/Outlines.h"

namespace models {

namespace {

constexpr int bodyPart = 0, detailPart = 1;

// Clips a polygon by a line across one axis and keeps one side, with the corners in order. A
// polygon wholly on the other side comes back empty. It suits convex outlines; a hollow one may
// come back with its pieces joined along the line.
std::vector<Vec2> Cut(const std::vector<Vec2>& polygon, float Vec2::* axis, float at, bool keepBelow) {
  std::vector<Vec2> kept;
  for (size_t i = 0; i < polygon.size(); i++) {
    Vec2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
    float da = (a.*axis - at) * (keepBelow ? -1 : 1), db = (b.*axis - at) * (keepBelow ? -1 : 1);
    if (da >= 0) kept.push_back(a);
    // A corner right on the line was kept above and must not count as a crossing, or it would
    // appear twice.
    if ((da > 0 && db < 0) || (da < 0 && db > 0)) {
      // Going from 0 to 4 with a cut at 1, the distances are 1 and -3, so t is 1 / 4 and the new
      // corner lies at 1.
      float t = da / (da - db);
      kept.push_back({Mix(a.x, b.x, t), Mix(a.y, b.y, t)});
    }
  }
  return kept;
}

}  // namespace

float Outline::At(float x) const {
  size_t last = points.size() - 1, i = 0;
  if (x <= points[0].x) return points[0].y;
  if (x >= points[last].x) return points[last].y;
  while (points[i + 1].x < x) i++;
  auto slope = [&](size_t a) { return (points[a + 1].y - points[a].y) / (points[a + 1].x - points[a].x); };
  auto tangent = [&](size_t a) {  // harmonic mean: flat at turning points, so that nothing overshoots
    if (a == 0 || a == last) return slope(a ? last - 1 : 0);
    // Slopes of 1 and 3 give 1.5, closer to the flatter one. The test for a product of 0 or less
    // also keeps two flat neighbours from dividing 0 by 0.
    float before = slope(a - 1), after = slope(a);
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
  };
  float width = points[i + 1].x - points[i].x, t = (x - points[i].x) / width, u = 1 - t;
  return u * u * (1 + 2 * t) * points[i].y + t * t * (3 - 2 * t) * points[i + 1].y +
         width * t * u * (u * tangent(i) - t * tangent(i + 1));
}

// The middle level sets neither flag. So a test for far leaves things out of one level, and a test
// for near adds them to one.
CarMaker::CarMaker(const CarShape& shape, Detail detail, int tuning)
    : car(shape), near(detail == Detail::Near), far(detail == Detail::Far), tuning(tuning) {}

// White and the body's part, in contrast to Paint, which brings a colour of its own and the detail
// part.
void CarMaker::PaintBody(float gloss, float bleached) {
  mesh.Paint(0xffffff, 0, gloss);
  mesh.part = bodyPart;
  mesh.bleached = bleached;
}
void CarMaker::Paint(uint32_t color, float glow, float gloss) {
  mesh.Paint(color, glow, gloss);
  mesh.part = detailPart;
  // Bleaching would otherwise linger from an earlier PaintBody.
  mesh.bleached = 0;
}
void CarMaker::PaintUpwards(uint32_t low, uint32_t high, float fromHeight, float toHeight) {
  // Sets the part and clears the bleaching. It also resets glow and gloss to their defaults, so a
  // caller that wants gloss sets it afterwards.
  Paint(high);
  mesh.PaintUpwards(low, high, fromHeight, toHeight);
}

// --- The loft

const Tub* CarMaker::TubAt(float z) const {
  // The borders themselves don't count as inside. A section right at the edge is still deck, and
  // the next one .02 further in is already floor, which makes the wall.
  for (const Tub& tub : car.tubs)
    if (z > tub.rear && z < tub.front) return &tub;
  return nullptr;
}

// Seven points of the right half from the middle of the top down to the sill: top, edge, foot,
// shoulder, waist, flank, sill. Loft, SidePatch, Floor and WheelHouses rely on this order. Under a
// roof, edge and foot bound the side window; in a tub they form its wall.
CarMaker::Section CarMaker::SectionAt(float z) const {
  float width = car.width / 2 * car.halfWidth.At(z), bonnet = car.bonnet.At(z), shoulder = car.shoulder.At(z);
  float top = bonnet, edgeX = width * .5f, edgeY = bonnet - .006f;
  float footX = width * .80f, footY = std::min(bonnet, shoulder) - .012f;

  auto [rearFoot, roofRear, roofFront, frontFoot] = car.cabin;
  if (car.roof > 0 && z > rearFoot && z < frontFoot) {
    // 0 where the glass starts, 1 on the roof. With a rear foot at -1 and the roof from -.6, z =
    // -.8 gives .5.
    float rise = z < roofRear    ? (z - rearFoot) / (roofRear - rearFoot)
                 : z > roofFront ? (frontFoot - z) / (frontFoot - roofFront)
                                 : 1;
    // Runs from -1 to 1 along the roof, which sinks by .025 towards both ends. The .001 avoids a
    // division by zero for a roof without length.
    float middle = (z - (roofRear + roofFront) / 2) / ((roofFront - roofRear) / 2 + .001f);
    float roof = car.roof - .025f * std::min(1.f, middle * middle);
    // Takes the bonnet's height at the foot of the glass, not at z, so the pane rises in a
    // straight line instead of following the bonnet.
    top = rise < 1 ? Mix(car.bonnet.At(z < roofRear ? rearFoot : frontFoot), roof, rise) : roof;
    edgeX = Mix(car.glassHalfWidth, car.roofHalfWidth, rise);
    edgeY = top - .035f * rise - .006f;
    footX = std::max(width * .82f, edgeX + .02f);
    footY = shoulder - .015f;
  } else if (const Tub* tub = TubAt(z)) {
    footX = width * .84f;
    footY = shoulder - .006f;
    edgeX = footX - .03f;
    // From afar a shallow dip replaces the real floor.
    top = edgeY = far ? shoulder - .05f : tub->floor;
  }

  // The sill climbs over each wheel in a circle, and the body swells there.
  float sill = car.sill.At(z), flare = 0;
  if (!car.freeWheels) {
    for (float axle : {-wheelAlong, wheelAlong}) {
      float wheel = WheelSize(axle), radius = ArchRadius(axle), away = std::abs(z - axle);
      // The wheel's radius is also its axle's height, so this is a circle around the hub: wheel
      // .3, radius .4 and .24 away give .3 + .32 = .62. The .99 keeps sections placed right at the
      // arch's edge on the plain sill, even when rounding puts them slightly inside.
      if (away < radius * .99f) sill = std::max(sill, wheel + std::sqrt(radius * radius - away * away));
      // The swelling fades to nothing at one and a half radii. Halfway there, three quarters of
      // the flare are left.
      float swell = away / (radius * 1.5f);
      if (swell < 1) flare = std::max(flare, (1 - swell * swell) * car.flare);
      // Lifts the foot of the deck above the top of the wheel, which is at twice its radius, but
      // keeps it below the shoulder.
      if (away < wheel * .9f && !TubAt(z))
        footY = std::max(footY, std::min(shoulder - .01f, 2 * wheel + .035f));
    }
  }
  // Mixed from the plain sill, so the waist runs on level past a wheel until the arch comes within
  // .07. The limit under the shoulder is applied last and wins when there is no room for both.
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

// The same seven points as SectionAt, so that Loft can join them. Points 2 to 6 are the edge of
// the face, 0 and 1 the rim of the bonnet, pushed out by the bulge.
CarMaker::Section CarMaker::EndSection(bool rear) const {
  const EndFace& face = rear ? car.tail : car.nose;
  float inwards = rear ? 1 : -1, z = -inwards * car.length / 2, bonnet = car.bonnet.At(z);
  Section s;
  s.points[0] = {0, bonnet, z + inwards * (face.depth[0] - face.bulge)};
  // EndStrip and FaceDepth use the same .62 across and .7 of the bulge. Change them together, or
  // gaps open and patches sink in.
  s.points[1] = {face.halfWidth[0] * .62f, Mix(bonnet, face.height[0], .35f),
                 z + inwards * (face.depth[0] - face.bulge * .7f)};
  for (int i = 0; i < 5; i++)
    s.points[i + 2] = {face.halfWidth[i], face.height[i], z + inwards * face.depth[i]};
  return s;
}

// Places for sections between the two ends, sorted. The borders of cabin and tubs go in first and
// unconditionally, because glass and floor change there; the others only fill in where there is
// room.
std::vector<float> CarMaker::Stations() const {
  std::vector<float> stations;
  if (car.roof > 0) stations.assign(car.cabin, car.cabin + 4);
  for (const Tub& tub : car.tubs) {
    stations.insert(stations.end(), {tub.rear, tub.front});
    if (!far) stations.insert(stations.end(), {tub.rear + .02f, tub.front - .02f});  // its walls are steep
  }

  std::vector<float> wanted;
  for (float axle : {-wheelAlong, wheelAlong}) {
    if (car.freeWheels) continue;
    // Multiples of the arch's radius, for near, middle and far. The fewer there are, the more
    // angular the arch.
    static const std::vector<float> aroundWheel[3] = {
        {-1, -.86f, -.4f, .4f, .86f, 1}, {-1, -.7f, .7f, 1}, {-.92f, .92f}};
    for (float k : aroundWheel[near ? 0 : far ? 2 : 1]) wanted.push_back(axle + k * ArchRadius(axle));
  }
  // Without arches to follow, the bends of the outline decide.
  if (car.freeWheels)
    for (Vec2 point : car.halfWidth.points) wanted.push_back(point.x);
  // Stay behind the upper edge of the nose, which may be set back, or the body would fold over
  // itself.
  float front = NoseEnd() - .05f - std::max(car.nose.depth[0], car.nose.depth[1]);
  auto add = [&](float z, float apart) {
    bool fits = z > TailEnd() + .08f && z < front;
    // Whoever comes first keeps its place: with one at 1.00 and .028 apart, 1.02 is dropped.
    for (float other : stations) fits = fits && std::abs(other - z) >= apart;
    if (fits) stations.push_back(z);
  };
  for (float z : wanted) add(z, .028f);
  if (near) {
    for (float z : {NoseEnd() - .26f, TailEnd() + .14f, 0.f}) add(z, .12f);
    if (car.roof > 0) add((car.cabin[1] + car.cabin[2]) / 2, .2f);
  }
  std::sort(stations.begin(), stations.end());
  return stations;
}

// Sections run from tail to nose. Row n spans points n and n + 1 of two neighbours, and its paint
// depends on the middle between them. That works because Stations puts a section at each border of
// cabin and tub.
void CarMaker::Loft() {
  std::vector<Section> sections = {EndSection(true)};
  for (float z : Stations()) sections.push_back(SectionAt(z));
  sections.push_back(EndSection(false));

  static const float occlusion[6] = {1, 1, 1, .95f, .78f, .55f};
  for (size_t i = 0; i + 1 < sections.size(); i++) {
    const Section &a = sections[i], &b = sections[i + 1];
    float z = (a.points[0].z + b.points[0].z) / 2;
    bool cabin = car.roof > 0 && z > car.cabin[0] && z < car.cabin[3], tub = !cabin && TubAt(z);
    for (int row = 0; row < 6; row++) {
      if (far && row == 4) continue;  // from afar the flank is one surface
      // Row 3 then reaches to point 5, so leaving out row 4 opens no gap.
      int next = far && row == 3 ? 5 : row + 1;
      // Row 0 is glass before and behind the roof: rear window and windscreen. Row 1 is the side
      // window, which starts only after the rear pillar.
      bool glass = cabin && ((row == 0 && (z < car.cabin[1] || z > car.cabin[2])) ||
                             (row == 1 && z > car.cabin[0] + car.pillar));
      if (glass) {
        PaintUpwards(0x05070d, 0x22344a, .85f, car.roof);
        mesh.SetGloss(.39f);
      } else if (tub && row < 2) {
        Paint(0x17181e);
      } else if (row == 5 && !car.paintedSill) {
        Paint(0x1b1d23, 0, .16f);
      } else if (cabin && row == 0 && car.roofPaint) {
        Paint(car.roofPaint, 0, .35f);
      } else {
        PaintBody();
      }
      mesh.occlusion = tub && row < 2 ? .6f : occlusion[row];
      BothSides([&](float side) {
        auto sided = [&](Vec3 p) { return Vec3{p.x * side, p.y, p.z}; };
        Vec3 p = sided(a.points[row]), q = sided(b.points[row]);
        Vec3 r = sided(b.points[next]), s = sided(a.points[next]);
        // A point on the inner side of the face. For the upper rows it is far below, so that even
        // the floor of a tub faces up; for the flanks it is in the middle of the car. The mirrored
        // side reverses the winding of the corners, so this point has to tell which way is out.
        Vec3 inside = row < 3 ? (p + r) * .5f - Vec3{0, 30, 0} : Vec3{0, .45f, z};
        if (row == 2) {  // bends both ways: a fixed diagonal looks calmer than the shorter one
          mesh.Triangle(p, q, r, inside);
          mesh.Triangle(p, r, s, inside);
        } else {
          mesh.Quad(p, q, r, s, inside);
        }
      });
    }
  }
  for (bool rear : {true, false}) EndStrip(rear);
  if (near) {
    PaintBody();
    for (float z : car.posts) {
      // A post is a strip .06 long in body paint, .006 outside the side window, from the roof's
      // edge down to the foot of the glass.
      Section a = SectionAt(z - .03f), b = SectionAt(z + .03f);
      BothSides([&](float side) {
        auto out = [&](Vec3 p) { return Vec3{side * (p.x + .006f), p.y, p.z}; };
        mesh.Quad(out(a.points[1]), out(b.points[1]), out(b.points[2]), out(a.points[2]), {0, .8f, z});
      });
    }
  }
  if (!far && !car.freeWheels) WheelHouses();
  if (near) Floor();
  // WheelHouses and Floor leave the mesh darkened. What is put on later counts on full light.
  mesh.occlusion = 1;
  if (near) Highlights();
}

// Dark walls behind the wheels, or one would look through the arches.
void CarMaker::WheelHouses() {
  mesh.occlusion = .25f;
  Paint(0x08090c);
  // The wall stands at a third of the width on each side. Floor narrows to the same .33 between
  // the wheels, so the two meet.
  float x = car.width * .33f, low = .2f;
  std::vector<Vec2> tops;  // {along, up}
  for (float axle : {-wheelAlong, wheelAlong})
    for (float k : {-1.f, 0.f, 1.f}) {
      float z = axle + k * ArchRadius(axle);
      Section s = SectionAt(z);
      float across = (x - s.points[1].x) / (s.points[2].x - s.points[1].x);
      float deck = Mix(s.points[1].y, s.points[2].y, Clamp(across, 0, 1));
      // As high as the arch, but at least .02 below the deck at this distance from the middle, or
      // the wall would poke through.
      tops.push_back({z, std::min(deck - .02f, WheelSize(axle) + ArchRadius(axle))});
    }
  BothSides([&](float side) {
    for (size_t i = 0; i + 1 < tops.size(); i++) {
      Vec2 a = tops[i], b = tops[i + 1];
      mesh.Quad({side * x, low, a.x}, {side * x, low, b.x}, {side * x, b.y, b.x}, {side * x, a.y, a.x},
                {0, low, a.x});
    }
    // Cross walls close the rear end of the rear house and the front end of the front one. Their
    // inner point lies beyond them, so they face the wheel.
    for (Vec2 end : {tops.front(), tops.back()}) {
      float out = side * (car.width / 2 * car.halfWidth.At(end.x) - .02f);
      mesh.Quad({side * x, low, end.x}, {out, low + .15f, end.x}, {out, end.y, end.x},
                {side * x, end.y, end.x}, {0, low, 2 * end.x});
    }
  });
}

// Whoever crashes rolls over, and is seen from below.
void CarMaker::Floor() {
  struct Edge {
    float aside, height, along;
  };
  auto across = [](const Section& s) { return Edge{s.points[6].x, s.points[6].y, s.points[6].z}; };
  std::vector<Edge> edges = {across(EndSection(true))};
  for (float axle : {-wheelAlong, wheelAlong}) {
    if (car.freeWheels) continue;
    // Four edges per axle: sill, step in, step out, sill. The floor gets narrow between the wheels
    // and leaves their houses open.
    const Edge behind = across(SectionAt(axle - ArchRadius(axle))),
               ahead = across(SectionAt(axle + ArchRadius(axle)));
    const float between = car.width * .33f;  // the wheels
    edges.insert(
        edges.end(),
        {behind, {between, behind.height, behind.along}, {between, ahead.height, ahead.along}, ahead});
  }
  edges.push_back(across(EndSection(false)));
  Paint(0x2b2e38);
  mesh.occlusion = .6f;
  for (size_t i = 0; i + 1 < edges.size(); i++) {
    const Edge &a = edges[i], &b = edges[i + 1];
    // A step in or out has both edges at the same place along the car and would make a face
    // without area. The point 9 m up turns the others downwards.
    if (a.along < b.along)
      mesh.Quad({-a.aside, a.height, a.along}, {a.aside, a.height, a.along}, {b.aside, b.height, b.along},
                {-b.aside, b.height, b.along}, {0, 9, a.along});
  }
}

// Closes the loft with a grid of four rows and, from -2 to 2, four columns. From afar the nose is
// left out and the tail has two columns.
void CarMaker::EndStrip(bool rear) {
  if (far && !rear) return;
  const EndFace& face = rear ? car.tail : car.nose;
  Section section = EndSection(rear);
  float inwards = rear ? 1 : -1;
  auto corner = [&](int row, int column) {  // columns run from -2 to 2
    static const float across[3] = {0, .62f, 1}, bulge[3] = {1, .7f, 0};
    int k = std::abs(column);
    float side = column < 0 ? -1 : 1;
    // The inner corners of the top row come straight from the end section, where the bonnet ends,
    // so that face and bonnet share an edge.
    if (row == 2 && k < 2) return Vec3{section.points[k].x * side, section.points[k].y, section.points[k].z};
    Vec3 p = section.points[row];
    return Vec3{p.x * across[k] * side, p.y, p.z - inwards * face.bulge * bulge[k]};
  };
  int stride = far ? 2 : 1;
  for (int row = 2; row < 6; row++)
    for (int column = -2; column < 2; column += stride) {
      if (row == 5 && !car.paintedSill)
        Paint(0x15161b, 0, .14f);
      else if (rear && row == 3 && car.blackTail)
        Paint(0x0d0e13, 0, .47f);
      else
        PaintBody();
      mesh.occlusion = row == 5 ? .6f : row == 4 ? .8f : 1;
      mesh.Quad(corner(row, column), corner(row, column + stride), corner(row + 1, column + stride),
                corner(row + 1, column), {0, corner(row, column).y, 0});
    }
  mesh.occlusion = 1;
}

// --- What lies on the surface

// How deep the tail or nose lies at a place on it.
float CarMaker::FaceDepth(bool rear, float x, float y) const {
  const EndFace& face = rear ? car.tail : car.nose;
  int i = 0;
  while (i < 3 && y < face.height[i + 1]) i++;
  float t = Clamp((y - face.height[i]) / (face.height[i + 1] - face.height[i] + 1e-5f), 0, 1);
  float across = Clamp(std::abs(x) / Mix(face.halfWidth[i], face.halfWidth[i + 1], t), 0, 1);
  float bulge = across < .62f ? Mix(1, .7f, across / .62f) : Mix(.7f, 0, (across - .62f) / .38f);
  float inwards = rear ? 1 : -1;
  return inwards * (Mix(face.depth[i], face.depth[i + 1], t) - face.bulge * bulge - car.length / 2);
}

void CarMaker::Patch(bool rear, const std::vector<Vec2>& polygon, uint32_t color, float glow, float gloss,
                     float lift, bool bothSides) {
  Paint(color, glow, gloss);
  LayPatch(rear, polygon, lift, bothSides);
}

// Lays a flat outline, given as across and up, onto the bulging face. Each piece is drawn as a fan
// from its first corner, so the outline has to be convex. With bothSides it is repeated mirrored.
void CarMaker::LayPatch(bool rear, const std::vector<Vec2>& polygon, float lift, bool bothSides) {
  const EndFace& face = rear ? car.tail : car.nose;
  float inwards = rear ? 1 : -1;
  auto lay = [&](const std::vector<Vec2>& part, float flatZ) {
    for (float side : {1.f, -1.f}) {
      if (side < 0 && !bothSides) continue;
      auto corner = [&](Vec2 p) {
        return Vec3{p.x * side, p.y, far ? flatZ : FaceDepth(rear, p.x, p.y) - inwards * lift};
      };
      for (size_t i = 1; i + 1 < part.size(); i++)
        mesh.Triangle(corner(part[0]), corner(part[i]), corner(part[i + 1]),
                      {corner(part[0]).x, part[0].y, 0});
    }
  };
  if (far) {
    Vec2 middle(0);
    for (Vec2 p : polygon) middle = {middle.x + p.x / polygon.size(), middle.y + p.y / polygon.size()};
    // One flat piece at the depth of its mean corner, .05 out instead of lift, as it doesn't
    // follow the bulge.
    lay(polygon, FaceDepth(rear, middle.x, middle.y) - inwards * .05f);
    return;
  }
  // Cut at the strip's own edges, so that it never sinks in.
  for (int row = 0; row < 4; row++) {
    std::vector<Vec2> level = polygon;
    // The top and bottom bands stay open outwards, so nothing of a patch that reaches past the
    // face is lost. Bands it doesn't touch come out empty and draw nothing.
    if (row < 3) level = Cut(level, &Vec2::y, face.height[row + 1], false);
    if (row > 0) level = Cut(level, &Vec2::y, face.height[row], true);
    // Where EndStrip has its inner columns, averaged over the band.
    float fold = .62f * (face.halfWidth[row] + face.halfWidth[row + 1]) / 2;
    lay(Cut(level, &Vec2::x, -fold, true), 0);
    lay(Cut(Cut(level, &Vec2::x, -fold, false), &Vec2::x, 0, true), 0);
    lay(Cut(Cut(level, &Vec2::x, 0, false), &Vec2::x, fold, true), 0);
    lay(Cut(level, &Vec2::x, fold, false), 0);
  }
}

std::vector<Vec2> CarMaker::Disc(Vec2 centre, float radius) const {
  std::vector<Vec2> corners;
  int count = far ? 4 : near && radius > .07f ? 8 : 6;
  for (int i = 0; i < count; i++) {
    // Half a step of turn makes the four corners an upright square: a radius of .1 puts them at
    // about .07 each way.
    float angle = 2 * pi * (i + .5f) / count;
    corners.push_back(centre + radius * Vec2(std::cos(angle), std::sin(angle)));
  }
  return corners;
}

// Cut at the body's own edges, too.
void CarMaker::SidePatch(float from, Vec2 heights, float to, Vec2 heightsThere) {
  // Lays a band on the flank between two places along the car, from must be less than to. Each
  // pair of heights is low, then high, and is blended on the way.
  constexpr float lift = .012f;
  std::vector<float> stations = {from};
  for (float z : Stations())
    if (z > from + .01f && z < to - .01f) stations.push_back(z);
  stations.push_back(to);
  // Where the patch crosses the rows of a section.
  auto levels = [&](float z) {
    Section s = SectionAt(z);
    Vec2 range = heights + (heightsThere - heights) * ((z - from) / (to - from));
    std::array<Vec3, 4> points;
    for (int row = 3; row < 7; row++) {
      // Corners of the section beyond the band move to its border: .8, .6, .4, .2 in a band from
      // .3 to .7 become .7, .6, .4, .3. So the patch bends where the body does.
      float y = Clamp(s.points[row].y, range.x, range.y);
      int upper = 3;
      while (upper < 5 && y < s.points[upper + 1].y) upper++;
      Vec3 high = s.points[upper], low = s.points[upper + 1];
      float t = Clamp((high.y - y) / (high.y - low.y + 1e-5f), 0, 1);
      points[size_t(row - 3)] = {Mix(high.x, low.x, t) + lift, y, z};
    }
    return points;
  };
  for (size_t i = 0; i + 1 < stations.size(); i++) {
    auto a = levels(stations[i]), b = levels(stations[i + 1]);
    for (size_t k = 0; k < 3; k++) {
      // Strips that were squeezed flat by this, with less than .004 of height at both ends
      // together, are skipped.
      if (a[k].y - a[k + 1].y + b[k].y - b[k + 1].y < .004f) continue;
      BothSides([&](float side) {
        Vec3 flip{side, 1, 1};
        mesh.Quad(a[k] * flip, b[k] * flip, b[k + 1] * flip, a[k + 1] * flip, {0, a[k].y, a[k].z});
      });
    }
  }
}

void CarMaker::Highlights() {
  PaintBody(.59f, .42f);  // a thin light line where the tail folds
  const EndFace& tail = car.tail;
  float y = tail.height[3] + .012f, width = tail.halfWidth[3] * .985f;
  LayPatch(true, {{0, y}, {width, y}, {width, y - .016f}, {0, y - .016f}}, .007f, true);
  if (car.roof <= 0) return;

  // A place on the rear window: u across from -1 to 1, v from the foot to the roof. It repeats the
  // .025 and .035 of SectionAt and adds .010, so that the gleam lies just above the glass.
  auto glass = [&](float u, float v) {
    float foot = Deck(car.cabin[0]);
    return Vec3{u * Mix(car.glassHalfWidth, car.roofHalfWidth, v),
                Mix(foot, car.roof - .025f, v) - .035f * v * std::abs(u) + .010f,
                Mix(car.cabin[0], car.cabin[1], v)};
  };
  Paint(0x35506e, 0, .43f);
  for (Vec2 gleam : {Vec2{-.62f, -.30f}, Vec2{-.18f, -.08f}})
    mesh.Quad(glass(gleam.x, .10f), glass(gleam.y, .10f), glass(gleam.y + .42f, .93f),
              glass(gleam.x + .42f, .93f), {0, 0, 0});
}

// --- Parts

void CarMaker::Pipes(float x, float y, float radius, float z) {
  if (far) return;
  int count = !near ? 4 : radius > .07f ? 8 : 6;
  BothSides([&](float side) {
    Vec3 centre{side * x, y, z};
    for (int i = 0; i < count; i++) {
      auto ring = [&](int k, float r) {
        float a = 2 * pi * k / count;
        // k = count gives the angle of k = 0 again and closes the ring.
        return centre + Vec3{r * std::cos(a), r * std::sin(a), 0};
      };
      Vec3 a = ring(i, radius), b = ring(i + 1, radius), depth{0, 0, .14f}, behind = centre + Vec3{0, 0, 1};
      if (2 * i < count) {  // the lower half is never seen
        Paint(0xaab0bc, 0, .47f);
        mesh.Quad(a, b, b + depth, a + depth, centre + depth * .5f);
      }
      if (near) {
        Paint(0xe6e9f2, 0, .35f);
        mesh.Quad(a, b, ring(i + 1, radius * .74f), ring(i, radius * .74f), behind);
      }
      Paint(0x08080c);
      mesh.Triangle(ring(i, radius * .74f), ring(i + 1, radius * .74f), centre + Vec3{0, 0, .04f}, behind);
    }
  });
}

void CarMaker::Plate(float y) {
  if (far) return;
  auto rectangle = [&](float x, float halfWidth, float halfHeight) -> std::vector<Vec2> {
    return {{x - halfWidth, y - halfHeight},
            {x + halfWidth, y - halfHeight},
            {x + halfWidth, y + halfHeight},
            {x - halfWidth, y + halfHeight}};
  };
  Patch(true, rectangle(0, .24f, .055f), 0xf2f2ea, .16f, 0, .018f, false);
  // The blocks lie .024 out, the plate .018, so they don't fight for the same depth.
  if (near)
    for (float x : {-.15f, -.05f, .05f, .15f})
      Patch(true, rectangle(x, .026f, .03f), 0x23252e, 0, 0, .024f, false);
}

void CarMaker::Mirrors(float z) {
  if (!near) return;
  PaintBody();
  Vec3 shoulder = SectionAt(z).points[3];
  BothSides([&](float side) {
    mesh.Box({side * (shoulder.x + .03f), shoulder.y + .07f, z}, {.12f, .06f, .07f}, MeshBuilder::NoBottom,
             .8f);
  });
}

void CarMaker::Stripes(float from, float to) {
  if (!near) return;
  constexpr int steps = 3;
  BothSides([&](float side) {
    // Several short pieces, since the deck is curved and one long piece would cut into it.
    for (int i = 0; i < steps; i++) {
      float a = Mix(from, to, float(i) / steps), b = Mix(from, to, float(i + 1) / steps);
      float ya = Deck(a) + .008f, yb = Deck(b) + .008f;
      mesh.Quad({side * .07f, ya, a}, {side * .07f, yb, b}, {side * .25f, yb - .004f, b},
                {side * .25f, ya - .004f, a}, {0, 0, a});
    }
  });
}

void CarMaker::RoofStripes() {
  if (!near) return;
  // One flat piece will do here: car.roof is the highest level, and the roof only sinks from
  // there.
  const float y = car.roof + .004f, from = car.cabin[1] + .01f, to = car.cabin[2] - .01f;
  BothSides([&](float side) {
    mesh.Quad({side * .07f, y, from}, {side * .07f, y, to}, {side * .25f, y - .004f, to},
              {side * .25f, y - .004f, from}, {0, 0, from});
  });
}

// z is the rear edge, and the chord runs forward from it. Legs hang down from the wing by their
// length; with 0 there are none.
void CarMaker::Wing(float y, float z, float halfWidth, float chord, float legs, uint32_t color) {
  if (far) {
    Paint(color, 0, .3f);
    mesh.Quad({-halfWidth, y, z}, {halfWidth, y, z}, {halfWidth, y + .02f, z + chord},
              {-halfWidth, y + .02f, z + chord}, {0, 0, z});
    return;
  }
  Paint(color, 0, .51f);
  mesh.Box({0, y, z + chord / 2}, {halfWidth, .016f, chord / 2}, MeshBuilder::NoBottom);
  BothSides([&](float side) {
    if (legs > 0) {
      Paint(0x121319);
      mesh.Box({side * halfWidth * .5f, y - legs / 2, z + chord * .75f}, {.018f, legs / 2, .06f},
               MeshBuilder::NoEnds);
    }
    // Leaves only the lambda, so the other side still gets its leg.
    if (!near) return;
    PaintBody();
    mesh.Box({side * (halfWidth + .01f), y - .015f, z + chord / 2 + .01f}, {.014f, .085f, chord / 2 + .04f},
             MeshBuilder::NoBottom);
  });
}

void CarMaker::Splitter(uint32_t color) {
  if (far) return;
  Paint(color, 0, .2f);
  float y = car.nose.height[4] + .015f, width = car.nose.halfWidth[3],
        middle = NoseEnd() + car.nose.bulge + .05f;
  float side = NoseEnd() - car.nose.depth[3] + .03f, back = NoseEnd() - .35f;
  Vec3 low{0, 0, back};
  // Both halves start at the same point in the middle, so they meet without a gap.
  BothSides([&](float s) {
    Vec3 a{0, y, middle}, b{s * width * .7f, y, side + car.nose.bulge * .6f}, c{s * (width + .04f), y, back};
    Vec3 thick{0, .035f, 0};
    mesh.Triangle(a, b, c, low);
    mesh.Triangle(a, c, {0, y, back}, low);
    mesh.Quad(a, b, b - thick, a - thick, {0, y, 0});
    mesh.Quad(b, c, c - thick, b - thick, {0, y, 0});
  });
}

void CarMaker::Skirts(uint32_t color) {
  if (far) return;
  Paint(color, 0, .2f);
  // Ends .03 short of the arches: with wheels at 1.25 and a radius of .4 it reaches .82 each way.
  float reach = wheelAlong - ArchRadius(1) - .03f, y = car.sill.At(0);
  BothSides([&](float side) {
    float x = side * car.width / 2 * car.halfWidth.At(0), out = x + side * .05f;
    mesh.Quad({x, y + .07f, -reach}, {x, y + .07f, reach}, {out, y - .01f, reach}, {out, y - .01f, -reach},
              {0, y, 0});
    mesh.Quad({out, y - .01f, -reach}, {out, y - .01f, reach}, {out, y - .05f, reach},
              {out, y - .05f, -reach}, {0, y, 0});
  });
}

void CarMaker::Scoop(float z, float halfWidth, float height, float length) {
  if (far) return;
  // Below the lower of the two ends of the deck, so that the sides sink in and leave no gap.
  float low = std::min(Deck(z - length / 2), Deck(z + length / 2)) - .02f, front = z + length / 2;
  float top = Deck(z) + height;
  auto at = [&](float x, float y, float along) { return Vec3{x * halfWidth, y, along}; };
  PaintBody();
  Vec3 inside{0, low, z};
  mesh.Quad(at(-1, top, front), at(1, top, front), at(.8f, Deck(z - length / 2), z - length / 2),
            at(-.8f, Deck(z - length / 2), z - length / 2), inside);
  BothSides([&](float side) {
    mesh.Triangle(at(side, top, front), at(side, low, front), at(side * .8f, low, z - length / 2), inside);
  });
  Paint(0x08090c);
  mesh.Quad(at(-1, top, front), at(1, top, front), at(1, low, front), at(-1, low, front), inside);
}

// Draws a flat outline in a tilted frame: lean 0 stands upright, more tips the top forwards, and a
// side of -1 mirrors it.
void CarMaker::Sign(Vec3 place, float lean, const std::vector<Vec2>& outline, float thickness, float side) {
  const float up = std::cos(lean), ahead = std::sin(lean);
  mesh.place = Frame({side, 0, 0}, {0, up, ahead}, {0, -ahead, up}, place);
  mesh.Slab(outline, 0, thickness,
            far || thickness == 0       ? MeshBuilder::OneFace
            : near && thickness > .025f ? MeshBuilder::AndRim
                                        : MeshBuilder::BothFaces);
  // Back to the car's own frame, or whatever is drawn next would land on the sign.
  mesh.place = Mat4(1);
}

void CarMaker::Badge(Vec3 place, const std::vector<Vec2>& outline) {
  // Half a turn faces the badge backwards but also puts it upside down, hence the flipped outline.
  Sign(place, pi, Scaled(outline, 1, -1), 0);
}

void CarMaker::Windscreen(float z, float halfWidth, float height, float lean) {
  float foot = car.shoulder.At(z), narrow = halfWidth * .86f;
  Vec3 a{-halfWidth, foot, z}, b{halfWidth, foot, z}, c{narrow, foot + height, z - lean},
      d{-narrow, foot + height, z - lean};
  PaintUpwards(0x0b1420, 0x35506e, foot, foot + height);
  mesh.SetGloss(.45f);
  // Drawn twice with the inner point behind and then ahead, so the glass shows from both sides.
  mesh.Quad(a, b, c, d, {0, foot, z - 5});
  mesh.Quad(a, b, c, d, {0, foot, z + 5});
  if (far) return;
  PaintBody();
  mesh.Beam(d, c, .018f, .018f);
  Bars(b, c, .018f);
}

void CarMaker::Driver(Vec3 head, uint32_t helmet, uint32_t suit) {
  Paint(helmet, 0, .5f);
  if (far) {
    mesh.Box(head, {.12f, .13f, .13f}, MeshBuilder::NoBottom, .7f);
    return;
  }
  Paint(suit);
  mesh.Box(head - Vec3{0, .34f, .02f}, {.21f, .16f, .12f}, MeshBuilder::NoBottom, .7f);
  Paint(helmet, 0, .5f);
  mesh.Lathe(head, 6, {{.09f, -.15f}, {.145f, -.03f}, {.12f, .09f}, {0, .15f}});
  if (!near) return;
  Paint(0x10141c, 0, .5f);
  // The visor ends .15 ahead of the head's middle, just outside the helmet's widest radius of
  // .145.
  mesh.Box(head + Vec3{0, 0, .09f}, {.105f, .045f, .06f}, MeshBuilder::NoBottom);
}

void CarMaker::Bars(Vec3 from, Vec3 to, float thickness) {
  BothSides([&](float side) {
    mesh.Beam({from.x * side, from.y, from.z}, {to.x * side, to.y, to.z}, thickness, thickness);
  });
}

}  // namespace models
