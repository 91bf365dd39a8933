// The screens that follow a regular race.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"

namespace Ortavia::Velodash {

class CompletedRaceLevelUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data {
    int playerCarPlaceInRace = 1;  // from 1
    bool isPlayerWon = true;
    int playerCurrencyReward = 0;
  };
  explicit CompletedRaceLevelUIScreenFlow(const Data& data) : data_(data) {}

 protected:
  void Show() override;

 private:
  void OnResultsFinished();
  const Data data_;
};

}  // namespace Ortavia::Velodash
