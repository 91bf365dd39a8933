// Memory for small things that come and go all the time: objects, tasks, actions. On the main thread it is
// used again, so a race that goes on asks for none.
#pragma once

#include <cstddef>
#include <memory>

namespace engine {

void* TakeMemory(size_t size);
void GiveMemory(void* memory, size_t size) noexcept;
/// Lays in some of each size, before a time in which nothing may ask for more.
void StockMemory();
/// What preparations left: some 10 MB after shaders.
void GiveBackPages();
/// Lays in the pages of what a picture takes for a while: all at once they come much faster than one by one.
void StockPages();

/// A base of what is made by `new`.
struct InReused {
  static void* operator new(size_t size) { return TakeMemory(size); }
  static void operator delete(void* memory, size_t size) { GiveMemory(memory, size); }
};

/// For what stands in containers.
template <class T>
struct Reused {
  using value_type = T;
  Reused() = default;
  template <class U>
  Reused(const Reused<U>&) {}
  T* allocate(size_t count) {
    static_assert(alignof(T) <= alignof(std::max_align_t));
    return static_cast<T*>(TakeMemory(count * sizeof(T)));
  }
  void deallocate(T* memory, size_t count) noexcept { GiveMemory(memory, count * sizeof(T)); }
  bool operator==(const Reused&) const { return true; }
};

template <class T, class... Args>
std::shared_ptr<T> NewShared(Args&&... args) {
  return std::allocate_shared<T>(Reused<T>(), std::forward<Args>(args)...);
}

}  // namespace engine
