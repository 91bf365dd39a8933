// Keeps a rewarded ad and an interstitial loaded, and shows what the mediation has.
#pragma once

#include <array>

#include "Sources/game/Ads/AdUnits.h"
#include "Sources/game/Ads/BannerLayoutGetFilter.h"
#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/Ads/IAdProvider.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace Ortavia {
class BaseTimer;
}
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

/// A failed load is tried again after 2, 4, ... and at most 64 seconds of game time.
class ApplovingAdProvider : public engine::Object, public IAdProvider {
 public:
  // Subscribes to the mediation at once, but starts no load before Start.
  ApplovingAdProvider(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                      const engine::Ref<IAdEventListener>& listener,
                      engine::Ref<Startup::IScreenResolutionService> screenResolutionService);
  ~ApplovingAdProvider() override;

  std::string Name() const override { return "Mediation"; }
  void Start() override;
  bool Offers(EAdType type) const override;
  bool IsRewardedAvailable() const override { return IsReady(Format::Rewarded); }
  void ShowRewarded(const std::string& placement) override { Show(Format::Rewarded, placement); }
  bool IsInterstitialAvailable() const override { return IsReady(Format::Interstitial); }
  void ShowInterstitial(const std::string& placement) override { Show(Format::Interstitial, placement); }

  // Only keeps the position; the banner itself is made by LoadBanner.
  void CreateBanner(EAdBannerPosition bannerPosition) override { _bannerCurrentPosition = bannerPosition; }
  /// As soon as one is loaded, unless it is hidden before.
  void ShowBanner() override;
  void HideBanner() override;
  void DestroyBanner() override;
  engine::Rect GetBannerScreenRect() const override;
  void UpdateBannerPosition(EAdBannerPosition bannerPosition) override;

 protected:
  using Format = engine::sdk::AdFormat;
  /// Before each load.
  virtual engine::Task<> Prepare(Format) { co_return; }
  // Valid for the three formats that units_ holds, as the index is not checked.
  const AdUnit& UnitOf(Format format) const { return units_[size_t(format)]; }

  // Must stay ahead of units_, whose initializers log through it.
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;

 private:
  bool IsReady(Format format) const;
  void Show(Format format, const std::string& placement);
  AdRevenue RevenueOf(const engine::sdk::AdInfo& ad) const;

  void LoadFirst();
  engine::Task<> Load(Format format);
  engine::Task<> LoadBanner();
  void TryAgain(Format format);
  void StopWaiting(Format format);
  // Starts loading the next ad, then tells the listener of the result.
  void Close(const engine::sdk::AdInfo& ad, AdFinishResult result);

  void OnLoaded(const engine::sdk::AdInfo& ad);
  void OnLoadFailed(const engine::sdk::AdInfo& ad, const engine::sdk::AdFailure& failure);
  void OnRewarded(const engine::sdk::AdInfo& ad);
  void OnHidden(const engine::sdk::AdInfo& ad);
  void OnShowFailed(const engine::sdk::AdInfo& ad, const engine::sdk::AdFailure& failure);
  void OnClicked(const engine::sdk::AdInfo& ad);
  void OnRevenuePaid(const engine::sdk::AdInfo& ad);

  // Filled once in the constructor; the order must be that of the format values.
  const std::array<AdUnit, 3> units_;  // by format
  // Weak, so the provider does not keep its listener alive; each use locks it and goes on without
  // it if it is gone.
  const engine::Weak<IAdEventListener> _adEventListener;
  // Gives the current and the original size for GetBannerScreenRect.
  const engine::Ref<Startup::IScreenResolutionService> _resolution;
  struct Retry {
    int failedLoads = 0;  // in a row
    engine::Ref<BaseTimer> timer;
  };
  // Indexed like units_. A successful load, or hiding the banner, sets the count back to 0.
  std::array<Retry, 3> retries_;
  // Read when LoadBanner creates a banner, on a retry too.
  EAdBannerPosition _bannerCurrentPosition{};
  int bannerRequest_ = 0;  // the latest; what an older one still brings is dropped
  // Decides whether a loaded banner is shown and whether a failed one is tried again.
  bool isBannerWanted_ = false;
  // Mutable because GetBannerScreenRect is const, yet reading may renew the cached rect.
  mutable BannerLayoutGetFilter _bannerLayoutGetFilter;
  // Declared last, so it is destroyed first, before the fields that the handlers use.
  engine::Subscriptions notices_;
};

}  // namespace Ortavia::Velodash
