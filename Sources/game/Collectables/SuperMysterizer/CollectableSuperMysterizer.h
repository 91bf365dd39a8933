// A box with a booster in it that nobody knows before.
#pragma once

#include "Sources/game/Collectables/Core/CollectableEffectPlayer.h"
#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"
#include "Sources/game/Collectables/SuperMysterizer/ConfigSuperMysterizer.h"

namespace Ortavia::Velodash {

class CollectableSuperMysterizer final : public CollectableOnTrackBase {
 public:
  engine::Ref<ConfigSuperMysterizer> _config;
  CollectableEffectPlayer _playerVFX;

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::EventItem; }
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return "liveops_fridaysurprise_question"; }

  /// Unset, and logged, for an unknown content.
  static engine::Ref<ICollectable> GetCollectable(ESuperMysterizerContent content);

 protected:
  void OnCreate() override;

 private:
  engine::Ref<ICollectable> _collectable;
  REFLECTED(CollectableSuperMysterizer);
};

}  // namespace Ortavia::Velodash
