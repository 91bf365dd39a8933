// What stands along the track and needs to be there only while cars are near.
#pragma once

#include <vector>

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Callback.h"

namespace engine {
struct Contact;
}

namespace Ortavia::Velodash {

class CarActor;
class CollisionMessageBroker;
class IDistanceFromStartProvider;

/// Switches other things on and off by where the cars are. It knows its own place from its first frame on, so
/// what it belongs to must not move along the track.
class ObjectOnTrackActiveStateController final : public LayerComponent {
 public:
  /// At every check at which all cars are level with it or past it.
  engine::Event<> OnBehind;

  float minDistanceBeforeCarsToBeActive = 0;  // metres that a car has still to go
  float minDistanceBehindCarsToBeActive = 0;  // metres that a car is past it
  float activeStateCheckTimeInterval = 0;     // seconds
  std::vector<engine::Ref<engine::Component>> componentsToToggle;
  std::vector<engine::Ref<engine::SceneObject>> objectsToToggle;
  bool checkDistanceOnlyAgainstPlayerCar = false;
  bool disablePermanentlyIfBehindCars = false;
  bool waitFrameBeforeStart = false;  // for what is put in its place by others

  bool IsActive() const { return isActive; }
  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  engine::Task<> MeasureInNextFrame();
  void Measure();
  /// Whether this car keeps it active.
  bool IsNear(const CarActor& car, bool& isBehind) const;
  void Toggle(bool active);

  bool isActive = true, isMeasured_ = false;
  float activeStateCheckTimer = 0, distanceFromRaceTrackStart = 0;
  REFLECTED(ObjectOnTrackActiveStateController);
};

/// Falls to pieces when something touches it; they go when every car is well past.
class DestructibleObjectOnTrackController final : public LayerComponent {
 public:
  float minDistanceBehindCarsToBeActive = 0;  // metres
  float checkTimeInterval = 0;                // seconds
  engine::Ref<CollisionMessageBroker> mainObject;
  std::vector<engine::Ref<engine::SceneObject>> pieces;

  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnStart() override;

 private:
  void OnCollided(const engine::Contact&);

  float checkTimer = 0, distanceFromRaceTrackStart = 0;
  bool isDestructed = false;
  REFLECTED(DestructibleObjectOnTrackController);
};

/// For what moves along the track itself, as cars do.
class ComponentsTogglerByDistanceFromPlayerCar final : public LayerComponent {
 public:
  std::vector<engine::Ref<engine::Component>> components;
  float distanceAheadOfPlayerToBeActive = 0;                          // metres
  float distanceBehindPlayerToBeActive = 0;                           // below 0 behind the player
  float checkInterval = 0;                                            // seconds
  engine::Ref<IDistanceFromStartProvider> distanceFromStartProvider;  // unset: that of this object

  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;

 private:
  bool isComponentsActive = true;
  float checkTimer = 0;
  REFLECTED(ComponentsTogglerByDistanceFromPlayerCar);
};

/// Where the way runs along the world's z axis.
class DisableObjectByZDistanceBehindCamera final : public engine::Component {
 public:
  float zDistanceToDisable = 0;  // metres

 protected:
  void OnLateUpdate() override;
  REFLECTED(DisableObjectByZDistanceBehindCamera);
};

}  // namespace Ortavia::Velodash
