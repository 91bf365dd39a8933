// The managers that go by the player's progress.
#pragma once

#include "Sources/Common/Events/GameEvent.h"

namespace Ortavia::Analytics::Velodash {
class AnalyticPlayerProfile;
}

namespace Ortavia::Velodash {

class PlayerProfile;

namespace Startup {

/// Another profile gets other managers: whoever keeps a part of the profile is made and disposed here.
/// Services that stay hear of it by PlayerProfileSetFromCloud.
class ProfileManagers {
 public:
  static void Create();
  static void Dispose();

  /// Who fails at such news must not leave the player without managers or a level: that is only logged.
  static void Announce(const Events::GameEvent<>& news);

  /// What analytics remember comes with the progress, and they begin anew. The managers are the caller's
  /// business.
  static void ReplaceProfiles(
      const engine::Ref<PlayerProfile>& playerProfile,
      const engine::Ref<Analytics::Velodash::AnalyticPlayerProfile>& analyticPlayerProfile);
};

}  // namespace Startup
}  // namespace Ortavia::Velodash
