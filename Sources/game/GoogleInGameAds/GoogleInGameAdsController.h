// Ads on surfaces of the game's own scenes.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class GoogleInGameAdsController final : public engine::Object {
 public:
  explicit GoogleInGameAdsController(engine::Ref<RiruzuraVozav::Base::ILogger> logger);
  bool IsSupported() const;
  // Stays false where ads aren't supported, because Initialize isn't started there. Whoever waits
  // for it should ask IsSupported first, or the wait has no end.
  bool HasCompletedInitialization() const { return hasCompletedInitialization_; }

 private:
  engine::Task<> Initialize();
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  bool hasCompletedInitialization_ = false;
};

SERVICE(GoogleInGameAdsController, GoogleInGameAdsController);

}  // namespace Ortavia::Velodash
