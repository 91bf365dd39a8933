/*
 * Takes a window through Showing, Shown, Hiding and Hidden. Show and Hide set the state and start
 * a motion, and its end calls OnWindowShown or OnWindowHidden. Derived windows choose the motion
 * and add steps after hiding. Listeners of StateChanged may show or hide the window again, so the
 * state is checked after each change that a motion follows.
 */
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

#include "Sources/game/Services/Events/WindowEvents.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(UIWindowBase) {
  BASE(Component);
  FIELD(soundOnShowing);
  FIELD(graphicRaycaster);
}
REFLECT(UIAnimatedWindowBase) {
  BASE(UIWindowBase);
  FIELD(animatorController);
  METHOD(ShowedCallback);
  METHOD(HiddenCallback);
}
REFLECT(UIScreen) { BASE(UIAnimatedWindowBase); }
REFLECT(UIScreenWithoutWayBack) { BASE(UIScreen); }
REFLECT(UIPopupWindowBase) {
  BASE(UIAnimatedWindowBase);
  METHOD(Close);
}
REFLECT(UITweenedPopupWindowBase) {
  BASE(UIPopupWindowBase);
  FIELD(canvasGroup);
  FIELD(contentRoot);
  FIELD(showDuration);
  FIELD(hideDuration);
  FIELD(showStartScale);
  FIELD(hideEndScale);
  FIELD(showFadeEase);
  FIELD(showScaleEase);
  FIELD(hideFadeEase);
  FIELD(hideScaleEase);
}
REFLECT(TutorialWindowBase) { BASE(UIAnimatedWindowBase); }

/// Whoever fails to act on it must not leave the window half open.
static void Tell(const engine::Action<>& action) {
  try {
    action();
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), "while a window opened or closed");
  }
}

void UIWindowBase::EnsureInit() {
  // The flag is set before the call, so InitInternal runs once, whether OnEnable or Show comes
  // first.
  if (!std::exchange(isInited, true)) InitInternal();
}
void UIWindowBase::InitInternal() {
  // It may still be unset after this; then touches can't be switched and IsInputEnabled is false.
  if (!graphicRaycaster) graphicRaycaster = Get<engine::Raycaster>();
}
bool UIWindowBase::IsActive() const { return sceneObject().ActiveSelf(); }
bool UIWindowBase::IsInputEnabled() const { return graphicRaycaster && graphicRaycaster->Enabled(); }
void UIWindowBase::ToggleRaycaster(bool enabled) {
  if (graphicRaycaster) graphicRaycaster->SetEnabled(enabled);
}

void UIWindowBase::SetState(EUIWindowState state, bool takesTouches) {
  currentState = state;
  ToggleRaycaster(takesTouches);
  // Raised last, so listeners see the new state and raycaster.
  StateChanged(this);
}
void UIWindowBase::Start(Ref<WindowMotion> motion, void (UIWindowBase::*onEnd)()) {
  if (motion_) motion_->Stop();
  // Set before the motion starts, so one that ends at once is already the current one. The pointer
  // in the callback is only compared: the end of a replaced motion is ignored.
  motion_ = motion;
  motion->Start({this, [this, current = &*motion, onEnd] {
                   if (motion_ && &*motion_ == current) (this->*onEnd)();
                 }});
}

void UIWindowBase::Show(const Ref<UIWindowParameters>& parameters) {
  EnsureInit();
  windowHidingContext_ = EWindowHidingContext::None;
  soundOnShowing.Play();
  sceneObject().SetActive(true);
  if (parameters) {
    RiruzuraVozav::Base::Log::Assert(parameters->CanShowWindow(), GetScreenName() + " can't be shown");
    // Applied before the state changes, so those who hear of Showing can read the new parameters.
    ApplyWindowParameters(parameters);
  }
  SetState(EUIWindowState::Showing, false);
  if (!IsShowing()) return;  // who heard of it has hidden it
  Start(WindowShowingBehaviour(), &UIWindowBase::OnWindowShown);
}
void UIWindowBase::OnWindowShown() {
  // Windows may have been stacked above while it was still showing; then it opens without touches
  // until the last of them is removed.
  SetState(EUIWindowState::Shown, shownWindowDisableInputOverrides == 0);
  // A window shown again without parameters still has the old ones, and calls their OnPresented
  // again.
  if (windowParameters_) Tell(windowParameters_->OnPresented);
}

