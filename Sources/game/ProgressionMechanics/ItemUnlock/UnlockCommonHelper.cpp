/*
 * Decides who has an item and carries out receiving, buying and selecting it. The state lives in
 * the player's profile, and kinds, costs and sources are read through UnlockItemTypeExtensions. A
 * purchase runs from TryPurchaseItem through the price check and the spending to ReceiveItem,
 * which marks the item, may select it, saves the profile and raises the event. The car offer is
 * worked out afresh from the car bank at each call, and questions about a feature go to the
 * ItemSource found for the item's source.
 */
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/ItemEvents.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Items = UnlockItemTypeExtensions;
using Type = EUnlockableItemType;
using Source = EUnlockSource;

// ---- Having ----

bool UnlockCommonHelper::IsUnlocked(Type itemType, int id) {
  return Items::GetPlayerProfileUnlockedItemsData(itemType).IsUnlocked(id);
}
bool UnlockCommonHelper::IsReceived(Type itemType, int id) {
  return Items::GetPlayerProfileUnlockedItemsData(itemType).IsReceived(id);
}

// Calls itself for the cosmetics of a car. These are never cars themselves, so the recursion ends
// after one level.
void UnlockCommonHelper::ReceiveItem(Type itemType, int itemId, Source unlockSource,
                                     EItemUnlockCurrencySource itemUnlockCurrencySource,
                                     bool selectReceivedItem, bool sendReceiveEvent) {
  // Marks the item and tests for a repeat in one call. When a car comes with a cosmetic that the
  // player has already, only the nested call stops here, and the car's own receipt goes on.
  if (!Items::GetPlayerProfileUnlockedItemsData(itemType).UnlockAndReceive(itemId)) {
    engine::LogError(engine::Format("Item was already received: {0} {1}", itemId, engine::NameOf(itemType)));
    return;
  }
  // Selecting comes after the item is marked as received, since only the player's own items can be
  // selected, and before the save, so that the profile is written with the new selection.
  if (selectReceivedItem) SelectItem(itemType, itemId);
  The::PlayerProfile()->Save();
  if (Ref<Car> car = itemType == Type::Car ? The::CarBank()->GetItemT(itemId) : nullptr) {
    // The cosmetics take the car's unlock source but count as free, and they are selected only if
    // the car is. Their events are sent even when sendReceiveEvent is false for the car, and come
    // before the car's own event.
    auto receive = [&](Type type, auto item) {
      if (!item) return;
      ReceiveItem(type, item->ID(), unlockSource, EItemUnlockCurrencySource::Free, selectReceivedItem, true);
      ViewItem(type, item->ID());  // on its car
    };
    receive(Type::Skin, car->ConnectedSkin());
    receive(Type::Tire, car->ConnectedTire());
    receive(Type::Neon, car->ConnectedNeon());
  }
  if (sendReceiveEvent) {
    The::ItemEvents()->ItemReceived.Invoke(itemId, itemType, unlockSource, itemUnlockCurrencySource);
  }
}

void UnlockCommonHelper::UnlockItem(Type itemType, int id) {
  Items::GetPlayerProfileUnlockedItemsData(itemType).Unlock(id);
  // Listeners run before the profile is saved, so what they change in it is part of that save.
  The::ItemEvents()->ItemUnlocked.Invoke(id, itemType);
  The::PlayerProfile()->Save();
}

bool UnlockCommonHelper::SelectItem(Type itemType, int id) {
  UnlockedItemData& owned = Items::GetPlayerProfileUnlockedItemsData(itemType);
  // An item that is selected already counts as success, but raises no event, so listeners hear
  // only of real changes.
  if (owned.SelectedId() == id) return true;
  if (!owned.TrySelect(id)) return false;
  The::ItemEvents()->ItemSelected.Invoke(id, itemType);
  return true;
}

void UnlockCommonHelper::ViewItem(Type itemType, int itemId) {
  UnlockedItemData& owned = Items::GetPlayerProfileUnlockedItemsData(itemType);
  // An item that is still marked as new goes on to View even if it was viewed before. Once it is
  // viewed and no longer new, repeated calls raise no event. Nothing is saved here.
  if (owned.IsViewed(itemId) && !owned.IsNew(itemId)) return;
  owned.View(itemId);
  The::ItemEvents()->ItemViewed.Invoke(itemId, itemType);
}

