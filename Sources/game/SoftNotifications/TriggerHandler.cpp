/*
 * Subscribes to triggers and, when one fires, decides whether the request view is registered. A
 * trigger has to pass three checks in turn: not used before, no view registered yet, no cooldown
 * running. The used triggers and the last shown time are read from the player profile, not kept
 * here.
 */
#include "Sources/game/SoftNotifications/TriggerHandler.h"

#include <cmath>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using RiruzuraVozav::Base::Log;

namespace Ortavia::Velodash {

void TriggerHandler::AddTrigger(const Ref<ITriggerImplementation>& trigger) {
  Log::Print("[SoftNotif] Add soft notification trigger " + NameOf(trigger->TriggerType()));
  trigger->Triggered().Subscribe<&TriggerHandler::HandleTriggered>(this);
  _triggers.push_back(trigger);
}

void TriggerHandler::Deinitialize() {
  // The member list is emptied before the loop runs, so a second call finds nothing to unsubscribe
  // or dispose.
  for (const auto& trigger : std::exchange(_triggers, {})) {
    trigger->Triggered().Unsubscribe<&TriggerHandler::HandleTriggered>(this);
    trigger->Dispose();
  }
}

bool TriggerHandler::IsOnCooldown() const {
  const int64_t lastShown = The::PlayerProfile()->SoftNotificationsData().lastShownTime;
  if (lastShown == 0) return false;
  const double interval = (GetTime() - DateTime(lastShown)).TotalSeconds();
  Log::Print(Format("[SoftNotif] interval={0}, lastShownDate={1}", interval, DateTime(lastShown)));
  // With a cooldown of 3600, a stored time 600 seconds ago still blocks, and so does one 600
  // seconds ahead; 4000 either way does not.
  return std::abs(interval) < double(_cooldownSeconds);  // the device's clock may have been years ahead
}

void TriggerHandler::HandleTriggered(const Ref<ITriggerImplementation>& trigger) {
  Log::Print("[SoftNotif] soft notification handle trigger " + NameOf(trigger->TriggerType()));
  std::vector<SoftNotificationTriggerType>& used = The::PlayerProfile()->SoftNotificationsData().usedTriggers;
  if (std::ranges::find(used, trigger->TriggerType()) != used.end())
    return Log::Print("[SoftNotif] soft notifications trigger skipped. Already used unique trigger");
  if (_viewExecutor->IsRegistered())
    return Log::Print("[SoftNotif] soft notification trigger skipped. View executor already registered");
  if (IsOnCooldown()) return Log::Print("[SoftNotif] soft notification trigger skipped. On cooldown.");
  _viewExecutor->RegisterView(trigger->TriggerType());
  if (!trigger->IsUnique()) return;
  // Recorded only after the view is registered, so a unique trigger turned away by the checks
  // above can still count later.
  used.push_back(trigger->TriggerType());
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
