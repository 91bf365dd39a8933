// How does the player want to race: with ads or without?
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

/// Only a choice closes it.
class NoAdsFlowStepOnePopup final : public UIPopupWindowBase {
 public:
  // What Complete hands to OnChoiceMade. A purchase that fails gives no result, and the player can
  // choose again.
  enum class EChoiceResult : int { WithAds = 0, Purchased = 1, Continue = 2 };
  // Comes from whoever opens the popup. OnBuyNoAds must call the action it is given on failure
  // too, with false, because only that lifts the input lock and clears _purchaseInProgress.
  struct Parameters : UIWindowParameters {
    engine::Action<const engine::Action<bool>&> OnBuyNoAds;  // tells whether it was bought
    engine::Action<EChoiceResult> OnChoiceMade;
  };
  engine::Ref<UI::AnimatedButton> withAdsButton, buyNoAdsButton;
  engine::Ref<UI::AnimatedButton> continueButton;  // comes later
  engine::Ref<ProductRealPriceIndicator> priceIndicator;
  engine::Ref<UI::ShortTimeNotificationUI> messageTemplate;  // tells who can't pay

  // Closing by the back button would go past Complete, and the caller would hear of no choice.
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  std::string GetScreenName() const override { return "NoAdsChoice"; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  engine::Task<> RevealContinue(engine::CancelToken token);
  void OnWithAdsClicked() { Choose("NoAdsWithAds", EChoiceResult::WithAds); }
  void OnContinueClicked() { Choose("NoAdsContinue", EChoiceResult::Continue); }
  void OnBuyNoAdsClicked();
  void OnPurchaseEnded(bool bought);
  void Choose(const std::string& buttonName, EChoiceResult result);
  void Complete(EChoiceResult result);

  // Stops the pending RevealContinue, both when a choice is made and when the window is hidden.
  engine::CancelSource reveal_;
  // True from just before OnBuyNoAds is called until OnPurchaseEnded. Meanwhile Choose and
  // OnBuyNoAdsClicked return before they report a press.
  bool _purchaseInProgress = false;
  REFLECTED(NoAdsFlowStepOnePopup);
};

}  // namespace Ortavia::Velodash
