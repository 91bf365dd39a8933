// A component that the authors of a scene place, and of which there is one.
#pragma once

#include "Sources/Common/Singleton/SceneSingleton.h"

template <class T>
class MonoObjectWithStaticReference : public SceneSingleton {
 public:
  /// Unset when there is none in the loaded scenes.
  static engine::Ref<T> Current() {
    if (!*_current) *_current = FindInScenes(engine::TypeOf<T>());
    return engine::As<T>(*_current);
  }
  /// Without looking for one.
  static bool HasCurrent() { return bool(*_current); }
  bool IsOtherInstanceExists() const { return *_current && !(*_current == this); }

 protected:
  void OnCreate() override { Register(*_current, ""); }

 private:
  inline static engine::Static<engine::Ref<engine::Component>> _current;
};
