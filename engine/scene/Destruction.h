// How scene objects and components end.
#pragma once

#include <vector>

#include "engine/scene/Scene.h"

namespace engine {

class Destruction {
 public:
  /// All in one go: the callbacks first, while every one of them still counts as alive.
  static void End(const std::vector<Ref<SceneObject>>& objects);
  static void End(Component& component);
  static void End(Scene& scene);

  /// Parts what content has linked in circles, in a tree that was never in a scene.
  static void Unlink(const SceneObject& root);

  /// A scene object, component or scene. 0 seconds: at the end of this frame.
  static void Later(const Ref<Object>& what, float afterSeconds);
  /// Whether it goes at the end of this frame: a layout that runs before no longer counts it.
  static bool IsDue(const Object& what);

 private:
  struct Hooks;
  static void EndDue();
  static void EndAll();
  static void CallOnDestroy(Component& component);
  static void CallOnDestroy(SceneObject& object);
  static void LetGo(Component& component);
  static void LetGo(SceneObject& object);
};

}  // namespace engine
