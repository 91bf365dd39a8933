/*
 * Puts copies of given objects into render scenes: one scene holds a single object and replaces
 * it, the other lines up sub-scenes side by side.
 */
#include "Sources/game/RenderScene/ObjectRenderScenes.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SingleObjectRenderScene) {
  BASE(RenderScene);
  FIELD(Pivot);
  FIELD(FakeShadow);
}
REFLECT(MultiObjectRenderScene) {
  BASE(RenderScene);
  FIELD(SubScenePrefab);
}

Ref<SceneObject> SingleObjectRenderScene::Spawn(const Ref<SceneObject>& source) {
  if (SpawnedObject) Destroy(SpawnedObject);
  SpawnedObject = Instantiate(source, &*Pivot);
  SpawnedObject->SetLayerOfAll(sceneObject().Layer());
  return SpawnedObject;
}

Ref<SingleObjectRenderScene> MultiObjectRenderScene::CreateSubScene() {
  auto scene = Instantiate(SubScenePrefab, &transform());
  SpawnedScenes.push_back(scene);
  Transform& place = scene->transform();
  // The count already includes the new scene: the first moves 200 metres to the right of its
  // starting place, the second 300.
  place.SetPosition(place.Position() + right * (SeedStep * float(SpawnedScenes.size() + 1)));
  return scene;
}

}  // namespace Ortavia::Velodash
