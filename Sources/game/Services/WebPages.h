// Pages of the game outside of it.
#pragma once

#include <string>

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

/// content/Settings/WebPages.json.
class WebPages final : public engine::Asset {
 public:
  std::string site;   // with the terms of use and the privacy policy
  std::string store;  // the game's id follows

  static engine::Ref<WebPages> Current();

  REFLECTED(WebPages);
};

}  // namespace Ortavia::Velodash
