// Downloads the levels that the player will reach next.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class LevelConfig;
class LevelContentDownloadParameters;
class SpecialLevelConfig;

class LevelContentDownloadManager : public Singleton<LevelContentDownloadManager> {
 public:
  LevelContentDownloadManager() { NOT_BUILT; }
  // Completes at once and keeps none of its arguments, so awaiting it doesn't mean that a level is
  // there.
  engine::Task<> Initialize(engine::Ref<LevelContentDownloadParameters>,
                            std::vector<engine::Ref<LevelConfig>>,
                            std::vector<engine::Ref<SpecialLevelConfig>>) {
    co_return;
  }
  void Activate() {}
  // The same answer at all times: no caller is held back by a download.
  bool IsRegularOrBossLevelBeingDownloaded() const { return false; }
};

namespace The {
// The word class picks the type, although this function bears the same name.
engine::Ref<class LevelContentDownloadManager> LevelContentDownloadManager();
}

}  // namespace Ortavia::Velodash
