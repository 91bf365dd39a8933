/*
 * Loads the environment and sky of a level and then applies them to the current environment in one
 * go, with the level's ambient colour and fog on top.
 */
#include "Sources/game/Level/LevelLightingSwitcher.h"

#include "Sources/game/Level/LevelConfig.h"
#include "engine/assets/Assets.h"
#include "engine/render/Environment.h"
#include "engine/render/Material.h"

using namespace engine;

namespace Ortavia::Velodash {

/// Unset when the level names none, or it is damaged: the rest of the light comes all the same.
template <class T>
static Task<Ref<T>> LoadIfAny(AssetRef<T> reference) {
  if (!reference) co_return nullptr;
  try {
    co_return co_await Assets::Load(reference);
  } catch (const std::exception&) {
    LogException(std::current_exception(), "the light of a level");
    co_return nullptr;
  }
}

Task<> LevelLightingSwitcher::SetNewLightingSettingsFromLevelConfig(Ref<LevelConfig> level) {
  latest_ = level;
  Ref<Environment> light = co_await LoadIfAny(level->environmentReflectionsReference);
  Ref<Material> sky = co_await LoadIfAny(level->skyBoxMaterialReference);
  // Other calls can come in during the two loads. An older one gives up here, before it has
  // changed anything.
  if (!(latest_ == level)) co_return;

  Environment& current = Environment::Current();
  // The whole environment is replaced, by a fresh one if need be, so that no fog or sky of the
  // previous level remains.
  current = light ? *light : *New<Environment>();
  if (sky) current.sky = sky;
  current.ambientEquator = level->ambientColor;
  // Without fog of its own the level keeps that of the loaded environment.
  if (!level->fogEnabled) co_return;
  current.fogEnabled = true;
  current.fogMode = level->fogMode;
  current.fogColor = level->fogColor;
  current.fogStart = level->fogStartDistance;
  current.fogEnd = level->fogEndDistance;
}

}  // namespace Ortavia::Velodash
