// Who the bosses are.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class BossBank : public engine::Asset {
  REFLECTED(BossBank);
};

}  // namespace Ortavia::Velodash
