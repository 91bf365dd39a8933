// Values inside the tags of a text that change: "<size={0}%>{1}</size>".
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Curve.h"
#include "engine/core/Format.h"
#include "engine/core/Object.h"

namespace engine {
class Text;
}

namespace Ortavia::Animations {

/// What stands in one place of the text.
class RichTextTagAnimationChannel : public engine::Object {
 public:
  virtual std::string Update(float animationNormalizedTime) = 0;
};

class RichTextConstantValueAnimationChannel final : public RichTextTagAnimationChannel {
 public:
  explicit RichTextConstantValueAnimationChannel(const engine::FormatValue& value) : value(value.ToText()) {}
  std::string Update(float) override { return value; }

 private:
  std::string value;
};

class RichTextFloatTagAnimationChannel final : public RichTextTagAnimationChannel {
 public:
  RichTextFloatTagAnimationChannel(float startValue, float endValue)
      : startValue(startValue), endValue(endValue) {}
  std::string Update(float t) override { return engine::ToText(startValue + (endValue - startValue) * t); }

 private:
  float startValue, endValue;
};

/// Eight digits, red to alpha, without a sign before them.
class RichTextColorTagAnimationChannel final : public RichTextTagAnimationChannel {
 public:
  RichTextColorTagAnimationChannel(engine::Color startValue, engine::Color endValue)
      : startValue(startValue), endValue(endValue) {}
  std::string Update(float t) override { return engine::Lerp(startValue, endValue, t).ToHex(); }

 private:
  engine::Color startValue, endValue;
};

/// Its owner puts it on a layer: AddToUpdate(EUpdateLayer::Animations, animation).
class RichTextTagsAnimation final : public engine::Object, public ::IUpdatable {
 public:
  using Channels = std::vector<engine::Ref<RichTextTagAnimationChannel>>;
  /// The first channel fills {0}, and so on.
  void Start(engine::Ref<engine::Text> textComponent, std::string textFormat, engine::Curve animationCurve,
             float animationTime, Channels richTextTagAnimationChannels);
  void Stop() { isPlaying = false; }
  bool IsPlaying() const { return isPlaying; }

  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return !isPlaying; }

 private:
  engine::Ref<engine::Text> textComponent;
  std::string textFormat;
  engine::Curve animationCurve;
  float animationTime = 0, animationTimer = 0;
  Channels richTextTagAnimationChannels;
  std::vector<engine::FormatValue> parameters;
  bool isPlaying = false;
};

}  // namespace Ortavia::Animations
