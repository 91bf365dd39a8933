// What screens and flows of the game use around windows.
#pragma once

#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "engine/core/Static.h"
#include "engine/scene/RectTransform.h"
#include "engine/tasks/Task.h"
#include "engine/ui/Pointer.h"

namespace Ortavia::Velodash {

class OnPointerDownEventResender : public engine::Component, public engine::IPointerDown {
 public:
  engine::Event<> PointerDownEventTriggered;
  void OnPointerDown(const engine::PointerEvent&) override { PointerDownEventTriggered(); }
  REFLECTED(OnPointerDownEventResender);
};

/// Hides the window that it stands in.
class HideWindowOnClick : public engine::Component, public engine::IPointerClick {
 public:
  void OnPointerClick(const engine::PointerEvent&) override;
  REFLECTED(HideWindowOnClick);
};

/// For a choice that ends a window: nothing else can be chosen while the button moves, then the method comes.
template <auto Method, class Button, class Window>
void LeaveBy(const engine::Ref<Button>& button, Window* window) {
  button->Clicked.template Subscribe<&UIWindowBase::AddShownWindowDisableInputOverride>(window);
  button->ClickAnimationCompleted.template Subscribe<Method>(window);
}

/// For a way that must go on: when the screen can't come, `otherwise` is called in its place.
void ShowScreenOr(const engine::TypeInfo& screenType, const engine::Ref<UIWindowParameters>& parameters,
                  const engine::Action<>& otherwise);
template <class Screen>
void ShowScreenOr(const engine::Ref<UIWindowParameters>& parameters, const engine::Action<>& otherwise) {
  ShowScreenOr(engine::TypeOf<Screen>(), parameters, otherwise);
}

/// Its window takes no touches as long as this is held.
class WindowInputBlock {
 public:
  explicit WindowInputBlock(engine::Ref<UIWindowBase> window) : window_(std::move(window)) {
    window_->AddShownWindowDisableInputOverride();
  }
  ~WindowInputBlock() {
    if (window_) window_->RemoveShownWindowDisableInputOverride();
  }
  WindowInputBlock(const WindowInputBlock&) = delete;
  WindowInputBlock& operator=(const WindowInputBlock&) = delete;

 private:
  const engine::Ref<UIWindowBase> window_;
};

/// For what has just come under the finger: until the player can have seen it, a press means what was there.
engine::Task<> IgnoreHastyTouches(engine::Ref<UIWindowBase> window);

/// Popups that answer nobody wait as long as anybody holds one of these.
class PopupsMute {
 public:
  PopupsMute();
  ~PopupsMute();
  PopupsMute(const PopupsMute&) = delete;
  PopupsMute& operator=(const PopupsMute&) = delete;
};

/// Where items start that fly to a counter.
class UIFlyOrigin : public engine::Component {
 public:
  engine::RectTransform& Rect() const { return static_cast<engine::RectTransform&>(transform()); }
  REFLECTED(UIFlyOrigin);
};

/// Calls back when one of some windows comes to a state. A screen that the way back skipped counts as hidden.
class ScreenStateEventTracker : public engine::Object {
 public:
  using Types = std::vector<const engine::TypeInfo*>;
  ScreenStateEventTracker(EUIWindowState targetState, Types windowTypes,
                          EWindowHidingContext windowHidingContext, engine::Action<> callback)
      : _targetState(targetState),
        _windowTypes(std::move(windowTypes)),
        _windowHidingContext(windowHidingContext),
        _callback(std::move(callback)) {}
  void Enable(bool oneTime);
  void Disable();

 private:
  void OnWindow(const engine::Ref<UIWindowBase>& window);
  void OnWindowUnavailable(const UIWindowData& data);
  void Try(const engine::TypeInfo& windowType);

  const EUIWindowState _targetState;
  const Types _windowTypes;
  const EWindowHidingContext _windowHidingContext;
  const engine::Action<> _callback;
  bool _oneTime = false, _isEnabled = false;
};

}  // namespace Ortavia::Velodash
