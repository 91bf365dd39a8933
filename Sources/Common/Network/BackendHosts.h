// Where the game's servers are.
#pragma once

#include <string>

#include "engine/assets/Asset.h"

namespace Ortavia {

/// content/Settings/BackendHosts.json. An empty one: there is no such server, and the game plays without.
class BackendHosts final : public engine::Asset {
 public:
  std::string time;  // "https://time.example.com"

  static engine::Ref<BackendHosts> Current();

  REFLECTED(BackendHosts);
};

}  // namespace Ortavia
