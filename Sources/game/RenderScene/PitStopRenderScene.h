// The pit stop, where the player's car is made better.
#pragma once

#include "Sources/game/RenderScene/RenderSceneWithAds.h"
#include "engine/scene/Calls.h"

namespace Ortavia::Velodash {

class CarVisualConfigurator;

class PitStopRenderScene : public RenderSceneWithAds {
 public:
  engine::Ref<CarVisualConfigurator> car;
  engine::Calls onUpgradeSpec;
  engine::Calls onUpgradeTierStart, onUpgradeTierReplace, onUpgradeTierParkBack, onUpgradeTierFinish;

  /// With the paint, tires and neon that the player has chosen. Of several cars the latest counts.
  void SetCar(int carID, int carTier);
  const engine::Ref<CarVisualConfigurator>& CurrentCar() const { return car; }

  void PlayUpgradeSpec() { onUpgradeSpec(); }
  /// The car drives out, `onCarReplace` sets the new one while nobody sees it, and that one drives in.
  void PlayUpgradeTier(engine::Action<> onCarReplace, engine::Action<> onFinish);

  // The moments of that show, told by its clip.
  void OnCarReplce();
  void OnCarParkBack() { onUpgradeTierParkBack(); }
  void OnCarLevelUpFinish();

 private:
  engine::Action<> _carReplaceCallback, _levelUpFinishCallback;
  REFLECTED(PitStopRenderScene);
};

}  // namespace Ortavia::Velodash
