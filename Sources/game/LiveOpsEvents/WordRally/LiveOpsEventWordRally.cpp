/*
 * Runs the word event: it draws the words of a window, unlocks their letters and hands out the
 * prizes. One step at a time is in progress; a letter from the road, an ad or the debug calls all
 * go through TryUnlockLetter, which starts the next step when a word is full. Prizes are collected
 * step by step, and those still waiting when the event completes or new words are drawn move to a
 * stash. Progress is kept in the preferences, and OnStateChanged tells the views to redraw.
 */
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"

#include <algorithm>

#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventConfigWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyPopups.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

using Rally = LiveOpsEventWordRally;
using State = WordRallyStepState;

REFLECT(WordRallyEventData) {
  FIELD(stepsData);
  FIELD(stashedRewards);
  FIELD(endTime);
}

// The reference leads into the event's config. The cast isn't checked, so the event must have been
// created from the config of this kind.
static const WordRallyData& DataOf(const LiveOpsEvent& event) {
  return As<LiveOpsEventConfigWordRally>(event.Config())->data;
}

void Rally::InnerInitialize() {
  listens_.To<&Rally::OnLevelStarting>(The::LevelEvents()->LevelStarting, this);
  listens_.To<&Rally::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&Rally::OnLetterCollected>(The::RaceEvents()->LetterCollected, this);
  The::ViewTriggerService()->RegisterView(TypeOf<UILiveOpsPopupWordRallyReward>(),
                                          New<ViewExecutorWordRallyReward>(this));
  // Has to come before the check below, which compares the saved window's end with the present
  // one.
  Restore();
  // It may have begun on another device.
  if (IsEventTriggered() && data_.endTime < GetEndTime()) ChooseWords();
}
void Rally::DeInitialize() {
  listens_.Clear();
  The::ViewTriggerService()->UnregisterView(TypeOf<UILiveOpsPopupWordRallyReward>());
  LiveOpsEventWithPopup::DeInitialize();
}

void Rally::Restore() {
  const std::string saved = Preferences::Text(StateSaveKey);
  if (saved.empty()) return;
  try {
    // When reading throws, nothing is assigned and data_ stays as it was.
    data_ = json::ReadFields<WordRallyEventData>(saved);
  } catch (const std::exception&) {
    LogException(std::current_exception(), std::string(StateSaveKey));
  }
}
void Rally::Save() const { Preferences::SetText(StateSaveKey, json::WriteFields(data_)); }

// ---- A week ----

void Rally::InnerTrigger() {
  ChooseWords();
  The::ViewTriggerService()->Reset(TypeOf<UILiveOpsPopupWordRallyReward>());
}

// Builds the new list completely before it touches data_, so a throw from a faulty config leaves
// the old words in place.
void Rally::ChooseWords() {
  std::vector<Ref<WordRallyStep>> steps;
  for (const auto& configured : DataOf(*this).stepsConfig.steps) {
    auto step = New<WordRallyStep>();
    step->word = LettersOf(configured.GetWordByProbability());
    const WordRallyReward* reward = DataOf(*this).rewardsConfig.GetRewardForLettersCount(step->word.size());
    if (step->word.empty() || !reward) {
      LogError("Word Rally has no prize for \"" + step->word + "\"");
      // The step is left out: without letters or a prize it could not be finished or rewarded.
      continue;
    }
    for (const RewardItem& item : reward->rewardItems) step->rewards.push_back(WordRallyRewardData::Of(item));
    steps.push_back(step);
  }
  // Must precede the replacement of stepsData, or prizes of the old words that are ready but not
  // collected would be lost.
  StashRewards();
  data_.stepsData = std::move(steps);
  data_.endTime = GetEndTime();
  StartNextStep();
  Save();
}

void Rally::InnerComplete() {
  StashRewards();
  Save();
  // An open main window finds the stashed steps on this call and closes.
  OnStateChanged();
}

void Rally::StashRewards() {
  for (const auto& step : Steps()) {
    // The exchange marks the step and skips it if it was marked before, so a second call adds no
    // prize twice. Steps in another state are skipped before they can be marked.
    if (step->state != State::ReadyToCollect || std::exchange(step->isStashed, true)) continue;
    data_.stashedRewards.insert(data_.stashedRewards.end(), step->rewards.begin(), step->rewards.end());
  }
}
void Rally::GiveStashedRewards() {
  // The stash is emptied before the first prize is given, so nothing in it can be handed out
  // again.
  for (const WordRallyRewardData& reward : std::exchange(data_.stashedRewards, {})) reward.Give();
  Save();
}

// ---- Its words ----

Ref<WordRallyStep> Rally::FirstStepThatIs(State state) const {
  const auto found = std::ranges::find(Steps(), state, [](const auto& step) { return step->state; });
  return found == Steps().end() ? nullptr : *found;
}
void Rally::StartNextStep() {
  const Ref<WordRallyStep> next = FirstStepThatIs(State::NotStarted);
  // Does nothing while a word is in progress, which keeps it to one at a time.
  if (next && !CurrentStep()) next->state = State::InProgress;
}

