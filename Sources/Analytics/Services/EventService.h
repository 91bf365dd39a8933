// What watches one area of the game and reports what happens there.
#pragma once

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/Data/EventsIds.h"
#include "engine/core/Subscriptions.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace Ortavia::Analytics::Velodash {

/// Its handlers run inside races, rewards and purchases: they take no time, and what fails in them is logged.
/// A physics step may ask for no memory, so what happens there is noted, and sent in the frame that follows.
class EventService : public engine::Object, public RiruzuraVozav::Base::IDisposable {
 public:
  using IAnalyticsService = RiruzuraVozav::AnalyticService::IAnalyticsService;
  using Parameters = RiruzuraVozav::AnalyticService::Parameters;

  explicit EventService(engine::Ref<IAnalyticsService> analyticsService)
      : _analyticsService(std::move(analyticsService)) {}
  void Dispose() override { listens_.Clear(); }

 protected:
  void Send(EventsIds id, const Parameters& values = {}) const;
  /// Nothing for a step that was told before.
  void SendStep(const std::string& funnelId, const std::string& stepId, const Parameters& values = {}) const;
  static AnalyticPlayerProfile& Profile() { return *AnalyticPlayerProfile::Current(); }

  const engine::Ref<IAnalyticsService> _analyticsService;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Analytics::Velodash
