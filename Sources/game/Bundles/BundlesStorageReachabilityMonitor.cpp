/*
 * Watches whether the storage of the bundles can be reached and tells listeners when that changes.
 * Enable sends a first request and joins the update layer, where UpdateObject decides when the
 * next one is due. Probe waits for the answer and passes it on only if it differs from
 * isBundlesStorageReachable.
 */
#include "Sources/game/Bundles/BundlesStorageReachabilityMonitor.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/net/HttpRequest.h"

using namespace engine;

namespace Ortavia::Velodash {

// While the storage is out of reach it is asked more often, so that its return is noticed soon.
constexpr double TimeIntervalBetweenRequests = 15, RegularCheckInterval = 90;  // seconds
constexpr double StorageReachabilityRequestTimeout = 5;
constexpr const char* TestFileName = "reachability.test";

BundlesStorageReachabilityMonitor::BundlesStorageReachabilityMonitor(std::string address)
    : bundlesStorageURL(std::move(address)) {}

void BundlesStorageReachabilityMonitor::Enable() {
  CheckForBundlesServerReachability();
  IRegisterableExtensions::AddToUpdate(Ref<IRegisterableUpdatable>(this), EUpdateLayer::Common);
}
void BundlesStorageReachabilityMonitor::Disable() {
  IRegisterableExtensions::RemoveFromUpdate(Ref<IRegisterableUpdatable>(this), EUpdateLayer::Common);
}

void BundlesStorageReachabilityMonitor::CheckForBundlesServerReachability() {
  if (isRequestToBundlesStorageBeingActive) return;
  isRequestToBundlesStorageBeingActive = true;
  // The interval counts from the sending, not from the answer: a request sent at second 100 that
  // times out at 105 is followed by the next at 115.
  lastRequestSendTime = Time::Real();
  Probe().Forget();
}

Task<> BundlesStorageReachabilityMonitor::Probe() {
  // The two are joined as they are, so the address must bring its own separator at the end.
  auto request = New<HttpRequest>("GET", bundlesStorageURL + TestFileName);
  request->SetTimeout(StorageReachabilityRequestTimeout);
  bool isReachable = true;
  try {
    co_await request->Send();
  } catch (const HttpError&) {
    isReachable = false;
  }
  isRequestToBundlesStorageBeingActive = false;
  if (isReachable != isBundlesStorageReachable) SetBundleStorageReachability(isReachable);
}

void BundlesStorageReachabilityMonitor::SetBundleStorageReachability(bool reachable) {
  // Set before the listeners are called, so that the stored state already agrees with what they
  // are told.
  isBundlesStorageReachable = reachable;
  LogInfo(Format("<b><size=17>Bundles Storage Reachability Has Changed: {0} </size></b>", reachable));
  BundleStorageReachabilityHasChanged(reachable);
}

void BundlesStorageReachabilityMonitor::UpdateObject(float) {
  // Without a network no request is needed to know the answer. The time of the last request stays
  // as it was, so once the network is back the next one is often due at once.
  if (Device::Profile().network == Reachability::None) {
    if (isBundlesStorageReachable) SetBundleStorageReachability(false);
    return;
  }
  const double interval = isBundlesStorageReachable ? RegularCheckInterval : TimeIntervalBetweenRequests;
  if (Time::Real() - lastRequestSendTime >= interval) CheckForBundlesServerReachability();
}

}  // namespace Ortavia::Velodash
