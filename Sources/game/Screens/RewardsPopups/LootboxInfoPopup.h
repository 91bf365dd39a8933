// What a lootbox may hold, and how likely.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

// Declares a popup that lists the possible contents of one lootbox, and the row it lists them
// with. The chest comes in through Parameters, and the rows are meant for rewardsContainer, from
// rewardItemPrefab.
class LootboxRewardItem : public engine::Component {
 public:
  engine::Ref<engine::Text> itemName, chances;
  engine::Ref<engine::Transform> picture;  // where the reward is shown, as `content` has it
  engine::Ref<RewardItemsUIContentConfig> content;
  void Initialize(int chancePercents, const RewardItem& rewardItem);
  REFLECTED(LootboxRewardItem);
};

class LootboxInfoPopup : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    // The type is qualified because the member has the same name, which would otherwise hide it
    // within this struct.
    Velodash::LootboxChest LootboxChest;
  };
  engine::Ref<engine::Text> caseName;
  engine::Ref<LootboxRewardItem> rewardItemPrefab;
  engine::Ref<engine::Transform> rewardsContainer;

  static Localization::LocalizedText NameOf(LootboxChestSize size);

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(LootboxInfoPopup);
};

}  // namespace Ortavia::Velodash
