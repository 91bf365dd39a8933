// What happens in the game, for those who make it.
#pragma once

#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::AnalyticService {
class AnalyticsService;
class TarnwickProvider;
}  // namespace RiruzuraVozav::AnalyticService
namespace RiruzuraVozav::Base {
class IDisposable;
class ILogger;
}  // namespace RiruzuraVozav::Base

namespace Ortavia::Analytics::Velodash {

class AnalyticHardSoftUpdateService;
class AnalyticsConfig;
class FtueFunelService;
class IExtendedAnalyticsProvider;

/// Puts the parts of the analytics together, and lets them go: a save from the server brings a new one. The
/// player may have refused that others hear of him: then events go to the log alone.
class AnalyticsManager final : public engine::Object {
 public:
  AnalyticsManager(engine::Ref<RiruzuraVozav::Base::ILogger> logger, std::string applicationVersion);
  ~AnalyticsManager() override;
  engine::Task<> Initialize();
  void Dispose();

  const engine::Ref<RiruzuraVozav::Base::ILogger>& Logger() const { return logger_; }
  const std::string& ApplicationVersion() const { return applicationVersion_; }
  float TotalPlayTime() const;  // seconds
  int SessionId() const;        // counts this player's sessions

  // Who this is. Empty where nobody knows.
  engine::Task<std::string> GetStoreIdAsync();   // for advertisers
  engine::Task<std::string> GetDeviceIdAsync();  // the player's account
  engine::Task<std::string> GetAdjustIdAsync();  // the attribution id
  engine::Task<engine::Map<std::string, std::string>> GetAttributionAsync();

 private:
  template <class Service>
  void Add();
  void RegisterProviders(const engine::Ref<AnalyticsConfig>& config);
  void OnConsentChanged(bool isGiven);

  const engine::Ref<RiruzuraVozav::Base::ILogger> logger_;
  const std::string applicationVersion_;
  engine::Ref<RiruzuraVozav::AnalyticService::AnalyticsService> _analyticService;
  engine::Ref<RiruzuraVozav::AnalyticService::TarnwickProvider> collector_;
  engine::Ref<IExtendedAnalyticsProvider> _extensionProvider;
  std::vector<engine::Ref<RiruzuraVozav::Base::IDisposable>> _disposables;
  engine::Ref<FtueFunelService> _ftueFunelService;
  engine::Ref<AnalyticHardSoftUpdateService> _analyticHardSoftUpdateService;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Analytics::Velodash
