// The tile of a reward that comes out of a box.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class LayoutElement;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class RewardItemPreview : public engine::Component {
 public:
  enum class EStyle : int { Default = 0, Compact = 1 };

  engine::Ref<engine::Text> _countText;
  engine::Ref<engine::Image> _rewardItemIcon;
  engine::Ref<engine::LayoutElement> _layoutElement;
  engine::Color _doubledColor{1, 0.92156863f, 0.015686275f, 1};  // of the amount
  engine::Vec2 _defaultSize{384, 456}, _compactSize{328, 328};
  engine::Vec3 _defaultScale{1};  // of the icon

  virtual void Setup(const RewardItem& rewardItem, EStyle style);
  /// The number stays: it is that of the box.
  void MarkAsDoubled();
  REFLECTED(RewardItemPreview);
};

/// Shows the very detail.
class RewardItemPreviewCarPart : public RewardItemPreview {
 public:
  void Setup(const RewardItem& rewardItem, EStyle style) override;
  REFLECTED(RewardItemPreviewCarPart);
};

}  // namespace Ortavia::Velodash
