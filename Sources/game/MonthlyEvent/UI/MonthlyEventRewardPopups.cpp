/*
 * Prepares and fills the season's popup for customization rewards; the one for consumables only
 * registers itself with its base. ParametersFor supplies the item, title and sprite, and the
 * caller may add a tire and a skin to preview. When the parameters are applied, the base popup
 * fills itself first, and for a car its content then gives way to the podium with the 3D model.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardPopups.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/Data/Customization/CarTiresBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RenderScene/CarView.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupConsumablesReward) { BASE(DefaultConsumablesRewardPopup); }
REFLECT(MonthlyEventPopupCustomizationReward) {
  BASE(DefaultCustomizationRewardPopup);
  FIELD(podium);
  FIELD(carView);
}

using Popup = MonthlyEventPopupCustomizationReward;

engine::Ref<Popup::Parameters> Popup::ParametersFor(const RewardItem& item) {
  auto parameters = engine::New<Parameters>();
  // Needed only for the call to GetItemIcon; the parameters take no color from it.
  engine::Color color;
  parameters->Item = item;
  parameters->Title = UnlockItemTypeExtensions::GetLocalizedItemName(item.ItemType, item.ItemID);
  parameters->Sprite = engine::Assets::Get<engine::Sprite>(
      UnlockItemTypeExtensions::GetItemIcon(item.ItemType, item.ItemID, color).Address());
  return parameters;
}

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  DefaultCustomizationRewardPopup::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  // With parameters of another type, what the base has done stands.
  if (!own) return;
  const bool isCar = own->Item.RewardItemType == ERewardItemType::UnlockableItem &&
                     own->Item.ItemType == EUnlockableItemType::Car;
  // Both are set for cars and other items alike, so the popup is right whatever it showed before.
  contentContainer->sceneObject().SetActive(!isCar);
  podium->SetActive(isCar);
  if (!isCar) return;
  // The result is dereferenced, so the ID must belong to a car in the bank.
  CarLook look = CarLook::OfNew(*The::CarBank()->GetItemT(own->Item.ItemID));
  // A negative ID means no preview: -1 keeps the tire that OfNew gave, while 0 is a valid ID and
  // replaces it. The same goes for the skin.
  if (own->PreviewTireId >= 0) look.tire = The::CarTiresBank()->GetItemT(own->PreviewTireId);
  if (own->PreviewSkinId >= 0) look.skin = The::CarSkinsBank()->GetItemT(own->PreviewSkinId);
  carView->Show(look);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
