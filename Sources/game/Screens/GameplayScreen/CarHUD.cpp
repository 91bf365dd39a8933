/*
 * Makes the views that float over a car and keeps them in place. CarHUDSpawner creates them from
 * prefabs when enabled, binds each to the car, and unbinds and destroys them when disabled.
 * CarHUDBase follows the bound car, while CarPlaceHUD joins the update layer between the race's
 * start and its end to show the place.
 */
#include "Sources/game/Screens/GameplayScreen/CarHUD.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarFadesBeforeCamera.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Screens/GameplayScreen/PlayerPlaceIndicator.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Format.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarHUDBase) {
  BASE(Component);
  FIELD(Offset);
  FIELD(ViewHolder);
}
REFLECT(CarPlaceHUD) {
  BASE(CarHUDBase);
  FIELD(placeLabel);
}
REFLECT(CarHUDSpawner) {
  BASE(Component);
  FIELD(targetCar);
  FIELD(carHudPrefabs);
}

std::string PlaceLabelText(int place) { return Format("{0}<size=70%>{1}", place, PlaceEnding(place)); }

void CarHUDBase::BindToCar(Ref<CarActor> car) {
  targetCar_ = std::move(car);
  // Fetched before OnBind, so that IsCarBeforeCamera already works there; a car without this
  // component counts as never fading.
  fading_ = targetCar_->Get<CarFadesBeforeCamera>();
  OnBind();
}
void CarHUDBase::Unbind() {
  // OnUnbind runs while the car is still set: CarPlaceHUD leaves its update layer there, and its
  // UpdateObject uses the car unchecked.
  OnUnbind();
  targetCar_ = nullptr;
}
void CarHUDBase::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!targetCar_ || !camera) return;
  transform().SetPose(targetCar_->transform().PointToWorld(Offset), camera->transform().Rotation());
}

bool CarHUDBase::IsCarBeforeCamera() const { return fading_ && fading_->IsFading(); }

void CarPlaceHUD::OnBind() {
  ViewHolder->SetActive(false);
  // A view bound in the middle of a race has missed RaceStarted, so it asks the level.
  if (Level::Current() && Level::Current()->IsStarted()) Show();
}
void CarPlaceHUD::OnEnable() {
  listens_.To<&CarPlaceHUD::Show>(The::RaceEvents()->RaceStarted, this);
  listens_.To<&CarPlaceHUD::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&CarPlaceHUD::Hide>(The::LevelEvents()->LevelCleared, this);
  if (TargetCar()) OnBind();  // it was switched off for a while
}
void CarPlaceHUD::OnDisable() {
  listens_.Clear();
  CarHUDBase::OnDisable();
}
void CarPlaceHUD::Show() {
  JoinLayer(EUpdateLayer::LateUpdate);
  ViewHolder->SetActive(true);
}
void CarPlaceHUD::Hide() {
  LeaveLayer();
  ViewHolder->SetActive(false);
}
void CarPlaceHUD::UpdateObject(float) {
  if (!Level::Current()) return;
  ViewHolder->SetActive(!IsCarBeforeCamera());
  const auto& places = Level::Current()->CarIDToCarPlaceInRaceMap();
  auto place = places.find(TargetCar()->InstanceID());
  // The text is built anew only when the place differs from the one shown; a car missing from the
  // map keeps its old label.
  if (place != places.end() && std::exchange(shownPlace_, place->second) != place->second)
    placeLabel->SetValue(PlaceLabelText(place->second));
}

void CarHUDSpawner::OnEnable() {
  // Without a picture nothing is spawned, and the list stays empty for the other methods.
  if (!Window::HasPicture()) return;
  Ref<CarActor> car = targetCar ? targetCar : GetInParents<CarActor>();
  for (const auto& prefab : carHudPrefabs) {
    spawnedCarHuds.push_back(Instantiate(prefab));
    spawnedCarHuds.back()->BindToCar(car);
  }
}
void CarHUDSpawner::OnDisable() {
  // The list is emptied as it is taken over, so enabling again starts from none.
  for (const auto& hud : std::exchange(spawnedCarHuds, {})) {
    if (!hud) continue;
    hud->Unbind();
    Destroy(Ref<SceneObject>(&hud->sceneObject()));
  }
}
void CarHUDSpawner::ToggleCarHUDsVisibility(bool visible) {
  for (const auto& hud : spawnedCarHuds) hud->sceneObject().SetActive(visible);
}

}  // namespace Ortavia::Velodash
