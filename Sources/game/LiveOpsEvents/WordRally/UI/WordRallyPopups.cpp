/*
 * Drives the windows that Word Rally opens by itself. During a race the progress window draws the
 * word, then closes on the player's crash, the player's finish or a timer, whichever comes first.
 * After the event the view executor opens the reward window if prizes are stashed, and that window
 * gives them out as it hides.
 */
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyPopups.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyWord.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupWordRallyTutorial) { BASE(UIPopupWindowBase); }
REFLECT(UILiveOpsPopupWordRally) {
  BASE(UILiveOpsPopup);
  METHOD(OnInfoButtonClicked);
}
REFLECT(UILiveOpsPopupWordRallyOnProgress) {
  BASE(UIPopupWindowBase);
  FIELD(word);
  FIELD(onWordCollected);
  FIELD(wordCollectedSound);
}
REFLECT(UILiveOpsPopupWordRallyReward) {
  BASE(UILiveOpsPopup);
  FIELD(rewardItems);
}

void UILiveOpsPopupWordRally::OnInfoButtonClicked() {
  ShowTutorial(TypeOf<UILiveOpsPopupWordRallyTutorial>());
}

// ---- In a race ----

using OnProgress = UILiveOpsPopupWordRallyOnProgress;

void OnProgress::Show(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::Show(parameters);
  if (As<Parameters>(WindowParameters())->IsRaceOver) Close();
}
void OnProgress::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const auto own = As<Parameters>(parameters);
  // Parameters of a wrong type are refused before the word or the subscriptions are touched.
  if (!own)
    throw ArgumentError("UILiveOpsPopupWordRallyOnProgress: Show: parameters is not of type Parameters");
  word->SetText(own->UnlockedLetters, own->LockedLetters);
  // Punches the newest letter. SetText lays the unlocked tiles first, so with "CA" unlocked and
  // "R" locked the index is 1, the tile of "A".
  Tween::PunchScale(word->transform().Child(int(own->UnlockedLetters.size()) - 1), Vec3(0.5f), 0.6f, 2);
  const bool isComplete = own->LockedLetters.empty();
  onWordCollected->SetActive(isComplete);
  if (isComplete) wordCollectedSound.Play();
  // It makes room for what a crash brings, and for the results.
  listens_.To<&OnProgress::OnCarCrashed>(The::RaceEvents()->CarCrashed, this);
  listens_.To<&OnProgress::Close>(The::RaceEvents()->PlayerFinished, this);
  CloseLater().Forget();
}
void OnProgress::OnCarCrashed(const Ref<CarActor>& car, const CarCrashData&) {
  // The signal comes with whichever car crashed; a rival's crash leaves the window open.
  if (As<PlayerCarActor>(car)) Close();
}
Task<> OnProgress::CloseLater() {
  co_await Delay(ShowDuration, Life());
  Close();
}
void OnProgress::OnWindowHidden() {
  // Without this a hidden window would still react to later crashes and finishes.
  listens_.Clear();
  UIPopupWindowBase::OnWindowHidden();
}

// ---- After the event ----

using Reward = UILiveOpsPopupWordRallyReward;

void Reward::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::ApplyWindowParameters(parameters);
  WordRallyRewardItem::Show(rewardItems, As<LiveOpsEventWordRally>(Event())->StashedRewards());
}
void Reward::Hide() {
  // Giving is part of hiding, so the prizes do not depend on a button of their own. It comes
  // before the base class hides the window.
  As<LiveOpsEventWordRally>(Event())->GiveStashedRewards();
  UILiveOpsPopup::Hide();
}

const TypeInfo& ViewExecutorWordRallyReward::GetViewType() const { return TypeOf<Reward>(); }

Task<bool> ViewExecutorWordRallyReward::ExecuteView() {
  // Both must hold: an event that was triggered but is no longer active counts as over, and its
  // stash may be shown.
  const bool isRunning = _event->IsEventTriggered() && _event->IsEventActive();
  if (_event->StashedRewards().empty() || isRunning || !_event->IsReady()) co_return false;
  // The event is no longer running here, so these parameters answer for themselves that the window
  // may show.
  struct AfterEvent : LiveOpsEventPopupParameters {
    using LiveOpsEventPopupParameters::LiveOpsEventPopupParameters;
    bool CanShowWindow() const override { return true; }
  };
  auto parameters = New<AfterEvent>(_event);
  The::UIController()->ShowPopup<Reward>(EPopupShowingContexts::All, parameters);
  // The executor finishes only when Gone does, and passes its result on.
  co_return co_await parameters->Gone;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
