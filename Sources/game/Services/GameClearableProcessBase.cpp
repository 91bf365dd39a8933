#include "Sources/game/Services/GameClearableProcessBase.h"

#include "Sources/game/Services/EventManager.h"

namespace Ortavia::Velodash {

void GameClearableProcessBase::InitClearable() {
  The::EventManager()->LevelCleared.Subscribe<&GameClearableProcessBase::OnLevelCleared>(this);
}
void GameClearableProcessBase::Clear() {
  The::EventManager()->LevelCleared.Unsubscribe<&GameClearableProcessBase::OnLevelCleared>(this);
}

}  // namespace Ortavia::Velodash
