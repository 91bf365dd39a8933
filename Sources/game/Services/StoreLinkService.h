// The game's page in the store.
#pragma once

#include <string>

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class StoreLinkService final : public engine::Object {
 public:
  /// Phones have one, which knows "market://" and asks for ratings; desktops don't.
  static bool HasStoreApp();
  /// For Device::OpenLink.
  std::string GetStoreLink() const;
};

SERVICE(StoreLinkService, StoreLinkService);

}  // namespace Ortavia::Velodash
