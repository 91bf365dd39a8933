/*
 * Keeps the state of one season step and tells listeners when it changes. TryUnlock moves a locked
 * step on once the tokens suffice, and TryCollect closes it or, if repeatable, locks it for
 * another round. Both go through SetState, which raises the event; Reset and FromData write the
 * state silently.
 */
#include "Sources/game/MonthlyEvent/DefaultMonthlyEventStep.h"

#include "engine/core/Format.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(DefaultMonthlyStepData) {
  FIELD(state);
  FIELD(stepIndex);
}

DefaultMonthlyEventStep::DefaultMonthlyEventStep(engine::Ref<DefaultMonthlyEventConfigData> eventConfig,
                                                 int stepIndex)
    : _eventConfig(std::move(eventConfig)), stepIndex_(stepIndex) {
  Reset();
}

bool DefaultMonthlyEventStep::TryUnlock(int availableTokens) {
  if (!IsLocked() || availableTokens < RequiredTokens()) return false;
  SetState(DefaultMonthlyEventStepState::Unlocked);
  return true;
}
bool DefaultMonthlyEventStep::TryCollect() {
  if (!CanCollect()) return false;
  using enum DefaultMonthlyEventStepState;
  SetState(IsRepeatable() ? Locked : Completed);
  return true;
}
void DefaultMonthlyEventStep::SetState(DefaultMonthlyEventStepState state) {
  state_ = state;
  OnStateChanged(this);
}

void DefaultMonthlyEventStep::Reset() {
  using enum DefaultMonthlyEventStepState;
  // The first step starts out unlocked, so its reward can be collected without any tokens.
  state_ = IsFirst() ? Unlocked : Locked;
}

void DefaultMonthlyEventStep::FromData(const DefaultMonthlyStepData& data) {
  // Saved data of another step is refused before the state is touched.
  if (data.stepIndex != stepIndex_) {
    throw engine::ArgumentError(
        engine::Format("Step index mismatch. Expected: {0}, Actual: {1}", stepIndex_, data.stepIndex));
  }
  state_ = DefaultMonthlyEventStepState(data.state);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
