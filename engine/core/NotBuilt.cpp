/*
 * Remembers each calling file and line under a lock, then logs after releasing it, only on first
 * sight.
 */
#include "engine/core/NotBuilt.h"

#include <mutex>
#include <set>

#include "engine/core/Static.h"

namespace engine {

void LogNotBuilt(Caller at) {
  static std::mutex mutex;
  static Static<std::set<std::pair<std::string, unsigned>>> logged;
  {
    std::lock_guard lock(mutex);
    if (!logged->emplace(at.file, at.line).second) return;
  }
  LogInfo("not built yet", at);
}

}  // namespace engine
