// For whom a config holds.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace RiruzuraVozav::Bundles {
// A forward declaration is enough while the header only names the type inside a Ref.
class IBundleLoadingRestriction;
}

namespace Ortavia::Velodash {

class SerializableRestriction : public engine::Object {
 public:
  engine::Ref<RiruzuraVozav::Bundles::IBundleLoadingRestriction> CreateRestriction() const {
    return NOT_BUILT, nullptr;
  }
  // Pairs with the REFLECT block in the .cpp; a field added here must be listed there too.
  REFLECTED(SerializableRestriction);
};

}  // namespace Ortavia::Velodash
