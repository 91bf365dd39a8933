/*
 * Offers a cheat for each named group with a weight above 0 in the configured AB tests, and a row
 * of cheats that force the persistent group. Registering changes nothing; the work is done in
 * Execute, when a cheat is chosen.
 */
#include "Sources/game/Cheats/Registrars/AbTestCheatsRegistrar.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"

using engine::Format;
using engine::New;

namespace Ortavia::Velodash::Cheats {

void AbTestCheatsRegistrar::Register(ICheatRegistry& registry) {
  // Without these parameters the persistent group cheats are still registered.
  if (const auto parameters = ParametersOf<AbTestParameters>()) {
    for (const AbTestDefinition& test : parameters->data.tests) {
      if (test.testName.empty()) continue;
      for (const AbTestGroup& group : test.groups) {
        if (group.weight > 0 && !group.groupName.empty())
          registry.RegisterCheat(New<SetAbTestCheat>(test, group.groupName));
      }
    }
  }
  registry.RegisterCheat(New<SetAbPersistentGroupCheat>(1));
  // Together with the 1 above: 1, 5, 10 and so on up to 100, which makes 21 cheats.
  for (int group = 5; group <= 100; group += 5) registry.RegisterCheat(New<SetAbPersistentGroupCheat>(group));
}

void SetAbTestCheat::Execute() {
  const auto refuse = [this](const char* reason) {
    engine::LogError(Format("[Cheat][AbTest] '{0}' can't be applied — {1}.", Name(), reason));
  };
  // Tested on execution and not on registering, so an inactive test is still listed and the log
  // tells why it was refused.
  if (!_test.isActive) return refuse("test is inactive");
  // A test without a restriction is open to everyone.
  if (_test.restriction && !_test.restriction->IsPasses()) return refuse("blocked by restriction");
  The::ProjectConfigsService()->SetCurrentAbTest(
      AbTestInfo{engine::Device::Profile().version, _test.testName, _groupName});
  engine::LogInfo(
      Format("[Cheat][AbTest] Set current AB test '{0}'. Restart the session to apply overrides.", Name()));
}

std::string SetAbPersistentGroupCheat::Name() const { return Format("Persistent Group = {0}", _value); }
void SetAbPersistentGroupCheat::Execute() {
  The::PlayerProfile()->ForceSetAbPersistentGroup(_value);
  engine::LogInfo(Format("[Cheat][AbTest] AbPersistentGroup force-set to {0}.", _value));
}

}  // namespace Ortavia::Velodash::Cheats
