
/*
 * Raises the events that take more than a plain Invoke from outside, and hands out the one
 * EventManager under each of its areas. A profile set from the cloud comes in as an event without
 * arguments, is heard by the subscription made in the constructor, and goes out again with the
 * profile attached. The accessors in The all lead to the same object, so an event raised through
 * one area is heard by those who subscribed through EventManager itself.
 */
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/IPlayerProfileLiveOps.h"

namespace Ortavia::Velodash {

// The area that declares PlayerProfileSetFromCloud is a base class and so already constructed when
// this body subscribes to it.
EventManager::EventManager() {
  // The first to hear of it: the live events know the new profile before anybody else acts on it.
  PlayerProfileSetFromCloud.Subscribe<&EventManager::OnPlayerProfileSetFromCloud>(this);
}

// Fetches the profile at the moment of the event rather than keeping one, so listeners get what
// The::PlayerProfileLiveOps() gives after the change.
void EventManager::OnPlayerProfileSetFromCloud() {
  _playerProfileSetFromCloud.Invoke(The::PlayerProfileLiveOps());
}

// The order matters to listeners: StartScreenShowing is raised first, and the second event tells
// that this has been done.
void EventManager::InvokeStartScreenShowed() {
  StartScreenShowing.Invoke();
  _startScreenShowProcessed.Invoke();
}

void EventManager::InvokeCollectableCollected(
    const engine::Ref<ICollectable>& collectable,
    const engine::Map<std::string, engine::json::Value>& extendedData) {
  // Both arguments are passed on as references, without a copy made here.
  _collectableCollected.Invoke(collectable, extendedData);
}

engine::Ref<EventManager> The::EventManager() { return Velodash::EventManager::Instance(); }
// Within The, EventManager() calls the function above and doesn't construct a new object. The Ref
// is then converted to the base class, here and in the accessors below, so callers need only the
// header of their area.
engine::Ref<AccountEvents> The::AccountEvents() { return EventManager(); }
engine::Ref<AdEvents> The::AdEvents() { return EventManager(); }
engine::Ref<ApplicationEvents> The::ApplicationEvents() { return EventManager(); }
engine::Ref<BattlePassEvents> The::BattlePassEvents() { return EventManager(); }
engine::Ref<CurrencyEvents> The::CurrencyEvents() { return EventManager(); }
engine::Ref<DailyEvents> The::DailyEvents() { return EventManager(); }
engine::Ref<DownloadEvents> The::DownloadEvents() { return EventManager(); }
engine::Ref<ItemEvents> The::ItemEvents() { return EventManager(); }
engine::Ref<LevelEvents> The::LevelEvents() { return EventManager(); }
engine::Ref<LiveEvents> The::LiveEvents() { return EventManager(); }
engine::Ref<NotificationEvents> The::NotificationEvents() { return EventManager(); }
engine::Ref<RaceEvents> The::RaceEvents() { return EventManager(); }
engine::Ref<StoreEvents> The::StoreEvents() { return EventManager(); }
engine::Ref<WindowEvents> The::WindowEvents() { return EventManager(); }

}  // namespace Ortavia::Velodash
