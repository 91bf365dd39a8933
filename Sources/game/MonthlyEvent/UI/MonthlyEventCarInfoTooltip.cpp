/*
 * Fills a tooltip with the name, specs and icon of the car with the given id.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCarInfoTooltip.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventCarInfoTooltip) {
  BASE(SimpleTooltip);
  FIELD(carName);
  FIELD(carPreview);
  FIELD(specPanel);
}

void MonthlyEventCarInfoTooltip::Initialize(int carId) {
  const engine::Ref<Car> car = The::CarBank()->GetItemT(carId);
  // Checked before any control is touched, so an unknown id leaves the tooltip as it was.
  if (!car) throw engine::ArgumentError(engine::Format("Invalid carId: {0}", carId));
  carName->SetValue(car->LocalizedName().GetLocalizedText());
  specPanel->SetCar(carId);
  const auto icon = UnlockItemTypeExtensions::GetItemIcon(EUnlockableItemType::Car, carId, carPreview->color);
  carPreview->sprite = engine::Assets::Get<engine::Sprite>(icon.Address());
  // Set both ways, so a tooltip used again shows the image that a car without an icon had hidden.
  carPreview->SetEnabled(bool(carPreview->sprite));
}

}  // namespace Ortavia::Velodash::MonthlyEvent
