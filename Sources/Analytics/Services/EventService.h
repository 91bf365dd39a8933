// What watches one area of the game and reports what happens there.
#pragma once

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/Data/EventsIds.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Wait.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace Ortavia::Analytics::Velodash {

/// Its handlers run inside races, rewards and purchases: they take no time, and what fails in them is logged.
class EventService : public engine::Object, public RiruzuraVozav::Base::IDisposable {
 public:
  using IAnalyticsService = RiruzuraVozav::AnalyticService::IAnalyticsService;
  using Parameters = RiruzuraVozav::AnalyticService::Parameters;
  using ParameterValue = RiruzuraVozav::AnalyticService::ParameterValue;

  explicit EventService(engine::Ref<IAnalyticsService> analyticsService)
      : _analyticsService(std::move(analyticsService)) {}
  void Dispose() override { listens_.Clear(); }

 protected:
  void Send(EventsIds id, const Parameters& values = {}) const;
  /// Nothing for a step that was told before.
  void SendStep(const std::string& funnelId, const std::string& stepId, const Parameters& values = {}) const;
  void SendIncome(const std::string& type, const std::string& name, int before, int amount,
                  const std::string& source) const;
  static AnalyticPlayerProfile& Profile() { return *AnalyticPlayerProfile::Current(); }

  /// As listens_.To, for what happens in physics steps. A step may ask for no memory, as a report does: so
  /// the handler is called in the frame that follows.
  template <auto Method, class Self, class... Args>
  void HearLater(engine::Event<Args...>& event, Self* self) {
    listens_.To<&EventService::Put<Method, Self, Args...>>(event, self);
  }

  const engine::Ref<IAnalyticsService> _analyticsService;
  engine::GuardedSubscriptions listens_;

 private:
  template <auto Method, class Self, class... Args>
  void Put(Args... args) {
    CallInNextFrame<Method, Self, std::decay_t<Args>...>(static_cast<Self*>(this), args...).Forget();
  }
  template <auto Method, class Self, class... Args>
  static engine::Task<> CallInNextFrame(engine::Weak<Self> self, Args... args) {
    co_await engine::NextFrame();
    if (const engine::Ref<Self> alive = self.Lock()) ((*alive).*Method)(args...);
  }
};

}  // namespace Ortavia::Analytics::Velodash
