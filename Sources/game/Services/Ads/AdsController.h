// Everything that shows an ad goes through here.
#pragma once

#include "Sources/game/Services/Ads/EAdPlacementType.h"
#include "engine/core/Maths.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IAppLifecycleProvider;
}  // namespace RiruzuraVozav::Base
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

enum class EInterstitialType : int { RegularInterstitial = 0, CrashInterstitial = 1 };

/// What becomes of an ad is told by EventManager::AdClosed, with the name of its placement.
class AdsController : public engine::Object {
 public:
  AdsController(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                const engine::Ref<Startup::IScreenResolutionService>&,
                const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>&) {
    NOT_BUILT;
  }

  /// One is loaded, the last ad was long ago, and the player hasn't bought himself free.
  bool IsInterstitialAvailable() const { return false; }
  /// A regular one comes after the offer of a game without ads, or not at all.
  void ShowInterstitial(EInterstitialType) {}
  /// At once, or not at all.
  void ForceShowInterstitial(EInterstitialType) {}
  bool IsAdsOnCooldown() const { return true; }

  bool IsRewardedAvailable(std::optional<EAdPlacementType>) const { return false; }
  void ShowRewarded(std::optional<EAdPlacementType>) {}

  void ShowBanner() {}
  void HideBanner() {}
  bool IsShowingBanner() const { return false; }
  /// Wanted, shown or not.
  bool RequestedToShowBanner() const { return false; }
  /// In pixels; empty without a banner.
  engine::Rect BannerScreenRect() const { return {}; }
};

}  // namespace Ortavia::Velodash
