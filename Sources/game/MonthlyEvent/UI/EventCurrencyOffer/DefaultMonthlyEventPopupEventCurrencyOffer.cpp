/*
 * Gives a fixed amount of season coins for a watched ad and tells how many are still missing.
 * ApplyWindowParameters keeps the parameters and fills the controls; the base class later calls
 * OnRewardedOfferAccepted, which awards the coins, animates them and lowers MissingAmount in the
 * same object.
 */
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/DefaultMonthlyEventPopupEventCurrencyOffer.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Store/UI/StorePanelBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(DefaultMonthlyEventPopupEventCurrencyOffer) {
  BASE(EventCurrencyOfferPopup);
  FIELD(currencyIndicator);
  FIELD(currencyAnimator);
  FIELD(collectSound);
}

using Popup = DefaultMonthlyEventPopupEventCurrencyOffer;

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  EventCurrencyOfferPopup::ApplyWindowParameters(parameters);
  _parameters = ParametersOfType<Parameters>(parameters);
  if (!_parameters) return;
  ShowMissing();
  ShowAdOffer(1);
  rewardedButton->SetRewardIconAndAmount(_parameters->OfferAmount);
}
void Popup::ShowMissing() const {
  missingAmount->SetValue(Localization::LocalizedText("requires_event_coins", "Requires {0} Event Coins.")
                              .Formatted({_parameters->MissingAmount}));
}

void Popup::OnRewardedOfferAccepted() {
  // Read before the award, as the gain is the difference between two readings.
  const int before = currencyIndicator->CurrentAmount();
  currencyIndicator->SetManualUpdateModeState(true);
  constexpr auto source = EMonthlyEventCurrencyIncomeSource::MonthlyEventCurrencyOffer;
  // The season may have ended while the ad ran; the coins then go straight to the wallet.
  if (const auto season = CurrentSeason()) {
    season->AwardSeasonalCurrency(_parameters->OfferAmount, source);
  } else {
    The::Wallet()->AddMonthlyEventCurrency(_parameters->OfferAmount, source, -1);
  }
  collectSound.Play();
  const int now = currencyIndicator->CurrentAmount(), icons = StorePanelBase::GetAnimatedCount(before, now);
  currencyIndicator->ShowGift(currencyAnimator, before, icons).Forget();
  // With 50 missing, a gain of 30 leaves 20, and one of 80 leaves 0 instead of -30.
  _parameters->MissingAmount = std::max(_parameters->MissingAmount - (now - before), 0);
  ShowMissing();
  // OnAdWatched has marked this use already, so the limit is checked against the new state.
  ShowAdOffer(1);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
