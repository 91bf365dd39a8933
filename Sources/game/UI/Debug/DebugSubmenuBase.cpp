/*
 * Wires up a page once: _inited guards InitInternal, so a repeated Init can't subscribe the back
 * button twice.
 */
#include "Sources/game/UI/Debug/DebugSubmenuBase.h"

namespace Ortavia::Velodash::DebugUI {

REFLECT(DebugSubmenuBase) {
  BASE(Component);
  FIELD(backButton);
}

void DebugSubmenuBase::Init(DebugMenuUI& menu) {
  if (!std::exchange(_inited, true)) InitInternal(menu);
}
void DebugSubmenuBase::InitInternal(DebugMenuUI&) {
  backButton->Clicked.Subscribe<&DebugSubmenuBase::OnBackButtonClicked>(this);
}

}  // namespace Ortavia::Velodash::DebugUI
