// Asking tasks to stop.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/Error.h"

namespace engine {

class CancelState;

/// What a wait throws when its token was cancelled. A task that ends with it is not logged.
struct Cancelled : Error {
  Cancelled() : Error("cancelled") {}
};

/// Goes with whatever may be asked to stop. One that came from no source is never cancelled.
class CancelToken {
 public:
  CancelToken() = default;
  bool IsCancelled() const;  // from any thread
  void ThrowIfCancelled() const;

 private:
  friend class CancelSource;
  friend class CancelListener;
  explicit CancelToken(std::shared_ptr<CancelState> state) : state_(std::move(state)) {}

  std::shared_ptr<CancelState> state_;
};

class CancelSource {
 public:
  CancelSource() = default;
  /// Cancelled by itself or with the first of these.
  explicit CancelSource(const std::vector<CancelToken>& linked);
  CancelSource(CancelSource&&) = default;
  CancelSource& operator=(CancelSource&&) = default;  // what ran on the old one runs on

  CancelToken Token() const;
  /// Every wait on a token of this source ends with Cancelled at its next turn, never inside this call.
  void Cancel();
  void CancelAfter(double seconds);  // of real time
  /// Cancels what began with the tokens so far, and gives one for what begins now.
  CancelToken Renew();
  bool IsCancelled() const { return state_ && CancelToken(state_).IsCancelled(); }

 private:
  mutable std::shared_ptr<CancelState> state_;  // made when somebody asks for a token
};

}  // namespace engine
