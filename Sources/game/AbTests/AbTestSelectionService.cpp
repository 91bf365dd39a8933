/*
 * Settles at start which test and group the player belongs to, and writes the group's values into
 * the configs. Update draws the persistent group if there is none, lets ResolveAssignment choose,
 * hands the choice to ProjectConfigsService and applies its overrides. A ban comes first, then a
 * forced group, then the one held so far if it is still valid, and a new draw last.
 */
#include "Sources/game/AbTests/AbTestSelectionService.h"

#include <algorithm>
#include <limits>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/host/Time.h"

using engine::Ref;

namespace Ortavia::Velodash {

static const AbTestGroup* TryFindGroup(const AbTestDefinition& test, const std::string& name) {
  auto found = std::ranges::find(test.groups, name, &AbTestGroup::groupName);
  return found == test.groups.end() ? nullptr : &*found;
}
static bool IsRestrictionPassed(const AbTestDefinition& test) {
  return !test.restriction || test.restriction->IsPasses();
}
// An unnamed group gets no players, since IsAssignmentValid would refuse its empty name at the
// next start.
static int WeightOf(const AbTestGroup& group) {
  return group.groupName.empty() ? 0 : std::max(group.weight, 0);
}
/// Whether its groups have weights that chance can work with.
static bool HasGroupsToDraw(const AbTestDefinition& test) {
  // Added in 64 bits, because the sum of several int weights may not fit an int. Weights 3, -2 and
  // 1 give 4.
  int64_t sum = 0;
  for (const AbTestGroup& group : test.groups) sum += WeightOf(group);
  return sum > 0 && sum <= std::numeric_limits<int>::max();
}

// The generator keeps its state in _seed through the two callbacks, which hold this object's
// address.
AbTestSelectionService::AbTestSelectionService(Ref<ProjectConfigsService> projectConfigs,
                                               Ref<AbTestParameters> abTestParameters,
                                               Ref<ConfigPatcher> configPatcher,
                                               std::string applicationVersion,
                                               Ref<RiruzuraVozav::Base::ILogger> logger,
                                               std::optional<int> randomSeed)
    : _projectConfigs(std::move(projectConfigs)),
      _abTestParameters(std::move(abTestParameters)),
      _configPatcher(std::move(configPatcher)),
      _applicationVersion(std::move(applicationVersion)),
      _logger(std::move(logger)),
      _seed(randomSeed ? *randomSeed : int(engine::Time::UtcNow().Ticks() / 10'000)),  // milliseconds
      _random([this] { return _seed; }, [this](int seed) { _seed = seed; }) {}

void AbTestSelectionService::Update() {
  constexpr int PersistentGroups = 100;
  // 0 means not drawn yet, hence the + 1: remainders of 0 to 99 become groups 1 to 100.
  if (The::PlayerProfile()->AbPersistentGroup() == 0)
    The::PlayerProfile()->SetAbPersistentGroup(_random.Next() % PersistentGroups + 1);
  const std::optional<AbTestInfo> assignment = ResolveAssignment();
  _projectConfigs->SetCurrentAbTest(assignment);
  if (assignment) ApplyOverrides(*assignment);
}

std::optional<AbTestInfo> AbTestSelectionService::ResolveAssignment() {
  if (_projectConfigs->ForceBanishTest()) {
    _logger->Print("[AbTestSelection] ForceBanish active — no assignment");
    return {};
  }
  // A forced group is taken without a look at the definitions; ApplyOverrides warns when it
  // doesn't exist.
  if (const std::optional<AbTestInfo> forced = _projectConfigs->ForceJoinTestInfo()) {
    _logger->Print("[AbTestSelection] ForceJoin active: " + forced->ToText());
    return forced;
  }
  if (const std::optional<AbTestInfo> current = _projectConfigs->CurrentTestInfo();
      current && IsAssignmentValid(*current)) {
    _logger->Print("[AbTestSelection] sticky: " + current->ToText());
    return current;
  }
  return ResolveNewAssignment();
}

const AbTestDefinition* AbTestSelectionService::TryFindTest(const std::string& name) const {
  const JsonList<AbTestDefinition>& tests = _abTestParameters->data.tests;
  auto found = std::ranges::find(tests, name, &AbTestDefinition::testName);
  // An empty name finds nothing, even if a test without a name exists.
  return name.empty() || found == tests.end() ? nullptr : &*found;
}

bool AbTestSelectionService::IsAssignmentValid(const AbTestInfo& info) const {
  const AbTestDefinition* test = TryFindTest(info.AbTest);
  // LacksTime keeps the player in his group while the restriction can't be judged. The weight
  // isn't looked at, so lowering a group to 0 stops new players but keeps those already in it.
  return test && test->isActive && (IsRestrictionPassed(*test) || test->LacksTime()) &&
         !info.AbGroup.empty() && TryFindGroup(*test, info.AbGroup);
}

std::optional<AbTestInfo> AbTestSelectionService::ResolveNewAssignment() {
  std::vector<const AbTestDefinition*> eligible;
  for (const AbTestDefinition& test : _abTestParameters->data.tests) {
    // HasGroupsToDraw leaves out tests whose weights add up to nothing, so the weighted draw below
    // has something to pick from.
    if (!test.testName.empty() && test.isActive && IsRestrictionPassed(test) && HasGroupsToDraw(test))
      eligible.push_back(&test);
  }
  if (eligible.empty()) {
    _logger->Print("[AbTestSelection] no eligible tests — no assignment");
    return {};
  }
  const AbTestDefinition& test = *eligible[size_t(_random.Next()) % eligible.size()];
  const int group = _random.GetWeightedRandomIndex(
      int(test.groups.size()), [&](int index) { return WeightOf(test.groups[size_t(index)]); });
  const AbTestInfo info{_applicationVersion, test.testName, test.groups[size_t(group)].groupName};
  _logger->Print("[AbTestSelection] resolved new assignment: " + info.ToText());
  return info;
}

void AbTestSelectionService::ApplyOverrides(const AbTestInfo& assignment) const {
  const AbTestDefinition* found = TryFindTest(assignment.AbTest);
  const AbTestGroup* group = found ? TryFindGroup(*found, assignment.AbGroup) : nullptr;
  if (!group) {
    return _logger->Warning("[AbTestSelection] no overrides applied — there is no " + assignment.ToText());
  }
  const AbTestGroup chosen = *group;  // one of its values may change the tests themselves
  for (const AbOverride& change : chosen.overrides) {
    // Applied in order: when two changes have the same path, the later one wins.
    if (!change.path.empty()) _configPatcher->OverrideValue(change.path, change.value);
  }
}

}  // namespace Ortavia::Velodash
