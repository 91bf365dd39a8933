// Shows on the car, while it waits for the start, with which boosters it will begin.
#pragma once

#include "engine/core/Map.h"
#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class BoosterDefinitionBase;

/// For one start: it ends with that.
class BoostersStartScreenPreview final : public engine::Object {
 public:
  void Activate();

 private:
  void Show(const BoosterDefinitionBase& definition);
  void OnChargesChanged(EBoosterType type, int);
  void End();

  engine::Map<EBoosterType, engine::Ref<engine::SceneObject>> boosterTypeToBoosterPreviewObjectMap;
  bool isActivated = false;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
