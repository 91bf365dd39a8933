// Counts what the player does for a quest.
#pragma once

#include "Sources/game/DailyQuests/DailyQuestConfig.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

struct StartingLevelInfo;

/// Listens to the game from Start to Stop, and stops by itself when the quest is done.
class QuestTrackerBase : public engine::Object {
 public:
  QuestTrackerBase(engine::Ref<ActiveQuestData> quest, engine::Ref<const DailyQuestParametersBase> parameters)
      : quest_(std::move(quest)), parameters_(std::move(parameters)) {}
  virtual void Start();
  virtual void Stop() { listens_.Clear(); }

  int QuestID() const { return quest_->questID; }
  /// When the latest race began.
  float LastSavedProgress() const { return lastSavedProgress; }

 protected:
  /// Nothing for a quest that asks for another type of car than the player drives.
  void AddProgress(float value);
  engine::GuardedSubscriptions listens_;

 private:
  void OnLevelStarting(const StartingLevelInfo&) { lastSavedProgress = quest_->progress; }
  const engine::Ref<ActiveQuestData> quest_;
  const engine::Ref<const DailyQuestParametersBase> parameters_;
  float lastSavedProgress = 0;
};

}  // namespace Ortavia::Velodash
