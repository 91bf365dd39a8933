// Opens one secret box after a race. What is in it was given already.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

class OpenSecretBoxUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  /// Gives the rewards, so that who ends the game before he opens the box has them all the same.
  explicit OpenSecretBoxUIScreenFlow(std::vector<RewardItem> rewards);
  /// What is in a later box was given, too, but the counters don't tell it yet.
  void OpensBefore(const std::vector<RewardItem>& laterRewards);

 protected:
  void Show() override;

 private:
  void Give();
  std::vector<RewardItem> rewards_, laterRewards_;
};

}  // namespace Ortavia::Velodash
