// The way from step to step.
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash::MonthlyEvent {

using Step = DefaultMonthlyEvent::Step;

Step DefaultMonthlyEvent::FindCurrentStep() const {
  // Steps already reached are passed over even if their reward still waits: with one completed,
  // one unlocked and one locked, the locked one is current. A repeatable step is taken in any
  // state, so the way ends there.
  auto found = std::ranges::find_if(_steps, [](const Step& step) {
    return !step->IsFirst() && (step->IsLocked() || step->IsRepeatable());
  });
  return found == _steps.end() ? nullptr : *found;
}
Step DefaultMonthlyEvent::NextStep() const {
  // A repeatable step is its own successor.
  if (!currentStep_ || currentStep_->IsRepeatable()) return currentStep_;
  const size_t next = size_t(currentStep_->StepIndex()) + 1;
  return next < _steps.size() ? _steps[next] : nullptr;
}
Step DefaultMonthlyEvent::PreviousStep() const {
  return currentStep_ && currentStep_->StepIndex() > 0 ? _steps[size_t(currentStep_->StepIndex()) - 1]
                                                       : nullptr;
}

Step DefaultMonthlyEvent::WaitingStep() const {
  // Searched from the end, so the furthest step with a waiting reward is found.
  const auto last =
      std::find_if(_steps.rbegin(), _steps.rend(), [](const Step& step) { return step->CanCollect(); });
  return last == _steps.rend() ? nullptr : *last;
}
Step DefaultMonthlyEvent::StepThatGives(EUnlockableItemType itemType, int itemId) const {
  auto found = std::ranges::find_if(_steps, [=](const Step& step) {
    const DefaultMonthlyEventRewardConfig& reward = step->Config().rewardConfig;
    return reward.monthlyEventRewardType == DefaultMonthlyEventRewardType::Customization &&
           reward.customizationType == itemType && reward.customizationItemId == itemId;
  });
  return found == _steps.end() ? nullptr : *found;
}

std::optional<int> DefaultMonthlyEvent::TokensToNextStep() const {
  if (!currentStep_) return {};
  return currentStep_->RequiredTokens();
}
std::optional<int> DefaultMonthlyEvent::RemainingTokensToNextStep() const {
  if (!currentStep_) return {};
  return std::max(currentStep_->RequiredTokens() - AcquiredTokens(), 0);
}
std::optional<float> DefaultMonthlyEvent::CurrentStepProgress() const {
  if (!currentStep_) return {};
  // The divisor is at least 1, which covers steps that need no tokens.
  return float(AcquiredTokens()) / float(std::max(currentStep_->RequiredTokens(), 1));
}

// ---- Tokens ----

void DefaultMonthlyEvent::OnTokenAcquired(const IMonthlyEventToken& token) {
  constexpr int most = 100'000;  // a deal from the server may hold any number
  const int amount = std::clamp(token.Amount(), 0, most);
  const int bonus = IsX2TokensActive() ? amount : 0;
  // The booster adds the same amount once more: 40 tokens count as 80, and the total stops at the
  // limit.
  data_.totalTokensCollected = std::min(AcquiredTokens() + amount + bonus, most);
  pendingVisualTokens_ = std::min(pendingVisualTokens_ + amount + bonus, most);
  pendingVisualBonusTokens_ += bonus;
  // Steps take their tokens before the progress is announced, so listeners then see what is left
  // over.
  UpdateSteps();
  TokensProgressUpdated(this);
  The::LiveEvents()->MonthlyEventTokensProgressUpdated.Invoke();
  Save();
}

void DefaultMonthlyEvent::UpdateSteps() {
  EnsureLimitedDealsUpdated();
  bool isAnyReached = false;
  // Who hears of a step sees the tokens as they were before it took its own.
  while (currentStep_ && currentStep_->TryUnlock(AcquiredTokens())) {
    isAnyReached = true;
    // Each step reached takes its price and the rest goes on to the next: 250 tokens against steps
    // of 100 each leave 150, then 50, and the third stays locked.
    data_.totalTokensCollected = std::max(AcquiredTokens() - currentStep_->RequiredTokens(), 0);
    TokensProgressUpdated(this);
    // A repeatable step comes back here still unlocked, so the loop stops until its reward is
    // collected, and the surplus tokens wait.
    currentStep_ = NextStep();
  }
  if (isAnyReached) Save();
}

// Collecting counts as a change too. A collected repeatable step is locked again, and UpdateSteps
// may unlock it at once with the tokens saved up.
void DefaultMonthlyEvent::OnStepStateChanged(const Step& step) {
  The::LiveEvents()->MonthlyEventStepUnlocked.Invoke(this, step->StepIndex());
  UpdateSteps();
  StepsProgressUpdated(this);
  TryFinishCatchUp();
  Save();
}

// ---- Skipping ----

std::optional<int> DefaultMonthlyEvent::CurrencyUnlockPrice() const {
  const int missing = RemainingTokensToNextStep().value_or(0);
  // No current step also ends here, so currentStep_ is set when the price is worked out.
  if (missing == 0) return {};
  // Multiplied in 64 bits and then brought into the range of an int: 30 missing tokens at 5 each
  // cost 150.
  return SaturatingSum(int64_t(missing) * currentStep_->Config().softPricePerMissingToken, 0);
}
bool DefaultMonthlyEvent::TryUnlockCurrentStepForCurrency() {
  if (State() == MonthlyEventState::Inactive) return false;  // nobody would give its reward any more
  const std::optional<int> price = CurrencyUnlockPrice();
  if (!price || !The::Wallet()->TrySpendCurrency(*price, ECurrencyOutcomeSource::MonthlyEventStagePass))
    return false;
  // Adds just what is missing: with 70 of 100 tokens, 30 are added, and the step takes all 100
  // when it unlocks.
  data_.totalTokensCollected += *RemainingTokensToNextStep();
  UpdateSteps();
  return true;
}

// ---- How many ----

bool DefaultMonthlyEvent::AllRegularStepsCompleted() const {
  // A step whose reward still waits counts as completed here; only locked ones stand in the way.
  return std::ranges::none_of(_steps,
                              [](const Step& step) { return !step->IsRepeatable() && step->IsLocked(); });
}
int DefaultMonthlyEvent::TotalClaimableRewardsCount() const {
  int count = 0;
  for (const Step& step : _steps) count += step->CanCollect();
  return count + FurtherRewardsCount();
}
int DefaultMonthlyEvent::FurtherRewardsCount() const {
  auto repeatable = std::ranges::find_if(_steps, &DefaultMonthlyEventStep::IsRepeatable, &Step::operator*);
  // Without a repeatable step, or with one that needs no tokens, there are no further rewards,
  // which also keeps the division below from dividing by zero.
  if (repeatable == _steps.end() || (*repeatable)->RequiredTokens() <= 0) return 0;
  // Whole rounds only: 250 tokens at 100 a round are 2 rewards.
  return AcquiredTokens() / (*repeatable)->RequiredTokens();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
