// The screens between a race and the next level.
#pragma once

#include <deque>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

class ScreenStateEventTracker;
class UIWindowParameters;

/// All that a level knows of the screens that follow it.
class ICompletedLevelUIScreenFlowStopHandler {
 public:
  /// From now on nothing is opened, and nobody is called back.
  virtual void Stop() = 0;

 protected:
  ~ICompletedLevelUIScreenFlowStopHandler() = default;
};

/// Leads through some screens, once. A flow is made with all that it needs to know.
class CompletedLevelUIScreenFlow : public engine::Object, public ICompletedLevelUIScreenFlowStopHandler {
 public:
  /// `completed` is called once, unless it is stopped before.
  void Start(engine::Action<> completed);
  void Stop() final;
  /// Ask it in whatever comes late.
  bool IsStopped() const { return isStopped_; }

 protected:
  /// Opens the first screen, or calls Complete() when there is none.
  virtual void Show() = 0;
  /// Lets go of what the flow holds: it was stopped.
  virtual void Hide() {}
  void Complete();
  /// Opens the only screen of a flow, which ends when that has hidden, or when it can't come.
  void ShowOnly(const engine::TypeInfo& screenType, const engine::Ref<UIWindowParameters>& parameters);
  /// Calls back once, when one of these screens begins to hide, but not when it will come back by itself.
  /// Replaces what was waited for before.
  void WaitUntilHiding(const std::vector<const engine::TypeInfo*>& screens, const engine::Action<>& callback);
  void StopWaiting();

 private:
  engine::Action<> completed_;
  bool isStopped_ = false;
  engine::Ref<ScreenStateEventTracker> _screenStateEventTracker;
};

/// One flow after another.
class QueueUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  void Enqueue(engine::Ref<CompletedLevelUIScreenFlow> flow) { queue_.push_back(std::move(flow)); }

 protected:
  void Show() override { StartNext(); }
  void Hide() override;

 private:
  void StartNext();
  std::deque<engine::Ref<CompletedLevelUIScreenFlow>> queue_;
  engine::Ref<CompletedLevelUIScreenFlow> current_;
};

}  // namespace Ortavia::Velodash
