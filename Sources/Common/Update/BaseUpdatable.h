// A component that is on its layer while it is enabled.
#pragma once

#include "Sources/Common/Update/BaseUpdateSystem.h"
#include "engine/scene/Component.h"

namespace Ortavia {

class BaseUpdatable : public engine::Component, public ::IUpdatable {
 public:
  bool CanBeRemovedFromUpdate() override;
  virtual BaseUpdateSystem& UpdateSystem() = 0;
  void UpdateObject(float) override {}

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool subcribedToUpdate = false;
};

}  // namespace Ortavia
