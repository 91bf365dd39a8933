// The way from the network's threads to the main thread.
#pragma once

#include <functional>

namespace engine {

/// What arrives during a frame is told at the start of the next, in the order in which it came.
class Answers {
 public:
  /// Runs the function on the main thread, in the answers' phase of a frame. From any thread.
  static void Post(std::function<void()> tell);

  /// Blocks until something has arrived, or so many seconds of real time are over. For tests and headless
  /// runs, whose frames are faster than any network.
  static bool Wait(double seconds);
};

}  // namespace engine
