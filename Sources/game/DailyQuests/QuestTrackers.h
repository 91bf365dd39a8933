// Counts what the player does for a quest.
#pragma once

#include "Sources/game/DailyQuests/DailyQuestConfig.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

/// Listens to the game from Start to Stop, and stops by itself when the quest is done.
class QuestTrackerBase : public engine::Object {
 public:
  QuestTrackerBase(engine::Ref<ActiveQuestData> quest, engine::Ref<const DailyQuestParametersBase> parameters)
      : quest_(std::move(quest)), parameters_(std::move(parameters)) {}
  virtual void Start() = 0;
  virtual void Stop() { listens_.Clear(); }

 protected:
  /// Nothing for a quest that asks for another type of car than the player drives.
  void AddProgress(float value);
  engine::GuardedSubscriptions listens_;

 private:
  const engine::Ref<ActiveQuestData> quest_;
  const engine::Ref<const DailyQuestParametersBase> parameters_;
};

}  // namespace Ortavia::Velodash
