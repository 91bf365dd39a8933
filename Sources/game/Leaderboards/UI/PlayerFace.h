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

}  // namespace Ortavia::Velodash
