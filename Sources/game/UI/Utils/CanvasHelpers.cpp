/*
 * Adapts sizes to what is there: one scaler blends its match value by the screen's shape, and one
 * fitter takes the size of its largest active rectangle.
 */
#include "Sources/game/UI/Utils/CanvasHelpers.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(AdaptiveCanvasScaler::WidthHeightMatchValueByAspectData) {
  FIELD(aspect);
  FIELD(matchWidthOrHeight);
}
REFLECT(AdaptiveCanvasScaler) {
  BASE(CanvasScaler);
  FIELD(a_WidthHeightMatchValueByAspectData);
  FIELD(b_WidthHeightMatchValueByAspectData);
}
REFLECT(ContentSizeFitterWithScale) {
  BASE(LayoutController);
  FIELD(trackedRectTransforms);
  FIELD(m_HorizontalFit);
  FIELD(m_VerticalFit);
}

float AdaptiveCanvasScaler::ScaleFor(engine::Vec2 screen) {
  const auto &a = a_WidthHeightMatchValueByAspectData, &b = b_WidthHeightMatchValueByAspectData;
  float aspect = std::max(screen.x, screen.y) / std::min(screen.x, screen.y);
  // With aspects 1.5 and 2 and match values 0 and 1, a screen of 2100 by 1200 has 1.75, so t and
  // the match are 0.5. Equal aspects leave no range to divide by, so a's value holds.
  float t = a.aspect == b.aspect ? 0 : engine::InverseLerp(a.aspect, b.aspect, aspect);
  matchWidthOrHeight = engine::Lerp(a.matchWidthOrHeight, b.matchWidthOrHeight, t);
  return CanvasScaler::ScaleFor(screen);
}

void ContentSizeFitterWithScale::Arrange(int axis) {
  if ((axis == 0 ? m_HorizontalFit : m_VerticalFit) == FitMode::Unconstrained) return;
  float largest = 0;
  for (const engine::Ref<engine::RectTransform>& tracked : trackedRectTransforms) {
    if (!tracked->sceneObject().ActiveSelf()) continue;
    largest = std::max(largest, tracked->Size()[axis] * tracked->LocalScale()[axis]);
  }
  // With nothing active or no extent, the old size stays.
  if (largest <= 0) return;
  engine::Vec2 size = rect().SizeDelta();
  size[axis] = largest;
  rect().SetSizeDelta(size);
}

}  // namespace Ortavia::UI
