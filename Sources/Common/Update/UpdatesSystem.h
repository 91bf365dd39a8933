// Ticks the layers of the update loop.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/MonoSingleton.h"
#include "Sources/Common/Update/IUpdatable.h"

namespace Ortavia {

// Passes the engine's callbacks on to four lists of systems. A frame runs the regular ones with
// the scaled step and then the unscaled ones; physics steps and late updates have their own lists.
// The lists are walked by iterator, so systems have to be added between passes.
class UpdatesSystem : public MonoSingleton<UpdatesSystem> {
 public:
  // Each is ticked after those that were added before it.
  void AddRegularUpdateSystem(const engine::Ref<::IUpdatable>& system) {
    regularUpdateSystems.push_back(system);
  }
  void AddPhysicsSystem(const engine::Ref<::IUpdatable>& system) { physicsUpdateSystems.push_back(system); }
  void AddUnscaledTimeSystem(const engine::Ref<::IUpdatable>& system) {
    unscaledTimeSystems.push_back(system);
  }
  void AddLateUpdateSystem(const engine::Ref<::IUpdatable>& system) {
    lateUpdateUpdateSystems.push_back(system);
  }

  // Stops all four lists, the unscaled one too. The flag is read when a callback begins: a pause
  // from within OnUpdate lets that call finish, but already holds back the late update.
  void Pause() { isPaused = true; }
  void Resume() { isPaused = false; }

 protected:
  void OnUpdate() override;
  void OnPhysicsStep() override;
  void OnLateUpdate() override;

 private:
  using Systems = std::vector<engine::Ref<::IUpdatable>>;
  void Run(const Systems& systems, float step);

  Systems regularUpdateSystems, unscaledTimeSystems, physicsUpdateSystems, lateUpdateUpdateSystems;
  bool isPaused = false;
  REFLECTED(UpdatesSystem);
};

}  // namespace Ortavia
