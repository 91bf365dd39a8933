// Where and why a car was lost.
#pragma once

#include <string>

#include "engine/core/Maths.h"

namespace Ortavia::Velodash {

enum class ECarCrashReason : int {
  Undefined = 0,
  ObstacleCollision = 1,
  OffTrack = 2,
  TurnedOver = 3,
  Stuck = 4
};

struct CarCrashData {
  engine::Vec3 position{0};
  float distanceFromStart = 0, roadLength = 0;  // metres
  ECarCrashReason crashReason{};
  std::string obstacleName;  // only of a collision

  bool operator==(const CarCrashData& other) const {
    return position == other.position && distanceFromStart == other.distanceFromStart &&
           roadLength == other.roadLength && crashReason == other.crashReason;
  }
};

}  // namespace Ortavia::Velodash
