// A coin on the track.
#pragma once

#include "Sources/game/Collectables/Core/CollectableEffectPlayer.h"
#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"

namespace Ortavia::Velodash {

/// Coins that follow each other quickly sound higher and higher. One for each race.
class CollectableCurrencySequenceManager final : public engine::Object {
 public:
  /// Counts one more, and gives the height of its sound, 0 to 1.
  float RegisterCollectAndGetRtpcValue();

 private:
  double _lastCollectTime = -999;
  int _pitchStep = 0;
};

class CollectableCurrency final : public CollectableOnTrackBase {
 public:
  double _amount = 1.25;
  CollectableEffectPlayer _playerVFX;
  Sound::SoundItemID _collectSound;

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::Currency; }
  /// May be called more than once: each time counts.
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return "cash"; }

 private:
  void PlaySound();
  bool _effectActivated = false;
  REFLECTED(CollectableCurrency);
};

}  // namespace Ortavia::Velodash
