// The game's page in the store.
#pragma once

#include <string>

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class StoreLinkService final : public engine::Object {
 public:
  /// For Device::OpenLink.
  std::string GetStoreLink() const;
};

}  // namespace Ortavia::Velodash
