// Screens, popups and other windows, and how they come and go.
#pragma once

#include <optional>

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/WindowHidingBehaviour/WindowMotions.h"
#include "engine/scene/Component.h"

namespace engine {
class Raycaster;
}

namespace Ortavia::Velodash {

enum class EUIWindowState : int { Showing = 0, Shown = 1, Hiding = 2, Hidden = 3 };
enum class EUIWindowType : int { None = 0, Screen = 1, Popup = 2 };
enum class EWindowHidingContext : int { None = 0, ScreenTransition = 1, Temporary = 2 };
enum class ETypeOfActionOnBackButton : int { None = 0, HideWindow = 1, GoToPreviousScreen = 2 };
enum class ETypeOfActionOnWindowHidden : int { None = 0, GoToPreviousScreen = 1 };
enum class OpenType : int { Auto = 0, Manual = 1 };

/// The screens over which a popup may open.
enum class EPopupShowingContexts : int {
  None = 0,
  Default = 1,
  StartScreen = 2,
  Garage = 4,
  CarUpgradeScreen = 8,
  CarPurchaseScreen = 16,
  All = 31,
};
constexpr EPopupShowingContexts operator|(EPopupShowingContexts a, EPopupShowingContexts b) {
  return EPopupShowingContexts(int(a) | int(b));
}

/// What a window is told when it is shown. Windows derive their own.
///
///   The::UIController()->ShowPopup<GiftPopup>(EPopupShowingContexts::All, parameters);
///   if (co_await parameters->Gone) ...
class UIWindowParameters : public engine::Object {
 public:
  std::optional<Velodash::OpenType> OpenType;
  std::string PreviousScreenName;
  engine::Action<> OnPresented, OnHidden;
  /// Ends with true once the window has hidden, and with false when it won't come. A game that begins anew
  /// cancels whoever waits for a popup in the queue.
  engine::Completion<bool> Gone;
  /// Something else follows when this screen can't be loaded. Otherwise the one before comes back.
  bool HasSubstitute = false;
  /// This popup comes even if the player starts a race first.
  bool Insists = false;
  /// False when what it would show is gone.
  virtual bool CanShowWindow() const { return true; }
};

/// It takes touches only while it is Shown and nothing above it covers it. One that is switched off or
/// destroyed by others has hidden.
class UIWindowBase : public engine::Component {
 public:
  engine::Event<const engine::Ref<UIWindowBase>&> StateChanged;
  Sound::SoundItemID soundOnShowing;

  virtual EUIWindowType UIWindowType() const { return EUIWindowType::None; }
  virtual bool UnloadWindowWhenHidden() const { return true; }
  virtual ETypeOfActionOnBackButton TypeOfActionOnBackButton() const = 0;
  virtual ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const = 0;
  virtual bool DisableBackgroundInputWhenShown() const { return true; }
  /// Of the popups that open over it.
  virtual EPopupShowingContexts PopupContext() const { return EPopupShowingContexts::Default; }
  virtual std::string GetScreenName() const { return std::string(engine::TypeOf(*this).name); }
  virtual std::string GetSelectedTabName() const { return ""; }
  const engine::Ref<UIWindowParameters>& WindowParameters() const { return windowParameters_; }

  /// Without parameters it keeps those of the last time.
  virtual void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr);
  virtual void Hide();
  void Hide(engine::Action<> onHiddenCallback);
  /// At once, and nobody is called back.
  virtual void Disable();
  void EnsureInit();

  EUIWindowState State() const { return currentState; }
  bool IsShowing() const { return currentState == EUIWindowState::Showing; }
  bool IsShown() const { return currentState == EUIWindowState::Shown; }
  bool IsHiding() const { return currentState == EUIWindowState::Hiding; }
  bool IsHidingOrHidden() const { return currentState >= EUIWindowState::Hiding; }
  bool IsActive() const;
  bool IsInputEnabled() const;
  void SetWindowHidingContext(EWindowHidingContext context) { windowHidingContext_ = context; }
  EWindowHidingContext WindowHidingContext() const { return windowHidingContext_; }

  // Called by who stacks windows above this one.
  void AddShownWindowDisableInputOverride();
  void RemoveShownWindowDisableInputOverride();

