/*
 * Builds a map from lower-case country ids to flags at load, and answers GetFlag from it, lowering
 * the id asked for in the same way.
 */
#include "Sources/game/Data/Countries/CountryFlagProvider.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

REFLECT(CountryFlagProvider::Entry) {
  FIELD(ID);
  FIELD(Flag);
}
REFLECT(CountryFlagProvider) {
  BASE(Asset);
  FIELD(flags);
}

void CountryFlagProvider::OnLoaded() {
  for (const Entry& entry : flags) {
    // Entries without an id are skipped. Of "FR" and "fr" the later one wins.
    if (!entry.ID.empty()) _byId[engine::Lower(entry.ID)] = entry.Flag;
  }
}
engine::AssetRef<engine::Sprite> CountryFlagProvider::GetFlag(const std::string& id) const {
  auto found = _byId.find(engine::Lower(id));
  return found == _byId.end() ? engine::AssetRef<engine::Sprite>() : found->second;
}

engine::Ref<CountryFlagProvider> The::CountryFlagProvider() {
  return BankOf<Velodash::CountryFlagProvider>();
}

}  // namespace Ortavia::Velodash
