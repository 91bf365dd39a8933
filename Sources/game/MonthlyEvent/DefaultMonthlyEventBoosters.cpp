// What a season doubles, and its stars.
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Values/Saturating.h"

using engine::DateTime;
using engine::TimeSpan;

namespace Ortavia::Velodash::MonthlyEvent {

/// As reports know double tokens.
static const std::string boosterName = "MonthlyEventCollectable";

// ---- Double tokens ----

bool DefaultMonthlyEvent::IsDoubleTokensActive() {
  // Clears a period that has run out first, so an end that is still set lies ahead. Until the
  // server's time is there nothing is cleared, and the answer is no even with an end on record.
  CheckDoubleTokensExpired();
  return data_.doubleTokensEndTime && TimeProvider().IsTimeReceived();
}
TimeSpan DefaultMonthlyEvent::DoubleTokensTimeLeft() {
  // The end is read only after the question has said yes, since it may be unset otherwise.
  return IsDoubleTokensActive() ? *data_.doubleTokensEndTime - Now() : TimeSpan();
}

void DefaultMonthlyEvent::CheckDoubleTokensExpired() {
  // The end itself no longer counts: a period until 12:15 is over at 12:15 sharp.
  if (!data_.doubleTokensEndTime || !TimeProvider().IsTimeReceived() || Now() < *data_.doubleTokensEndTime)
    return;
  // Spans the whole period with its extensions: 15 minutes and then 10 more are reported once, as
  // 25. A record without a start gives 0.
  const TimeSpan lasted =
      *data_.doubleTokensEndTime - data_.doubleTokensStartTime.value_or(*data_.doubleTokensEndTime);
  // Cleared before the event, so a listener that asks whether double tokens run gets no and
  // doesn't set off a second report.
  data_.doubleTokensStartTime = data_.doubleTokensEndTime = {};
  The::LiveEvents()->MonthlyEventBoosterDeactivated.Invoke(int(std::nearbyint(lasted.TotalMinutes())),
                                                           boosterName, "");
  Save();
}

bool DefaultMonthlyEvent::CanActivateDoubleTokens10() const {
  return IsActive() && TimeProvider().IsTimeReceived();
}
bool DefaultMonthlyEvent::CanActivateDoubleTokens15() const {
  const TimeSpan cooldown = TimeSpan::FromHours(24);
  // Exactly 24 hours after the last time is still too early. Without a last time it is allowed at
  // once.
  return CanActivateDoubleTokens10() &&
         (!data_.lastActivation15 || Now() - *data_.lastActivation15 > cooldown);
}
void DefaultMonthlyEvent::ActivateDoubleTokens10(const std::string& source) {
  if (CanActivateDoubleTokens10()) ExtendDoubleTokens(10, source);
}
void DefaultMonthlyEvent::ActivateDoubleTokens15(const std::string& source) {
  if (!CanActivateDoubleTokens15()) return;
  // Not saved here, because ExtendDoubleTokens saves it together with the new end.
  data_.lastActivation15 = Now();
  ExtendDoubleTokens(15, source);
}

void DefaultMonthlyEvent::ExtendDoubleTokens(int minutes, const std::string& source) {
  // Both callers have made sure of the server's time; without it a running period would look ended
  // and be overwritten. A running one keeps its start: begun at 12:00 for 15 minutes and extended
  // by 10 at 12:05, it ends at 12:25.
  if (!IsDoubleTokensActive()) {
    data_.doubleTokensStartTime = data_.doubleTokensEndTime = Now();
  }
  *data_.doubleTokensEndTime += TimeSpan::FromMinutes(minutes);
  OnDoubleTokensActivated();
  The::LiveEvents()->MonthlyEventBoosterActivated.Invoke(minutes, boosterName, source);
  Save();
}

bool DefaultMonthlyEvent::CanShowX2Widget() const {
  // Only regular steps count, so the one that is reached from the start doesn't help towards the
  // number.
  return IsActive() && std::ranges::count_if(_steps, [](const Step& step) {
                         return step->StepType() == DefaultMonthlyEventStepType::Regular && !step->IsLocked();
                       }) >= config_->stepsCompetedToShowX2Widget;
}

// ---- For who begins late ----

void DefaultMonthlyEvent::TryActivateCatchUp() {
  // Nothing in these methods unsets the activation time, so a record that has one isn't activated
  // again.
  if (data_.catchUpActivatedAt || !IsActive() || !TimeProvider().IsTimeReceived() ||
      AllRegularStepsCompleted())
    return;
  const TimeSpan left = EndDate() - Now();
  // Both bounds are excluded. With a window of 10 days, 9 days and 23 hours before the end
  // qualify, exactly 10 days don't, nor does a season that is over.
  if (left <= TimeSpan() || left >= TimeSpan::FromDays(config_->catchUpActivationWindowDays)) return;
  data_.catchUpActivatedAt = Now();
  data_.catchUpAnimationShown = false;
  Save();
  OnCatchUpActivated();
}
bool DefaultMonthlyEvent::IsCatchUpActive() const {
  // Follows from the steps, so reaching the last regular one ends it without a change to the
  // record.
  return data_.catchUpActivatedAt && IsActive() && !AllRegularStepsCompleted();
}
void DefaultMonthlyEvent::MarkCatchUpAnimationShown() {
  if (!data_.catchUpAnimationShown) Set(data_.catchUpAnimationShown, true);
}
void DefaultMonthlyEvent::TryFinishCatchUp() {
  if (!data_.catchUpActivatedAt || catchUpDeactivationReported_ || !AllRegularStepsCompleted()) return;
  // Set before the event, so a listener that leads back here can't cause a second one.
  catchUpDeactivationReported_ = true;
  OnCatchUpDeactivated();
}

// ---- Double season coins ----

bool DefaultMonthlyEvent::IsX2SeasonalCurrencyActive() const {
  return data_.lastX2CurrencyActivation && TimeProvider().IsTimeReceived() &&
         Now() - *data_.lastX2CurrencyActivation < TimeSpan::FromMinutes(config_->x2CurrencyDurationMinutes);
}
bool DefaultMonthlyEvent::CanActivateX2SeasonalCurrency() const {
  // Counts from the activation, not from the end of the effect: with 10 and 60 minutes, about 50
  // remain to wait afterwards. Should the effect be set longer than the cooldown, the test for a
  // running one still holds the next back.
  const TimeSpan cooldown = TimeSpan::FromMinutes(config_->x2CurrencyCooldownMinutes);
  return TimeProvider().IsTimeReceived() && !IsX2SeasonalCurrencyActive() &&
         (!data_.lastX2CurrencyActivation || Now() - *data_.lastX2CurrencyActivation > cooldown);
}
void DefaultMonthlyEvent::ActivateX2SeasonalCurrency() {
  if (!CanActivateX2SeasonalCurrency()) return;
  data_.lastX2CurrencyActivation = Now();
  Save();
  OnX2SeasonalCurrencyActivated();
}
void DefaultMonthlyEvent::AwardSeasonalCurrency(int amount, EMonthlyEventCurrencyIncomeSource source) {
  // The sum stops at the limit of int instead of overflowing when a huge amount is doubled.
  The::Wallet()->AddMonthlyEventCurrency(
      IsX2SeasonalCurrencyActive() ? SaturatingSum(amount, amount) : amount, source, -1);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
