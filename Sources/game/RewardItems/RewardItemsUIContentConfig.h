// What a reward looks like in popups.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

struct RewardItemUIContentData {
  ERewardItemType RewardItemType{};
  EUnlockableItemType ItemType{};  // only of unlockable items
  EBoosterType BoosterType{};      // only of boosters
  engine::AssetRef<engine::SceneObject> UIContentPrefab;

  REFLECTED(RewardItemUIContentData);
};

class RewardItemsUIContentConfig : public engine::Asset {
 public:
  std::vector<RewardItemUIContentData> rewardItemsUIContentData;

  /// Empty when nothing fits.
  engine::AssetRef<engine::SceneObject> GetUIContentAssetReference(const RewardItem& reward) const;
  std::string GetUIContentAssetReferenceGuid(const RewardItem& reward) const {
    return GetUIContentAssetReference(reward).Address();
  }

  REFLECTED(RewardItemsUIContentConfig);
};

}  // namespace Ortavia::Velodash
