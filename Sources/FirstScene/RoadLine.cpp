/*
 * Gathers the middle line of a road from the vertices of its models, sorts it by distance, and
 * answers where a given metre lies. The constructor fills points_ once, and At only reads it.
 * OnRoad builds on At by stepping sideways and up from the middle.
 */
#include "Sources/FirstScene/RoadLine.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

using namespace engine;

RoadLine::RoadLine(const SceneObject& track) {
  for (const Ref<MeshRenderer>& piece : track.GetAllInChildren<MeshRenderer>()) {
    if (piece->Name() != "Surface") continue;
    const Mesh& mesh = *piece->GetMesh();
    const Transform& place = piece->transform();
    for (uint32_t index : mesh.Indices(0)) {  // its road: texture coordinates are metres across and along
      const Vertex& v = mesh.Vertices()[index];
      // Only vertices in the middle of the road count, those at most 1 cm to either side of zero.
      if (std::abs(v.uv.x) > .01f) continue;
      Vec3 up = place.DirectionToWorld(Vec3(v.normal[0], v.normal[1], v.normal[2]) / 127.f);
      points_.push_back({v.uv.y, place.PointToWorld(v.position), up});
    }
  }
  std::ranges::sort(points_, {}, &Point::along);
  // Triangles share vertices, so the same point turns up repeatedly. Keeping points at least 10 cm
  // apart also keeps the division in At away from zero.
  auto same = [](const Point& a, const Point& b) { return b.along - a.along < .1f; };
  points_.erase(std::unique(points_.begin(), points_.end(), same), points_.end());
}

RoadLine::Place RoadLine::At(float along) const {
  auto after = std::ranges::upper_bound(points_, along, {}, &Point::along);
  // The segment starts at point 1 at the earliest and at the third from last at the latest, since
  // wayAt needs a neighbour on both sides. With points every 10 m from 0, metre 25 gives i = 2 and
  // t = 0.5. Metre 3 gives i = 1 and t = -0.7, so the centre runs on straight beyond the segment.
  size_t i = std::clamp<ptrdiff_t>(after - points_.begin(), 2, points_.size() - 2) - 1;
  const Point &a = points_[i], &b = points_[i + 1];
  float t = (along - a.along) / (b.along - a.along);
  // The direction turns evenly from point to point.
  auto wayAt = [&](size_t k) { return Normalize(points_[k + 1].centre - points_[k - 1].centre); };
  Vec3 forward = Lerp(wayAt(i), i + 2 < points_.size() ? wayAt(i + 1) : wayAt(i), t);
  // Two cross products make the three directions perpendicular to each other, even where the
  // road's normal isn't quite at right angles to the way ahead.
  Vec3 right = Normalize(glm::cross(Lerp(a.up, b.up, t), forward));
  forward = Normalize(forward);
  return {LerpUnclamped(a.centre, b.centre, t), forward, right, glm::cross(forward, right)};
}

Vec3 RoadLine::OnRoad(float along, float across, float height) const {
  Place place = At(along);
  return place.centre + place.right * across + place.up * height;
}
