#include "engine/core/MainThread.h"

namespace engine {

constinit thread_local bool detail::isMainThread = false;

// Before all static initialisers: they may log and subscribe.
[[gnu::constructor(101)]] static void Know() { detail::isMainThread = true; }

}  // namespace engine
