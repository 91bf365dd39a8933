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
void CarSpecValuePanel::SetCar(const ICarInfo& carInfo) {
  for (const SpecViewsPair& views : specBars)
    Show(views,
         UpgradeCarHelper::GetSpecValueCurrent(carInfo.Id(), views.Spec, LevelOf(carInfo, views.Spec)));
  ShowType(carInfo.Id());
}

void CarSpecValuePanel::Show(const SpecViewsPair& views, int value) {
  const int best = std::max(UpgradeCarHelper::GetSpecValueMaxForAll(views.Spec), 1);
  views.ValueBar->SetAnimated(float(value) / float(best), 1);
  views.ValueText->SetValue(std::to_string(value));
}
void CarSpecValuePanel::ShowType(int carId) {
  const int type = int(UpgradeCarHelper::GetCarType(carId));
  for (int i = 0; i < std::ssize(carTypeIndicators); ++i) carTypeIndicators[size_t(i)]->SetActive(i == type);
}

}  // namespace Ortavia::Velodash
