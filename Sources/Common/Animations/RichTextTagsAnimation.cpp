/*
 * Runs one clock for a whole text: each update while playing turns the elapsed time into a curve
 * value, hands it to the channels and formats their strings into the text.
 */
#include "Sources/Common/Animations/RichTextTagsAnimation.h"

#include "engine/ui/Text.h"

namespace Ortavia::Animations {

void RichTextTagsAnimation::Start(engine::Ref<engine::Text> text, std::string format, engine::Curve curve,
                                  float time, Channels channels) {
  // Returns before anything changes, so an animation already running goes on.
  if (channels.empty()) {
    engine::LogError("RichTextTagsAnimation.richTextTagAnimationChannels can't be null or empty");
    return;
  }
  textComponent = std::move(text);
  textFormat = std::move(format);
  animationCurve = std::move(curve);
  animationTime = time;
  richTextTagAnimationChannels = std::move(channels);
  parameters.assign(richTextTagAnimationChannels.size(), {});
  animationTimer = 0;
  isPlaying = true;
}

void RichTextTagsAnimation::UpdateObject(float deltaTime) {
  if (!isPlaying) return;
  animationTimer += deltaTime;
  isPlaying = animationTimer < animationTime;
  // The last update reads the curve at exactly 1: with animationTime 2, a timer of 1.5 gives 0.75
  // and 2.1 gives 1.
  float t = animationCurve.At(isPlaying ? animationTimer / animationTime : 1);
  for (size_t i = 0; i < parameters.size(); ++i) parameters[i] = richTextTagAnimationChannels[i]->Update(t);
  textComponent->text = engine::Format(textFormat, parameters);
}

}  // namespace Ortavia::Animations
