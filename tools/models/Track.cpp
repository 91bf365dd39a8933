/*
 * Turns the line of a road plan into slices 2 m apart, each with a centre and three directions,
 * and answers where things on or beside the road stand. The constructor fills the slices first and
 * then measures how much ground each side may use before it meets another stretch. Places between
 * slices are mixed from the two neighbours. RoadStrip and GroundStrip make meshes from these
 * answers: the road from ready cross-sections, the ground from a grid of corners that keeps within
 * the free ground and leaves out bridges.
 */
#include "tools/models/Track.h"

#include <algorithm>

namespace models {

// In metres. The first must be a multiple of Track::step, as FindFreeGround takes whole slices;
// the second is what a side gets when no other stretch is near.
static constexpr float freeStep = 10, mostFree = 90;
static constexpr float ownStretch = 150;  // metres along the road that count as the same place
static constexpr float clearance = 4.5f;  // metres from a road to one above it

Track::Track(const RoadPlan& plan, float height) : looped_(plan.looped) {
  std::vector<Vec3> line = plan.Line();
  int last = int(line.size()) - 1;
  // The last point of a loop repeats the first, so indices wrap by the number of points less one:
  // -1 gives the last but one. An open line holds its end points instead.
  auto point = [&](int i) {
    if (looped_) return line[size_t((i + last) % last)];
    return line[size_t(std::clamp(i, 0, last))];
  };
  // The angle from z towards x, between -pi and pi. Two headings can differ by a full turn too
  // much, which the remainder below takes out.
  auto heading = [&](int i) {
    Vec3 way = point(i + 1) - point(i - 1);
    return std::atan2(way.x, way.z);
  };
  for (int i = 0; i <= last; ++i) {
    Vec3 forward = Normalize(point(i + 1) - point(i - 1));
    // The lean follows the bend over a few metres.
    float bend = std::remainder(heading(i + 5) - heading(i - 5), 2 * pi) / (10 * step);
    // Radians of lean from radians of bend a metre: a radius of 100 m gives .01 * 9 = .09, and
    // below about 64 m the limit of .14 holds. A bend to the right is positive and lowers the
    // right edge.
    float lean = Clamp(bend * 9, -.14f, .14f);
    Vec3 level = Normalize(cross(engine::up, forward));
    Vec3 right = Normalize(level * std::cos(lean) - cross(forward, level) * std::sin(lean));
    slices_.push_back({line[size_t(i)] + Vec3{0, height, 0}, forward, right, cross(forward, right)});
  }
  // Needs all slices, as it compares each place with the whole track.
  FindFreeGround();
}

// On a loop the shorter way round counts: at a length of 1000 m, 20 and 980 are 40 m apart.
float Track::TrackDistance(float a, float b) const {
  float distance = std::abs(a - b);
  return looped_ ? std::min(distance, Length() - distance) : distance;
}

void Track::FindFreeGround() {
  constexpr int skip = int(freeStep / step);
  for (int i = 0; i * skip < int(slices_.size()); ++i) {
    const RoadSlice& here = slices_[size_t(i * skip)];
    Vec3 right = Level(here.right), forward = Level(here.forward);
    float free[2] = {mostFree, mostFree};
    for (int k = 0; k < int(slices_.size()); k += 2) {
      // Without this the road just ahead and behind would count as another stretch and take all
      // the ground.
      if (TrackDistance(i * freeStep, k * step) < ownStretch) continue;
      Vec3 way = slices_[size_t(k)].centre - here.centre;
      if (way.y > clearance || std::abs(dot(way, forward)) > 14) continue;  // that one is the bridge
      // Positive to the right. With 40 m between two roads at like height, each side gets 40 / 2 -
      // 5.5 = 14.5 m. If the other lies more than 4.5 m lower, this one gets 40 - 11 - 4 = 25 m.
      float aside = dot(way, right);
      // Both have a share of what lies between them.
      float share =
          way.y < -clearance ? std::abs(aside) - 2 * halfWidth - 4 : std::abs(aside) / 2 - halfWidth;
      float& side = free[aside > 0];
      side = std::min(side, std::max(share, 0.f));
      // Closer than 17 m there is no room for ground on either side, and IsBridge becomes true. A
      // stretch high above was skipped before, so the lower road keeps its ground.
      if (std::abs(aside) < 2 * halfWidth + 6) free[0] = free[1] = 0;
    }
    free_[0].push_back(free[0]);
    free_[1].push_back(free[1]);
  }
}

float Track::Free(int side, float along) const {
  const std::vector<float>& free = free_[side > 0];
  if (looped_) along = engine::Repeat(along, Length());
  // Ends just short of the last sample, so that the next index exists. At 34 m the samples of 30
  // and 40 m are read, and the smaller one counts, so that ground never uses a gap that closes in
  // between.
  float place = Clamp(along / freeStep, 0, free.size() - 1.001f);
  return std::min(free[size_t(place)], free[size_t(place) + 1]);
}

bool Track::IsOnOtherStretch(Vec3 place, float along, float margin) const {
  float reach = halfWidth + margin;
  for (size_t k = 0; k < slices_.size(); k += 2) {
    Vec3 way = place - slices_[k].centre;
    // Only the distance on the map counts, so height makes no difference.
    if (way.x * way.x + way.z * way.z < reach * reach && TrackDistance(along, k * step) > ownStretch)
      return true;
  }
  return false;
}

RoadSlice Track::At(float along) const {
  if (looped_) along = engine::Repeat(along, Length());
  // Metres to slices: 7 m is 3.5, halfway between slices 3 and 4. The limit keeps the second index
  // inside; past the ends of an open track the end slices hold.
  float place = Clamp(along / step, 0, slices_.size() - 1.001f);
  const RoadSlice &a = slices_[int(place)], &b = slices_[int(place) + 1];
  float t = place - int(place);
  return {Mix(a.centre, b.centre, t), Normalize(Mix(a.forward, b.forward, t)),
          Normalize(Mix(a.right, b.right, t)), Normalize(Mix(a.up, b.up, t))};
}

Vec3 Track::OnRoad(float along, float across, float height) const {
  RoadSlice road = At(along);
  return road.centre + road.right * across + road.up * height;
}

Mat4 Track::PlaceOnRoad(float along, float across) const {
  RoadSlice road = At(along);
  return Frame(road.right, road.up, road.forward, OnRoad(along, across));
}

CrossSection Track::SectionAt(float along) const {
  // Closer together near the edges: 0, 2.2, 4.4 and 5.5 m from the middle. The fourth must stay 0,
  // since RoadStrip measures from it.
  static constexpr float shares[7] = {-1, -.8f, -.4f, 0, .4f, .8f, 1};
  CrossSection section{.up = At(along).up, .along = along};
  for (int i = 0; i < 7; ++i) section.points[i] = OnRoad(along, shares[i] * halfWidth);
  return section;
}

// Starts at the edge of the leaning road and goes on level from there, so the ground meets the
// road. At the full lean an edge lies about .77 m above or below the middle.
Vec3 Track::Beside(int side, float along, float out, float height) const {
  RoadSlice road = At(along);
  return road.centre + road.right * (side * halfWidth) + Level(road.right) * (side * out) +
         Vec3{0, height, 0};
}

Mat4 Track::PlaceBeside(int side, float along, float out, float height, float turn) const {
  RoadSlice road = At(along);
  Vec3 right = Level(road.right), forward = Level(road.forward);
  float c = std::cos(turn), s = std::sin(turn);
  // A positive turn swings forward towards the right.
  return Frame(right * c - forward * s, {0, 1, 0}, forward * c + right * s, Beside(side, along, out, height));
}

Mat4 Track::PlaceAcross(float along, float across, float height, float turn) const {
  // Converts from the road's middle to its edge: -7.5 becomes side -1 and 2 m out. On the road
  // itself `out` is negative.
  int side = across < 0 ? -1 : 1;
  return PlaceBeside(side, along, std::abs(across) - halfWidth, height, turn);
}

engine::Ref<engine::Mesh> RoadStrip(const std::vector<CrossSection>& sections, const Mat4& own) {
  Mat4 toOwn = glm::inverse(own);
  std::vector<engine::Vertex> vertices;
  std::vector<uint32_t> indices;
  constexpr uint32_t columns = 7;
  for (const CrossSection& section : sections) {
    Vec3 middle = section.points[columns / 2];
    for (uint32_t i = 0; i < columns; ++i) {
      engine::Vertex v;
      v.position = Point(toOwn, section.points[i]);
      // Turned by the same matrix as the points, which keeps it upright on the road as long as
      // `own` doesn't stretch.
      v.SetNormal(glm::mat3(toOwn) * section.up);
      v.uv = {glm::distance(section.points[i], middle) * (i < columns / 2 ? -1 : 1), section.along};
      vertices.push_back(v);
    }
  }
  // Written with row + 1, since sections.size() - 1 would wrap round for an empty list.
  for (uint32_t row = 0; row + 1 < sections.size(); ++row) {
    for (uint32_t column = 0; column + 1 < columns; ++column) {
      uint32_t a = row * columns + column, b = a + columns;
      indices.insert(indices.end(), {a, a + 1, b + 1, a, b + 1, b});
    }
  }
  auto mesh = engine::New<engine::Mesh>();
  mesh->Set(std::move(vertices), std::move(indices));
  return mesh;
}

void GroundStrip(MeshBuilder& mesh, const Track& track, float from, float step, int side,
                 std::vector<float> columns, const GroundShape& shape, const GroundColor& color) {
  // A hill gets a steep outer side, or a later bend looks into it from behind.
  float last = columns.back();
  bool closed = last > 60;
  if (closed) columns.push_back(last + 14);

  // Depends only on the place along, the column and the side, so neighbouring pieces get the same
  // corners where they meet. The first column must lie within 3 m, as the unevenness reads the
  // column before.
  auto corner = [&](int row, size_t column) {
    float along = from + row * step, out = columns[column];
    if (out > 3 && !(closed && column + 1 == columns.size())) {  // uneven, so that no straight seams show
      float width = columns[std::min(column + 1, columns.size() - 1)] - columns[column - 1];
      out += (Hash(int(std::lrint(along * 8)), int(column) * 7 + side) - .5f) * .25f * width;
    }
    // After the unevenness, which could otherwise push a corner into another stretch's ground.
    out = std::min(out, track.Free(side, along));
    Vec2 p = shape(side, std::min(out, last), along);
    // The added column takes the shape at the last nominal place and drops 45 m over 14 m from
    // there.
    if (closed && column + 1 == columns.size()) p = {p.x + 14, p.y - 45};
    return track.Beside(side, along, p.x, p.y);
  };
  int rows = int(std::lrint(pieceLength / step));
  for (int row = 0; row < rows; row++) {
    // One end on a bridge is enough to leave out the row.
    if (track.IsBridge(from + row * step) || track.IsBridge(from + (row + 1) * step)) continue;
    for (size_t column = 0; column + 1 < columns.size(); column++) {
      Vec3 a = corner(row, column), b = corner(row + 1, column), c = corner(row + 1, column + 1);
      Vec3 d = corner(row, column + 1), below = (a + c) * .5f - Vec3{0, 500, 0};
      // The colour goes by the nominal place, not the uneven one, so its bands follow the columns.
      float along = from + (row + .5f) * step, out = (columns[column] + columns[column + 1]) / 2;
      auto facet = [&](Vec3 x, Vec3 y, Vec3 z) {
        Vec3 normal = Normalize(cross(z - x, y - x));
        if (normal.y < 0) normal = -normal;
        float height = (x.y + y.y + z.y) / 3 - track.At(along).centre.y;
        mesh.Paint(color(side, out, along, normal, height));
        mesh.Triangle(x, y, z, below);
      };
      // The diagonal changes from one field to the next, so that the facets form no continuous
      // slanting lines.
      if ((row + column) % 2) {
        facet(a, b, c);
        facet(a, c, d);
      } else {
        facet(a, b, d);
        facet(b, c, d);
      }
    }
  }
}

}  // namespace models
