// Gives a tire, a paint or a neon, and puts it on.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Screens/RewardsPopups/RewardPopupBase.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

class DefaultCustomizationRewardPopup : public RewardPopupBase {
 public:
  struct Parameters : RewardPopupParameters {
    RewardItem Item;
    engine::Ref<engine::Sprite> Sprite;
    std::string Title;  // its name, as it is read
    bool SkipRewardGiving = false;
    int PreviewTireId = -1, PreviewSkinId = -1;  // what a car in 3D wears with it; -1: none
  };

  ERewardItemSource rewardItemSource = ERewardItemSource::MonthlyEvent;
  engine::Ref<engine::Image> contentContainer;
  engine::Ref<engine::Text> titleText;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnClaimClicked() override;
  void GiveRewards(int times) override;
  REFLECTED(DefaultCustomizationRewardPopup);
};

}  // namespace Ortavia::Velodash
