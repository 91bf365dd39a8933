// The chests after a mission: the first is free, the others cost an ad each.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/Calls.h"
#include "engine/tasks/Task.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class RenderSceneLoader;
class RewardChestRenderScene;
class RewardItemsUIContentConfig;
class RewardedButton;

class SpecialLevelChestRewardScreen : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<Velodash::SpecialLevelConfig> SpecialLevelConfig;
    SpecialLevelChestRewardResolver Chests;  // at the first one
    std::optional<RewardItem> FirstReward;   // the player has it already
    engine::Ref<Velodash::RewardItemsUIContentConfig> RewardItemsUIContentConfig;
    engine::Action<> windowClosing;  // once
  };

  std::vector<engine::Ref<UI::AnimatedButton>> closeButtons;  // the way out at any time
  engine::Ref<RenderSceneLoader> renderSceneLoader;
  engine::Ref<engine::Text> chestRewardsLeftCountTextField, mainPrizeProbabilityTextField;
  Localization::LocalizedText mainPrizeProbabilityTextFieldFormat;
  engine::Ref<engine::SceneObject> mainPrizePanel;
  engine::Ref<engine::Transform> chestRewardMainPrizeHolder;
  engine::Ref<UI::AnimatedButton> openFreeButton, noThanksButton;
  engine::Ref<RewardedButton> rewardedButton;
  Sound::SoundItemID openSound;
  // In seconds, from when the chest opens, until the reward comes out and the chest goes.
  float rewardChestAnimationOpenTime = 3, rewardChestAnimationHideTime = 4;
  engine::Ref<engine::Transform> rewardChestItemDropHolder;  // moves what it holds
  float rewardChestItemDropTime = 1.5f;                      // seconds until the next chest
  std::vector<engine::Ref<engine::SceneObject>> objectsToToggleOnDropReward,
      objectsSystemsToToggleOnShowChest;
  engine::Calls levelUpFX;  // before a better chest
  // Icons fly from the reward to the counter of its kind.
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator, nitroAnimator, shieldAnimator;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator, nitroIndicator, shieldIndicator;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  bool IsFree() const { return chestRewardResolver.CurrentRewardChestIndex() == 0; }
  /// Unset until the scene is there.
  engine::Ref<RewardChestRenderScene> Chests() const;
  void ShowRewardChest();
  void ShowChest();
  void ShowMainPrize();
  void OnAdAnswered(bool earned);
  void OpenRewardChest();
  engine::Task<> PlayOpening(RewardItem reward);
  engine::Task<> DropReward(RewardItem reward);
  /// Null for what has none.
  CurrencyItemIndicatorBase* CounterOf(const RewardItem& reward) const;
  void FlyIcons(const RewardItem& reward);
  void CloseWindow();

  SpecialLevelChestRewardResolver chestRewardResolver;
  engine::Ref<Parameters> parameters_;  // until it closes
  std::optional<RewardItem> shownMainPrize_;
  bool isOpening_ = false;  // from the first touch until the next chest
  REFLECTED(SpecialLevelChestRewardScreen);
};

}  // namespace Ortavia::Velodash
