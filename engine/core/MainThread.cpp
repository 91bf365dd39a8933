#include "engine/core/MainThread.h"

namespace engine {

// True at the start for the linker's sake: where a program has only zeros for its threads, mold 1.10 may
// write one that can't be loaded.
constinit thread_local bool detail::isOtherThread = true;

// Before all static initialisers: they may log and subscribe.
[[gnu::constructor(101)]] static void Know() { detail::isOtherThread = false; }

}  // namespace engine
