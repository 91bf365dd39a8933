#include "engine/core/MainThread.h"

#include <thread>

namespace engine {

bool IsMainThread() {
  static const std::thread::id main = std::this_thread::get_id();
  return std::this_thread::get_id() == main;
}

static const bool known = IsMainThread();  // asked before any other thread can be there

}  // namespace engine
