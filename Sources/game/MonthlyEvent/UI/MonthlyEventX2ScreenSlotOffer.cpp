/*
 * Keeps one flag in step with the season, its downloaded content and the network, and tells
 * listeners when the flag flips. The service's events, the season's events and a timed check all
 * lead to Refresh. It first moves its subscriptions to the current season if that has changed,
 * then asks MayBeOffered. Dispose ends the check and the subscriptions, after which the flag keeps
 * its last value.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventX2ScreenSlotOffer.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventX2Widget.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

using Offer = MonthlyEventX2ScreenSlotOffer;

Offer::MonthlyEventX2ScreenSlotOffer(Ref<IMonthlyEventService> monthlyEventService,
                                     Ref<IMonthlyEventContentService> contentService,
                                     engine::AssetRef<engine::SceneObject> buttonAssetReference)
    : _monthlyEventService(std::move(monthlyEventService)),
      _contentService(std::move(contentService)),
      _buttonAssetReference(std::move(buttonAssetReference)),
      _lastReachability(engine::Device::Profile().network) {
  listens_.To<&Offer::Refresh>(_monthlyEventService->OnCurrentEventChanged(), this);
  listens_.To<&Offer::Refresh>(_monthlyEventService->OnCurrentEventContentReady(), this);
  // Nobody can listen to OnEnabled yet, so an offer that is active from the start has to be read
  // from IsActive.
  Refresh();
  RunCooldownCheck(engine::Weak<Offer>(this), cooldownCheck_.Token()).Forget();
}
void Offer::Dispose() {
  cooldownCheck_.Cancel();
  listens_.Clear();
  listensToEvent_.Clear();
}

Ref<OfferScreenSlotButtonParameters> Offer::GetOfferScreenSlotButtonParameters() {
  const auto season = engine::As<DefaultMonthlyEvent>(_monthlyEventService->CurrentEvent());
  return season ? engine::New<MonthlyEventX2ScreenSlotButtonParameters>(season) : nullptr;
}

void Offer::Refresh() {
  const auto season = engine::As<DefaultMonthlyEvent>(_monthlyEventService->CurrentEvent());
  // Must come before MayBeOffered, which reads the season and content handle that ListenTo sets.
  if (season != _subscribedEvent) ListenTo(season);
  const bool isActive = MayBeOffered();
  if (std::exchange(_isActive, isActive) == isActive) return;
  (isActive ? onEnabled_ : onDisabled_)(this);
}

// The old subscriptions go first, so that a past season no longer causes a refresh. For a season,
// GetHandle has to return a handle, as it is used unchecked here and in MayBeOffered.
void Offer::ListenTo(const Ref<DefaultMonthlyEvent>& season) {
  listensToEvent_.Clear();
  _subscribedEvent = season;
  _contentHandle = season ? _contentService->GetHandle(season->UntypedConfig()) : nullptr;
  if (!season) return;
  const engine::Action<> refresh = engine::Bind<&Offer::Refresh>(this);
  listensToEvent_.To(season->OnDoubleTokensActivated, refresh);
  listensToEvent_.To(season->OnCatchUpActivated, refresh);
  listensToEvent_.To(season->StepsProgressUpdated, {this, [this](const auto&) { Refresh(); }});
  listensToEvent_.To(_contentHandle->OnStatusChanged(), {this, [this](auto) { Refresh(); }});
}

bool Offer::MayBeOffered() const {
  return _subscribedEvent && _subscribedEvent->MayOfferDoubleTokens() &&
         _contentHandle->CurrentStatus() == ContentDownloadStatus::Ready &&
         engine::Device::Profile().network != engine::Reachability::None;
}

engine::Task<> Offer::RunCooldownCheck(engine::Weak<Offer> offer, engine::CancelToken token) {
  while (true) {
    co_await engine::Delay(RefreshIntervalSeconds, token);
    // Locked after the wait and let go at the end of the round, so the loop doesn't keep the offer
    // alive while it sleeps.
    const Ref<Offer> held = offer.Lock();
    if (!held) co_return;
    const engine::Reachability now = engine::Device::Profile().network;
    // Compares with the network of the previous round: a connection lost at second 7 is noticed at
    // second 10.
    const bool hasChanged = std::exchange(held->_lastReachability, now) != now;
    if (hasChanged || (held->_subscribedEvent && held->_subscribedEvent->CanActivateDoubleTokens15()))
      held->Refresh();
  }
}

}  // namespace Ortavia::Velodash::MonthlyEvent
