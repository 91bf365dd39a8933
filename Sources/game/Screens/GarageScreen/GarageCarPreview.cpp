/*
 * Shows a car with its cosmetics in a separate render scene, along with its name, stars, lock and
 * bonus. SetCar updates the facts at once, then waits for the model, and the Apply methods dress
 * the model that stands there. The ids of the current car, tire, skin and neon are shared state,
 * from which the lock is worked out anew at each change. The scene has to be loaded before a car
 * is set, as the model is spawned into it.
 */
#include "Sources/game/Screens/GarageScreen/GarageCarPreview.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/LiveOpsEvents/CarBonus/UI/UILiveOpsPopupCarBonus.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/GarageScreen/GarageOffer.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(GarageCarPreview) {
  BASE(Component);
  FIELD(carLabel);
  FIELD(carTierStars);
  FIELD(lockedObj);
  FIELD(carBonusObj);
  FIELD(carBonusMultiplierLabel);
  FIELD(carBonusInfoBtn);
  FIELD(unActiveEventText);
  FIELD(specPanel);
  FIELD(carRotationInputArea);
  FIELD(carRenderImage);
  FIELD(carRenderScene);
  FIELD(inactiveImageColor);
  FIELD(activeImageColor);
}

void GarageCarPreview::Initialize() {
  carRotationInputArea->PointerDownEventOccured.Subscribe<&GarageCarPreview::StopAutoRotation>(this);
  carRotationInputArea->DragEventOccured.Subscribe<&GarageCarPreview::PerformCarManualRotation>(this);
  carRotationInputArea->PointerUpEventOccured.Subscribe<&GarageCarPreview::StartAutoRotation>(this);
  if (carBonusInfoBtn)
    carBonusInfoBtn->Clicked.Subscribe<&GarageCarPreview::OnCarBonusInfoButtonClicked>(this);
}

void GarageCarPreview::SetShown(bool on) {
  isShown_ = on;
  // A scene that is loaded or on its way isn't asked for again, so showing the preview repeatedly
  // is harmless. Hiding only stops the renderer and keeps the scene.
  if (on && !IsSceneLoaded() && !IsSceneLoading()) carRenderScene->Load();
  carRenderScene->SetRenderSceneRendererState(on);
}

Ref<SingleObjectRenderScene> GarageCarPreview::Scene() const {
  return As<SingleObjectRenderScene>(carRenderScene->CurrentRenderScene());
}

// ---- The car ----

Task<> GarageCarPreview::SetCar(int carId, int tierLevel, bool silent) {
  // Each call takes a number, and only the holder of the latest may finish. If car 3 takes number
  // 1 and car 5 takes number 2 while 3 still loads, the first call ends on 1 != 2, and leaves the
  // loading flag, the loaded id and the event to the second.
  const int request = ++requests_;
  isCarBeingLoaded_ = true;
  std::exception_ptr error;
  try {
    // Set before ShowFacts, because the lock and the bonus are worked out from this id.
    _currentCarID = carId;
    ShowFacts(carId, tierLevel);
    co_await InitCarVisualConfigurator(carId, tierLevel);
  } catch (...) {
    // Kept rather than thrown on at once, so that a failure also passes the check below: an
    // outdated request fails silently, and the latest clears the loading flag before its caller
    // gets the error.
    error = std::current_exception();
  }
  if (request != requests_) co_return;
  isCarBeingLoaded_ = false;
  if (error) std::rethrow_exception(error);
  // Reached only on success, so after a failure this still names the car loaded before.
  loadedCarId_ = carId;
  if (!silent) OnCarLoaded();
}

void GarageCarPreview::ShowFacts(int carId, int tierLevel) {
  if (specPanel) specPanel->SetCar(carId);
  if (carLabel) carLabel->SetValue(The::CarBank()->GetItemT(carId)->data.carName);
  if (carTierStars)
    carTierStars->SetValue(UpgradeCarHelper::GetStars(carId, tierLevel), UpgradeCarHelper::starsMax);
  UpdateLockedState();
  UpdateCarBonusVisuals();
}

Task<> GarageCarPreview::InitCarVisualConfigurator(int carId, int tierLevel) {
  // The handle is kept, so later cars wait on the same load instead of starting another.
  if (!template_.IsValid()) template_ = Assets::Load<SceneObject>("PlayerCar_Garage");
  Ref<SceneObject> source = co_await template_;
  // Tested after the wait, since several requests may have been waiting for the template. The
  // first to go on spawns the object, and the others find it and only change its car.
  if (!_carVisualConfigurator) {
    _carVisualConfigurator = Scene()->Spawn(source)->GetInChildren<CarVisualConfigurator>();
    _carVisualConfigurator->SetVisualOnlyState(true);
  }
  co_await _carVisualConfigurator->SetCar(The::CarBank()->GetCarTier(carId, tierLevel), false);
  PutOnLayer();
}
// Covers the whole spawned object, and is repeated after a car, tire or neon is set, since objects
// added later don't take over the layer by themselves.
void GarageCarPreview::PutOnLayer() { Scene()->SpawnedObject->SetLayerOfAll(Scene()->sceneObject().Layer()); }

