/*
 * Draws a random pair for the title and keeps its index, from which GetTextKey takes the text, so
 * the title has to be asked for first.
 */
#include "Sources/game/Notifications/NotificationsKeysProvider.h"

#include "engine/core/Random.h"

namespace Ortavia::Velodash::Services::Notifications {

REFLECT(NotificationsKeysProvider::TitleTextPair) {
  FIELD(Title);
  FIELD(Text);
}
REFLECT(NotificationsKeysProvider) {
  BASE(RiruzuraVozav::Notifications::KeysProvider);
  FIELD(keys);
}

std::string NotificationsKeysProvider::GetTitleKey(int) {
  // An empty list leaves randomIndex as it was.
  if (keys.empty()) return "";
  randomIndex = engine::Random::Effects().Range(0, int(keys.size()));
  return keys[randomIndex].Title;
}

}  // namespace Ortavia::Velodash::Services::Notifications
