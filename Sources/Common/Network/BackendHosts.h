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
  /// They answer without a network.
  bool AreOnThisMachine() const;
  /// An address as settings have it: one that begins with "/" lies on the same server as the time.
  static std::string Find(const std::string& address);

  REFLECTED(BackendHosts);
};

}  // namespace Ortavia
