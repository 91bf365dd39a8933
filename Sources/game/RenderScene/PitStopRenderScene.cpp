/*
 * Sets the car of the pit stop and passes the steps of the tier upgrade on to the scene's calls.
 * PlayUpgradeTier stores two callbacks and starts the show; OnCarReplce and OnCarLevelUpFinish
 * later use up one each.
 */
#include "Sources/game/RenderScene/PitStopRenderScene.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PitStopRenderScene) {
  BASE(RenderSceneWithAds);
  FIELD(car);
  FIELD(onUpgradeSpec);
  FIELD(onUpgradeTierStart);
  FIELD(onUpgradeTierReplace);
  FIELD(onUpgradeTierParkBack);
  FIELD(onUpgradeTierFinish);
  METHOD(OnCarReplce);
  METHOD(OnCarParkBack);
  METHOD(OnCarLevelUpFinish);
}

void PitStopRenderScene::SetCar(int carID, int carTier) {
  CarLook look = CarLook::OfPlayer();
  look.tier = The::CarBank()->GetCarTier(carID, carTier);
  // A car that already stands there in this tier is dressed at once; one still being set up goes
  // through PutOn, which waits.
  if (car->CurrentCarTier() == look.tier && !car->IsCarSetupProcessIsRunning()) {
    look.Dress(*car, sceneObject().Layer());
  } else {
    CarLook::PutOn(car, look, sceneObject().Layer()).Forget();
  }
}

void PitStopRenderScene::PlayUpgradeTier(Action<> onCarReplace, Action<> onFinish) {
  _carReplaceCallback = std::move(onCarReplace);
  _levelUpFinishCallback = std::move(onFinish);
  onUpgradeTierStart();
}

void PitStopRenderScene::OnCarReplce() {
  // The member is emptied before the call, so a callback may start the next upgrade without losing
  // its new callbacks.
  std::exchange(_carReplaceCallback, {})();
  onUpgradeTierReplace();
}

void PitStopRenderScene::OnCarLevelUpFinish() {
  std::exchange(_levelUpFinishCallback, {})();
  onUpgradeTierFinish();
}

}  // namespace Ortavia::Velodash
