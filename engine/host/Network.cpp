/*
 * Reduces the system's route lists to one Reachability and puts it into the device's profile.
 * Follow switches the watch on and looks at once; after that the hook in Phase::Answers looks
 * again when a second has passed. ByRoutes works on the texts it is given and asks the file system
 * only about bridges.
 */
#include "engine/host/Network.h"

#include <algorithm>
#include <sstream>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

struct Watch {
  bool isOn = false;
  double lookedAt = 0;
};
Static<Watch> watch;

std::string Routes(const char* file) {
  try {
    return Files::Read(file);
  } catch (const FileError&) {  // a system without that protocol
    return "";
  }
}

void Look() {
  watch->lookedAt = Time::Real();
  const Reachability now = Network::ByRoutes(Routes("/proc/net/route"), Routes("/proc/net/ipv6_route"));
  if (now == Device::Profile().network) return;
  // Profile() gives no way to write, so a copy is changed and handed back whole, with its other
  // fields as they were.
  DeviceProfile profile = Device::Profile();
  profile.network = now;
  Device::SetProfile(profile);
}

// Hooked in every run; until Follow is called, `isOn` keeps it idle.
const bool hooked = FrameLoop::On(Phase::Answers, [] {
  if (watch->isOn && Time::Real() - watch->lookedAt >= 1) Look();
});

/// Also a bridge that has one. Other interfaces lead to this machine's guests.
bool IsCard(const std::string& interface, const std::filesystem::path& devices) {
  // "eth0" and "wlan0" count by name, "veth1" doesn't. "br0" counts if a port such as "eth0" is
  // listed in its brif folder; without that folder the loop has nothing to visit.
  if (interface.starts_with("en") || interface.starts_with("eth") || interface.starts_with("wl")) return true;
  std::error_code none;  // it is no bridge
  for (const auto& port : std::filesystem::directory_iterator(devices / interface / "brif", none))
    if (IsCard(port.path().filename(), devices)) return true;
  return false;
}

bool IsUsable(unsigned flags) {
  // The kernel's flag bits: 0x3 is usable, 0x201 is up but rejects what is sent.
  constexpr unsigned up = 1, reject = 0x200;
  return (flags & up) && !(flags & reject);
}

}  // namespace

void Network::Follow() {
  watch->isOn = true;
  Look();
}

Reachability Network::ByRoutes(const std::string& ip4, const std::string& ip6,
                               const std::filesystem::path& devices) {
  // The kernel prints the address as a little-endian number, so its bytes stand in reverse: A9 is
  // 169, FE is 254.
  constexpr std::string_view madeUpAlone = "0000FEA9";  // 169.254.0.0
  Reachability best = Reachability::None;
  auto add = [&best](std::string_view interface) {
    const bool isModem = interface.starts_with("ww");
    // Relies on the order None, Carrier, LocalNetwork in the enum: a modem never hides a card,
    // whichever route comes first.
    best = std::max(best, isModem ? Reachability::Carrier : Reachability::LocalNetwork);
  };
  std::string line, interface, destination, length, source, sourceLength, gateway;
  unsigned flags, metric, references, uses;
  std::istringstream lines4(ip4), lines6(ip6);
  while (std::getline(lines4, line)) {
    std::istringstream fields(line);
    // All zeros is the default route, a way out through whatever interface. Other destinations
    // need a card, which also drops the list's heading line.
    if (fields >> interface >> destination >> gateway >> std::hex >> flags && IsUsable(flags) &&
        (destination == "00000000" || (destination != madeUpAlone && IsCard(interface, devices))))
      add(interface);
  }
  while (std::getline(lines6, line)) {
    std::istringstream fields(line);
    // The interface comes last here, and the numbers before it are hexadecimal. Length 00 marks
    // the default route, the only kind that counts in this list.
    if (fields >> destination >> length >> source >> sourceLength >> gateway >> std::hex >> metric >>
            references >> uses >> flags >> interface &&
        length == "00" && IsUsable(flags))
      add(interface);
  }
  return best;
}

}  // namespace engine
