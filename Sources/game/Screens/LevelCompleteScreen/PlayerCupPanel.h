// The place that the player has won, in words and on a medal.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class PlayerCupPanel : public engine::Component {
 public:
  struct CupSetup {
    int Place = 0;  // 0: of all places that have none
    engine::Color Color;
    REFLECTED(CupSetup);
  };
  engine::Ref<engine::Text> placeText, placeNumber;
  engine::Ref<engine::Image> cupImg;
  std::vector<CupSetup> CupSetups;
  engine::Ref<engine::SceneObject> podium;  // seen for the first three

  void SetPlace(int place);
  REFLECTED(PlayerCupPanel);
};

}  // namespace Ortavia::Velodash
