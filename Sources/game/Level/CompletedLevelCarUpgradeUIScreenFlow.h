// After a race the player's car gets better; when it can't, he is offered another one.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

class ScreenStateEventTracker;

class CompletedLevelCarUpgradeUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data {
    bool bossJustUnlocked = false;  // with this race; he shows himself at the end
  };
  explicit CompletedLevelCarUpgradeUIScreenFlow(const Data& data) : data_(data) {}

 protected:
  void Show() override;
  void Hide() override;

 private:
  void OnUpgradeClosed();
  void OfferCars();
  void OnOfferClosed();
  void ShowBoss();
  void ShowBossLater();
  /// Calls back when that screen begins to hide, but not when it will come back by itself.
  void WaitUntilHiding(const engine::TypeInfo& screen, engine::Action<> callback);

  const Data data_;
  int idOfCarSelectedForUpgrade = 0;
  engine::Ref<ScreenStateEventTracker> _screenStateEventTracker;
};

}  // namespace Ortavia::Velodash