 protected:
  virtual void InitInternal();
  virtual void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
    windowParameters_ = parameters;
  }
  virtual engine::Ref<WindowMotion> WindowShowingBehaviour() { return engine::New<InstantWindowMotion>(); }
  virtual engine::Ref<WindowMotion> WindowHidingBehaviour() { return engine::New<InstantWindowMotion>(); }
  virtual void OnWindowShown();
  virtual void OnWindowHidden();
  void OnEnable() override { EnsureInit(); }
  void OnDisable() override;

 private:
  void ToggleRaycaster(bool enabled);
  void SetState(EUIWindowState state, bool takesTouches);
  void Leave();
  void Start(engine::Ref<WindowMotion> motion, void (UIWindowBase::*onEnd)());

  EUIWindowState currentState = EUIWindowState::Hidden;
  engine::Ref<engine::Raycaster> graphicRaycaster;  // none: that of its own object
  bool isInited = false, isLeaving_ = false;
  int shownWindowDisableInputOverrides = 0;
  engine::Action<> windowHiddenCallback;
  EWindowHidingContext windowHidingContext_ = EWindowHidingContext::None;
  engine::Ref<UIWindowParameters> windowParameters_;
  engine::Ref<WindowMotion> motion_;  // the latest: an older one that ends late counts for nothing
  REFLECTED(UIWindowBase);
};

/// Tells who waits for a window that it won't come.
void Refuse(const engine::Ref<UIWindowParameters>& parameters);

/// To everybody, by the state that the window is in.
void RaiseWindowEvent(const engine::Ref<UIWindowBase>& window);

/// Its animator has the states "Showing" and "Hiding"; the ends of their clips call ShowedCallback and
/// HiddenCallback.
class UIAnimatedWindowBase : public UIWindowBase {
 public:
  engine::Event<> WindowShowingAnimationCompleted, WindowHidingAnimationCompleted;
  void ShowedCallback() { WindowShowingAnimationCompleted(); }
  void HiddenCallback() { WindowHidingAnimationCompleted(); }

 protected:
  void InitInternal() override;
  engine::Ref<WindowMotion> WindowShowingBehaviour() override;
  engine::Ref<WindowMotion> WindowHidingBehaviour() override;

 private:
  engine::Ref<engine::Animator> animatorController;  // none: that of its own object
  REFLECTED(UIAnimatedWindowBase);
};

class UIScreen : public UIAnimatedWindowBase {
 public:
  EUIWindowType UIWindowType() const override { return EUIWindowType::Screen; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::GoToPreviousScreen;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::GoToPreviousScreen;
  }
  REFLECTED(UIScreen);
};

/// The way back does nothing on it, and who shows it says what follows.
class UIScreenWithoutWayBack : public UIScreen {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }
  REFLECTED(UIScreenWithoutWayBack);
};

class UIPopupWindowBase : public UIAnimatedWindowBase {
 public:
  engine::Event<> WindowHidden;  // after everything else
  EUIWindowType UIWindowType() const override { return EUIWindowType::Popup; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::HideWindow;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }
  void Disable() override;
  /// Hides it, unless it goes already.
  void Close();

 protected:
  void OnWindowHidden() override;
  REFLECTED(UIPopupWindowBase);
};

/// Fades and grows without an animator.
class UITweenedPopupWindowBase : public UIPopupWindowBase {
 public:
  engine::Ref<engine::CanvasGroup> canvasGroup;     // none: that of its own object
  engine::Ref<engine::RectTransform> contentRoot;   // none: its own
  float showDuration = 0.2f, hideDuration = 0.15f;  // seconds
  float showStartScale = 0.9f, hideEndScale = 0.9f;
  engine::Ease showFadeEase = engine::Ease::OutQuad, showScaleEase = engine::Ease::OutBack;
  engine::Ease hideFadeEase = engine::Ease::InQuad, hideScaleEase = engine::Ease::InBack;

 protected:
  void InitInternal() override;
  engine::Ref<WindowMotion> WindowShowingBehaviour() override;
  engine::Ref<WindowMotion> WindowHidingBehaviour() override;
  REFLECTED(UITweenedPopupWindowBase);
};

/// Goes for good when it has hidden.
class TutorialWindowBase : public UIAnimatedWindowBase {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }

 protected:
  void OnWindowHidden() override;
  REFLECTED(TutorialWindowBase);
};

}  // namespace Ortavia::Velodash
