// Season coins for an ad, for who lacks some.
#pragma once

#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/EventCurrencyOfferPopup.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEventPopupEventCurrencyOffer final : public EventCurrencyOfferPopup {
 public:
  // MissingAmount is lowered in place after an award, so whoever else holds this object sees the
  // new number; OfferAmount stays as given.
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0, OfferAmount = 0;
  };
  // Its CurrentAmount is read before and after the award, and the difference, not OfferAmount, is
  // taken off what is missing.
  engine::Ref<SeasonCurrencyIndicator> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  Sound::SoundItemID collectSound;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnRewardedOfferAccepted() override;

 private:
  void ShowMissing() const;
  engine::Ref<Parameters> _parameters;
  REFLECTED(DefaultMonthlyEventPopupEventCurrencyOffer);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
