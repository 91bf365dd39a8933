#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"

#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace RiruzuraVozav::Base {

void AppLifecycleComponent::Note(const std::string& message, engine::Caller at) const {
  if (Logger) {
    Logger->Message(message, at);
  } else {
    Log::Message(message, at);
  }
}

void AppLifecycleComponent::OnApplicationPause(bool pauseStatus) {
  Note(engine::Format("{0}  {1}: {2}", "OnApplicationPause", "pauseStatus", pauseStatus));
  _onAppPause(pauseStatus);
}
void AppLifecycleComponent::OnApplicationFocus(bool hasFocus) {
  Note(engine::Format("{0}  {1}: {2}", "OnApplicationFocus", "hasFocus", hasFocus));
  _onAppFocus(hasFocus);
}
void AppLifecycleComponent::OnApplicationQuit() {
  Note("OnApplicationQuit");
  _onAppQuit();
}
void AppLifecycleComponent::OnDestroy() {
  DisposableMonoBehaviour::OnDestroy();
  _onAppPause.Clear();
  _onAppFocus.Clear();
  _onAppQuit.Clear();
}

REFLECT(AppLifecycleComponent) { BASE(engine::Component); }

}  // namespace RiruzuraVozav::Base
