/*
 * Carries out the entries of a debug menu. Apart from a deliberate test exception, the first group
 * hands each request straight to a service, and the second shows or hides what is drawn over the
 * game. Only the logger is remembered between calls; visibility is read from the canvases
 * themselves, so a toggle flips whatever state it finds.
 */
#include "Sources/game/UI/Debug/Menus/ServiceDebugActions.h"

#include "Sources/Common/Logger/LoggerGUI.h"
#include "Sources/game/Bundles/UI/DownloadBarUI.h"
#include "Sources/game/CloudSaves/CloudSavesService.h"
#include "Sources/game/Screens/GameplayScreen/CarHUD.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/UI/Debug/FPSStatistics.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/Mediation.h"
#include "engine/ui/Canvas.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

using Actions = ServiceDebugActions;

REFLECT(ServiceDebugActions) {
  BASE(Component);
  METHOD(ClearCloudSave);
  METHOD(DownloadAndApplyCloudSave);
  METHOD(RestartGame);
  METHOD(ReduceNotificationLevelRepeat);
  METHOD(ShowMediationDebugger);
  METHOD(SendException);
  METHOD(ToggleLogger);
  METHOD(ToggleGameUI);
  METHOD(ToggleDebugUI);
}

// Looked up once, so a logger that appears later stays unknown to ToggleLogger.
void Actions::OnCreate() { logger = Scene::FindFirst<Common::LoggerGUI>(true); }

void Actions::ClearCloudSave() { The::CloudSavesService()->ClearCloudSaveData(); }
void Actions::DownloadAndApplyCloudSave() { The::CloudSavesService()->DownloadAndApplyCloudSaveData(); }
void Actions::RestartGame() { The::CloudSavesService()->ShowRestartGamePopup(); }
void Actions::ReduceNotificationLevelRepeat() {
  The::SoftNotificationsManager()->TestReduceLevelProgressTriggerLevelsCount();
}
void Actions::ShowMediationDebugger() { sdk::Mediation::Current().ShowDebugger(); }
// Nothing here catches it, so it passes on to whoever made the call.
void Actions::SendException() {
  const DeviceProfile& device = Device::Profile();
  throw Error(Format("Test exception. Time: {0:HH:mm:ss dd.MM.yyyy}, device: {1} {2}",
                     Time::UtcNow().ToLocal(), device.model, device.name));
}

// ---- What is drawn ----

void Actions::ToggleLogger() {
  if (logger) logger->ToggleLogger();
}

static void Toggle(Canvas& canvas) { canvas.SetEnabled(!canvas.Enabled()); }
// Searches anew at each call and does nothing when there is no instance. An instance that is found
// must have a Canvas above it, since the result is dereferenced unchecked.
template <class T>
static void ToggleCanvasOfFirst() {
  if (const Ref<T> shown = Scene::FindFirst<T>(true)) Toggle(*shown->template GetInParents<Canvas>(true));
}

void Actions::ToggleGameUI() {
  const Ref<Canvas> canvas = The::UIController()->Get<Canvas>();
  Toggle(*canvas);
  ToggleDebugUI();
  // Enabled is read after the flip, so the car HUDs are set to the new state of the canvas rather
  // than flipped on their own.
  for (const Ref<CarHUDSpawner>& spawner : Scene::FindAll<CarHUDSpawner>())
    spawner->ToggleCarHUDsVisibility(canvas->Enabled());
}
void Actions::ToggleDebugUI() {
  ToggleCanvasOfFirst<Common::LoggerGUI>();
  ToggleCanvasOfFirst<UI::FPSIndicatorWidget>();
  ToggleCanvasOfFirst<DownloadBarUI>();
}

}  // namespace Ortavia::Velodash::DebugUI
