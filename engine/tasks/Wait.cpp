#include "engine/tasks/Wait.h"

#include <algorithm>
#include <array>
#include <map>

#include "engine/core/Log.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/tasks/Inside.h"
#include "engine/tasks/Worker.h"

namespace engine {

namespace {

/// A wait for a moment in the frame loop. Only who waits keeps it.
struct Turn : OutcomeOf<void>, Link, CancelListener, std::enable_shared_from_this<Turn> {
  Turn(Point p, CancelToken t) : point(p), token(std::move(t)) {
    ListenTo(token);
    giveUp = [](Outcome&) { return true; };
  }
  void OnCancel() override;

  const Point point;
  const CancelToken token;
  double later = 0;  // it comes after this frame or physics step
};

struct Condition : Turn {
  Condition(std::function<bool()> h, CancelToken t)
      : Turn(Point::Update, std::move(t)), holds(std::move(h)) {}
  std::function<bool()> holds;
};

struct Timer;
// Those of one time in the order in which they began.
using Timers = std::multimap<double, Timer*, std::less<>, Reused<std::pair<const double, Timer*>>>;

struct Timer : Turn {
  Timer(Timers& timers, double time, CancelToken t)
      : Turn(Point::Update, std::move(t)), home(&timers), place(timers.emplace(time, this)) {}
  ~Timer() { Ring(); }
  void Ring() {
    if (home) std::exchange(home, nullptr)->erase(place);
  }
  Timers* home;
  Timers::iterator place;
};

struct Queue {
  Link later;  // for the next frame, in the order of time
  Link ready;
};
std::array<Queue, 5> queues;
std::array<Timers, 3> timers;
Link conditions;
Link largeWork;  // what waits for a frame with time
std::optional<Point> current;

double SinceFrameStart() { return Time::Real() - Time::Unscaled(); }

/// What the game and its picture leave of a frame for work that could as well be done in the next, in
/// seconds.
struct Spare {
  static constexpr double least = 0.002, most = 0.008, frame = 1 / 60.0;
  double time = most;
  double used = 0;  // of this frame

