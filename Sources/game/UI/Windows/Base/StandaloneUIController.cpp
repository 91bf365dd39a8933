/*
 * Provides windows from a list of templates, keeping one instance for each type name, and feeds
 * the popup controller with what those windows do. A request makes the instance or finds it,
 * subscribes to its state once, and calls back before returning. State changes then maintain the
 * stack, the popup contexts and the unloading.
 */
#include "Sources/game/UI/Windows/Base/StandaloneUIController.h"

#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StandaloneUIController) {
  BASE(Component);
  FIELD(allowedWindows);
  FIELD(windowsLayer);
}

void StandaloneUIController::OnCreate() {
  MonoObjectWithStaticReference::OnCreate();
  _popupWindowsController = engine::New<UIPopupWindowsController>(*this);
}

void StandaloneUIController::GetWindowAsync(const engine::TypeInfo& windowType,
                                            const WindowReady& windowReadyCallback) {
  std::string name(windowType.name);
  // A type not seen before gets an empty entry here, which counts as not loaded.
  Ref<UIWindowBase> window = _loadedWindowToWindowTypeMap[name];
  if (!window) {
    auto allowed = std::ranges::find_if(
        allowedWindows, [&](const Ref<UIWindowBase>& each) { return &engine::TypeOf(*each) == &windowType; });
    if (allowed == allowedWindows.end())
      throw engine::KeyError(std::string(windowType.name) + " isn't allowed here");
    window = engine::Instantiate(*allowed, windowsLayer ? &*windowsLayer : &transform());
    _loadedWindowToWindowTypeMap[name] = window;
    window->EnsureInit();
    window->StateChanged.Subscribe<&StandaloneUIController::OnWindowStateChanged>(this);
  }
  windowReadyCallback(window);
}

void StandaloneUIController::OnWindowStateChanged(const Ref<UIWindowBase>& changed) {
  // An own reference keeps the window usable while the stack and the map let go of it below.
  Ref<UIWindowBase> window = &*changed;
  EUIWindowState state = window->State();
  if (state == EUIWindowState::Showing) _activeWindows.PutOnTop(window, *_popupWindowsController);
  RaiseWindowEvent(window);
  // A subscriber may have changed the state during the event. The nested call has dealt with the
  // newer state then, and going on would handle it twice.
  if (window->State() != state) return;
  if (window->IsHiding() && window->UIWindowType() == EUIWindowType::Screen) {
    _popupWindowsController->OnPopupShowingContextHasChanged(EPopupShowingContexts::None);
  }
  if (window->State() != EUIWindowState::Hidden) return;
  _activeWindows.Remove(window, *_popupWindowsController, false);
  if (!HasActiveWindow()) _popupWindowsController->OnPopupShowingContextHasChanged(emptyContexts_);
  if (!window->UnloadWindowWhenHidden()) return;
  // The entry goes before the object, so the next request makes a new instance.
  _loadedWindowToWindowTypeMap.erase(std::string(engine::TypeOf(*window).name));
  engine::Destroy(Ref<engine::SceneObject>(&window->sceneObject()));
}

}  // namespace Ortavia::Velodash
