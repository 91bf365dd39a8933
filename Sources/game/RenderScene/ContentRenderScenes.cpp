/*
 * Render scenes that load their content below a pivot and release it when destroyed. The car scene
 * keeps one model and changes its look; the other swaps the content itself. Loading runs detached,
 * so parameters may come before or after the content is there.
 */
#include "Sources/game/RenderScene/ContentRenderScenes.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Customization/CarTiresBank.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RenderSceneWithConfigurableCarContent) {
  BASE(RenderScene);
  FIELD(defaultCarTireID);
  FIELD(contentAssetReference);
  FIELD(contentSpawnPivot);
}
REFLECT(RenderSceneWithAddressableContent) {
  BASE(RenderScene);
  FIELD(contentAssetReference);
  FIELD(contentSpawnPivot);
  FIELD(loadContentOnAwake);
}

// ---- A car ----

void RenderSceneWithConfigurableCarContent::OnCreate() {
  RenderScene::OnCreate();
  LoadContent().Forget();
}

Task<> RenderSceneWithConfigurableCarContent::LoadContent() {
  content_ = Assets::Instantiate(contentAssetReference, &*contentSpawnPivot);
  co_await content_;
  // Whichever comes last, the content or the parameters, leads to Apply with both at hand.
  if (IsContentInstantiated()) Apply();
}

void RenderSceneWithConfigurableCarContent::OnDestroy() { content_.Release(); }

bool RenderSceneWithConfigurableCarContent::IsContentInstantiated() const {
  return content_.IsValid() && content_.Result();
}

void RenderSceneWithConfigurableCarContent::SetParameters(
    const Ref<RenderSceneParameters>& renderSceneParameters) {
  // Parameters of another kind leave this null: the next Apply sets just the layer, and the car
  // keeps what it wears.
  parameters = As<Parameters>(renderSceneParameters);
  if (IsContentInstantiated()) Apply();
}

void RenderSceneWithConfigurableCarContent::Apply() {
  content_.Result()->SetLayerOfAll(sceneObject().Layer());
  if (!parameters) return;
  CarLook look = parameters->look;
  // Filled in here, before Dress would fall back to the first tire of the bank.
  if (!look.tire) look.tire = The::CarTiresBank()->GetItemT(defaultCarTireID);
  CarLook::PutOn(content_.Result()->GetInChildren<CarVisualConfigurator>(), look, sceneObject().Layer())
      .Forget();
}

// ---- Anything ----

void RenderSceneWithAddressableContent::OnCreate() {
  RenderScene::OnCreate();
  if (loadContentOnAwake) LoadContent().Forget();
}

Task<> RenderSceneWithAddressableContent::LoadContent() {
  // SetParameters may start another load during the wait, so this call follows its own handle and
  // not content_.
  const Handle<SceneObject> loaded = Assets::Instantiate(contentAssetReference, &*contentSpawnPivot);
  content_ = loaded;
  co_await loaded;
  if (auto content = loaded.Result()) content->SetLayerOfAll(sceneObject().Layer());
}

void RenderSceneWithAddressableContent::OnDestroy() { content_.Release(); }

void RenderSceneWithAddressableContent::SetParameters(
    const Ref<RenderSceneParameters>& renderSceneParameters) {
  auto parameters = As<Parameters>(renderSceneParameters);
  // Unlike in the car scene, parameters of another kind change nothing: the present content stays.
  if (!parameters) return;
  // Must come before LoadContent, which overwrites content_ with the new handle.
  content_.Release();
  contentAssetReference = parameters->contentAssetReference;
  LoadContent().Forget();
}

}  // namespace Ortavia::Velodash
