/*
 * Maps a kind of item and an id to the right bank and reads icon, name, cost or unlock source from
 * the item's own class. The switch on the kind picks the bank, and With fetches the item and hands
 * it to a small function, so a missing item fails in one place. GetUnlockSource does more than
 * read: it adjusts the bank's answer to the battle pass, the garage layout and the special offer.
 * Nothing is cached, so answers follow the current profile and season.
 */
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

// Being noreturn lets the functions that end with this call go without a return value.
[[noreturn]] static void ThrowUnknown(Type type) {
  throw engine::RangeError("itemType: " + engine::NameOf(type));
}

/// Calls it with the item of its own class, and throws for one that the bank lacks, which is logged.
template <class Bank, class Use>
static auto With(const Ref<Bank>& bank, int id, Use use) {
  auto item = bank->GetItemT(id);
  if (!item) throw engine::KeyError(engine::Format("no item {0} in {1}", id, engine::TypeOf(*bank).name));
  return use(*item);
}
// Covers the four kinds that have a cost. The function passed in must accept the item class of
// each bank and return the same type for all of them, or the deduced return type won't compile.
template <class Use>
static auto WithPriced(Type type, int id, Use use) {
  switch (type) {
    case Type::Car:
      return With(The::CarBank(), id, use);
    case Type::Tire:
      return With(The::CarTiresBank(), id, use);
    case Type::Skin:
      return With(The::CarSkinsBank(), id, use);
    case Type::Neon:
      return With(The::CarNeonsBank(), id, use);
    default:
      ThrowUnknown(type);
  }
}

UnlockedItemData& UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(Type type) {
  return The::PlayerProfile()->GetUnlockedItemData(type);
}

Ref<IDataBank> UnlockItemTypeExtensions::GetDataBank(Type type) {
  switch (type) {
    case Type::Car:
      return The::CarBank();
    case Type::Tire:
      return The::CarTiresBank();
    case Type::Skin:
      return The::CarSkinsBank();
    case Type::Neon:
      return The::CarNeonsBank();
    case Type::ProfileAvatar:
      return The::PlayerAccountBank()->avatars;
    case Type::ProfileFrame:
      return The::PlayerAccountBank()->frames;
  }
  // Reached only by a value outside the listed kinds.
  return nullptr;
}

template <class Fits>
static std::vector<int> Ids(Type type, Fits fits) {
  std::vector<int> ids;
  // The kind must be one that GetDataBank knows, since the bank is used without a test.
  for (const Ref<IDataBankItem>& item : UnlockItemTypeExtensions::GetDataBank(type)->Items()) {
    if (fits(*item)) ids.push_back(item->ID());
  }
  return ids;
}
std::vector<int> UnlockItemTypeExtensions::GetAllUnlockedItemIds(Type type) {
  const UnlockedItemData& owned = GetPlayerProfileUnlockedItemsData(type);
  return Ids(type, [&](const IDataBankItem& item) { return owned.IsReceived(item.ID()); });
}
std::vector<int> UnlockItemTypeExtensions::GetAllLockedItemIds(Type type,
                                                               std::optional<EUnlockSource> source) {
  const UnlockedItemData& owned = GetPlayerProfileUnlockedItemsData(type);
  return Ids(type, [&](const IDataBankItem& item) {
    // The filter compares with the source stored in the bank, not with the adjusted one from
    // GetUnlockSource. A car stored as Shop is found under Shop even while GetUnlockSource reports
    // SpecialOffer.
    return !owned.IsReceived(item.ID()) && (!source || item.UnlockSource() == *source);
  });
}

engine::AssetRef<engine::Sprite> UnlockItemTypeExtensions::GetItemIcon(Type itemType, int itemID,
                                                                       engine::Color& color) {
  // Set first, so that cars, avatars and frames, which have no tint of their own here, don't leave
  // the caller with the colour of an earlier icon.
  color = engine::Color();
  // The comma sets the caller's colour on the way and then yields the icon.
  auto cosmetic = [&](auto& item) { return color = item.iconColor, item.icon; };
  switch (itemType) {
    case Type::Car:
      return With(The::CarBank(), itemID, [](const Car& car) { return car.BaseTier()->icon; });
    case Type::Tire:
      return With(The::CarTiresBank(), itemID, cosmetic);
    case Type::Skin:
      return With(The::CarSkinsBank(), itemID, cosmetic);
    case Type::Neon:
      return With(The::CarNeonsBank(), itemID, cosmetic);
    case Type::ProfileAvatar:
      return With(The::PlayerAccountBank()->avatars, itemID, [](auto& avatar) { return avatar.sprite; });
    case Type::ProfileFrame:
      return With(The::PlayerAccountBank()->frames, itemID, [](auto& frame) { return frame.background; });
  }
  ThrowUnknown(itemType);
}

static LocalizedText NameOfItem(Type itemType, int itemId) {
  auto name = [](const IDataBankItem& item) { return item.LocalizedName(); };
  switch (itemType) {
    // Avatars and frames have names but no cost, so they are handled before WithPriced, which
    // would throw for them.
    case Type::ProfileAvatar:
      return With(The::PlayerAccountBank()->avatars, itemId, name);
    case Type::ProfileFrame:
      return With(The::PlayerAccountBank()->frames, itemId, name);
    default:
      return WithPriced(itemType, itemId, name);
  }
}
std::string UnlockItemTypeExtensions::GetItemName(Type itemType, int itemId) {
  return NameOfItem(itemType, itemId).defaultText;
}
std::string UnlockItemTypeExtensions::GetLocalizedItemName(Type itemType, int itemId) {
  return NameOfItem(itemType, itemId).GetLocalizedText();
}