void UIWindowBase::Hide() {
  SetState(EUIWindowState::Hiding, false);
  if (!IsHiding()) return;  // or shown it again
  Start(WindowHidingBehaviour(), &UIWindowBase::OnWindowHidden);
}
void UIWindowBase::Hide(engine::Action<> onHiddenCallback) {
  // There is room for one callback; a later call replaces it.
  windowHiddenCallback = std::move(onHiddenCallback);
  Hide();
}
/// Its object goes off, and the window knows why.
void UIWindowBase::Leave() {
  // Switching the object off leads to OnDisable. Without the flag it would take this for a closing
  // by others and run OnWindowHidden a second time.
  isLeaving_ = true;
  sceneObject().SetActive(false);
  isLeaving_ = false;
}
void UIWindowBase::OnDisable() {
  // Reset even when the window leaves by itself, so the next showing counts from zero.
  shownWindowDisableInputOverrides = 0;
  if (isLeaving_ || currentState == EUIWindowState::Hidden) return;
  const engine::Transform* parent = transform().Parent();
  if (parent && !parent->sceneObject().ActiveInTree()) return;  // all around it went, too
  // motion_ is unset before Stop, so an end reported from within it finds no current motion and is
  // ignored.
  if (motion_) std::exchange(motion_, nullptr)->Stop();
  OnWindowHidden();
}
void UIWindowBase::OnWindowHidden() {
  // Kept here because the callbacks below may show the window again with other parameters.
  Ref<UIWindowParameters> parameters = windowParameters_;
  Leave();
  // The state is Hidden before anyone is called, so a callback can show the window again. Gone
  // ends last, after OnHidden.
  SetState(EUIWindowState::Hidden, false);
  Tell(std::exchange(windowHiddenCallback, {}));
  if (!parameters) return;
  Tell(parameters->OnHidden);
  parameters->Gone.Set(true);
}
void UIWindowBase::Disable() {
  if (motion_) std::exchange(motion_, nullptr)->Stop();
  Leave();
  SetState(EUIWindowState::Hidden, false);
  // Gone still ends with true, though the hidden callback and OnHidden aren't called.
  if (windowParameters_) windowParameters_->Gone.Set(true);
}

void UIWindowBase::AddShownWindowDisableInputOverride() {
  if (IsHidingOrHidden()) return;
  ++shownWindowDisableInputOverrides;
  // Touches go off at once only when it is Shown; during Showing it is just counted, and
  // OnWindowShown reads the count.
  if (IsShown()) ToggleRaycaster(false);
}
void UIWindowBase::RemoveShownWindowDisableInputOverride() {
  // OnDisable may have reset the count before the window above went, so a removal at zero is
  // ignored. With two above, the first removal leaves 1 and touches stay off; the second turns
  // them on.
  if (shownWindowDisableInputOverrides < 1) return;
  if (--shownWindowDisableInputOverrides == 0 && IsShown()) ToggleRaycaster(true);
}

void Refuse(const Ref<UIWindowParameters>& parameters) {
  if (parameters) parameters->Gone.Set(false);
}

void RaiseWindowEvent(const Ref<UIWindowBase>& window) {
  Ref<WindowEvents> events = The::WindowEvents();
  // Showing is what remains when none of the three tests below holds.
  const auto* event = &events->UIWindowShowing;
  if (window->IsShown()) event = &events->UIWindowShown;
  if (window->IsHiding()) event = &events->UIWindowHiding;
  if (window->State() == EUIWindowState::Hidden) event = &events->UIWindowHidden;
  Tell({window, [&] { event->Invoke(window); }});
}

void UIAnimatedWindowBase::InitInternal() {
  UIWindowBase::InitInternal();
  if (!animatorController) animatorController = Get<engine::Animator>();
}
Ref<WindowMotion> UIAnimatedWindowBase::WindowShowingBehaviour() {
  // The event is the one that ShowedCallback raises, so the end of the clip reaches the motion
  // through it.
  return engine::New<AnimatedWindowMotion>(animatorController, "Showing", WindowShowingAnimationCompleted);
}
Ref<WindowMotion> UIAnimatedWindowBase::WindowHidingBehaviour() {
  return engine::New<AnimatedWindowMotion>(animatorController, "Hiding", WindowHidingAnimationCompleted);
}

void UIPopupWindowBase::Close() {
  // Hide doesn't check this itself and would start the hiding motion anew.
  if (!IsHidingOrHidden()) Hide();
}
void UIPopupWindowBase::Disable() {
  // Listeners may let go of the popup while it hides, and WindowHidden must still be raised after
  // that. The popup queue waits for this event, so it comes on this way out as well.
  Ref<UIPopupWindowBase> keep(this);
  UIAnimatedWindowBase::Disable();
  WindowHidden();
}
void UIPopupWindowBase::OnWindowHidden() {
  Ref<UIPopupWindowBase> keep(this);
  UIAnimatedWindowBase::OnWindowHidden();
  WindowHidden();
}

void UITweenedPopupWindowBase::InitInternal() {
  UIPopupWindowBase::InitInternal();
  if (!canvasGroup) canvasGroup = Get<engine::CanvasGroup>();
  // The cast is unchecked: without a contentRoot, the popup's own transform must be a
  // RectTransform.
  if (!contentRoot) contentRoot = &static_cast<engine::RectTransform&>(transform());
}
Ref<WindowMotion> UITweenedPopupWindowBase::WindowShowingBehaviour() {
  // Settings are read anew for each showing, so changed durations or scales count from the next
  // one.
  return engine::New<TweenedWindowMotion>(
      TweenedWindowMotion::Settings{canvasGroup, contentRoot, showDuration, showStartScale, showFadeEase,
                                    showScaleEase},
      true);
}
Ref<WindowMotion> UITweenedPopupWindowBase::WindowHidingBehaviour() {
  return engine::New<TweenedWindowMotion>(
      TweenedWindowMotion::Settings{canvasGroup, contentRoot, hideDuration, hideEndScale, hideFadeEase,
                                    hideScaleEase},
      false);
}

void TutorialWindowBase::OnWindowHidden() {
  // Taken first, because the window may be released while its listeners are told. The object is
  // destroyed after them, so they still find it.
  Ref<engine::SceneObject> object(&sceneObject());
  UIAnimatedWindowBase::OnWindowHidden();
  engine::Destroy(object);
}

}  // namespace Ortavia::Velodash
