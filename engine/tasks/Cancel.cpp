/*
 * A source and its tokens share one state, which holds a flag and a ring of listeners. Cancelling
 * sets the flag and calls the listeners; a linked source listens to others and passes their
 * cancelling on. Only the flag may be used from several threads, as the ring has no lock.
 */
#include "engine/tasks/Cancel.h"

#include <atomic>
#include <list>

#include "engine/tasks/Inside.h"
#include "engine/tasks/Wait.h"

namespace engine {

class CancelState {
 public:
  void Cancel() {
    // Set before the calls, so that ListenTo adds nobody to the ring while it is being emptied.
    cancelled = true;
    while (!listeners.Alone()) {
      auto* first = static_cast<CancelListener::Place*>(listeners.next);
      // Leaves first, because OnCancel may end the listener. Starting again from the front allows
      // for others leaving too.
      first->Leave();
      first->listener->OnCancel();
    }
  }
  void Follow(const CancelToken& token) {
    if (token.IsCancelled()) cancelled = true;
    followed_.emplace_back(*this).ListenTo(token);
  }

  std::atomic<bool> cancelled = false;
  Link listeners;

 private:
  struct Followed : CancelListener {
    explicit Followed(CancelState& s) : state(s) {}
    void OnCancel() override { state.Cancel(); }
    CancelState& state;
  };
  std::list<Followed> followed_;
};

void CancelListener::ListenTo(const CancelToken& token) {
  place_.listener = this;
  if (token.state_ && !token.IsCancelled()) place_.JoinEnd(token.state_->listeners);
}

const std::exception_ptr& CancelledError() {
  static const std::exception_ptr error = std::make_exception_ptr(Cancelled());
  return error;
}

bool CancelToken::IsCancelled() const { return state_ && state_->cancelled; }
void CancelToken::ThrowIfCancelled() const {
  if (IsCancelled()) throw Cancelled();
}

CancelSource::CancelSource(const std::vector<CancelToken>& linked) : state_(std::make_shared<CancelState>()) {
  for (const CancelToken& token : linked) state_->Follow(token);
}

CancelToken CancelSource::Token() const {
  if (!state_) state_ = std::make_shared<CancelState>();
  return CancelToken(state_);
}

void CancelSource::Cancel() {
  if (state_) {
    const auto held = state_;  // a follower may let go of the last token
    held->Cancel();
  } else {
    // Nobody has a token yet, so all sources cancelled this early can share one state.
    static const auto cancelled = [] {
      auto state = std::make_shared<CancelState>();
      state->Cancel();
      return state;
    }();
    state_ = cancelled;
  }
}

static Task<> CancelLater(std::weak_ptr<CancelState> state, double seconds) {
  co_await Delay(seconds, TimeFlow::Real);
  if (auto held = state.lock()) held->Cancel();
}
void CancelSource::CancelAfter(double seconds) {
  // Makes the state if there is none. The timer holds it weakly and stays with it, so it never
  // cancels what Renew gives later.
  Token();
  CancelLater(state_, seconds).Forget();
}

CancelToken CancelSource::Renew() {
  Cancel();
  state_ = nullptr;
  return Token();
}

}  // namespace engine
