// Shows popups before the game's own interface is there.
#pragma once

#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/game/UI/Windows/Base/WindowStack.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {

/// Only those that its scene lists.
class StandaloneUIController : public MonoObjectWithStaticReference<StandaloneUIController>,
                               public IUIWindowsProvider {
 public:
  // Matched by exact type, so a template of a derived class doesn't serve a request for its base.
  // The first match is taken.
  std::vector<engine::Ref<UIWindowBase>> allowedWindows;  // templates
  // Parent of the new windows; when unset, they go under this object's own transform.
  engine::Ref<engine::Transform> windowsLayer;

  template <class T>
  void ShowPopup(EPopupShowingContexts contexts, engine::Ref<UIWindowParameters> parameters = nullptr,
                 EPopupEnqueueBehaviourType behaviour = EPopupEnqueueBehaviourType::EnqueueNew) {
    _popupWindowsController->ShowPopup(engine::TypeOf<T>(), contexts, std::move(parameters), behaviour);
    // The contexts are stored and announced in one step. They are announced again whenever the
    // last active window has gone, until another ShowPopup replaces them.
    _popupWindowsController->OnPopupShowingContextHasChanged(emptyContexts_ = contexts);
  }
  bool HasActiveWindow() const { return !_activeWindows.Windows().empty(); }
  /// Or one that waits.
  bool HasActivePopup() const {
    return _popupWindowsController->IsAnyPopupShownOrBeingLoaded() ||
           _popupWindowsController->IsAnyPopupInQueue();
  }

  /// KeyError for one that isn't allowed.
  void GetWindowAsync(const engine::TypeInfo& windowType, const WindowReady& windowReadyCallback) override;
  // No screen change ever runs here, so whoever asks the provider needn't wait for one.
  EScreenTransitionState ScreenTransitionState() const override { return EScreenTransitionState::None; }

 protected:
  void OnCreate() override;
  void OnDestroy() override { _popupWindowsController->Dispose(); }

 private:
  void OnWindowStateChanged(const engine::Ref<UIWindowBase>& window);
  // Keyed by type name, one instance for each type. An entry may be null while nothing is loaded
  // for it.
  engine::Map<std::string, engine::Ref<UIWindowBase>> _loadedWindowToWindowTypeMap;
  // Made in OnCreate; ShowPopup and HasActivePopup must not be called before that.
  engine::Ref<UIPopupWindowsController> _popupWindowsController;
  WindowStack _activeWindows;
  EPopupShowingContexts emptyContexts_ = EPopupShowingContexts::None;  // while no window is there
  REFLECTED(StandaloneUIController);
};

}  // namespace Ortavia::Velodash
