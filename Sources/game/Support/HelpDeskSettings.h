// The numbers of the fields that go with each request to support.
#pragma once

#include <cstdint>

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash::Services::Support {

/// content/Settings/HelpDesk.json.
class HelpDeskSettings final : public engine::Asset {
 public:
  int64_t product = 0, version = 0, platform = 0, advertisingId = 0, account = 0, system = 0;
  REFLECTED(HelpDeskSettings);
};

}  // namespace Ortavia::Velodash::Services::Support
