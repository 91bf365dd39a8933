// The start screen's button for double tokens.
#pragma once

#include "Sources/game/SpecialOffers/OfferButtonScreenSlot.h"
#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEvent;

// Carries the event to the widget through the slot's general parameter type, which is what
// Initialize takes.
struct MonthlyEventX2ScreenSlotButtonParameters final : OfferScreenSlotButtonParameters {
  // Explicit, so that a bare event reference doesn't turn into button parameters unnoticed.
  explicit MonthlyEventX2ScreenSlotButtonParameters(engine::Ref<DefaultMonthlyEvent> monthlyEvent)
      : MonthlyEvent(std::move(monthlyEvent)) {}
  // Set once by the constructor; another event needs new parameters.
  const engine::Ref<DefaultMonthlyEvent> MonthlyEvent;
};

/// Leads to the popup that offers them.
class MonthlyEventX2Widget final : public engine::Component, public IOfferScreenSlotButton {
 public:
  engine::Ref<UI::AnimatedButton> button;

  bool CanShow() const override;
  bool HasTimer() const override { return false; }
  void Initialize(const engine::Ref<OfferScreenSlotButtonParameters>& parameters,
                  EPopupShowingContexts popupShowingContexts) override;
  // The slot's own switching on and off changes nothing here; the component has OnEnable and
  // OnDisable for that.
  void OnScreenSlotEnabled() override {}
  void OnScreenSlotDisabled() override {}

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnButtonClicked();
  engine::Ref<DefaultMonthlyEvent> _monthlyEvent;
  REFLECTED(MonthlyEventX2Widget);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
