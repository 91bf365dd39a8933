/*
 * Counts time up to a duration and then runs a callback, or waits until a condition holds and then
 * acts. A layer drives these objects through UpdateObject, while an owner may call Update itself.
 * A timer's active flag is also what keeps it on the layer, so one that is started again by its
 * own callback stays there.
 */
#include "Sources/Common/Timers/BaseTimer.h"

#include "engine/core/Log.h"
#include "engine/host/Time.h"

using engine::Action;
using engine::Ref;

namespace Ortavia {

BaseTimer::BaseTimer(float time, bool start, Action<> completionCallBack, bool useUnscaledTime)
    : completeCallback(std::move(completionCallBack)),
      time(time),
      m_Active(start),
      useUnscaledTime(useUnscaledTime) {}

void BaseTimer::Start(float duration) {
  timer = 0;
  m_Active = true;
  time = duration;
}
void BaseTimer::Start(float duration, Action<> completionCallBack) {
  completeCallback = std::move(completionCallBack);
  Start(duration);
}

// Only this form looks at useUnscaledTime; a layer passes its own step. The call is virtual, so a
// derived timer's Update runs here too.
bool BaseTimer::Update() {
  return Update(useUnscaledTime ? engine::Time::UnscaledStep() : engine::Time::Step());
}

bool BaseTimer::Update(float timeDelta) {
  if (!m_Active) return true;
  timer += timeDelta;
  // Reaching the duration exactly ends it. With time 1 and steps of 0.4 the sums are 0.4, 0.8 and
  // 1.2, so the third tick ends it.
  if (time > timer) return false;
  // Cleared before the callback, which may call Start: the flag is then true again, and the result
  // tells the owner to go on ticking.
  m_Active = false;
  Action<> complete = completeCallback;  // it may start the timer with another one
  complete();
  return !m_Active;
}

TimerWithUpdateCallBack::TimerWithUpdateCallBack(float time, Action<float> updateCallback, bool start,
                                                 Action<> callBack)
    : BaseTimer(time, start, std::move(callBack)), _updateCallback(std::move(updateCallback)) {
  if (!_updateCallback) engine::LogError("updateCallback can't be null in TimerWithUpdateCallBack");
}
bool TimerWithUpdateCallBack::Update(float timeDelta) {
  // Told before the step is added: with time 1 and steps of 0.4 the callback gets 0, 0.4 and 0.8,
  // and the end is left to the completion callback.
  if (IsActive()) _updateCallback(NormalizedProgress());
  return BaseTimer::Update(timeDelta);
}

Ref<BaseTimer> CallActionDelayed(IUpdater& updater, Action<> action, float delay) {
  Ref<BaseTimer> timer = engine::New<BaseTimer>(delay, true, std::move(action));
  updater.AddToUpdate(timer);
  return timer;
}
Ref<BaseTimer> CallActionDelayed(EUpdateLayer layer, Action<> action, float delay) {
  return CallActionDelayed(*GetUpdater(layer), std::move(action), delay);
}

void WaitProcess::Start(engine::Func<bool()> when, Action<> action, const Ref<IUpdater>& on) {
  condition = std::move(when);
  onCompleteAction = std::move(action);
  updater = on;
  updater->AddToUpdate(this);
}
void WaitProcess::Stop() {
  if (!updater) return;
  condition = {};
  onCompleteAction = {};
  updater->RemoveFromUpdate(this);
}
void WaitProcess::UpdateObject(float) {
  if (!condition || !condition()) return;
  Action<> action = onCompleteAction;
  Stop();  // first: the action may fail, or start the next wait
  action();
}

}  // namespace Ortavia
