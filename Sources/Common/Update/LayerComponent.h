// A component that is ticked while it has something to do.
#pragma once

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/scene/Component.h"

namespace Ortavia {

/// On one layer at a time; joining twice is once.
class LayerComponent : public engine::Component, public IRegisterableUpdatable {
 public:
  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }

 protected:
  void JoinLayer(EUpdateLayer layer) {
    if (isRegistered_) return;
    layer_ = layer;
    IRegisterableExtensions::AddToUpdate(engine::Ref<IRegisterableUpdatable>(this), layer);
  }
  void LeaveLayer() {
    IRegisterableExtensions::RemoveFromUpdate(engine::Ref<IRegisterableUpdatable>(this), layer_);
  }
  void OnDisable() override { LeaveLayer(); }

 private:
  EUpdateLayer layer_{};
  bool isRegistered_ = false;
};

}  // namespace Ortavia
