// Sends frames and physics steps to services that are no components.
#pragma once

#include "packages/base/Runtime/Lifecycle/DisposableMonoBehaviour.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace RiruzuraVozav::Base {

/// A class of its own, because a component's callbacks have the events' names.
class UpdateEvents : public IUpdateSender, public IPauseableUpdateSender {
 public:
  engine::Event<float>& OnUpdate() final { return _onUpdate; }
  engine::Event<float>& OnFixedUpdate() final { return _onFixedUpdate; }
  engine::Event<float>& OnLateUpdate() final { return _onLateUpdate; }
  engine::Event<float>& OnPauseableUpdate() final { return _onPauseableUpdate; }
  engine::Event<float>& OnPauseableFixedUpdate() final { return _onPauseableFixedUpdate; }
  engine::Event<float>& OnPauseableLateUpdate() final { return _onPauseableLateUpdate; }

 protected:
  // Drops the handlers of all six events, so a destroyed component keeps no subscriber. An event
  // added to this class belongs in the list too.
  void Clear() {
    for (auto* event : {&_onUpdate, &_onLateUpdate, &_onFixedUpdate, &_onPauseableUpdate,
                        &_onPauseableLateUpdate, &_onPauseableFixedUpdate}) {
      event->Clear();
    }
  }

 private:
  engine::Event<float> _onUpdate, _onLateUpdate, _onFixedUpdate;
  engine::Event<float> _onPauseableUpdate, _onPauseableLateUpdate, _onPauseableFixedUpdate;
};

// Joins the events with a pause switch and two clocks. The engine's callbacks don't arrive here
// but at UpdateRunner.
class UpdateComponent final : public DisposableMonoBehaviour, public ITimeWatcher, public UpdateEvents {
 public:
  /// Stops the pauseable events, not the clocks.
  bool IsPaused() const { return isPaused_; }
  // Checked at each Send, not once a frame: when an update handler pauses, the late update that
  // follows is already silent for pauseable handlers.
  void SetIsPaused(bool paused) { isPaused_ = paused; }
  float UnscaledTimeWithoutPause() const override { return unscaledTime_; }
  float ScaledTimeWithoutPause() const { return scaledTime_; }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  // The runner adds to the clocks and calls Send, which are both private.
  friend class UpdateRunner;
  void Send(engine::Event<float>& pauseable, engine::Event<float>& plain, float step) const;

  bool isPaused_ = false;
  // Both grow once a frame, by Time::UnscaledStep() and Time::Step(). Physics steps add nothing,
  // so they aren't counted twice.
  float unscaledTime_ = 0, scaledTime_ = 0;
  REFLECTED(UpdateComponent);
};

}  // namespace RiruzuraVozav::Base
