/*
 * Decodes queued items in batches on a worker and runs their results in the update, in the order
 * they were added. Add starts Run unless it is running already, Run moves results into
 * _resultActions, and HandleOnUpdate empties that queue.
 */
#include "Sources/NetClient/AsyncDeserialize.h"

#include "engine/tasks/Worker.h"

namespace VQ::Remote {

AsyncDeserialize::AsyncDeserialize(engine::Ref<ILogger> logger,
                                   const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender)
    : _logger(std::move(logger)) {
  updates_.To<&AsyncDeserialize::HandleOnUpdate>(updateSender->OnUpdate(), this);
}

void AsyncDeserialize::Dispose() {
  updates_.Clear();
  _resultActions.clear();
}

void AsyncDeserialize::Add(Item item) {
  _rowActions.push_back(std::move(item));
  if (!isRunning_) Run().Forget();
}

engine::Task<> AsyncDeserialize::Run() {
  isRunning_ = true;
  while (!_rowActions.empty()) {
    // Takes the whole queue at once. Items added during the wait gather in the emptied one and
    // make the next round. Because a single Run is at work, batches can't overtake each other.
    auto decode = [items = std::exchange(_rowActions, {}), logger = _logger] {
      std::vector<std::function<void()>> results;
      for (const Item& item : items) {
        try {
          results.push_back(item());
        } catch (...) {
          logger->Exception(std::current_exception(), "AsyncDeserialize.RunThread");
        }
      }
      return results;
    };
    for (auto& result : co_await engine::OnWorker(std::move(decode))) {
      _resultActions.push_back(std::move(result));
    }
  }
  isRunning_ = false;
}

void AsyncDeserialize::HandleOnUpdate(float) {
  while (!_resultActions.empty()) {
    // Moved out and popped before the call, so that an action may call Dispose, which clears the
    // queue.
    const std::function<void()> action = std::move(_resultActions.front());
    _resultActions.pop_front();
    try {
      action();
    } catch (...) {
      _logger->Exception(std::current_exception(), "AsyncDeserialize.HandleOnUpdate");
    }
  }
}

}  // namespace VQ::Remote
