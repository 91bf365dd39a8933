/*
 * Describes the boss data to the reflection and finds a boss's place in the bank by his type.
 */
#include "Sources/game/Level/BossBank.h"

#include <algorithm>

#include "Sources/game/Parameters/AICarProfile.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Sprite.h"

namespace Ortavia::Velodash {

REFLECT(BossParameters) {
  FIELD(Type);
  FIELD(Name);
  FIELD(Avatar);
  FIELD(AvatarBeaten);
  FIELD(CarPreview);
  FIELD(WordBefore);
  FIELD(WordAfterDefeat);
  FIELD(WordAfterVictory);
  FIELD(CarPrefabAssetReference);
  FIELD(AIProfile);
}
REFLECT(BossBank) {
  BASE(Asset);
  FIELD(Bosses);
}

int BossBank::GetIndexOfBoss(EBoss bossType) const {
  auto boss = std::ranges::find(Bosses, bossType, &BossParameters::Type);
  // The first entry of a type wins. An empty list gives 0 as well, so a caller has to know that
  // Bosses has entries before using the index.
  return boss == Bosses.end() ? 0 : int(boss - Bosses.begin());
}

engine::Ref<BossBank> The::BossBank() { return BankOf<Velodash::BossBank>(); }

}  // namespace Ortavia::Velodash
