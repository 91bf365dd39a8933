// Who is in the way on the track: obstacles, and cars.
#pragma once

#include <span>
#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/Track/ObstacleBounds.h"

namespace Ortavia::Velodash {

enum class EObstaclesRequestFlags : int { None = 0, Lethal = 1, NonLethal = 2, Static = 4, All = 7 };
constexpr EObstaclesRequestFlags operator|(EObstaclesRequestFlags a, EObstaclesRequestFlags b) {
  return EObstaclesRequestFlags(int(a) | int(b));
}

/// Reached as The::RaceTrackObstaclesRegister().
class RaceTrackObstaclesRegister final : public Singleton<RaceTrackObstaclesRegister> {
 public:
  const std::vector<engine::Ref<ObstacleBounds>>& AllObstacles() const { return allObstacles_; }
  void RegisterObstacle(const engine::Ref<ObstacleBounds>& obstacle) { allObstacles_.push_back(obstacle); }
  void UnregisterObstacle(const engine::Ref<ObstacleBounds>& obstacle);

  std::vector<engine::Ref<ObstacleBounds>> GetAllObstacleBoundsOfType(EObstaclesRequestFlags flags,
                                                                      bool sortByDistanceFromStart) const;
  /// Fills the buffer with the nearest ones on the road that begin within the range, or that the object is
  /// passing; gives their number. The rest of the buffer is unset.
  int GetNextObstaclesInFrontOfObjectNonAlloc(float objectDistanceFromStart, float obstaclesDetectionRange,
                                              std::span<engine::Ref<ObstacleBounds>> obstaclesInFront,
                                              EObstaclesRequestFlags flags,
                                              std::span<const int> objectsToIgnoreIDs = {}) const;
  static bool IsObstacleMatchesToRequestFlags(const ObstacleBounds& obstacle, EObstaclesRequestFlags flags);

 private:
  std::vector<engine::Ref<ObstacleBounds>> allObstacles_;
};

namespace The {
engine::Ref<class RaceTrackObstaclesRegister> RaceTrackObstaclesRegister();
}

}  // namespace Ortavia::Velodash
