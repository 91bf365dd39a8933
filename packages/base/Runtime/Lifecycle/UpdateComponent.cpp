/*
 * Passes the engine's frame and physics callbacks on as events. UpdateComponent adds an
 * UpdateRunner to its own scene object, and the runner finds it there and calls Send on each
 * callback.
 */
#include "packages/base/Runtime/Lifecycle/UpdateComponent.h"

#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"

using engine::Time;

namespace RiruzuraVozav::Base {

/// Receives the engine's callbacks for the component beside it.
class UpdateRunner final : public engine::Component {
 protected:
  void OnCreate() override { sender_ = Get<UpdateComponent>(); }
  void OnUpdate() override {
    if (!sender_) return;
    // The clocks move before the events, so a handler reads a time that includes this frame.
    sender_->unscaledTime_ += Time::UnscaledStep();
    sender_->scaledTime_ += Time::Step();
    // The qualified name picks the event; plain OnUpdate would also match the component's own
    // callback.
    sender_->Send(sender_->OnPauseableUpdate(), sender_->UpdateEvents::OnUpdate(), Time::Step());
  }
  void OnPhysicsStep() override {
    if (sender_) sender_->Send(sender_->OnPauseableFixedUpdate(), sender_->OnFixedUpdate(), Time::Step());
  }
  void OnLateUpdate() override {
    if (sender_)
      sender_->Send(sender_->OnPauseableLateUpdate(), sender_->UpdateEvents::OnLateUpdate(), Time::Step());
  }

 private:
  engine::Ref<UpdateComponent> sender_;
  REFLECTED(UpdateRunner);
};

void UpdateComponent::OnCreate() { sceneObject().Add<UpdateRunner>(); }

void UpdateComponent::Send(engine::Event<float>& pauseable, engine::Event<float>& plain, float step) const {
  // Pauseable handlers run before the plain ones, and a pause set by one of them holds from the
  // next Send.
  if (!isPaused_) pauseable(step);
  plain(step);
}

void UpdateComponent::OnDestroy() {
  DisposableMonoBehaviour::OnDestroy();
  Clear();
}

REFLECT(UpdateRunner) { BASE(engine::Component); }
REFLECT(UpdateComponent) { BASE(engine::Component); }

}  // namespace RiruzuraVozav::Base
