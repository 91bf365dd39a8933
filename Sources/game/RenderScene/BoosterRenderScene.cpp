/*
 * Previews one booster at a time: finds the entry of its type, moves the scene's camera to the
 * pose kept there, and loads the booster's object below this component.
 */
#include "Sources/game/RenderScene/BoosterRenderScene.h"

#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BoosterRenderScene) {
  BASE(Component);
  FIELD(m_PreviewBoosterDatas);
}
REFLECT(BoosterRenderScene::PreviewBoosterData) {
  FIELD(BoosterType);
  FIELD(CameraTargetTransform);
  FIELD(BoosterAnimationGameObject);
}

Task<> BoosterRenderScene::ShowBooster(EBoosterType boosterType) {
  auto shown = std::ranges::find(m_PreviewBoosterDatas, boosterType, &PreviewBoosterData::BoosterType);
  if (shown == m_PreviewBoosterDatas.end()) co_return;
  const Transform& eye = *shown->CameraTargetTransform;
  Get<IRenderScene>()->SceneCamera()->transform().SetPose(eye.Position(), eye.Rotation());
  // The old booster goes before the new one is requested, so the two don't stand there together.
  booster_.Release();
  // Another call may replace booster_ during the wait; the local handle keeps this one on its own
  // load.
  const Handle<SceneObject> loaded = Assets::Instantiate(shown->BoosterAnimationGameObject, &transform());
  booster_ = loaded;
  co_await loaded;
  if (auto booster = loaded.Result()) booster->SetLayerOfAll(sceneObject().Layer());
}

void BoosterRenderScene::OnDestroy() { booster_.Release(); }

}  // namespace Ortavia::Velodash
