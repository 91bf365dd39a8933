#include "engine/tasks/Task.h"

#include <mutex>

#include "engine/core/Log.h"

namespace engine {

static void LogFailure(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const Cancelled&) {
  } catch (const std::exception& e) {
    Log(LogLevel::Error, std::string("a task failed: ") + e.what());
  } catch (...) {
    Log(LogLevel::Error, "a task failed");
  }
}

Outcome::~Outcome() {
  if (error && !seen) LogFailure(error);
}

std::coroutine_handle<> Outcome::End() {
  done = true;
  while (!waiting.Alone() && !Frames::Ending()) {
    auto* first = static_cast<Waiting*>(waiting.next);
    first->Leave();
    if (waiting.Alone()) return first->coroutine;
    first->coroutine.resume();
  }
  return std::noop_coroutine();
}

TaskFrame::TaskFrame() { JoinEnd(Frames::tasks_); }

CancelSource::CancelSource(std::vector<CancelToken> linked) {
  token_.state_ = std::make_shared<CancelToken::State>();
  token_.state_->linked = std::move(linked);
}

void CancelSource::CancelAfter(double seconds) { token_.state_->deadline = Frames::Time() + seconds; }

CancelToken LifeOf(Object& object) {
  CancelToken token;
  token.state_ = std::make_shared<CancelToken::State>();
  token.state_->life = Weak<Object>(&object);
  return token;
}

bool CancelToken::IsCancelled() const {
  if (!state_) return false;
  return state_->cancelled || Frames::Time() >= state_->deadline || (state_->life && !state_->life->Lock()) ||
         std::ranges::any_of(state_->linked, &CancelToken::IsCancelled);
}

NextFrame::NextFrame(Point point, CancelToken token, double seconds)
    : point_(point),
      token_(std::move(token)),
      frame_(Frames::Number() + 1),
      time_(Frames::Time() + seconds) {}

void NextFrame::await_suspend(std::coroutine_handle<> handle) {
  coroutine = handle;
  JoinEnd(Frames::waiting_[int(point_)]);
}

bool NextFrame::IsDue() const {
  return Frames::Number() >= frame_ && (Frames::Time() >= time_ || token_.IsCancelled());
}

Task<> Delay(double seconds, CancelToken token) { co_await NextFrame(Point::Update, token, seconds); }

Task<> Until(std::function<bool()> condition, CancelToken token) {
  while (!condition()) co_await NextFrame(Point::Update, token);
}

static std::mutex postedMutex;
static std::vector<std::function<void()>> posted;

void PostToMain(std::function<void()> function) {
  std::lock_guard lock(postedMutex);
  posted.push_back(std::move(function));
}

void Frames::RunPosted() {
  while (true) {
    std::vector<std::function<void()>> now;
    {
      std::lock_guard lock(postedMutex);
      now.swap(posted);
    }
    if (now.empty()) return;
    for (auto& function : now) {
      try {
        function();
      } catch (const std::exception& e) {
        Log(LogLevel::Error, e.what());
      }
    }
  }
}

void Frames::RunPoint(Point point) {
  RunPosted();
  Link due;  // taken out first, so that nobody has two turns in a frame
  Link& waiting = waiting_[int(point)];
  for (Link* link = waiting.next; link != &waiting;) {
    auto* turn = static_cast<NextFrame*>(link);
    link = link->next;
    if (turn->IsDue()) turn->JoinEnd(due);
  }
  while (!due.Alone()) {
    auto* turn = static_cast<NextFrame*>(due.next);
    turn->Leave();
    turn->coroutine.resume();
  }
  RunPosted();
}

void Frames::Run(double step) {
  running_ = true;
  ++number_;
  time_ += step;
  for (Point point : {Point::Early, Point::Physics, Point::Update, Point::Late, Point::End}) RunPoint(point);
  running_ = false;
}

void Frames::EndApplication() {
  if (running_) throw StateError("the application ends between frames");
  ending_ = true;
  while (!tasks_.Alone()) static_cast<TaskFrame*>(tasks_.previous)->coroutine.destroy();  // the latest first
  posted.clear();
  ending_ = false;
}

static Task<> ReportEnd(Task<> task, Completion<> all, std::shared_ptr<size_t> left) {
  try {
    co_await task;
  } catch (...) {
    if (!all.Fail(std::current_exception())) LogFailure(std::current_exception());
  }
  if (--*left == 0) all.Set();
}

Task<> WhenAll(std::vector<Task<>> tasks) {
  if (tasks.empty()) co_return;
  Completion<> all;
  auto left = std::make_shared<size_t>(tasks.size());
  for (const Task<>& task : tasks) ReportEnd(task, all, left).Forget();
  co_await all;
}

}  // namespace engine
