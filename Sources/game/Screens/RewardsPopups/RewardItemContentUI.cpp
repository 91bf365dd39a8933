/*
 * Turns a list of rewards into views under a transform. For each reward, Add asks the config for
 * the guid of a template, instantiates it in the list and lets the view's own SetRewardData fill
 * it, so what is shown depends on the template's class. Show does the same after clearing the
 * list.
 */
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(RewardItemContentUIBase) { BASE(Component); }
REFLECT(RewardItemCurrencyContentUI) {
  BASE(RewardItemContentUIBase);
  FIELD(amountRewardTextField);
}
REFLECT(RewardItemSkipAdsTicketContentUI) { BASE(RewardItemCurrencyContentUI); }
REFLECT(RewardItemUnlockableItemContentUI) {
  BASE(RewardItemContentUIBase);
  FIELD(rewardIcon);
}
REFLECT(RewardItemCarDetailContentUI) {
  BASE(RewardItemContentUIBase);
  FIELD(rewardIcon);
  FIELD(rarityCommonObject);
  FIELD(rarityRareObject);
  FIELD(rarityLegendaryObject);
  FIELD(amountRewardTextField);
  FIELD(detailNameTextField);
  FIELD(detailNameTextFormat);
}

std::vector<Ref<RewardItemContentUIBase>> RewardItemContentUIBase::Show(
    engine::Transform& list, const RewardItemsUIContentConfig& config,
    const std::vector<RewardItem>& rewards) {
  for (const Ref<engine::SceneObject>& old : list.Children()) engine::Destroy(old);
  return Add(list, config, rewards);
}
std::vector<Ref<RewardItemContentUIBase>> RewardItemContentUIBase::Add(
    engine::Transform& list, const RewardItemsUIContentConfig& config,
    const std::vector<RewardItem>& rewards) {
  std::vector<Ref<RewardItemContentUIBase>> views;
  for (const RewardItem& reward : rewards) {
    const auto view =
        engine::Assets::Get<RewardItemContentUIBase>(config.GetUIContentAssetReferenceGuid(reward));
    // A skipped reward leaves no gap, so the result can be shorter than `rewards`. Of three
    // rewards with the second unknown, index 1 of the result is the view of the third.
    if (!view) continue;
    views.push_back(engine::Instantiate(view, &list));
    views.back()->SetRewardData(reward);
  }
  return views;
}

void RewardItemCurrencyContentUI::SetRewardData(const RewardItem& rewardItem) {
  amountRewardTextField->SetValue(std::to_string(rewardItem.Amount));
}

void RewardItemUnlockableItemContentUI::ShowIcon(engine::Image& image, const RewardItem& rewardItem) {
  const auto icon =
      UnlockItemTypeExtensions::GetItemIcon(rewardItem.ItemType, rewardItem.ItemID, image.color);
  image.sprite = engine::Assets::Get<engine::Sprite>(icon.Address());
}

void RewardItemCarDetailContentUI::SetRewardData(const RewardItem& rewardItem) {
  const Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(rewardItem.ItemID);
  // An ID that the bank doesn't know leaves the view as its template has it, since nothing has
  // been written yet.
  if (!detail) return;
  const ERarity rarity = detail->data.rarity;
  rewardIcon->sprite = engine::Assets::Get<engine::Sprite>(detail->icon.Address());
  // At most one of the three is switched on; a rarity outside them switches all three off. The
  // first entry spells out std::pair so that the braces after it take its type.
  for (const auto& [object, itsRarity] : {std::pair(rarityCommonObject, ERarity::Common),
                                          {rarityRareObject, ERarity::Rare},
                                          {rarityLegendaryObject, ERarity::Legendary}}) {
    if (object) object->SetActive(rarity == itsRarity);
  }
  if (amountRewardTextField) amountRewardTextField->SetValue(std::to_string(rewardItem.Amount));
  if (detailNameTextField) {
    const std::string name = detail->data.detailName.GetLocalizedText();
    const std::string type = engine::NameOf(detail->data.carType);
    // After the format come {0}, the localized name, {1}, the car type, and {2}, the degree. A
    // format of "{0} {2}" thus leaves the type out.
    detailNameTextField->SetValue(FormatOr(
        name, detailNameTextFormat, name,
        Localization::Localizer::Localize(Localization::Localizer::TextToLocalizationKey(type), type),
        RarityExtension::ToStringDegree(rarity)));
  }
}

}  // namespace Ortavia::Velodash
