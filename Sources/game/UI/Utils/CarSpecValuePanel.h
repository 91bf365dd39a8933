// What a car can do, as bars and numbers.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

class ICarInfo;

class CarSpecValuePanel : public engine::Component {
 public:
  struct SpecViewsPair {
    ESpec Spec{};
    engine::Ref<UI::RectProgressBar> ValueBar;  // against the best of all cars
    engine::Ref<engine::Text> ValueText;
    REFLECTED(SpecViewsPair);
  };
  std::vector<SpecViewsPair> specBars;
  std::vector<engine::Ref<engine::SceneObject>> carTypeIndicators;  // by ECarType

  /// The player's own, as he has upgraded it.
  void SetCar(int carId);
  void SetCar(const ICarInfo& carInfo);

 private:
  void Show(const SpecViewsPair& views, int value);
  void ShowType(int carId);
  REFLECTED(CarSpecValuePanel);
};

}  // namespace Ortavia::Velodash
