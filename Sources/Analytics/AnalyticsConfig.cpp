/*
 * Names the settings fields that reflection sees, and looks the collector's address up through
 * BackendHosts whenever it is asked for, so the stored text stays as configured.
 */
#include "Sources/Analytics/AnalyticsConfig.h"

#include "Sources/Common/Network/BackendHosts.h"

namespace Ortavia::Analytics::Velodash {

REFLECT(TarnwickAnalyticsClientSettings) {
  FIELD(baseUrl);
  FIELD(useGzipCompression);
}
REFLECT(AnalyticsConfig) {
  BASE(engine::Asset);
  FIELD(defaultAnalyticsClientSettings);
  FIELD(adjustAppToken);
  FIELD(newSessionIdPauseTimeMinutes);
  FIELD(analyticProviderType);
}

std::string TarnwickAnalyticsClientSettings::BaseUrl() const { return BackendHosts::Find(baseUrl); }

}  // namespace Ortavia::Analytics::Velodash