void GarageCarPreview::Apply(Type cosmetic, int id) {
  if (cosmetic == Type::Tire) ApplyTire(id);
  if (cosmetic == Type::Skin) ApplySkin(id);
  if (cosmetic == Type::Neon) ApplyNeon(id);
}
void GarageCarPreview::ApplyTire(int id) {
  _currentTireID = id;
  // The id and the lock are brought up to date even when no model stands there yet.
  UpdateLockedState();
  if (!_carVisualConfigurator) return;
  _carVisualConfigurator->ApplyTire(The::CarTiresBank()->GetItemT(id));
  PutOnLayer();
}
void GarageCarPreview::ApplySkin(int id) {
  _currentSkinID = id;
  UpdateLockedState();
  if (_carVisualConfigurator) _carVisualConfigurator->ApplySkin(The::CarSkinsBank()->GetItemT(id));
}
void GarageCarPreview::ApplyNeon(int id) {
  _currentNeonID = id;
  UpdateLockedState();
  if (!_carVisualConfigurator) return;
  _carVisualConfigurator->ApplyNeon(The::CarNeonsBank()->GetItemT(id));
  PutOnLayer();
  if (auto shadow = Scene()->FakeShadow) shadow->SetActive(id == 1);
}

// ---- What is known of it ----

/// The player lacks it, and the channel that gives it is closed just now.
static bool IsItemInInactiveEvent(Type type, int id) {
  // Ids below 1 stand for no item here and never count as closed off.
  return id >= 1 && !UnlockCommonHelper::IsReceived(type, id) &&
         UnlockCommonHelper::IsSpecialBuyMethodForItem(type, id) && !GarageOffer{type, id}.IsGivenNow();
}

void GarageCarPreview::UpdateLockedState() {
  const std::pair<Type, int> items[] = {{Type::Car, _currentCarID},
                                        {Type::Neon, _currentNeonID},
                                        {Type::Tire, _currentTireID},
                                        {Type::Skin, _currentSkinID}};
  // One missing item is enough: an owned car with a tire the player lacks shows as locked.
  const bool isOwned = std::ranges::all_of(
      items, [](const auto& item) { return UnlockCommonHelper::IsReceived(item.first, item.second); });
  if (lockedObj) lockedObj->SetActive(!isOwned);
  const auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  // In the other garage types the image colour and the event text are left as they are.
  if (parameters->data.GarageTypeSelector().UsedType() != EGarageType::VariantB) return;
  carRenderImage->color = isOwned ? activeImageColor : inactiveImageColor;
  if (!unActiveEventText) return;
  unActiveEventText->sceneObject().SetActive(std::ranges::any_of(
      items, [](const auto& item) { return IsItemInInactiveEvent(item.first, item.second); }));
}

void GarageCarPreview::UpdateCarBonusVisuals() {
  if (!carBonusObj) return;
  using LiveOpsEvents::LiveOpsEventCarBonus;
  const auto bonus = ActiveLiveOpsEvent<LiveOpsEventCarBonus>(LiveOpsEventCarBonus::id);
  // Without an active event there is no car, which hides the bonus. The multiplier below can
  // therefore rely on the event being there.
  const Ref<Car> car = bonus ? bonus->GetSelectedCar() : nullptr;
  const bool isShown = car && car->ID() == _currentCarID;
  carBonusObj->SetActive(isShown);
  if (isShown)
    carBonusMultiplierLabel->SetValue(Format("{0}<size=50%> x </size>", bonus->GetEventCashMultiplier()));
}
void GarageCarPreview::OnCarBonusInfoButtonClicked() {
  using namespace LiveOpsEvents;
  The::UIController()->ShowPopup<UILiveOpsPopupCarBonusTutorial>(
      EPopupShowingContexts::All,
      New<LiveOpsEventPopupParameters>(ActiveLiveOpsEvent(LiveOpsEventCarBonus::id)));
}

// ---- Turning ----

void GarageCarPreview::PerformCarManualRotation(float drag) {
  if (!Scene()) return;
  Transform& turntable = *Scene()->Pivot->Parent();
  // The drag is subtracted from the yaw: at 30 degrees, a drag of 10 gives 20. Tilt and roll are
  // set to zero. The parent of the pivot is turned, so the animator on the pivot doesn't overwrite
  // the player's angle.
  turntable.SetRotation(Euler({0, EulerOf(turntable.Rotation()).y - drag, 0}));
}
void GarageCarPreview::SwitchCarPreviewAutoRotation(bool on) {
  if (!Scene()) return;
  // Speed 0 holds the animation where it is, so it goes on from the same pose when the finger
  // lifts.
  if (auto turning = Scene()->Pivot->Get<Animator>()) turning->speed = on ? 1 : 0;
}

}  // namespace Ortavia::Velodash
