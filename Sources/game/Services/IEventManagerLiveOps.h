// The events that the live events need of the game.
#pragma once

#include "Sources/Common/Events/GameEvent.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash::LiveOpsEvents {
// An abstract interface through which live events reach the game's signals. Each getter returns a
// reference to an IGameEvent, so the implementer has to keep these events alive while callers use
// them.
class ILiveOpsEvent;
}

namespace Ortavia::Velodash {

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
  virtual Events::IGameEvent<>& RebuildEvents() = 0;

 protected:
  // Protected and not virtual, so outside code cannot delete an implementation through this
  // interface; ownership stays with the concrete type.
  ~IEventManagerLiveOps() = default;
};

}  // namespace Ortavia::Velodash
