// Words whose letters lie on the road. Each one wins a prize.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/LiveOpsEvents/WordRally/LetterLocator.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyStep.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::Velodash::LiveOpsEvents {

/// Outlasts the game. Each week brings new words.
struct WordRallyEventData {
  std::vector<engine::Ref<WordRallyStep>> stepsData;  // one after another
  std::vector<WordRallyRewardData> stashedRewards;    // not collected before the end
  engine::DateTime endTime;                           // of the window that the words are for
  REFLECTED(WordRallyEventData);
};

class LiveOpsEventWordRally final : public LiveOpsEventWithPopup {
 public:
  static constexpr std::string_view StateSaveKey = "WordRallyEventState";

  engine::Event<> OnStateChanged;  // of any step, with each letter too

  const std::vector<engine::Ref<WordRallyStep>>& Steps() const { return data_.stepsData; }
  /// Unset when all words are found.
  engine::Ref<WordRallyStep> CurrentStep() const { return FirstStepThatIs(WordRallyStepState::InProgress); }
  int GetReadyToCollectStepsCount() const;
  /// The event ended before they were collected.
  bool HasStashedSteps() const;
  /// Their prizes are collected, and this window brings nothing more.
  bool AreAllStepsCompleted() const;
  void TryCollectRewards(const engine::Ref<WordRallyStep>& step);

  /// An ad finds the next letter, but only so often between two races.
  bool CanUnlockForRewarded() const;
  void UnlockForRewarded();

  // For the debug menu, too.
  bool TryUnlockNextLetter();
  void CompleteCurrentStep();
  void CompleteAllSteps();

  const std::vector<WordRallyRewardData>& StashedRewards() const { return data_.stashedRewards; }
  void GiveStashedRewards();

  const engine::TypeInfo& GetViewType() const override;
  void DeInitialize() override;

 protected:
  void InnerInitialize() override;
  void InnerTrigger() override;
  void InnerComplete() override;

 private:
  void OnLevelStarting(const StartingLevelInfo&);
  void OnLevelCompleted(bool);
  void OnLetterCollected(const engine::Ref<WordRallyCollectable>& letter);
  engine::Ref<WordRallyStep> FirstStepThatIs(WordRallyStepState state) const;
  bool TryUnlockLetter(const std::string& letter);
  void ChooseWords();
  void StartNextStep();
  void StashRewards();
  void Restore();
  void Save() const;

  WordRallyEventData data_;
  const engine::Ref<LetterLocator> _letterLocator = engine::New<LetterLocator>();
  int _unlockForRewardedPerRaceCount = 0;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
