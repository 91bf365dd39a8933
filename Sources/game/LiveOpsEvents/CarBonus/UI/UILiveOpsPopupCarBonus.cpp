/*
 * Presents the bonus car in a popup and in a start screen widget. Both get the car from
 * LiveOpsEventCarBonus, the popup anew for each use, the widget once in Setup. The popup's single
 * button either just closes it or leads on to the car in the garage, depending on which car the
 * player drives.
 */
#include "Sources/game/LiveOpsEvents/CarBonus/UI/UILiveOpsPopupCarBonus.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RenderScene/CarView.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupCarBonusTutorial) { BASE(UILiveOpsPopup); }
REFLECT(UILiveOpsPopupCarBonus) {
  BASE(UILiveOpsPopup);
  FIELD(pointsMultiplierLabel);
  FIELD(cashMultiplierLabel);
  FIELD(textLocalizerDescription);
  FIELD(labelActionStart);
  FIELD(labelActionChoose);
  FIELD(labelActionSelect);
  FIELD(carView);
  METHOD(OnInfoButtonClicked);
  METHOD(OnActionButtonClicked);
}
REFLECT(UILiveOpsWidgetCarBonus) {
  BASE(UILiveOpsWidget);
  FIELD(multiplierText);
  FIELD(carIconImage);
  FIELD(enoughCashNotifier);
}

// Null when the popup's event is of another kind, or when no car could be selected.
Ref<Car> UILiveOpsPopupCarBonus::BonusCar() const {
  const auto event = engine::As<LiveOpsEventCarBonus>(Event());
  return event ? event->GetSelectedCar() : nullptr;
}

void UILiveOpsPopupCarBonus::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::ApplyWindowParameters(parameters);
  const auto event = engine::As<LiveOpsEventCarBonus>(Event());
  const Ref<Car> car = BonusCar();
  // A car also proves that `event` is set, which the lines below rely on. Without one the labels
  // stay as they were.
  if (!car) return;
  pointsMultiplierLabel->SetValue(engine::Format("×{0}", event->GetEventPointsMultiplier()));
  cashMultiplierLabel->SetValue(engine::Format("×{0}", event->GetEventCashMultiplier()));
  textLocalizerDescription->SetTextFormatArguments({car->LocalizedName().GetLocalizedText()});
  carView->Show(CarLook::Of(*car));
  const UnlockedItemData& cars = The::PlayerProfile()->CarDatas();
  const bool isSelected = cars.SelectedId() == car->ID(), isReceived = cars.IsReceived(car->ID());
  // Start for the car in use, Select for one that is owned but not in use, Choose for one still to
  // be got.
  labelActionStart->SetActive(isSelected);
  labelActionSelect->SetActive(isReceived && !isSelected);
  labelActionChoose->SetActive(!isReceived);
}

// The car is fetched before Hide, so what follows doesn't depend on the state of a hidden popup.
void UILiveOpsPopupCarBonus::OnActionButtonClicked() {
  const Ref<Car> car = BonusCar();
  Hide();
  if (!car || The::PlayerProfile()->SelectedCarID() == car->ID()) return;
  // The profile is saved only if the selection succeeded, but the garage opens on the car either
  // way, so one not yet owned is shown there too.
  if (UnlockCommonHelper::SelectItem(EUnlockableItemType::Car, car->ID())) The::PlayerProfile()->Save();
  The::UIController()->ShowCarInGarage(car->ID(), GetScreenName());
}

// ---- On the start screen ----

void UILiveOpsWidgetCarBonus::Setup(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  UILiveOpsWidget::Setup(liveOpsEvent);
  const auto event = engine::As<LiveOpsEventCarBonus>(liveOpsEvent);
  // `event` is used unchecked, so this widget must be given a car bonus event. The car may be
  // null, and the picture then gets two nulls.
  car_ = event->GetSelectedCar();
  multiplierText->SetValue(engine::Format("×{0}", event->GetEventCashMultiplier()));
  carIconImage->Show(car_ ? car_->BaseTier() : nullptr, car_ ? car_->ConnectedSkin() : nullptr);
}

void UILiveOpsWidgetCarBonus::Refresh() {
  PlayerProfile& profile = *The::PlayerProfile();
  // A balance equal to the price is enough. `car_` is tested first, as it is null when nothing is
  // for sale.
  enoughCashNotifier->SetActive(car_ && profile.CurrencyAmount() >= car_->CostCurrency().Value &&
                                !profile.CarDatas().IsReceived(car_->ID()));
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
