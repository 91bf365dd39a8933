/*
 * Fills a reward tile with its amount and sizes it for one of two styles; the car part tile then
 * puts the picture of the detail itself in place of the prefab's icon.
 */
#include "Sources/game/Screens/RewardsPopups/RewardItemPreview.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RewardItemPreview) {
  BASE(Component);
  FIELD(_countText);
  FIELD(_rewardItemIcon);
  FIELD(_layoutElement);
  FIELD(_doubledColor);
  FIELD(_defaultSize);
  FIELD(_compactSize);
  FIELD(_defaultScale);
}
REFLECT(RewardItemPreviewCarPart) { BASE(RewardItemPreview); }

void RewardItemPreview::Setup(const RewardItem& rewardItem, EStyle style) {
  const bool isCompact = style == EStyle::Compact;
  const Vec2 size = isCompact ? _compactSize : _defaultSize;
  _countText->SetValue(std::to_string(rewardItem.Amount));
  // Minimum and preferred are set alike, so that a layout doesn't squeeze the tile below its size:
  // 328 by 328 by default for Compact.
  _layoutElement->minWidth = _layoutElement->preferredWidth = size.x;
  _layoutElement->minHeight = _layoutElement->preferredHeight = size.y;
  _rewardItemIcon->transform().SetLocalScale(isCompact ? Vec3(0.66f, 0.66f, 1) : _defaultScale);
}

void RewardItemPreview::MarkAsDoubled() { _countText->color = _doubledColor; }

void RewardItemPreviewCarPart::Setup(const RewardItem& rewardItem, EStyle style) {
  RewardItemPreview::Setup(rewardItem, style);
  // For other kinds ItemID isn't a car detail's, and the icon stays as it was.
  if (rewardItem.RewardItemType != ERewardItemType::CarDetail) return;
  if (const Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(rewardItem.ItemID))
    _rewardItemIcon->sprite = Assets::Get<Sprite>(detail->icon.Address());
}

}  // namespace Ortavia::Velodash
