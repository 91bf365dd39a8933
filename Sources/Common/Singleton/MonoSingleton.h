// A component of which there is one: found in the loaded scenes, or else created.
#pragma once

#include "Sources/Common/Singleton/SceneSingleton.h"

// Hands out one component per type from a static reference. While that is unset, it searches the
// scenes if asked to, then creates a lasting object. A component registers itself in OnCreate,
// where a second one is destroyed.
template <class T>
class MonoSingleton : public SceneSingleton {
 public:
  static engine::Ref<T> Instance() { return CreateInstanceIfNone(true); }
  static engine::Ref<T> CreateInstanceIfNone(bool searchForInstanceOnSceneBeforeCreating) {
    if (!*_instance && searchForInstanceOnSceneBeforeCreating) *_instance = FindInScenes(engine::TypeOf<T>());
    if (!*_instance) *_instance = CreatePersistent(engine::TypeOf<T>());
    return engine::As<T>(*_instance);
  }
  bool IsOtherInstanceExists() const { return *_instance && !(*_instance == this); }

 protected:
  void OnCreate() override { Register(*_instance, "GO: "); }

 private:
  inline static engine::Static<engine::Ref<engine::Component>> _instance;
};
