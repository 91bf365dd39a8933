/*
 * Finds the ladder service through its provider, and gives null without a provider.
 */
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"

namespace Ortavia::Velodash {

engine::Ref<ILeaderboardsService> ILeaderboardsService::Current() {
  const auto& provider = The::LeaderboardsServiceProvider();
  return provider ? provider->GetService() : nullptr;
}

}  // namespace Ortavia::Velodash
