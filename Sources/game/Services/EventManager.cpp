#include "Sources/game/Services/EventManager.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"

namespace Ortavia::Velodash {

EventManager::EventManager() {
  // The first to hear of it: the live events know the new profile before anybody else acts on it.
  PlayerProfileSetFromCloud.Subscribe<&EventManager::OnPlayerProfileSetFromCloud>(this);
}

void EventManager::OnPlayerProfileSetFromCloud() { _playerProfileSetFromCloud.Invoke(The::PlayerProfile()); }

void EventManager::InvokeStartScreenShowed() {
  StartScreenShowing.Invoke();
  _startScreenShowProcessed.Invoke();
}

void EventManager::InvokeCollectableCollected(
    const engine::Ref<ICollectable>& collectable,
    const engine::Map<std::string, engine::json::Value>& extendedData) {
  _collectableCollected.Invoke(collectable, extendedData);
}

engine::Ref<EventManager> The::EventManager() { return Velodash::EventManager::Instance(); }

}  // namespace Ortavia::Velodash
