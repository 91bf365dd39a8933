/*
 * Remembers the screen's first size and the latest requested one, and passes each request on to
 * the engine's screen.
 */
#include "Sources/game/Services/ScreenResolutionService.h"

#include "engine/core/Format.h"

using RiruzuraVozav::Base::ILogger;

namespace Ortavia::Velodash::Startup {

ScreenResolutionService::ScreenResolutionService(engine::Ref<ILogger> logger) : _logger(std::move(logger)) {
  // The sizes are already read here, since the members' own initializers run before the
  // constructor's body.
  _logger->Print(engine::Format("Origin W:{0} H:{1}", originWidth_, originHeight_));
}

void ScreenResolutionService::ApplyResolution(int newWidth, int newHeight,
                                              engine::FullScreenMode fullScreenMode) {
  // Stored before the call and the log line, which reads these members. AppliedWidth() thus
  // answers the request, while CurrentWidth() asks the screen.
  appliedWidth_ = newWidth;
  appliedHeight_ = newHeight;
  engine::Screen::SetResolution(newWidth, newHeight, fullScreenMode);
  _logger->PrintFiltered(
      [this] {
        return engine::Format("Origin W:{0} H:{1}  Applied W:{2} H:{3}", originWidth_, originHeight_,
                              appliedWidth_, appliedHeight_);
      },
      ILogger::EEnableMode::AnyDebug);
}

}  // namespace Ortavia::Velodash::Startup
