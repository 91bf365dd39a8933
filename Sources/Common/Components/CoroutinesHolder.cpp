/*
 * Gives routines a component to run on, either one shared holder built on first need or a fresh
 * one per call.
 */
#include "Sources/Common/Components/CoroutinesHolder.h"

#include "engine/core/Static.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

REFLECT(CoroutinesHolder) { BASE(Component); }

static Static<Ref<CoroutinesHolder>> holder;

Ref<CoroutinesHolder> CoroutinesHolder::Instance() {
  if (!*holder) {
    Ref<SceneObject> object = SceneObject::Make("[GLOBAL_COROUTINES_HOLDER]");
    // Without this the shared object would go with its scene when another is loaded.
    object->KeepThroughLoads();
    *holder = object->Add<CoroutinesHolder>();
  }
  return *holder;
}

Ref<CoroutinesHolder> CoroutinesHolder::GetHolder(const std::string& coroutineName, bool dontDestroyOnLoad) {
  if (dontDestroyOnLoad) return Instance();
  return SceneObject::Make("CoroutinesHolder " + coroutineName)->Add<CoroutinesHolder>();
}

Routine CoroutinesHolder::StartCoroutineST(const RoutineFactory& routineFactory, bool dontDestroyOnLoad) {
  // The factory's method name ends up in the name of a scene-bound holder; the shared one ignores
  // it.
  return routineFactory(GetHolder(std::string(routineFactory.Method()), dontDestroyOnLoad));
}
