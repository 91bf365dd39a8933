// What this device logs in with.
#pragma once

#include <string>

namespace Ortavia {

struct DeviceCredential {
  /// A secret: whoever has it has the player's record at the server, so it stands in no log. Made at the
  /// first start, and kept beside the player's data: who deletes these gets them back from the server. Empty
  /// when it can be neither read nor kept.
  static std::string Get();
};

}  // namespace Ortavia
