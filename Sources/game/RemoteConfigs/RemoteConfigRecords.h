// What the remote configuration remembers from one start to the next.
#pragma once

#include <string>
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The set of configs that was used last.
struct ConfigVersionInfo {
  std::string ApplicationVersion, ConfigVersion;

  bool IsEmpty() const;
  bool operator==(const ConfigVersionInfo&) const = default;
  std::string ToText() const;

  REFLECTED(ConfigVersionInfo);
};

/// The group of a test that the player is in.
struct AbTestInfo {
  std::string ApplicationVersion, AbTest, AbGroup;

  bool IsEmpty() const;
  /// A new version of the application doesn't make it another one.
  bool operator==(const AbTestInfo& other) const {
    return AbTest == other.AbTest && AbGroup == other.AbGroup;
  }
  std::string ToText() const;

  REFLECTED(AbTestInfo);
};

/// That it is stored says all.
struct PresenceFlag {
  bool operator==(const PresenceFlag&) const = default;
  REFLECTED(PresenceFlag);
};

}  // namespace Ortavia::Velodash
