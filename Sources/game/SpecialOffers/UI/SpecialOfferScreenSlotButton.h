// The buttons of special offers on the screens.
#pragma once

#include "Sources/game/SpecialOffers/OfferButtonScreenSlot.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class SpecialOfferConfig;
class SpecialOfferImplementationBase;
enum class ESpecialOfferEndReason : int;

/// Shows how long an offer lasts and what it saves, and leads to its popup.
class SpecialOfferScreenSlotButton : public engine::Component, public IOfferScreenSlotButton {
 public:
  engine::Ref<UI::AnimatedButton> openSpecialOfferButton;
  // A template leaves out what it has no room for.
  engine::Ref<engine::Text> offerTimerTextField;
  engine::Ref<engine::SceneObject> timerRoot;  // seen while it counts
  engine::Ref<engine::Text> offerDiscountTextField;
  std::string offerDiscountTextFieldFormat = "-{0}%";

  bool CanShow() const override { return true; }
  bool HasTimer() const override;
  void Initialize(const engine::Ref<OfferScreenSlotButtonParameters>& parameters,
                  EPopupShowingContexts popupShowingContexts) override;
  void OnScreenSlotEnabled() override;
  void OnScreenSlotDisabled() override;

 protected:
  virtual void ConfigureButton(const SpecialOfferConfig&) {}
  virtual void OnOpenSpecialOfferButtonClicked();
  const engine::Ref<SpecialOfferImplementationBase>& Offer() const;
  void StopTimer();

 private:
  void StartTimer();

  engine::Ref<SpecialOfferScreenSlotButtonParameters> _parameters;
  EPopupShowingContexts _popupShowingContexts{};
  engine::Ref<UITimerController> _timerController;  // while it runs
  bool _isShown = false;
  REFLECTED(SpecialOfferScreenSlotButton);
};

/// After the offer's end it leads to money for ads, as long as there is any.
class MoneyOfferScreenSlotButton final : public SpecialOfferScreenSlotButton {
 public:
  engine::Ref<engine::SceneObject> _adIcon;

  bool CanShow() const override;

 protected:
  void ConfigureButton(const SpecialOfferConfig& config) override;
  void OnOpenSpecialOfferButtonClicked() override;
  void OnDestroy() override;

 private:
  void OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason);
  void ShowAds();
  engine::Subscriptions listens_;
  REFLECTED(MoneyOfferScreenSlotButton);
};

class GenericCarSpecialOfferScreenSlotButton final : public SpecialOfferScreenSlotButton {
 public:
  engine::Ref<engine::Image> carIcon;

 protected:
  void ConfigureButton(const SpecialOfferConfig& config) override;
  REFLECTED(GenericCarSpecialOfferScreenSlotButton);
};

/// Shows another of the offer's paints each day, and the first one until the server has told the date.
class PaintSpecialOfferScreenSlotButton final : public SpecialOfferScreenSlotButton {
 public:
  engine::Ref<engine::Image> paintImage;

  void OnScreenSlotEnabled() override;
  void OnScreenSlotDisabled() override;

 protected:
  void OnDestroy() override;

 private:
  void PickPaint();
  REFLECTED(PaintSpecialOfferScreenSlotButton);
};

/// Leads to the money offer while it runs, and else to money for ads.
class NotEnoughMoneyRewardedOfferScreenSlotButton final : public engine::Component,
                                                          public IOfferScreenSlotButton {
 public:
  engine::Ref<UI::AnimatedButton> button;

  bool CanShow() const override { return true; }
  bool HasTimer() const override { return false; }
  void Initialize(const engine::Ref<OfferScreenSlotButtonParameters>& parameters,
                  EPopupShowingContexts popupShowingContexts) override;
  void OnScreenSlotEnabled() override {}
  void OnScreenSlotDisabled() override {}

 private:
  void OnClicked();
  engine::Ref<SpecialOfferScreenSlotButtonParameters> _parameters;
  REFLECTED(NotEnoughMoneyRewardedOfferScreenSlotButton);
};

}  // namespace Ortavia::Velodash
