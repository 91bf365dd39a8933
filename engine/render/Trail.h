// A band that a moving object leaves behind.
#pragma once

#include <deque>

#include "engine/render/Renderer.h"
#include "engine/scene/OnlySeen.h"

namespace engine {

class Trail : public Renderer, public OnlySeen {
 public:
  float lifetime = 0.5f;     // seconds that a place of it is seen
  float minDistance = 0.1f;  // metres between two places
  Vec2 width{0.2f, 0};       // at the object and at the end, metres
  Color startColor{1, 1, 1, 1}, endColor{1, 1, 1, 0};
  float glow = 0;
  bool flat = false;     // lies on the ground, or else turns towards the camera
  bool emitting = true;  // whoever switches it on again begins a new band

  void Clear();
  int PointCount() const { return int(points_.size()); }

  Bounds WorldBounds() const override;
  const Mesh* DrawnMesh() const override;
  Mat4 ToWorld(Vec3 eye) const override;
  void Face(const Camera& camera) override;

 protected:
  void OnLateUpdate() override;
  void Deactivated() override;

 private:
  struct Point {
    Vec3 place, side;
    float born;
    bool begins;  // a band of its own
  };
  float AgeOf(const Point& point) const { return time_ - point.born; }
  std::deque<Point, Reused<Point>> points_;  // the latest first
  float time_ = 0;                           // seconds since there were none
  bool wasEmitting_ = false;
  Ref<Mesh> drawn_;
  REFLECTED(Trail);
};

}  // namespace engine
