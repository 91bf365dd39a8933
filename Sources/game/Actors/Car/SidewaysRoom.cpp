#include "Sources/game/Actors/Car/SidewaysRoom.h"

#include <algorithm>
#include <cmath>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Race/GameUtils.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace Ortavia::Velodash {

// Seconds in which it may use up what room it has.
static constexpr float timeToEdge = 0.06f, timeToCar = 0.1f;
static constexpr float near = 6;        // metres between the middles of two cars that may touch soon
static constexpr float lightTouch = 3;  // metres a second that push a neighbour, but don't harm
static constexpr float wayBack = 3;     // metres a second, out of what it has come too near to

namespace {

/// A car as seen from above.
struct Footprint {
  explicit Footprint(const CarActor& car)
      : axes(car.Rigidbody()->Rotation()), half(car.CarBounds().extents) {}
  float Reach(Vec3 way) const {
    return half.x * std::abs(dot(axes[0], way)) + half.z * std::abs(dot(axes[2], way));
  }
  const glm::mat3 axes;
  const Vec3 half;
};

}  // namespace

static bool Touch(const CarActor& a, const CarActor& b) {
  return !b.IsRespawning() && !b.IsFinished() && !a.CarColliders().empty() && !b.CarColliders().empty() &&
         !Physics::Ignores(*a.CarColliders().front(), *b.CarColliders().front());
}

FloatRange AllowedSidewaysSpeed(const CarActor& car) {
  const RoadSliceNative& road = car.RoadSliceAtPosition();
  const Vec3 place = car.Rigidbody()->Position();
  const Vec3 half = car.CarBounds().extents;
  FloatRange speed{-INFINITY, INFINITY};
  for (const Ref<CarActor>& other : GameUtils::GetAllCarsInRace()) {
    const Vec3 way = other->Rigidbody()->Position() - place;
    if (other == &car || dot(way, way) > near * near) continue;
    const Vec3 onRoad = road.DirectionToLocal(way);
    const float ahead = std::abs(onRoad.z) - 2 * half.z;
    if (ahead > 0 || std::abs(onRoad.y) > 2 * half.y) continue;
    const Footprint own(car), their(*other);
    float gap = -INFINITY;
    for (Vec3 across : {own.axes[0], their.axes[0]}) {
      gap = std::max(gap, std::abs(dot(way, across)) - own.Reach(across) - their.Reach(across));
    }
    if (gap < ahead || !Touch(car, *other)) continue;  // it drives behind or before it
    const float most = std::max(lightTouch + gap / timeToCar, -wayBack);
    if (onRoad.x > 0) {
      speed.max = std::min(speed.max, most);
    } else {
      speed.min = std::max(speed.min, -most);
    }
  }
  if (!car.IsAboveRoad()) return speed;
  // As if it looked ahead: who steers to the edge looks aside, and would be kept off it, looking aside for
  // ever.
  const float room = road.width / 2 - half.x, offset = car.LateralOffset();
  const FloatRange toEdges{std::min((-room - offset) / timeToEdge, wayBack),
                           std::max((room - offset) / timeToEdge, -wayBack)};
  return {toEdges.Clamp(speed.min), toEdges.Clamp(speed.max)};
}

}  // namespace Ortavia::Velodash
