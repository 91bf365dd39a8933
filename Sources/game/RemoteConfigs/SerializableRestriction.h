// For whom a config holds.
#pragma once

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"
#include "packages/bundles/Runtime/BundleDefinition.h"

namespace Ortavia::Velodash {

/// {"$type": "PlayerLevel", "MinLevel": 20}. Restrictions.h has all kinds.
class SerializableRestriction : public engine::Object,
                                public RiruzuraVozav::Bundles::IBundleLoadingRestriction {
 public:
  /// Whether it goes by the server's time, which nobody knows yet.
  virtual bool LacksTime() const { return false; }
  REFLECTED(SerializableRestriction);
};

}  // namespace Ortavia::Velodash
