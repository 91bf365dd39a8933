// Who the bosses are.
#pragma once

#include <vector>

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Values/EBoss.h"
#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

namespace Ortavia::Velodash {

class AICarProfile;

struct BossParameters {
  EBoss Type{};
  Localization::LocalizedText Name;
  engine::Ref<engine::Sprite> Avatar, AvatarBeaten, CarPreview;
  // What he says before a race, when the player has lost it, and when the player has won.
  Localization::LocalizedText WordBefore, WordAfterDefeat, WordAfterVictory;
  engine::AssetRef<engine::SceneObject> CarPrefabAssetReference;
  engine::Ref<AICarProfile> AIProfile;  // how he drives
  REFLECTED(BossParameters);
};

class BossBank : public engine::Asset {
 public:
  std::vector<BossParameters> Bosses;
  /// 0 for one that isn't there.
  int GetIndexOfBoss(EBoss bossType) const;
  REFLECTED(BossBank);
};

namespace The {
engine::Ref<class BossBank> BossBank();
}

}  // namespace Ortavia::Velodash
