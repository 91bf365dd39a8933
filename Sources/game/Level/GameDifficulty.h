// Fits the bots to the player.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class GameDifficultyConfig;

class GameDifficulty : public engine::Object {
 public:
  explicit GameDifficulty(const engine::Ref<GameDifficultyConfig>&) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
