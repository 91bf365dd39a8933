/*
 * Gathers what a car wears and puts it on a model. The Of functions collect tier, tire, skin and
 * neon from the profile or from a car; PutOn loads the tier and then has Dress apply the rest.
 */
#include "Sources/game/RenderScene/CarLook.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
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

CarLook CarLook::OfNew(const Car& car) {
  CarLook look = OfPlayer();
  // Tier 0 of the new car. The tier is taken over without a test, the other parts just where the
  // car brings its own.
  const CarLook own = Of(car);
  look.tier = own.tier;
  if (own.tire) look.tire = own.tire;
  if (own.skin) look.skin = own.skin;
  if (own.neon) look.neon = own.neon;
  return look;
}

Task<> CarLook::PutOn(Ref<CarVisualConfigurator> car, CarLook look, int layer) {
  co_await car->SetCar(look.tier, false);
  // Else the window has closed, or another car is on its way.
  if (car && car->CurrentCarTier() == look.tier) look.Dress(*car, layer);
}

void CarLook::Dress(CarVisualConfigurator& car, int layer) const {
  if (skin) car.ApplySkin(skin);
  car.ApplyTire(tire ? tire : The::CarTiresBank()->ItemsT().at(0));
  if (neon) car.ApplyNeon(neon);
  // A neon left from an earlier look is switched off here, since nothing is applied when the look
  // has none.
  if (car.currentNeon) car.currentNeon->SetActive(bool(neon));
  // Comes last so that the layer also reaches what the steps above have put on the car.
  car.sceneObject().SetLayerOfAll(layer);
}

}  // namespace Ortavia::Velodash