int Rally::GetReadyToCollectStepsCount() const {
  // Stashed steps keep the state ReadyToCollect, so they have to be left out here.
  return int(std::ranges::count_if(
      Steps(), [](const auto& step) { return step->state == State::ReadyToCollect && !step->isStashed; }));
}
bool Rally::HasStashedSteps() const {
  return std::ranges::any_of(Steps(), [](const auto& step) { return step->isStashed; });
}
bool Rally::AreAllStepsCompleted() const {
  // An empty list doesn't count as completed. Once the config's window ends later than the one the
  // words were drawn for, the old words no longer count, and the event is not blocked by them.
  return !Steps().empty() && Config()->GetEndTime() <= data_.endTime &&
         std::ranges::all_of(Steps(), [](const auto& step) { return step->state == State::Completed; });
}

void Rally::TryCollectRewards(const Ref<WordRallyStep>& step) {
  if (step->state != State::ReadyToCollect || step->isStashed) return;
  // The state changes before the prizes are given, so a repeated call stops at the check above.
  step->state = State::Completed;
  for (const WordRallyRewardData& reward : step->rewards) reward.Give();
  Save();
  OnStateChanged();
  if (AreAllStepsCompleted()) The::LiveEvents()->LiveOpsEventFinalRewardClaimed.Invoke();
}

bool Rally::TryUnlockLetter(const std::string& letter) {
  const Ref<WordRallyStep> step = CurrentStep();
  if (!step || !step->TryUnlockLetter(letter)) return false;
  if (step->state == State::ReadyToCollect) {
    // Reported from one: the third word has index 2 and is sent as 3.
    const auto index = std::ranges::find(Steps(), step) - Steps().begin();
    The::RaceEvents()->WordRallyStepCompleted.Invoke(int(index) + 1);
    // Only a full word is saved at once. Single letters wait for the end of the race, or for the
    // caller to save.
    StartNextStep();
    Save();
  }
  OnStateChanged();
  return true;
}

bool Rally::TryUnlockNextLetter() {
  const Ref<WordRallyStep> step = CurrentStep();
  return step && TryUnlockLetter(step->LetterToUnlock());
}
void Rally::CompleteCurrentStep() {
  const Ref<WordRallyStep> step = CurrentStep();
  // The comparison stops the loop when the next word becomes current; without it the loop would
  // run on into that one.
  while (CurrentStep() == step && TryUnlockNextLetter()) {
  }
}
void Rally::CompleteAllSteps() {
  // Goes through the remaining words, as TryUnlockLetter starts the next step after each full one.
  while (TryUnlockNextLetter()) {
  }
}

// ---- Races ----

void Rally::OnLevelStarting(const StartingLevelInfo&) {
  const Ref<WordRallyStep> step = CurrentStep();
  if (!step || !IsEventTriggered() || !IsEventActive()) return;
  // Who has half of a word shall find the rest one by one.
  constexpr size_t LettersCutThreshold = 3, MaxLettersIfBelowThreshold = 3, MaxLettersIfAboveThreshold = 1;
  // Two letters unlocked still bring up to three on the road; from the third on there is one.
  _letterLocator->StartLocating(step, step->unlockedLetters.size() < LettersCutThreshold
                                          ? MaxLettersIfBelowThreshold
                                          : MaxLettersIfAboveThreshold);
  _unlockForRewardedPerRaceCount = 0;
}
void Rally::OnLevelCompleted(bool) {
  // Also makes letters that are still being created too late to appear.
  _letterLocator->StopLocating();
  _unlockForRewardedPerRaceCount = 0;
  // Keeps the letters of a word that was not finished in this race.
  Save();
}

void Rally::OnLetterCollected(const Ref<WordRallyCollectable>& letter) {
  // Taken before unlocking, because a last letter moves CurrentStep() on, and the popup shall show
  // the word just completed.
  const Ref<WordRallyStep> step = CurrentStep();
  if (!TryUnlockLetter(letter->Letter())) return;
  // Comes after the unlock, so that the letters left on the road show the one needed now.
  _letterLocator->Refresh();
  auto parameters = New<UILiveOpsPopupWordRallyOnProgress::Parameters>();
  parameters->UnlockedLetters = step->unlockedLetters;
  parameters->LockedLetters = step->LockedLetters();
  // The callback writes through a reference into the parameters, so they are named as its owner
  // and hold the subscription themselves.
  parameters->RaceEnd = The::RaceEvents()->PlayerFinished.Subscribe(
      {parameters, [&late = parameters->IsRaceOver] { late = true; }});
  The::UIController()->ShowPopupInCurrentContext<UILiveOpsPopupWordRallyOnProgress>(parameters);
}

// ---- Ads ----

bool Rally::CanUnlockForRewarded() const {
  return CurrentStep() && _unlockForRewardedPerRaceCount < DataOf(*this).rewardedUnlocksPerRace;
}
void Rally::UnlockForRewarded() {
  // Asked again here, so a caller that skips the question can't exceed the limit.
  if (!CanUnlockForRewarded()) return;
  ++_unlockForRewardedPerRaceCount;
  TryUnlockNextLetter();
  Save();
  Preferences::Save();  // it was paid for
}

const TypeInfo& Rally::GetViewType() const { return TypeOf<UILiveOpsPopupWordRally>(); }

}  // namespace Ortavia::Velodash::LiveOpsEvents
