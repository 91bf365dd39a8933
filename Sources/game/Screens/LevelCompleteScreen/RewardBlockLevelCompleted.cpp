/*
 * Shows the money and score of a race and raises both when a car bonus or an ad multiplies them.
 * SetReward must come first: it stores the parameters and sets both multipliers back to 1. Each
 * later multiplier goes through AddRewardMultiplier, which hands the difference to the reward
 * handler and then plays the animation that ends in the caller's callback.
 */
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockLevelCompleted.h"

#include "Sources/game/Level/RaceRewardHandler.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockMultiplierAnimation.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RewardBlockLevelCompleted) {
  BASE(Component);
  FIELD(currencyRewardText);
  FIELD(collectedCurrencyText);
  FIELD(raceScoreRewardText);
  FIELD(raceScoreRewardBlock);
  FIELD(raceScoreOfflineIndicator);
  FIELD(baseMultiplierRewardAnimation);
  FIELD(carbonusMultiplierRewardAnimation);
  FIELD(normalRewardColor);
}

using Block = RewardBlockLevelCompleted;

void ShowCollectedCurrency(Text& label, int amount) {
  // The label is hidden at 0 or less, though its text is still set.
  label.sceneObject().SetActive(amount > 0);
  label.SetValue("+" + std::to_string(amount));
}

void Block::SetReward(const Parameters& parameters, int placeInRace, bool isRaceScoreShown) {
  // A copy is kept because the multipliers come later and need the base reward, the ad's factor
  // and the handler.
  parameters_ = parameters;
  currentCashMultiplier = currentScoreMultiplier = 1;
  baseMultiplierRewardAnimation->HideMultiplierAnimations();
  carbonusMultiplierRewardAnimation->HideMultiplierAnimations();
  // Both texts get the normal colour back, so that a block used again doesn't keep one from an
  // earlier race.
  for (const auto& text : {currencyRewardText, raceScoreRewardText}) text->color = normalRewardColor;

  currencyRewardText->SetValue(std::to_string(parameters.currencyReward));
  ShowCollectedCurrency(*collectedCurrencyText, parameters.collectedCurrency);

  // Offline, the indicator takes the place of the number. The score is still worked out and
  // multiplied below, whether it is seen or not.
  const bool isOffline = RaceScoreDataProvider::IsTemporaryUnavailable();
  raceScoreReward = RaceScoreDataProvider::GetScoreForRacePlace(placeInRace);
  raceScoreRewardBlock->SetActive(isRaceScoreShown);
  raceScoreOfflineIndicator->SetActive(isOffline);
  raceScoreRewardText->sceneObject().SetActive(!isOffline);
  raceScoreRewardText->SetValue(std::to_string(raceScoreReward));
}

void Block::AddAdRewardMultiplier(const Action<>& onComplete) {
  // An ad multiplies score and money by the same factor, whereas a car bonus has one for each.
  const int factor = parameters_.currencyAdsMultiplier;
  AddRewardMultiplier(factor, factor, *baseMultiplierRewardAnimation, onComplete);
}
void Block::AddCarBonusRewardMultiplier(int score, int currency, const Action<>& onComplete) {
  AddRewardMultiplier(score, currency, *carbonusMultiplierRewardAnimation, onComplete);
}

void Block::AddRewardMultiplier(int score, int currency, RewardBlockMultiplierAnimation& animation,
                                const Action<>& onComplete) {
  constexpr int noCarBonus = -1;
  // Both sums are taken before the multipliers change, since only the difference is still to be
  // given. With a reward of 100, a car bonus of 2 gives 200 - 100 = 100 more; an ad factor of 3
  // after it makes 600 and gives another 400.
  const int currencyBefore = GetCurrentCurrencyReward(),
            starsBefore = raceScoreReward * currentScoreMultiplier;
  currentCashMultiplier *= currency;
  currentScoreMultiplier *= score;
  const int currencyNow = GetCurrentCurrencyReward(), starsNow = raceScoreReward * currentScoreMultiplier;
  // The handler gets the difference before the animation starts, so what is given doesn't depend
  // on its being played to the end.
  parameters_.rewardHandler->AddCurrency(currencyNow - currencyBefore, noCarBonus);
  parameters_.rewardHandler->AddStars(starsNow - starsBefore, noCarBonus);
  animation.Play(currencyNow, currency, starsNow, score, RaceScoreDataProvider::IsUnlocked(), onComplete);
}

}  // namespace Ortavia::Velodash
