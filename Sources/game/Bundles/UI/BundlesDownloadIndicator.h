// Tells the player of downloads once he misses what they bring.
#pragma once

#include "Sources/game/Bundles/UI/DownloadBarUI.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Bundles {
class IBundlesProcess;
class IBundlesService;
struct BundleLoadError;
struct ProgressInfo;
}  // namespace RiruzuraVozav::Bundles

namespace Ortavia::Velodash {

/// Silent until the next level can't be had. From then on a bar on the start screen follows the downloads,
/// and a popup says, once, when that level doesn't come.
class BundlesDownloadIndicator final : public engine::Object {
 public:
  /// ArgumentError without a service.
  explicit BundlesDownloadIndicator(engine::Ref<RiruzuraVozav::Bundles::IBundlesService> bundlesService);
  engine::Task<> InitializeAsync();
  void Dispose();

 private:
  using Process = engine::Ref<RiruzuraVozav::Bundles::IBundlesProcess>;
  void OnStartScreenShowing();
  engine::Task<> LoadBar();
  void DownloadMissedLevel();

  void OnProcessStarted(const Process& process);
  void OnProgressUpdated(const Process& process, const RiruzuraVozav::Bundles::ProgressInfo& progress);
  void OnProcessFailed(const Process& process, const RiruzuraVozav::Bundles::BundleLoadError& error);
  void OnProcessEnded(const Process& process);
  void UpdateBar(const Process& process, float progress);
  engine::Task<> HideBarLater(engine::CancelToken token);

  const engine::Ref<RiruzuraVozav::Bundles::IBundlesService> _bundlesService;
  engine::Subscriptions listens_;
  std::string missedLevel_;  // its address
  bool isFailureTold_ = false, isBarLoading_ = false;
  engine::Ref<DownloadBarUI> _downloadBarUI;  // unset until a level was missed
  engine::Ref<DownloadBarUI::Model> _model;
  engine::CancelSource _hideDelayCts;
};

SERVICE(BundlesDownloadIndicator, BundlesDownloadIndicator);

}  // namespace Ortavia::Velodash
