// An arrow that sweeps over multipliers.
#pragma once

#include <vector>

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/animation/Tween.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class BonusMeterSector : public engine::Component {
 public:
  engine::Ref<engine::Image> section;
  engine::Ref<engine::Text> amountLabel;
  REFLECTED(BonusMeterSector);
};

class BonusMeterAnimation : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> arrow;     // stays at its height
  engine::Ref<engine::Text> rewardAmountLabel;  // pulses with each change
  engine::Ref<BonusMeterSector> sectorPrefab;   // copied beside itself for each multiplier
  bool useUnscaledTime = true;                  // goes on while the game is paused
  float edgeHoldDuration = 0.55f;               // all in seconds
  float stepDuration = 0.24f, edgeStepDuration = 0.32f;
  float sectorActivationProgress = 0.65f;  // of a step: then its sector lights up
  engine::Ease arrowEase = engine::Ease::InOutSine, edgeArrowEase = engine::Ease::OutBounce;
  float colorDuration = 0.12f;
  engine::Color activeSectionColor, inactiveSectionColor, activeTextColor, inactiveTextColor;
  float textPunchDuration = 0.22f;
  float amountTextPunchScale = 0.22f, rewardTextPunchScale = 0.08f;
  float arrowLimitSoundDelay = 0.1f;
  Sound::SoundItemID arrowClickSound, arrowLimitSound;

  /// The arrow stands on the first one, and the callback hears of its index and of each later one.
  void Initialize(const std::vector<float>& multipliers, const engine::Action<int>& onSectorChanged);
  /// From the first sector to the last and back, for ever.
  void Play();
  /// The arrow stands still, or goes on.
  void SetPaused(bool paused);
  void Stop();

 protected:
  void OnDisable() override { Stop(); }

 private:
  void AppendStep(int from, int to);
  void AppendEnd();
  void PlaceArrow(int from, int to, float way);
  void LightSector(int index, bool instantly);
  void Punch(engine::Text& label, float scale);

  std::vector<engine::Ref<BonusMeterSector>> sectors;
  engine::Ref<engine::Sequence> sequence;
  std::vector<engine::Ref<engine::Tween>> pulses_;
  int activeSectorIndex = -1;
  engine::Action<int> onSectorChanged;
  REFLECTED(BonusMeterAnimation);
};

}  // namespace Ortavia::Velodash
