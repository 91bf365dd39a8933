// What the main panel of the developers' menu asks of the game's services, and of what is drawn over the
// game.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Common {
class LoggerGUI;
}

namespace Ortavia::Velodash::DebugUI {

class ServiceDebugActions : public engine::Component {
 public:
  void ClearCloudSave();
  void DownloadAndApplyCloudSave();
  void RestartGame();
  void ReduceNotificationLevelRepeat();
  void ShowMediationDebugger();
  /// As any error that nobody foresaw.
  void SendException();

  void ToggleLogger();
  /// For pictures and videos. The debug overlays follow.
  void ToggleGameUI();
  void ToggleDebugUI();

 protected:
  void OnCreate() override;

 private:
  engine::Ref<Common::LoggerGUI> logger;  // unset: there is none
  REFLECTED(ServiceDebugActions);
};

}  // namespace Ortavia::Velodash::DebugUI
