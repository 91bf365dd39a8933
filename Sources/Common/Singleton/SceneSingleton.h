// What the two kinds of components share of which there is one.
#pragma once

#include <string>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/scene/SceneObject.h"

class SceneSingleton : public engine::Component {
 protected:
  /// Takes the place. When another one has it, this one's whole object goes; `label` names it in the log.
  void Register(engine::Ref<engine::Component>& place, const char* label, engine::Caller at = {});
  static engine::Ref<engine::Component> FindInScenes(const engine::TypeInfo& type);
};

/// A component on an object of its own that survives scene loads. The object is called as the class, with the
/// suffix right behind.
engine::Ref<engine::Component> CreatePersistent(const engine::TypeInfo& type,
                                                const std::string& nameSuffix = {});

struct DontDestroyComponentFactory {
  template <class T>
  static engine::Ref<T> CreateInstance(const std::string& nameSuffix = {}) {
    return engine::As<T>(CreatePersistent(engine::TypeOf<T>(), nameSuffix));
  }
};
