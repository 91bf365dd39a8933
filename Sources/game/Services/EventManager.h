// The events of the game: every subsystem raises and hears them here.
#pragma once

#include <string>

#include "Sources/Common/Events/EventBus.h"
#include "Sources/Common/Singleton/Singleton.h"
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
#include "Sources/game/Services/IEventManagerLiveOps.h"

namespace engine {
// Declared only, as the events below merely name these types in references. That keeps the JSON
// and map headers out of everything that includes this one.
template <class K, class V>
class Map;
namespace json {
class Value;
}
}  // namespace engine

namespace Ortavia::Velodash {

// Named only in references and Refs here, so their headers are left to those who use the objects.
class ICollectable;
class IPlayerProfileLiveOps;

/// All areas together, for the few that need it: who includes it is built again with each new event. Others
/// take the area that they raise or hear, as The::RaceEvents().
class EventManager final : public Singleton<EventManager>,
                           public IEventManagerLiveOps,
                           public AccountEvents,
                           public AdEvents,
                           public ApplicationEvents,
                           public BattlePassEvents,
                           public CurrencyEvents,
                           public DailyEvents,
                           public DownloadEvents,
                           public ItemEvents,
                           public LevelEvents,
                           public LiveEvents,
                           public NotificationEvents,
                           public RaceEvents,
                           public StoreEvents,
                           public WindowEvents {
 public:
  // Subscribes OnPlayerProfileSetFromCloud, which feeds the event for the live events.
  EventManager();

  // Shortens the interface type under which the accessors below hand out their events. The events
  // held here stay private as GameEvent, and are raised from within this class.
  template <class... Args>
  using IGameEvent = Events::IGameEvent<Args...>;

  /// For events that are a record of their own.
  Events::EventBus& Bus() { return _bus; }

  IGameEvent<>& EventGameIsReady() override { return _gameIsReady; }
  // Not an override, unlike its neighbours: it is reached through EventManager, not through
  // IEventManagerLiveOps.
  IGameEvent<>& EventStartScreenShowProcessed() { return _startScreenShowProcessed; }
  // The inherited event itself, not a copy: who subscribes here also hears what is raised through
  // its area. The same holds for RaceStarted and LiveOpsEventTriggered below.
  IGameEvent<>& EventStartScreenShowing() override { return StartScreenShowing; }
  IGameEvent<>& EventRaceStarted() override { return RaceStarted; }
  // A different event from the inherited PlayerProfileSetFromCloud: that one has no arguments,
  // this one is raised in answer to it and carries the profile.
  IGameEvent<const engine::Ref<IPlayerProfileLiveOps>&>& EventPlayerProfileSetFromCloud() override {
    return _playerProfileSetFromCloud;
  }
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>& EventLiveOpsEventTriggered() override {
    return LiveOpsEventTriggered;
  }
  // Held in this class and not in an area, unlike the triggered event above.
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>& EventLiveOpsEventUpdated() override {
    return _liveOpsEventUpdated;
  }
  // Carries the time of completion by value beside the event.
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&, engine::DateTime>& EventLiveOpsEventCompleted()
      override {
    return _liveOpsEventCompleted;
  }
  // Raised by InvokeCollectableCollected with the same two arguments in the same order.
  IGameEvent<const engine::Ref<ICollectable>&, const engine::Map<std::string, engine::json::Value>&>&
  EventCollectableCollected() {
    return _collectableCollected;
  }
  IGameEvent<>& RebuildEvents() override { return _rebuildEvents; }

  // The way to raise the private event that EventGameIsReady hands out.
  void InvokeGameIsReady() { _gameIsReady.Invoke(); }
  // Raises two events, StartScreenShowing and then the processed one, so callers shouldn't raise
  // the first themselves as well.
  void InvokeStartScreenShowed();
  // The map reaches the listeners by reference. Who needs it after the call has to copy it.
  void InvokeCollectableCollected(const engine::Ref<ICollectable>& collectable,
                                  const engine::Map<std::string, engine::json::Value>& extendedData);

 private:
  // Bound in the constructor, and not meant to be called directly.
  void OnPlayerProfileSetFromCloud();

  // The events from here on belong to no area, which is why they have accessors of their own
  // above.
  GameEvent<> _gameIsReady;
  GameEvent<> _startScreenShowProcessed;
  // Raised only by OnPlayerProfileSetFromCloud, with the profile fetched at that moment.
  GameEvent<const engine::Ref<IPlayerProfileLiveOps>&> _playerProfileSetFromCloud;
  GameEvent<const engine::Ref<ICollectable>&, const engine::Map<std::string, engine::json::Value>&>
      _collectableCollected;  // collectable, extendedData
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&> _liveOpsEventUpdated;  // liveOpsEvent
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&, engine::DateTime>
      _liveOpsEventCompleted;  // liveOpsEvent, completedTime
  GameEvent<> _rebuildEvents;
  // Lives as long as the EventManager, and so does the reference that Bus() gives out.
  Events::EventBus _bus;
};

namespace The {
// The word class is needed because the function shares the name of the type and would hide it in
// this namespace. It finds the class declared above, so this has to stay below it.
engine::Ref<class EventManager> EventManager();
}

}  // namespace Ortavia::Velodash
