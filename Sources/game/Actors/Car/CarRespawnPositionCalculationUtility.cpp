/*
 * Finds where a car comes back onto the track. The search starts at the distance travelled less an
 * offset and is moved along the road by blocked areas, other cars and lethal obstacles until none
 * of them objects. Then the point may shift sideways into a free lane, and triggers that belong to
 * the place are fired. Each call builds a RespawnSearch of its own, whose travelled_, offset_ and
 * point_ are changed by the steps in turn, so their order matters.
 */
#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/ObstacleAvoidanceTrajectoryBuilder.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Values/Constants.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float lengthShareFromBlockedArea = 0.75f;
static constexpr float gapBeforeObstacle = 0.5f;
static constexpr int maxAttempts = 64;  // a track may be blocked from end to end
static constexpr float surfaceRayLength = 3;
static constexpr float windowsAtOneDistance = 1;

namespace {

class RespawnSearch {
 public:
  RespawnSearch(int objectInstanceID, float distanceTravelled, float offset, const Bounds& bounds)
      : id_(objectInstanceID),
        length_(2 * bounds.extents.z),
        map_(*LevelPrefabConfig::Current()->RoadSlicesMap()),
        travelled_(distanceTravelled),
        offset_(offset) {
    // The way back may lead over the start line.
    if (map_.IsLooped() && travelled_ < offset_) travelled_ += map_.TrackLength();
  }

  RespawnPoint Find() {
    // Each move may lead into something checked before, so a new round evaluates the slice again
    // and starts over with the areas. After the last round the search goes on with the point it
    // evaluated last.
    for (int attempt = 0; attempt < maxAttempts; ++attempt) {
      RoadSliceNative slice = map_.EvaluateByDistance(travelled_ - offset_);
      point_ = {slice.CenterPointPosition(), slice.Rotation(), slice.distanceFromStart};
      if (!MovedByAreas() && !MovedByCars() && !MovedByObstacles()) break;
    }
    StepAside();
    FireTriggers();
    // Keeps the car a full length away from the beginning of an open track, also when the search
    // has run to a negative distance.
    if (!map_.IsLooped() && travelled_ - offset_ < length_) {
      RoadSliceNative slice = map_.EvaluateByDistance(length_);
      point_.position = slice.CenterPointPosition();
      point_.rotation = slice.Rotation();
    }
    return point_;
  }

 private:
  float Percent() const { return point_.distanceFromStart / map_.TrackLength(); }
  /// How far from the place searched that is, on a loop the shorter way.
  float Ahead(float distance) const {
    // On a loop of 1000 m, seen from 990 m, a car at 10 m gives -980, which remainder turns into
    // 20 m ahead. Negative results lie behind.
    float way = distance - (travelled_ - offset_);
    return map_.IsLooped() ? std::remainder(way, map_.TrackLength()) : way;
  }
  void MoveTo(float distance) {
    travelled_ = distance;
    // The new distance is the place itself; an offset left over would be taken off a second time.
    offset_ = 0;
  }
  auto Modifiers(ERaceTrackAreaModifierType type) const {
    return RaceTrackAreaModifiersApplyingUtility::GetRaceTrackAreaModifiers(map_.RaceTrackAreaModifiers(),
                                                                            Percent(), type);
  }

  bool MovedByAreas() {
    for (const auto& modifier : Modifiers(ERaceTrackAreaModifierType::Respawn)) {
      if (As<RaceTrackBlockRespawnAreaModifier>(modifier)) {
        float start = modifier->AreaStartPercent() * map_.TrackLength();
        float end = modifier->AreaEndPercent() * map_.TrackLength();
        float gap = lengthShareFromBlockedArea * length_;
        // Before the area, unless an open track begins there.
        bool after = travelled_ >= end || (!map_.IsLooped() && start - gap < 0);
        // For a blocked area from 200 to 240 m and a car 4 m long the gap is 3 m. A car that got
        // to 230 m is put at 197 m; one that had passed 240 m before the offset took it back is
        // put at 243 m.
        MoveTo(after ? end + gap : start - gap);
        return true;
      }
      // Moves the point only sideways. The distance stays, so this asks for no further round, and
      // the new round after any other move works the shift out afresh.
      if (auto aside = As<RaceTrackRespawnAreaLateralOffsetModifier>(modifier)) {
        RoadSliceNative slice = map_.EvaluateByDistance(travelled_ - offset_);
        RoadSlicePoint place = slice.GetRoadSlicePointByLateralOffset(aside->m_Parameters.lateralOffset);
        point_.position = place.position;
        point_.rotation = LookRotation(slice.forward, place.normal);
      }
    }
    return false;
  }

