/*
 * Lists the words of the event with their state and prizes, lets the player collect them, and
 * shows on the start screen how many are waiting. The window creates one item per step when it
 * gets its parameters, and redraws them whenever the event reports a change. Collecting first
 * starts the counters and then has the event give the prizes. The items hold the event's own
 * steps, so a redraw reads the current state without copying anything over.
 */
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyMainWindow.h"

#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyPopups.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyWord.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(WordRallyStepItem) {
  BASE(Component);
  FIELD(notActiveState);
  FIELD(readyToCollectState);
  FIELD(completedState);
  FIELD(word);
  FIELD(rewardItems);
  FIELD(collectButton);
}
REFLECT(UILiveOpsPopupWordRallyMainWindow::Counter) {
  FIELD(indicator);
  FIELD(flight);
}
REFLECT(UILiveOpsPopupWordRallyMainWindow) {
  BASE(UILiveOpsPopup);
  FIELD(stepItem);
  FIELD(scrollRect);
  FIELD(gradientTop);
  FIELD(gradientBottom);
  FIELD(addLetterRewardedButton);
  FIELD(counters);
  METHOD(OnInfoButtonClicked);
}
REFLECT(UILiveOpsWidgetWordRally) {
  BASE(UILiveOpsWidget);
  FIELD(readyToCollectCounterIndicator);
  FIELD(readyToCollectCount);
}

// ---- A word ----

void WordRallyStepItem::Initialize(Ref<WordRallyStep> step) {
  step_ = std::move(step);
  Refresh();
}
void WordRallyStepItem::Refresh() {
  using enum WordRallyStepState;
  const bool isReady = step_->state == ReadyToCollect;
  // A word in progress shows none of the three states, just its letters and prizes.
  notActiveState->SetActive(step_->state == NotStarted);
  readyToCollectState->SetActive(isReady);
  completedState->SetActive(step_->state == Completed);
  word->SetText(step_->unlockedLetters, step_->LockedLetters());
  // The way to them takes their place.
  WordRallyRewardItem::Show(rewardItems, isReady ? std::vector<WordRallyRewardData>() : step_->rewards);
}

// ---- All of them ----

using Window = UILiveOpsPopupWordRallyMainWindow;

void Window::InitInternal() {
  UILiveOpsPopup::InitInternal();
  addLetterRewardedButton->Init(EAdPlacementType::BossRewardIncrease, Bind<&Window::OnRewardedWasShown>(this),
                                false);
  scrollRect->ValueChanged.Subscribe<&Window::ShowGradients>(this);
}

void Window::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::ApplyWindowParameters(parameters);
  event_ = As<LiveOpsEventWordRally>(Event());
  if (!event_) throw ArgumentError("the words need their event");
  for (const auto& step : event_->Steps()) {
    const auto item = Instantiate(stepItem, &*scrollRect->content);
    // Puts each new item in front, so steps 1, 2, 3 end up as siblings 3, 2, 1. items_ keeps the
    // order of the steps.
    item->transform().SetAsFirstSibling();
    item->collectButton->Clicked += {this, [this, item] { Collect(*item); }};
    item->Initialize(step);
    items_.push_back(item);
  }
  // A loop of its own, because each item added above shifts the places of the others.
  for (const auto& item : items_) {
    if (item->Step() == event_->CurrentStep())
      UI::ScrollUtilities::ScrollToElementByYInstant(*scrollRect, *item->Get<RectTransform>());
  }
  changes_ = event_->OnStateChanged.Subscribe(Bind<&Window::Refresh>(this));
}
void Window::Show(const Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::Show(parameters);
  // Follows the base call because Refresh may close the window again.
  Refresh();
}

void Window::OnDisable() {
  // Ends the subscription, so changes of the event no longer redraw a disabled window.
  changes_ = {};
  UILiveOpsPopup::OnDisable();
}

void Window::Refresh() {
  // What wasn't collected in time comes in a popup of its own.
  if (event_->HasStashedSteps()) return Close();
  for (const auto& item : items_) item->Refresh();
  // The answer changes with each ad used and when the last word is full, so it is asked on each
  // redraw.
  addLetterRewardedButton->sceneObject().SetActive(event_->CanUnlockForRewarded());
}

void Window::Collect(const WordRallyStepItem& item) {
  const Ref<WordRallyStep>& step = item.Step();
  // Without this check the counters would run for prizes that TryCollectRewards then refuses.
  if (step->state != WordRallyStepState::ReadyToCollect) return;
  for (const WordRallyRewardData& reward : step->rewards) {
    // The reward type is the index, so counters must follow the order of EWordRallyRewardType;
    // at() throws when an entry is missing.
    const Counter& counter = counters.at(size_t(reward.rewardType));
    counter.flight->CurrencyStart = item.word->Get<RectTransform>();
    // Currency flies as one icon for ten: 250 sends 25 icons, while three of another kind send
    // three. The counter still rises by the full amount.
    const int before = counter.indicator->CurrentAmount(),
              icons =
                  reward.rewardType == EWordRallyRewardType::Currency ? reward.amount / 10 : reward.amount;
    counter.indicator->CountWithIcons(counter.flight, icons, before, before + reward.amount).Forget();
  }
  // Comes last, because the loop needs the amounts from before the prizes are given.
  event_->TryCollectRewards(step);
}

void Window::OnRewardedWasShown(bool earned) {
  // An ad that was shown but not earned unlocks nothing.
  if (earned) event_->UnlockForRewarded();
}

void Window::OnInfoButtonClicked() { ShowTutorial(TypeOf<UILiveOpsPopupWordRallyTutorial>()); }

void Window::ShowGradients(Vec2 position) {
  constexpr float GradientFadeThreshold = 0.05f;
  // Invisible at position 1 and full from 0.95 downwards; at 0.98 the alpha is 0.02 / 0.05 = 0.4.
  // The bottom one mirrors this near 0.
  gradientTop->color.a = Clamp01((1 - position.y) / GradientFadeThreshold);
  gradientBottom->color.a = Clamp01(position.y / GradientFadeThreshold);
}

// ---- On the start screen ----

void UILiveOpsWidgetWordRally::Setup(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  // The base stores the event that UpdateIndicators reads through Event().
  UILiveOpsWidget::Setup(liveOpsEvent);
  const auto rally = As<LiveOpsEventWordRally>(liveOpsEvent);
  if (!rally)
    throw ArgumentError("Expected LiveOpsEventWordRally, but got " + std::string(liveOpsEvent->Id()));
  changes_ = rally->OnStateChanged.Subscribe(Bind<&UILiveOpsWidgetWordRally::UpdateIndicators>(this));
  // The subscription reports later changes only, so the present count has to be shown here.
  UpdateIndicators();
}
void UILiveOpsWidgetWordRally::UpdateIndicators() {
  // Relies on Setup having refused events of another type; the cast isn't checked again.
  const int ready = As<LiveOpsEventWordRally>(Event())->GetReadyToCollectStepsCount();
  readyToCollectCounterIndicator->SetActive(ready > 0);
  readyToCollectCount->SetValue(std::to_string(ready));
}
// Names the window itself instead of asking the event for its view type as the base does.
void UILiveOpsWidgetWordRally::HandleOnButtonClicked() { Open(TypeOf<Window>()); }

}  // namespace Ortavia::Velodash::LiveOpsEvents
