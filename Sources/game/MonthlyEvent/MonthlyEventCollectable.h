// A season's token on the road.
#pragma once

#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEvent.h"
#include "Sources/game/Sound/SoundItemID.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// For the player only: bots drive through it.
class MonthlyEventCollectable final : public CollectableOnTrackBase, public IMonthlyEventToken {
 public:
  std::string analyticsName = "monthly_event_collectable";
  Sound::SoundItemID collectSound;

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::EventItem; }
  int Amount() const override { return 1; }
  std::string GetAnalyticsName() const override { return analyticsName; }
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  REFLECTED(MonthlyEventCollectable);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
