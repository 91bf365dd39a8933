/*
 * Lists the fields of a level for reflection, and takes the sky out of the current environment or
 * puts the level's own back.
 */
#include "Sources/game/Level/LevelConfig.h"

#include "engine/assets/Assets.h"
#include "engine/core/Strings.h"
#include "engine/json/General.h"
#include "engine/render/Material.h"

namespace Ortavia::Velodash {

REFLECT(LevelConfig) {
  BASE(Asset);
  FIELD(isTutorialLevel);
  FIELD(bossLevel);
  FIELD(currencyAdsMultipier);
  FIELD(bossPremiumAdsMultipier);
  FIELD(levelPrefabAssetReference);
  FIELD(lapsNumber);
  FIELD(botsNumberOverride);
  FIELD(skyBoxMaterialReference);
  FIELD(ambientColor);
  FIELD(environmentReflectionsReference);
  FIELD(fogEnabled);
  FIELD(fogMode);
  FIELD(fogColor);
  FIELD(fogStartDistance);
  FIELD(fogEndDistance);
}

void LevelConfig::RemoveSkybox() { engine::Environment::Current().sky = nullptr; }
void LevelConfig::RestoreSkybox() const {
  using namespace engine;
  // A reference, so the assignments below change the current environment itself. The level's own
  // sky material goes first; without one, the sky of its environment asset is used, and if that
  // gives none either, the sky stays unset.
  Ref<Material>& sky = Environment::Current().sky;
  sky = skyBoxMaterialReference ? Assets::Get<Material>(skyBoxMaterialReference.Address()) : nullptr;
  if (sky || !environmentReflectionsReference) return;
  if (auto light = Assets::Get<Environment>(environmentReflectionsReference.Address())) sky = light->sky;
}

}  // namespace Ortavia::Velodash
