#include "Sources/game/Level/BossBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/ui/Sprite.h"

namespace Ortavia::Velodash {

REFLECT(BossParameters) {
  FIELD(Type);
  FIELD(Name);
  FIELD(Avatar);
  FIELD(CarPreview);
}
REFLECT(BossBank) {
  BASE(Asset);
  FIELD(Bosses);
}

engine::Ref<BossBank> The::BossBank() { return BankOf<Velodash::BossBank>(); }

}  // namespace Ortavia::Velodash
