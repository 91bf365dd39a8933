/*
 * Turns the engine's pause, focus and quit callbacks into events for services. Each callback is
 * logged before its event fires, so the log shows it even when a handler throws. Destruction drops
 * the handlers.
 */
#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"

#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace RiruzuraVozav::Base {

void AppLifecycleComponent::Warn(const std::string& message, engine::Caller at) const {
  if (Logger) {
    Logger->Warning(message, at);
  } else {
    Log::Warning(message, at);
  }
}

void AppLifecycleComponent::OnApplicationPause(bool pauseStatus) {
  Warn(engine::Format("{0}  {1}: {2}", "OnApplicationPause", "pauseStatus", pauseStatus));
  _onAppPause(pauseStatus);
}
void AppLifecycleComponent::OnApplicationFocus(bool hasFocus) {
  Warn(engine::Format("{0}  {1}: {2}", "OnApplicationFocus", "hasFocus", hasFocus));
  _onAppFocus(hasFocus);
}
void AppLifecycleComponent::OnApplicationQuit() {
  Warn("OnApplicationQuit");
  _onAppQuit();
}
void AppLifecycleComponent::OnDestroy() {
  // Marks the component as disposed first, so a later Dispose returns without a second Destroy.
  DisposableMonoBehaviour::OnDestroy();
  _onAppPause.Clear();
  _onAppFocus.Clear();
  _onAppQuit.Clear();
}

REFLECT(AppLifecycleComponent) { BASE(engine::Component); }

}  // namespace RiruzuraVozav::Base
