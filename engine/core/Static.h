// The only static values that may change: made at first use, emptied when the application ends.
#pragma once

#include <functional>
#include <utility>

namespace engine {

/// Empties every Static that was used, the latest first. The application calls it at its very end, so that it
/// can start again in the same process.
void ResetStatics();

namespace detail {
void AtReset(std::function<void()> empty);
}

///   inline static Static<Ref<Level>> current;     *current = level;  (*current)->Load();
template <class T>
class Static {
 public:
  T& operator*() {
    if (!value_) {
      value_ = new T();
      detail::AtReset([this] { delete std::exchange(value_, nullptr); });
    }
    return *value_;
  }
  T* operator->() { return &**this; }

 private:
  T* value_ = nullptr;  // a process that ends without its application leaves it: nothing else works any more
};

}  // namespace engine