// ---- Buying ----

static bool IsPremiumCar(Type itemType, int itemId) {
  // The bank is asked only for cars, because the ids of other kinds belong to other banks.
  Ref<Car> car = itemType == Type::Car ? The::CarBank()->GetItemT(itemId) : nullptr;
  return car && car->data.isPremium;
}

// Premium through either of two ways: the feature that gives the item says so, or the car's own
// data does. An item whose source has no feature can therefore be premium only as a car.
bool UnlockCommonHelper::IsPremium(Type itemType, int itemId) {
  const ItemSource* feature = ItemSource::Of(Items::GetUnlockSource(itemType, itemId));
  return (feature && feature->IsPremium()) || IsPremiumCar(itemType, itemId);
}

int UnlockCommonHelper::GetPremiumCost(Type itemType, int itemId) {
  if (itemType != Type::Car || !IsPremium(itemType, itemId)) return 0;
  return The::CarBank()->GetItemT(itemId)->data.costPremium;
}

// Checks the main cost first and the gems second, and reports the first that falls short. Take a
// premium car at 5000 money and 40 gems: with 4000 money the answer is Money and 5000, whatever
// the gems; with 6000 money and 25 gems it is Premium and 40; with 6000 and 40 it is enough, and
// the answer is Money and 5000.
UnlockCommonHelper::Price UnlockCommonHelper::IsEnoughCurrencyToPurchase(Type itemType, int itemId) {
  Ref<PlayerProfile> profile = The::PlayerProfile();
  Currency cost = Items::GetItemCost(itemType, itemId);
  Price price{false, cost.Type, cost.Value, EItemUnlockCurrencySource::Free};
  int balance = 0;
  switch (cost.Type) {
    case ECurrencyType::MonthlyEventCurrency:
      price.source = EItemUnlockCurrencySource::MonthlyEvent;
      balance = profile->MonthlyEventCurrency();
      break;
    case ECurrencyType::AdsWatches:
      price.source = EItemUnlockCurrencySource::Ads;
      // The balance here is the number of ads watched for this very item, so progress on one item
      // doesn't count for another.
      balance = profile->GetUnlockedItemData(itemType).GetAdWatches(itemId);
      break;
    case ECurrencyType::Money:
      price.source = EItemUnlockCurrencySource::SoftCurrency;
      balance = profile->CurrencyAmount();
      break;
    default:
      engine::LogError("currency not supported " + engine::NameOf(cost.Type));
      return price;
  }
  // A balance equal to the cost is enough, so an item that costs 0 passes with a balance of 0.
  if (balance < cost.Value) return price;
  const int gems = GetPremiumCost(itemType, itemId);
  if (gems > 0 && profile->PremiumCurrencyAmount() < gems) {
    // Only currency and amount change to gems. The source still names the main currency.
    price.currency = ECurrencyType::Premium;
    price.amount = gems;
    return price;
  }
  price.isEnough = true;
  return price;
}

// The price check must come before the spending, because the results of the spending calls are not
// read. A source given by the caller replaces the one worked out for the item, both for the
// bookkeeping of the currency and for the receive event.
bool UnlockCommonHelper::TryPurchaseItem(Type itemType, int itemId, std::optional<Source> unlockSource) {
  if (IsReceived(itemType, itemId)) return false;
  Source source = unlockSource ? *unlockSource : Items::GetUnlockSource(itemType, itemId);
  Price price = IsEnoughCurrencyToPurchase(itemType, itemId);
  if (!price.isEnough) return false;

  Ref<PlayerProfile> profile = The::PlayerProfile();
  // A price in watched ads matches neither branch, so no balance is reduced for it here.
  if (price.currency == ECurrencyType::Money) {
    profile->TrySpendCurrency(
        price.amount, source == Source::GarageMonthlyEvent ? ECurrencyOutcomeSource::GarageMonthlyEventOffers
                      : source == Source::Supply           ? ECurrencyOutcomeSource::MonthlyEventSupplySoft
                                                           : Items::GetCurrencyOutcomeSource(itemType));
  } else if (price.currency == ECurrencyType::MonthlyEventCurrency) {
    using Outcome = EMonthlyEventCurrencyOutcomeSource;
    profile->TrySpendMonthlyEventCurrency(
        price.amount, source == Source::GarageMonthlyEvent ? Outcome::GarageMonthlyEventOffer
                      : source == Source::Supply           ? Outcome::MonthlyEventSupplyMthCurrency
                                                           : Outcome::MonthlyEventOverConversion);
  }
  // Runs whatever the main currency was. The amount is 0 unless the item is a premium car with a
  // cost in gems.
  profile->TrySpendPremiumCurrency(GetPremiumCost(itemType, itemId),
                                   EPremiumCurrencyOutcomeSource::CarPurchase);
  // Splits the garage source by the currency that paid, for the receive event. It has to stay
  // below the spending, which still compares with GarageMonthlyEvent.
  if (source == Source::GarageMonthlyEvent) {
    if (price.currency == ECurrencyType::Money) source = Source::MonthlyEventGarageSoft;
    if (price.currency == ECurrencyType::MonthlyEventCurrency) source = Source::MonthlyEventGarageMthCurrency;
  }
  ReceiveItem(itemType, itemId, source, price.source);
  return true;
}

