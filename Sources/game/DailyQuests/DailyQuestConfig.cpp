/*
 * Registers the quest records for reflection and decides which quests the player is able to do.
 * The base check asks for a car type and a number of completed levels; the quest for upgrades adds
 * a condition to it, while those for special levels and boosters replace it with their own. The
 * lookup by rarity tells what a quest demands and how many points it brings.
 */
#include "Sources/game/DailyQuests/DailyQuestConfig.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "engine/ui/Sprite.h"

using engine::Ref;

namespace Ortavia::Velodash {

ENUM(EDailyQuestType) {
  VALUE(WinRace);
  VALUE(FinishRace);
  VALUE(SurviveRace);
  VALUE(BeatBoss);
  VALUE(DriveMPH);
  VALUE(UpgradeDetail);
  VALUE(CompleteSpecialLevel);
  VALUE(UseNitro);
  VALUE(UseShield);
  VALUE(WatchReward);
  VALUE(BuyOffer);
}
ENUM(EDailyQuestItemProgressVisualType) {
  VALUE(StickBar);
  VALUE(Text);
}
REFLECT(DailyQuestCompletionRequirement) {
  FIELD(Rarity);
  FIELD(Target);
  FIELD(QuestPoints);
}
REFLECT(DailyQuestParametersBase) {
  FIELD(numberOfCompletedLevelsRequiredToUnlockQuest);
  FIELD(isCarTypeRequired);
  FIELD(requiredCarType);
  FIELD(completionRequirements);
}
// These kinds add no field, yet each is registered on its own, because the class is what tells one
// kind of quest from another.
REFLECT(DailyQuestWinRaceParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestFinishRaceParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestSurviveRaceParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestBeatBossParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestDriveMPHParameters) {
  BASE(DailyQuestParametersBase);
  FIELD(milesCoefficient);
}
REFLECT(DailyQuestUpgradeDetailParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestCompleteSpecParameters) {
  BASE(DailyQuestParametersBase);
  FIELD(specialLevel);
}
REFLECT(DailyQuestUseBoosterParameters) {
  BASE(DailyQuestParametersBase);
  FIELD(booster);
}
REFLECT(DailyQuestWatchRewardParameters) {
  BASE(DailyQuestParametersBase);
  FIELD(placements);
}
REFLECT(DailyQuestBuyOfferParameters) { BASE(DailyQuestParametersBase); }
REFLECT(DailyQuestConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(isEnabled);
  FIELD(questType);
  FIELD(progressVisualType);
  FIELD(questParameters);
  FIELD(icon);
  FIELD(description);
}

// ---- What the player can do ----

static bool HasCarOfType(ECarType type) {
  // Goes through the cars received so far. An ID that the bank doesn't know is passed over and
  // doesn't count as a match.
  return std::ranges::any_of(The::PlayerProfile()->CarDatas().ReceivedIDs(), [&](int id) {
    const Ref<Car> car = The::CarBank()->GetItemT(id);
    return car && car->data.carType == type;
  });
}
bool DailyQuestParametersBase::IsAvailable() const {
  if (isCarTypeRequired && !HasCarOfType(requiredCarType)) return false;
  // Reaching the number is enough: with 5 required, the fifth completed level opens the quest.
  return The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
         numberOfCompletedLevelsRequiredToUnlockQuest;
}
bool DailyQuestUpgradeDetailParameters::IsAvailable() const {
  return SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked() &&
         DailyQuestParametersBase::IsAvailable();
}
bool DailyQuestCompleteSpecParameters::IsAvailable() const {
  // The base check is left out on purpose of the class, so a car type or level count set in the
  // record has no effect here.
  return SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked() &&
         The::SpecialLevelsAvailabilityController()->IsOffered(specialLevel);
}
/// Who has none must be able to buy some.
bool DailyQuestUseBoosterParameters::IsAvailable() const {
  const int charges = The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(booster);
  // One charge is enough even with the store closed, and none is enough while it is open. With
  // boosters switched off, neither helps.
  return The::BoostersParameters()->internalData.BoostersEnabled &&
         (charges > 0 || ParametersOf<RewardsAndProgressionGameParameters>()->data.IsStoreOpen());
}

const DailyQuestCompletionRequirement* DailyQuestParametersBase::GetCompletionRequirementsByRarity(
    EDailyQuestRarity rarity) const {
  // The first entry with that rarity wins. The pointer leads into completionRequirements, so it
  // must not be kept past a change of that list.
  auto found = std::ranges::find(completionRequirements, rarity, &DailyQuestCompletionRequirement::Rarity);
  return found == completionRequirements.end() ? nullptr : &*found;
}

}  // namespace Ortavia::Velodash
