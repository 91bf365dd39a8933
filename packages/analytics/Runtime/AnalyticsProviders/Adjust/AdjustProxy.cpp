/*
 * Stands between the analytics code and the attribution service, so that callers needn't ask which
 * platform they run on. Commands are dropped without a word where the service is not to be used,
 * and questions are answered with an empty value. It keeps no state and no order: a call made
 * before InitSdk is passed on as it comes.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"

#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using RiruzuraVozav::Base::ApplicationHelper;

namespace RiruzuraVozav::AnalyticService {

// Null means that the service must not be touched here, so each caller tests the result before
// using it.
static sdk::Attribution* OnDevice() {
  return ApplicationHelper::IsAndroidOrIos(true) ? &sdk::Attribution::Current() : nullptr;
}

void AdjustProxy::InitSdk(const sdk::AttributionConfig& adjustConfig) {
  if (auto* attribution = OnDevice()) attribution->Start(adjustConfig);
}
void AdjustProxy::TrackEvent(const sdk::AttributionEvent& adjustEvent) {
  if (auto* attribution = OnDevice()) attribution->Track(adjustEvent);
}
void AdjustProxy::TrackAdRevenue(const sdk::AdRevenueReport& adRevenue) {
  if (auto* attribution = OnDevice()) attribution->Track(adRevenue);
}
void AdjustProxy::AddGlobalCallbackParameter(const std::string& key, const std::string& value) {
  if (auto* attribution = OnDevice()) attribution->SetGlobalCallbackParameter(key, value);
}
void AdjustProxy::SwitchToOfflineMode() {
  if (auto* attribution = OnDevice()) attribution->SetOffline(true);
}
void AdjustProxy::SwitchBackToOnlineMode() {
  if (auto* attribution = OnDevice()) attribution->SetOffline(false);
}

Task<std::string> AdjustProxy::GetAdid() {
  auto* attribution = OnDevice();
  // The service is awaited only in the branch that has it; elsewhere the task ends with an empty
  // string.
  co_return attribution ? co_await attribution->AttributionId() : "";
}
Task<std::string> AdjustProxy::GetGoogleAdId() {
  // This and GetIdfa ask the same AdvertisingId; the platform test decides which of them may
  // answer, so at most one id is filled.
  co_return ApplicationHelper::IsAndroid(true) ? co_await sdk::Attribution::Current().AdvertisingId() : "";
}
Task<std::string> AdjustProxy::GetIdfa() {
  co_return ApplicationHelper::IsIos(true) ? co_await sdk::Attribution::Current().AdvertisingId() : "";
}
Task<sdk::AttributionRecord> AdjustProxy::GetAttribution() {
  auto* attribution = OnDevice();
  co_return attribution ? co_await attribution->Record() : sdk::AttributionRecord();
}

}  // namespace RiruzuraVozav::AnalyticService
