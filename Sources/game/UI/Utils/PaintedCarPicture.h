// A car in a list, in the colour that it drives in.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Ortavia::Velodash {

class CarSkin;
class CarTier;

class PaintedCarPicture : public engine::Component {
 public:
  engine::Ref<engine::Image> paint, shine;  // the lower layer takes the colour

  /// Nothing without a tier; in the colour of its icon without a skin.
  void Show(const engine::Ref<CarTier>& tier, const engine::Ref<CarSkin>& skin);
  REFLECTED(PaintedCarPicture);
};

}  // namespace Ortavia::Velodash
