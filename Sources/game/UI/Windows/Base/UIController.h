// Shows one screen at a time, and popups over it.
#pragma once

#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "Sources/game/UI/Windows/Base/WindowStack.h"
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace engine {
class Camera;
}

namespace Ortavia::Velodash {

enum class ETutorialType : int;
enum class StoreOpenType : int;
enum class StorePanelScrollPosition : int;
enum class StoreReturnScreen : int;
enum class StoreScreenTab : int;

/// Each window is a template at "UI/Screen/" and the name of its class. There is one instance of each.
class UIController : public MonoObjectWithStaticReference<UIController>, public IUIWindowsProvider {
 public:
  engine::Ref<engine::Camera> m_UICamera;
  engine::Ref<engine::Transform> windowsLayer, tutorialsLayer;  // where windows are made; none: here

  const engine::Ref<UIWindowBase>& CurrentActiveScreenUI() const { return currentActiveScreenUI; }
  const engine::TypeInfo* PreviousActiveScreenUIType() const { return previousActiveScreenUIType; }
  EScreenTransitionState ScreenTransitionState() const override { return screenTransitionState_; }
  UIPopupWindowsController& Popups() const { return *popupWindowsController; }

  void GetWindowAsync(const engine::TypeInfo& windowType, const WindowReady& windowReadyCallback) override;
  template <class T>
  void PreloadScreen() {
    GetWindowAsync(engine::TypeOf<T>(), {});
  }
  /// Unset when it isn't loaded.
  template <class T>
  engine::Ref<T> GetLoadedScreen() const {
    return engine::As<T>(Loaded(engine::TypeOf<T>()));
  }
  template <class T>
  bool IsOnScreen() const {
    return engine::As<T>(currentActiveScreenUI) && !currentActiveScreenUI->IsHidingOrHidden();
  }

  /// The old screen hides first. Nothing while another change runs.
  void ChangeScreenUITo(const engine::TypeInfo& windowType,
                        engine::Ref<UIWindowParameters> parameters = nullptr,
                        bool showEvenIfAlreadyOpened = false);
  template <class T>
  void ChangeScreenUITo(engine::Ref<UIWindowParameters> parameters = nullptr,
                        bool showEvenIfAlreadyOpened = false) {
    ChangeScreenUITo(engine::TypeOf<T>(), std::move(parameters), showEvenIfAlreadyOpened);
  }
  template <class T>
  void ShowPopup(EPopupShowingContexts contexts, engine::Ref<UIWindowParameters> parameters = nullptr,
                 EPopupEnqueueBehaviourType behaviour = EPopupEnqueueBehaviourType::EnqueueNew) {
    Popups().ShowPopup(engine::TypeOf<T>(), contexts, std::move(parameters), behaviour);
  }
  template <class T>
  void ShowPopupInCurrentContext(
      engine::Ref<UIWindowParameters> parameters = nullptr,
      EPopupEnqueueBehaviourType behaviour = EPopupEnqueueBehaviourType::EnqueueNew) {
    Popups().ShowPopup(engine::TypeOf<T>(), std::move(parameters), behaviour);
  }
  // Ways to windows that have several looks, or that many lead to. See ScreenShortcuts.h, too.
  void ChangeScreenUIToGarage(engine::Ref<UIWindowParameters> parameters,
                              bool showEvenIfAlreadyOpened = false);
  /// The car is highlighted.
  void ShowCarInGarage(int carId, const std::string& previousScreenName);
  void ChangeScreenUIToStore(StoreScreenTab tab = {}, StorePanelScrollPosition scrollPosition = {},
                             StoreReturnScreen returnScreen = {}, StoreOpenType openType = {});
  void ShowStartScreenUI();
  /// Its way back leads to the regular level.
  void ShowSpecialLevelStartScreenUI();
  /// Leads to the special levels, where car details are won.
  void ShowNoDetailsPopupIfSpecialLevelsAvailable();
  void ShowNotEnoughMoneyRewardedPopup(int missingCurrencyAmount);
  void HideCurrentScreenUI();
  void HideAllActiveWindows(bool onlyPopups);
  void UnloadWindow(const engine::Ref<UIWindowBase>& uiWindow);
  void GoToPreviousScreen() { uiBackButtonHandler->GoToPreviousScreen(); }
  bool IsInPopupShowingContext(EPopupShowingContexts contexts) const {
    return (int(contexts) & int(Popups().CurrentContext())) != 0;
  }
  /// Nothing for one without a window.
  void ShowTutorial(ETutorialType tutorialType);
  void HideTutorial(ETutorialType tutorialType);
  void ClearTutorialUIIfAny();
  void ClearOpenedScreensHistory() { uiBackButtonHandler->ClearOpenedWindowsData(); }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  struct Window {
    engine::Handle<engine::SceneObject> handle;
    engine::Ref<UIWindowBase> window;  // unset while it loads
    std::vector<WindowReady> waiting;
  };
  engine::Task<> Load(std::string name);
  engine::Ref<UIWindowBase> Loaded(const engine::TypeInfo& windowType) const;

  void ShowScreen(const engine::Ref<UIWindowBase>& window, const engine::Ref<UIWindowParameters>& parameters,
                  bool showEvenIfAlreadyOpened);
  void ShowScreenAfter(const engine::Ref<UIWindowBase>& hiding, const engine::Ref<UIWindowBase>& window,
                       const engine::Ref<UIWindowParameters>& parameters);
  void ShowScreenNow(const engine::Ref<UIWindowBase>& window,
                     const engine::Ref<UIWindowParameters>& parameters);

  void OnWindowStateChanged(const engine::Ref<UIWindowBase>& window);

  engine::Ref<UIWindowBase> currentActiveScreenUI;
  engine::Ref<UIWindowBase> nextScreen_;  // it is about to be shown, and must not be unloaded
  engine::Subscription oldScreenHidden_;  // after which the next one shows
  const engine::TypeInfo *previousActiveScreenUIType = nullptr, *currentActiveScreenUIType = nullptr;
  engine::Map<std::string, Window> windows_;  // by the names of their classes
  engine::Ref<UIPopupWindowsController> popupWindowsController;
  engine::Ref<UIBackButtonHandler> uiBackButtonHandler;
  WindowStack activeWindows;
  engine::Map<ETutorialType, engine::Ref<UIWindowBase>> loadedTutorials;  // they end when they have hidden
  engine::Ref<UIWindowBase> activeTutorialWindow;
  engine::Ref<RiruzuraVozav::Base::ILogger> logger;
  EScreenTransitionState screenTransitionState_ = EScreenTransitionState::None;
  REFLECTED(UIController);
};

namespace The {
engine::Ref<class UIController> UIController();
bool HasUIController();
}  // namespace The

}  // namespace Ortavia::Velodash
