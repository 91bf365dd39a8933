// Gives the player's car its looks anew.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Map.h"
#include "engine/core/Static.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class Car;
class CarActor;

/// Instead of the player's selected car.
struct CarOverrideParameters final : engine::Object {
  CarOverrideParameters(engine::Ref<Car> carDefinition, int carTier, bool useConnectedTires,
                        bool useConnectedSkin, bool useConnectedNeon)
      : carDefinition(std::move(carDefinition)),
        carTier(carTier),
        useConnectedTires(useConnectedTires),
        useConnectedSkin(useConnectedSkin),
        useConnectedNeon(useConnectedNeon) {}
  const engine::Ref<Car> carDefinition;
  const int carTier;
  // What comes with the car; the player's own otherwise, or when it has none.
  const bool useConnectedTires, useConnectedSkin, useConnectedNeon;
};

/// Requests for a car that come while one runs are served by the latest of them; all are answered together.
class PlayerCarVisualRefreshUtility {
 public:
  static void RefreshCarVisual(const engine::Ref<CarActor>& carActor,
                               engine::Ref<CarOverrideParameters> carOverrideParameters,
                               const engine::Action<>& completionCallback);
  static engine::Task<> RefreshCarVisualAsync(engine::Ref<CarActor> carActor,
                                              engine::Ref<CarOverrideParameters> carOverrideParameters);
  /// For whoever may have won something that is selected since: nothing when the car wears it already.
  static void RefreshCarVisualIfOld(const engine::Ref<CarActor>& carActor);

 private:
  struct Refresh {
    engine::Ref<CarOverrideParameters> look;
    bool isAskedAgain = false;
    engine::Action<> completionCallback;
  };
  static engine::Task<> Run(engine::Ref<CarActor> carActor);
  static engine::Task<> Apply(engine::Ref<CarActor> carActor, engine::Ref<CarOverrideParameters> look);

  inline static engine::Static<engine::Map<int, Refresh>> refreshes_;  // by the cars' ids
};

}  // namespace Ortavia::Velodash
