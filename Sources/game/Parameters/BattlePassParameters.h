// The seasons of the battle pass: what a race is worth there, and the prizes.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

struct RewardItem;

enum class EBattlePassPrizeType : int {
  Currency = 0,
  PremiumCurrency = 1,
  Customization = 2,  // a car, wheels, a paint or a neon
  Booster = 3,
  AdsSkipTicket = 4,
};

/// What the type doesn't need is ignored.
struct BattlePassPrizeSettings {
  EBattlePassPrizeType BattlePassPrizeType = EBattlePassPrizeType::Currency;
  int Amount = 0;
  EUnlockableItemType CustomizationType = EUnlockableItemType::Neon;
  int CustomizationItemId = 0;
  EBoosterType BoosterType = EBoosterType::Shield;
  engine::AssetRef<engine::SceneObject> PrizeContentPrefabAssetReference;  // the view that shows it

  RewardItem ToRewardItem() const;
  void RefuseFaults() const;
  REFLECTED(BattlePassPrizeSettings);
};

struct BattlePassStageSettings {
  struct StageInPopupData {
    bool ShowStageInPopup = false;     // the premium prize, where premium is sold; three of a season at most
    int ShowStageInPopupPriority = 0;  // smaller ones come first
    REFLECTED(StageInPopupData);
  };

  int Exp = 0;         // from the stage before
  int UnlockCost = 0;  // money, for who doesn't wait
  StageInPopupData StageInPopup;
  BattlePassPrizeSettings PremiumPrizeSettings, FreePrizeSettings;
  void RefuseFaults() const;
  REFLECTED(BattlePassStageSettings);
};

struct BattlePassSeasonSettings {
  EProductName ProductStoreName{};              // its premium
  EProductRewardType ProductStoreRewardType{};  // stored, not used
  std::vector<BattlePassStageSettings> stages;
  void RefuseFaults() const;
  REFLECTED(BattlePassSeasonSettings);
};

struct BattlePassData {
  bool IsBattlepassEnabled = true;
  int NumberOfCompleteLevelsRequiredToUnlockBattlePass = 0;  // races and bosses
  std::vector<int> PassXpRewardsLevelFinish;                 // by place
  int PassXpRewardBossLevelFinish = 200;
  int SeasonDurationInSeconds = 2592000;
  std::vector<BattlePassSeasonSettings> BattlePassSeasons;  // in the order in which they come
  void RefuseFaults() const;
  bool Uses(std::string_view) const { return IsBattlepassEnabled; }
  REFLECTED(BattlePassData);
};
class BattlePassParameters final : public ConfigWithData<BattlePassData> {
 public:
  engine::Color tutorialBGColor{0.118f, 0.078f, 0.251f, 0.93f};  // over what the tutorial doesn't show
  REFLECTED(BattlePassParameters);
};

}  // namespace Ortavia::Velodash
