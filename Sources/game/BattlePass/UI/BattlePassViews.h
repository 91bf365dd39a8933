// What the battle pass does on the screen without being asked.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia::Velodash {

class BattlePassTutorial;

/// Tells once that a season is over whose prizes wait.
class BattlePassSeasonOverView final : public engine::Object, public IViewExecutor {
 public:
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
};

/// Offers premium on a season's last day.
class BattlePassPremiumView final : public engine::Object, public IViewExecutor {
 public:
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;

 private:
  void Buy();
};

/// Shows the tutorial in the first season, has the pictures of all prizes ready, and lets go of the screen
/// when a season is over. Goes with its BattlePassManager.
class BattlePassViews final : public engine::Object, public IViewExecutor {
 public:
  BattlePassViews();
  void Dispose();

  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
  bool HasToExplain() const override;

 private:
  void OnTimeWasSynced();
  void OnSeasonStarted();
  void OnSeasonEnded();
  void OnSeasonTimeEnded();

  engine::Ref<BattlePassTutorial> battlePassTutorial;  // once in a game
  const engine::Ref<BattlePassSeasonOverView> seasonOver_ = engine::New<BattlePassSeasonOverView>();
  const engine::Ref<BattlePassPremiumView> premium_ = engine::New<BattlePassPremiumView>();
  engine::Subscription seasonTime_;
  engine::Subscriptions listens_;
};

SERVICE(BattlePassViews, BattlePassViews);

}  // namespace Ortavia::Velodash
