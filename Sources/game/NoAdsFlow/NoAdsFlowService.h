// Leads players step by step to a game without ads.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class NoAdsFlowService : public engine::Object {
 public:
  explicit NoAdsFlowService(const engine::Ref<engine::Asset>&) { NOT_BUILT; }
  void Initialize() {}
};

}  // namespace Ortavia::Velodash
