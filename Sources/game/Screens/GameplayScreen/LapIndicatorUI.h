// Which lap of how many is driven.
#pragma once

#include "engine/core/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}
namespace Ortavia::Animations {
class RichTextTagsAnimation;
}

namespace Ortavia::Velodash {

class LapIndicatorUI : public engine::Component {
 public:
  engine::Ref<engine::Text> lapNumberIndicator;
  /// {0}: the size of the lap's number in percent, {1}: the lap, {2}: how many there are.
  std::string lapIndicatorTextFormat = "<color=#FEC300><size={0}%>{1}</color><size=60%>/{2}";
  engine::Curve valueChangeAnimationCurve;
  float valueChangeAnimationTime = 0.5f;  // seconds
  float defaultTextSizePercent = 100, animationMaxTextSizePercent = 150;

  void SetActive(bool isActive);
  void SetValue(int lapNumber, int totalLapsNumber, bool animateValueChange);

 private:
  engine::Ref<Animations::RichTextTagsAnimation> animation_;
  REFLECTED(LapIndicatorUI);
};

}  // namespace Ortavia::Velodash
