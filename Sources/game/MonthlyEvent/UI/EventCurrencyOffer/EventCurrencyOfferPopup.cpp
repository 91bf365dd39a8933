/*
 * Wires the ad button of the season coin offers, limits its use and leads to the season's main
 * window. A fully watched ad passes through OnAdWatched, which marks it on the season and then
 * lets the derived window reward the player.
 */
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/EventCurrencyOfferPopup.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(EventCurrencyOfferPopup) {
  BASE(UIPopupWindowBase);
  FIELD(rewardedButton);
  FIELD(missingAmount);
  METHOD(AcceptSeasonOffer);
}

using Popup = EventCurrencyOfferPopup;

engine::Ref<DefaultMonthlyEvent> Popup::CurrentSeason() {
  // Also unset for a current event of another type, as the cast fails then.
  return engine::As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
}

void Popup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  rewardedButton->Clicked.Subscribe<&Popup::OnAdPressed>(this);
  rewardedButton->Init(EAdPlacementType::MonthlyEventNoSeasonCurrency,
                       engine::Bind<&Popup::OnAdWatched>(this), false);
}

void Popup::ShowAdOffer(int timesPerLevel) const {
  const auto season = CurrentSeason();
  // Without a season nothing is counted and the button stays. With a limit of 2 it shows after 0
  // or 1 uses and hides after 2.
  rewardedButton->sceneObject().SetActive(!season || season->RewardedOfferUsedThisLevel() < timesPerLevel);
}

void Popup::OnAdPressed() { The::WindowEvents()->ButtonPressed.Invoke("MthNoSeasonCurrencyRewarded"); }
void Popup::OnAdWatched(bool earned) {
  if (!earned) return;
  // Marked before the reward, so that a ShowAdOffer called there sees this use.
  if (const auto season = CurrentSeason()) season->MarkRewardedOfferUsed();
  OnRewardedOfferAccepted();
}

void Popup::AcceptSeasonOffer() {
  const auto season = CurrentSeason();
  if (!season) return;
  Close();
  MonthlyEventPopupMain::Open(season, GetScreenName());
}

}  // namespace Ortavia::Velodash::MonthlyEvent
