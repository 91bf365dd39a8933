// The screens between a race and the next level.
#pragma once

#include <vector>

#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

class CompletedLevelUIScreenFlow : public engine::Object {
 public:
  /// `completed` is called once, unless it is stopped before.
  void Start(engine::Action<> completed);
  void Stop();

 protected:
  virtual void Show() = 0;
  virtual void Hide() {}
  void Complete();
  /// For what comes late: nothing may be shown any more.
  bool IsStopped() const { return isStopped_; }

 private:
  engine::Action<> completed_;
  bool isStopped_ = false;
};

/// One after another.
class QueueUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  void Enqueue(engine::Ref<CompletedLevelUIScreenFlow> flow) { flows_.push_back(std::move(flow)); }

 protected:
  void Show() override;
  void Hide() override;

 private:
  std::vector<engine::Ref<CompletedLevelUIScreenFlow>> flows_;
  size_t next_ = 0;
};

}  // namespace Ortavia::Velodash
