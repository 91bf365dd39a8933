// Cars for sale, side by side.
#pragma once

#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/scene/Calls.h"

namespace Ortavia::Velodash {

class CarVisualConfigurator;
class GoogleInGameAd3DComponent;

class ShopRenderScene : public RenderScene {
 public:
  std::vector<engine::Ref<GoogleInGameAd3DComponent>> ingameAds;
  int defaultCarTireID = 1;  // for cars that come without
  std::vector<engine::Ref<CarVisualConfigurator>> carConfigs;
  std::vector<engine::Calls> onPurchaseWithIndex;  // for each place

  /// By place. With fewer cars than places the first one stands in the next, too, and the others are empty.
  void SetCars(std::vector<int> carIds);
  void PlayPurchaseCar(int carIndex);

  void EnableRender(bool setSceneAsActive) override;
  void DisableRender() override;

  REFLECTED(ShopRenderScene);
};

}  // namespace Ortavia::Velodash
