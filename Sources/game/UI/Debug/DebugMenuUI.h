// The developers' menu, which lies over the game and holds it.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/Cheats/DebugLevelJump.h"
#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "engine/core/Map.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::DebugUI {

/// Closed it is a small button. Opened it shows its main panel or one of its pages, which are its children.
/// A button on the main panel opens a page by the name of its class:
///   "onClick": ["@DebugMenuUI.OpenSubmenu(LevelSelectorDebugMenu)"]
class DebugMenuUI : public engine::Component, public IUpdatable {
 public:
  static constexpr int TouchesCountToShowMenu = 4;

  engine::Ref<engine::SceneObject> toggleDebugMenuButton, mainDebugMenu;
  engine::Ref<engine::SceneObject> levelLoadingUI;
  engine::Ref<engine::Text> currentLevelNameTextField;  // with the place for the level
  engine::Ref<engine::Text> playerSkillCoefficientLabel;

  /// Opens it, or closes it while the main panel is shown.
  void ToggleDebugMenu();
  void CloseDebugMenu();
  bool IsOpen() const { return bool(activeSubmenu); }

  /// Unset: none.
  void SetActiveMenu(const engine::Ref<engine::SceneObject>& panel);
  template <class Submenu>
  void SetActiveMenu() {
    OpenSubmenu(std::string(engine::TypeOf<Submenu>().name));
  }
  /// KeyError when no page has this class.
  void OpenSubmenu(std::string className) { SetActiveMenu(_submenus.at(className)); }
  template <class Submenu>
  engine::Ref<Submenu> GetDebugSubMenu() const {
    return _submenus.at(std::string(engine::TypeOf<Submenu>().name))->template Get<Submenu>();
  }

  /// Under a sign while its content comes. Then the menu closes, unless the level can't be had.
  void GoToLevel(const DebugLevelJump& jump) { Go(jump).Forget(); }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override;

  /// On its main panel, also from a page.
  void Open();
  void InitSubmenus();
  void ShowLevel();
  void SetGameHeld(bool held);
  engine::Task<> Go(DebugLevelJump jump);

  engine::Ref<engine::SceneObject> activeSubmenu;
  engine::Map<std::string, engine::Ref<engine::SceneObject>> _submenus;  // by the names of their classes
  std::string currentLevelNameFormat;
  bool wasInputActive_ = false;
  REFLECTED(DebugMenuUI);
};

}  // namespace Ortavia::Velodash::DebugUI
