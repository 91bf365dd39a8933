/*
 * Flattens a left or a right slot of the grid into one common form and shows its connections as
 * arrows. Directions that a side doesn't have keep their default of false, so SetConnections
 * treats both sides alike.
 */
#include "Sources/game/Screens/GarageScreen/VariantC/SlotInfo.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(Arrows) {
  BASE(Component);
  FIELD(leftArrow);
  FIELD(rightArrow);
  FIELD(downArrow);
  FIELD(downLeftArrow);
  FIELD(downRightArrow);
}

SlotInfo::SlotInfo(const LeftSlot& slot)
    : Car(slot.carReference.car),
      IsComingSoon(slot.carReference.IsComingSoon()),
      RightConnected(slot.rightConnected),
      DownConnected(slot.downConnected),
      DownRightConnected(slot.downRightConnected) {}
SlotInfo::SlotInfo(const RightSlot& slot)
    : Car(slot.carReference.car),
      IsComingSoon(slot.carReference.IsComingSoon()),
      LeftConnected(slot.leftConnected),
      DownConnected(slot.downConnected),
      DownLeftConnected(slot.downLeftConnected) {}

void Arrows::SetConnections(const SlotInfo& slot) {
  const std::pair<engine::Ref<engine::SceneObject>, bool> arrows[] = {
      {leftArrow, slot.LeftConnected},
      {rightArrow, slot.RightConnected},
      {downArrow, slot.DownConnected},
      {downLeftArrow, slot.DownLeftConnected},
      {downRightArrow, slot.DownRightConnected}};
  // All are hidden before any is shown, since one object may stand for several directions. In a
  // single pass, a false downLeft would hide the shared arrow that a true down had just shown.
  for (const auto& [arrow, isSeen] : arrows) arrow->SetActive(false);
  for (const auto& [arrow, isSeen] : arrows) {
    if (isSeen) arrow->SetActive(true);
  }
}

}  // namespace Ortavia::Velodash
