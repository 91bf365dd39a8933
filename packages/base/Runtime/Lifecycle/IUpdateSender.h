// Frames and physics steps for services that are no components.
#pragma once

#include "engine/core/Callback.h"

namespace RiruzuraVozav::Base {

/// Every handler takes the time step, in seconds.
class IUpdateSender {
 public:
  virtual engine::Event<float>& OnUpdate() = 0;
  virtual engine::Event<float>& OnFixedUpdate() = 0;
  virtual engine::Event<float>& OnLateUpdate() = 0;

 protected:
  ~IUpdateSender() = default;
};

/// The same, but silent while the component is paused.
class IPauseableUpdateSender {
 public:
  virtual engine::Event<float>& OnPauseableUpdate() = 0;
  virtual engine::Event<float>& OnPauseableFixedUpdate() = 0;
  virtual engine::Event<float>& OnPauseableLateUpdate() = 0;

 protected:
  ~IPauseableUpdateSender() = default;
};

class ITimeWatcher {
 public:
  /// Seconds of frames so far, whatever the time scale; the time in the background isn't in it.
  virtual float UnscaledTimeWithoutPause() const = 0;

 protected:
  ~ITimeWatcher() = default;
};

class IAppLifecycleProvider {
 public:
  virtual engine::Event<bool>& OnAppPause() = 0;  // true: to the background
  virtual engine::Event<bool>& OnAppFocus() = 0;
  virtual engine::Event<>& OnAppQuit() = 0;

 protected:
  ~IAppLifecycleProvider() = default;
};

}  // namespace RiruzuraVozav::Base
