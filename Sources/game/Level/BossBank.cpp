#include "Sources/game/Level/BossBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(BossBank) { BASE(Asset); }

engine::Ref<BossBank> The::BossBank() { return BankOf<Velodash::BossBank>(); }

}  // namespace Ortavia::Velodash
