// What developers can change while they play.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash::Cheats {

class CheatsGenerator : public engine::Object {
 public:
  CheatsGenerator() { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash::Cheats

namespace Ortavia::Velodash {
SERVICE(Cheats::CheatsGenerator, CheatsGenerator);
}  // namespace Ortavia::Velodash
