// What is told of ads.
#pragma once

#include <string>

namespace Ortavia::Velodash {

// The first three numbers are cast to the sdk's ad formats, so they must not be changed on their
// own.
enum class EAdType : int { Banner = 0, Rewarded = 1, Interstitial = 2, InGameAd = 3, AudioAd = 4 };

/// A watched ad is told of twice: UserRewarded, then UserClosed.
enum class AdFinishResult : int { UserRewarded = 0, UserClosed = 1, Failed = 2 };

struct AdRevenue {
  // Filled from the mediation's report, or partly with fake names by CreateFakeRevenue.
  std::string adjustAdRevenueSource, adFormat, adUnitIdentifier, networkName;
  std::string placement;  // as it was shown: ToPlacementName
  std::string providerName;
  double revenue = 0;  // US dollars

  /// For what no network has reported.
  static AdRevenue CreateFakeRevenue(const std::string& adjustAdRevenueSource,
                                     const std::string& providerName, const std::string& placement,
                                     double revenue);
  // Written as a negation so that NaN counts as an error, besides 0 and negative amounts.
  bool HasRevenueError() const { return !(revenue > 0); }
  // An amount that can be added up: -1 or NaN gives 0, while 0.02 stays 0.02.
  double CheckedRevenue() const { return HasRevenueError() ? 0 : revenue; }
};

// Rewarded ads and interstitials report fetching, clicks, closing and revenue; the banner reports
// revenue alone.
class IAdEventListener {
 public:
  virtual void HandleRewardedAdClicked(const AdRevenue& revenue) = 0;
  // Can come twice for one ad, so a handler must tell the results apart.
  virtual void HandleRewardedAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) = 0;
  virtual void HandleInterstitialAdClicked(const AdRevenue& revenue) = 0;
  virtual void HandleInterstitialAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) = 0;
  virtual void HandleRewardedAdRevenueReceived(const AdRevenue& revenue) = 0;
  virtual void HandleInterstitialRevenueReceived(const AdRevenue& revenue) = 0;
  virtual void HandleBannerRevenueReceived(const AdRevenue& revenue) = 0;
  virtual void HandleRewardedAdFetchStart() = 0;
  virtual void HandleRewardedAdFetchEnd(const std::string& adNetworkName) = 0;
  virtual void HandleRewardedAdFetchError(const std::string& error) = 0;
  virtual void HandleInterstitialAdFetchStart() = 0;
  virtual void HandleInterstitialAdFetchEnd(const std::string& adNetworkName) = 0;
  virtual void HandleInterstitialAdFetchError(const std::string& error) = 0;

 protected:
  // Protected and not virtual: a listener is not deleted through this interface.
  ~IAdEventListener() = default;
};

}  // namespace Ortavia::Velodash
