// Decodes what the server says, without holding up the game.
#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace VQ::Remote {

/// All in the order in which it came: else an older profile could replace a newer one.
class AsyncDeserialize final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  AsyncDeserialize(engine::Ref<ILogger> logger,
                   const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender);
  /// Nothing is handed out any more.
  void Dispose();

  /// More has come while it was at work.
  bool IsBehind() const { return isRunning_ && !_rowActions.empty(); }
  /// Reads the text on another thread, and gives the result in a later frame. What can't be read is logged.
  template <class T>
  void Convert(std::string json, T (*read)(const std::string&), engine::Action<const T&> action) {
    Add([=, json = std::move(json)]() -> std::function<void()> {
      return [action, result = read(json)] { action(result); };
    });
  }

 private:
  using Item = std::function<std::function<void()>()>;
  void Add(Item item);
  engine::Task<> Run();
  void HandleOnUpdate(float);

  const engine::Ref<ILogger> _logger;
  engine::Subscriptions updates_;
  std::vector<Item> _rowActions;
  std::deque<std::function<void()>> _resultActions;
  bool isRunning_ = false;
};

}  // namespace VQ::Remote
