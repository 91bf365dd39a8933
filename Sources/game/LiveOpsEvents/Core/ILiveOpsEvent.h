// What the rest of the game sees of a live event.
#pragma once

#include <string_view>

#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventConfig;

/// When something may run. All times are in UTC.
class ILiveOpsEventsStateProvider {
 public:
  virtual bool IsReady() const = 0;  // the server has told its time, without which nothing begins or ends
  virtual bool IsEventActive() const = 0;
  virtual engine::DateTime GetEndTime() const = 0;  // of the current or the next time

 protected:
  ~ILiveOpsEventsStateProvider() = default;
};

class ILiveOpsEvent : public ILiveOpsEventsStateProvider, public ICollectableAvailabilityProvider {
 public:
  virtual std::string_view Id() const = 0;
  virtual const engine::Ref<LiveOpsEventConfig>& Config() const = 0;
  /// It has begun for this player, and he has heard of it.
  virtual bool IsEventTriggered() const = 0;
  virtual engine::TimeSpan GetTimeLeft() const = 0;
  /// Whether it stands on the start screen.
  virtual bool HasWidget() const { return IsReady() && IsEventActive() && IsEventTriggered(); }
  /// Once there is a start screen: time to register popups.
  virtual void InitVisuials() = 0;

 protected:
  ~ILiveOpsEvent() = default;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
