// When letters lie on the road, which words they make, and what a word is worth.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/WeeklyEventConfig.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash::LiveOpsEvents {

/// What the player collects of a word.
std::string LettersOf(std::string word);

struct WordRallyStepsConfig {
  struct WordProbabilityPair {
    std::string word;
    float probability = 0;  // percent
    REFLECTED(WordProbabilityPair);
  };
  struct Step {
    std::vector<WordProbabilityPair> words;
    /// One of them. Throws when there is none, or when they don't add up to 100 %.
    std::string GetWordByProbability() const;
    void RefuseFaults() const;
    REFLECTED(Step);
  };
  JsonList<Step> steps;  // one after another
  REFLECTED(WordRallyStepsConfig);
};

struct WordRallyReward {
  int lettersCount = 0;  // of the word
  JsonList<RewardItem> rewardItems;
  void RefuseFaults() const;
  REFLECTED(WordRallyReward);
};

struct WordRallyRewardsConfig {
  JsonList<WordRallyReward> rewards;
  /// Null for a length without one.
  const WordRallyReward* GetRewardForLettersCount(size_t lettersCount) const;
  REFLECTED(WordRallyRewardsConfig);
};

struct WordRallyData : WeeklyEventData {
  WordRallyStepsConfig stepsConfig;
  WordRallyRewardsConfig rewardsConfig;
  void RefuseFaults() const;
  REFLECTED(WordRallyData);
};

/// Who has found all words is done until next week. It admits no letters: the event lays them out itself.
class LiveOpsEventConfigWordRally final : public WeeklyEventConfig<WordRallyData> {
 public:
  static constexpr std::string_view ID = "word_rally";

  std::string_view Name() const override { return "Word Rally"; }
  std::string_view Id() const override { return ID; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;

 protected:
  bool IsBlocked() const override;
  REFLECTED(LiveOpsEventConfigWordRally);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
