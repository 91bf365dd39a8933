/*
 * Hands a chosen look, or the player's own, to a render scene. Each enabled view holds a slot in a
 * shared list, and its index is the seed of that view's scene, so no two enabled views share one.
 */
#include "Sources/game/RenderScene/CarView.h"

#include "Sources/game/RenderScene/ContentRenderScenes.h"
#include "engine/core/Static.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace Ortavia::UI {

REFLECT(CarView) { BASE(UIRenderSceneImage); }

/// Who has which seed.
static Static<std::vector<const CarView*>> seeds;

void CarView::OnEnable() {
  // The first free slot is used again: with slots 0 and 2 taken the view gets 1. The list grows
  // when none is free.
  auto free = std::ranges::find(*seeds, nullptr);
  if (free == seeds->end()) free = seeds->insert(free, nullptr);
  *free = this;
  sceneLoader->Scene.SetSeed(int(free - seeds->begin()));
  UIRenderSceneImage::OnEnable();
}

void CarView::OnDisable() {
  UIRenderSceneImage::OnDisable();
  std::ranges::replace(*seeds, static_cast<const CarView*>(this), nullptr);
}

void CarView::Show(CarLook look) {
  look_ = std::move(look);
  // Without a scene the look waits in look_ until OnSceneReady.
  if (auto scene = sceneLoader ? sceneLoader->CurrentRenderScene() : nullptr) OnSceneReady(*scene);
}

void CarView::OnSceneReady(IRenderScene& scene) {
  scene.SetParameters(
      New<RenderSceneWithConfigurableCarContent::Parameters>(look_.tier ? look_ : CarLook::OfPlayer()));
}

}  // namespace Ortavia::UI
