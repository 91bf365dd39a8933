// A home for routines of code that is no component.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

/// Plain tasks need none; a routine ends with its home.
class CoroutinesHolder : public engine::Component {
 public:
  using RoutineFactory = std::function<engine::Routine(engine::Ref<CoroutinesHolder>)>;

  /// Survives the loading of scenes.
  static engine::Ref<CoroutinesHolder> Instance();
  /// That one, or a new one that ends with the scene.
  static engine::Ref<CoroutinesHolder> GetHolder(const std::string& coroutineName,
                                                 bool dontDestroyOnLoad = true);
  static engine::Routine StartCoroutineST(const RoutineFactory& routineFactory, bool dontDestroyOnLoad = true,
                                          engine::Caller at = {});
  static void StopGlobalCoroutine(const engine::Routine& routine) { routine.Stop(); }

  REFLECTED(CoroutinesHolder);
};
