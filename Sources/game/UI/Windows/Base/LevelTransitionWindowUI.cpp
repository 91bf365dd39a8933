/*
 * Keeps one hidden window loaded through scene changes and runs asynchronous operations behind it.
 * Parameters bring an operation, showing the window starts it, and the window hides itself once
 * none is left.
 */
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"

#include "engine/assets/Assets.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(LevelTransitionWindowUI) {
  BASE(UIAnimatedWindowBase);
  FIELD(touches);
}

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
  if (touches) touches->SetActive(true);
}
void LevelTransitionWindowUI::OnWindowShown() {
  UIAnimatedWindowBase::OnWindowShown();
  // A loop that still runs picks up the new operation itself, so a second one must not start.
  if (_asyncOperation && !isRunning_) Run().Forget();
}
engine::Task<> LevelTransitionWindowUI::Run() {
  Ref<LevelTransitionWindowUI> keep(this);
  isRunning_ = true;
  // The field is emptied before the operation starts, so one that arrives during the await is
  // found on the next round. If the window isn't shown, it stays for OnWindowShown.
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
  if (touches) touches->SetActive(false);
  UIAnimatedWindowBase::Hide();
  // An operation that hasn't begun is dropped; one that runs goes on.
  _asyncOperation = nullptr;
}

}  // namespace Ortavia::Velodash
