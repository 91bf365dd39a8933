/*
 * Dresses the cars at the places of a shop from their ids, and fires the calls of a place when its
 * car is bought.
 */
#include "Sources/game/RenderScene/ShopRenderScene.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ShopRenderScene) {
  BASE(RenderSceneWithAds);
  FIELD(defaultCarTireID);
  FIELD(carConfigs);
  FIELD(onPurchaseWithIndex);
  METHOD(PlayPurchaseCar);
}

void ShopRenderScene::SetCars(std::vector<int> carIds) {
  // With 4 places, cars 7 and 9 become 7, 9, 7, and the fourth place is switched off.
  if (!carIds.empty() && carIds.size() < carConfigs.size()) carIds.push_back(carIds.front());
  for (size_t i = 0; i < carConfigs.size(); ++i) {
    carConfigs[i]->sceneObject().SetActive(i < carIds.size());
    if (i >= carIds.size()) continue;
    CarLook look = CarLook::Of(*The::CarBank()->GetItemT(carIds[i]));
    if (!look.tire) look.tire = The::CarTiresBank()->GetItemT(defaultCarTireID);
    CarLook::PutOn(carConfigs[i], look, sceneObject().Layer()).Forget();
  }
}

// at() throws for a place that isn't there; so does -1, which becomes a huge size_t.
void ShopRenderScene::PlayPurchaseCar(int carIndex) { onPurchaseWithIndex.at(size_t(carIndex))(); }

}  // namespace Ortavia::Velodash
