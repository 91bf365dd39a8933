// One word of the rally, from its first letter to its prize.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {
struct RewardItem;
}

namespace Ortavia::Velodash::LiveOpsEvents {

enum class WordRallyStepState : int { NotStarted = 0, InProgress = 1, ReadyToCollect = 2, Completed = 3 };

/// What a word may win.
enum class EWordRallyRewardType : int { Currency = 0, ShieldBooster = 1, NitroBooster = 2 };

struct WordRallyRewardData {
  EWordRallyRewardType rewardType = EWordRallyRewardType::Currency;
  int amount = 0;

  /// Throws for any other kind.
  static WordRallyRewardData Of(const RewardItem& rewardItem);
  void Give() const;
  REFLECTED(WordRallyRewardData);
};

/// Saved as it is.
class WordRallyStep final : public engine::Object {
 public:
  std::vector<WordRallyRewardData> rewards;
  WordRallyStepState state = WordRallyStepState::NotStarted;
  std::string unlockedLetters, word;  // the first are always the beginning of the word
  bool isStashed = false;             // the event ended before its prize was collected

  std::string LockedLetters() const;
  std::string LetterToUnlock() const { return LockedLetters().substr(0, 1); }  // empty: the word is complete
  /// Only the next letter counts, in either case.
  bool TryUnlockLetter(const std::string& letter);
  REFLECTED(WordRallyStep);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
