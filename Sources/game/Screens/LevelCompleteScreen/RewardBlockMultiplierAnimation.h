// What a reward is multiplied with flies into its amount.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class RewardBlockMultiplierAnimation : public engine::Component {
 public:
  engine::Ref<engine::Text> currencyRewardMultiplier, currencyRewardText;
  engine::Ref<engine::Text> raceScoreRewardMultiplier, raceScoreRewardText;
  engine::Ref<engine::SceneObject> startVFX, finishVFX;  // may be unset
  engine::Color extraRewardColor;
  float flyDuration = 0.3f;  // seconds
  Sound::SoundItemID sound;

  void HideMultiplierAnimations();
  /// The values are those after it.
  void Play(int currencyValue, int currencyFactor, int starValue, int starFactor, bool hasRaceScore,
            const engine::Action<>& onComplete);

 private:
  struct Label {
    engine::Ref<engine::Text> text;
    engine::Vec3 position, scale;  // where it rests
  };
  void Fly(const Label& multiplier, const engine::Ref<engine::Text>& text, int value, int factor,
           const engine::Action<>& onComplete);
  Label currency_, raceScore_;
  REFLECTED(RewardBlockMultiplierAnimation);
};

}  // namespace Ortavia::Velodash
