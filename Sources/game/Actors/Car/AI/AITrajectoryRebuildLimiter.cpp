/*
 * Hands out leave to plan a trajectory: three grants until the next reset, and one for a bot in
 * each round. A grant books the count and the bot's id in the same call, so asking is already
 * taking the turn. The late update clears the count only after SetResetRebuildsLimitFlag was
 * called.
 */
#include "Sources/game/Actors/Car/AI/AITrajectoryRebuildLimiter.h"

#include <algorithm>

#include "Sources/Common/Update/UpdateLayersManager.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr int maxRebuildsAllowedPerFrame = 3;

const Ref<AITrajectoryRebuildLimiter>& AITrajectoryRebuildLimiter::Instance() {
  if (!*s_Instance) *s_Instance = New<AITrajectoryRebuildLimiter>();
  return *s_Instance;
}

AITrajectoryRebuildLimiter::AITrajectoryRebuildLimiter() {
  hadTheirTurn_.reserve(16);
  AddToUpdate(EUpdateLayer::LateUpdate, this);
}

bool AITrajectoryRebuildLimiter::HadItsTurn(int id) const {
  return std::find(hadTheirTurn_.begin(), hadTheirTurn_.end(), id) != hadTheirTurn_.end();
}

void AITrajectoryRebuildLimiter::OnAIAgentDisabled(int id) {
  if (AIAgentsCount < 1) return;
  --AIAgentsCount;
  std::erase(hadTheirTurn_, id);
}

void AITrajectoryRebuildLimiter::MarkAIAgentTrajectoryAsRebuilded(int id) {
  if (!HadItsTurn(id)) hadTheirTurn_.push_back(id);
}

bool AITrajectoryRebuildLimiter::IsTrajectoryCanBeRebuilded(int id) {
  if (rebuildsWasPerformedDuringFrame >= maxRebuildsAllowedPerFrame || HadItsTurn(id)) return false;
  ++rebuildsWasPerformedDuringFrame;
  hadTheirTurn_.push_back(id);
  return true;
}

void AITrajectoryRebuildLimiter::UpdateObject(float) {
  if (!std::exchange(resetRebuildsLimit, false)) return;
  rebuildsWasPerformedDuringFrame = 0;
  // With 5 bots the first reset finds 3 ids and keeps them, so only the other 2 can be granted
  // next; the reset after that finds 5 and opens a new round.
  if (AIAgentsCount <= int(hadTheirTurn_.size())) hadTheirTurn_.clear();
}

}  // namespace Ortavia::Velodash
