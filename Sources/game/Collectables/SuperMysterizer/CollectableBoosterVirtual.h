// A booster that is found in something else.
#pragma once

#include "Sources/game/Collectables/Core/ICollectable.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;

/// Announces itself when it is made, and gives its booster to the car that collects it.
class CollectableBoosterVirtual final : public engine::Object, public ICollectable {
 public:
  explicit CollectableBoosterVirtual(EBoosterType type);
  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::Booster; }
  void Init(const engine::Ref<Placement>&, const CollectableParameters&) override {}
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return ""; }

 private:
  const EBoosterType type_;
};

}  // namespace Ortavia::Velodash
