// Cars for sale, side by side.
#pragma once

#include "Sources/game/RenderScene/RenderSceneWithAds.h"
#include "engine/scene/Calls.h"

namespace Ortavia::Velodash {

class CarVisualConfigurator;

class ShopRenderScene : public RenderSceneWithAds {
 public:
  int defaultCarTireID = 1;  // for cars that come without
  std::vector<engine::Ref<CarVisualConfigurator>> carConfigs;
  std::vector<engine::Calls> onPurchaseWithIndex;  // for each place

  /// By place. With fewer cars than places the first one stands in the next, too, and the others are empty.
  void SetCars(std::vector<int> carIds);
  void PlayPurchaseCar(int carIndex);

  REFLECTED(ShopRenderScene);
};

}  // namespace Ortavia::Velodash
