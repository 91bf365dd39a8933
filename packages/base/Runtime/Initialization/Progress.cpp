/*
 * Carries progress from single steps to an average and on to listeners. Progress stores a value
 * and fires its event; AggregatedProgress answers by reading all its sessions again, then tells
 * listeners first and event subscribers second. Its subscriptions last from construction to
 * Dispose.
 */
#include "packages/base/Runtime/Initialization/Progress.h"

namespace RiruzuraVozav::Base {

void Progress::Report(float value) {
  // Stored before the event, because AggregatedProgress ignores the event's argument and reads
  // ProgressValue() back.
  _progressValue = value;
  _onProgressUpdated(value);
}
void Progress::Report(float value, const std::string& message) {
  Report(value);
  Report(message);
}

AggregatedProgress::AggregatedProgress(std::vector<engine::Ref<IProgressSender>> sessions)
    : _sessions(std::move(sessions)) {
  for (const auto& session : _sessions) {
    session->OnProgressUpdated().Subscribe<&AggregatedProgress::UpdateProgress>(this);
    session->OnMessageUpdated().Subscribe<&AggregatedProgress::UpdateMessage>(this);
  }
}

void AggregatedProgress::AddListeners(const std::vector<engine::Ref<IProgressReceiver>>& listeners) {
  _progressListeners.insert(_progressListeners.end(), listeners.begin(), listeners.end());
}

void AggregatedProgress::Dispose() {
  for (const auto& session : _sessions) {
    session->OnProgressUpdated().Unsubscribe<&AggregatedProgress::UpdateProgress>(this);
    session->OnMessageUpdated().Unsubscribe<&AggregatedProgress::UpdateMessage>(this);
  }
  _onProgressUpdated.Clear();
  _onMessageUpdated.Clear();
  _sessions.clear();
  _progressListeners.clear();
  // Lets a disposed average be told from one that hasn't moved, which is 0.
  _progressValue = -1;
}

void AggregatedProgress::UpdateProgress(float) {
  float sum = 0;
  for (const auto& session : _sessions) sum += session->ProgressValue();
  // Without sessions there is no subscription that leads here, so the count isn't zero.
  _progressValue = sum / float(_sessions.size());
  for (const auto& listener : _progressListeners) listener->Report(_progressValue);
  _onProgressUpdated(_progressValue);
}

void AggregatedProgress::UpdateMessage(const std::string& message) {
  for (const auto& listener : _progressListeners) listener->Report(message);
  _onMessageUpdated(message);
}

}  // namespace RiruzuraVozav::Base
