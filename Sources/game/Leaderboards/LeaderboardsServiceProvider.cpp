#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"

#include "Sources/game/Services/The.h"

namespace Ortavia::Velodash {

engine::Ref<ILeaderboardsService> ILeaderboardsService::Current() {
  const auto& provider = The::LeaderboardsServiceProvider();
  return provider ? provider->GetService() : nullptr;
}

}  // namespace Ortavia::Velodash
