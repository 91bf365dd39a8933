// Whatever an update layer ticks.
#pragma once

/// The layer holds it until it is removed, or says that it may go.
class IUpdatable {
 public:
  /// When true at its turn, the layer drops it instead of ticking it.
  virtual bool CanBeRemovedFromUpdate() = 0;
  /// With the layer's time step, in seconds.
  virtual void UpdateObject(float deltaTime) = 0;

 protected:
  ~IUpdatable() = default;
};

namespace Ortavia {

/// Keeps in mind itself whether it is on a layer; see IRegisterableExtensions.
class IRegisterableUpdatable : public ::IUpdatable {
 public:
  virtual bool IsRegistered() const = 0;
  virtual void SetIsRegistered(bool registered) = 0;

 protected:
  ~IRegisterableUpdatable() = default;
};

}  // namespace Ortavia
