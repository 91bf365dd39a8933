// The network of this machine.
#pragma once

#include <filesystem>
#include <string>

#include "engine/host/Device.h"

namespace engine {

struct Network {
  /// From now on the device's profile has it, up to a second late.
  static void Follow();
  /// By the system's lists of routes, /proc/net/route and /proc/net/ipv6_route: what counts is a way out, or
  /// to others on a local network. `devices` tells what stands behind a bridge.
  static Reachability ByRoutes(const std::string& ip4, const std::string& ip6,
                               const std::filesystem::path& devices = "/sys/class/net");
};

}  // namespace engine
