// A component that its user can end.
#pragma once

#include "engine/scene/Component.h"

namespace RiruzuraVozav::Base {

class DisposableMonoBehaviour : public engine::Component {
 public:
  /// Destroys the whole object, or only the component where the object isn't its own.
  virtual void Dispose();
  virtual bool IsOwnerOfGameObject() const { return true; }
  bool HasDisposed() const { return hasDisposed_; }

 protected:
  void OnDestroy() override { hasDisposed_ = true; }

 private:
  bool hasDisposed_ = false;
};

}  // namespace RiruzuraVozav::Base
