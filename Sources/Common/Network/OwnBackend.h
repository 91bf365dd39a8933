// The back end inside the game's own process, for a game that names no other one.
#pragma once

#include <string>

namespace Ortavia {

struct OwnBackend {
  /// Once the application runs, and until it ends. Does nothing where content/Settings/BackendHosts.json
  /// names a host. It keeps its data beside the player's, in a folder of its own, and goes by the game's
  /// clock.
  static void Start();
  /// "http://127.0.0.1:39457"; empty while it doesn't run.
  static std::string Address();
};

}  // namespace Ortavia
