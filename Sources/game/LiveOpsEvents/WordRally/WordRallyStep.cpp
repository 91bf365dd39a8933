/*
 * Keeps one word's progress and translates its prizes to and from the game's reward items. A word
 * in progress takes letters strictly in order, and the last one makes it ready to collect. The
 * locked part is derived from the word and the unlocked letters, not stored.
 */
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyStep.h"

#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(WordRallyRewardData) {
  FIELD(rewardType);
  FIELD(amount);
}
REFLECT(WordRallyStep) {
  FIELD(rewards);
  FIELD(state);
  FIELD(unlockedLetters);
  FIELD(word);
  FIELD(isStashed);
}

WordRallyRewardData WordRallyRewardData::Of(const RewardItem& item) {
  using enum EWordRallyRewardType;
  const bool isBooster = item.RewardItemType == ERewardItemType::Booster;
  if (item.RewardItemType == ERewardItemType::Currency) return {Currency, item.Amount};
  if (isBooster && item.BoosterType == EBoosterType::Shield) return {ShieldBooster, item.Amount};
  if (isBooster && item.BoosterType == EBoosterType::Nitro) return {NitroBooster, item.Amount};
  throw engine::ArgumentError(
      engine::Format("Unsupported reward item type: {0}", engine::NameOf(item.RewardItemType)));
}

void WordRallyRewardData::Give() const {
  RewardItem item{.Amount = amount};
  if (rewardType != EWordRallyRewardType::Currency) {
    item.RewardItemType = ERewardItemType::Booster;
    // Of lets in two boosters only, so whatever is not Nitro is Shield.
    item.BoosterType =
        rewardType == EWordRallyRewardType::NitroBooster ? EBoosterType::Nitro : EBoosterType::Shield;
  }
  RewardItemExtensions::TryGiveReward(item, ERewardItemSource::QuizWeekend, 1);
}

std::string WordRallyStep::LockedLetters() const {
  // The size check keeps substr within the word; a full word gives an empty string.
  return unlockedLetters.size() < word.size() ? word.substr(unlockedLetters.size()) : "";
}

bool WordRallyStep::TryUnlockLetter(const std::string& letter) {
  if (state != WordRallyStepState::InProgress || letter.empty()) return false;
  const std::string next = LetterToUnlock();
  // The whole argument is compared with one letter, so "AR" does not pass for "A".
  if (!engine::SameIgnoringCase(letter, next)) return false;
  // Adds the word's own letter, not the argument, to keep its case: "Car" with "C" unlocked takes
  // "A" and becomes "Ca".
  unlockedLetters += next;
  // Asked again after the letter was added; empty now means that it was the last.
  if (LetterToUnlock().empty()) state = WordRallyStepState::ReadyToCollect;
  return true;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
