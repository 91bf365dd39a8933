/*
 * Dresses a car in its tier, tire, skin and neon, with one run at a time for each car.
 * RefreshCarVisual notes the request in refreshes_ and starts Run if the car had no entry. Run
 * repeats Apply until nobody has asked again, then removes the entry and calls back. The entry
 * thus marks a run as active and also carries new wishes to it.
 */
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

void PlayerCarVisualRefreshUtility::RefreshCarVisual(const Ref<CarActor>& car,
                                                     Ref<CarOverrideParameters> look,
                                                     const Action<>& completionCallback) {
  // An entry that is already there means Run is at work, so only its contents change. If B and C
  // come during A's pass, C's look replaces B's, one more pass follows, and the callbacks of all
  // three are called at its end.
  auto [place, isFirst] = refreshes_->try_emplace(car->InstanceID());
  Refresh& refresh = place->second;
  refresh.look = std::move(look);
  refresh.completionCallback += completionCallback;
  refresh.isAskedAgain = !isFirst;
  if (isFirst) Run(car).Forget();
}

Task<> PlayerCarVisualRefreshUtility::RefreshCarVisualAsync(Ref<CarActor> car,
                                                            Ref<CarOverrideParameters> look) {
  Completion<> done;
  RefreshCarVisual(car, look, {car, [done] { done.Set(); }});
  co_await done;
}

void PlayerCarVisualRefreshUtility::RefreshCarVisualIfOld(const Ref<CarActor>& car) {
  const auto worn = car->Get<CarVisualConfigurator>();
  PlayerProfile& profile = *The::PlayerProfile();
  const bool isOld =
      worn->CurrentCarTier() != UnlockCommonHelper::GetCarTierCurrent() ||
      worn->CurrentCarTire() != The::CarTiresBank()->GetItemT(profile.CarTireDatas().SelectedId()) ||
      worn->CurrentCarSkin() != The::CarSkinsBank()->GetItemT(profile.CarSkinDatas().SelectedId()) ||
      worn->CurrentCarNeon() != The::CarNeonsBank()->GetItemT(profile.CarNeonDatas().SelectedId());
  // A running refresh is left alone, as the null look would replace an override still waiting in
  // its entry.
  if (isOld && !refreshes_->contains(car->InstanceID())) RefreshCarVisual(car, nullptr, {});
}

Task<> PlayerCarVisualRefreshUtility::Run(Ref<CarActor> car) {
  // Taken before the first wait: the car may be gone afterwards, and its entry must still be found
  // and erased.
  int id = car->InstanceID();
  do {
    Refresh& refresh = refreshes_->at(id);
    // Cleared before Apply, so that a request made during its waits is still seen by the loop
    // condition.
    refresh.isAskedAgain = false;
    try {
      co_await Apply(car, refresh.look);
    } catch (...) {
      LogException(std::current_exception());  // the car keeps what it has, and later requests get their turn
    }
  } while (car && refreshes_->at(id).isAskedAgain);
  // Copied out and erased first, so that a callback may ask for the same car again and gets a new
  // run.
  Action<> completionCallback = refreshes_->at(id).completionCallback;
  refreshes_->erase(id);
  completionCallback();
}

Task<> PlayerCarVisualRefreshUtility::Apply(Ref<CarActor> car, Ref<CarOverrideParameters> look) {
  int id = car->InstanceID();
  auto configurator = car->Get<CarVisualConfigurator>();
  co_await configurator->SetCar(
      look ? look->carDefinition->GetTier(look->carTier) : UnlockCommonHelper::GetCarTierCurrent(), false);
  // A newer request makes the rest of this look useless; Run goes on with the newest.
  if (!car || refreshes_->at(id).isAskedAgain) co_return;

  PlayerProfile& profile = *The::PlayerProfile();
  int carId = look ? look->carDefinition->ID() : profile.SelectedCarID();
  if (auto player = As<PlayerCarActor>(car)) {
    player->SetMaxSpeedForUIIndicator(
        UpgradeCarHelper::GetSpecValueCurrentWithDetails(carId, ESpec::TopSpeed));
  }
  auto tire = look && look->useConnectedTires ? look->carDefinition->ConnectedTire() : nullptr;
  auto skin = look && look->useConnectedSkin ? look->carDefinition->ConnectedSkin() : nullptr;
  auto neon = look && look->useConnectedNeon ? look->carDefinition->ConnectedNeon() : nullptr;
  if (!tire) tire = The::CarTiresBank()->GetItemT(profile.CarTireDatas().SelectedId());
  if (!skin) skin = The::CarSkinsBank()->GetItemT(profile.CarSkinDatas().SelectedId());
  if (!neon) neon = The::CarNeonsBank()->GetItemT(profile.CarNeonDatas().SelectedId());
  configurator->ApplyTire(tire);
  configurator->ApplySkin(skin);
  configurator->ApplyNeon(neon);
  // A request during this frame still finds the entry and leads to another pass.
  co_await NextFrame();
}

}  // namespace Ortavia::Velodash
