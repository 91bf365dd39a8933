// Small scenes beside the main one, which their own cameras show to windows: cars, chests, the pit stop.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Camera;
class RenderTexture;
}  // namespace engine

namespace Ortavia::Velodash {

/// What a scene shall show. Each kind of scene that takes some has its own.
class RenderSceneParameters : public engine::Object {};

class IRenderScene {
 public:
  virtual ~IRenderScene() = default;
  virtual engine::Ref<engine::Camera> SceneCamera() const = 0;
  /// Without a texture it is drawn into the window, behind the interface.
  virtual void SetRenderTexture(const engine::Ref<engine::RenderTexture>& renderTexture) = 0;
  virtual void SetParameters(const engine::Ref<RenderSceneParameters>& renderSceneParameters) = 0;
  virtual void DisableRender() = 0;
  /// The active scene is where new objects go that have no parent.
  virtual void EnableRender(bool setSceneAsActive) = 0;
};

class RenderScene : public engine::Component, public IRenderScene {
 public:
  engine::Ref<engine::Camera> Cam;  // sees the layer of this object alone; unset: the first one below it
  std::vector<engine::Ref<engine::SceneObject>> SceneObjects;  // on only while it is drawn
  engine::Ref<engine::SceneObject> Room;                       // what stands behind all

  engine::Ref<engine::Camera> SceneCamera() const override { return Cam; }
  void SetRenderTexture(const engine::Ref<engine::RenderTexture>& renderTexture) override;
  void SetParameters(const engine::Ref<RenderSceneParameters>&) override {}
  void DisableRender() override;
  void EnableRender(bool setSceneAsActive) override;
  /// Without it, a window's own background is seen behind what is shown.
  void ShowRoom(bool isSeen);
  /// Switches its own object on for the next picture only.
  void EnableRenderForOneFrame();

 protected:
  void OnCreate() override;

 private:
  engine::Routine HideAfterPicture();
  REFLECTED(RenderScene);
};

}  // namespace Ortavia::Velodash
