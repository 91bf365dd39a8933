// For whom a config holds.
#pragma once

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

class SerializableRestriction : public engine::Object {
  REFLECTED(SerializableRestriction);
};

}  // namespace Ortavia::Velodash
