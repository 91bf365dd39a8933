// The one clock of the process.
#pragma once

#include <cstdint>

namespace engine {

class DateTime;

/// Where real time comes from.
class Clock {
 public:
  virtual ~Clock() = default;
  virtual int64_t Ticks() = 0;     // monotonic, 100 ns each
  virtual DateTime UtcNow() = 0;
};

class SystemClock final : public Clock {
 public:
  int64_t Ticks() override;
  DateTime UtcNow() override;
};

/// Stands still until it is moved. For tests and headless runs.
class ManualClock final : public Clock {
 public:
  explicit ManualClock(const DateTime& utcStart);
  int64_t Ticks() override { return ticks_; }
  DateTime UtcNow() override;
  void Advance(double seconds);

 private:
  int64_t ticks_ = 0;
  int64_t startOfUtc_;
};

class Time {
 public:
  static double Game();      // scaled, since the start; stands still while paused
  static double Unscaled();  // as of this frame
  static double Real();      // since the start, moves within a frame too
  static double Physics();
  static float Step();       // of this frame; inside a physics step, the physics step
  static float UnscaledStep();
  static int64_t Frame();    // 1 in the first frame
  static DateTime UtcNow();
  static int64_t Ticks();    // 100 ns each

  static float Scale();
  static void SetScale(float scale);          // not below 0
  static float PhysicsStep();                 // 0.02 at the start; 0: no physics step runs
  static void SetPhysicsStep(float seconds);
  static float LongestStep();                 // 1/3 at the start; a longer frame loses time
  static void SetLongestStep(float seconds);

  /// Before the application starts. The clock must outlive it; none brings back the system's.
  static void SetClock(Clock* clock);
};

}  // namespace engine
