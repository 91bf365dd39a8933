#include "Sources/game/Level/LevelLightingSwitcher.h"

#include "Sources/game/Level/LevelsConfig.h"
#include "engine/assets/Assets.h"
#include "engine/render/Environment.h"
#include "engine/render/Material.h"

using namespace engine;

namespace Ortavia::Velodash {

Task<> LevelLightingSwitcher::SetNewLightingSettingsFromLevelConfig(Ref<LevelConfig> level) {
  latest_ = level;
  Ref<Environment> light;
  Ref<Material> sky;
  if (level->environmentReflectionsReference) {
    light = co_await Assets::Load(level->environmentReflectionsReference);
  }
  if (level->skyBoxMaterialReference) sky = co_await Assets::Load(level->skyBoxMaterialReference);
  if (!(latest_ == level)) co_return;

  Environment& current = Environment::Current();
  current = light ? *light : *New<Environment>();
  if (sky) current.sky = sky;
  current.ambientEquator = level->ambientColor;
  current.fogEnabled = level->fogEnabled;
  if (!level->fogEnabled) co_return;
  current.fogMode = level->fogMode;
  current.fogColor = level->fogColor;
  current.fogStart = level->fogStartDistance;
  current.fogEnd = level->fogEndDistance;
}

}  // namespace Ortavia::Velodash
