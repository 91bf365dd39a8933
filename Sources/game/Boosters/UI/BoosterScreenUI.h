// Offers charges of a booster before a race.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class BoosterDefinitionBase;
class ProductRealPriceIndicator;
class RenderSceneLoader;
class RewardedButton;

/// How many charges there are.
class BoosterGiveAmountPanel : public engine::Component {
 public:
  engine::Ref<engine::Image> boosterIconImage;
  engine::Ref<engine::Text> boosterAmountTextField;
  std::string amountTextFormat = "+{0}";  // or the key of a text
  void Show(const BoosterDefinitionBase& booster, int amount);
  REFLECTED(BoosterGiveAmountPanel);
};

class TryFreeBoosterScreenButtonGroup : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> tryFreeButton;
  engine::Ref<BoosterGiveAmountPanel> tryFreeAmountPanel;
  void Activate(const BoosterDefinitionBase& booster);
  REFLECTED(TryFreeBoosterScreenButtonGroup);
};

/// For an ad, or from the store when that sells them.
class DefaultBoosterScreenButtonGroup : public engine::Component {
 public:
  engine::Ref<RewardedButton> adRewardButton;
  engine::Ref<BoosterGiveAmountPanel> adGiveAmountPanel, purchaseGiveAmountPanel;
  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<ProductRealPriceIndicator> boostersProductRealPriceIndicator;
  engine::Ref<engine::Text> about;  // what the booster does
  void Activate(const BoosterDefinitionBase& booster, const engine::Action<int>& onAdAnswered);
  REFLECTED(DefaultBoosterScreenButtonGroup);
};

/// The first nitros are a gift that nobody refuses.
class BoosterScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<BoosterDefinitionBase> BoosterDefinition;
    engine::Action<> WindowStartHiding;
    engine::Action<> BoostersOfferSkipped;  // before that, when the player got nothing
  };

  engine::Ref<UI::AnimatedButton> noThanksButton;
  engine::Ref<RenderSceneLoader> previewRenderSceneLoader;
  engine::Ref<DefaultBoosterScreenButtonGroup> defaultBoosterScreenButtonGroup;
  engine::Ref<TryFreeBoosterScreenButtonGroup> tryFreeBoosterScreenButtonGroup;
  engine::Ref<UI::ShortTimeNotificationUI> messageTemplate;

  bool UnloadWindowWhenHidden() const override;
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void Hide() override;

 protected:
  void InitInternal() override;
  void OnWindowShown() override;

 private:
  void ShowBooster();
  void ShowButtons();
  void TakeFree();
  void OnAdAnswered(bool earned);
  void Purchase();
  void OnPurchased(bool isPurchased);
  void Refuse();
  void HideWithCharges();

  engine::Ref<Parameters> parameters;  // while there is something on offer
  bool isBoosterWasPurchased = false, isFreeBoostersOfferActive = false;
  REFLECTED(BoosterScreenUI);
};

}  // namespace Ortavia::Velodash
