/*
 * Ties a process to the level: InitClearable subscribes to LevelCleared, whose default handler
 * calls Clear, which drops the subscriptions.
 */
#include "Sources/game/Services/GameClearableProcessBase.h"

#include "Sources/game/Services/Events/LevelEvents.h"

namespace Ortavia::Velodash {

void GameClearableProcessBase::InitClearable() {
  listens_.To<&GameClearableProcessBase::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
}
void GameClearableProcessBase::Clear() { listens_.Clear(); }

}  // namespace Ortavia::Velodash
