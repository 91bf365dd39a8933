#include "Sources/game/Services/GameClearableProcessBase.h"

#include "Sources/game/Services/Events/LevelEvents.h"

namespace Ortavia::Velodash {

void GameClearableProcessBase::InitClearable() {
  The::LevelEvents()->LevelCleared.Subscribe<&GameClearableProcessBase::OnLevelCleared>(this);
}
void GameClearableProcessBase::Clear() {
  The::LevelEvents()->LevelCleared.Unsubscribe<&GameClearableProcessBase::OnLevelCleared>(this);
}

}  // namespace Ortavia::Velodash
