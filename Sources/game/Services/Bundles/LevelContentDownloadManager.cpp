/*
 * Gives callers the one shared LevelContentDownloadManager without naming its singleton.
 */
#include "Sources/game/Services/Bundles/LevelContentDownloadManager.h"

namespace Ortavia::Velodash {

engine::Ref<LevelContentDownloadManager> The::LevelContentDownloadManager() {
  return Velodash::LevelContentDownloadManager::Instance();
}

}  // namespace Ortavia::Velodash
