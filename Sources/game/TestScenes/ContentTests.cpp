/*
 * Loads and releases assets on request and logs the state of the handles around each step, and
 * separately asks the content server for an answer. A load logs before it starts and again from a
 * coroutine when it has ended; an unload does both at once. The METHOD entries make these actions
 * callable by name through reflection.
 */
#include "Sources/game/TestScenes/ContentTests.h"

#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "engine/core/Format.h"
#include "engine/net/HttpRequest.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash::Tests {

REFLECT(AssetReferenceLoadingTest) {
  BASE(Component);
  FIELD(a);
  FIELD(b);
  FIELD(assetAddress);
  METHOD(LoadAssetA);
  METHOD(LoadAssetB);
  METHOD(LoadByAdress);
  METHOD(UnloadAssetA);
  METHOD(UnloadAssetB);
  METHOD(UnloadByAdress);
}
REFLECT(PingBundlesServerTest) {
  BASE(Component);
  METHOD(Ping);
}

static void LogSeparator() { LogInfo(std::string(88, '-')); }

void AssetReferenceLoadingTest::OnEnable() {
  LogInfo(Format("[A] AssetGuid: {0}", a.Address()));
  LogInfo(Format("[B] AssetGuid: {0}", b.Address()));
}

// Tells of a_ and b_ whichever handle is being worked on; the one loaded by address isn't listed.
void AssetReferenceLoadingTest::Report(const char* moment) const {
  const auto report = [moment](const char* which, const Handle& handle) {
    // The result is only read from a valid handle, so one that was never loaded or is released is
    // logged as "Null".
    const Ref<SceneObject> asset = handle.IsValid() ? handle.Result() : nullptr;
    LogInfo(Format("[{0}] {1}IsValid: {2}, Asset: {3},", which, moment, handle.IsValid(),
                   asset ? asset->Name() : "Null"));
  };
  report("A", a_);
  report("B", b_);
}

void AssetReferenceLoadingTest::Load(Handle& handle, const std::string& address) {
  Report("BEFORE LOAD ");
  handle = Assets::Load<SceneObject>(address);
  ReportEnd(handle).Forget();
}
// Takes the handle by value, so that the coroutine doesn't depend on a member that may be assigned
// again during the wait.
Task<> AssetReferenceLoadingTest::ReportEnd(Handle handle) {
  // Report reads members after the wait, which is why the wait is bound to the component's life.
  co_await Cancellable(handle.Ended(), Life());
  // A failed load leaves here, without the second report and the separator.
  if (handle.Error()) std::rethrow_exception(handle.Error());
  Report("");
  LogSeparator();
}
void AssetReferenceLoadingTest::Unload(Handle& handle) {
  Report("BEFORE UNLOAD ");
  handle.Release();
  Report("");
  LogSeparator();
}
void AssetReferenceLoadingTest::UnloadByAdress() {
  if (asyncOperationHandle.IsValid()) return Unload(asyncOperationHandle);
  LogError("asyncOperationHandle is not valid");
  LogSeparator();
}

/// "https://content.example/levels/" without what follows the host.
static std::string RootOf(const std::string& address) {
  const size_t host = address.find("://");
  return host == std::string::npos ? address : address.substr(0, address.find('/', host + 3)) + "/";
}

Task<> PingBundlesServerTest::Send() {
  // Indexed by the value of HttpResult below, so the order must match that enum.
  constexpr const char* results[] = {"InProgress", "Success", "ConnectionError", "ProtocolError",
                                     "DataProcessingError"};
  const auto request = New<HttpRequest>("GET", RootOf(BundlesStorageURLProvider::BundlesStorageURL()));
  request->SetTimeout(5);
  request->Start();
  // The lambda holds a reference of its own to the request, and Send is static, so the wait needs
  // nothing of the component.
  co_await Until([request] { return request->Done(); });
  LogInfo(Format("responseCode: {0}. error: {1}. isHttpError: {2}. isNetworkError: {3}. Result: {4}",
                 request->Status(), request->ErrorText(), request->Result() == HttpResult::ProtocolError,
                 request->Result() == HttpResult::ConnectionError, results[size_t(request->Result())]));
}

}  // namespace Ortavia::Velodash::Tests
