// A player as tools have him.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"

namespace Ortavia::Velodash {

/// Drives the player's car as a bot would, but fails to see some of what lies in the way.
class ModelledDriver final : public AIDriverBase {
 public:
  float overlooks = 0;  // share of the obstacles
  bool steers = true;
  /// Where across the road he stays who doesn't steer. Unset: where the start or a crash has put him.
  std::optional<float> lane;
  /// Brings the targets of a base into the gun's sights, and fetches ammunition when there is little left. In
  /// other races he fetches what lies there, but for money, which a good line has anyway.
  bool hunts = false;

  float AISkillLevel() const override { return 1; }
  float OffsetFromPlayerCar() const override { return 0; }
  bool IsInCatchUpMode() const override { return false; }

 protected:
  void OnRaceStarted() override;
  void OnCarRespawned() override;
  bool Think(float) override;
  float RangeFactor() const override { return 1; }

 private:
  enum class Wish { Target, Ammunition, Gift };
  struct Aim {
    float distanceFromStart, lane;
    float sight;  // metres from which he goes for it; 0: he overlooks it
    Wish wish;
  };
  void KeepLane();
  void FindAims();
  void Hunt();

  std::map<int, bool> noticed_;  // obstacles by their id
  int latest_ = 0;
  std::vector<Aim> aims_;  // on this track, by distance
  REFLECTED(ModelledDriver);
};

}  // namespace Ortavia::Velodash
