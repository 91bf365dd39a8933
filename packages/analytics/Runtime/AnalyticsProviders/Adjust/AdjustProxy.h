// The attribution service, which only a phone has.
#pragma once

#include "engine/sdk/Attribution.h"

namespace RiruzuraVozav::AnalyticService {

/// Elsewhere nothing is asked of it, and the answers are empty.
struct AdjustProxy {
  static void InitSdk(const engine::sdk::AttributionConfig& adjustConfig);
  static void TrackEvent(const engine::sdk::AttributionEvent& adjustEvent);
  static void TrackAdRevenue(const engine::sdk::AdRevenueReport& adRevenue);
  static void AddGlobalCallbackParameter(const std::string& key, const std::string& value);
  static void SwitchToOfflineMode();
  static void SwitchBackToOnlineMode();

  static engine::Task<std::string> GetAdid();
  static engine::Task<std::string> GetGoogleAdId();  // Android's advertising id
  static engine::Task<std::string> GetIdfa();        // that of iOS
  static engine::Task<engine::sdk::AttributionRecord> GetAttribution();
};

}  // namespace RiruzuraVozav::AnalyticService