ECurrencyOutcomeSource UnlockCommonHelper::GetOutcomeSourceByUnlockableItemType(Type itemType) {
  // GetCurrencyOutcomeSource falls back to CarUnlock for kinds it doesn't list, so the kind is
  // tested first. Avatars and frames give Undefined here, though that method has values for them.
  bool hasOne = itemType == Type::Car || Items::IsCosmetic(itemType);
  return hasOne ? Items::GetCurrencyOutcomeSource(itemType) : ECurrencyOutcomeSource::Undefined;
}

// ---- Tiers of cars ----

Ref<CarTier> UnlockCommonHelper::GetCarTier(int carId, int tier) {
  return The::CarBank()->GetCarTier(carId, tier);
}
Ref<CarTier> UnlockCommonHelper::GetCurrentCarTierOf(int carId) {
  return GetCarTier(carId, UpgradeCarHelper::GetCarTierLevelCurrent(carId));
}
Ref<CarTier> UnlockCommonHelper::GetCarTierCurrent() {
  // The selected car at the level it has reached now.
  return GetCurrentCarTierOf(The::PlayerProfile()->SelectedCarID());
}

// ---- The offer of a new car ----

bool UnlockCommonHelper::IsCarCanBeOfferedInShop(const Car& car) {
  if (IsReceived(Type::Car, car.ID())) return false;
  if (car.UnlockSource() == Source::Shop) return true;
  return car.UnlockSource() == Source::BattlePass && The::BattlePassManager() &&
         The::BattlePassManager()->IsBattlePassCarNoLongerAvailable(car.ID());
}

std::vector<int> UnlockCommonHelper::GetLockedCarIdsForShop() {
  std::vector<int> regular, premium;
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    if (IsCarCanBeOfferedInShop(*car))
      (IsPremium(Type::Car, car->ID()) ? premium : regular).push_back(car->ID());
  }
  // Takes the first of each kind in the bank's order. Regular 4, 7, 9 with premium 12 gives 4 and
  // 12; regular 4, 7, 9 alone gives 4 and 7; with neither kind the list is empty.
  std::vector<int> ids = !regular.empty() && !premium.empty() ? std::vector{regular[0], premium[0]}
                         : regular.empty()                    ? premium
                                                              : regular;
  // The guard matters, since resize would fill a shorter list up with zeros, which would pass for
  // car ids.
  if (ids.size() > 2) ids.resize(2);
  return ids;
}

bool UnlockCommonHelper::IsCarInCarOffer(Type itemType, int itemId) {
  // While there is a car to offer for a spec upgrade, the offer of a new car doesn't count.
  // GetCarOfOffer follows the same rule.
  if (itemType != Type::Car || UpgradeCarHelper::SelectCarForSpecUpgrade()) return false;
  std::vector<int> ids = GetLockedCarIdsForShop();
  return std::ranges::find(ids, itemId) != ids.end();
}

Ref<Car> UnlockCommonHelper::GetCarOfOffer(Type itemType, int itemId) {
  if (UpgradeCarHelper::SelectCarForSpecUpgrade()) return nullptr;
  for (int carId : GetLockedCarIdsForShop()) {
    Ref<Car> car = The::CarBank()->GetItemT(carId);
    // A car matches by its own id, and any other kind through the car that it is connected to.
    if (itemType == Type::Car ? carId == itemId : car->HasConnectedItem(itemType, itemId)) return car;
  }
  return nullptr;
}

