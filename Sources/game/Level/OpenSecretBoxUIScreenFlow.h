// Opens one secret box after a race, and gives what is in it.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

class OpenSecretBoxUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  explicit OpenSecretBoxUIScreenFlow(std::vector<RewardItem> rewards);

 protected:
  void Show() override;

 private:
  void OnContinue(bool doubled);
  std::vector<RewardItem> rewards_;
};

}  // namespace Ortavia::Velodash
