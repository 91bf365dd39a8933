/*
 * Registers a jump cheat for each level in the config as it stands at registration; running one
 * downloads that level and goes there.
 */
#include "Sources/game/Cheats/Registrars/LevelSelectorCheatsRegistrar.h"

#include "Sources/game/Cheats/DebugLevelJump.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "engine/core/Format.h"

namespace Ortavia::Velodash::Cheats {

void LevelSelectorCheatsRegistrar::Register(ICheatRegistry& registry) {
  for (int index = 0; index < The::LevelsConfig()->LevelsCount(); ++index)
    registry.RegisterCheat(engine::New<LevelSelectCheat>(index));
}

// Indexes start at 0 and names at 1: index 4 is shown as Level 5.
std::string LevelSelectCheat::Name() const { return engine::Format("Level {0}", _index + 1); }
void LevelSelectCheat::Execute() {
  const bool isBossLevel = The::LevelsConfig()->GetLevelConfigByIndex(_index)->bossLevel;
  // For a boss level the jump leaves out setting the completed levels count.
  DebugLevelJump::DownloadAndGo({.levelIndex = _index, .setCompletedLevelsCount = !isBossLevel}).Forget();
}

}  // namespace Ortavia::Velodash::Cheats
