// Who came in at which place.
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

class PaintedCarPicture;

/// One car of the table.
class CarTableLevelCompletedEntry : public engine::Component {
 public:
  engine::Ref<engine::Image> backSprite;
  engine::Ref<PaintedCarPicture> carImage;
  engine::Ref<engine::Text> carPlace, carName, currencyReward;
  std::vector<engine::Color> colorPatterns;  // of the row, by place in turns; none: as it is

  /// Its picture is shown apart.
  void Show(int place, const std::string& name, int reward);
  REFLECTED(CarTableLevelCompletedEntry);
};

class CarTableLevelCompleted : public engine::Component {
 public:
  using Entry = CarTableLevelCompletedEntry;
  engine::Ref<engine::Transform> tableRoot;
  engine::Ref<Entry> entityPrefab;  // copied for each bot
  engine::Ref<Entry> playerEntity;

  /// The player stands where he came in; the others keep their order in the running race around him.
  void UpdateList(int playerPlace);

 private:
  engine::Ref<Entry> BotEntry(size_t index);
  std::vector<engine::Ref<Entry>> list;  // of the bots
  REFLECTED(CarTableLevelCompleted);
};

}  // namespace Ortavia::Velodash
