/*
 * Switches a small scene on and off together with its camera, which sees just the layer of this
 * object. OnCreate finds the camera and puts everything below on that layer; SetRenderTexture and
 * ShowRoom use the camera unchecked, so they need it found by then. EnableRender may make this
 * scene the active one, and DisableRender hands that role back to the main scene.
 */
#include "Sources/game/RenderScene/RenderScene.h"

#include "Sources/game/Values/Constants.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RenderScene) {
  BASE(Component);
  FIELD(Cam);
  FIELD(SceneObjects);
  FIELD(Room);
  METHOD(EnableRenderForOneFrame);
}

void RenderScene::OnCreate() {
  if (!Cam) Cam = GetInChildren<Camera>(true);
  if (!Cam) return;
  const int layer = sceneObject().Layer();
  sceneObject().SetLayerOfAll(layer);
  // Layer 8 gives the mask 256, a single bit.
  Cam->SetCullingMask(1u << layer);
}

void RenderScene::SetRenderTexture(const Ref<RenderTexture>& renderTexture) {
  Cam->SetTargetTexture(renderTexture);
}

void RenderScene::EnableRender(bool setSceneAsActive) {
  if (!Cam) return;
  Cam->SetEnabled(true);
  for (const Ref<SceneObject>& object : SceneObjects) {
    if (object) object->SetActive(true);
  }
  if (setSceneAsActive) Scene::SetActive(*sceneObject().scene());
}

void RenderScene::DisableRender() {
  if (Cam) Cam->SetEnabled(false);
  for (const Ref<SceneObject>& object : SceneObjects) {
    if (object) object->SetActive(false);
  }
  // Another scene may have become the active one meanwhile; then it keeps that role.
  if (&Scene::Active() != sceneObject().scene()) return;
  for (const Ref<Scene>& scene : Scene::Loaded()) {
    if (scene->Name() == Constants::MainSceneName) Scene::SetActive(*scene);
  }
}

void RenderScene::ShowRoom(bool isSeen) {
  if (Room) Room->SetActive(isSeen);
  Cam->SetBackgroundColor({0, 0, 0, isSeen ? 1.f : 0.f});
}

void RenderScene::EnableRenderForOneFrame() {
  sceneObject().SetActive(true);
  HideAfterPicture();
}

Routine RenderScene::HideAfterPicture() {
  // The first wait may end with the frame under way, so it takes the second to get a whole
  // picture.
  co_await EndOfFrame();
  co_await EndOfFrame();
  sceneObject().SetActive(false);
}

}  // namespace Ortavia::Velodash
