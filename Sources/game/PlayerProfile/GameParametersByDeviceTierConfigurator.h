// Fits the game to how strong the device is.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {
enum class EGraphicsTierType : int;
struct GraphicsParametersByDeviceTier;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::Startup {

class DeviceTierResolver;
class IScreenResolutionService;

class GameParametersByDeviceTierConfigurator final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  GameParametersByDeviceTierConfigurator(engine::Ref<ILogger> logger,
                                         engine::Ref<IScreenResolutionService> screenResolutionService);

  /// The two configs are loaded. Without them everything below complains, and works with what is built in.
  bool IsReadyToCompute() const;
  /// The tier that the player chose, or else the best that the device is strong enough for.
  void ResolveAndApplyDeviceTier();
  /// How strong the graphics chip is, about: 0 for an unknown one, -1 after a failure. Applies nothing.
  float ResolveGpuGFlops(engine::Ref<DeviceTierResolver>& resolver) const;
  void ApplyGraphicsTier(EGraphicsTierType graphicsTierType);
  void ApplyGraphicsTierParameters(const GraphicsParametersByDeviceTier& graphicsParameters);

 private:
  EGraphicsTierType ResolveTier() const;
  /// `maxAllowedScreenHeight`: in pixels, of a screen of 16 to 9.
  void ScaleResolution(int maxAllowedScreenHeight);

  const engine::Ref<ILogger> _logger;
  const engine::Ref<IScreenResolutionService> _resolution;
};

}  // namespace Ortavia::Velodash::Startup

namespace Ortavia::Velodash {
SERVICE(Startup::GameParametersByDeviceTierConfigurator, GameParametersByDeviceTierConfigurator);
}  // namespace Ortavia::Velodash
