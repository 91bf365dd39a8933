/*
 * Gives flows ways to replace a refused screen, swallow presses that come too soon, hold popups
 * back and hear of window states. ShowScreenOr hands the screen to the UI controller and leaves a
 * coroutine behind that learns from the parameters whether the substitute is needed. The mutes
 * share one count, so overlapping holders don't undo each other. A tracker listens to WindowEvents
 * between Enable and Disable and passes what fits to its callback.
 */
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Image.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(OnPointerDownEventResender) { BASE(Component); }
REFLECT(HideWindowOnClick) { BASE(Component); }
REFLECT(UIFlyOrigin) { BASE(Component); }

void HideWindowOnClick::OnPointerClick(const engine::PointerEvent&) { GetInParents<UIWindowBase>()->Hide(); }

// Taken by value, since the coroutine outlives the call that started it. A true result from Gone
// ends it without the substitute.
static engine::Task<> GoOnWithout(Ref<UIWindowParameters> parameters, engine::Action<> otherwise) {
  if (co_await parameters->Gone) co_return;
  // Until then another one would be refused, too.
  while (The::UIController()->ScreenTransitionState() != EScreenTransitionState::None)
    co_await engine::NextFrame();
  otherwise();
}
void ShowScreenOr(const engine::TypeInfo& screenType, const Ref<UIWindowParameters>& parameters,
                  const engine::Action<>& otherwise) {
  parameters->HasSubstitute = true;
  The::UIController()->ChangeScreenUITo(screenType, parameters, true);
  GoOnWithout(parameters, otherwise).Forget();
}

namespace {
/// Takes them, and does nothing.
struct HastyTouches : engine::Image, engine::IPointerClick {
  void OnPointerClick(const engine::PointerEvent&) override {}
  REFLECTED(HastyTouches);
};
}  // namespace
REFLECT(HastyTouches) { BASE(engine::Image); }

engine::Task<> IgnoreHastyTouches(Ref<UIWindowBase> window) {
  constexpr double reactionTime = 0.35;  // seconds, from its first picture to a press on it
  const Ref<engine::SceneObject> shield = engine::SceneObject::MakeRect("HastyTouches", &window->transform());
  static_cast<engine::RectTransform&>(shield->transform()).SetAnchors({0, 0}, {1, 1});
  static_cast<engine::RectTransform&>(shield->transform()).SetOffsets({0, 0}, {0, 0});
  shield->Add<HastyTouches>()->color.a = 0;
  // Unscaled, so a paused or slowed game doesn't lengthen it.
  co_await engine::Delay(reactionTime, engine::TimeFlow::Unscaled);
  // The window may have been destroyed during the delay, and the shield with it.
  if (shield) Destroy(shield);
}

static int popupMutes = 0;
PopupsMute::PopupsMute() {
  ++popupMutes;
  The::UIController()->Popups().SetArePopupsMuted(true);
}
PopupsMute::~PopupsMute() {
  // With two holders the first release leaves 1 and changes nothing; the last one unmutes, unless
  // the controller is already gone.
  if (--popupMutes > 0 || !The::HasUIController()) return;
  The::UIController()->Popups().SetArePopupsMuted(false);
  The::UIController()->Popups().ProcessPopupsQueue();
}

using Tracker = ScreenStateEventTracker;

void Tracker::Enable(bool oneTime) {
  // A second call changes nothing, not even oneTime.
  if (std::exchange(_isEnabled, true)) return;
  _oneTime = oneTime;
  Ref<WindowEvents> events = The::WindowEvents();
  for (auto* event :
       {&events->UIWindowShowing, &events->UIWindowShown, &events->UIWindowHiding, &events->UIWindowHidden}) {
    event->Subscribe<&Tracker::OnWindow>(this);
  }
  events->UIWindowUnavailableToShowFromBackstack.Subscribe<&Tracker::OnWindowUnavailable>(this);
}
void Tracker::Disable() {
  if (!std::exchange(_isEnabled, false)) return;
  Ref<WindowEvents> events = The::WindowEvents();
  for (auto* event :
       {&events->UIWindowShowing, &events->UIWindowShown, &events->UIWindowHiding, &events->UIWindowHidden}) {
    event->Unsubscribe<&Tracker::OnWindow>(this);
  }
  events->UIWindowUnavailableToShowFromBackstack.Unsubscribe<&Tracker::OnWindowUnavailable>(this);
}
void Tracker::OnWindow(const Ref<UIWindowBase>& window) {
  if (window->WindowHidingContext() == _windowHidingContext && window->State() == _targetState) {
    Try(engine::TypeOf(*window));
  }
}
void Tracker::OnWindowUnavailable(const UIWindowData& data) {
  // Counts for Hiding and the states after it in the enum; the hiding context isn't asked here.
  if (_targetState >= EUIWindowState::Hiding) Try(*data.WindowType);
}
void Tracker::Try(const engine::TypeInfo& windowType) {
  // Compares addresses, so a class derived from a listed one doesn't match.
  if (std::ranges::find(_windowTypes, &windowType) == _windowTypes.end()) return;
  // Before the callback, so that it can enable the tracker again or move windows without a second
  // call.
  if (_oneTime) Disable();
  _callback();
}

}  // namespace Ortavia::Velodash
