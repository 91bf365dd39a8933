// Downloaded content, tests of variants, and parts of cars.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"
#include "engine/tasks/Task.h"
#include "engine/ui/InputField.h"

namespace Ortavia::Velodash::DebugUI {

// Commands and switches for downloaded content. The two switches belong to other classes, and this
// page only flips and shows them.
class AddressablesDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<ButtonWithLabel> toggleLevelsContentAutoDownload, toggleLoadAllConfigs;

  void UpdateCatalog() { UpdateCatalogs().Forget(); }
  void ClearAllCache() { ClearCache().Forget(); }
  void DownloadAllLevelsContent();
  void ToggleAutoDownload();
  void ToggleLoadAllConfigs();

 protected:
  // Runs whenever the page is shown, as the settings may have changed elsewhere since the last
  // time.
  void OnEnable() override { ShowSwitches(); }

 private:
  // Static, like ClearCache: a running task uses no member of the page, which may be gone before
  // the task ends.
  static engine::Task<> UpdateCatalogs();
  static engine::Task<> ClearCache();
  void ShowSwitches();
  REFLECTED(AddressablesDebugMenu);
};

/// What is set here holds from the next start on.
class DebugAbTestConfigMenu : public DebugSubmenuBase {
 public:
  engine::Ref<engine::Text> _currentAbTest;
  engine::Ref<engine::InputField> _forceJoinAbTestInput;  // "test, group"

  // Needs exactly two words. Anything else logs an error and leaves the setting as it was.
  void Join();
  void ResetJoin();
  void Banish();
  void ResetBanish();
  void ResetBoth();

 protected:
  void InitInternal(DebugMenuUI& menu) override;
  REFLECTED(DebugAbTestConfigMenu);
};

class ReceiveCarDetailsDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<ButtonGrid> details;

 protected:
  void InitInternal(DebugMenuUI& menu) override;

 private:
  // Gives one part and tells the game about it. It needs nothing from the page but the ID.
  static void Receive(int detailId);
  REFLECTED(ReceiveCarDetailsDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
