// Puts each player into a group of a test, and gives the group its values.
#pragma once

#include "Sources/game/AbTests/AbTestParameters.h"
#include "Sources/game/AbTests/ConfigPatcher.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/RemoteConfigs/RandomGenerator.h"

namespace Ortavia::Velodash {

class AbTestSelectionService final : public engine::Object {
 public:
  /// Without a seed chance is the clock's.
  AbTestSelectionService(engine::Ref<ProjectConfigsService> projectConfigs,
                         engine::Ref<AbTestParameters> abTestParameters,
                         engine::Ref<ConfigPatcher> configPatcher, std::string applicationVersion,
                         engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                         std::optional<int> randomSeed = {});

  /// Once a start. A player stays in his group as long as its test goes on and is for him.
  void Update();

 private:
  std::optional<AbTestInfo> ResolveAssignment();
  std::optional<AbTestInfo> ResolveNewAssignment();
  bool IsAssignmentValid(const AbTestInfo& info) const;
  void ApplyOverrides(const AbTestInfo& assignment) const;
  const AbTestDefinition* TryFindTest(const std::string& name) const;  // null when there is none

  const engine::Ref<ProjectConfigsService> _projectConfigs;
  const engine::Ref<AbTestParameters> _abTestParameters;
  const engine::Ref<ConfigPatcher> _configPatcher;
  const std::string _applicationVersion;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  int _seed;
  RandomGenerator _random;
};

}  // namespace Ortavia::Velodash
