// Classes of which there is one.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Static.h"

void LogUseAfterDispose();

/// Made at its first use, and never again after it was disposed.
///   class LevelChanger : public Singleton<LevelChanger> { ... };      LevelChanger::Instance()->Start();
template <class T>
class Singleton : public engine::Object {
 public:
  static engine::Ref<T> Instance() { return EnsureInstanceCreated(); }
  static engine::Ref<T> EnsureInstanceCreated() {
    if (*_hasDisposed) {
      LogUseAfterDispose();
    } else if (!*_instance) {
      *_instance = engine::New<T>();
    }
    return *_instance;
  }
  static bool IsInstanceExists() { return bool(*_instance); }
  static bool IsDisposed() { return *_hasDisposed; }

  /// Classes that hold something override it and call this at their end.
  virtual void Dispose() {
    *_hasDisposed = true;
    *_instance = nullptr;
  }

 private:
  inline static engine::Static<engine::Ref<T>> _instance;
  inline static engine::Static<bool> _hasDisposed;
};
