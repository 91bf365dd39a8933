// The only static values that may change: made at first use, emptied when the application ends.
#pragma once

namespace engine {

/// Empties every Static that was used, the latest first. The application calls it at its very end, so that it
/// can start again in the same process.
void ResetStatics();

namespace detail {
void AtReset(void (*empty)(void*), void* owner);  // plain, as every file of the game has sixty of these
}

///   inline static Static<Ref<Level>> current;     *current = level;  (*current)->Load();
template <class T>
class Static {
 public:
  T& operator*() {
    if (!value_) {
      value_ = new T();
      detail::AtReset(&Static::Empty, this);
    }
    return *value_;
  }
  T* operator->() { return &**this; }

 private:
  static void Empty(void* owner) {
    T* value = static_cast<Static*>(owner)->value_;
    static_cast<Static*>(owner)->value_ = nullptr;  // what ends may use it again
    delete value;
  }

  T* value_ = nullptr;  // a process that ends without its application leaves it: nothing else works any more
};

}  // namespace engine
