// What is cheaper for a day.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class DailyDiscountsParameters : public engine::Asset {
  REFLECTED(DailyDiscountsParameters);
};

namespace The {
engine::Ref<class DailyDiscountsParameters> DailyDiscountsParameters();
}

}  // namespace Ortavia::Velodash
