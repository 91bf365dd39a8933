// Countdowns that an update layer ticks.
#pragma once

#include "Sources/Common/Pools/IPoolObject.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/core/Callback.h"

namespace Ortavia {

/// Doesn't put itself on a layer: AddToUpdate(EUpdateLayer::Common, timer), after each start. It leaves the
/// layer by itself when it has ended.
class BaseTimer : public engine::Object, public ::IUpdatable, public ::IPoolObject {
 public:
  BaseTimer() = default;
  BaseTimer(float time, bool start, engine::Action<> completionCallBack, bool useUnscaledTime = false);

  void AddCompletionCallback(const engine::Action<>& callback) { completeCallback += callback; }
  void RemoveCompletionCallback(const engine::Action<>& callback) { completeCallback -= callback; }

  void Start() { Start(time); }  // again, from 0
  virtual void Start(float time);
  /// Instead of all callbacks so far.
  void Start(float time, engine::Action<> completionCallBack);
  void Stop() { m_Active = false; }
  void Resume() { m_Active = true; }

  /// True when it has ended. Without a step it takes the frame's, for owners that tick it themselves.
  bool Update();
  virtual bool Update(float timeDelta);

  float Duration() const { return time; }
  virtual float NormalizedProgress() const {  // above 1 when the last tick went beyond
    return time > 0 ? timer / time : 1;
  }
  virtual float TimeLeft() const { return time - timer; }
  bool IsActive() const { return m_Active; }
  bool CanBeUsed() const override { return !m_Active; }

  bool CanBeRemovedFromUpdate() override { return !m_Active; }
  void UpdateObject(float timeDelta) override { Update(timeDelta); }

 private:
  engine::Action<> completeCallback;
  float timer = 0, time = 0;
  bool m_Active = false, useUnscaledTime = false;
};

/// Also tells how far it has come, as of the tick before.
class TimerWithUpdateCallBack : public BaseTimer {
 public:
  using BaseTimer::Update;
  TimerWithUpdateCallBack(float time, engine::Action<float> updateCallback, bool start,
                          engine::Action<> callBack);
  bool Update(float timeDelta) override;

 private:
  engine::Action<float> _updateCallback;
};

/// Runs an action in the layer's time. Stopping the timer before cancels it.
engine::Ref<BaseTimer> CallActionDelayed(IUpdater& updater, engine::Action<> action, float delay);
engine::Ref<BaseTimer> CallActionDelayed(EUpdateLayer layer, engine::Action<> action, float delay);

/// Asks a condition at every tick, and acts once when it holds.
class WaitProcess : public engine::Object, public ::IUpdatable {
 public:
  void Start(engine::Func<bool()> condition, engine::Action<> onCompleteAction,
             const engine::Ref<IUpdater>& updater);
  void Stop();
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override;

 private:
  engine::Func<bool()> condition;
  engine::Action<> onCompleteAction;
  engine::Ref<IUpdater> updater;
};

/// Hands each tick to an action.
class CallActionOnUpdate : public engine::Object, public ::IUpdatable {
 public:
  explicit CallActionOnUpdate(engine::Action<float> actionOnUpdate)
      : actionOnUpdate(std::move(actionOnUpdate)) {}
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override { actionOnUpdate(deltaTime); }

 private:
  engine::Action<float> actionOnUpdate;
};

}  // namespace Ortavia
