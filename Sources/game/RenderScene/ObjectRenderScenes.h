// Render scenes that show whatever they are given.
#pragma once

#include "Sources/game/RenderScene/RenderScene.h"

namespace Ortavia::Velodash {

/// One object on its pivot.
class SingleObjectRenderScene : public RenderScene {
 public:
  engine::Ref<engine::Transform> Pivot;
  engine::Ref<engine::SceneObject> FakeShadow;
  engine::Ref<engine::SceneObject> SpawnedObject;

  /// Takes the place of the last one.
  engine::Ref<engine::SceneObject> Spawn(const engine::Ref<engine::SceneObject>& source);

  REFLECTED(SingleObjectRenderScene);
};

/// Several such scenes, far apart.
class MultiObjectRenderScene : public RenderScene {
 public:
  static constexpr float SeedStep = 100;  // metres
  engine::Ref<SingleObjectRenderScene> SubScenePrefab;
  std::vector<engine::Ref<SingleObjectRenderScene>> SpawnedScenes;

  engine::Ref<SingleObjectRenderScene> CreateSubScene();

  REFLECTED(MultiObjectRenderScene);
};

}  // namespace Ortavia::Velodash
