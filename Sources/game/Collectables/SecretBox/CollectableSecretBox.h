// A chest on the track, to be opened after the race.
#pragma once

#include "Sources/game/Collectables/Core/CollectableEffectPlayer.h"
#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"

namespace Ortavia::Velodash {

class CollectableSecretBox final : public CollectableOnTrackBase {
 public:
  CollectableEffectPlayer _playerVFX;

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::EventItem; }
  /// A bot only takes it away.
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return "liveops_treasuremonday_chest"; }
  REFLECTED(CollectableSecretBox);
};

}  // namespace Ortavia::Velodash
