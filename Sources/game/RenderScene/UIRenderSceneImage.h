// A render scene in a window.
#pragma once

#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "engine/core/Maths.h"

namespace engine {
class RawImage;
class RenderTexture;
}  // namespace engine

namespace Ortavia::Velodash {

/// Shows the scene of its loader while it is switched on.
class UIRenderSceneImage : public engine::Component {
 public:
  engine::Ref<engine::RawImage> img;           // unset: the one beside it
  engine::Ref<RenderSceneLoader> sceneLoader;  // the same
  bool UnloadOnHide = true;                    // else the scene stays, and is there at once the next time
  bool AutoCreateTexture = true;               // else it draws into this one:
  engine::Ref<engine::RenderTexture> RendTexture;
  engine::Vec2 RenderResolution{512, 512};  // pixels; 0, 0: as many as are seen of the image
  bool setSceneAsActive = true;
  bool cutOut = false;  // without the scene's room, for a window with a background of its own

  const RenderSceneLoader::SceneID& SceneId() const { return sceneLoader->Scene; }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  /// The scene is there and about to be seen.
  virtual void OnSceneReady(IRenderScene&) {}

 private:
  engine::Task<> LoadSoon();
  void Load();
  void ShowScene();
  engine::Vec2 Resolution() const;
  bool hasAsked_ = false;  // for its scene
  REFLECTED(UIRenderSceneImage);
};

}  // namespace Ortavia::Velodash
