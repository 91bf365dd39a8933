// A place in the tree of cars, and what joins it to its neighbours.
#pragma once

#include "Sources/game/Parameters/RewardsGridConfig.h"

namespace Ortavia::Velodash {

struct SlotInfo {
  SlotInfo(const LeftSlot& slot);
  SlotInfo(const RightSlot& slot);
  bool IsEmpty() const { return !Car; }

  engine::Ref<Velodash::Car> Car;
  bool IsComingSoon = false;
  bool LeftConnected = false, RightConnected = false;
  bool DownConnected = false, DownLeftConnected = false, DownRightConnected = false;
};

/// Shows them. One arrow may stand for several directions.
class Arrows : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> leftArrow, rightArrow, downArrow, downLeftArrow, downRightArrow;
  void SetConnections(const SlotInfo& slot);
  REFLECTED(Arrows);
};

}  // namespace Ortavia::Velodash
