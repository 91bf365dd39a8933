// The flags of countries.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "engine/core/Map.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

// Keeps the flags as an editable list and serves them from an index, so lookups need OnLoaded to
// have run.
class CountryFlagProvider final : public engine::Asset {
 public:
  struct Entry {
    std::string ID;
    engine::AssetRef<engine::Sprite> Flag;
    REFLECTED(Entry);
  };
  std::vector<Entry> flags;

  /// Empty for an unknown country.
  engine::AssetRef<engine::Sprite> GetFlag(const std::string& id) const;

 protected:
  void OnLoaded() override;

 private:
  // Derived from flags and not reflected. Later changes to flags do not show up here until
  // OnLoaded runs again.
  engine::Map<std::string, engine::AssetRef<engine::Sprite>> _byId;
  REFLECTED(CountryFlagProvider);
};

namespace The {
engine::Ref<class CountryFlagProvider> CountryFlagProvider();
}

}  // namespace Ortavia::Velodash
