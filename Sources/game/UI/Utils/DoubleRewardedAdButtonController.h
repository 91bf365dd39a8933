// Offers two ads in a row in a window.
#pragma once

#include <optional>

#include "Sources/game/UI/Utils/DoubleRewardedAdButton.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class CurrencyAnimatorBase;
}

namespace Ortavia::Velodash {

enum class EAdPlacementType : int;
class CurrencyItemIndicatorBase;
class RewardedButton;
class UIWindowBase;

/// Follows the shared state while its window is shown. It hides the button, so it stands above it.
class DoubleRewardedAdButtonControllerBase : public engine::Component {
 public:
  EDoubleRewardedAdButtonType buttonType{};
  bool manualActivation = false;  // its owner activates it
  engine::Ref<UIWindowBase> parentWindow;
  engine::Ref<Velodash::RewardedButton> rewardedAdButton;
  std::vector<engine::Ref<engine::SceneObject>> rewardedAdUIObjectsToToggle;  // seen while there is an ad
  EAdPlacementType firstRewardedAdPlacement{}, secondRewardedAdPlacement{};
  bool doNotSendRewardedOfferEventForSecondRewarded = false;

  void Activate();
  void Disable();
  const engine::Ref<Velodash::RewardedButton>& RewardedButton() const { return rewardedAdButton; }
  const engine::Ref<DoubleRewardedAdButtonStateBase>& RewardedAdButtonState() const { return state_; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  virtual void ConfigureRewardedAdButton(EDoubleRewardedAdButtonState step, EAdPlacementType placement,
                                         bool reportOffer);
  virtual void GiveRewards() = 0;

 private:
  void EnsureInited();
  void OnWindowStateChanged(const engine::Ref<UIWindowBase>& window);
  void ActivateInOpenWindow();
  void Refresh();
  void OnRewardedAdWasViewed(bool rewarded);

  engine::Ref<DoubleRewardedAdButtonStateBase> state_;  // from the first use on
  bool isRewardedAdWasOffered = false;                  // reports know of the current ad
  bool isActivated = false, isGameObjectActive = false;
  REFLECTED(DoubleRewardedAdButtonControllerBase);
};

/// Pays, and lets the money fly to its counter.
class CurrencyDoubleRewardedAdButtonController final : public DoubleRewardedAdButtonControllerBase {
 public:
  // These may be unset: what is seen while an ad is the next one, and what the two give.
  std::vector<engine::Ref<engine::SceneObject>> firstAdObjects, secondAdObjects;
  engine::Ref<engine::Text> firstAmountLabel, secondAmountLabel;
  engine::Ref<UI::CurrencyAnimatorBase> rewardAnimator;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;

 protected:
  void ConfigureRewardedAdButton(EDoubleRewardedAdButtonState step, EAdPlacementType placement,
                                 bool reportOffer) override;
  void GiveRewards() override;

 private:
  int _rewardAmount = 0;
  REFLECTED(CurrencyDoubleRewardedAdButtonController);
};

/// Lets its window give the reward.
class LootboxDoubleRewardedAdButtonController final : public DoubleRewardedAdButtonControllerBase {
 public:
  engine::Event<> OnGiveAdRedward;

 protected:
  void ConfigureRewardedAdButton(EDoubleRewardedAdButtonState step, EAdPlacementType placement,
                                 bool reportOffer) override;
  void GiveRewards() override { OnGiveAdRedward(); }

 private:
  void ReportClick();
  REFLECTED(LootboxDoubleRewardedAdButtonController);
};

}  // namespace Ortavia::Velodash
