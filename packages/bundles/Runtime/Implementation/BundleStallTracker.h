// One attempt at a download, which ends when no more comes.
#pragma once

#include "packages/bundles/Runtime/IDownloadStallResolver.h"
#include "packages/bundles/Runtime/Implementation/BundlesLog.h"
#include "packages/bundles/Runtime/Implementation/IAddressablesAdapter.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

class BundleStallTracker final : public engine::Object {
 public:
  BundleStallTracker(std::string label, const LoaderConfiguration& config, BundlesLog log,
                     const engine::CancelToken& token)
      : _label(std::move(label)), _config(config), _log(std::move(log)), _stallSource({token}) {}

  /// DownloadStalledException when it got no further.
  engine::Task<> DownloadWithStallMonitorAsync(engine::Ref<IAddressablesAdapter> adapter,
                                               IAddressablesAdapter::ProgressCallback onProgress);

  /// The longest that anybody waits for a stall resolver, in seconds: it may have to ask a store.
  static constexpr double ResolverTimeout = 15;

 private:
  void OnProgress(float progress);
  engine::Task<> MonitorStallAsync();
  void Stall(const std::string& message, bool isRecoverable = true);

  const std::string _label;
  const LoaderConfiguration _config;
  const BundlesLog _log;
  engine::CancelSource _stallSource;

  float _lastProgressValue = 0;
  // Of Time::Real, as the player may wind the clock. Unset while the download waits for its turn.
  std::optional<double> _lastProgressChangeTime;
  std::optional<DownloadStalledException> _stallError;
  bool _isConfirmedComplete = false;
};

}  // namespace RiruzuraVozav::Bundles
