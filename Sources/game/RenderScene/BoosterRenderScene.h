// Shows a booster before the race. Stands beside the render scene: loader->CurrentRenderScene().
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class IRenderScene;

class BoosterRenderScene : public engine::Component {
 public:
  struct PreviewBoosterData {
    EBoosterType BoosterType = {};
    engine::Ref<engine::Transform> CameraTargetTransform;
    engine::AssetRef<engine::SceneObject> BoosterAnimationGameObject;
    REFLECTED(PreviewBoosterData);
  };
  std::vector<PreviewBoosterData> m_PreviewBoosterDatas;

  /// Nothing changes for one that has no entry.
  engine::Task<> ShowBooster(EBoosterType boosterType);

 protected:
  void OnDestroy() override;

 private:
  engine::Handle<engine::SceneObject> booster_;
  REFLECTED(BoosterRenderScene);
};

}  // namespace Ortavia::Velodash
