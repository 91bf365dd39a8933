#include "Sources/game/Level/LevelChanger.h"

#include "Sources/game/Services/The.h"

namespace Ortavia::Velodash {

engine::Ref<LevelChanger> The::LevelChanger() { return Velodash::LevelChanger::Instance(); }

}  // namespace Ortavia::Velodash