  void Measure() { time = std::clamp(frame - (SinceFrameStart() - used), least, most); }
};
Spare spare;

/// The first frame has all the time: before it there is nothing to see.
double SpareTimeLeft() { return Time::Frame() <= 1 ? spare.time : spare.time - SinceFrameStart(); }

Queue& QueueOf(Point point) { return queues.at(size_t(point)); }

void Turn::OnCancel() { JoinEnd(QueueOf(point).ready); }

double Now(TimeFlow kind) {
  switch (kind) {
    case TimeFlow::Game:
      return Time::Game();
    case TimeFlow::Unscaled:
      return Time::Unscaled();
    case TimeFlow::Real:
      return Time::Real();
  }
  throw ArgumentError("no kind of time");
}

double StepOf(Point point) { return point == Point::Physics ? Time::Physics() : double(Time::Frame()); }

void TakeLater(Queue& queue, double step) {
  while (!queue.later.Alone() && static_cast<Turn*>(queue.later.next)->later < step) {
    queue.later.next->JoinEnd(queue.ready);
  }
}

void TakeDue(Link& ready) {
  for (size_t kind = 0; kind < timers.size(); ++kind) {
    const double now = Now(TimeFlow(kind));
    for (auto it = timers[kind].begin(); it != timers[kind].end() && it->first <= now;) {
      Timer* timer = it++->second;
      if (timer->later == double(Time::Frame())) continue;
      timer->Ring();
      timer->JoinEnd(ready);
    }
  }
}

void TakeTrue(Link& ready) {
  Link asked;
  while (!conditions.Alone()) conditions.next->JoinEnd(asked);
  while (!asked.Alone()) {
    auto* condition = static_cast<Condition*>(asked.next);
    auto held = condition->shared_from_this();  // the condition may end who waits for it
    condition->JoinEnd(conditions);
    try {
      if (!condition->holds()) continue;
    } catch (...) {
      condition->error = std::current_exception();
    }
    condition->JoinEnd(ready);
  }
}

void Resume(Turn& turn) {
  auto held = turn.shared_from_this();
  turn.Leave();
  if (turn.done) return;
  if (turn.token.IsCancelled()) turn.error = CancelledError();
  turn.End().resume();
}

/// The first that waits since an earlier frame goes on however long the frames are, the others while there is
/// time.
bool TakeLargeWork(Link& ready, bool isFirst) {
  if (largeWork.Alone()) return false;
  auto* turn = static_cast<Turn*>(largeWork.next);
  if (isFirst ? turn->later == double(Time::Frame()) : SpareTimeLeft() <= 0) return false;
  turn->JoinEnd(ready);
  return true;
}

/// Whatever is ready goes on until nothing is. A physics step asks for no memory, as who gets an answer from
/// another thread does: those wait for the frame.
void Run(Point point) {
  const bool takesAnswers = point != Point::Physics;
  current = point;
  Queue& queue = QueueOf(point);
  TakeLater(queue, StepOf(point));
  if (point == Point::Update) TakeDue(queue.ready);
  if (point == Point::Early) TakeLargeWork(queue.ready, true);
  bool again = true;
  while (again) {
    again = takesAnswers && RunPosted();
    if (point == Point::Update) TakeTrue(queue.ready);
    while (!queue.ready.Alone()) {
      Resume(*static_cast<Turn*>(queue.ready.next));
      again = true;
    }
    if (point == Point::Early && !again) again = TakeLargeWork(queue.ready, false);
    // What is done with it needs time, too.
    auto left = [] { return SpareTimeLeft() - spare.time / 2; };
    while (takesAnswers && !again && Awaited::Any() && left() > 0) again = AwaitPosted(left());
  }
  if (point == Point::Early) spare.used = SinceFrameStart();
  current.reset();
}

template <Point point>
void RunPoint() {
  Run(point);
}
const bool hooked = FrameLoop::On(Phase::EarlyTasks, RunPoint<Point::Early>) &&
                    FrameLoop::On(Phase::PhysicsTasks, RunPoint<Point::Physics>) &&
                    FrameLoop::On(Phase::UpdateTasks, RunPoint<Point::Update>) &&
                    FrameLoop::On(Phase::LateTasks, RunPoint<Point::Late>) &&
                    FrameLoop::On(Phase::EndTasks, RunPoint<Point::End>) &&
                    FrameLoop::On(Phase::Sound, [] { spare.Measure(); });  // the picture is drawn

}  // namespace

Task<> NextFrame(Point point, CancelToken token) {
  auto turn = NewShared<Turn>(point, std::move(token));
  turn->later = StepOf(point);
  turn->JoinEnd(QueueOf(point).later);
  return Task<>(turn);
}

Task<> EndOfFrame(CancelToken token) {
  if (current == Point::End) return NextFrame(Point::End, std::move(token));
  auto turn = NewShared<Turn>(Point::End, std::move(token));
  turn->JoinEnd(QueueOf(Point::End).ready);
  return Task<>(turn);
}

Task<> SpareTime(CancelToken token) {
  auto turn = NewShared<Turn>(Point::Early, std::move(token));
  if (largeWork.Alone() && SpareTimeLeft() > 0 && !turn->token.IsCancelled()) {
    turn->done = true;
  } else {
    turn->later = double(Time::Frame());
    turn->JoinEnd(largeWork);
  }
  return Task<>(turn);
}

Task<> Delay(double seconds, CancelToken token) { return Delay(seconds, TimeFlow::Game, std::move(token)); }

Task<> Delay(double seconds, TimeFlow kind, CancelToken token) {
  if (token.IsCancelled()) return NextFrame(Point::Update, std::move(token));
  // Frame steps are single-precision numbers: 50 of 0.02 s may stay a little short of a second.
  const double due = Now(kind) + seconds * (1 - 1e-7);
  auto timer = NewShared<Timer>(timers.at(size_t(kind)), due, std::move(token));
  timer->later = double(Time::Frame());
  return Task<>(timer);
}

Task<> Until(std::function<bool()> holds, CancelToken token) {
  if (token.IsCancelled()) return NextFrame(Point::Update, std::move(token));
  auto condition = NewShared<Condition>(std::move(holds), std::move(token));
  if (condition->holds()) {
    condition->done = true;
  } else {
    condition->JoinEnd(conditions);
  }
  return Task<>(condition);
}

namespace {

/// Resumes when so many of the tasks have ended, or one of them with an error.
class Ends {
 public:
  Ends(const Tasks& tasks, size_t count)
      : tasks_(tasks.All()), left_(count), places_(new Waiting[tasks_.size()]) {}

  bool await_ready() {
    for (const Tasks::Any& task : tasks_) {
      if (!task.outcome->done) continue;
      if (left_ <= 1 || task.outcome->error) return true;
      --left_;
    }
    return false;
  }
  void await_suspend(std::coroutine_handle<> handle) {
    for (size_t i = 0; i < tasks_.size(); ++i) {
      if (tasks_[i].outcome->done) continue;
      places_[i].coroutine = handle;
      places_[i].left = &left_;
      places_[i].JoinEnd(tasks_[i].outcome->waiting);
    }
  }
  void await_resume() const {}

 private:
  const std::vector<Tasks::Any>& tasks_;
  size_t left_;
  std::unique_ptr<Waiting[]> places_;
};

void Rethrow(Outcome& outcome) {
  outcome.seen = true;
  if (outcome.error) std::rethrow_exception(outcome.error);
}

}  // namespace

Task<> WhenAll(Tasks tasks) {
  if (tasks.All().empty()) co_return;
  co_await Ends(tasks, tasks.All().size());
  for (const Tasks::Any& task : tasks.All()) {
    if (task.outcome->done && task.outcome->error) Rethrow(*task.outcome);
  }
}

Task<size_t> WhenAny(Tasks tasks) {
  if (tasks.All().empty()) throw ArgumentError("waiting for the first of no tasks");
  co_await Ends(tasks, 1);
  auto first = std::ranges::find_if(tasks.All(), [](const Tasks::Any& task) { return task.outcome->done; });
  Rethrow(*first->outcome);
  co_return size_t(first - tasks.All().begin());
}

}  // namespace engine
