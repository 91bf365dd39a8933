// The device's clock, for everything that has to do with the server.
#pragma once

#include <cstdint>

namespace VQ::Remote {

struct ServerTime {
  /// Unix seconds. On the main thread it goes on evenly, even when somebody sets the device's clock
  /// meanwhile.
  static int64_t GetPlainUnixTimeSec();
};

}  // namespace VQ::Remote
