// A home for routines of code that is no component.
#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

/// Plain tasks need none; a routine ends with its home.
class CoroutinesHolder : public engine::Component {
 public:
  /// Starts the routine on the holder that it is given.
  using RoutineFactory = engine::Func<engine::Routine(engine::Ref<CoroutinesHolder>)>;

  /// Survives the loading of scenes.
  static engine::Ref<CoroutinesHolder> Instance();
  /// That one, or a new one that ends with the scene.
  static engine::Ref<CoroutinesHolder> GetHolder(const std::string& coroutineName,
                                                 bool dontDestroyOnLoad = true);
  ///   CoroutinesHolder::StartCoroutineST(Bind<&Shop::Flash>(this));
  static engine::Routine StartCoroutineST(const RoutineFactory& routineFactory,
                                          bool dontDestroyOnLoad = true);
  static void StopGlobalCoroutine(const engine::Routine& routine) { routine.Stop(); }

  REFLECTED(CoroutinesHolder);
};
