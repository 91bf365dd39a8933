// Which special offers there are.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class SpecialOffersConfig : public engine::Asset {
  REFLECTED(SpecialOffersConfig);
};

namespace The {
engine::Ref<class SpecialOffersConfig> SpecialOffersConfig();
}

}  // namespace Ortavia::Velodash
