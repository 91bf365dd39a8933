// What moves for the eye alone.
#pragma once

#include "engine/core/QuickCast.h"
#include "engine/host/Window.h"

namespace engine {

/// A second base of a component, or of anything on an update layer, that changes nothing but the picture.
/// Where there is none, it is never updated. So no rule may read what it does.
class OnlySeen {
 public:
  virtual ~OnlySeen() = default;

  template <class T>
  static bool Rests(T& object) {
    return !Window::HasPicture() && QuickCast<OnlySeen>(&object);
  }
};

}  // namespace engine
