// What a quest asks for.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Asset.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

class QuestTrackerBase;

/// Only told: the class of its parameters says what a quest asks for.
enum class EDailyQuestType : int {
  WinRace = 0,
  FinishRace = 1,
  SurviveRace = 2,
  BeatBoss = 3,
  DriveMPH = 4,
  UpgradeDetail = 5,
  CompleteSpecialLevel = 6,
  UseNitro = 7,
  UseShield = 8,
  WatchReward = 9,
  BuyOffer = 10
};
enum class EDailyQuestItemProgressVisualType : int { StickBar = 1, Text = 2 };

struct DailyQuestCompletionRequirement {
  EDailyQuestRarity Rarity{};
  float Target = 0;  // so many times, or so far
  int QuestPoints = 0;
  REFLECTED(DailyQuestCompletionRequirement);
};

/// Each kind of quest has one of its own, which makes the tracker that counts it.
class DailyQuestParametersBase : public engine::Object {
 public:
  using Tracker = engine::Ref<QuestTrackerBase>;
  using Quest = engine::Ref<ActiveQuestData>;

  int numberOfCompletedLevelsRequiredToUnlockQuest = 0;  // regular levels and those of bosses
  bool isCarTypeRequired = false;
  ECarType requiredCarType = ECarType::Sport;
  // One for each rarity; one alone must be Epic, or the quest never comes.
  std::vector<DailyQuestCompletionRequirement> completionRequirements = {
      {EDailyQuestRarity::Normal, 0, 1}, {EDailyQuestRarity::Rare, 0, 2}, {EDailyQuestRarity::Epic, 0, 3}};

  /// The player can do it.
  virtual bool IsAvailable() const;
  /// Not started yet.
  virtual Tracker CreateTracker(const Quest& quest) const = 0;
  /// Null when the quest never has this rarity.
  const DailyQuestCompletionRequirement* GetCompletionRequirementsByRarity(EDailyQuestRarity rarity) const;

  REFLECTED(DailyQuestParametersBase);
};

class DailyQuestWinRaceParameters final : public DailyQuestParametersBase {
 public:
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestWinRaceParameters);
};
class DailyQuestFinishRaceParameters final : public DailyQuestParametersBase {
 public:
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestFinishRaceParameters);
};
class DailyQuestSurviveRaceParameters final : public DailyQuestParametersBase {
 public:
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestSurviveRaceParameters);
};
class DailyQuestBeatBossParameters final : public DailyQuestParametersBase {
 public:
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestBeatBossParameters);
};
class DailyQuestDriveMPHParameters final : public DailyQuestParametersBase {
 public:
  float milesCoefficient = 1;  // of a metre
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestDriveMPHParameters);
};
/// Special levels give the parts.
class DailyQuestUpgradeDetailParameters final : public DailyQuestParametersBase {
 public:
  bool IsAvailable() const override;
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestUpgradeDetailParameters);
};
/// While such a level is offered, whatever else its record asks for.
class DailyQuestCompleteSpecParameters final : public DailyQuestParametersBase {
 public:
  EGameModeType specialLevel = EGameModeType::Zombies;
  bool IsAvailable() const override;
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestCompleteSpecParameters);
};
/// As soon as the player can have that booster, whatever else its record asks for.
class DailyQuestUseBoosterParameters final : public DailyQuestParametersBase {
 public:
  EBoosterType booster = EBoosterType::Shield;
  bool IsAvailable() const override;
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestUseBoosterParameters);
};
class DailyQuestWatchRewardParameters final : public DailyQuestParametersBase {
 public:
  std::vector<EAdPlacementType> placements;
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestWatchRewardParameters);
};
class DailyQuestBuyOfferParameters final : public DailyQuestParametersBase {
 public:
  Tracker CreateTracker(const Quest& quest) const override;
  REFLECTED(DailyQuestBuyOfferParameters);
};

class DailyQuestConfig final : public engine::Asset {
 public:
  int m_ID = 0;  // saves know it
  bool isEnabled = true;
  EDailyQuestType questType = EDailyQuestType::WinRace;  // for people: the class of its parameters counts
  EDailyQuestItemProgressVisualType progressVisualType = EDailyQuestItemProgressVisualType::StickBar;
  engine::Ref<DailyQuestParametersBase> questParameters;
  engine::AssetRef<engine::Sprite> icon;
  Localization::LocalizedText description;

  int ID() const { return m_ID; }
  REFLECTED(DailyQuestConfig);
};

}  // namespace Ortavia::Velodash
