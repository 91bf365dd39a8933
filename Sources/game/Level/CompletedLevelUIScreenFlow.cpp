#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"

namespace Ortavia::Velodash {

void CompletedLevelUIScreenFlow::Start(engine::Action<> completed) {
  completed_ = std::move(completed);
  Show();
}

void CompletedLevelUIScreenFlow::Stop() {
  isStopped_ = true;
  completed_ = nullptr;
  Hide();
}

void CompletedLevelUIScreenFlow::Complete() { std::exchange(completed_, nullptr)(); }

void QueueUIScreenFlow::Show() {
  if (next_ == flows_.size()) return Complete();
  flows_[next_++]->Start(engine::Bind<&QueueUIScreenFlow::Show>(this));
}

void QueueUIScreenFlow::Hide() {
  if (next_ > 0) flows_[next_ - 1]->Stop();
}

}  // namespace Ortavia::Velodash
