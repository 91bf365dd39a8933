// Puts the player into a group of a test, or into a persistent group.
#pragma once

#include "Sources/game/AbTests/AbTestParameters.h"
#include "Sources/game/Cheats/CheatsGenerator.h"

namespace Ortavia::Velodash::Cheats {

struct AbTestCheatTags {
  static constexpr const char* Category = "AB tests";
};

/// A cheat for each group that players may come into, and one for each of some persistent groups.
class AbTestCheatsRegistrar final : public ICheatRegistrar {
 public:
  void Register(ICheatRegistry& registry) override;
};

class SetAbTestCheat final : public ICheat {
 public:
  SetAbTestCheat(AbTestDefinition test, std::string groupName)
      : _test(std::move(test)), _groupName(std::move(groupName)) {}
  std::string Name() const override { return _test.testName + ": " + _groupName; }
  std::vector<std::string> Tags() const override { return {AbTestCheatTags::Category}; }
  bool CloseAfterExecution() const override { return false; }
  void Execute() override;

 private:
  const AbTestDefinition _test;
  const std::string _groupName;
};

class SetAbPersistentGroupCheat final : public ICheat {
 public:
  explicit SetAbPersistentGroupCheat(int value) : _value(value) {}
  std::string Name() const override;
  std::vector<std::string> Tags() const override { return {AbTestCheatTags::Category}; }
  bool CloseAfterExecution() const override { return false; }
  void Execute() override;

 private:
  const int _value;
};

}  // namespace Ortavia::Velodash::Cheats
