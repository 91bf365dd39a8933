#include "Sources/Common/Singleton/Singleton.h"

#include "Sources/Common/Singleton/SceneSingleton.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

using namespace engine;

void LogUseAfterDispose() { LogError("Creating instance is forbidden after 'Dispose' was called"); }

bool SceneSingleton::Register(Ref<Component>& place, const char* file) {
  if (place && !(place == this)) {
    // The scene's own kind of singleton names the object in its line.
    std::string object = std::string(file) == "MonoSingleton" ? "GO: " : "";
    LogError(std::string(file) + ".OnCreate: duplicated existance of singletones: " + object + Name() +
             " Type: " + std::string(TypeOf(*this).name));
    Destroy(Ref<SceneObject>(&sceneObject()));
    return false;
  }
  place = this;
  return true;
}

Ref<Component> SceneSingleton::FindInScenes(const TypeInfo& type) {
  for (const Ref<Component>& component : Scene::FindAll<Component>()) {
    if (TypeOf(*component.object()).Is(type.fullName)) return component;
  }
  return {};
}

Ref<Component> CreatePersistent(const TypeInfo& type, const std::string& nameSuffix) {
  Ref<SceneObject> object = SceneObject::Make(std::string(type.name) + nameSuffix);
  object->KeepThroughLoads();
  return object->Add(type);
}
