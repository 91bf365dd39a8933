// All special levels.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class SpecialLevelsConfig : public engine::Asset {
 public:
  static engine::Ref<SpecialLevelsConfig> Instance();
  REFLECTED(SpecialLevelsConfig);
};

namespace The {
engine::Ref<class SpecialLevelsConfig> SpecialLevelsConfig();
}

}  // namespace Ortavia::Velodash
