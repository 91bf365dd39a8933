/*
 * Registers the records of the battle pass for reflection, checks them for values that a season
 * can't work with, and turns a prize into the general RewardItem. Each RefuseFaults looks at its
 * own record alone. The prize has no rules of its own: it is converted first, and the result is
 * checked as a reward item.
 */
#include "Sources/game/Parameters/BattlePassParameters.h"

#include "Sources/game/RewardItems/ConfigFaults.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

REFLECT(BattlePassPrizeSettings) {
  FIELD(BattlePassPrizeType);
  FIELD(Amount);
  FIELD(CustomizationType);
  FIELD(CustomizationItemId);
  FIELD(BoosterType);
  FIELD(PrizeContentPrefabAssetReference);
}
REFLECT(BattlePassStageSettings::StageInPopupData) {
  FIELD(ShowStageInPopup);
  FIELD(ShowStageInPopupPriority);
}
REFLECT(BattlePassStageSettings) {
  FIELD(Exp);
  FIELD(UnlockCost);
  FIELD(StageInPopup);
  FIELD(PremiumPrizeSettings);
  FIELD(FreePrizeSettings);
}
REFLECT(BattlePassSeasonSettings) {
  FIELD(ProductStoreName);
  FIELD(ProductStoreRewardType);
  FIELD(stages);
}
REFLECT(BattlePassData) {
  FIELD(NumberOfCompleteLevelsRequiredToUnlockBattlePass);
  FIELD(PassXpRewardsLevelFinish);
  FIELD(PassXpRewardBossLevelFinish);
  FIELD(SeasonDurationInSeconds);
  FIELD(IsBattlepassEnabled);
  FIELD(BattlePassSeasons);
}
REFLECT(BattlePassParameters) {
  BASE(Asset);
  FIELD(tutorialBGColor);
  FIELD(data);
}

// A prize type outside the enum already throws in ToRewardItem, before the check of the reward
// item runs.
void BattlePassPrizeSettings::RefuseFaults() const { RefuseFaulty(ToRewardItem()); }
// 0 is allowed for both, so a stage may need no experience or cost nothing; -1 in either is
// refused.
void BattlePassStageSettings::RefuseFaults() const {
  Refuse(Exp < 0 || UnlockCost < 0, "a stage for less than 0");
}
// Players would go through one season after another without a prize.
void BattlePassSeasonSettings::RefuseFaults() const { Refuse(stages.empty(), "a season without stages"); }
// The default of 2592000 seconds, which is 30 days, passes; 0 and negative lengths don't.
void BattlePassData::RefuseFaults() const {
  Refuse(SeasonDurationInSeconds <= 0, "seasons that are over when they begin");
}

// Copies just the fields that the type needs. The others keep the defaults of RewardItem, so a
// leftover BoosterType in a currency prize has no effect.
RewardItem BattlePassPrizeSettings::ToRewardItem() const {
  switch (BattlePassPrizeType) {
    case EBattlePassPrizeType::Currency:
      return {.RewardItemType = ERewardItemType::Currency, .Amount = Amount};
    case EBattlePassPrizeType::PremiumCurrency:
      return {.RewardItemType = ERewardItemType::PremiumCurrency, .Amount = Amount};
    case EBattlePassPrizeType::Customization:
      // Amount is left out here: the item is named by its type and its ID.
      return {.RewardItemType = ERewardItemType::UnlockableItem,
              .ItemType = CustomizationType,
              .ItemID = CustomizationItemId};
    case EBattlePassPrizeType::Booster:
      return {.RewardItemType = ERewardItemType::Booster, .BoosterType = BoosterType, .Amount = Amount};
    case EBattlePassPrizeType::AdsSkipTicket:
      return {.RewardItemType = ERewardItemType::AdsSkipTicket, .Amount = Amount};
  }
  // Reached when the stored number matches no case: a type of 7 ends in "no prize of type 7".
  throw engine::RangeError(engine::Format("no prize of type {0}", int(BattlePassPrizeType)));
}

}  // namespace Ortavia::Velodash
