// Offers new cars, when the player's own can't get any better.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::UI {
class CurrencyAnimator;
}

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class RenderSceneLoader;
class RewardedButton;
class ShopGridList;
class ShopItem;

class CarsOfferScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    std::vector<int> OfferedCars;
    bool IsOfferFromGarage = false;  // then it leads back by itself
    std::string Trigger;             // for reports: "race_end", "garage"; empty: none
    engine::Action<int> _onPurchased;
    engine::Action<> _onSkip, _onUnlockPurchasedPopupShown;

    /// Not again to who refused it, nor when one of the cars is his by now.
    bool CanShowWindow() const override;
    void OnSkiped();
    void OnPurchased(int carId);
    void OnUnlockPurchasedPopupShown() { _onUnlockPurchasedPopupShown(); }

   private:
    bool _skipClicked = false;
  };

  /// Whether it may come between the upgrades and the garage: not to who refused these cars, until he can pay
  /// for another of them. He would go round in circles.
  static bool IsDue(const std::vector<int>& cars);

  engine::Ref<RewardedButton> rewardBtn;  // money for an ad
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<UI::CurrencyAnimator> rewardAnimator;
  engine::Ref<RenderSceneLoader> shopSceneLoader;
  engine::Ref<ShopGridList> gridList;

  EPopupShowingContexts PopupContext() const override { return EPopupShowingContexts::CarPurchaseScreen; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::HideWindow;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  /// Refuses the offer, unless a car was bought or another screen comes.
  void Hide() override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;
  void OnDisable() override;

 private:
  engine::Ref<Parameters> Own() const { return engine::As<Parameters>(WindowParameters()); }
  void ShowCars();
  void FillGrid();
  void RefreshGrid();
  void OnMoneyChanged(int) { RefreshGrid(); }

  void OnMoneyEarned(int ads);
  void Buy(const engine::Ref<ShopItem>& cell, int ads);
  void ShowNewCar(int carId);
  void Report(bool isPurchased);

  engine::Subscriptions whileShown_;
  int _currentRewardedUseCount = 0;
  bool isPurchased_ = false;
  REFLECTED(CarsOfferScreenUI);
};

}  // namespace Ortavia::Velodash
