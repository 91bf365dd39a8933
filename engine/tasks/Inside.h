// What the sources of this room know of each other.
#pragma once

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Link.h"

namespace engine {

/// Hears of a cancelled token.
class CancelListener {
 public:
  /// Unless it is cancelled already.
  void ListenTo(const CancelToken& token);
  virtual void OnCancel() = 0;

 protected:
  virtual ~CancelListener() = default;

 private:
  friend class CancelState;
  struct Place : Link {
    CancelListener* listener = nullptr;
  };
  Place place_;
};

/// The error of all cancelled waits: made once, because errors look up where they are made.
const std::exception_ptr& CancelledError();

/// Runs what was posted to the main thread; false when there was nothing.
bool RunPosted();
/// Until another thread has posted something; false when none has in that time.
bool AwaitPosted(double seconds);
void DropPosted();
void FinishWorkers();

}  // namespace engine
