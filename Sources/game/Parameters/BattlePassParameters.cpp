#include "Sources/game/Parameters/BattlePassParameters.h"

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

RewardItem BattlePassPrizeSettings::ToRewardItem() const {
  switch (BattlePassPrizeType) {
    case EBattlePassPrizeType::Currency:
      return {.RewardItemType = ERewardItemType::Currency, .Amount = Amount};
    case EBattlePassPrizeType::PremiumCurrency:
      return {.RewardItemType = ERewardItemType::PremiumCurrency, .Amount = Amount};
    case EBattlePassPrizeType::Customization:
      return {.RewardItemType = ERewardItemType::UnlockableItem,
              .ItemType = CustomizationType,
              .ItemID = CustomizationItemId};
    case EBattlePassPrizeType::Booster:
      return {.RewardItemType = ERewardItemType::Booster, .BoosterType = BoosterType, .Amount = Amount};
    case EBattlePassPrizeType::AdsSkipTicket:
      return {.RewardItemType = ERewardItemType::AdsSkipTicket, .Amount = Amount};
  }
  throw engine::RangeError(engine::Format("no prize of type {0}", int(BattlePassPrizeType)));
}

}  // namespace Ortavia::Velodash
