/*
 * Loads the addresses of the game's web pages from the settings asset.
 */
#include "Sources/game/Services/WebPages.h"

#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(WebPages) {
  BASE(Asset);
  FIELD(site);
  FIELD(store);
}

engine::Ref<WebPages> WebPages::Current() {
  engine::Ref<WebPages> pages = engine::Assets::Get<WebPages>("Settings/WebPages");
  // Without the asset the strings are empty but the Ref is set, so callers may use it unchecked.
  return pages ? pages : engine::New<WebPages>();
}

}  // namespace Ortavia::Velodash
