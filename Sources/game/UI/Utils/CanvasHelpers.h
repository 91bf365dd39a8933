// Canvases and rectangles that fit themselves.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Ortavia::UI {

/// Between two shapes of screens, its match value lies between theirs.
class AdaptiveCanvasScaler : public engine::CanvasScaler {
 public:
  struct WidthHeightMatchValueByAspectData {
    float aspect = 1;  // the long side by the short one
    float matchWidthOrHeight = 0;
    REFLECTED(WidthHeightMatchValueByAspectData);
  };
  WidthHeightMatchValueByAspectData a_WidthHeightMatchValueByAspectData, b_WidthHeightMatchValueByAspectData;
  float ScaleFor(engine::Vec2 screen) override;
  REFLECTED(AdaptiveCanvasScaler);
};

/// As large as the largest of some rectangles, with their scales.
class ContentSizeFitterWithScale : public engine::LayoutController {
 public:
  enum class FitMode : int { Unconstrained = 0, PreferredSize = 1 };
  std::vector<engine::Ref<engine::RectTransform>> trackedRectTransforms;
  FitMode m_HorizontalFit = FitMode::Unconstrained, m_VerticalFit = FitMode::Unconstrained;
  void Arrange(int axis) override;
  bool SizesItself() const override { return true; }
  REFLECTED(ContentSizeFitterWithScale);
};

}  // namespace Ortavia::UI
