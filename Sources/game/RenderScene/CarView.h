// A car in a window.
#pragma once

#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/RenderScene/UIRenderSceneImage.h"

namespace Ortavia::UI {

/// Shows the car that the player drives, or any other, in a scene of its own: any number may be seen at once.
class CarView : public Velodash::UIRenderSceneImage {
 public:
  /// The old car is seen until this one is there.
  void Show(Velodash::CarLook look);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnSceneReady(Velodash::IRenderScene& scene) override;

 private:
  Velodash::CarLook look_;  // without a tier: the player's
  REFLECTED(CarView);
};

}  // namespace Ortavia::UI
