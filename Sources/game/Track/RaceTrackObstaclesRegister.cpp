/*
 * Keeps a list of the obstacles on the track and answers which of them match some flags or lie
 * ahead of an object. Obstacles stay in the order of registration, and queries sort their own
 * results. The search ahead measures with the shared distances calculator, so a track must have
 * been resolved before it.
 */
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"

#include <algorithm>

#include "Sources/game/Track/RaceTrackDistancesCalculator.h"

using namespace engine;

namespace Ortavia::Velodash {

Ref<RaceTrackObstaclesRegister> The::RaceTrackObstaclesRegister() {
  return Velodash::RaceTrackObstaclesRegister::Instance();
}

// Takes out one entry, the first, so an obstacle registered twice stays in the list once. An
// unknown one is ignored.
void RaceTrackObstaclesRegister::UnregisterObstacle(const Ref<ObstacleBounds>& obstacle) {
  auto found = std::find(allObstacles_.begin(), allObstacles_.end(), obstacle);
  if (found != allObstacles_.end()) allObstacles_.erase(found);
}

// Flags are conditions that must hold together, not alternatives: Lethal | Static asks for
// obstacles that are both. None asks for nothing, so everything passes.
bool RaceTrackObstaclesRegister::IsObstacleMatchesToRequestFlags(const ObstacleBounds& obstacle,
                                                                 EObstaclesRequestFlags flags) {
  auto asked = [&](EObstaclesRequestFlags flag) { return (int(flags) & int(flag)) != 0; };
  return !(asked(EObstaclesRequestFlags::Lethal) && !obstacle.IsLethal()) &&
         !(asked(EObstaclesRequestFlags::NonLethal) && obstacle.IsLethal()) &&
         !(asked(EObstaclesRequestFlags::Static) && !obstacle.IsStatic());
}

std::vector<Ref<ObstacleBounds>> RaceTrackObstaclesRegister::GetAllObstacleBoundsOfType(
    EObstaclesRequestFlags flags, bool sort) const {
  std::vector<Ref<ObstacleBounds>> found;
  for (const auto& obstacle : allObstacles_) {
    // All contains both Lethal and NonLethal, which no obstacle can meet at once, so it is taken
    // before the test.
    if (flags == EObstaclesRequestFlags::All || IsObstacleMatchesToRequestFlags(*obstacle, flags)) {
      found.push_back(obstacle);
    }
  }
  if (sort) {
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
      return a->DistanceFromRaceTrackStart() < b->DistanceFromRaceTrackStart();
    });
  }
  return found;
}

int RaceTrackObstaclesRegister::GetNextObstaclesInFrontOfObjectNonAlloc(float objectDistance, float range,
                                                                        std::span<Ref<ObstacleBounds>> buffer,
                                                                        EObstaclesRequestFlags flags,
                                                                        std::span<const int> ignored) const {
  // Clears what an earlier call left, so that the places behind the count are unset.
  std::fill(buffer.begin(), buffer.end(), nullptr);
  const RaceTrackDistancesCalculator& distances = *RaceTrackDistancesCalculator::Instance();
  auto ahead = [&](float distance) { return distances.GetShorterSignedDistance(distance, objectDistance); };
  size_t count = 0;
  for (const auto& obstacle : allObstacles_) {
    if (!IsObstacleMatchesToRequestFlags(*obstacle, flags) ||
        std::find(ignored.begin(), ignored.end(), obstacle->InstanceID()) != ignored.end()) {
      continue;
    }
    float middle = obstacle->DistanceFromRaceTrackStart(), half = obstacle->BoundsScaled().extents.z;
    float begins = ahead(middle - half);
    // For an object at 100 with a range of 50, an obstacle with its middle at 160 and a half
    // length of 15 begins 45 ahead and counts. One at 95 with a half length of 10 began 5 to 15
    // behind but ends 5 ahead, so it is being passed and counts too. One at 80 ends 10 behind and
    // is left out.
    if (begins >= 0 ? begins > range : ahead(middle + half) < 0) continue;
    if (!obstacle->IsOnRoad()) continue;

    // The buffer stays sorted by the middles, not by where obstacles begin. Equal ones keep the
    // order of registration.
    float key = ahead(middle);
    size_t place = 0;
    while (place < count && ahead(buffer[place]->DistanceFromRaceTrackStart()) <= key) ++place;
    // A full buffer holds nothing farther than this one. An empty span ends here too, before any
    // write.
    if (place == buffer.size()) continue;
    // Once the buffer is full the count stays and the farthest falls out: with two places holding
    // 10 and 30, a key of 20 replaces the 30.
    count = std::min(count + 1, buffer.size());
    std::move_backward(buffer.begin() + place, buffer.begin() + count - 1, buffer.begin() + count);
    buffer[place] = obstacle;
  }
  return int(count);
}

}  // namespace Ortavia::Velodash
