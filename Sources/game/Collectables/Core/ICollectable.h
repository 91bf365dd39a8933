// What lies on the track to be picked up, and who picks it up.
#pragma once

#include <string>

#include "engine/core/Callback.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

namespace Ortavia::Velodash {

class Placement;
struct CollectableParameters;

enum class ECollectableKind : int {
  Unknown = 0,
  Currency = 1,
  SuperMysterizer = 2,
  SecretBox = 3,
  Letter = 4,
  JackpotBox = 5,
  MonthlyEventItem = 6,
};
enum class ECollectableCategory : int { Unknown = 0, Currency = 1, Booster = 2, EventItem = 3 };

class ICollectable {
 public:
  virtual ECollectableCategory CollectableCategory() const = 0;
  /// Once it stands at its place.
  virtual void Init(const engine::Ref<Placement>& placement, const CollectableParameters& parameters) = 0;
  virtual void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) = 0;
  /// As which reports know it.
  virtual std::string GetAnalyticsName() const = 0;

 protected:
  ~ICollectable() = default;
};

class ICollectablePhysical : public ICollectable {
 public:
  virtual engine::Transform& GetTransform() = 0;

 protected:
  ~ICollectablePhysical() = default;
};

/// Takes part when a car picks something up.
class IObjectCollector {
 public:
  virtual float Delay() const = 0;   // seconds that it needs
  virtual float Radius() const = 0;  // metres
  /// True when it sees to it that the object is collected, and `onCollected` called then.
  virtual bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable,
                          const engine::Action<>& onCollected, float delay) = 0;
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>& onCollected) {
    return TryCollect(collectable, onCollected, Delay());
  }

 protected:
  ~IObjectCollector() = default;
};

}  // namespace Ortavia::Velodash
