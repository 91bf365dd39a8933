/*
 * Gathers cheats from the registrars and lists them, or their tags, in the order in which they
 * came.
 */
#include "Sources/game/Cheats/CheatsGenerator.h"

#include <algorithm>

using engine::Ref;

namespace Ortavia::Velodash::Cheats {

void CheatsGenerator::Initialize(const std::vector<Ref<ICheatRegistrar>>& registrars) {
  for (const Ref<ICheatRegistrar>& registrar : registrars) registrar->Register(*this);
}

std::vector<Ref<ICheat>> CheatsGenerator::GetCheats(const std::vector<std::string>& tags) const {
  if (tags.empty()) return _cheats;
  std::vector<Ref<ICheat>> found;
  std::ranges::copy_if(_cheats, std::back_inserter(found), [&](const Ref<ICheat>& cheat) {
    // Kept in a local because Tags() returns a new vector each time, and both iterators must come
    // from the same one.
    const std::vector<std::string> own = cheat->Tags();
    return std::ranges::find_first_of(own, tags) != own.end();
  });
  return found;
}

std::vector<std::string> CheatsGenerator::GetTags() const {
  std::vector<std::string> tags;
  for (const Ref<ICheat>& cheat : _cheats) {
    for (const std::string& tag : cheat->Tags()) {
      // A linear search keeps the order of first sight, which a sorted set would lose.
      if (std::ranges::find(tags, tag) == tags.end()) tags.push_back(tag);
    }
  }
  return tags;
}

}  // namespace Ortavia::Velodash::Cheats
