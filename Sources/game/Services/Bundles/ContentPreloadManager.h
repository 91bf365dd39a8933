// Loads what the next race needs.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class ContentPreloadManager : public engine::Object {
 public:
  ContentPreloadManager() { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
