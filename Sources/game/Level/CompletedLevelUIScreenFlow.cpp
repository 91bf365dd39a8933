/*
 * Runs a chain of screens that reports its end through one callback. Start stores that callback
 * before Show, because a flow with nothing to open may complete within the same call. Stop drops
 * it before anything is hidden, so hiding can't be taken for an end. A queue is itself such a flow
 * and gives its members StartNext as their callback.
 */
#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"

#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using namespace engine;

namespace Ortavia::Velodash {

void CompletedLevelUIScreenFlow::Start(Action<> completed) {
  completed_ = std::move(completed);
  Show();
}

void CompletedLevelUIScreenFlow::Stop() {
  isStopped_ = true;
  completed_ = nullptr;
  StopWaiting();
  Hide();
}

void CompletedLevelUIScreenFlow::Complete() {
  StopWaiting();
  std::exchange(completed_, nullptr)();
}

void CompletedLevelUIScreenFlow::ShowOnly(const TypeInfo& screenType,
                                          const Ref<UIWindowParameters>& parameters) {
  parameters->OnHidden = Bind<&CompletedLevelUIScreenFlow::Complete>(this);
  ShowScreenOr(screenType, parameters, parameters->OnHidden);
}

void CompletedLevelUIScreenFlow::WaitUntilHiding(const std::vector<const TypeInfo*>& screens,
                                                 const Action<>& callback) {
  StopWaiting();
  _screenStateEventTracker =
      New<ScreenStateEventTracker>(EUIWindowState::Hiding, screens, EWindowHidingContext::None, callback);
  _screenStateEventTracker->Enable(true);
}

void CompletedLevelUIScreenFlow::StopWaiting() {
  if (auto tracker = std::exchange(_screenStateEventTracker, nullptr)) tracker->Disable();
}

void QueueUIScreenFlow::StartNext() {
  current_ = nullptr;
  if (queue_.empty()) return Complete();
  Ref<CompletedLevelUIScreenFlow> next = std::move(queue_.front());
  queue_.pop_front();
  // Set before Start: a flow that completes at once re-enters StartNext, which replaces current_,
  // while the local reference keeps the flow alive until Start returns.
  current_ = next;
  next->Start(Bind<&QueueUIScreenFlow::StartNext>(this));
}

void QueueUIScreenFlow::Hide() {
  if (auto flow = std::exchange(current_, nullptr)) flow->Stop();
}

}  // namespace Ortavia::Velodash
