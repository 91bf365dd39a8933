/*
 * Records where an object has been and builds a band through those places. Each late update drops
 * places that are too old from the back and adds the present one at the front; Face then turns
 * them into a mesh for one camera. The mesh is in world coordinates, hence the identity matrix
 * from ToWorld.
 */
#include "engine/render/Trail.h"

#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Quads.h"
#include "engine/scene/Transform.h"

namespace engine {

REFLECT(Trail) {
  BASE(Renderer);
  FIELD(lifetime);
  FIELD(minDistance);
  FIELD(width);
  FIELD(startColor);
  FIELD(endColor);
  FIELD(glow);
  FIELD(flat);
  FIELD(emitting);
}

void Trail::Clear() { points_.clear(); }
void Trail::Deactivated() {
  Renderer::Deactivated();
  Clear();
}

void Trail::OnLateUpdate() {
  if (points_.empty() && !emitting) {
    wasEmitting_ = false;
    return;
  }
  // Starting again from 0 is possible only while no point holds an older time of birth.
  time_ = points_.empty() ? 0 : time_ + Time::Step();
  while (!points_.empty() && AgeOf(points_.back()) >= lifetime) points_.pop_back();
  // Exchanged before the return below, so that switching off is noted too.
  const bool begins = !std::exchange(wasEmitting_, emitting);
  if (!emitting || lifetime <= 0) return;
  Vec3 place = transform().Position();
  if (begins || points_.empty() || glm::distance(points_.front().place, place) >= minDistance)
    points_.push_front({place, transform().Right(), time_, begins});
}

Bounds Trail::WorldBounds() const {
  Vec3 reach(std::max(width.x, width.y));
  Bounds bounds{transform().Position(), reach};
  for (const Point& point : points_) bounds.Encapsulate({point.place, reach});
  return bounds;
}

Mat4 Trail::ToWorld(Vec3) const { return Mat4(1); }
const Mesh* Trail::DrawnMesh() const { return points_.size() > 1 && drawn_ ? &*drawn_ : nullptr; }

void Trail::Face(const Camera& camera) {
  if (points_.size() < 2) return;
  if (!drawn_) drawn_ = New<Mesh>();
  Vec3 eye = camera.transform().Position();
  auto side = [&](size_t i) {
    const Point& point = points_[i];
    float half = engine::Lerp(width.x, width.y, AgeOf(point) / lifetime) / 2;
    if (flat) return point.side * half;
    // At either end the point itself stands in for the missing neighbour.
    Vec3 along = points_[i ? i - 1 : 0].place - points_[std::min(i + 1, points_.size() - 1)].place;
    return Normalize(glm::cross(along, point.place - eye)) * half;
  };
  Quads quads;
  Vec3 before = side(0);
  for (size_t i = 1; i < points_.size(); ++i) {
    Vec3 here = side(i), a = points_[i - 1].place, b = points_[i].place;
    float from = AgeOf(points_[i - 1]) / lifetime, to = AgeOf(points_[i]) / lifetime;
    // The newer point of the pair began a band, so nothing joins it to the older one.
    if (!points_[i - 1].begins)
      quads.AddBand({a - before, a + before, b + here, b - here}, engine::Lerp(startColor, endColor, from),
                    engine::Lerp(startColor, endColor, to), from, to, glow);
    before = here;
  }
  quads.MoveTo(*drawn_);
}

}  // namespace engine
