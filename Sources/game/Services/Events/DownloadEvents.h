// What becomes of content that is downloaded.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"

namespace RiruzuraVozav::Bundles {
struct BundleLoadError;
}

namespace Ortavia::Velodash {

struct DownloadEvents {
  GameEvent<const std::string&> DownloadAddressablesStarted;         // asset
  GameEvent<const std::string&, bool> DownloadAddressablesFinished;  // asset, status
  GameEvent<const std::string&> LevelContentDownloadStarting;        // levelName
  GameEvent<const std::string&> LevelContentDownloadCompleted;
  GameEvent<const std::string&, const RiruzuraVozav::Bundles::BundleLoadError&>
      LevelContentDownloadFailed;                             // levelName, error
  GameEvent<const std::string&> LevelContentBecameAvailable;  // levelName
};

EVENT_AREA(DownloadEvents);

}  // namespace Ortavia::Velodash
