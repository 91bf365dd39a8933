#include "engine/core/Static.h"

#include <mutex>
#include <vector>

namespace engine {

namespace {
struct Used {
  void (*empty)(void*);
  void* owner;
};
}  // namespace

static std::mutex mutex;  // the log of another thread may be what is used first

static std::vector<Used>& AllUsed() {
  static std::vector<Used> used;
  return used;
}

void detail::AtReset(void (*empty)(void*), void* owner) {
  std::lock_guard lock(mutex);
  AllUsed().push_back({empty, owner});
}

void ResetStatics() {
  std::unique_lock lock(mutex);
  while (!AllUsed().empty()) {  // what ends may use others again
    Used last = AllUsed().back();
    AllUsed().pop_back();
    lock.unlock();
    last.empty(last.owner);
    lock.lock();
  }
}

}  // namespace engine
