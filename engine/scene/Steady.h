// Walks a list as it was when the walk began.
#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace engine {

/// The callbacks in a walk may change the list. What they destroy keeps its memory until the end of the
/// frame, so plain pointers do. The pointers of all walks share one stack: a walk allocates nothing in the
/// long run.
template <class T>
class Steady {
 public:
  explicit Steady(const std::vector<Ref<T>>& list) : begin_(stack_.size()), end_(begin_ + list.size()) {
    for (const Ref<T>& one : list) stack_.push_back(&*one);
  }
  ~Steady() { stack_.resize(begin_); }

  template <class F>
  void ForEach(F call) const {
    for (size_t i = begin_; i < end_; ++i) call(*stack_[i]);
  }

 private:
  inline static std::vector<T*> stack_;
  size_t begin_, end_;
};

}  // namespace engine
