// What a mystery box may hold, and how often.
#pragma once

#include <vector>

#include "engine/assets/Asset.h"

namespace Ortavia {
template <class T>
class IRandom;
}

namespace Ortavia::Velodash {

enum class ESuperMysterizerContent : int { Unknown = 0, Nitro = 1, Shield = 2, CurrencyX2 = 3, Magnet = 4 };

/// All boxes of a config draw from one bag, from race to race.
class ConfigSuperMysterizer final : public engine::Asset {
 public:
  struct Slot {
    float Weight = 1;
    ESuperMysterizerContent Content = ESuperMysterizerContent::Unknown;
    REFLECTED(Slot);
  };
  std::vector<Slot> _slots;

  ESuperMysterizerContent GetRandomContent();

 private:
  engine::Ref<IRandom<ESuperMysterizerContent>> _random;
  REFLECTED(ConfigSuperMysterizer);
};

}  // namespace Ortavia::Velodash