// Throws for avatars and frames, so callers that may hold one must test the kind first.
Currency UnlockItemTypeExtensions::GetItemCost(Type itemType, int itemId) {
  return WithPriced(itemType, itemId, [](auto& item) { return item.CostCurrency(); });
}

ECurrencyOutcomeSource UnlockItemTypeExtensions::GetCurrencyOutcomeSource(Type type) {
  switch (type) {
    case Type::Tire:
      return ECurrencyOutcomeSource::TireUnlock;
    case Type::Skin:
      return ECurrencyOutcomeSource::SkinUnlock;
    case Type::Neon:
      return ECurrencyOutcomeSource::NeonUnlock;
    case Type::ProfileAvatar:
      return ECurrencyOutcomeSource::ProfileAvatarUnlock;
    case Type::ProfileFrame:
      return ECurrencyOutcomeSource::ProfileFrameUnlock;
    // Any kind not listed counts as a car, including unknown ones.
    default:
      return ECurrencyOutcomeSource::CarUnlock;
  }
}

// The garage's second layout has two cars of its own, which change hands when their season is over.
constexpr int offerCarAfterSeason = 30, shopCarAfterSeason = 31;

// Gives the bank's source, except for the two cars above in the VariantB garage. While their
// season runs they keep that source too; afterwards car 30 moves to SpecialOffer and car 31 to
// Shop.
static EUnlockSource CarSource(int carId) {
  Ref<Car> car = The::CarBank()->GetItemT(carId);
  Ref<RewardsAndProgressionGameParameters> parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  // Missing parameters count as the ordinary layout, so the bank's source is used.
  bool changesHands = (carId == offerCarAfterSeason || carId == shopCarAfterSeason) && parameters &&
                      parameters->data.GarageTypeSelector().UsedType() == EGarageType::VariantB;
  if (!changesHands) {
    if (!car) throw engine::KeyError(engine::Format("no car {0}", carId));
    return car->UnlockSource();
  }
  const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
  // Without the manager it can't be told whether the season is over, so the car is reported as
  // unavailable.
  if (!battlePass || !car) return EUnlockSource::Unavailable;
  // Over if the car itself has left the pass, or if the current season has started but the pass or
  // the season is not available. A season that hasn't started is not over by the second test.
  bool isOver = battlePass->IsBattlePassCarNoLongerAvailable(carId) ||
                (battlePass->SeasonIsBeenStarted(battlePass->CurrentSeasonIndex()) &&
                 !(battlePass->IsBattlePassAvailableNoSync() && battlePass->IsCurrentSeasonAvailable()));
  if (!isOver) return car->UnlockSource();
  return carId == offerCarAfterSeason ? EUnlockSource::SpecialOffer : EUnlockSource::Shop;
}

// Works in two steps: the bank's source first, with CarSource for cars, then the changes that
// apply to every kind. Car 31 after its season comes out of the first step as Shop, and the second
// can still turn it into SpecialOffer.
EUnlockSource UnlockItemTypeExtensions::GetUnlockSource(Type itemType, int itemId) {
  auto raw = [](const IDataBankItem& item) { return item.UnlockSource(); };
  EUnlockSource source;
  switch (itemType) {
    case Type::Car:
      source = CarSource(itemId);
      break;
    case Type::ProfileAvatar:
      source = With(The::PlayerAccountBank()->avatars, itemId, raw);
      break;
    case Type::ProfileFrame:
      source = With(The::PlayerAccountBank()->frames, itemId, raw);
      break;
    default:
      source = WithPriced(itemType, itemId, raw);
  }
  if (source == EUnlockSource::BattlePass) {
    const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
    // An item of the pass moves to the special offer when there is no manager or no available
    // season.
    return battlePass && battlePass->IsCurrentSeasonAvailable() ? source : EUnlockSource::SpecialOffer;
  }
  if (source == EUnlockSource::Shop) {
    // Has is asked and not IsActive, so an item that the offer gives only later already leaves the
    // shop. An ItemSource for SpecialOffer must exist, as the result of Of is used directly.
    return ItemSource::Of(EUnlockSource::SpecialOffer)->Has(itemType, itemId) ? EUnlockSource::SpecialOffer
                                                                              : source;
  }
  return source;
}

bool UnlockItemTypeExtensions::IsCosmetic(Type type) {
  return type == Type::Tire || type == Type::Skin || type == Type::Neon;
}
UnlockableItemsTypeUnlockPriorityOverridesData* UnlockItemTypeExtensions::GetItemsUnlockPriorityOverridesData(
    Type type) {
  return The::PlayerProfile()
      ->UnlockableItemsUnlockPriorityOverridesData()
      .GetUnlockableItemsTypeUnlockPriorityOverridesData(type);
}

std::string RarityExtension::ToStringDegree(ERarity rarity) {
  switch (rarity) {
    case ERarity::Common:
      return "I";
    case ERarity::Rare:
      return "II";
    case ERarity::Legendary:
      return "III";
  }
  // A value outside the three rarities gives an empty text, not an error.
  return "";
}

}  // namespace Ortavia::Velodash
