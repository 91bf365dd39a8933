// Who hears of what players do.
#pragma once

#include "engine/assets/Asset.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/TarnwickProvider.h"

namespace Ortavia::Analytics::Velodash {

enum class EAnalyticProviderType : int { None = 0, Adjust = 1, Tarnwick = 2, Firebase = 4, All = 7 };
constexpr EAnalyticProviderType operator|(EAnalyticProviderType a, EAnalyticProviderType b) {
  return EAnalyticProviderType(int(a) | int(b));
}
constexpr bool HasAny(EAnalyticProviderType a, EAnalyticProviderType b) { return (int(a) & int(b)) != 0; }

/// An address that begins with "/" is on the player's own back end, or whichever Settings/BackendHosts names.
class TarnwickAnalyticsClientSettings final
    : public engine::Object,
      public RiruzuraVozav::AnalyticService::ITarnwickAnalyticsClientSettings {
 public:
  std::string baseUrl = "/v1/events";
  bool useGzipCompression = true;

  std::string BaseUrl() const override;
  bool UseGzipCompression() const override { return useGzipCompression; }
  REFLECTED(TarnwickAnalyticsClientSettings);
};

/// content/Analytics/AnalyticsConfig.json
class AnalyticsConfig final : public engine::Asset,
                              public RiruzuraVozav::AnalyticService::ITarnwickProviderSettings {
 public:
  engine::Ref<TarnwickAnalyticsClientSettings> defaultAnalyticsClientSettings =
      engine::New<TarnwickAnalyticsClientSettings>();
  std::string adjustAppToken;             // names the game to the attribution service and the collector
  int newSessionIdPauseTimeMinutes = 20;  // a pause as long as this ends a session
  EAnalyticProviderType analyticProviderType =
      EAnalyticProviderType::Adjust | EAnalyticProviderType::Tarnwick;

  engine::Ref<RiruzuraVozav::AnalyticService::ITarnwickAnalyticsClientSettings>
  DefaultAnalyticsClientSettings() const override {
    return defaultAnalyticsClientSettings;
  }
  REFLECTED(AnalyticsConfig);
};

}  // namespace Ortavia::Analytics::Velodash
