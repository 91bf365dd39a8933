// A box on the track that is worth a spin of the jackpot's wheel.
#pragma once

#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"
#include "Sources/game/Sound/SoundItemID.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class CollectableThursdayJackpot final : public CollectableOnTrackBase {
 public:
  Sound::SoundItemID collectSound;

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::EventItem; }
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return "liveops_thursday_jackpot_box"; }
  REFLECTED(CollectableThursdayJackpot);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
