/*
 * Ties the ads on a scene's surfaces to its drawing: the base class switches camera and objects
 * first, then each ad is loaded and shown, or hidden.
 */
#include "Sources/game/RenderScene/RenderSceneWithAds.h"

#include "Sources/game/GoogleInGameAds/GoogleInGameAd3DComponent.h"

namespace Ortavia::Velodash {

REFLECT(RenderSceneWithAds) {
  BASE(RenderScene);
  FIELD(ingameAds);
}

void RenderSceneWithAds::EnableRender(bool setSceneAsActive) {
  RenderScene::EnableRender(setSceneAsActive);
  for (const auto& ad : ingameAds) ad->LoadAndShowAd();
}

void RenderSceneWithAds::DisableRender() {
  RenderScene::DisableRender();
  for (const auto& ad : ingameAds) ad->HideAd();
}

}  // namespace Ortavia::Velodash
