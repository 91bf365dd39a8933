// Loads a render scene for a window, and unloads it.
#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class IRenderScene;

/// Loaders of equal ids share one scene: whoever unloads it, unloads it for all. Of several wishes the latest
/// counts.
class RenderSceneLoader : public engine::Component {
 public:
  struct SceneID {
    std::string scenePath;     // tells scenes apart
    std::string sceneName;     // of a built-in one
    std::string sceneAddress;  // unset: the path
    int seed = 0;              // a scene of its own for each, one above the other

    int Seed() const { return seed; }
    void SetSeed(int value) { seed = value; }
    bool operator==(const SceneID& other) const { return scenePath == other.scenePath && seed == other.seed; }
    REFLECTED(SceneID);
  };
  enum class ELoadingPhase { Unloaded, Loading, Loaded, Unloading };

  /// After the callback of `Load`, and before those of `Unload`.
  engine::Event<> Loaded, Unloaded;
  SceneID Scene;
  bool isBuiltInScene = false;  // loaded by its name
  float seedOffsetFactor = 50;  // metres from one seed to the next

  /// Draws it, too. Calls back at once when it is there already, and never when somebody unloads it first. An
  /// unload that hasn't begun is forgotten, with its callbacks.
  void Load(engine::Action<> onFinish = {}, bool setSceneAsActive = true);
  void Unload(engine::Action<> onFinish = {});
  /// Without it the scene stays loaded, and costs nothing. Before it is loaded: how it shall begin.
  void SetRenderSceneRendererState(bool enabled);

  bool IsLoading() const;
  bool IsLoaded() const;
  /// Unset while it isn't loaded, and for a scene without one.
  engine::Ref<IRenderScene> CurrentRenderScene() const;

 private:
  class RenderSceneState;
  RenderSceneState& State() const;
  std::string Address() const;
  bool _setSceneAsActive = true;
  REFLECTED(RenderSceneLoader);
};

}  // namespace Ortavia::Velodash
