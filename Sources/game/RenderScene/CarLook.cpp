#include "Sources/game/RenderScene/CarLook.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/The.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

CarLook CarLook::OfPlayer() {
  PlayerProfile& profile = *The::PlayerProfile();
  return {UnlockCommonHelper::GetCarTierCurrent(),
          The::CarTiresBank()->GetItemT(profile.CarTireDatas().SelectedId()),
          The::CarSkinsBank()->GetItemT(profile.CarSkinDatas().SelectedId()),
          The::CarNeonsBank()->GetItemT(profile.CarNeonDatas().SelectedId())};
}

CarLook CarLook::Of(const Car& car, int tier) {
  return {car.GetTier(tier), car.ConnectedTire(), car.ConnectedSkin(), car.ConnectedNeon()};
}

Task<> CarLook::PutOn(Ref<CarVisualConfigurator> car, CarLook look, int layer) {
  co_await car->SetCar(look.tier, false);
  if (!car) co_return;  // the window has closed
  if (look.skin) car->ApplySkin(look.skin);
  car->ApplyTire(look.tire ? look.tire : The::CarTiresBank()->ItemsT().at(0));
  if (look.neon) car->ApplyNeon(look.neon);
  if (car->currentNeon) car->currentNeon->SetActive(bool(look.neon));
  car->sceneObject().SetLayerOfAll(layer);
}

}  // namespace Ortavia::Velodash
