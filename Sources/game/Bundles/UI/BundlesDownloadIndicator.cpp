/*
 * Follows downloads with a bar on the start screen, from the first time the next level is missing.
 * Each showing of that screen asks LevelChanger for the missed level; the first miss loads the
 * bar, and only then are the process events subscribed to. These fill one shared model that the
 * bar displays. If the process of the missed level fails, a popup offers a retry, which requests
 * the level again.
 */
#include "Sources/game/Bundles/UI/BundlesDownloadIndicator.h"

#include <algorithm>

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Bundles/UI/DownloadErrorPopup.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/Implementation/BundlesService.h"

using namespace RiruzuraVozav::Bundles;
using engine::Ref;
using Ortavia::Localization::LocalizedText;

namespace Ortavia::Velodash {

using Indicator = BundlesDownloadIndicator;

Indicator::BundlesDownloadIndicator(Ref<IBundlesService> bundlesService)
    : _bundlesService(std::move(bundlesService)) {
  if (!_bundlesService) throw engine::ArgumentError("bundlesService");
}

engine::Task<> Indicator::InitializeAsync() {
  listens_.To<&Indicator::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenShowing, this);
  co_return;
}

void Indicator::Dispose() {
  listens_.Clear();
  // A hide still waiting must not touch the bar after this.
  _hideDelayCts.Cancel();
}

void Indicator::OnStartScreenShowing() {
  const Ref<LevelConfig> missed = The::LevelChanger()->MissedLevel();
  // Renewed before any return, since LoadBar and OnProcessFailed read it later.
  missedLevel_ = missed ? missed->LevelPrefabAddress() : "";
  // After a told failure the level isn't requested from here until Retry clears the flag.
  if (!missed || isFailureTold_) return;
  // isBarLoading_ stays set, so the bar is loaded once. A showing during the load only renews
  // missedLevel_, which LoadBar uses at its end.
  if (_downloadBarUI) {
    DownloadMissedLevel();
  } else if (!std::exchange(isBarLoading_, true)) {
    LoadBar().Forget();
  }
}

/// Beside the windows of UIController: it hides none of them, and none hides it.
engine::Task<> Indicator::LoadBar() {
  const std::string address = "UI/Screen/" + std::string(engine::TypeOf<DownloadBarUI>().name);
  Ref<engine::SceneObject> object = co_await engine::Assets::Instantiate(address);
  object->KeepThroughLoads();
  object->SetActive(false);
  _downloadBarUI = object->Get<DownloadBarUI>();
  _model = engine::New<DownloadBarUI::Model>();
  // The events belong to BundlesService, not to the interface. With another implementation the
  // level is still requested, but no bar appears.
  if (auto service = engine::As<BundlesService>(_bundlesService)) {
    BundlesEventDispatcher& events = service->Events();
    // The handlers use the bar and the model unchecked, so both are set before the first
    // subscription.
    listens_.To<&Indicator::OnProcessStarted>(events.ProcessStarted, this);
    listens_.To<&Indicator::OnProgressUpdated>(events.ProgressUpdated, this);
    listens_.To<&Indicator::OnProcessEnded>(events.ProcessCompleted, this);
    listens_.To<&Indicator::OnProcessEnded>(events.ProcessCancelled, this);
    listens_.To<&Indicator::OnProcessFailed>(events.ProcessFailed, this);
  }
  DownloadMissedLevel();
}

/// Also without a network: so the player hears what keeps it away.
void Indicator::DownloadMissedLevel() {
  if (!missedLevel_.empty()) The::LevelContentDownloadManager()->DownloadSpecificLevelContent(missedLevel_);
}

void Indicator::OnProcessStarted(const Process& process) { UpdateBar(process, 0); }
void Indicator::OnProgressUpdated(const Process& process, const ProgressInfo& progress) {
  UpdateBar(process, progress.Progress);
}

void Indicator::OnProcessFailed(const Process& process, const BundleLoadError&) {
  // Any failure may end the bar, but only that of the missed level is worth a popup.
  OnProcessEnded(process);
  if (std::ranges::find(process->Labels(), missedLevel_) == process->Labels().end()) return;
  if (std::exchange(isFailureTold_, true)) return;
  auto parameters = engine::New<DownloadErrorPopup::Parameters>();
  parameters->BundlesProcess = process;
  parameters->Retry = {this, [this] {
                         // Cleared before the request, or a new failure would go untold.
                         isFailureTold_ = false;
                         DownloadMissedLevel();
                       }};
  The::UIController()->ShowPopup<DownloadErrorPopup>(EPopupShowingContexts::StartScreen, parameters,
                                                     EPopupEnqueueBehaviourType::KeepLastIgnoreNew);
}

void Indicator::OnProcessEnded(const Process&) {
  // With two processes running, the end of the first leaves the bar alone; the end of the second
  // starts the delay.
  if (_bundlesService->ActiveProcesses().empty() && _downloadBarUI->IsActive())
    HideBarLater(_hideDelayCts.Renew()).Forget();
}

void Indicator::UpdateBar(const Process& process, float progress) {
  // A process that reports within the delay keeps the bar on screen.
  _hideDelayCts.Cancel();
  // Away from the start screen, or under a popup, the bar goes at once. The next update after that
  // brings it back.
  if (!The::UIController()->IsOnScreen<StartScreenUI>() || The::UIController()->Popups().ActivePopup()) {
    if (_downloadBarUI->IsActive()) _downloadBarUI->Hide();
    return;
  }
  const std::string label = process->Labels().empty() ? "Unknown" : process->Labels().front();
  // Two active processes, the first label being "a", give "Downloads: 2 | a" in the fallback text.
  _model->labelText = LocalizedText("new_cars_and_roads_are_on_their_way", "Downloads: {0} | {1}")
                          .Formatted({int(_bundlesService->ActiveProcesses().size()), label});
  _model->loadbarFillAmount = progress;
  if (!_downloadBarUI->IsActive()) _downloadBarUI->Show(_model);
  // The model is changed in place, so a bar that is already visible needs this to redraw.
  _downloadBarUI->SyncViewWithModel();
}

engine::Task<> Indicator::HideBarLater(engine::CancelToken token) {
  constexpr double HideDelaySeconds = 2;
  co_await engine::Delay(HideDelaySeconds, token);
  if (_downloadBarUI->IsActive()) _downloadBarUI->Hide();
}

}  // namespace Ortavia::Velodash