  bool MovedByCars() {
    float place = travelled_ - offset_;
    float spacing = GlobalGameParameters::Instance()->ExtraSpacingBetweenCarsOnRespawn;
    for (const auto& car : GameUtils::GetAllCarsInRace()) {
      if (car->InstanceID() == id_) continue;
      float half = car->CarBounds().extents.z + spacing, middle = Ahead(car->DistanceFromStart());
      if (std::abs(middle) < half) {
        // Always goes behind the other car, even if that one is slightly behind the place. With
        // the place at 500 m, the other car 1 m ahead, half 3 and a length of 4, the result is 496
        // m: the middles are then 5 m apart, half plus half the length.
        MoveTo(place + middle - half - length_ * 0.5f);
        return true;
      }
    }
    return false;
  }

  bool MovedByObstacles() {
    float place = travelled_ - offset_, front = length_ / 2, back = -front;
    float spacing = GlobalGameParameters::Instance()->ExtraSpacingFromObstaclesOnRespawn;
    for (const auto& obstacle : The::RaceTrackObstaclesRegister()->GetAllObstacleBoundsOfType(
             EObstaclesRequestFlags::Lethal, true)) {
      float half = obstacle->BoundsScaled().extents.z;
      float ahead = Ahead(obstacle->DistanceFromRaceTrackStart());
      float start = ahead - spacing - half, end = ahead + half, middle = (start + end) / 2;
      // Everything is measured from the place searched. The three cases are the car's front inside
      // the obstacle's stretch, its back inside, and the middle of that stretch between the two,
      // which catches an obstacle shorter than the car. The spacing lengthens the stretch on the
      // near side only.
      if ((start < front && front < end) || (start < back && back < end) ||
          (back < middle && middle < front)) {
        // With start 0 and a length of 4 the car moves back 2.5 m, so its front ends 0.5 m short
        // of the spacing.
        MoveTo(place + start - length_ / 2 - gapBeforeObstacle);
        return true;
      }
    }
    return false;
  }

  /// Into the free lane that is nearest to the middle.
  void StepAside() {
    float place = point_.distanceFromStart;
    std::array<Ref<ObstacleBounds>, 6> ahead;
    int count = The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
        place, GlobalGameParameters::Instance()->ObstaclesInFrontOfTheCarDetectionDistanceOnRespawn, ahead,
        EObstaclesRequestFlags::Lethal | EObstaclesRequestFlags::Static);
    if (count == 0) return;
    std::vector<MovementWindow> windows;
    ObstacleAvoidanceTrajectoryBuilder::BuildMovementWindowsFromObstaclesBuffer(
        std::span(ahead).first(size_t(count)), windows);
    if (windows.empty()) return;
    const MovementWindow* chosen = &windows.front();
    for (const MovementWindow& window : windows) {
      // Only windows about as far away as the chosen one compete; the first one beyond that ends
      // the loop, which relies on the list being ordered by distance. Of offsets -3 and 1 at one
      // distance, 1 wins.
      if (std::abs(window.frontPointDistanceFromStart - chosen->frontPointDistanceFromStart) >
          windowsAtOneDistance) {
        break;
      }
      if (std::abs(window.LateralOffsetCenter()) < std::abs(chosen->LateralOffsetCenter())) chosen = &window;
    }
    RoadSliceNative slice = map_.EvaluateByDistance(place);
    RoadSlicePoint aside = slice.GetRoadSlicePointByLateralOffset(chosen->LateralOffsetCenter());
    for (float end : {0.5f, -0.5f}) {
      // Looks for road under both ends of the car, from 1 m above the surface to 2 m below it. If
      // either ray misses, the point stays where the search left it.
      if (!Physics::Raycast(aside.position + aside.normal + slice.forward * (length_ * end), -aside.normal,
                            surfaceRayLength, RaycastMasksAndLayers::RoadLayerMask())) {
        return;
      }
    }
    point_.position = aside.position;
  }

  /// A bot doesn't spend what waits for the player.
  void FireTriggers() {
    auto modifiers = Modifiers(ERaceTrackAreaModifierType::RespawnActionTrigger);
    // Comes before the lookups, since at() throws for an id that isn't in the map.
    if (modifiers.empty()) return;
    const auto& places = Race::Current()->CarIDToCarPlaceInRaceMap();
    int player = The::PlayerCar()->InstanceID();
    // A bot in place 2 fires nothing while the player is in place 3; a bot in place 4 does.
    if (id_ != player && places.at(player) >= places.at(id_)) return;
    for (const auto& modifier : modifiers) As<RaceTrackRespawnTriggerAreaModifier>(modifier)->Activate();
  }

  const int id_;
  const float length_;
  const RoadSlicesMap& map_;
  float travelled_, offset_;
  RespawnPoint point_;
};

}  // namespace

RespawnPoint CarRespawnPositionCalculationUtility::ResolveRespawnPoint(int id, float distanceTravelled,
                                                                       float offset, const Bounds& bounds) {
  return RespawnSearch(id, distanceTravelled, offset, bounds).Find();
}

}  // namespace Ortavia::Velodash
