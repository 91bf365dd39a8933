// What belongs to no single feature: sessions, the start-up, cloud saves, tests of variants, clicks.
#pragma once

#include "Sources/Analytics/Services/EventService.h"

namespace Ortavia::Velodash {
// The signatures below use these types only by reference or inside Ref and optional references, so
// declarations are enough here. The full headers are needed in the .cpp.
class CarActor;
class IAPProductDefinition;
struct AbTestInfo;
struct CarCrashData;
struct RewardItem;
}  // namespace Ortavia::Velodash
namespace engine::sdk {
struct SoldProduct;
}

namespace Ortavia::Analytics::Velodash {

/// Tells at once that a session has begun.
class AnalyticApplicationService final : public EventService {
 public:
  // The services whose events it hears must exist by now, as they are dereferenced at once. Only
  // the configs service may be missing.
  explicit AnalyticApplicationService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  // True ends a session, false begins the next one.
  void OnPause(bool isPaused);
  void OnFocus(bool hasFocus);
  void OnQuit();
  void OnLoadingEnd();
  void OnEventSent(const RiruzuraVozav::AnalyticService::EventSendingInfo& info);

  void OnAbTestChanged(const std::optional<Ortavia::Velodash::AbTestInfo>& before,
                       const std::optional<Ortavia::Velodash::AbTestInfo>& after);
  void OnCloudSaveStatus(const std::string& status);
  // Must run once the profile holds the cloud's data, since it reads the funnel reports from
  // there.
  void OnProfileFromCloud();
  void OnPrePurchase(const engine::Ref<Ortavia::Velodash::IAPProductDefinition>& product);
  void OnPurchased(const engine::sdk::SoldProduct& product, const std::string& orderId);

  void OnMissionAvailable(int levelId);
  // Sends only for a level that OnMissionAvailable has recorded.
  void OnMissionRewarded(int levelId, const Ortavia::Velodash::RewardItem& reward);
  void OnCarCrashed(const engine::Ref<Ortavia::Velodash::CarActor>& car,
                    const Ortavia::Velodash::CarCrashData&);
  void OnLevelCleared();
  void OnBonusMeter(float multiplier);
  void OnBoosterActivated(int minutes, const std::string& name, const std::string& source);
  void OnBoosterDeactivated(int minutes, const std::string& name, const std::string& source);

  double cloudSaveStatusTime_ = -1;  // in play time; -1 before the first
};

}  // namespace Ortavia::Analytics::Velodash
