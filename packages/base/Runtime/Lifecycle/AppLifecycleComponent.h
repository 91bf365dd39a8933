// Tells services when the application is paused, loses the focus, or quits.
#pragma once

#include "packages/base/Runtime/Lifecycle/DisposableMonoBehaviour.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::Base {

// Services can take it as IAppLifecycleProvider and needn't know that a scene component stands
// behind it.
class AppLifecycleComponent final : public DisposableMonoBehaviour, public IAppLifecycleProvider {
 public:
  engine::Ref<ILogger> Logger;  // without one, the common log

  engine::Event<bool>& OnAppPause() override { return _onAppPause; }
  engine::Event<bool>& OnAppFocus() override { return _onAppFocus; }
  engine::Event<>& OnAppQuit() override { return _onAppQuit; }

 protected:
  void OnApplicationPause(bool pauseStatus) override;
  void OnApplicationFocus(bool hasFocus) override;
  void OnApplicationQuit() override;
  void OnDestroy() override;

 private:
  // Looks at Logger on each call, so it may be set or changed after the component was made.
  void Warn(const std::string& message, engine::Caller at = {}) const;
  // Handed out by reference: what a service gets from OnAppPause() is good only while this
  // component lives.
  engine::Event<bool> _onAppPause, _onAppFocus;
  engine::Event<> _onAppQuit;
  REFLECTED(AppLifecycleComponent);
};

}  // namespace RiruzuraVozav::Base