// ---- Items that a feature gives ----

bool UnlockCommonHelper::IsSpecialBuyMethodForItem(Type itemType, int itemId,
                                                   std::optional<Source> unlockSource) {
  // The car offer and the season offer win over the feature: an item in either of them is not
  // special, even if its source has an ItemSource.
  if (GetCarOfOffer(itemType, itemId) || IsItemPartOfSeasonOffer(itemType, itemId)) return false;
  return ItemSource::Of(unlockSource ? *unlockSource : Items::GetUnlockSource(itemType, itemId)) != nullptr;
}

bool UnlockCommonHelper::IsItemPartOfSeasonOffer(Type itemType, int itemId) {
  // The test of the kind must come before the cost, because GetItemCost throws for avatars and
  // frames.
  return Items::GetUnlockSource(itemType, itemId) == Source::MonthlyEvent &&
         (itemType == Type::Car || Items::IsCosmetic(itemType)) &&
         Items::GetItemCost(itemType, itemId).Type == ECurrencyType::MonthlyEventCurrency;
}

bool UnlockCommonHelper::IsItemInActiveEvent(Type itemType, int itemId) {
  const Source source = Items::GetUnlockSource(itemType, itemId);
  // The car offer is answered by this class itself, before any ItemSource is looked up.
  if (source == Source::CarsOfferScreen) return IsCarInCarOffer(itemType, itemId);
  const ItemSource* feature = ItemSource::Of(source);
  return feature && feature->IsActive(itemType, itemId);
}

bool UnlockCommonHelper::IsInCurrentMonthlyEvent(Type itemType, int itemId) {
  const Ref<MonthlyEvent::IMonthlyEventService>& service = The::MonthlyEventService();
  // Without a service or a running event, nothing is in the current event.
  Ref<MonthlyEvent::MonthlyEvent> event = service ? service->CurrentEvent() : nullptr;
  return event && event->IsUnlockableInRewards(itemType, itemId);
}
// Looks only at the source, so it can be true with no event running, unlike
// IsInCurrentMonthlyEvent.
bool UnlockCommonHelper::IsSeason(Type itemType, int itemId) {
  const Source source = Items::GetUnlockSource(itemType, itemId);
  return source == Source::MonthlyEvent || source == Source::Supply ||
         source == Source::MonthlyEventSpecialOffer;
}

std::optional<LocalizedText> UnlockCommonHelper::TryGetLocaleByUnlockType(Type itemType, int itemId) {
  const Source source = Items::GetUnlockSource(itemType, itemId);
  // The label of a feature comes first, so the texts below are used only for sources without an
  // ItemSource. Sources not listed there give no text.
  if (const ItemSource* feature = ItemSource::Of(source)) return feature->Label();
  switch (source) {
    case Source::Shop:
      return LocalizedText("max_upgrade", "Max upgrade");
    case Source::Progress:
      return LocalizedText("progress", "Progress");
    case Source::Chest:
      return LocalizedText("lottery", "Lottery");
    default:
      return {};
  }
}

// ---- Queues of rewards ----

template <class Rewards>
static int MaxPriority(const Rewards& rewards, bool withOverrides) {
  // Starts from the number of rewards, which overrides can raise but never lower. For 12 rewards,
  // overrides of 5 and 20 give 20, while 5 and 8 leave 12.
  int max = int(rewards.size());
  if (!withOverrides) return max;
  for (const auto& reward : rewards) {
    auto* overrides = Items::GetItemsUnlockPriorityOverridesData(reward.ItemType);
    // A kind may have no overrides at all, and a reward without one counts as 0, which can't
    // exceed the starting value.
    if (overrides) max = std::max(max, overrides->TryGetUnlockPriorityOverride(reward.ItemID).value_or(0));
  }
  return max;
}
int UnlockCommonHelper::GetMaxUnlockPriorityOfProgressUnlockableItems(bool withOverrides) {
  return MaxPriority(ParametersOf<RewardsAndProgressionGameParameters>()->data.ProgressRewards,
                     withOverrides);
}
int UnlockCommonHelper::GetMaxUnlockPriorityOfChestUnlockableItems(bool withOverrides) {
  return MaxPriority(ParametersOf<RewardsAndProgressionGameParameters>()->data.ChestRewards, withOverrides);
}

}  // namespace Ortavia::Velodash
