#include "Sources/Common/Update/UpdatesSystem.h"

#include "engine/host/Time.h"

namespace Ortavia {

void UpdatesSystem::Run(const Systems& systems, float step) {
  if (isPaused) return;
  for (const engine::Ref<::IUpdatable>& system : systems) system->UpdateObject(step);
}

void UpdatesSystem::OnUpdate() {
  if (isPaused) return;  // one that pauses the game in this frame stops it from the next one on
  for (const engine::Ref<::IUpdatable>& system : regularUpdateSystems)
    system->UpdateObject(engine::Time::Step());
  for (const engine::Ref<::IUpdatable>& system : unscaledTimeSystems) {
    system->UpdateObject(engine::Time::UnscaledStep());
  }
}
void UpdatesSystem::OnPhysicsStep() { Run(physicsUpdateSystems, engine::Time::Step()); }
void UpdatesSystem::OnLateUpdate() { Run(lateUpdateUpdateSystems, engine::Time::Step()); }

REFLECT(UpdatesSystem) { BASE(engine::Component); }

}  // namespace Ortavia
