// The cheats, tag by tag.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"

namespace Ortavia::Velodash::Cheats {
class ICheat;
}

namespace Ortavia::Velodash::DebugUI {

class GenericDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<ButtonGrid> categories, cheats;
  // Empties the grid of cheats and fills it with those of this tag; the tags stay.
  void SelectCategory(const std::string& tag);

 protected:
  void InitInternal(DebugMenuUI& menu) override;

 private:
  void Execute(const engine::Ref<Cheats::ICheat>& cheat);
  // Set by InitInternal, and needed by Execute for cheats that close the menu behind them.
  DebugMenuUI* _debugMenu = nullptr;
  REFLECTED(GenericDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
