/*
 * Turns the game's ad events into analytics events for views, placements and the loading of ads.
 * Two kinds of clock link the handlers: a start time per placement, set when an ad starts and read
 * when it closes, and a loading time for rewarded and for interstitial ads, set when a fetch
 * starts and read by the later steps. Paid views and watched time are added up in the shared
 * player profile before the event that reports them is sent.
 */
#include "Sources/Analytics/Services/AnalyticAdService.h"

#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/Support/GDPRService.h"
#include "engine/host/Time.h"
#include "engine/sdk/CrashReports.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"

using namespace Ortavia::Velodash;
using engine::NameOf;

namespace Ortavia::Analytics::Velodash {

static double Now() { return engine::Time::Unscaled(); }

// Each handler is bound to this object through listens_, so the handlers run only on events raised
// after this point.
AnalyticAdService::AnalyticAdService(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticAdService;
  AdEvents& ads = *The::AdEvents();
  listens_.To<&Self::HandleAdStarted>(ads.AdStarted, this);
  listens_.To<&Self::HandleAdClosed>(ads.AdClosed, this);
  listens_.To<&Self::HandleAdClicked>(ads.AdClicked, this);
  listens_.To<&Self::HandleAdRevenue>(ads.AdRevenue, this);
  listens_.To<&Self::HandleAdPlacementView>(ads.AdPlacementView, this);
  listens_.To<&Self::HandleAdFetchStart>(ads.AdFetchStart, this);
  listens_.To<&Self::HandleAdFetchEnd>(ads.AdFetchEnd, this);
  listens_.To<&Self::HandleAdFetchError>(ads.AdFetchError, this);
}

// ---- Views ----

void AnalyticAdService::SendView(EAdType type, const char* result, const ParameterValue& viewTime,
                                 const Ad& ad) const {
  Send(EventsIds::AdView, {{"ad_type", NameOf(type)},
                           {"ad_placement", ad.placement},
                           {"result", result},
                           {"view_time", viewTime},
                           {"revenue_usd", ad.CheckedRevenue()},
                           {"ad_revenue_network", ad.networkName},
                           {"ad_paid_views_interstitial", Profile().totalAdInterstitialPaid},
                           {"ad_paid_views_rewarded", Profile().totalAdRewardPaid}});
}

// A new start for the same placement overwrites the old time. The trigger is set here so that, if
// the ad pauses the game, the session events that follow name the ad as their cause.
void AnalyticAdService::HandleAdStarted(EAdType type, const std::string& placement) {
  _startAdTime[placement] = Now();
  Profile().SessionTrigger = "ad";
  // Only the placement is known at this point, so the other fields of the ad keep their defaults.
  SendView(type, "Start", 0, {.placement = placement});
}

// An ad the user closed sends nothing and adds no watched time, and a failed one is reported with
// zero time. What remains counts as complete.
void AnalyticAdService::HandleAdClosed(EAdType type, AdFinishResult finishResult, const Ad& ad) {
  if (finishResult == AdFinishResult::UserClosed) return;
  if (finishResult == AdFinishResult::Failed) return SendView(type, "Fail", 0.0f, ad);
  const auto start = _startAdTime.find(ad.placement);
  // An ad started at 100 and closed at 130 was watched for 30 seconds. With no start on record for
  // the placement the time is 0, not the whole running time of the game.
  const float watched = start == _startAdTime.end() ? 0 : float(Now() - start->second);
  if (type == EAdType::Interstitial) Profile().totalAdInterstitialTime += watched;
  if (type == EAdType::Rewarded) Profile().totalAdRewardTime += watched;
  SendView(type, "Complete", watched, ad);
}

void AnalyticAdService::HandleAdClicked(EAdType type, const Ad& ad) { SendView(type, "Click", 0, ad); }

void AnalyticAdService::HandleAdPlacementView(EAdType type, const std::string& placement) {
  Send(EventsIds::AdPlacementView, {{"ad_type", NameOf(type)}, {"ad_placement", placement}});
}

// ---- Money ----

static void TellOthers(EAdType type, const AdRevenue& ad, const AnalyticPlayerProfile& profile) {
  RiruzuraVozav::AnalyticService::AdjustProxy::TrackAdRevenue(
      {.source = ad.adjustAdRevenueSource,
       .currency = "USD",
       .network = ad.networkName,
       .unit = ad.adUnitIdentifier,
       .placement = ad.placement,
       .revenue = ad.CheckedRevenue(),
       .callbackParameters = {{"ad_type", NameOf(type)},
                              {"ad_paid_views_interstitial", std::to_string(profile.totalAdInterstitialPaid)},
                              {"ad_paid_views_rewarded", std::to_string(profile.totalAdRewardPaid)}}});
  const engine::sdk::CrashReports::Parameters parameters{
      {"ad_platform", ad.providerName}, {"ad_source", ad.networkName},  {"ad_unit_name", ad.adUnitIdentifier},
      {"ad_format", ad.adFormat},       {"value", ad.CheckedRevenue()}, {"currency", "USD"}};
  // The same parameters are logged twice, under two event names.
  for (const char* name : {"ad_impression", "ad_impression_1"})
    engine::sdk::CrashReports::Current().LogEvent(name, parameters);
}

// The comparisons add 1 or 0, so a banner raises neither count. This comes first, so that
// TellOthers and SendView both report counts that include this view.
void AnalyticAdService::HandleAdRevenue(EAdType type, const Ad& ad) {
  Profile().totalAdRewardPaid += type == EAdType::Rewarded;
  Profile().totalAdInterstitialPaid += type == EAdType::Interstitial;
  // Consent decides only what the outside services are told. The analytics event below is sent
  // either way.
  if (GDPRService::HasConsent()) TellOthers(type, ad, Profile());
  SendView(type, "PaidbyAdNetwork", 0, ad);
  // Banners have no loading clock or fetch count, and LoadingTime would read the interstitial one
  // for them.
  if (type == EAdType::Banner) return;
  SendFlow(type, {.status = "Impression",
                  .loadingTime = LoadingTime(type),
                  .placement = ad.placement,
                  .network = ad.networkName});
}

// ---- Loading ----

float AnalyticAdService::LoadingTime(EAdType type) const {
  // Seconds since the last fetch of this type began. For an impression that also covers the wait
  // between loading and showing.
  return float(Now() - (type == EAdType::Rewarded ? _loadingRewardAdTime : _loadingInterstitialAdTime));
}

// Fields a caller leaves out of Flow, such as the error of a successful load, go out as empty
// strings.
void AnalyticAdService::SendFlow(EAdType type, const Flow& flow) const {
  Send(EventsIds::AdFlow, {{"ad_type", NameOf(type)},
                           {"ad_placement", flow.placement},
                           {"status", flow.status},
                           {"loading_time", flow.loadingTime},
                           {"ad_network", flow.network},
                           {"fetch_index", type == EAdType::Rewarded ? Profile().rewardedAdLoadingCount
                                                                     : Profile().interstitialAdLoadingCount},
                           {"error_code", flow.error}});
}

// The count goes up before SendFlow reads it, so fetch_index includes this fetch: with 4 before,
// this one is sent as 5. The clock must start here, as the handlers for loaded, failed and paid
// ads measure from it.
void AnalyticAdService::HandleAdFetchStart(EAdType type) {
  if (type == EAdType::Rewarded) {
    ++Profile().rewardedAdLoadingCount;
    _loadingRewardAdTime = Now();
  } else if (type == EAdType::Interstitial) {
    ++Profile().interstitialAdLoadingCount;
    _loadingInterstitialAdTime = Now();
  } else {
    // Other types have neither a count nor a clock, so their fetch start isn't reported.
    return;
  }
  SendFlow(type, {.status = "Fetch", .loadingTime = 0});
}
void AnalyticAdService::HandleAdFetchEnd(EAdType type, const std::string& networkName) {
  SendFlow(type, {.status = "Loaded", .loadingTime = LoadingTime(type), .network = networkName});
}
void AnalyticAdService::HandleAdFetchError(EAdType type, const std::string& error) {
  SendFlow(type, {.status = "Failed", .loadingTime = LoadingTime(type), .error = error});
}

}  // namespace Ortavia::Analytics::Velodash
