// The accounts at which ads are ordered.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/sdk/Mediation.h"

namespace Ortavia::Velodash {

struct AdUnit {
  std::string platform;  // as DeviceProfile has it
  engine::sdk::AdFormat format{};
  std::string unit, slot;  // at the mediation, at the header bidding
  REFLECTED(AdUnit);
};

/// content/Settings/AdUnits.json
class AdUnits final : public engine::Asset {
 public:
  std::string headerBiddingApplication;
  std::vector<AdUnit> units;

  static engine::Ref<AdUnits> Current();
  REFLECTED(AdUnits);
};

}  // namespace Ortavia::Velodash
