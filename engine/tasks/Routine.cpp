#include "engine/tasks/Routine.h"

#include "engine/core/Log.h"
#include "engine/tasks/Inside.h"
#include "engine/tasks/Worker.h"

namespace engine {

void Routine::Stop() const {
  if (outcome_ && outcome_->giveUp) outcome_->giveUp(*outcome_);
}

void Routines::Close() {
  open_ = false;
  StopAll();
}

void Routines::StopAll() {
  Link now;  // a destructor may begin new ones
  while (!running_.Alone()) running_.next->JoinEnd(now);
  while (!now.Alone()) static_cast<RoutineLink*>(now.next)->frame->Stop();
}

RoutineFrame::RoutineFrame(const Object& home, Routines& routines)
    : outcome(NewShared<OutcomeOfRoutine>()), stopped(!routines.open_) {
  KeepOwner(home);
  outcome->frame = this;
  outcome->giveUp = [](Outcome& self) { return static_cast<OutcomeOfRoutine&>(self).frame->Stop(); };
  place.frame = this;
  place.JoinEnd(routines.running_);
  if (stopped) LogError("a routine can't start while its component's object is inactive");
}

RoutineFrame::~RoutineFrame() {
  if (outcome) outcome->giveUp = nullptr;
}

bool RoutineFrame::Stop() {
  place.Leave();
  stopped = true;
  // What it waits for may use its variables; then it goes when that has ended, and a running one at its next
  // wait.
  if (!waitsFor || !waitsFor->giveUp || !waitsFor->giveUp(*waitsFor)) return false;
  Drop();
  return true;
}

void RoutineFrame::Drop() {
  auto ended = outcome;
  coroutine.destroy();
  ended->done = ended->seen = true;
  ended->error = CancelledError();
  if (!ended->waiting.Alone()) PostToMain([ended] { EndOutcome(ended); });
}

}  // namespace engine
