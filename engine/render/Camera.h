// Looks into the scene.
#pragma once

#include <array>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class Environment;
class RenderTexture;

struct Ray {
  Vec3 origin{0}, direction = forward;
};

/// Draws what lies before it, along its forward axis, into the window or a texture. Switch the component off
/// and it draws nothing.
class Camera : public Component {
 public:
  /// The enabled one whose object has the tag "MainCamera"; after a change of scene, the new scene's.
  static Ref<Camera> Main();

  float FieldOfView() const;           // degrees, from the bottom to the top
  void SetFieldOfView(float degrees);  // kept within 1..179
  /// A picture that is narrower than this, width / height, shows as much from side to side as one of this
  /// shape. 0: the field of view holds for all.
  void SetNarrowest(float aspect) { narrowest_ = aspect; }
  float NearClip() const { return nearClip_; }  // metres
  float FarClip() const { return farClip_; }
  void SetClip(float near, float far);  // ArgumentError unless 0 < near < far

  /// Unset: the window.
  const Ref<RenderTexture>& TargetTexture() const { return target_; }
  void SetTargetTexture(Ref<RenderTexture> texture) { target_ = std::move(texture); }

  /// A bit for each layer that it sees.
  uint32_t CullingMask() const { return cullingMask_; }
  void SetCullingMask(uint32_t mask) { cullingMask_ = mask; }
  /// How far each layer is seen, in metres; 0: as far as the camera.
  const std::array<float, 32>& LayerDistances() const { return layerDistances_; }
  void SetLayerDistances(const std::array<float, 32>& distances) { layerDistances_ = distances; }
  /// Measures these distances around the camera instead of along its axis.
  bool SphericalCulling() const { return sphericalCulling_; }
  void SetSphericalCulling(bool spherical) { sphericalCulling_ = spherical; }

  /// Where there is no sky. A clear one leaves a texture clear around what is drawn.
  Color BackgroundColor() const { return background_; }
  void SetBackgroundColor(Color color) { background_ = color; }
  bool ShowsSky() const { return showsSky_; }
  void SetShowsSky(bool shows) { showsSky_ = shows; }

  /// Light and air of its own; unset: those of the scene.
  const Ref<Environment>& GetEnvironment() const { return environment_; }
  void SetEnvironment(Ref<Environment> environment) { environment_ = std::move(environment); }

  // Of the texture, or of the screen as the game sees it.
  Vec2 PixelSize() const;
  float Aspect() const;  // width / height

  Mat4 WorldToCamera() const;  // z grows away from the camera
  Mat4 Projection() const;
  /// x and y from (0, 0), the lower left, to (1, 1); z: metres along the camera's axis.
  Vec3 WorldToViewport(Vec3 world) const;
  Vec3 WorldToScreen(Vec3 world) const;  // the same in pixels
  Ray ViewportToRay(Vec2 place) const;
  Ray ScreenToRay(Vec2 pixel) const;

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class RenderWorld;
  float fieldOfView_ = 60, narrowest_ = 0, nearClip_ = 0.4f, farClip_ = 4500;
  uint32_t cullingMask_ = ~0u;
  std::array<float, 32> layerDistances_{};
  bool sphericalCulling_ = false, showsSky_ = true;
  Color background_{0, 0, 0, 1};
  Ref<RenderTexture> target_;
  Ref<Environment> environment_;
  int index_ = -1;
  REFLECTED(Camera);
};

}  // namespace engine
