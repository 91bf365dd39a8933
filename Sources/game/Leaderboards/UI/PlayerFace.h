// An avatar in its frame.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

class PlayerFace : public engine::Component {
 public:
  engine::Ref<engine::Image> avatarImage, frameBackgroundImage, frameForegroundImage;

  /// What this version of the game doesn't know stays empty.
  void Show(int avatarId, int frameId);
  REFLECTED(PlayerFace);
};

/// Unset for what this version doesn't know, without the log of a bank's own look-up: other players may have
/// what came with a later one.
template <class Item>
engine::Ref<Item> FindOfOthers(const std::vector<engine::Ref<Item>>& items, int id) {
  const auto found = std::ranges::find(items, id, [](const auto& item) { return item->ID(); });
  return found == items.end() ? nullptr : *found;
}

}  // namespace Ortavia::Velodash
