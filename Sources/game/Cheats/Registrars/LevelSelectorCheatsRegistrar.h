// A cheat for each level, which leads there.
#pragma once

#include "Sources/game/Cheats/CheatsGenerator.h"

namespace Ortavia::Velodash::Cheats {

class LevelSelectorCheatsRegistrar final : public ICheatRegistrar {
 public:
  void Register(ICheatRegistry& registry) override;
};

class LevelSelectCheat final : public ICheat {
 public:
  explicit LevelSelectCheat(int index) : _index(index) {}
  std::string Name() const override;
  std::vector<std::string> Tags() const override { return {"Levels"}; }
  // True here, unlike in the AB test cheats, since running this one takes the player to another
  // level.
  bool CloseAfterExecution() const override { return true; }
  void Execute() override;

 private:
  // Counted from 0. Execute looks the level up by it, so it must lie within the config.
  const int _index;
};

}  // namespace Ortavia::Velodash::Cheats
