// Ads, from whichever network pays most.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Maths.h"
#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

enum class AdFormat { Banner, Rewarded, Interstitial };
enum class BannerPosition {
  TopLeft,
  TopCenter,
  TopRight,
  Centered,
  CenterLeft,
  CenterRight,
  BottomLeft,
  BottomCenter,
  BottomRight
};

struct AdInfo {
  AdFormat format{};
  std::string formatName;  // as the network calls it
  std::string unit, network, placement;
  double revenue = 0;  // US dollars
};
struct AdFailure {
  int code = 0, networkCode = 0;
  std::string codeName, message, networkMessage, details;
};

class Mediation : public Outside<Mediation> {
 public:
  static Ref<Mediation> MakeStandIn();

  /// Runs the consent flow too.
  virtual void Initialize() = 0;
  virtual bool IsInitialized() const = 0;
  Event<> Initialized;

  /// False when no network shows such ads here, so that nobody waits for one.
  virtual bool Offers(AdFormat format) const = 0;
  virtual void Load(AdFormat format, const std::string& unit) = 0;
  virtual bool IsReady(AdFormat format, const std::string& unit) const = 0;
  virtual void Show(AdFormat format, const std::string& unit, const std::string& placement) = 0;
  /// Handed to the networks with the next load.
  virtual void SetExtra(AdFormat format, const std::string& unit, const std::string& key,
                        const std::string& value) = 0;

  Event<const AdInfo&> Loaded, Rewarded, Hidden, Clicked, RevenuePaid;
  Event<const AdInfo&, const AdFailure&> LoadFailed, ShowFailed;

  virtual void CreateBanner(const std::string& unit, BannerPosition position) = 0;
  virtual void ShowBanner(const std::string& unit) = 0;
  virtual void HideBanner(const std::string& unit) = 0;
  virtual void DestroyBanner(const std::string& unit) = 0;
  virtual void MoveBanner(const std::string& unit, BannerPosition position) = 0;
  virtual void SetBannerPlacement(const std::string& unit, const std::string& placement) = 0;
  virtual Rect BannerLayout(const std::string& unit) const = 0;  // in units of 1/160 inch

  enum class Geography { Undetermined, Gdpr, Other };
  virtual Geography ConsentGeography() const = 0;
  virtual bool HasConsentForm() const = 0;
  /// Gives the error's text, or an empty one.
  virtual Task<std::string> ShowConsentForm() = 0;
  virtual void SetHasUserConsent(bool consent) = 0;

  virtual void ShowDebugger() = 0;
};

/// Asks for a bid before the mediation loads.
class HeaderBidding : public Outside<HeaderBidding> {
 public:
  static Ref<HeaderBidding> MakeStandIn();

  struct Bid {
    std::string response;
    std::string error;  // empty when there is a response
  };
  virtual void Initialize(const std::string& applicationId, bool testing, bool logging) = 0;
  virtual Task<Bid> Request(AdFormat format, std::string slot, Vec2 size) = 0;
};

}  // namespace engine::sdk
