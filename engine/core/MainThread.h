// Which thread the game runs on.
#pragma once

namespace engine {

namespace detail {
extern constinit thread_local bool isOtherThread;
}

/// The thread that started the process.
inline bool IsMainThread() { return !detail::isOtherThread; }

}  // namespace engine
