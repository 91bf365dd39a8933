// What happens to ads.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

// Groups the signals about ads as public members of one struct, which listeners reach through
// The::AdEvents(). The enums are declared with int beneath them, which is enough to pass them by
// value, while revenue goes by const reference to a type that is only declared here; a handler
// that reads its fields needs the full definition.
enum class AdFinishResult : int;
enum class EAdPlacementType : int;
enum class EAdType : int;
struct AdRevenue;

struct AdEvents {
  GameEvent<> NoRewardAdsDisabled;
  GameEvent<EAdPlacementType> RewardedAdOfferWatched;  // placement
  GameEvent<EAdType, const std::string&> AdPlacementView;
  GameEvent<EAdPlacementType> RewardedAdOfferPresented;  // placementType
  GameEvent<> BannerShow;
  GameEvent<> BannerHide;
  GameEvent<> TryInterstitialShow;
  GameEvent<EAdType, const std::string&> AdStarted;
  GameEvent<EAdType, AdFinishResult, const AdRevenue&> AdClosed;  // type, finishResult, revenue
  GameEvent<EAdType, const AdRevenue&> AdClicked;                 // type, revenue
  GameEvent<EAdType, const AdRevenue&> AdRevenue;                 // type, revenue
  GameEvent<EAdType> AdFetchStart;                                // type
  GameEvent<EAdType, const std::string&> AdFetchEnd;
  GameEvent<EAdType, const std::string&> AdFetchError;  // type, error
};

EVENT_AREA(AdEvents);

}  // namespace Ortavia::Velodash
