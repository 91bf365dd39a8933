// Spreads the bots' planning over the frames.
#pragma once

#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

/// Three bots a frame, and nobody twice before everybody had a turn.
class AITrajectoryRebuildLimiter final : public engine::Object, public ::IUpdatable {
 public:
  static const engine::Ref<AITrajectoryRebuildLimiter>& Instance();
  AITrajectoryRebuildLimiter();

  void OnAIAgentEnabled() { ++AIAgentsCount; }
  void OnAIAgentDisabled(int aiAgentID);
  /// Takes the turn when it may.
  bool IsTrajectoryCanBeRebuilded(int aiAgentID);
  /// Gives up its turn.
  void MarkAIAgentTrajectoryAsRebuilded(int aiAgentID);
  void SetResetRebuildsLimitFlag() { resetRebuildsLimit = true; }

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override;

 private:
  bool HadItsTurn(int aiAgentID) const;
  inline static engine::Static<engine::Ref<AITrajectoryRebuildLimiter>> s_Instance;
  bool resetRebuildsLimit = false;
  int rebuildsWasPerformedDuringFrame = 0, AIAgentsCount = 0;
  std::vector<int> hadTheirTurn_;
};

}  // namespace Ortavia::Velodash
