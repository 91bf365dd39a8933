/*
 * Runs the developers' menu as a single active panel kept in activeSubmenu, where null means
 * closed. OnCreate gathers the pages from the children by class name and leads each back button to
 * Open, so leaving a page shows the main panel. Open holds the game and turns the car input off,
 * and CloseDebugMenu undoes both. UpdateObject watches touches while the menu is closed and the
 * Back key while it is open.
 */
#include "Sources/game/UI/Debug/DebugMenuUI.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "engine/core/Format.h"
#include "engine/host/Input.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(DebugMenuUI) {
  BASE(Component);
  FIELD(toggleDebugMenuButton);
  FIELD(mainDebugMenu);
  FIELD(levelLoadingUI);
  FIELD(currentLevelNameTextField);
  FIELD(playerSkillCoefficientLabel);
  METHOD(ToggleDebugMenu);
  METHOD(CloseDebugMenu);
  METHOD(OpenSubmenu);
}

void DebugMenuUI::OnCreate() {
  try {
    sceneObject().KeepThroughLoads();
    // The text set in the scene is the format, so it has to be read before ShowLevel first writes
    // over it.
    currentLevelNameFormat = currentLevelNameTextField->Value();
    InitSubmenus();
    mainDebugMenu->SetActive(false);
    levelLoadingUI->SetActive(false);
    toggleDebugMenuButton->SetActive(true);
    // Before the windows of the game, which would follow the same key.
    AddToUpdate(EUpdateLayer::Input, this);
  } catch (const std::exception&) {
    The::MiscLogger()->Exception(std::current_exception(), "the debug menu");
    sceneObject().SetActive(false);
  }
}
void DebugMenuUI::OnDestroy() { RemoveFromUpdate(EUpdateLayer::Input, this); }

void DebugMenuUI::InitSubmenus() {
  for (const Ref<DebugSubmenuBase>& submenu : sceneObject().GetAllInChildren<DebugSubmenuBase>(true)) {
    const std::string name(TypeOf(*submenu).name);
    // emplace keeps the first entry, so a second page of the same class would be unreachable. The
    // throw ends in OnCreate, which logs it and switches the whole menu off.
    if (!_submenus.emplace(name, &submenu->sceneObject()).second)
      throw StateError("the debug menu has two pages " + name);
    submenu->BackButtonClicked.Subscribe<&DebugMenuUI::Open>(this);
    submenu->Init(*this);
    submenu->sceneObject().SetActive(false);
  }
}

void DebugMenuUI::UpdateObject(float) {
  if (!activeSubmenu) {
    // Four fingers kept down open the menu once: activeSubmenu is then set and this branch is no
    // longer reached.
    if (Input::Touches().size() >= TouchesCountToShowMenu) ToggleDebugMenu();
    return;
  }
  if (!Input::WentDown(Key::Back)) return;
  Input::TakeKeys();
  ToggleDebugMenu();
}

// Closed, it opens. On a page, it goes back to the main panel. On the main panel, it closes.
void DebugMenuUI::ToggleDebugMenu() {
  if (activeSubmenu && activeSubmenu == mainDebugMenu) {
    CloseDebugMenu();
  } else {
    Open();
  }
}

void DebugMenuUI::Open() {
  // While the loading sign is up the game must go on running, because the download in Go may need
  // game time for another try.
  SetGameHeld(!levelLoadingUI->ActiveSelf());
  // A finger on the menu drives no car.
  wasInputActive_ = wasInputActive_ || The::InputController()->IsActive();
  // Open also runs on the way back from a page, when the input is already off. The "or" above
  // keeps the first answer, so closing still turns it on again.
  The::InputController()->SetIsActive(false);
  toggleDebugMenuButton->SetActive(false);
  SetActiveMenu(mainDebugMenu);
  ShowLevel();
  playerSkillCoefficientLabel->SetValue(
      Format("Player Skill: {0}", The::PlayerProfile()->PlayerSkillCoefficient()));
}
void DebugMenuUI::CloseDebugMenu() {
  SetActiveMenu(nullptr);
  toggleDebugMenuButton->SetActive(true);
  // Input that was off before the menu opened stays off. Clearing the flag lets the next opening
  // ask anew.
  if (std::exchange(wasInputActive_, false)) The::InputController()->SetIsActive(true);
  SetGameHeld(false);
}

void DebugMenuUI::SetActiveMenu(const Ref<SceneObject>& panel) {
  if (activeSubmenu) activeSubmenu->SetActive(false);
  activeSubmenu = panel;
  if (activeSubmenu) activeSubmenu->SetActive(true);
}

void DebugMenuUI::SetGameHeld(bool held) {
  if (held) {
    GetUpdater(EUpdateLayer::Common)->Pause();
    TimeScaleUtility::SetTimeScale(0);
  } else {
    TimeScaleUtility::SetTimeScale(1);
    GetUpdater(EUpdateLayer::Common)->Resume();
  }
}

// The jump comes by value because the task can outlive the reference that GoToLevel was given.
Task<> DebugMenuUI::Go(DebugLevelJump jump) {
  levelLoadingUI->SetActive(true);
  SetGameHeld(false);  // a download that fails is tried again after some time of the game
  const bool isThere = co_await DebugLevelJump::DownloadAndGo(jump);
  levelLoadingUI->SetActive(false);
  // A failed download holds the game again only if the menu is still open, as it may have been
  // closed during the wait.
  if (isThere) {
    CloseDebugMenu();
  } else if (IsOpen()) {
    SetGameHeld(true);
  }
}

void DebugMenuUI::ShowLevel() {
  const int index = The::PlayedLevels()->CurrentLevelIndex();
  // Levels count from 0 but are shown from 1: index 0 gives "[1]" and the name.
  const std::string level =
      Format("[{0}] {1}", index + 1, The::LevelsConfig()->GetLevelConfigByIndex(index)->Name());
  currentLevelNameTextField->SetValue(Format(currentLevelNameFormat, level));
}

}  // namespace Ortavia::Velodash::DebugUI
