// What a race earned, and what multiplies it.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class IRaceRewardHandler;
class RewardBlockMultiplierAnimation;

class RewardBlockLevelCompleted : public engine::Component {
 public:
  struct Parameters {
    int totalCurrencyWithReward = 0;  // what the player has now
    int currencyReward = 0;           // how much of it the place has earned
    int collectedCurrency = 0;        // and how much was collected on the track, which nothing multiplies
    int currencyAdsMultiplier = 2;
    engine::Ref<IRaceRewardHandler> rewardHandler;  // gives what is added to it

    int CurrencyBefore() const { return totalCurrencyWithReward - currencyReward - collectedCurrency; }
  };

  engine::Ref<engine::Text> currencyRewardText, collectedCurrencyText, raceScoreRewardText;
  engine::Ref<engine::SceneObject> raceScoreRewardBlock, raceScoreOfflineIndicator;
  engine::Ref<RewardBlockMultiplierAnimation> baseMultiplierRewardAnimation;  // of an ad
  engine::Ref<RewardBlockMultiplierAnimation> carbonusMultiplierRewardAnimation;
  engine::Color normalRewardColor;

  void SetReward(const Parameters& parameters, int placeInRace, bool isRaceScoreShown);
  // Both give at once what is added, and call back when it is seen.
  void AddAdRewardMultiplier(const engine::Action<>& onComplete);
  void AddCarBonusRewardMultiplier(int score, int currency, const engine::Action<>& onComplete);
  int GetCurrentCurrencyReward() const { return parameters_.currencyReward * currentCashMultiplier; }

 private:
  void AddRewardMultiplier(int score, int currency, RewardBlockMultiplierAnimation& animation,
                           const engine::Action<>& onComplete);
  Parameters parameters_;
  int currentCashMultiplier = 1, currentScoreMultiplier = 1;
  int raceScoreReward = 0;
  REFLECTED(RewardBlockLevelCompleted);
};

/// "+63", or nothing.
void ShowCollectedCurrency(engine::Text& label, int amount);

}  // namespace Ortavia::Velodash
