/*
 * Builds the names that rewards carry in reports, from RewardItem or from a battle pass prize.
 * Both overloads switch on the kind of reward and join its text to a prefix or to the name of the
 * concrete item. They read the passed settings and the game's item data and change nothing.
 */
#include "Sources/Analytics/AnalyticNameExtension.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItem.h"

using engine::NameOf;
using namespace Ortavia::Velodash;

namespace Ortavia::Analytics::Velodash {

/// As the movements of items name it.
static std::string NameOfDetail(int id) {
  const auto detail = The::CarDetailsBank()->GetItemT(id);
  // An id that the bank doesn't hold gives an empty name, so the caller's result then begins with
  // the underscore.
  return detail ? detail->data.detailName.defaultText + "_" + NameOf(detail->data.rarity) : "";
}

std::string AnalyticNameExtension::ToAnalyticName(const RewardItem& rewardItem) {
  const std::string type(NameOf(rewardItem.RewardItemType));
  switch (rewardItem.RewardItemType) {
    case ERewardItemType::Currency:
      return "Soft_" + type;
    case ERewardItemType::PremiumCurrency:
      return "Hard_" + type;
    // Here the suffix is the kind of item, not the reward type: the reward type alone would not
    // tell which sort of item was unlocked.
    case ERewardItemType::UnlockableItem:
      return UnlockItemTypeExtensions::GetItemName(rewardItem.ItemType, rewardItem.ItemID) + "_" +
             std::string(NameOf(rewardItem.ItemType));
    case ERewardItemType::Booster:
      return std::string(NameOf(rewardItem.BoosterType)) + "_" + type;
    case ERewardItemType::CarDetail:
      return NameOfDetail(rewardItem.ItemID) + "_" + type;
    case ERewardItemType::AdsSkipTicket:
      return type;
    default:
      // A reward type without a case of its own ends here, so a new type needs a case before
      // reports can tell it apart.
      return "Undefined";
  }
}
std::string AnalyticNameExtension::ToAnalyticName(const BattlePassPrizeSettings& settings) {
  const std::string type(NameOf(settings.BattlePassPrizeType));
  switch (settings.BattlePassPrizeType) {
    case EBattlePassPrizeType::Currency:
      return "Soft_" + type;
    case EBattlePassPrizeType::PremiumCurrency:
      return "Hard_" + type;
    case EBattlePassPrizeType::Customization:
      return UnlockItemTypeExtensions::GetItemName(settings.CustomizationType, settings.CustomizationItemId) +
             "_UnlockableItem";
    case EBattlePassPrizeType::Booster:
      return std::string(NameOf(settings.BoosterType)) + "_" + type;
    case EBattlePassPrizeType::AdsSkipTicket:
      return type;
    default:
      return "Undefined";
  }
}

}  // namespace Ortavia::Analytics::Velodash
