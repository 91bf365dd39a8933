/*
 * Describes the words of the event, the chance of each and the prize for each word length, and
 * checks that they fit together. A step draws one word by its probability; the number of its
 * letters then selects the reward. The config also creates the event and blocks it once the words
 * of the present window are done.
 */
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventConfigWordRally.h"

#include <algorithm>

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(WordRallyStepsConfig::WordProbabilityPair) {
  FIELD(word);
  FIELD(probability);
}
REFLECT(WordRallyStepsConfig::Step) { FIELD(words); }
REFLECT(WordRallyStepsConfig) { FIELD(steps); }
REFLECT(WordRallyReward) {
  FIELD(lettersCount);
  FIELD(rewardItems).With(JsonListConverter());
}
REFLECT(WordRallyRewardsConfig) { FIELD(rewards).With(JsonListConverter()); }
REFLECT(WordRallyData) {
  BASE(WeeklyEventData);
  FIELD(stepsConfig);
  FIELD(rewardsConfig);
}
REFLECT(LiveOpsEventConfigWordRally) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

void WordRallyReward::RefuseFaults() const { std::ranges::for_each(rewardItems, RefuseFaulty); }
void WordRallyStepsConfig::Step::RefuseFaults() const {
  if (words.empty()) throw engine::StateError("No words configured");
  float sum = 0;
  for (const WordProbabilityPair& pair : words) sum += pair.probability;
  // Allows for float rounding: 33.3, 33.3 and 33.4 pass, while 60 and 30 throw. Written as a
  // negation so that a NaN sum is refused too.
  if (!(std::abs(sum - 100) < 0.001f)) throw engine::StateError("Invalid probability sum");
}
void WordRallyData::RefuseFaults() const {
  for (const WordRallyStepsConfig::Step& step : stepsConfig.steps) {
    for (const auto& [word, _] : step.words)
      Refuse(!rewardsConfig.GetRewardForLettersCount(LettersOf(word).size()), "a word without a reward");
  }
}

std::string LettersOf(std::string word) {
  // "GO FAST!" becomes "GOFAST", which counts as six letters. The cast is needed because
  // std::isalpha is undefined for negative char values.
  std::erase_if(word, [](char c) { return !std::isalpha(static_cast<unsigned char>(c)); });
  return word;
}

std::string WordRallyStepsConfig::Step::GetWordByProbability() const {
  RefuseFaults();  // it may have been made in another way
  std::vector<std::string> candidates;
  std::vector<float> probabilities;
  for (const WordProbabilityPair& pair : words) {
    candidates.push_back(pair.word);
    probabilities.push_back(pair.probability);
  }
  const std::string drawn = RandomUtils::SelectRandom(candidates, probabilities);
  // An empty result counts as no hit. There is a last candidate to fall back on, because
  // RefuseFaults has thrown for an empty list.
  return drawn.empty() ? candidates.back() : drawn;  // rounding may leave a bit beyond the last
}

// With two entries for the same length the first one wins. The pointer leads into rewards, so it
// must not outlive the config or a change of that list.
const WordRallyReward* WordRallyRewardsConfig::GetRewardForLettersCount(size_t lettersCount) const {
  const auto found = std::ranges::find(rewards, int(lettersCount), &WordRallyReward::lettersCount);
  return found == rewards.end() ? nullptr : &*found;
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigWordRally::CreateEvent() const {
  return engine::New<LiveOpsEventWordRally>();
}

bool LiveOpsEventConfigWordRally::IsBlocked() const {
  if (WeeklyEventConfig::IsBlocked()) return true;
  const auto& events = The::LiveOpsEventsService();
  // Before the service or the event exists there is no progress to ask about, and only the base
  // decides.
  const auto own = events ? engine::As<LiveOpsEventWordRally>(events->GetEventById(ID)) : nullptr;
  return own && own->AreAllStepsCompleted();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
