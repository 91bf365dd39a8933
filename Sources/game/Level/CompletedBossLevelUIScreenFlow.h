// The screens that follow a race against a boss.
#pragma once

#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"

namespace Ortavia::Velodash {

class AfterRaceInterstitialHandler;
enum class EBossFailMode : int;

class CompletedBossLevelUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data : CompletedLevelCarUpgradeUIScreenFlow::Data {
    int bossPremiumAdsMultipier = 1;  // of both rewards, for an ad
    bool isPlayerWon = false;
    bool isNearLoss = false;
    EBossFailMode bossFailMode{};
    // What was granted already.
    int currencyReward = 0, premiumCurrencyReward = 0, battlePassExperience = 0;
    int collectedCurrency = 0;  // on the track; nothing multiplies it
  };
  explicit CompletedBossLevelUIScreenFlow(engine::Ref<Data> data) : data_(std::move(data)) {}

 protected:
  void Show() override;
  void Hide() override;

 private:
  void ShowVictory();
  void GiveAdBonus();
  void ShowMap();
  void ShowDefeat();
  void OnRetry();
  void OnSkipped();
  void OnCancelled();
  void PassBoss();
  void End();

  const engine::Ref<Data> data_;
  engine::Ref<AfterRaceInterstitialHandler> _adHandler;
};

}  // namespace Ortavia::Velodash
