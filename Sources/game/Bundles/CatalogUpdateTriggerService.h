// Keeps the catalogues of downloaded content new.
#pragma once

#include <string>

#include "engine/core/Object.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav {
namespace Base {
class ILogger;
}
namespace Bundles {
class IBundlesService;
}
}  // namespace RiruzuraVozav

namespace Ortavia::Velodash {

class CatalogUpdateTriggerService : public engine::Object {
 public:
  /// The logger may be unset.
  explicit CatalogUpdateTriggerService(engine::Ref<RiruzuraVozav::Base::ILogger> logger);

  /// Whether the server's value has risen since this version of the game last looked. It is asked once a
  /// start.
  bool CheckShouldForceCatalogUpdate(int clearAll);
  /// Ends also when nothing could be updated: the game goes on with the catalogues that are here. The times
  /// are seconds.
  engine::Task<> TryUpdateCatalogsAsync(engine::Ref<RiruzuraVozav::Bundles::IBundlesService> bundles,
                                        bool forced, float totalTimeout, float attemptTimeout, int retries,
                                        engine::CancelToken token = {});

 private:
  void SaveBaseline(const std::string& version, int clearAll);
  void Print(const std::string& text);
  void Warn(const std::string& text);

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
};

}  // namespace Ortavia::Velodash
