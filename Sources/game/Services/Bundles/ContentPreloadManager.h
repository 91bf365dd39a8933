// Loads what the next race needs.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class ContentPreloadManager : public engine::Object {
 public:
  ContentPreloadManager() { NOT_BUILT; }
};

SERVICE(ContentPreloadManager, ContentPreloadManager);

}  // namespace Ortavia::Velodash
