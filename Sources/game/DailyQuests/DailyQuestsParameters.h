// Which quests a day may have.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class DailyQuestsParameters : public engine::Asset {
  REFLECTED(DailyQuestsParameters);
};

namespace The {
engine::Ref<class DailyQuestsParameters> DailyQuestsParameters();
}

}  // namespace Ortavia::Velodash
