// After a race the player's car gets better; when it can't, he is offered another one.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"

namespace Ortavia::Velodash {

class CompletedLevelCarUpgradeUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data : engine::Object {
    bool bossJustUnlocked = false;  // with this race; he shows himself at the end
    int currencyInSecretBoxes = 0;  // granted already, but seen only when they open
  };
  explicit CompletedLevelCarUpgradeUIScreenFlow(engine::Ref<Data> data) : data_(std::move(data)) {}

 protected:
  void Show() override;

 private:
  void OnUpgradeClosed();
  void OfferCars();
  void OnOfferClosed();
  void ShowBoss();
  void ShowBossLater();

  const engine::Ref<Data> data_;
  int idOfCarSelectedForUpgrade = 0;
};

}  // namespace Ortavia::Velodash
