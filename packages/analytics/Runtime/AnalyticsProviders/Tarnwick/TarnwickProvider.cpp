/*
 * Keeps events in a cache with a file behind it and hands them to the client in batches. SendEvent
 * adds to the cache; two loops started by Initialize save it and send the oldest events, and a
 * pause, a lost focus or a quit does both at once. A batch leaves the cache when the client
 * reports it accepted or refused; what didn't go out stays for a later try. Construct must run
 * before Initialize, which needs the client.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/TarnwickProvider.h"

#include "engine/host/Device.h"
#include "engine/tasks/Wait.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/OnWorkerOrNow.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

constexpr size_t MostRefusedEvents = 1000;

TarnwickProvider::TarnwickProvider(Ref<Base::ILogger> logger, Ref<ITarnwickProviderSettings> settings,
                                   std::string adjustToken, std::string appId,
                                   Ref<ITarnwickAnalyticsClient> client)
    : _logger(std::move(logger)),
      _settings(std::move(settings)),
      _adjustToken(std::move(adjustToken)),
      _appId(std::move(appId)),
      _client(std::move(client)),
      _eventsCache(New<EventsCache>(_logger, ProviderId, DefaultCacheSize)),
      refusedEvents_(New<EventsCache>(_logger, std::string(ProviderId) + "-refused", MostRefusedEvents)) {}

void TarnwickProvider::Construct(const Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                                 const Ref<AnalyticsSessionWatcher>&) {
  listens_.To<&TarnwickProvider::OnPause>(appLifecycleProvider->OnAppPause(), this);
  listens_.To<&TarnwickProvider::OnFocus>(appLifecycleProvider->OnAppFocus(), this);
  listens_.To<&TarnwickProvider::OnQuit>(appLifecycleProvider->OnAppQuit(), this);
  if (!_client) {
    _client = New<TarnwickAnalyticsClient>(_logger, _settings->DefaultAnalyticsClientSettings(), _adjustToken,
                                           _appId);
  }
}

Task<> TarnwickProvider::Initialize(Ref<Base::IProgressReceiver>) {
  if (_isInitialized) co_return;
  co_await _client->Initialize(New<Base::Progress>());
  co_await _eventsCache->LoadAsync();
  _isInitialized = true;
  SaveFromTimeToTime().Forget();
  SendFromTimeToTime().Forget();
}

// Listeners and tasks are stopped before the last save, which isn't put off to a task, so nothing
// here is left to write the file afterwards.
void TarnwickProvider::Dispose() {
  listens_.Clear();
  life_.Cancel();
  if (_client) _client->Dispose();
  _eventsCache->Save();
}

void TarnwickProvider::SendEvent(const Ref<IEvent>& event) {
  _eventsCache->Add({event});
  if (event->EventType == EventType::Funnel) _eventsCache->SaveNews();  // it is never told again
  // The loops may get no further frame during a pause, so the event is saved and sent now.
  if (_isAppPaused) OnQuit();
}

Task<> TarnwickProvider::SaveFromTimeToTime() {
  for (;;) {
    // Real time, unlike the sending below: the file is kept fresh even while the game's time
    // stands still.
    co_await Delay(SaveIntervalSeconds, TimeFlow::Real, life_.Token());
    co_await _eventsCache->SaveAsync();
  }
}
Task<> TarnwickProvider::SendFromTimeToTime() {
  for (;;) {
    co_await Delay(BatchSendIntervalSeconds, life_.Token());
    co_await SendBatch();
  }
}

// Empties the cache batch by batch: 100 events go as 40, 40 and 20, then the empty cache gives
// false. sendsAll_ keeps a lost focus and a pause in quick succession from starting two rounds.
Task<> TarnwickProvider::SendAll() {
  if (sendsAll_ || Device::Profile().network == Reachability::None) co_return;
  sendsAll_ = true;
  while (!_client->IsWebRequestSystemDown() && co_await SendBatch()) continue;
  sendsAll_ = false;
  co_await _eventsCache->SaveAsync();
}

// True means that the batch has left the cache and the next may follow. A refused one counts too,
// so it doesn't block those behind it.
Task<bool> TarnwickProvider::SendBatch() {
  // Entered before the oldest are read: otherwise two callers could pick the same events before
  // either removes them.
  const Semaphore::Place place = co_await sending_.Enter(life_.Token());
  const EventsCache::Texts oldest = _eventsCache->Oldest(DefaultBatchSize);
  if (oldest.empty()) co_return false;
  const Events batch = co_await OnWorkerOrNow([oldest] { return EventsCache::Read(oldest); });
  const BatchResult result = co_await _client->SendBatch(batch);
  life_.Token().ThrowIfCancelled();  // somebody else has the file now
  if (result != BatchResult::NotSent) _eventsCache->Remove(oldest);
  if (result == BatchResult::Accepted) {
    OnEventsSuccess(*this, batch);
    co_return true;
  }
  if (result == BatchResult::Refused) {
    _logger->Error("The collector refuses " + std::to_string(batch.size()) + " events. They are put aside.");
    refusedEvents_->Add(batch);
    co_await refusedEvents_->SaveAsync();
  }
  OnEventsFailed(*this, batch);
  co_return result == BatchResult::Refused;
}

void TarnwickProvider::OnPause(bool isPaused) {
  _isAppPaused = isPaused;
  if (isPaused) {
    OnQuit();
  } else {
    _client->ResetWebRequestSystemState();
  }
}
void TarnwickProvider::OnFocus(bool hasFocus) {
  if (hasFocus) {
    _client->ResetWebRequestSystemState();
  } else {  // the game may go on beside other windows
    _eventsCache->SaveAsync().Forget();
    SendAll().Forget();
  }
}
void TarnwickProvider::OnQuit() {
  // The save comes first, because the app may end while SendAll is still under way.
  _eventsCache->Save();
  SendAll().Forget();
}

}  // namespace RiruzuraVozav::AnalyticService
