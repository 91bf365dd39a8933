// Which level is played next.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class LevelChanger final : public Singleton<LevelChanger> {
 public:
  bool IsSpecialLevelSelected() const {
    NOT_BUILT;
    return false;
  }
};

}  // namespace Ortavia::Velodash
