// The windows that are there, and which of them takes touches.
#pragma once

#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"

namespace Ortavia::Velodash {

class WindowStack {
 public:
  /// The topmost first.
  const std::vector<engine::Ref<UIWindowBase>>& Windows() const { return windows_; }
  /// Nothing for one that is there already. Tells the popups on which screen the player is.
  void PutOnTop(const engine::Ref<UIWindowBase>& window, UIPopupWindowsController& popups);
  /// The window that is on top in its place; unset when it covered none that is still shown.
  engine::Ref<UIWindowBase> Remove(const engine::Ref<UIWindowBase>& window, UIPopupWindowsController& popups,
                                   bool isScreenChanging);

 private:
  std::vector<engine::Ref<UIWindowBase>> windows_;
};

}  // namespace Ortavia::Velodash
