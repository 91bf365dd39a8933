// Offers something for watching an ad, or for tickets that spare it.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

enum class EAdPlacementType : int;
enum class EAdsSkipTicketOutcomeSource : int;

class RewardedButton : public UI::AnimatedButton {
 public:
  /// Whether it was earned, and how many tickets its owner has to take from the player for it, and why.
  using Answer = engine::Action<bool, int, EAdsSkipTicketOutcomeSource>;
  void Init(EAdPlacementType, const engine::Action<>& /*beforeAd*/, const Answer&, bool /*reportsViewNow*/) {
    NOT_BUILT;
  }
  REFLECTED(RewardedButton);
};

}  // namespace Ortavia::Velodash
