// Calls that content sets: "onUnlock": ["@Flash.Play", "@Title.SetActive(true)"].
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/reflection/Type.h"

namespace engine {

/// A field of a component that raises them: `Calls onUnlock;` and then `onUnlock();`. The methods are those
/// that a component, or the scene object itself, has registered. They take one argument at most.
class Calls {
 public:
  struct Call {
    Ref<Object> target;
    std::string method;
    std::optional<Box> value;  // the argument, or
    Ref<Object> object;        // the one that it refers to
    REFLECTED(Call);
  };

  /// In their order. An error of one is logged and costs no other its turn; what was destroyed is passed
  /// over.
  void operator()() const;
  bool Empty() const { return calls_.empty(); }

 private:
  friend class CallsConverter;
  std::vector<Call> calls_;
  REFLECTED(Calls);
};

}  // namespace engine
