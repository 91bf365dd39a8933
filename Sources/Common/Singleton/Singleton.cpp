/*
 * Does the work of the singletons that needs no template: reporting use after disposal, keeping
 * the first registered component, searching the scenes and creating lasting objects.
 */
#include "Sources/Common/Singleton/Singleton.h"

#include "Sources/Common/Singleton/SceneSingleton.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;

void LogUseAfterDispose() { LogError("Creating instance is forbidden after 'Dispose' was called"); }

void SceneSingleton::Register(Ref<Component>& place, const char* label, Caller at) {
  // A search may have put this component in place before its OnCreate, so finding itself there is
  // no duplicate.
  if (!place || place == this) {
    place = this;
    return;
  }
  RiruzuraVozav::Base::Log::Error("duplicated existance of singletones: " + (label + Name()) +
                                      " Type: " + std::string(TypeOf(*this).name),
                                  at);
  Destroy(Ref<SceneObject>(&sceneObject()));
}

Ref<Component> SceneSingleton::FindInScenes(const TypeInfo& type) {
  for (const Ref<Component>& component : Scene::FindAll<Component>()) {
    if (TypeOf(*component.object()).Is(type.fullName)) return component;
  }
  // Unset tells the caller that it may create one.
  return {};
}

Ref<Component> CreatePersistent(const TypeInfo& type, const std::string& nameSuffix) {
  Ref<SceneObject> object = SceneObject::Make(std::string(type.name) + nameSuffix);
  object->KeepThroughLoads();
  return object->Add(type);
}
