// A reward as lists show it: a picture and, if it is counted, its amount.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
class Transform;
}  // namespace engine

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;

/// Each kind of reward has a template of its own, which a RewardItemsUIContentConfig names.
class RewardItemContentUIBase : public engine::Component {
 public:
  virtual void SetRewardData(const RewardItem&) {}

  /// Fills a list with them, in their order and in place of what is there. A reward that the config doesn't
  /// know is left out.
  static std::vector<engine::Ref<RewardItemContentUIBase>> Show(engine::Transform& list,
                                                                const RewardItemsUIContentConfig& config,
                                                                const std::vector<RewardItem>& rewards);
  /// The same, after what is there.
  static std::vector<engine::Ref<RewardItemContentUIBase>> Add(engine::Transform& list,
                                                               const RewardItemsUIContentConfig& config,
                                                               const std::vector<RewardItem>& rewards);
  REFLECTED(RewardItemContentUIBase);
};

class RewardItemCurrencyContentUI : public RewardItemContentUIBase {
 public:
  engine::Ref<engine::Text> amountRewardTextField;
  void SetRewardData(const RewardItem& rewardItem) override;
  REFLECTED(RewardItemCurrencyContentUI);
};

class RewardItemSkipAdsTicketContentUI : public RewardItemCurrencyContentUI {
  REFLECTED(RewardItemSkipAdsTicketContentUI);
};

class RewardItemUnlockableItemContentUI : public RewardItemContentUIBase {
 public:
  engine::Ref<engine::Image> rewardIcon;
  void SetRewardData(const RewardItem& rewardItem) override { ShowIcon(*rewardIcon, rewardItem); }
  static void ShowIcon(engine::Image& image, const RewardItem& rewardItem);
  REFLECTED(RewardItemUnlockableItemContentUI);
};

class RewardItemCarDetailContentUI : public RewardItemContentUIBase {
 public:
  engine::Ref<engine::Image> rewardIcon;
  // All others may be unset.
  engine::Ref<engine::SceneObject> rarityCommonObject, rarityRareObject, rarityLegendaryObject;
  engine::Ref<engine::Text> amountRewardTextField, detailNameTextField;
  std::string detailNameTextFormat = "{0}";  // {1}: the type of its cars, {2}: "I" to "III" by rarity
  void SetRewardData(const RewardItem& rewardItem) override;
  REFLECTED(RewardItemCarDetailContentUI);
};

}  // namespace Ortavia::Velodash
