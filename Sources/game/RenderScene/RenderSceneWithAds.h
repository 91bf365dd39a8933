// A render scene with surfaces for ads.
#pragma once

#include "Sources/game/RenderScene/RenderScene.h"

namespace Ortavia::Velodash {

class GoogleInGameAd3DComponent;

class RenderSceneWithAds : public RenderScene {
 public:
  std::vector<engine::Ref<GoogleInGameAd3DComponent>> ingameAds;  // shown while the scene is drawn

  void EnableRender(bool setSceneAsActive) override;
  void DisableRender() override;

  REFLECTED(RenderSceneWithAds);
};

}  // namespace Ortavia::Velodash
