/*
 * Turns a reward into what a window shows: one visible image with its sprite, and a text. Both
 * ways of initializing set the text and end in ShowImage, which remembers the type for
 * RewardPreviewType, hides the listed images and shows the one that fits. Plain rewards then take
 * their sprite from idSpritePairs by icon type, while unlockable items load their own from the
 * assets. A missing image or sprite is logged and the rest is still shown, but an unknown rarity
 * throws.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardItem.h"

#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/assets/Assets.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventRewardItem::IdSpritePair) {
  FIELD(iconType);
  FIELD(sprite);
}
REFLECT(MonthlyEventRewardItem::RewardTypeImagePair) {
  FIELD(rewardType);
  FIELD(image);
}
REFLECT(MonthlyEventRewardItem) {
  BASE(Component);
  FIELD(text);
  FIELD(idSpritePairs);
  FIELD(rewardTypeImages);
}

using Item = MonthlyEventRewardItem;

static void LogError(const std::string& message) {
  The::MiscLogger()->Error("[MonthlyEventRewardItem] " + message);
}

// Any size other than S and M gets the large chest.
static Item::IconType IconOf(LootboxChestSize size) {
  switch (size) {
    case LootboxChestSize::S:
      return Item::IconType::LootboxS;
    case LootboxChestSize::M:
      return Item::IconType::LootboxM;
    default:
      return Item::IconType::LootboxL;
  }
}
static Item::IconType IconOf(ERarity rarity) {
  switch (rarity) {
    case ERarity::Common:
      return Item::IconType::DetailCommon;
    case ERarity::Rare:
      return Item::IconType::DetailRare;
    case ERarity::Legendary:
      return Item::IconType::DetailLegendary;
  }
  // Unlike a chest size, a rarity outside the three has no substitute icon. By then Initialize has
  // already set the amount, but no image has been chosen.
  throw engine::RangeError("rarity " + std::to_string(int(rarity)));
}

void Item::Initialize(const DefaultMonthlyEventRewardConfig& rewardConfig) {
  // Loot boxes are dealt with here because they show the name of the chest instead of an amount.
  // Other rewards go on as a RewardItem.
  if (rewardConfig.monthlyEventRewardType != DefaultMonthlyEventRewardType::LootBox)
    return Initialize(rewardConfig.ToRewardItem());
  ShowIcon(RewardType::Lootbox, IconOf(rewardConfig.chestSize));
  ShowText(LootboxInfoPopup::NameOf(rewardConfig.chestSize));
}

void Item::Initialize(const RewardItem& rewardItem) {
  // Set first for all kinds; ShowItem later replaces it with the item's name.
  ShowText(std::to_string(rewardItem.Amount));
  switch (rewardItem.RewardItemType) {
    case ERewardItemType::Currency:
      return ShowIcon(RewardType::Currency, IconType::Currency);
    case ERewardItemType::PremiumCurrency:
      return ShowIcon(RewardType::PremiumCurrency, IconType::PremiumCurrency);
    case ERewardItemType::MonthlyEventCurrency:
      return ShowIcon(RewardType::MonthlyEventCurrency, IconType::MonthlyEventCurrency);
    case ERewardItemType::AdsSkipTicket:
      return ShowIcon(RewardType::AdTickets, IconType::AdTickets);
    case ERewardItemType::RandomCarDetail:
      return ShowIcon(RewardType::Detail, IconOf(rewardItem.CarDetailRarity));
    case ERewardItemType::UnlockableItem:
      return ShowItem(rewardItem);
    case ERewardItemType::Booster:
      if (rewardItem.BoosterType == EBoosterType::Nitro) return ShowIcon(RewardType::Nitro, IconType::Nitro);
      if (rewardItem.BoosterType == EBoosterType::Shield)
        return ShowIcon(RewardType::Shield, IconType::Shield);
      LogError("ToRewardType: Unsupported Booster Type " + engine::NameOf(rewardItem.BoosterType));
      break;
    default:
      LogError("ToRewardType: Unsupported Reward Item Type " + engine::NameOf(rewardItem.RewardItemType));
  }
  // Only unsupported kinds get here, after the log entry. The currency image appears with whatever
  // sprite it already has, next to the amount, and RewardPreviewType answers Currency.
  ShowImage(RewardType::Currency);
}

void Item::ShowItem(const RewardItem& item) {
  const auto typeOf = [&] {
    switch (item.ItemType) {
      case EUnlockableItemType::Car:
        return RewardType::Car;
      case EUnlockableItemType::Tire:
        return RewardType::Tire;
      case EUnlockableItemType::Skin:
        return RewardType::Skin;
      case EUnlockableItemType::Neon:
        return RewardType::Neon;
      default:
        LogError("ToRewardType: Unsupported Unlockable Item Type " + engine::NameOf(item.ItemType));
        // The item still shows its own name and picture, only in the currency image.
        return RewardType::Currency;
    }
  };
  // Comes before the image is looked up, so the name is shown even if no image is set up for the
  // type.
  ShowText(UnlockItemTypeExtensions::GetLocalizedItemName(item.ItemType, item.ItemID));
  const engine::Ref<engine::Image> image = ShowImage(typeOf());
  if (!image) return;
  const auto icon = UnlockItemTypeExtensions::GetItemIcon(item.ItemType, item.ItemID, image->color);
  if (const auto sprite = engine::Assets::Get<engine::Sprite>(icon.Address())) {
    // If the sprite isn't found, the image stays visible with the sprite it had.
    image->sprite = sprite;
  } else {
    LogError(engine::Format("GetSpriteForCustomization: Sprite for {0} with ID {1} not found",
                            engine::NameOf(item.ItemType), item.ItemID));
  }
}

void Item::ShowIcon(RewardType type, IconType icon) {
  const engine::Ref<engine::Image> image = ShowImage(type);
  if (!image) return;
  // ShowItem hands this same field to GetItemIcon, so an icon must not rely on the color left from
  // an earlier reward.
  image->color = engine::Color(1);
  // The first entry for an icon wins; later duplicates are never reached.
  auto found = std::ranges::find(idSpritePairs, icon, &IdSpritePair::iconType);
  if (found != idSpritePairs.end()) {
    image->sprite = found->sprite;
  } else {
    LogError(engine::Format("GetSpriteByIconType: Sprite for {0} not found", engine::NameOf(icon)));
  }
}

engine::Ref<engine::Image> Item::ShowImage(RewardType type) {
  // Kept before the search, so RewardPreviewType gives the type asked for even when it has no
  // image.
  rewardPreviewType_ = type;
  // Hiding must come before showing, since types may share an image. If Nitro and Shield use the
  // same one, it is hidden twice and then shown; hiding the others afterwards would make it vanish
  // again.
  for (const RewardTypeImagePair& pair : rewardTypeImages) SetSeen(pair.image, false);
  auto found = std::ranges::find(rewardTypeImages, type, &RewardTypeImagePair::rewardType);
  if (found == rewardTypeImages.end()) {
    LogError(engine::Format("GetImageByRewardType: Image for {0} not found", engine::NameOf(type)));
    // All listed images are hidden now, and callers have to check for null before they touch the
    // sprite.
    return nullptr;
  }
  SetSeen(found->image, true);
  return found->image;
}

void Item::ShowText(const std::string& value) {
  SetSeen(text, true);
  if (text) text->SetValue(value);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
