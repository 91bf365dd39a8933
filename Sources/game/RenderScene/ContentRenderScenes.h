// Render scenes that load what they show.
#pragma once

#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"

namespace Ortavia::Velodash {

/// A car, in any look.
class RenderSceneWithConfigurableCarContent : public RenderScene {
 public:
  class Parameters : public RenderSceneParameters {
   public:
    explicit Parameters(CarLook look) : look(std::move(look)) {}
    const CarLook look;
  };

  int defaultCarTireID = 1;  // for looks without tires
  engine::AssetRef<engine::SceneObject> contentAssetReference;
  engine::Ref<engine::Transform> contentSpawnPivot;

  /// Its own kind; any other counts as none. Of several looks the latest counts.
  void SetParameters(const engine::Ref<RenderSceneParameters>& renderSceneParameters) override;
  bool IsContentInstantiated() const;

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  engine::Task<> LoadContent();
  void Apply();
  engine::Handle<engine::SceneObject> content_;
  engine::Ref<Parameters> parameters;
  REFLECTED(RenderSceneWithConfigurableCarContent);
};

/// Any template.
class RenderSceneWithAddressableContent : public RenderScene {
 public:
  class Parameters : public RenderSceneParameters {
   public:
    engine::AssetRef<engine::SceneObject> contentAssetReference;
  };

  engine::AssetRef<engine::SceneObject> contentAssetReference;
  engine::Ref<engine::Transform> contentSpawnPivot;
  bool loadContentOnAwake = false;

  void SetParameters(const engine::Ref<RenderSceneParameters>& renderSceneParameters) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  engine::Task<> LoadContent();
  engine::Handle<engine::SceneObject> content_;
  REFLECTED(RenderSceneWithAddressableContent);
};

}  // namespace Ortavia::Velodash
