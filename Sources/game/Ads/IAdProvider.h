// Where ads come from.
#pragma once

#include <string>

#include "engine/core/Maths.h"

namespace Ortavia::Velodash {

enum class EAdType : int;

enum class EAdBannerPosition : int {
  TopLeft = 0,
  TopCenter = 1,
  TopRight = 2,
  Centered = 3,
  CenterLeft = 4,
  CenterRight = 5,
  BottomLeft = 6,
  BottomCenter = 7,
  BottomRight = 8,
};

/// What becomes of its ads it tells an IAdEventListener.
class IAdProvider {
 public:
  static constexpr const char* UsdCurrencyCode = "USD";

  virtual std::string Name() const = 0;
  /// Loads the first ads as soon as it can. There is always a next one from then on.
  virtual void Start() = 0;
  /// False: there are never any, here.
  virtual bool Offers(EAdType type) const = 0;

  virtual bool IsRewardedAvailable() const = 0;
  virtual void ShowRewarded(const std::string& placement) = 0;
  virtual bool IsInterstitialAvailable() const = 0;
  virtual void ShowInterstitial(const std::string& placement) = 0;

  virtual void CreateBanner(EAdBannerPosition bannerPosition) = 0;
  virtual void ShowBanner() = 0;
  virtual void HideBanner() = 0;
  virtual void DestroyBanner() = 0;
  virtual engine::Rect GetBannerScreenRect() const = 0;  // in pixels
  virtual void UpdateBannerPosition(EAdBannerPosition bannerPosition) = 0;

 protected:
  ~IAdProvider() = default;
};

}  // namespace Ortavia::Velodash
