/*
 * Fills a panel with a car's specs as bars and numbers and lights the indicator of its type. Both
 * SetCar methods end in Show and ShowType but differ in their source: by id the values come from
 * the current upgrades, by ICarInfo from the stages of the car's tier.
 */
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"

#include "Sources/game/Data/Account/ICarInfo.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(CarSpecValuePanel::SpecViewsPair) {
  FIELD(Spec);
  FIELD(ValueBar);
  FIELD(ValueText);
}
REFLECT(CarSpecValuePanel) {
  BASE(Component);
  FIELD(specBars);
  FIELD(carTypeIndicators);
}

static int LevelOf(const ICarInfo& car, ESpec spec) {
  switch (spec) {
    case ESpec::Handling:
      return car.Handling();
    case ESpec::TopSpeed:
      return car.MaxSpeed();
    case ESpec::Acceleration:
      return car.Acceleration();
  }
  throw engine::ArgumentError("spec: " + std::to_string(int(spec)));
}

void CarSpecValuePanel::SetCar(int carId) {
  for (const SpecViewsPair& views : specBars)
    Show(views, UpgradeCarHelper::GetSpecValueCurrentWithDetails(carId, views.Spec));
  ShowType(carId);
}
/// By the stages of its own tier, whatever the player has made of his.
void CarSpecValuePanel::SetCar(const ICarInfo& carInfo) {
  const int tier = std::clamp(carInfo.Tier(), 0, UpgradeCarHelper::GetCarTierLevelMax(carInfo.Id()));
  for (const SpecViewsPair& views : specBars) {
    const auto& stages = UpgradeCarHelper::GetAllUpgradeStages(carInfo.Id(), tier, views.Spec);
    // The level is an index into the stages: with five of them, level 7 becomes 4 and a negative
    // one 0.
    const int stage = std::clamp(LevelOf(carInfo, views.Spec), 0, std::max(int(stages.size()) - 1, 0));
    Show(views, stages.at(size_t(stage)).Value);
  }
  ShowType(carInfo.Id());
}

void CarSpecValuePanel::Show(const SpecViewsPair& views, int value) {
  // At least 1, so the division below works even when the best is 0; 30 against a best of 120
  // fills a quarter.
  const int best = std::max(UpgradeCarHelper::GetSpecValueMaxForAll(views.Spec), 1);
  views.ValueBar->SetAnimated(float(value) / float(best), 1);
  views.ValueText->SetValue(std::to_string(value));
}
void CarSpecValuePanel::ShowType(int carId) {
  const int type = int(UpgradeCarHelper::GetCarType(carId));
  // A type without an indicator in the list turns them all off.
  for (int i = 0; i < std::ssize(carTypeIndicators); ++i) carTypeIndicators[size_t(i)]->SetActive(i == type);
}

}  // namespace Ortavia::Velodash
