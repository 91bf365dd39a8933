/*
 * Drives the mediation's rewarded ads, interstitials and banner, and turns its notices into calls
 * on the ad listener. Start loads the first two kinds; closing one, or failing to show it, loads
 * the next, and a failed load is retried from a timer with growing delays. The banner has its own
 * path: ShowBanner records the wish, LoadBanner creates the banner after Prepare, and OnLoaded
 * makes it visible if it is still wanted. State per format is indexed by the ad format, and a
 * counter lets hiding invalidate a banner request that still waits.
 */
#include "Sources/game/Ads/ApplovingAdProvider.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using sdk::AdFailure;
using sdk::AdInfo;
using sdk::Mediation;

namespace Ortavia::Velodash {

static constexpr const char* adjustAdRevenueSource = "mediation_sdk";

// Only the source, provider, placement and amount are the caller's; the rest is marked as fake.
// The first parameter hides the file constant of the same name.
AdRevenue AdRevenue::CreateFakeRevenue(const std::string& adjustAdRevenueSource,
                                       const std::string& providerName, const std::string& placement,
                                       double revenue) {
  return {.adjustAdRevenueSource = adjustAdRevenueSource,
          .adFormat = "fake-adFormat",
          .adUnitIdentifier = "fake-adUnitId",
          .networkName = "fake-network",
          .placement = placement,
          .providerName = providerName,
          .revenue = revenue};
}

// The editor looks up the Android units. With no match it logs an error and still returns a unit
// with a placeholder id, so that each slot of units_ is filled.
static AdUnit FindUnit(sdk::AdFormat format, RiruzuraVozav::Base::ILogger& logger) {
  const std::string platform =
      RiruzuraVozav::Base::ApplicationHelper::IsEditor() ? "Android" : Device::Profile().platform;
  for (const AdUnit& unit : AdUnits::Current()->units) {
    if (unit.platform == platform && unit.format == format) return unit;
  }
  logger.Error(Format("cant find id for {0}", NameOf(format)));
  return {.platform = platform, .format = format, .unit = "cant_get_ad_unit_id"};
}

// _logger is declared before units_, so it is already set when FindUnit logs through it. The three
// lookups must stand in the order of the format values, since UnitOf uses the format as an index.
ApplovingAdProvider::ApplovingAdProvider(Ref<RiruzuraVozav::Base::ILogger> logger,
                                         const Ref<IAdEventListener>& listener,
                                         Ref<Startup::IScreenResolutionService> screenResolutionService)
    : _logger(std::move(logger)),
      units_{FindUnit(Format::Banner, *_logger), FindUnit(Format::Rewarded, *_logger),
             FindUnit(Format::Interstitial, *_logger)},
      _adEventListener(listener),
      _resolution(std::move(screenResolutionService)),
      _bannerLayoutGetFilter(
          _logger, [this] { return Mediation::Current().BannerLayout(UnitOf(Format::Banner).unit); }) {
  using P = ApplovingAdProvider;
  Mediation& ads = Mediation::Current();
  notices_.To<&P::OnLoaded>(ads.Loaded, this);
  notices_.To<&P::OnLoadFailed>(ads.LoadFailed, this);
  notices_.To<&P::OnRewarded>(ads.Rewarded, this);
  notices_.To<&P::OnHidden>(ads.Hidden, this);
  notices_.To<&P::OnShowFailed>(ads.ShowFailed, this);
  notices_.To<&P::OnClicked>(ads.Clicked, this);
  notices_.To<&P::OnRevenuePaid>(ads.RevenuePaid, this);
}

// The retry callbacks capture this, so no timer may be left waiting.
ApplovingAdProvider::~ApplovingAdProvider() {
  for (Format format : {Format::Banner, Format::Rewarded, Format::Interstitial}) StopWaiting(format);
}

void ApplovingAdProvider::Start() {
  Mediation& ads = Mediation::Current();
  if (ads.IsInitialized()) return LoadFirst();
  // Subscribed before Initialize, so that a notice sent during that call is not missed.
  notices_.To<&ApplovingAdProvider::LoadFirst>(ads.Initialized, this);
  ads.Initialize();
}

void ApplovingAdProvider::LoadFirst() {
  for (Format format : {Format::Rewarded, Format::Interstitial}) {
    if (Mediation::Current().Offers(format)) Load(format).Forget();
  }
}

// The cast relies on the first three types having the same numbers as the sdk's formats; InGameAd
// (3) and AudioAd (4) are refused before it.
bool ApplovingAdProvider::Offers(EAdType type) const {
  return type <= EAdType::Interstitial && Mediation::Current().Offers(sdk::AdFormat(type));
}
bool ApplovingAdProvider::IsReady(Format format) const {
  return Mediation::Current().IsReady(format, UnitOf(format).unit);
}
void ApplovingAdProvider::Show(Format format, const std::string& placement) {
  Mediation::Current().Show(format, UnitOf(format).unit, placement);
}

Task<> ApplovingAdProvider::Load(Format format) {
  // A load started by a close replaces a retry that still waits, so the two do not both ask.
  StopWaiting(format);
  if (Ref<IAdEventListener> listener = _adEventListener.Lock()) {
    if (format == Format::Rewarded) {
      listener->HandleRewardedAdFetchStart();
    } else {
      listener->HandleInterstitialAdFetchStart();
    }
  }
  // The listener is told before this wait, so the time taken by a bid falls between fetch start
  // and fetch end.
  co_await Prepare(format);
  Mediation::Current().Load(format, UnitOf(format).unit);
}

void ApplovingAdProvider::TryAgain(Format format) {
  constexpr int mostDoublings = 6;
  Retry& retry = retries_[size_t(format)];
  // The count goes up first: the first failure waits 1 << 1 = 2 seconds, the third 8, the sixth
  // and later ones 64. The cap also keeps the shift in range.
  const float seconds = float(1 << std::min(++retry.failedLoads, mostDoublings));
  auto load = [this, format] { (format == Format::Banner ? LoadBanner() : Load(format)).Forget(); };
  StopWaiting(format);
  retry.timer = CallActionDelayed(EUpdateLayer::Common, {this, load}, seconds);
}
void ApplovingAdProvider::StopWaiting(Format format) {
  // The slot is emptied before the timer stops; an empty slot is skipped, so this may be called
  // when nothing waits.
  if (Ref<BaseTimer> timer = std::exchange(retries_[size_t(format)].timer, nullptr)) timer->Stop();
}

// ---- What the mediation tells ----

AdRevenue ApplovingAdProvider::RevenueOf(const AdInfo& ad) const {
  return {.adjustAdRevenueSource = adjustAdRevenueSource,
          .adFormat = ad.formatName,
          .adUnitIdentifier = ad.unit,
          .networkName = ad.network,
          .placement = ad.placement,
          .providerName = Name(),
          .revenue = ad.revenue};
}

void ApplovingAdProvider::OnLoaded(const AdInfo& ad) {
  // Ends the row of failures, so the next one waits 2 seconds again.
  retries_[size_t(ad.format)].failedLoads = 0;
  Ref<IAdEventListener> listener = _adEventListener.Lock();
  if (ad.format == Format::Banner) {
    if (!isBannerWanted_) return;
    Mediation::Current().ShowBanner(ad.unit);
    // Forced, since a rect cached earlier may not fit the banner now shown.
    _bannerLayoutGetFilter.GetBannerLayout(true);
  } else if (listener && ad.format == Format::Rewarded) {
    listener->HandleRewardedAdFetchEnd(ad.network);
  } else if (listener) {
    listener->HandleInterstitialAdFetchEnd(ad.network);
  }
}

void ApplovingAdProvider::OnLoadFailed(const AdInfo& ad, const AdFailure& failure) {
  if (ad.format == Format::Banner && !isBannerWanted_) return;
  // The engine:: is needed here, because inside the class Format is the ad format type.
  const std::string text = engine::Format("{0} {1} {2} {3} ", failure.codeName, failure.message,
                                          failure.networkCode, failure.networkMessage) +
                           failure.details;
  _logger->Warning(engine::Format(
      "{0} load error: {1} {2}",
      ad.format == Format::Interstitial ? "Interstitial" : NameOf(ad.format) + " ad", ad.unit, text));
  if (Ref<IAdEventListener> listener = _adEventListener.Lock()) {
    if (ad.format == Format::Rewarded) listener->HandleRewardedAdFetchError(text);
    if (ad.format == Format::Interstitial) listener->HandleInterstitialAdFetchError(text);
  }
  TryAgain(ad.format);
}

void ApplovingAdProvider::OnRewarded(const AdInfo& ad) {
  if (Ref<IAdEventListener> listener = _adEventListener.Lock())
    listener->HandleRewardedAdClosed(AdFinishResult::UserRewarded, RevenueOf(ad));
}

void ApplovingAdProvider::OnHidden(const AdInfo& ad) {
  // An interstitial has no reward to wait for, so being hidden counts as watched. For a rewarded
  // ad the hiding says nothing of the reward, which OnRewarded reports.
  Close(ad, ad.format == Format::Rewarded ? AdFinishResult::UserClosed : AdFinishResult::UserRewarded);
}
void ApplovingAdProvider::OnShowFailed(const AdInfo& ad, const AdFailure& failure) {
  _logger->Warning(engine::Format("{0} ad error: {1} {2} {3}", NameOf(ad.format), ad.placement, failure.code,
                                  failure.message));
  Close(ad, AdFinishResult::Failed);
}
void ApplovingAdProvider::Close(const AdInfo& ad, AdFinishResult result) {
  Load(ad.format).Forget();  // first: whoever hears of the close may fail
  Ref<IAdEventListener> listener = _adEventListener.Lock();
  if (listener && ad.format == Format::Rewarded) listener->HandleRewardedAdClosed(result, RevenueOf(ad));
  if (listener && ad.format == Format::Interstitial)
    listener->HandleInterstitialAdClosed(result, RevenueOf(ad));
}

void ApplovingAdProvider::OnClicked(const AdInfo& ad) {
  Ref<IAdEventListener> listener = _adEventListener.Lock();
  if (listener && ad.format == Format::Rewarded) listener->HandleRewardedAdClicked(RevenueOf(ad));
  if (listener && ad.format == Format::Interstitial) listener->HandleInterstitialAdClicked(RevenueOf(ad));
}

// Revenue is passed on for the banner too, unlike its clicks.
void ApplovingAdProvider::OnRevenuePaid(const AdInfo& ad) {
  Ref<IAdEventListener> listener = _adEventListener.Lock();
  if (!listener) return;
  if (ad.format == Format::Banner) listener->HandleBannerRevenueReceived(RevenueOf(ad));
  if (ad.format == Format::Rewarded) listener->HandleRewardedAdRevenueReceived(RevenueOf(ad));
  if (ad.format == Format::Interstitial) listener->HandleInterstitialRevenueReceived(RevenueOf(ad));
}

// ---- The banner ----

void ApplovingAdProvider::ShowBanner() {
  isBannerWanted_ = true;
  LoadBanner().Forget();
}

Task<> ApplovingAdProvider::LoadBanner() {
  // Each call takes a new number. If ShowBanner takes 1 and HideBanner raises it to 2 while
  // Prepare waits, 1 no longer matches and no banner is created.
  const int request = ++bannerRequest_;
  co_await Prepare(Format::Banner);
  if (request != bannerRequest_) co_return;
  const std::string unit = UnitOf(Format::Banner).unit;
  Mediation::Current().CreateBanner(unit, sdk::BannerPosition(_bannerCurrentPosition));
  Mediation::Current().SetBannerPlacement(unit, "MY_BANNER_PLACEMENT");
}

void ApplovingAdProvider::HideBanner() {
  isBannerWanted_ = false;
  ++bannerRequest_;
  StopWaiting(Format::Banner);
  retries_[size_t(Format::Banner)].failedLoads = 0;
  Mediation::Current().HideBanner(UnitOf(Format::Banner).unit);
}
void ApplovingAdProvider::DestroyBanner() { Mediation::Current().DestroyBanner(UnitOf(Format::Banner).unit); }

// The layout is in units of 1/160 inch, so it is scaled by the density and then by the ratio of
// the current resolution to the original one. At 320 dpi, with a width of 1080 against 1440, x is
// 2 * 0.75 = 1.5 and a banner 320 wide covers 480 pixels.
Rect ApplovingAdProvider::GetBannerScreenRect() const {
  const float density = Screen::Dpi() / 160;
  const float x = density * float(_resolution->CurrentWidth()) / float(_resolution->OriginWidth());
  const float y = density * float(_resolution->CurrentHeight()) / float(_resolution->OriginHeight());
  const Rect layout = _bannerLayoutGetFilter.GetBannerLayout();
  return {layout.x * x, layout.y * y, layout.width * x, layout.height * y};
}

void ApplovingAdProvider::UpdateBannerPosition(EAdBannerPosition bannerPosition) {
  Mediation::Current().MoveBanner(UnitOf(Format::Banner).unit, sdk::BannerPosition(bannerPosition));
}

}  // namespace Ortavia::Velodash
