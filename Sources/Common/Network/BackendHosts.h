// Where the game's servers are.
#pragma once

#include <string>

#include "engine/assets/Asset.h"

namespace Ortavia {

/// content/Settings/BackendHosts.json. For an empty one the game's own back end answers, if it runs.
class BackendHosts final : public engine::Asset {
 public:
  std::string time;  // "https://time.example.com"

  static engine::Ref<BackendHosts> Current();
  /// Whom to ask; empty: nobody.
  std::string Time() const;

  REFLECTED(BackendHosts);
};

}  // namespace Ortavia
