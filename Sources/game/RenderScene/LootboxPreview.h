// The lootboxes, by size. Stands below the render scene: loader->CurrentRenderScene().
#pragma once

#include <vector>

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class LootboxPreview : public engine::Component {
 public:
  struct SizePreviewPair {
    engine::Ref<engine::SceneObject> preview;
    LootboxChestSize size = LootboxChestSize::S;
    REFLECTED(SizePreviewPair);
  };
  std::vector<SizePreviewPair> sizePreviewPairs;  // all are hidden at first

  void ActivatePreview(LootboxChestSize size);

 protected:
  void OnCreate() override;

  REFLECTED(LootboxPreview);
};

}  // namespace Ortavia::Velodash
