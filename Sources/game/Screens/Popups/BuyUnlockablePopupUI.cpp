/*
 * Presents one item with its price and the time left, and runs the caller's action when the buy
 * button is pressed. ApplyWindowParameters keeps the parameters and fills the views through
 * ShowItem and ShowTimeLeft; Buy later takes the action from the same parameters. No currency is
 * checked or spent here, that is up to the action.
 */
#include "Sources/game/Screens/Popups/BuyUnlockablePopupUI.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/RenderScene/CarView.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CurrencyIcon.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/core/Strings.h"
#include "engine/host/Time.h"

using engine::Ref;
using ::Ortavia::Localization::LocalizedText;

namespace Ortavia::Velodash {

REFLECT(BuyUnlockablePopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(itemNameText);
  FIELD(itemDescriptionText);
  FIELD(costText);
  FIELD(timerText);
  FIELD(costIcon);
  FIELD(buyButton);
  FIELD(itemImage);
  FIELD(itemRoot);
  FIELD(podium);
  FIELD(carView);
}

// Names the category, not the single item. A type other than these four gets an empty text.
static LocalizedText KindOf(EUnlockableItemType type) {
  switch (type) {
    case EUnlockableItemType::Car:
      return {"cars_profile", "Cars"};
    case EUnlockableItemType::Tire:
      return {"wheels_profile", "Wheels"};
    case EUnlockableItemType::Skin:
      return {"paints_profile", "Paints"};
    case EUnlockableItemType::Neon:
      return {"neon_profile", "Neon"};
    default:
      return {};
  }
}

void BuyUnlockablePopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  buyButton->Clicked.Subscribe<&BuyUnlockablePopupUI::Buy>(this);
}

void BuyUnlockablePopupUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  _parameters = engine::As<Parameters>(parameters);
  // With parameters of another type the views stay as they were, and Buy only closes the window.
  if (!_parameters) return;
  ShowItem(_parameters->rewardItem.ItemType, _parameters->rewardItem.ItemID);
  costText->SetValue(std::to_string(_parameters->cost.Value));
  costIcon->SetCurrencyAsync(_parameters->cost.Type, Life()).Forget();
  ShowTimeLeft(_parameters->endTime);
}
void BuyUnlockablePopupUI::OnWindowHidden() {
  // The next ApplyWindowParameters makes a new timer.
  _timer = nullptr;
  UIPopupWindowBase::OnWindowHidden();
}

void BuyUnlockablePopupUI::ShowItem(EUnlockableItemType type, int id) {
  const bool isCar = type == EUnlockableItemType::Car;
  podium->SetActive(isCar);
  itemRoot->SetActive(!isCar);
  itemNameText->SetValue(UnlockItemTypeExtensions::GetLocalizedItemName(type, id));
  itemDescriptionText->SetValue(KindOf(type));
  if (isCar) {
    carView->Show(CarLook::OfNew(*The::CarBank()->GetItemT(id)));
  } else {
    // Starts from the image's present color, which stays if GetItemIcon leaves the variable alone.
    // Writing it back lets a tint set there reach the image.
    engine::Color color = itemImage->color;
    itemImage->sprite =
        engine::Assets::Get<engine::Sprite>(UnlockItemTypeExtensions::GetItemIcon(type, id, color).Address());
    itemImage->color = color;
  }
}

void BuyUnlockablePopupUI::ShowTimeLeft(engine::DateTime endTime) {
  // Worked out anew on each call, so the count moves from the device's clock to the server's as
  // soon as that time is received. An end that passed 10 minutes ago gives -10 minutes, which is
  // raised to zero.
  auto timeLeft = [endTime] {
    const auto& server = UnixTimeProvider::Instance();
    const engine::DateTime now = server->IsTimeReceived() ? server->DateTime() : engine::Time::UtcNow();
    return std::max(endTime - now, engine::TimeSpan());
  };
  _timer = engine::New<UITimerController>(
      engine::Action<std::string>{
          this, [this](const std::string& text) { timerText->SetValue(engine::Upper(text)); }},
      engine::Func<engine::TimeSpan()>{this, timeLeft}, UITimerController::Configuration::DaysOrHours());
}

void BuyUnlockablePopupUI::Buy() {
  if (IsHidingOrHidden()) return;  // a second finger buys nothing
  // Runs while this window is still open. Close follows whatever came of the purchase, since the
  // action returns nothing.
  if (_parameters) _parameters->onSuccessfulBuyAction();
  Close();
}

}  // namespace Ortavia::Velodash
