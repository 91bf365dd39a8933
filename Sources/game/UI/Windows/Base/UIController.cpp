/*
 * Loads windows by type name, switches between screens, and passes each window's state changes on
 * to the back handler, the popup controller and the window stack. A screen change hides the old
 * screen and the popups, loads the new window if needed, waits until the old one is hidden, and
 * only then shows the new one. screenTransitionState_ guards this path: while it isn't None,
 * further changes are refused. The shortcuts are forwarded to an object that registers itself on
 * construction.
 */
#include "Sources/game/UI/Windows/Base/UIController.h"

#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/UI/Windows/Base/IScreenShortcuts.h"
#include "engine/core/Format.h"
#include "engine/render/Camera.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::Ref;
using engine::TypeInfo;

namespace Ortavia::Velodash {

REFLECT(UIController) {
  BASE(Component);
  FIELD(m_UICamera);
  FIELD(windowsLayer);
  FIELD(tutorialsLayer);
}

engine::Ref<UIController> The::UIController() { return Velodash::UIController::Current(); }
bool The::HasUIController() { return Velodash::UIController::HasCurrent(); }

// Set by the constructor of IScreenShortcuts, the last one built winning. It must be there before
// OnCreate, which uses it without a check.
static constinit const IScreenShortcuts* shortcuts = nullptr;
IScreenShortcuts::IScreenShortcuts() { shortcuts = this; }

void UIController::OnCreate() {
  MonoObjectWithStaticReference::OnCreate();
  logger = RiruzuraVozav::Base::MakeAreaLogger("<b><color=#EE77CC>[UI]</color></b>", "hh\\:mm\\:ss\\.fff");
  uiBackButtonHandler = engine::New<UIBackButtonHandler>(*this);
  popupWindowsController = engine::New<UIPopupWindowsController>(*this);
  // Comes last, since preloading may already need the back handler and the popup controller made
  // above.
  shortcuts->PreloadScreens(*this);
}
void UIController::OnDestroy() {
  uiBackButtonHandler->Dispose();
  popupWindowsController->Dispose();
}

// ---- Shortcuts ----

void UIController::ChangeScreenUIToGarage(Ref<UIWindowParameters> parameters, bool showEvenIfAlreadyOpened) {
  shortcuts->ChangeScreenUIToGarage(*this, std::move(parameters), showEvenIfAlreadyOpened);
}
void UIController::ShowCarInGarage(int carId, const std::string& previousScreenName) {
  shortcuts->ShowCarInGarage(*this, carId, previousScreenName);
}
void UIController::ChangeScreenUIToStore(StoreScreenTab tab, StorePanelScrollPosition scrollPosition,
                                         StoreReturnScreen returnScreen, StoreOpenType openType) {
  shortcuts->ChangeScreenUIToStore(*this, tab, scrollPosition, returnScreen, openType);
}
void UIController::ShowStartScreenUI() { shortcuts->ShowStartScreenUI(*this); }
void UIController::ShowSpecialLevelStartScreenUI() { shortcuts->ShowSpecialLevelStartScreenUI(*this); }
void UIController::ShowNoDetailsPopupIfSpecialLevelsAvailable() {
  shortcuts->ShowNoDetailsPopupIfSpecialLevelsAvailable(*this);
}
void UIController::ShowNotEnoughMoneyRewardedPopup(int missingCurrencyAmount) {
  shortcuts->ShowNotEnoughMoneyRewardedPopup(*this, missingCurrencyAmount);
}

// ---- Loading ----

Ref<UIWindowBase> UIController::Loaded(const TypeInfo& windowType) const {
  auto found = windows_.find(std::string(windowType.name));
  // An entry whose load is still running has a null window, so it counts as not loaded.
  return found == windows_.end() ? nullptr : found->second.window;
}

void UIController::GetWindowAsync(const TypeInfo& windowType, const WindowReady& windowReadyCallback) {
  if (Ref<UIWindowBase> window = Loaded(windowType)) {
    windowReadyCallback(window);
    return;
  }
  Window& entry = windows_[std::string(windowType.name)];
  entry.waiting.push_back(windowReadyCallback);
  // Only the first to wait starts a load. Later requests for the same name join its list, so two
  // requests give one load and two callbacks.
  if (entry.waiting.size() == 1) Load(std::string(windowType.name)).Forget();
}

engine::Task<> UIController::Load(std::string name) {
  // Keeps the controller alive through the await.
  Ref<UIController> keep(this);
  auto handle =
      engine::Assets::Instantiate("UI/Screen/" + name, windowsLayer ? &*windowsLayer : &transform());
  co_await handle.Ended();
  Ref<UIWindowBase> window = handle.Result() ? handle.Result()->Get<UIWindowBase>() : nullptr;
  // The list is taken out before the entry is replaced or erased, and before the callbacks run, as
  // those may ask for windows again and change the map.
  std::vector<WindowReady> waiting = std::move(windows_[name].waiting);
  if (window) {
    // Stays invisible until Show; a window may be loaded long before it is wanted.
    window->sceneObject().SetActive(false);
    window->EnsureInit();
    window->StateChanged.Subscribe<&UIController::OnWindowStateChanged>(this);
    windows_[name] = {handle, window, {}};
  } else {
    // Without the entry, a later request tries the load again. Left in place, it would look like a
    // load that is still running once somebody waits on it.
    windows_.erase(name);
    if (handle.Error()) {
      logger->Exception(handle.Error(), "no window " + name);
    } else {
      logger->Error("UI/Screen/" + name + " holds no window");
      // The instantiation itself succeeded here, so its object has to be given back.
      handle.Release();
    }
  }
  // After a failure they are called too, with null, so each callback must check its window.
  for (const WindowReady& ready : waiting) {
    try {
      ready(window);
    } catch (const std::exception&) {  // the others wait, too
      logger->Exception(std::current_exception(), name);
    }
  }
}

void UIController::UnloadWindow(const Ref<UIWindowBase>& uiWindow) {
  auto found = windows_.find(std::string(engine::TypeOf(*uiWindow).name));
  if (found == windows_.end()) return;
  // Copied out because erasing the entry destroys its handle. The entry goes first, so requests
  // made during the release no longer find the window.
  engine::Handle<engine::SceneObject> handle = found->second.handle;
  windows_.erase(found);
  if (handle.IsValid()) handle.Release();
}

// ---- Screens ----

void UIController::ChangeScreenUITo(const TypeInfo& windowType, Ref<UIWindowParameters> parameters,
                                    bool showEvenIfAlreadyOpened) {
  if (screenTransitionState_ != EScreenTransitionState::None) return Refuse(parameters);
  // Set before anything hides: the back handler then keeps the record of the old screen, which the
  // way back needs.
  screenTransitionState_ = EScreenTransitionState::ChangingScreen;
  // Type and parameters are remembered apart from the window, which may be unloaded by the time
  // the new one fails to load.
  const TypeInfo* oldType = currentActiveScreenUI ? &engine::TypeOf(*currentActiveScreenUI) : nullptr;
  Ref<UIWindowParameters> oldParameters =
      currentActiveScreenUI ? currentActiveScreenUI->WindowParameters() : nullptr;
  // Hiding starts while the new window loads, to run both at the same time. A screen that is
  // changed to its own type is left alone here; ShowScreen decides whether it must hide and come
  // again.
  if (oldType && oldType != &windowType && !currentActiveScreenUI->IsHidingOrHidden()) {
    currentActiveScreenUI->SetWindowHidingContext(EWindowHidingContext::ScreenTransition);
    currentActiveScreenUI->Hide();
  }
  HideAllActiveWindows(true);
  GetWindowAsync(windowType,
                 {this, [=, this](const Ref<UIWindowBase>& window) {
                    if (window) {
                      // Only logged: a window of another type is shown all the same.
                      if (window->UIWindowType() != EUIWindowType::Screen) {
                        logger->Error(engine::Format("Window {0} is not type of 'Screen'. Window Type: {1}",
                                                     UIWindowData(window).ToText(),
                                                     engine::NameOf(window->UIWindowType())));
                      }
                      ShowScreen(window, parameters, showEvenIfAlreadyOpened);
                      return;
                    }
                    // The player must not stand before nothing.
                    screenTransitionState_ = EScreenTransitionState::None;
                    if (!parameters || !parameters->HasSubstitute) {
                      // The state is None by now, so the nested change isn't refused. Without a
                      // current screen, it doesn't try to hide the old one again, and it waits if
                      // that is still on its way out.
                      currentActiveScreenUI = nullptr;
                      if (oldType) ChangeScreenUITo(*oldType, oldParameters, true);
                    }
                    Refuse(parameters);
                  }});
}

void UIController::ShowScreen(const Ref<UIWindowBase>& window, const Ref<UIWindowParameters>& parameters,
                              bool showEvenIfAlreadyOpened) {
  Ref<UIWindowBase> current = currentActiveScreenUI;
  // The wanted screen is there already and nobody asked to show it anew, so the change ends
  // without touching it.
  if (current == window && !showEvenIfAlreadyOpened && window->State() != EUIWindowState::Hidden) {
    screenTransitionState_ = EScreenTransitionState::None;
    // Popups that went at once left none: a change was running.
    if (!window->IsHiding() && activeWindows.Windows().front() == window) {
      Popups().OnPopupShowingContextHasChanged(window->PopupContext());
    }
    return Refuse(parameters);
  }
  // Keeps OnWindowStateChanged from unloading this window when it is hidden only to be shown
  // again.
  nextScreen_ = window;
  // With no current screen, the wanted window itself may still be hiding from earlier and has to
  // finish first.
  Ref<UIWindowBase> first = current ? current : window;
  // Three cases: a visible screen is told to hide and calls back when done, one that is already
  // hiding is waited for, and one that is hidden or was never shown lets the new screen come at
  // once.
  if (current && !current->IsHidingOrHidden()) {
    current->SetWindowHidingContext(EWindowHidingContext::ScreenTransition);
    current->Hide({this, [=, this] { ShowScreenNow(window, parameters); }});
  } else if (first->IsHiding()) {
    ShowScreenAfter(first, window, parameters);
  } else {
    ShowScreenNow(window, parameters);
  }
}

void UIController::ShowScreenAfter(const Ref<UIWindowBase>& hiding, const Ref<UIWindowBase>& window,
                                   const Ref<UIWindowParameters>& parameters) {
  // The subscription is kept in a member so that the callback can end it. It must last until the
  // window reports Hidden, since only then does the change go on.
  oldScreenHidden_ = hiding->StateChanged.Subscribe(
      {this, [=, this](const Ref<UIWindowBase>& changed) {
         if (changed->State() != EUIWindowState::Hidden) {
           logger->Error(engine::Format(
               "Unexpected state received from {0}. Expected state: 'Hidden', received state: {1}",
               UIWindowData(changed).ToText(), engine::NameOf(changed->State())));
           return;  // it hides again some time
         }
         // What this closure holds goes with its subscription.
         auto [next, with] = std::pair(window, parameters);
         // Ends the subscription before showing, so that the states of the next screen don't come
         // in here, even when it is the same window.
         oldScreenHidden_ = {};
         ShowScreenNow(next, with);
       }});
}

void UIController::ShowScreenNow(const Ref<UIWindowBase>& window, const Ref<UIWindowParameters>& parameters) {
  // Cleared before Show, since whoever hears of the new screen may start another change, which
  // would be refused otherwise.
  screenTransitionState_ = EScreenTransitionState::None;
  currentActiveScreenUI = window;
  nextScreen_ = nullptr;
  window->Show(parameters);
}

void UIController::HideCurrentScreenUI() {
  if (!currentActiveScreenUI) return;
  logger->Print("HideCurrentScreenUI");
  Ref<UIWindowBase> current = currentActiveScreenUI;
  if (!current->IsHidingOrHidden()) current->Hide();
  // Hiding raises events, and a handler may have put another screen in place. Only the one that
  // was meant is cleared.
  if (currentActiveScreenUI == current) currentActiveScreenUI = nullptr;
}
void UIController::HideAllActiveWindows(bool onlyPopups) {
  logger->Print(engine::Format("{0} {1}: {2}", "HideAllActiveWindows", "onlyPopups", onlyPopups));
  // A copy, because hiding a window may change the stack during the loop.
  std::vector<Ref<UIWindowBase>> windows = activeWindows.Windows();
  for (const Ref<UIWindowBase>& window : windows) {
    if (window->IsHidingOrHidden() || (onlyPopups && window->UIWindowType() != EUIWindowType::Popup))
      continue;
    if (window == currentActiveScreenUI) currentActiveScreenUI = nullptr;
    window->Hide();
  }
}

// ---- Tutorials ----

/// Empty for one without a window.
static std::string AddressOf(ETutorialType tutorialType) {
  return tutorialType == ETutorialType::SwipeToMoveTutorial ? "UI/Tutorials/SwipeToMoveTutorialUI" : "";
}

void UIController::ShowTutorial(ETutorialType tutorialType) {
  // A reference into the map: an unknown type gets an empty entry, and the assignment below fills
  // it. A null entry leads to another attempt on the next call.
  Ref<UIWindowBase>& tutorial = loadedTutorials[tutorialType];
  if (!tutorial) {
    const std::string address = AddressOf(tutorialType);
    if (address.empty()) return;
    Ref<UIWindowBase> source = engine::Assets::Get<UIWindowBase>(address);
    if (!source) return;
    tutorial = engine::Instantiate(source, tutorialsLayer ? &*tutorialsLayer : &transform());
    tutorial->transform().SetAsLastSibling();
    activeTutorialWindow = tutorial;
  }
  // A loaded tutorial is kept and shown again, so asking twice makes no second instance.
  if (!tutorial->IsShown()) tutorial->Show();
}
void UIController::HideTutorial(ETutorialType tutorialType) {
  // Looks up without inserting, so hiding a tutorial that was never shown leaves the map as it is.
  auto found = loadedTutorials.find(tutorialType);
  if (found != loadedTutorials.end() && found->second && found->second->IsShown()) found->second->Hide();
}
void UIController::ClearTutorialUIIfAny() {
  if (activeTutorialWindow && !activeTutorialWindow->IsHidingOrHidden()) activeTutorialWindow->Hide();
}

// ---- What windows do ----

void UIController::OnWindowStateChanged(const Ref<UIWindowBase>& changed) {
  // An own reference, since unloading at the end may drop the others while the window is still in
  // use here.
  Ref<UIWindowBase> window = &*changed;
  EUIWindowState state = window->State();
  if (state == EUIWindowState::Showing) {
    // Holds the type of whatever window showed last, popups included. When a popup starts to hide,
    // it goes back to the type of the current screen, or to null without one.
    previousActiveScreenUIType = std::exchange(currentActiveScreenUIType, &engine::TypeOf(*window));
    // First, so that whoever hears of it may hide it at once.
    uiBackButtonHandler->OnTopActiveWindowIsChanged(window);
    activeWindows.PutOnTop(window, Popups());
  } else if (state == EUIWindowState::Hiding && window->UIWindowType() == EUIWindowType::Popup) {
    currentActiveScreenUIType = currentActiveScreenUI ? &engine::TypeOf(*currentActiveScreenUI) : nullptr;
  }
  RaiseWindowEvent(window);
  // A handler has changed the state during the event, and the nested call has done the rest. Going
  // on would run the steps for a state that has passed.
  if (window->State() != state) return;  // it is dealt with already
  if (state == EUIWindowState::Hiding && window->UIWindowType() == EUIWindowType::Screen) {
    Popups().OnPopupShowingContextHasChanged(EPopupShowingContexts::None);
  } else if (state == EUIWindowState::Hidden) {
    // Runs before the stack names a new top. Otherwise that window would become the active one
    // while the record of the hidden one was still there.
    uiBackButtonHandler->OnWindowHidden(window);
    Ref<UIWindowBase> top =
        activeWindows.Remove(window, Popups(), screenTransitionState_ != EScreenTransitionState::None);
    // The window that is now in front becomes the target of the back key, and its record moves to
    // the end.
    if (top) uiBackButtonHandler->OnTopActiveWindowIsChanged(top);
    // Unloading comes last, after everyone has dealt with the window. The next screen is spared,
    // as it is about to be shown again.
    if (window->UnloadWindowWhenHidden() && window != nextScreen_) UnloadWindow(window);
  }
}

}  // namespace Ortavia::Velodash
