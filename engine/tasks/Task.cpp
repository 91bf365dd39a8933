/*
 * Ends tasks and wakes who waits for them. Unfinished tasks stand in one ring, from which the end
 * of the application destroys them. An outcome resumes its waiters on the main thread, and logs an
 * error that reached nobody.
 */
#include "engine/tasks/Task.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/host/FrameLoop.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Inside.h"
#include "engine/tasks/Worker.h"

namespace engine {

static Link running;  // the tasks that have not ended
static bool dropping = false;

TaskFrame::TaskFrame() { JoinEnd(running); }

void TaskFrame::KeepOwner(const Object& object) {
  owner = &object;
  if (!owner.object()) throw StateError("a task can't begin in the destructor of its object");
}

static void EndTasks() {
  FinishWorkers();  // first: their work may use the variables of who waits for it
  dropping = true;
  // Destroying a frame takes it out of the ring, so the loop ends. Meanwhile `dropping` keeps End
  // from resuming anybody.
  while (!running.Alone())
    static_cast<TaskFrame*>(running.previous)->coroutine.destroy();  // the latest first
  DropPosted();
  dropping = false;
}
static const bool hooked = FrameLoop::OnEnd(EndTasks, EndStage::Tasks);

Outcome::~Outcome() {
  if (error && !seen) LogError();
}

void Outcome::LogError() {
  seen = true;
  try {
    std::rethrow_exception(error);
  } catch (const Cancelled&) {
  } catch (...) {
    LogException(error);
  }
}

void Outcome::Forget() {
  forgotten = true;
  // Before the end there is nothing to log yet; End then calls this again.
  if (done && error && !seen) LogError();
}

std::coroutine_handle<> Outcome::End() {
  done = true;
  if (forgotten && waiting.Alone()) Forget();
  while (!waiting.Alone() && !dropping) {
    auto* first = static_cast<Waiting*>(waiting.next);
    first->Leave();
    std::coroutine_handle<> next = first->coroutine;
    // One who waits for three goes on at the third end, as `left` falls from 3 to 0, or at once on
    // an error.
    if (first->left && !error && --*first->left > 0) next = std::noop_coroutine();
    if (waiting.Alone()) return next;
    next.resume();
  }
  return std::noop_coroutine();
}

void EndOutcome(std::shared_ptr<Outcome> outcome) {
  if (IsMainThread()) {
    outcome->End().resume();
  } else {
    PostToMain([outcome] { outcome->End().resume(); });
  }
}

}  // namespace engine
