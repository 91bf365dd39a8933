// The player's place in the running race.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Graphic;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

/// "st", "nd", "rd" or "th", as it follows a number.
std::string_view OrdinalSuffix(int number);
/// What follows the number of a place in the player's language: "-е", "位", or nothing.
std::string PlaceEnding(int place);

class PlayerPlaceIndicator : public engine::Component {
 public:
  struct PlaceColorSettings {
    int Min = 1, Max = 1;
    engine::Color Color;
    REFLECTED(PlaceColorSettings);
  };
  std::string format = "{0} {1}";  // the number and its ending
  engine::Ref<engine::Text> placeText;
  engine::Color defaultColor{1, 1, 1, 1};
  std::vector<PlaceColorSettings> placeColors;  // the first that holds the place

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetPlace(int place);
  engine::Subscriptions listens_;
  REFLECTED(PlayerPlaceIndicator);
};

/// Bumps its object at each change of the player's place, in another colour when he was overtaken.
class PlayerPlaceMotion : public engine::Component {
 public:
  engine::Ref<engine::Graphic> ring;
  engine::Color overtakenColor;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPlaceChanged(int place);
  engine::Color color_;
  int place_ = 0;  // 0: not known yet
  engine::Subscriptions listens_;
  REFLECTED(PlayerPlaceMotion);
};

}  // namespace Ortavia::Velodash
