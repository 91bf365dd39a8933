#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(OnPointerDownEventResender) { BASE(Component); }
REFLECT(HideWindowOnClick) { BASE(Component); }
REFLECT(UIFlyOrigin) { BASE(Component); }
REFLECT(LevelTransitionWindowUI) { BASE(UIAnimatedWindowBase); }

void HideWindowOnClick::OnPointerClick(const engine::PointerEvent&) { GetInParents<UIWindowBase>()->Hide(); }

engine::Task<> LevelTransitionWindowUI::LoadLevelTransitionWindow() {
  if (Current()) co_return;
  Ref<engine::SceneObject> object = co_await engine::Assets::Instantiate("UI/Screen/LevelTransitionWindowUI");
  if (Current()) {  // somebody else was faster
    engine::Destroy(object);
    co_return;
  }
  *current_ = object->Get<LevelTransitionWindowUI>();
  object->SetActive(false);
  object->KeepThroughLoads();
}

void LevelTransitionWindowUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  Ref<Parameters> own = engine::As<Parameters>(parameters);
  _asyncOperation = own ? own->AsyncOperation : nullptr;
}
void LevelTransitionWindowUI::OnWindowShown() {
  UIAnimatedWindowBase::OnWindowShown();
  if (_asyncOperation && !isRunning_) Run().Forget();
}
engine::Task<> LevelTransitionWindowUI::Run() {
  Ref<LevelTransitionWindowUI> keep(this);
  isRunning_ = true;
  while (Operation operation = IsShown() ? std::exchange(_asyncOperation, nullptr) : nullptr) {
    try {
      co_await operation();
    } catch (const std::exception&) {
      engine::LogException(std::current_exception(), "behind the transition window");
    }
  }
  isRunning_ = false;
  if (!_asyncOperation) Hide();  // else it is on its way to be shown for the next one
}
void LevelTransitionWindowUI::Hide() {
  UIAnimatedWindowBase::Hide();
  _asyncOperation = nullptr;
}

using Tracker = ScreenStateEventTracker;

void Tracker::Enable(bool oneTime) {
  if (std::exchange(_isEnabled, true)) return;
  _oneTime = oneTime;
  Ref<EventManager> events = The::EventManager();
  for (auto* event :
       {&events->UIWindowShowing, &events->UIWindowShown, &events->UIWindowHiding, &events->UIWindowHidden}) {
    event->Subscribe<&Tracker::OnWindow>(this);
  }
  events->UIWindowUnavailableToShowFromBackstack.Subscribe<&Tracker::OnWindowUnavailable>(this);
}
void Tracker::Disable() {
  if (!std::exchange(_isEnabled, false)) return;
  Ref<EventManager> events = The::EventManager();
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
  if (_targetState >= EUIWindowState::Hiding) Try(*data.WindowType);
}
void Tracker::Try(const engine::TypeInfo& windowType) {
  if (std::ranges::find(_windowTypes, &windowType) == _windowTypes.end()) return;
  if (_oneTime) Disable();
  _callback();
}

}  // namespace Ortavia::Velodash
