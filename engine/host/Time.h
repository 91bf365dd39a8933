// The one clock of the process.
#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

class DateTime;

/// Where real time comes from.
class Clock {
 public:
  virtual ~Clock() = default;
  virtual int64_t Ticks() = 0;  // monotonic, 100 ns each
  virtual DateTime UtcNow() = 0;
};

class SystemClock final : public Clock {
 public:
  int64_t Ticks() override;
  DateTime UtcNow() override;
};

/// Stands still until it is moved. For tests and headless runs.
class ManualClock : public Clock {
 public:
  explicit ManualClock(const DateTime& utcStart);
  int64_t Ticks() override { return ticks_; }
  DateTime UtcNow() override;
  void Advance(double seconds);

 private:
  std::atomic<int64_t> ticks_ = 0;  // workers ask too
  int64_t startOfUtc_;
};

/// All in seconds. Real, UtcNow and Ticks may be asked from any thread.
class Time {
 public:
  static double Game();         // scaled, since the start; stands still while the scale is 0
  static double Unscaled();     // real time as of this frame
  static double Real();         // since the start, moves within a frame too
  static double Physics();      // the physics steps since the start
  static float Step();          // of this frame; inside a physics step, the physics step
  static float PhysicsShare();  // of the next physics step that has passed, 0 to 1
  static float UnscaledStep();  // without the time that the application was paused
  static int64_t Frame();       // 1 in the first frame
  static DateTime UtcNow();
  static int64_t Ticks();  // 100 ns each

  // None goes below 0. They hold from the next frame on; a physics step of 0 ends the steps of this one too.
  static float Scale();
  static void SetScale(float scale);
  static float PhysicsStep();  // in scaled time; 0.02 at the start; 0: no physics step runs
  static void SetPhysicsStep(float seconds);
  static float LongestStep();  // in scaled time; 1/3 at the start; a longer frame loses time
  static void SetLongestStep(float seconds);
  /// What covers the whole game, such as an ad, holds its time whatever the scale is. From the next frame on.
  static void SetHeld(bool held);

  /// Before the application starts. The clock must outlive it; none brings back the system's.
  static void SetClock(Clock* clock);

 private:
  friend class Application;
  friend class FrameLoop;
  static void Start();
  static void BeginFrame();
  /// Enters the next physics step that is due; false, and back in the frame, when there is none.
  static bool NextPhysicsStep();
  /// The next frame's step begins now.
  static void SkipPause();
};

}  // namespace engine
