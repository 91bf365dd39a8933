// The real game with its developers' menu.
#pragma once

#include "Sources/game/UI/Debug/DebugMenuUI.h"
#include "tests/Sources/game/Race/RaceGame.h"

namespace Ortavia::Velodash {

class DeveloperGame : public RaceGame {
 public:
  explicit DeveloperGame(Options options = {}) : RaceGame(ForDeveloper(std::move(options))) {}

  DebugUI::DebugMenuUI& Menu() { return *Get<DebugUI::DebugMenuUI>("DebugMenuUI"); }
  void OpenMenu() { Press("DebugMenuUI/Open"); }
  /// By the button on the main panel.
  void OpenPage(const std::string& button) {
    if (!Menu().IsOpen()) OpenMenu();
    Press("Actions/" + button);
  }
  /// For whoever wants to see it, with PICTURES=1.
  void Look(const std::string& name) {
    if (std::getenv("PICTURES")) Picture(name);
  }

 private:
  static Options ForDeveloper(Options options) {
    options.device.developmentBuild = true;
    options.picture = std::getenv("PICTURES") != nullptr;
    return options;
  }
};

}  // namespace Ortavia::Velodash
