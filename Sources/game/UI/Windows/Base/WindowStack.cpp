/*
 * Keeps the order of open windows and moves input blocks and popup contexts along with it. A
 * window that disables background input puts one block on its direct neighbour below; both methods
 * keep that rule when the neighbours change. Popups hear the context of the window now on top.
 */
#include "Sources/game/UI/Windows/Base/WindowStack.h"

#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/scene/Transform.h"

using engine::Ref;

namespace Ortavia::Velodash {

// Windows that aren't screens get None, so only a screen on top can name a context.
static EPopupShowingContexts ContextOf(const Ref<UIWindowBase>& window) {
  return window->UIWindowType() == EUIWindowType::Screen ? window->PopupContext()
                                                         : EPopupShowingContexts::None;
}

void WindowStack::PutOnTop(const Ref<UIWindowBase>& window, UIPopupWindowsController& popups) {
  if (std::ranges::find(windows_, window) != windows_.end()) return;
  windows_.insert(windows_.begin(), window);
  if (windows_.size() > 1 && window->DisableBackgroundInputWhenShown()) {
    windows_[1]->AddShownWindowDisableInputOverride();
  }
  window->transform().SetAsLastSibling();
  popups.OnPopupShowingContextHasChanged(ContextOf(window));
}

Ref<UIWindowBase> WindowStack::Remove(const Ref<UIWindowBase>& window, UIPopupWindowsController& popups,
                                      bool isScreenChanging) {
  auto found = std::ranges::find(windows_, window);
  if (found == windows_.end()) {
    engine::LogError("can't find hidden window to remove: " + UIWindowData(window).ToText());
    return nullptr;
  }
  const bool wasOnTop = found == windows_.begin();
  // Read before the erase, which invalidates the iterator.
  const bool isBlockedFromAbove = !wasOnTop && (*std::prev(found))->DisableBackgroundInputWhenShown();
  const auto below = windows_.erase(found);
  if (below == windows_.end()) return nullptr;
  // The one above it takes its place.
  if (window->DisableBackgroundInputWhenShown() && !isBlockedFromAbove) {
    (*below)->RemoveShownWindowDisableInputOverride();
    // The second press on what closed a popup would buy what lies below.
    if (window->UIWindowType() == EUIWindowType::Popup) IgnoreHastyTouches(*below).Forget();
  }
  // Say A blocks and lies over B, which doesn't, over C: without B, A lies directly on C and must
  // block it. Had B blocked too, C's block would simply stay.
  if (!window->DisableBackgroundInputWhenShown() && isBlockedFromAbove)
    (*below)->AddShownWindowDisableInputOverride();
  if (!wasOnTop) return nullptr;
  Ref<UIWindowBase> top = windows_.front();
  // A top window that is itself going away sets no context and isn't returned.
  if (top->IsHidingOrHidden()) return nullptr;
  if (top->UIWindowType() == EUIWindowType::Screen) {
    popups.OnPopupShowingContextHasChanged(isScreenChanging ? EPopupShowingContexts::None : ContextOf(top));
  }
  return top;
}

}  // namespace Ortavia::Velodash
