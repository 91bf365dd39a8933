// The tree of cars in one of the garages. Where an arrow leads from a car that the player has, the next one
// is for sale.
#pragma once

#include "Sources/game/Data/Car/Car.h"

namespace Ortavia::Velodash {

struct CarReference {
  engine::Ref<Velodash::Car> car;
  bool isComingSoon = false;

  const engine::Ref<Velodash::Car>& Car() const { return car; }
  bool IsCarNull() const { return !car; }
  bool IsComingSoon() const { return !car && isComingSoon; }

  REFLECTED(CarReference);
};

// Lines lead from a slot to its neighbours.

struct LeftSlot {
  CarReference carReference;
  bool rightConnected = false, downConnected = false, downRightConnected = false;

  REFLECTED(LeftSlot);
};

struct RightSlot {
  bool leftConnected = false;
  CarReference carReference;
  bool downLeftConnected = false, downConnected = false;

  REFLECTED(RightSlot);
};

struct SlotsLine {
  LeftSlot leftSlot;
  RightSlot rightSlot;

  REFLECTED(SlotsLine);
};

class RewardsGridConfig : public engine::Asset {
 public:
  std::vector<SlotsLine> slotsLines;  // from top to bottom
  std::vector<CarReference> otherRewards;

  static engine::Ref<RewardsGridConfig> Instance();

  REFLECTED(RewardsGridConfig);
};

namespace The {
engine::Ref<class RewardsGridConfig> RewardsGridConfig();
}

}  // namespace Ortavia::Velodash
