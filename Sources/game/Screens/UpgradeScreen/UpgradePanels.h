// What the upgrade screen shows of each spec: its stages, and the details that fit. The screen tells them
// everything; a tap goes back to it.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/RewardedButton.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

namespace Ortavia::Velodash {

// Holds no rules of its own: the screen works out level, costs and state and pushes them in, and
// takes back only the bar, to highlight the next stick or lock them all. After a tap the screen
// decides what happens and pushes the new figures.
class SpecUpgradePanel : public engine::Component {
 public:
  enum class State : int { Inactive = 0, Active = 1, Max = 2, Rewarded = 3 };
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Ref<UI::ProgressStickBar> progressBar;
  std::vector<engine::Ref<UI::AnimatedButton>> unlockBtns;
  Objects costObjs, premiumCostObjs;
  std::vector<engine::Ref<engine::Text>> costTxts, premiumCostTxts;
  Objects inactiveState, activeState, maxState, notEnoughMoneyState;  // the last one: an ad may pay
  std::vector<engine::Ref<RewardedButton>> upgradeForAdsBtns;
  engine::Calls onUpgrade;  // the effect

  const engine::Ref<UI::ProgressStickBar>& Bar() const { return progressBar; }
  void SetOnUnlockClick(engine::Action<> action) { clickCallback = std::move(action); }
  void SetOnRewardedAdWatched(RewardedButton::RewardCallback action) {
    onRewardedAdWatched = std::move(action);
  }
  void EnableUpgradeForAds();
  // For a maxed spec the screen passes its level twice, for example 5 and 5, so that the bar is
  // full.
  void SetProgress(int current, int max) { progressBar->SetValue(current, max); }
  void ShowCost(bool shown);
  void ShowPremiumCost(bool shown);
  void SetCost(int cost);
  void SetPremiumCost(int cost);
  void SetState(State state);
  // Fires the effect only; the screen has refreshed the figures before it calls this.
  void PlayUpgrade() { onUpgrade(); }

 protected:
  void OnCreate() override;

 private:
  // Reads clickCallback at the moment of the tap, so a callback set later replaces the earlier
  // one.
  void OnClick() { clickCallback(); }
  void OnReward(int ads) { onRewardedAdWatched(ads); }
  engine::Action<> clickCallback;
  RewardedButton::RewardCallback onRewardedAdWatched;
  REFLECTED(SpecUpgradePanel);
};

class DetailsUpgradePanel : public engine::Component {
 public:
  // The numbers differ from those of SpecUpgradePanel::State, where Inactive is 0 and Active is 1,
  // so a value can't be cast from one to the other.
  enum class State : int { Active = 0, Max = 1, Inactive = 2 };
  using Objects = SpecUpgradePanel::Objects;

  engine::Ref<engine::Text> appliedDetailsText, availableDetailsText;
  std::string appliedDetailsTextFormat = "{0}/{1}", appliedMaxDetailsTextFormat = "{0}/{1}";
  std::string availableDetailsTextFormat = "{0}";
  engine::Ref<engine::SceneObject> commonBackground, rareBackground, legendaryBackground;
  engine::Ref<engine::SceneObject> inactiveIcon;  // over the icon, unless a detail can be applied
  std::vector<engine::Ref<UI::AnimatedButton>> unlockBtns;
  std::vector<engine::Ref<engine::Text>> costTxts;
  Objects activeState, maxState, inactiveState;
  Objects shortState;  // in the place of activeState while the price can't be paid
  Objects enoughDetailsState, notEnoughDetailsState;
  std::vector<engine::Ref<engine::Image>> icons;
  engine::Calls onUpgrade;  // the effect

  void SetOnUnlockClick(engine::Action<> action) { clickCallback = std::move(action); }
  void SetIcon(const engine::Ref<engine::Sprite>& sprite);
  void SetAppliedDetails(int quantity, int max);
  void SetAvailableDetails(int quantity);
  void HideDetailsQuantityIndicators();
  void SetCost(int cost);
  // The screen passes whether the player's money covers the detail's price, and leaves the default
  // for Max, where nothing is left to buy.
  void SetState(State state, bool isAffordable = true);
  // The screen also passes Common when no detail can be applied and when the spec takes no more.
  void SetRarity(ERarity rarity);
  void PlayUpgrade() { onUpgrade(); }

 protected:
  void OnCreate() override;

 private:
  void OnClick() { clickCallback(); }
  engine::Action<> clickCallback;
  REFLECTED(DetailsUpgradePanel);
};

}  // namespace Ortavia::Velodash
