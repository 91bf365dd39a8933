// A letter on the track.
#pragma once

#include "Sources/game/Collectables/Core/CollectableObjectOnTrack.h"
#include "Sources/game/Sound/SoundItemID.h"

namespace engine {
class MeshRenderer;
}

namespace Ortavia::Velodash {

/// Faces who comes, and belongs to the player alone.
class WordRallyCollectable final : public CollectableOnTrackBase {
 public:
  engine::Ref<engine::MeshRenderer> model;
  Sound::SoundItemID collectSound;

  const std::string& Letter() const { return letter_; }
  bool WasCollected() const { return _wasCollected; }
  /// There are models for A to Z.
  void SetLetter(const std::string& letter);

  ECollectableCategory CollectableCategory() const override { return ECollectableCategory::EventItem; }
  void OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) override;
  std::string GetAnalyticsName() const override { return "liveops_quizweekend_char"; }

 private:
  std::string letter_;
  bool _wasCollected = false;
  REFLECTED(WordRallyCollectable);
};

}  // namespace Ortavia::Velodash
