// What popups and cards show of a special offer.
#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class ProductRealPriceIndicator;
class ProductRealPriceWithDiscountIndicator;
class RewardItemContentUIBase;
class RewardItemsUIContentConfig;
class SpecialOfferConfig;
class SpecialOfferImplementationBase;
struct SpecialOfferRewardItem;

/// Stands beside the popup or the card. Its template leaves out what it has no room for.
class SpecialOfferView final : public engine::Component {
 public:
  std::vector<engine::Ref<UI::AnimatedButton>> closeButtons;
  engine::Ref<UI::AnimatedButton> buyOfferButton;
  engine::Ref<engine::Text> offerTimerTextField;
  engine::Ref<engine::SceneObject> timerRoot;  // seen while the offer has an end
  engine::Ref<engine::Text> offerDiscountTextField;
  std::string offerDiscountTextFieldFormat = "-{0}%";
  engine::Ref<ProductRealPriceIndicator> offerPriceIndicator;
  engine::Ref<ProductRealPriceWithDiscountIndicator> offerPriceWithoutDiscountIndicator;
  engine::Ref<engine::Transform> extraRewardsHolder;
  engine::Ref<engine::SceneObject> noAdsRewardItem;  // stands after the rewards

  void ShowPrice(const SpecialOfferConfig& offer) const;
  void ShowTimeLeft(const std::string& text) const;
  /// Those that are meant to be seen.
  void ShowRewards(const std::vector<SpecialOfferRewardItem>& rewards,
                   const RewardItemsUIContentConfig& config);
  void RemoveRewards();

  /// False for who has too few coins or gems.
  static bool CanPay(const SpecialOfferImplementationBase& offer);
  /// Answers whether it was bought. Who can't pay is told so then, by another popup.
  static void Buy(SpecialOfferImplementationBase& offer, const engine::Action<bool>& onAnswer);
  /// Cars, and what is used up. Paint, wheels and neon are marked in the garage.
  static void ShowWhatWasBought(const SpecialOfferImplementationBase& offer);
  /// 0.125 is "-12%": the nearest whole percent, halves to the even one. Without a discount the label goes,
  /// with the sticker that it stands on.
  static void ShowDiscount(const engine::Ref<engine::Text>& label, const std::string& format, float discount);
  /// Nothing without a label.
  static void ShowAmount(const engine::Ref<engine::Text>& label, const std::string& format, int amount);

 private:
  std::vector<engine::Ref<RewardItemContentUIBase>> rewardViews_;
  REFLECTED(SpecialOfferView);
};

}  // namespace Ortavia::Velodash
