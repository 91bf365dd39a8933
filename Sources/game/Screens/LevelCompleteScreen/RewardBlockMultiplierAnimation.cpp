/*
 * Flies each multiplier label into its reward amount and, on arrival, replaces the amount with the
 * new value. HideMultiplierAnimations has to run before Play, because it fills in the labels and
 * resting places that Fly starts from. The two flights run side by side and share the effects.
 */
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockMultiplierAnimation.h"

#include "engine/animation/Tween.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RewardBlockMultiplierAnimation) {
  BASE(Component);
  FIELD(currencyRewardMultiplier);
  FIELD(currencyRewardText);
  FIELD(raceScoreRewardMultiplier);
  FIELD(raceScoreRewardText);
  FIELD(startVFX);
  FIELD(finishVFX);
  FIELD(extraRewardColor);
  FIELD(flyDuration);
  FIELD(sound);
}

using Animation = RewardBlockMultiplierAnimation;

void Animation::HideMultiplierAnimations() {
  auto rest = [](Label& label, const Ref<Text>& text) {
    // Recorded on the first call only. A later call may find the label moved and shrunk by a
    // flight, and that must not become its resting place.
    if (!label.text) label = {text, text->transform().LocalPosition(), text->transform().LocalScale()};
    text->sceneObject().SetActive(false);
  };
  rest(currency_, currencyRewardMultiplier);
  rest(raceScore_, raceScoreRewardMultiplier);
  for (const auto& effect : {startVFX, finishVFX}) {
    if (effect) effect->SetActive(false);
  }
}

void Animation::Play(int currencyValue, int currencyFactor, int starValue, int starFactor, bool hasRaceScore,
                     const Action<>& onComplete) {
  Fly(currency_, currencyRewardText, currencyValue, currencyFactor, onComplete);
  // The empty action keeps onComplete to a single call, made by the currency flight.
  if (hasRaceScore) Fly(raceScore_, raceScoreRewardText, starValue, starFactor, {});
  sound.Play();
  if (startVFX) startVFX->SetActive(true);
}

void Animation::Fly(const Label& multiplier, const Ref<Text>& text, int value, int factor,
                    const Action<>& onComplete) {
  constexpr float punch = 1.25f, punchDuration = 0.5f;
  Transform& label = multiplier.text->transform();
  label.SetLocalPosition(multiplier.position);
  label.SetLocalScale(multiplier.scale);
  label.sceneObject().SetActive(true);
  multiplier.text->SetValue(Format("×{0}", factor));
  Action<> arrive = {
      this, [=, this, label = &label] {
        if (finishVFX) finishVFX->SetActive(true);
        label->sceneObject().SetActive(false);
        text->SetValue(std::to_string(value));
        text->color = extraRewardColor;
        Tween::PunchScale(text->transform(), Vec3(punch), punchDuration, 1)->OnComplete(onComplete);
      }};
  // With a flyDuration of 0.3 the label punches for 0.5 s, then moves and shrinks together for 0.3
  // s. The amount changes after 0.8 s, and onComplete follows when its own punch of 0.5 s ends, at
  // about 1.3 s.
  Sequence::Make(this)
      ->Append(Tween::PunchScale(label, multiplier.scale * punch, punchDuration, 1))
      ->Append(Tween::MoveInWorld(label, text->transform().Position(), flyDuration))
      ->Join(Tween::Scale(label, 0.25f, flyDuration))
      ->AppendCallback(arrive);
}

}  // namespace Ortavia::Velodash
