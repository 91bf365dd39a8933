// Cars that touch push each other away instead of sticking together.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/Common/Update/UpdateLayersManager.h"

namespace engine {
struct Contact;
}

namespace Ortavia::Velodash {

class IRepulsionActor;

class CarsRepulsionResolver final : public Singleton<CarsRepulsionResolver>, public ::IUpdatable {
 public:
  CarsRepulsionResolver();

  /// So that none are made in a race.
  void PrepareSparks();

  /// Both report a contact; the second report does nothing. The faster one pushes, whoever calls.
  void ResolveRepulsion(engine::Ref<IRepulsionActor> attacker, engine::Ref<IRepulsionActor> target,
                        const engine::Contact& collision);

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  struct RepulsionPair {
    int firstInstanceID, secondInstanceID;
    float lifeTimeTimer;
  };
  std::vector<RepulsionPair> resolvedRepulsionPairs;
};

}  // namespace Ortavia::Velodash
