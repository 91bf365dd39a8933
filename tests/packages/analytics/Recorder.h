// Providers for tests.
#pragma once

#include "packages/analytics/Runtime/EventsContainer.h"
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

namespace RiruzuraVozav::AnalyticService {

/// Keeps what it is sent.
class Recorder final : public engine::Object, public IAnalyticsProvider {
 public:
  explicit Recorder(std::string id) : id_(std::move(id)) {}
  std::string Id() const override { return id_; }
  // Ends only once the test sets ready, so the test decides when this provider counts as
  // initialized.
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override { co_return co_await ready; }
  void Dispose() override { isDisposed = true; }
  // Keeps the events themselves in the order of their arrival, so a test can look at them by
  // index.
  void SendEvent(const engine::Ref<IEvent>& event) override { events.push_back(event); }
  void Construct(const engine::Ref<Base::IAppLifecycleProvider>&,
                 const engine::Ref<AnalyticsSessionWatcher>& watcher) override {
    // Kept so that a test can reach the watcher handed to the providers.
    sessions = watcher;
  }

  engine::Completion<> ready;
  bool isDisposed = false;
  Events events;
  engine::Ref<AnalyticsSessionWatcher> sessions;

 private:
  const std::string id_;
};

}  // namespace RiruzuraVozav::AnalyticService
