/*
 * Shows a season as a scrolling list of steps, with progress, time left, hints and a paid unlock.
 * ApplyWindowParameters clears what an earlier showing left, takes the season, listens to its
 * signals and starts SetUpContent, which builds the items over several frames, refreshes the
 * screen and scrolls to a step. Later token and step signals lead to UpdateUI, which reads the
 * state afresh from season_. The flags _isPopupShowing and _isProgressLineAnimating both hold back
 * collecting; the first also holds back further popups and the automatic way out.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupMoneyOffer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventUnlockNextStepPopup.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Layout.h"

using engine::Bind;
using engine::New;
using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupMain) {
  BASE(UIScreen);
  FIELD(timerText);
  FIELD(progressText);
  FIELD(currentStepIndexText);
  FIELD(priceText);
  FIELD(progressBar);
  FIELD(progressLine);
  FIELD(infinitySign);
  FIELD(unlockNextStepButton);
  FIELD(stepItemsContainer);
  FIELD(stepItemTemplates);
  FIELD(offlineTurnOnObjects);
  FIELD(offlineTurnOffObjects);
  FIELD(doubleTokensObjects);
  FIELD(scrollRect);
  FIELD(progressClickSound);
  FIELD(carInfoSound);
  FIELD(regularScrollDuration);
  FIELD(claimRewardsTooltip);
  FIELD(progressHintTooltip);
  FIELD(carInfoTooltip);
  FIELD(tooltipsLayer);
  FIELD(tooltipsHideDuration);
  FIELD(tooltipAutomaticCloseAfter);
  FIELD(progressTooltipRoot);
  METHOD(ShowTutorial);
  METHOD(ToggleProgressHint);
  METHOD(CollectWaitingReward);
}

using Window = MonthlyEventPopupMain;
using Item = Ref<MonthlyEventStepItem>;

void Window::Open(const Ref<DefaultMonthlyEvent>& season, const std::string& previousScreenName,
                  const Step& stepToSelect) {
  auto parameters = New<Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->PreviousScreenName = previousScreenName;
  parameters->MonthlyEvent = season;
  parameters->StepToSelect = stepToSelect;
  // Without a chosen step this is false, so an ordinary opening scrolls but highlights nothing.
  parameters->PlayHighlightOnFocus =
      stepToSelect && stepToSelect->State() != DefaultMonthlyEventStepState::Completed;
  The::UIController()->ChangeScreenUITo<Window>(parameters);
}

bool Window::Parameters::CanShowWindow() const {
  // Turns down a null season and also one that the service has replaced since the parameters were
  // made.
  return MonthlyEvent && MonthlyEvent == The::MonthlyEventService()->CurrentEvent();
}

// ---- Coming and going ----

void Window::InitInternal() {
  UIScreen::InitInternal();
  unlockNextStepButton->Clicked.Subscribe<&Window::UnlockNextStep>(this);
}

void Window::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreen::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  if (!own || !own->MonthlyEvent) throw engine::ArgumentError("Invalid parameters for MonthlyEventPopupMain");
  Leave();  // it may have been shown before
  season_ = own->MonthlyEvent;
  _timerController =
      New<UITimerController>(Bind<&Window::UpdateTimer>(this), Bind<&MonthlyEvent::TimeLeft>(season_),
                             UITimerController::Configuration::DaysOrHours());
  // Tokens and steps refresh the whole screen, while the two activations below touch only the
  // double token marks. All four go through listens_, so that Leave can drop them with one Clear.
  listens_.To<&Window::OnProgress>(season_->TokensProgressUpdated, this);
  listens_.To<&Window::OnProgress>(season_->StepsProgressUpdated, this);
  listens_.To<&Window::UpdateDoubleTokens>(season_->OnDoubleTokensActivated, this);
  listens_.To<&Window::UpdateDoubleTokens>(season_->OnCatchUpActivated, this);
  // Each tooltip is switched off before its controller takes over, so none is seen until something
  // asks for it.
  const auto control = [this](const Ref<UI::SimpleTooltip>& tooltip) {
    tooltip->sceneObject().SetActive(false);
    return New<TooltipVisibilityController>(tooltipsLayer, scrollRect, tooltip, tooltipsHideDuration);
  };
  _progressTooltip = control(progressHintTooltip);
  _claimTooltip = control(claimRewardsTooltip);
  _carInfoTooltip = control(carInfoTooltip);
  // Not awaited: signals may arrive while items are still being built, which is why ItemOf can
  // give null for a valid step.
  SetUpContent(own).Forget();
}

void Window::UpdateTimer(std::string text) {
  timerText->SetValue(std::move(text));
  const auto time = UnixTimeProvider::Instance();
  // Without received time the season never counts as over here. The screen also stays while input
  // is off or one of its popups is open; nothing is remembered, so a later call can still lead
  // away.
  const bool isOver = time->IsTimeReceived() && !season_->IsInActivationWindow(time->DateTime());
  if (isOver && IsInputEnabled() && !_isPopupShowing) The::UIController()->GoToPreviousScreen();
}

void Window::Hide() {
  Leave();
  UIScreen::Hide();
}
// Runs on hiding, on destruction and before each showing, so it has to bear being called twice or
// before anything was set up. That is what the null checks and resets are for. Step items are
// deinitialized but stay in _stepItems, where GetItem finds them at the next showing.
void Window::Leave() {
  listens_.Clear();
  for (auto* tooltip : {&_progressTooltip, &_claimTooltip, &_carInfoTooltip}) {
    if (*tooltip) (*tooltip)->Dispose();
    *tooltip = nullptr;
  }
  _timerController = nullptr;
  for (const Item& item : _stepItems) {
    if (item) item->DeInitialize();
  }
}

// ---- The steps ----

engine::Task<> Window::SetUpContent(Ref<Parameters> parameters) {
  // The progress line and the scrolling look up items by step, so the items have to be there
  // first. The false below puts the line in place at once instead of moving it.
  co_await PopulateSteps();
  UpdateUI(false);
  co_await ScrollToActualStep(parameters->StepToSelect, parameters->PlayHighlightOnFocus);
}

// Spreads the work by waiting for the next frame after every ItemsPerFrame items. With 7 steps it
// pauses after the third and the sixth and builds the seventh in the third frame.
engine::Task<> Window::PopulateSteps() {
  double milliseconds = 0;
  double since = engine::Time::Real();
  int inThisFrame = 0;
  for (const Step& step : season_->Steps()) {
    GetItem(step)->Initialize(step, Bind<&Window::IsCollectAvailable>(this));
    if (++inThisFrame < ItemsPerFrame) continue;
    inThisFrame = 0;
    // The time is added up before the wait and the clock restarted after it, so the logged total
    // holds the work without the frames between.
    milliseconds += (engine::Time::Real() - since) * 1000;
    co_await engine::NextFrame(engine::Point::Update, Life());
    since = engine::Time::Real();
  }
  milliseconds += (engine::Time::Real() - since) * 1000;
  engine::LogInfo(engine::Format("[Populate items] Overall time: {0} ", int(milliseconds)));
  progressLine->transform().SetAsLastSibling();  // over them
}

// Takes the item left from an earlier showing if there is one. A new one is copied from the
// template of the step's type, or from the first template when none fits, so stepItemTemplates
// must not be empty.
Item Window::GetItem(const Step& step) {
  if (const Item item = ItemOf(step)) return item;
  auto fitting =
      std::ranges::find(stepItemTemplates, step->StepType(), [](const Item& item) { return item->stepType; });
  const Item& source = fitting == stepItemTemplates.end() ? stepItemTemplates.front() : *fitting;
  const Item item = engine::Instantiate(source, &*stepItemsContainer);
  // Only new items come this far, so a reused one isn't subscribed a second time.
  item->OnRequestProgressHintTooltip.Subscribe<&Window::ShowProgressHint>(this);
  item->OnRequestCarInfoTooltip.Subscribe<&Window::ShowCarInfo>(this);
  // Appending keeps the items in the order of the steps; ItemOf relies on a step's index being its
  // place in this list.
  _stepItems.push_back(item);
  return item;
}

// The cast turns a negative index into a huge one, so a single comparison covers both ends: with
// 10 items, -1 and 10 both give null. Callers have to check the result.
Item Window::ItemOf(const Step& step) const {
  return step && size_t(step->StepIndex()) < _stepItems.size() ? _stepItems[size_t(step->StepIndex())]
                                                               : nullptr;
}

engine::Task<> Window::ScrollToActualStep(Step stepToSelect, bool playHighlight) {
  if (!season_->MainWindowWasShown()) season_->MarkAsShown();
  Step step = stepToSelect ? stepToSelect : season_->WaitingStep();
  if (!step) step = season_->CurrentStep();
  const Item item = ItemOf(step);
  // Has to leave before the scroll view is switched off, since only the end of this method
  // switches it on again.
  if (!item) co_return;
  scrollRect->SetEnabled(false);  // nobody pulls the other way
  scrollRect->SetNormalizedPosition({0, 1});
  co_await UI::ScrollUtilities::ScrollToElementByYCoroutine(this, scrollRect, &item->rect(),
                                                            regularScrollDuration);
  scrollRect->SetEnabled(true);
  if (playHighlight && stepToSelect) item->PlayRewardHighlight();
}

// ---- What changes ----

void Window::UpdateUI(bool animated) {
  if (!season_) return;
  UpdateOfflineState();
  UpdateProgress();
  UpdateDoubleTokens();
  UpdateProgressLine(animated);
  UpdateClaimTooltip();
}

void Window::UpdateOfflineState() {
  // Missing time alone isn't enough: a season that is active keeps its usual look.
  const bool isOffline = !UnixTimeProvider::Instance()->IsTimeReceived() && !season_->IsActive();
  SetSeen(offlineTurnOnObjects, isOffline);
  SetSeen(offlineTurnOffObjects, !isOffline);
}

void Window::UpdateProgress() {
  // Tokens are cut to what the step needs: 130 tokens for a step of 100 show as 100/100 with a
  // full bar. If no number is given, the text is 0/0 and the bar stays empty, the check for less
  // than 1 avoiding a division by zero.
  const int required = season_->TokensToNextStep().value_or(0);
  const int gathered = std::clamp(season_->AcquiredTokens(), 0, required);
  const Step& step = season_->CurrentStep();
  // When the next step is the current one again, the way has no end to count towards, and the
  // infinity sign takes the place of the index.
  const bool isEndless = season_->NextStep() == step;
  SetSeen(currentStepIndexText, !isEndless);
  SetSeen(infinitySign, isEndless);
  currentStepIndexText->SetValue(std::to_string(step ? step->StepIndex() : 0));
  progressText->SetValue(engine::Format("{0}/{1}", gathered, required));
  progressBar->SetValue(required < 1 ? 0 : float(gathered) / float(required));
}

void Window::UpdateDoubleTokens() { SetSeen(doubleTokensObjects, season_->IsX2TokensActive()); }

void Window::UpdateProgressLine(bool animated) {
  const Step& step = season_->CurrentStep();
  const Item item = ItemOf(step);
  SetSeen(progressLine, bool(item));
  if (!item) return;
  // A step that can be collected has the line faded out at its Min().y edge; one still to be
  // reached has it visible at its Max().y edge.
  const bool isReady = step->CanCollect();
  priceText->SetValue(std::to_string(season_->CurrencyUnlockPrice().value_or(0)));
  FadeProgressLine(isReady ? 0 : 1);

  // Must come before the rectangle is read, or the place would be that of an outdated layout.
  engine::Layout::RebuildNow(*stepItemsContainer);
  engine::Transform& line = progressLine->transform();
  const engine::Rect place = item->rect().Rect();
  const float edge = isReady ? place.Min().y : place.Max().y;
  engine::Vec3 target = line.LocalPosition();
  // The item and the line can have different parents, so the edge goes through world space into
  // that of the line's parent. Only y is taken; the line keeps its x.
  target.y = line.Parent()->PointToLocal(item->rect().PointToWorld({0, edge, 0})).y;
  if (lineMove_) lineMove_->Kill();
  // Moves of at most 1 unit are set directly: from -300 to -300.5 the line jumps, to -420 it
  // glides for 0.7 seconds. Meanwhile IsCollectAvailable says no. The flag is assigned afresh
  // here, so a move that was killed can't leave it set.
  _isProgressLineAnimating = animated && std::abs(target.y - line.LocalPosition().y) > 1;
  if (!_isProgressLineAnimating) return line.SetLocalPosition(target);
  lineMove_ = engine::Tween::Move(line, target, 0.7f);
  lineMove_->SetEase(engine::Ease::InOutQuint)->OnComplete({this, [this] {
                                                              _isProgressLineAnimating = false;
                                                            }});
}
void Window::FadeProgressLine(float alpha) {
  if (lineFade_) lineFade_->Kill();
  engine::CanvasGroup* line = &*progressLine;
  // Changes at once rather than with the fade, so a line on its way out no longer catches touches
  // while it can still be seen.
  line->blocksRaycasts = alpha > 0;
  lineFade_ = engine::Tween::To(
      line, [line] { return line->alpha; }, [line](float value) { line->alpha = value; }, alpha, 1);
}

void Window::UpdateClaimTooltip() {
  // Leave sets the controller to null, and a refresh that comes after it has to pass over the
  // tooltip.
  if (!_claimTooltip) return;
  if (const Item item = ItemOf(season_->WaitingStep())) {
    _claimTooltip->Show(item->tooltipsRoot, true);
  } else {
    _claimTooltip->Hide();
  }
}

// ---- Hints ----

void Window::OnPointerClick(const engine::PointerEvent&) {
  // The hint controllers are made and dropped together, so one check stands for both.
  if (!_progressTooltip) return;
  _progressTooltip->Hide();
  _carInfoTooltip->Hide();
}

void Window::ToggleProgressHint() {
  progressClickSound.Play();
  // Closes the hint only if it was opened from here. If it is shown at a step item, the flag is
  // false and the click moves it to progressTooltipRoot. If it has closed by itself, isShown is
  // false and the click opens it again, whatever the flag says.
  const bool isShown = _progressTooltip->State() == TooltipVisibilityController::TooltipState::Sown;
  if (isShown && std::exchange(_tooltipOpenedFromProgressGroup, false)) {
    _progressTooltip->Hide();
    progressShake_.Restart(progressBar->transform());
    return;
  }
  _tooltipOpenedFromProgressGroup = true;
  _progressTooltip->Show(progressTooltipRoot, false, tooltipAutomaticCloseAfter);
}
void Window::ShowProgressHint(const Item& item) {
  _tooltipOpenedFromProgressGroup = false;
  _carInfoTooltip->Hide();
  _progressTooltip->Show(item->tooltipsRoot, true, tooltipAutomaticCloseAfter);
}
void Window::ShowCarInfo(const Item& item, int carId) {
  carInfoSound.Play();
  _progressTooltip->Hide();
  _carInfoTooltip->Show(item->tooltipsRoot, true, tooltipAutomaticCloseAfter);
  carInfoTooltip->Initialize(carId);
}

void Window::CollectWaitingReward() {
  if (const Item item = ItemOf(season_->WaitingStep())) item->SimulateCollectClicked();
}

// ---- Its popups ----

template <class Popup>
void Window::ShowOwnPopup(const Ref<UIWindowParameters>& parameters) {
  // Set before the popup is shown and cleared when it hides. OpenType and OnHidden are overwritten
  // here, so callers fill in only their own fields.
  _isPopupShowing = true;
  parameters->OpenType = OpenType::Manual;
  parameters->OnHidden = {this, [this] { _isPopupShowing = false; }};
  The::UIController()->ShowPopup<Popup>(EPopupShowingContexts::All, parameters);
}

void Window::ShowTutorial() {
  if (_isPopupShowing) return;
  auto parameters = New<MonthlyEventPopupAnnouncement::Parameters>();
  parameters->MonthlyEvent = season_;
  ShowOwnPopup<MonthlyEventPopupAnnouncement>(parameters);
}

void Window::UnlockNextStep() {
  const Step step = season_->CurrentStep();
  if (_isPopupShowing || !step) return;
  const int price = season_->CurrencyUnlockPrice().value_or(0);
  const int money = The::Wallet()->CurrencyAmount();
  // With 30 of a price of 50, the offer is shown for the missing 20 and no confirmation follows;
  // exactly 50 is enough to go on.
  if (money < price) {
    auto parameters = New<MonthlyEventPopupMoneyOffer::Parameters>();
    parameters->MissingAmount = price - money;
    return ShowOwnPopup<MonthlyEventPopupMoneyOffer>(parameters);
  }
  const Step previous = season_->PreviousStep();
  auto parameters = New<MonthlyEventUnlockNextStepPopup::Parameters>();
  parameters->ShowInfinity = step == season_->NextStep();
  parameters->CurrentStepIndex = previous ? previous->StepIndex() : 0;
  parameters->NextStepIndex = step->StepIndex();
  parameters->UnlockNextStepCost = price;
  // Keeps the step that the player was asked about, so that UnlockConfirmed can compare it with
  // the one current at the click.
  parameters->UnlockNextStageButtonClicked = {this, [this, step] { UnlockConfirmed(step).Forget(); }};
  ShowOwnPopup<MonthlyEventUnlockNextStepPopup>(parameters);
}

engine::Task<> Window::UnlockConfirmed(Step step) {
  // The order of the tests matters: the step is compared first, so no currency goes to a step
  // other than the confirmed one. Only after a successful unlock does a repeatable step lead to
  // its reward screen.
  if (step == season_->CurrentStep() && season_->TryUnlockCurrentStepForCurrency() && step->IsRepeatable()) {
    _isPopupShowing = true;  // until its reward is there
    co_await engine::Delay(1, Life());
    MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(step).Forget();
  }
  // Also reached when the unlock was refused, so the screen shows the season's present state
  // either way.
  UpdateUI(true);
  _isPopupShowing = false;
}

}  // namespace Ortavia::Velodash::MonthlyEvent
