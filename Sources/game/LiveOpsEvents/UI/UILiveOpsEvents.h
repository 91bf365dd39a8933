// Lets live events prepare their popups while there is a start screen.
#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class ILiveOpsEvent;

/// Once for each event that begins, and for each that runs already.
class UILiveOpsEvents final : public engine::Object {
 public:
  UILiveOpsEvents();

 private:
  void OnLiveOpsEventTriggered(const engine::Ref<ILiveOpsEvent>& liveOpsEvent);
  void OnLiveOpsEventUpdated(const engine::Ref<ILiveOpsEvent>& liveOpsEvent);

  std::vector<engine::Ref<ILiveOpsEvent>> _prepared;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
