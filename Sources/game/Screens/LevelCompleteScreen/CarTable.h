// The cars of a race in the order of their places, a row each.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class CarActor;
class PaintedCarPicture;

class CarTableEntry : public engine::Component {
 public:
  engine::Ref<engine::Image> backSprite;
  engine::Ref<PaintedCarPicture> carImage;
  engine::Ref<engine::Text> carPlace, carName;
  engine::Ref<engine::SceneObject> bossCup;
  std::vector<engine::Color> colorPatterns;  // of the row, by place in turns; none: as it is

  bool IsPlayer() const { return !bot_; }
  /// Where its cup is.
  engine::Ref<engine::RectTransform> CupPosition() const;
  /// With its car's picture. No bot: the player's own.
  void SetCar(const engine::Ref<CarActor>& bot, int place);

 private:
  engine::Ref<CarActor> bot_;
  REFLECTED(CarTableEntry);
};

class CarTable : public engine::Component {
 public:
  engine::Ref<engine::Transform> tableRoot;
  engine::Ref<CarTableEntry> entityPrefab;  // copied for each bot
  engine::Ref<CarTableEntry> playerEntity;

  engine::Ref<engine::RectTransform> PlayerCupPosition() const { return playerEntity->CupPosition(); }

 protected:
  /// With pictures and names. The player stands where he came in; the others keep their order in the running
  /// race around him.
  void FillRows(int placeInRace);
  std::vector<engine::Ref<CarTableEntry>> list;  // as they are seen

 private:
  std::vector<engine::Ref<CarTableEntry>> ofBots_;
  REFLECTED(CarTable);
};

}  // namespace Ortavia::Velodash
