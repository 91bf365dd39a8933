// Which thread the game runs on.
#pragma once

namespace engine {

/// The thread that started the process. Known before the first static initialiser logs.
bool IsMainThread();

}  // namespace engine
