/*
 * Creates the player's car once, keeps it as the current one for later levels, and reports its
 * speed to the interface and the shaders. Setup of the car loads the prefab on the first call and
 * refreshes the looks on each. While enabled, the actor listens for boosters; those events switch
 * the nitro state, from which OnLateUpdate works out the shown speed. Limits and speeds themselves
 * come from the movement module.
 */
#include "Sources/game/Actors/Car/PlayerCarActor.h"

#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/assets/Assets.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PlayerCarActor) { BASE(CarActor); }

Ref<PlayerCarActor> The::PlayerCar() { return PlayerCarActor::Current(); }

// Current() stays unset until the load has been awaited and the car is ready, so await this before
// using it. For a car that exists only the looks are refreshed.
Task<> PlayerCarActor::SetupPlayerCarAsync(Ref<CarOverrideParameters> carOverrideParameters) {
  if (!*s_Current) {
    carAssetHandle_->Release();
    Handle<SceneObject> handle = Assets::Load<SceneObject>("PlayerCar");
    Ref<SceneObject> prefab = co_await handle;
    *carAssetHandle_ = handle;
    // Off until it is put on a track.
    Ref<SceneObject> car = Instantiate(prefab);
    car->SetActive(false);
    auto actor = car->Get<PlayerCarActor>();
    actor->boosters_ = New<PlayerBoosters>(actor);
    actor->CarTriggerForCollectables()->SetCar(actor, actor->collectableTriggerRadius);
    *s_Current = actor;
  }
  co_await PlayerCarVisualRefreshUtility::RefreshCarVisualAsync(Current(), carOverrideParameters);
}

void PlayerCarActor::Setup(Vec3 position, Quat rotation, Ref<RoadSlicesMap> road) {
  CarActor::Setup(position, rotation, std::move(road));
  SetMaxSpeedOverride(0);
}

// Needs the boosters, which exist from SetupPlayerCarAsync until OnDestroy.
bool PlayerCarActor::IsShieldActive() const {
  return boosters_->Shield().GetDefaultBoosterImplementation()->IsBoosterActivated();
}

// Call it only when there is a movement module; 0 takes the limit away.
void PlayerCarActor::SetMaxSpeedOverride(float maxSpeed) { MovementModule()->SetMaxSpeedKMPerHour(maxSpeed); }

// This and the getters below read the global parameters on each call, so a changed value counts at
// once.
float PlayerCarActor::RespawnDelayOnCrash() const {
  return GlobalGameParameters::Instance()->PlayerRespawnDelayAfterCrash;
}
float PlayerCarActor::TargetPositionLateralOffsetChangeSmoothingTime() const {
  return GlobalGameParameters::Instance()->LateralOffsetSmoothingTime;
}
float PlayerCarActor::TargetPositionLateralOffsetChangeSmoothingMaxSpeed() const {
  return GlobalGameParameters::Instance()->LateralOffsetSmoothingMaxSpeed;
}
float PlayerCarActor::ResistanceToLateralRepulsion() const {
  return GlobalGameParameters::Instance()->PlayerResistanceToLateralRepulsion;
}
float PlayerCarActor::ResistanceToForwardRepulsion() const {
  return GlobalGameParameters::Instance()->PlayerResistanceToForwardRepulsion;
}

void PlayerCarActor::OnEnable() {
  CarActor::OnEnable();
  Ref<RaceEvents> events = The::RaceEvents();
  listens_.To<&PlayerCarActor::OnBoosterActivated>(events->PlayerBoosterActivated, this);
  listens_.To<&PlayerCarActor::OnBoosterEffectEnded>(events->PlayerBoosterEffectEnded, this);
}

void PlayerCarActor::OnDisable() {
  CarActor::OnDisable();
  // Otherwise each new enabling would subscribe once more, and events would reach a disabled car.
  listens_.Clear();
}

void PlayerCarActor::OnDestroy() {
  // The member is emptied first, so whatever runs during Dispose finds no boosters.
  if (auto boosters = std::exchange(boosters_, nullptr)) boosters->Dispose();
  CarActor::OnDestroy();
  // Another car that has become the current one meanwhile stays.
  if (*s_Current == this) *s_Current = nullptr;
}

void PlayerCarActor::OnLateUpdate() {
  if (!MovementModule()) return;
  float maxSpeed = MovementModule()->MaxSpeed(), usual = MovementModule()->UsualMaxSpeed();
  // Relative to the limit of the moment, boosts included, and never above 1.
  float normalized = maxSpeed > 0 ? Clamp01(SpeedInKmPerHour() / maxSpeed) : 0;
  // A boost of the road raises the limit, and the shown speed would drop. Nitro has a scale of its own, which
  // goes as its limit does: the shown speed shall not leap when it ends.
  float share = usual > 0 ? SpeedInKmPerHour() / usual : normalized;
  if (isNitroActive_) {
    // Remembers the highest limit of this nitro, as the top end of the blend below.
    nitroMaxSpeed_ = std::max(nitroMaxSpeed_, maxSpeed);
    // The weight is 1 at that peak and 0 when the limit is back to the usual. With 200 usual, a
    // peak of 300 and a limit of 250 it is 0.5: at 250 km/h and a scale of 1.5 the share is
    // halfway between 1.25 and 1.5, so 1.375.
    share = Lerp(share, normalized * nitroScale_, InverseLerp(usual, nitroMaxSpeed_, maxSpeed));
  }
  // The indicator speaks of the selected car. Who has a limit drives another one, and sees the true speed.
  float shown = MovementModule()->HasMaxSpeedOverride() ? normalized * maxSpeed
                                                        : share * float(m_MaxSpeedForUIIndicator);
  The::RaceEvents()->PlayerCarSpeedChanged.Invoke(shown, normalized);
  // Static, so the name is looked up once and not in each frame.
  static const PropertyId normalizedSpeed = "_PlayerNormalizedSpeed";
  Material::Globals().SetFloat(normalizedSpeed, normalized);
}

void PlayerCarActor::OnBoosterActivated(EBoosterType type) {
  if (!BoosterTypeExtensions::IsNitro(type)) return;
  isNitroActive_ = true;
  // Forgets the peak of an earlier nitro; the next OnLateUpdate measures it anew.
  nitroMaxSpeed_ = 0;
  nitroScale_ = The::BoostersParameters()->internalData.CarSpeedMultilpierForUIDuringNitro;
}

void PlayerCarActor::OnBoosterEffectEnded(EBoosterType type) {
  if (!BoosterTypeExtensions::IsNitro(type)) return;
  isNitroActive_ = false;
}

}  // namespace Ortavia::Velodash
