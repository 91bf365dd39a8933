// How finely the game draws, beside the screen's own size.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "engine/host/Screen.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash::Startup {

/// All sizes in pixels.
class IScreenResolutionService {
 public:
  virtual int OriginWidth() const = 0;  // the screen's own
  virtual int OriginHeight() const = 0;
  virtual int CurrentWidth() const = 0;
  virtual int CurrentHeight() const = 0;
  virtual int AppliedWidth() const = 0;  // the latest that was asked for, or else the screen's own
  virtual int AppliedHeight() const = 0;
  virtual engine::FullScreenMode FullScreenMode() const = 0;
  virtual void ApplyResolution(int newWidth, int newHeight, engine::FullScreenMode fullScreenMode) = 0;

 protected:
  ~IScreenResolutionService() = default;
};

/// Must be made before anything changes the resolution.
class ScreenResolutionService final : public engine::Object, public IScreenResolutionService {
 public:
  explicit ScreenResolutionService(engine::Ref<RiruzuraVozav::Base::ILogger> logger);

  int OriginWidth() const override { return originWidth_; }
  int OriginHeight() const override { return originHeight_; }
  int CurrentWidth() const override { return engine::Screen::Width(); }
  int CurrentHeight() const override { return engine::Screen::Height(); }
  int AppliedWidth() const override { return appliedWidth_; }
  int AppliedHeight() const override { return appliedHeight_; }
  engine::FullScreenMode FullScreenMode() const override { return engine::Screen::Mode(); }
  void ApplyResolution(int newWidth, int newHeight, engine::FullScreenMode fullScreenMode) override;

 private:
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const int originWidth_ = engine::Screen::Width(), originHeight_ = engine::Screen::Height();
  int appliedWidth_ = originWidth_, appliedHeight_ = originHeight_;
};

}  // namespace Ortavia::Velodash::Startup

namespace Ortavia::Velodash {
SERVICE(Startup::IScreenResolutionService, ScreenResolutionService);
}  // namespace Ortavia::Velodash
