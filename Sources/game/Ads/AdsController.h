// Everything that shows an ad goes through here.
#pragma once

#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/Services/Service.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IAppLifecycleProvider;
}  // namespace RiruzuraVozav::Base
namespace Ortavia {
class BaseTimer;
}
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

class AdsParameters;
class IAdProvider;

enum class EInterstitialType : int { RegularInterstitial = 0, CrashInterstitial = 1 };

/// Comes before each regular interstitial, and calls back when it may show.
class IInterstitialInterceptor {
 public:
  virtual void BeforeInterstitial(const engine::Action<>& goOn) = 0;

 protected:
  ~IInterstitialInterceptor() = default;
};
SERVICE(IInterstitialInterceptor, InterstitialInterceptor);

/// What becomes of an ad is told by AdEvents::AdClosed, with the name of its placement. The game is
/// silent until then.
class AdsController final : public engine::Object, public IAdEventListener {
 public:
  AdsController(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                const engine::Ref<Startup::IScreenResolutionService>& screenResolutionService,
                const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>& lifecycleProvider);

  /// One is loaded, the last ad was long ago, and the player hasn't bought himself free.
  bool IsInterstitialAvailable() const;
  /// A regular one comes after the offer of a game without ads, or not at all.
  void ShowInterstitial(EInterstitialType interstitialType);
  /// At once, or not at all.
  void ForceShowInterstitial(EInterstitialType interstitialType);
  bool IsAdsOnCooldown() const { return !_isInterstitialAvailable; }

  bool IsRewardedAvailable(std::optional<EAdPlacementType> adPlacementType) const;
  void ShowRewarded(std::optional<EAdPlacementType> adPlacementType);

  void ShowBanner();
  void HideBanner();
  bool IsShowingBanner() const { return isShowingBanner_; }
  /// Wanted, shown or not.
  bool RequestedToShowBanner() const { return requestedToShowBanner_; }
  /// In pixels; empty without a banner.
  engine::Rect BannerScreenRect() const;

 private:
  void RestartCooldown(int seconds);
  void OnCooldownEnded() { _isInterstitialAvailable = true; }
  void OnNoRewardAdsDisabled();
  void OnPlayerProfileSetFromCloud();
  void OnAppFocus(bool hasFocus);

  void HandleRewardedAdClicked(const AdRevenue& revenue) override;
  void HandleRewardedAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) override;
  void HandleInterstitialAdClicked(const AdRevenue& revenue) override;
  void HandleInterstitialAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) override;
  void HandleRewardedAdRevenueReceived(const AdRevenue& revenue) override;
  void HandleInterstitialRevenueReceived(const AdRevenue& revenue) override;
  void HandleBannerRevenueReceived(const AdRevenue& revenue) override;
  void HandleRewardedAdFetchStart() override;
  void HandleRewardedAdFetchEnd(const std::string& adNetworkName) override;
  void HandleRewardedAdFetchError(const std::string& error) override;
  void HandleInterstitialAdFetchStart() override;
  void HandleInterstitialAdFetchEnd(const std::string& adNetworkName) override;
  void HandleInterstitialAdFetchError(const std::string& error) override;

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<AdsParameters> _parameters;
  engine::Ref<IAdProvider> _adProvider;
  const engine::Ref<BaseTimer> _interstitialTimer;
  bool _isInterstitialAvailable = false;
  bool isShowingBanner_ = false, requestedToShowBanner_ = false;
  engine::Subscriptions listens_;
};

SERVICE(AdsController, AdsController);

}  // namespace Ortavia::Velodash
