#include "engine/tasks/Semaphore.h"

#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"

namespace engine {

struct Semaphore::State {
  explicit State(int places) : free(places) {}
  int free;
  Link waiting;
};

namespace {

/// Lives in the frame of who waits: whether that is cancelled or dropped, its place goes to the next.
struct Waiter : Link {
  Completion<> called;
  std::optional<Semaphore::Place> place;
};

Task<Semaphore::Place> EnterNow(std::shared_ptr<Semaphore::State> state, CancelToken token) {
  if (state->free > 0) {
    --state->free;
    co_return Semaphore::Place(state);
  }
  Waiter waiter;
  waiter.JoinEnd(state->waiting);
  co_await Cancellable<void>(waiter.called, token);
  co_return std::move(*waiter.place);
}

}  // namespace

Semaphore::Semaphore(int places) : state_(std::make_shared<State>(places)) {}
Task<Semaphore::Place> Semaphore::Enter(CancelToken token) const {
  return EnterNow(state_, std::move(token));
}
int Semaphore::Free() const { return state_->free; }

Semaphore::Place& Semaphore::Place::operator=(Place&& other) noexcept {
  std::swap(state_, other.state_);
  return *this;
}

Semaphore::Place::~Place() {
  if (!state_) return;
  if (state_->waiting.Alone()) {
    ++state_->free;
    return;
  }
  auto* next = static_cast<Waiter*>(state_->waiting.next);
  next->Leave();
  next->place.emplace(std::move(state_));
  PostToMain([called = next->called] { called.Set(); });  // not here: nobody expects it inside a destructor
}

}  // namespace engine
