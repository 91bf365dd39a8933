/*
 * Remembers the wanted scale and step lengths in one shared state, and hands them to the engine
 * together. Every setter ends in `ApplyTimeChanges`, so a new scale also reaches the steps, and a
 * new step is scaled at once.
 */
#include "Sources/game/Time/TimeScaleUtility.h"

#include "engine/core/Static.h"
#include "engine/host/Time.h"

using engine::Time;

namespace Ortavia::Velodash {

namespace {
struct State {
  float scale = 1;
  float step = 0, longest = 0;                // at scale 1, in seconds
  float defaultStep = 0, defaultLongest = 0;  // of races
  bool isInitialized = false;
};
engine::Static<State> state;
}  // namespace

// Takes the engine's steps as those at scale 1, so a second call at scale 0.5 would store steps
// already halved. Steps set earlier are overwritten, but a scale set earlier is kept and applied
// here.
void TimeScaleUtility::CacheDefaultFixedAndMaxAllowedDeltaTime() {
  state->step = state->defaultStep = Time::PhysicsStep();
  state->longest = state->defaultLongest = Time::LongestStep();
  state->isInitialized = true;
  ApplyTimeChanges();
}

float TimeScaleUtility::TimeScale() { return state->scale; }
void TimeScaleUtility::SetTimeScale(float value) {
  state->scale = value;
  ApplyTimeChanges();
}
void TimeScaleUtility::SetFixedAndMaxAllowedDeltaTime(float fixedDeltaTime, float maxAllowedDeltaTime) {
  state->step = fixedDeltaTime;
  state->longest = maxAllowedDeltaTime;
  ApplyTimeChanges();
}
void TimeScaleUtility::SetDefaultFixedAndMaxAllowedDeltaTime() {
  SetFixedAndMaxAllowedDeltaTime(state->defaultStep, state->defaultLongest);
}
void TimeScaleUtility::SetDefaultFixedDeltaTime(float fixedDeltaTime) {
  state->defaultStep = fixedDeltaTime;
  ApplyTimeChanges();
}
float TimeScaleUtility::DefaultFixedDeltaTime() { return state->defaultStep; }
float TimeScaleUtility::DefaultMaxAllowedDeltaTime() { return state->defaultLongest; }

void TimeScaleUtility::ApplyTimeChanges() {
  if (!state->isInitialized) return;
  Time::SetScale(state->scale);
  float scale = Time::Scale();
  // The steps follow the scale that the engine reports back: 0.02 at scale 0.5 becomes 0.01.
  Time::SetPhysicsStep(state->step * scale);
  Time::SetLongestStep(state->longest * scale);
}

}  // namespace Ortavia::Velodash
