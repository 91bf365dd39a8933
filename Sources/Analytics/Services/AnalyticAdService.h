// Which ads the player is shown, which ones he watches, and what they bring in.
#pragma once

#include <map>

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/AdEvents.h"

namespace Ortavia::Analytics::Velodash {

/// A paid view is also told to the attribution service and to the log of crashes, as far as the player
/// agrees.
class AnalyticAdService final : public EventService {
 public:
  explicit AnalyticAdService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using EAdType = Ortavia::Velodash::EAdType;
  using Ad = Ortavia::Velodash::AdRevenue;
  void HandleAdStarted(EAdType type, const std::string& placement);
  void HandleAdClosed(EAdType type, Ortavia::Velodash::AdFinishResult finishResult, const Ad& ad);
  void HandleAdClicked(EAdType type, const Ad& ad);
  void HandleAdRevenue(EAdType type, const Ad& ad);
  void HandleAdPlacementView(EAdType type, const std::string& placement);
  void HandleAdFetchStart(EAdType type);
  void HandleAdFetchEnd(EAdType type, const std::string& networkName);
  void HandleAdFetchError(EAdType type, const std::string& error);

  void SendView(EAdType type, const char* result, const ParameterValue& viewTime, const Ad& ad) const;
  struct Flow {
    const char* status;
    ParameterValue loadingTime;
    std::string placement, network, error;
  };
  void SendFlow(EAdType type, const Flow& flow) const;
  float LoadingTime(EAdType type) const;

  // Unscaled times of the game.
  std::map<std::string, double> _startAdTime;  // by placement
  double _loadingRewardAdTime = 0, _loadingInterstitialAdTime = 0;
};

}  // namespace Ortavia::Analytics::Velodash
