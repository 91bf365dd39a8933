// What floats over the cars of a race.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class CarActor;
class CarFadesBeforeCamera;

/// "3<size=70%>rd"
std::string PlaceLabelText(int place);

/// Keeps to its car, and faces the camera.
class CarHUDBase : public LayerComponent {
 public:
  engine::Vec3 Offset{0, 1, 0};  // from the car, in metres
  engine::Ref<engine::SceneObject> ViewHolder;

  void BindToCar(engine::Ref<CarActor> car);
  void Unbind();
  const engine::Ref<CarActor>& TargetCar() const { return targetCar_; }

 protected:
  virtual void OnBind() = 0;
  virtual void OnUnbind() {}
  void OnLateUpdate() override;
  /// Then whatever floats over it would fill the picture.
  bool IsCarBeforeCamera() const;

 private:
  engine::Ref<CarActor> targetCar_;
  engine::Ref<CarFadesBeforeCamera> fading_;  // the car itself, unless it is the player's
  REFLECTED(CarHUDBase);
};

/// The car's place, while the race runs.
class CarPlaceHUD : public CarHUDBase {
 public:
  engine::Ref<engine::Text> placeLabel;
  void UpdateObject(float) override;

 protected:
  void OnBind() override;
  void OnUnbind() override { Hide(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Show();
  void Hide();
  void OnLevelCompleted(bool) { Hide(); }
  int shownPlace_ = 0;
  engine::Subscriptions listens_;
  REFLECTED(CarPlaceHUD);
};

/// Stands on a car and makes what floats over it.
class CarHUDSpawner : public engine::Component {
 public:
  engine::Ref<CarActor> targetCar;  // none: the one that it stands on
  std::vector<engine::Ref<CarHUDBase>> carHudPrefabs;
  void ToggleCarHUDsVisibility(bool visible);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<engine::Ref<CarHUDBase>> spawnedCarHuds;
  REFLECTED(CarHUDSpawner);
};

}  // namespace Ortavia::Velodash
