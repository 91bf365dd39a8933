// A level: its track, its sky, and what a race on it is like.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/render/Environment.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

class LevelConfig : public engine::Asset {
 public:
  bool isTutorialLevel = false, bossLevel = false;
  int currencyAdsMultipier = 3, bossPremiumAdsMultipier = 3;        // of the reward, for an ad
  engine::AssetRef<engine::SceneObject> levelPrefabAssetReference;  // the track
  int lapsNumber = 1;
  IntValueOverride botsNumberOverride;
  engine::AssetRef<engine::Material> skyBoxMaterialReference;
  engine::Color ambientColor{0, 0, 0};
  engine::AssetRef<engine::Environment> environmentReflectionsReference;  // light and air
  bool fogEnabled = false;  // fog of its own, in place of the environment's
  engine::FogMode fogMode = engine::FogMode::Linear;
  engine::Color fogColor;
  float fogStartDistance = 50, fogEndDistance = 200;

  const std::string& LevelPrefabAddress() const { return levelPrefabAssetReference.Address(); }
  // For pictures in front of one colour.
  static void RemoveSkybox();
  void RestoreSkybox() const;

 protected:
  void OnLoaded() override { lapsNumber = std::max(lapsNumber, 1); }

  REFLECTED(LevelConfig);
};

}  // namespace Ortavia::Velodash
