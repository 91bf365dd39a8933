// The events that the live events need of the game.
#pragma once

#include "Sources/Common/Events/GameEvent.h"
#include "engine/core/DateTime.h"

namespace engine {
template <class K, class V>
class Map;
namespace json {
class Value;
}
}  // namespace engine

namespace Ortavia::Velodash::LiveOpsEvents {
class ILiveOpsEvent;
}

namespace Ortavia::Velodash {

class ICollectable;
class IPlayerProfileLiveOps;

class IEventManagerLiveOps {
 public:
  virtual Events::IGameEvent<>& EventGameIsReady() = 0;
  virtual Events::IGameEvent<>& EventStartScreenShowing() = 0;
  virtual Events::IGameEvent<>& EventRaceStarted() = 0;
  virtual Events::IGameEvent<const engine::Ref<IPlayerProfileLiveOps>&>& EventPlayerProfileSetFromCloud() = 0;
  virtual Events::IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>&
  EventLiveOpsEventTriggered() = 0;
  virtual Events::IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>&
  EventLiveOpsEventUpdated() = 0;
  virtual Events::IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&, engine::DateTime>&
  EventLiveOpsEventCompleted() = 0;
  virtual Events::IGameEvent<const engine::Ref<ICollectable>&,
                             const engine::Map<std::string, engine::json::Value>&>&
  EventCollectableCollected() = 0;

 protected:
  ~IEventManagerLiveOps() = default;
};

}  // namespace Ortavia::Velodash
