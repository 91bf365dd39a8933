/*
 * Turns the ticks of an exchangeable clock into frame steps, game time and a number of physics
 * steps that are due. Start resets everything, BeginFrame fixes the values of a frame, and
 * NextPhysicsStep is then called until it answers false. Most getters only read what these left;
 * Real, Ticks and UtcNow ask the clock anew.
 */
#include "engine/host/Time.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/core/DateTime.h"

namespace engine {

namespace {

constexpr double ticksPerSecond = 1e7;
constexpr int64_t startOfUnix = 621'355'968'000'000'000;  // as DateTime counts

struct State {
  int64_t start = 0;  // ticks of the clock, as the next two
  int64_t frameStart = 0;
  int64_t stepStart = 0;  // later than the frame before it after a pause
  int64_t frame = 0;

  double game = 0, physics = 0;
  float step = 0, unscaledStep = 0;
  double dueSteps = 0;  // physics steps, with the fraction that the next frame completes
  bool inPhysics = false, held = false;

  float scale = 1, physicsStep = 0.02f, longestStep = 1 / 3.0f;
};
State state;

SystemClock systemClock;
std::atomic<Clock*> clock = &systemClock;

double Seconds(int64_t ticks) { return double(ticks) / ticksPerSecond; }
float NotBelowZero(float value) { return value > 0 ? value : 0; }  // not-a-number neither

}  // namespace

int64_t SystemClock::Ticks() {
  using Hundred = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  return std::chrono::duration_cast<Hundred>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

DateTime SystemClock::UtcNow() {
  using Hundred = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  auto sinceUnix = std::chrono::duration_cast<Hundred>(std::chrono::system_clock::now().time_since_epoch());
  return DateTime(startOfUnix + sinceUnix.count(), TimeKind::Utc);
}

ManualClock::ManualClock(const DateTime& utcStart) : startOfUtc_(utcStart.Ticks()) {}
DateTime ManualClock::UtcNow() { return DateTime(startOfUtc_ + ticks_, TimeKind::Utc); }
// Rounded to the nearest tick, since a product may come out just below its whole number and
// cutting it off would lose a tick. 0.5 seconds are 5,000,000 ticks.
void ManualClock::Advance(double seconds) { ticks_ += std::llround(seconds * ticksPerSecond); }

double Time::Game() { return state.game; }
// Pauses are part of it, unlike UnscaledStep().
double Time::Unscaled() { return Seconds(state.frameStart - state.start); }
double Time::Real() { return Seconds(Ticks() - state.start); }
double Time::Physics() { return state.physics; }
float Time::Step() { return state.inPhysics ? state.physicsStep : state.step; }
// With 2.4 steps due it is 0.4; whole steps that still wait don't count.
float Time::PhysicsShare() { return float(state.dueSteps - std::floor(state.dueSteps)); }
float Time::UnscaledStep() { return state.unscaledStep; }
int64_t Time::Frame() { return state.frame; }
int64_t Time::Ticks() { return clock.load()->Ticks(); }
DateTime Time::UtcNow() { return clock.load()->UtcNow(); }

float Time::Scale() { return state.scale; }
void Time::SetScale(float scale) { state.scale = NotBelowZero(scale); }
float Time::PhysicsStep() { return state.physicsStep; }
void Time::SetPhysicsStep(float seconds) { state.physicsStep = NotBelowZero(seconds); }
float Time::LongestStep() { return state.longestStep; }
void Time::SetLongestStep(float seconds) { state.longestStep = NotBelowZero(seconds); }
void Time::SetHeld(bool held) { state.held = held; }

void Time::SetClock(Clock* next) { clock = next ? next : &systemClock; }

void Time::Start() {
  // Scale, physics step, longest step and hold go back to their defaults too. The clock is kept
  // outside of the state, so one that was set before stays.
  state = {};
  state.start = state.frameStart = state.stepStart = Ticks();
}

// Leaves frameStart alone: the pause goes missing from the next step, not from Unscaled().
void Time::SkipPause() { state.stepStart = Ticks(); }

void Time::BeginFrame() {
  ++state.frame;
  state.frameStart = Ticks();
  state.unscaledStep = float(Seconds(state.frameStart - state.stepStart));
  state.stepStart = state.frameStart;
  // The limit comes after the scale: a frame of 0.25 seconds at scale 2 would be 0.5 and is cut to
  // 1/3. Holding stops this step but not the unscaled one.
  state.step = state.held ? 0 : std::min(state.unscaledStep * state.scale, state.longestStep);
  state.game += state.step;
  // Counted in steps, not in seconds: what is left over of a long step must not become many short ones.
  if (state.physicsStep > 0) state.dueSteps += double(state.step) / state.physicsStep;
}

bool Time::NextPhysicsStep() {
  // A step of 0.05 with physics steps of 0.02 makes 2.5 due: true twice, then false, and 0.5 waits
  // for the next frame. The size is checked again each time, as a hook may have set it to 0.
  state.inPhysics = state.physicsStep > 0 && state.dueSteps >= 1;
  if (state.inPhysics) {
    state.dueSteps -= 1;
    // Moved on before the step's phases run, so their hooks see the time at the end of the step.
    state.physics += state.physicsStep;
  } else {
    // Usually below 1 already and unchanged. If the physics step became 0 with 3.4 due, 0.4
    // remains.
    state.dueSteps -= std::floor(state.dueSteps);  // a pause during the steps drops the others
  }
  return state.inPhysics;
}

}  // namespace engine
