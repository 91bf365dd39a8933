/*
 * Writes the lap counter, either at once or through an animation that changes the size of the
 * lap's number.
 */
#include "Sources/game/Screens/GameplayScreen/LapIndicatorUI.h"

#include "Sources/Common/Animations/RichTextTagsAnimation.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace Ortavia::Animations;

namespace Ortavia::Velodash {

REFLECT(LapIndicatorUI) {
  BASE(Component);
  FIELD(lapNumberIndicator);
  FIELD(lapIndicatorTextFormat);
  FIELD(valueChangeAnimationCurve);
  FIELD(valueChangeAnimationTime);
  FIELD(defaultTextSizePercent);
  FIELD(animationMaxTextSizePercent);
}

void LapIndicatorUI::SetActive(bool isActive) { sceneObject().SetActive(isActive); }

void LapIndicatorUI::SetValue(int lapNumber, int totalLapsNumber, bool animateValueChange) {
  // Stopped in both cases, otherwise the old animation could write its lap over the new text.
  if (animation_) animation_->Stop();  // of the lap before
  if (!animateValueChange) {
    // Size 100 fills {0}, so lap 2 of 3 reads "2/3" with the 2 at full size.
    lapNumberIndicator->SetValue(engine::Format(lapIndicatorTextFormat, 100, lapNumber, totalLapsNumber));
    return;
  }
  using Constant = RichTextConstantValueAnimationChannel;
  animation_ = engine::New<RichTextTagsAnimation>();
  // The channels stand in the order of the format's placeholders: size, lap, total. Only the size
  // changes; the other two stay constant.
  animation_->Start(
      lapNumberIndicator, lapIndicatorTextFormat, valueChangeAnimationCurve, valueChangeAnimationTime,
      {engine::New<RichTextFloatTagAnimationChannel>(defaultTextSizePercent, animationMaxTextSizePercent),
       engine::New<Constant>(lapNumber), engine::New<Constant>(totalLapsNumber)});
  AddToUpdate(EUpdateLayer::Animations, animation_);
}

}  // namespace Ortavia::Velodash
