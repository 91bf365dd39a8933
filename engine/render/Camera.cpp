/*
 * Turns a camera's settings into matrices, and converts points between the world, the viewport and
 * pixels. Projection and ViewportToRay both build on FieldOfView and Aspect, which follow the
 * target texture or the screen, so a change to one must be matched in the other. Cameras are
 * listed in RenderWorld only between Activated and Deactivated, and Main searches that list.
 */
#include "engine/render/Camera.h"

#include "engine/host/Screen.h"
#include "engine/render/Environment.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REFLECT(Camera) {
  BASE(Component);
  FIELD(fieldOfView_).Named("fieldOfView");
  FIELD(narrowest_).Named("narrowest");
  FIELD(nearClip_).Named("nearClip");
  FIELD(farClip_).Named("farClip");
  FIELD(cullingMask_).Named("cullingMask");
  FIELD(showsSky_).Named("showsSky");
  FIELD(background_).Named("background");
  FIELD(target_).Named("targetTexture");
  FIELD(environment_).Named("environment");
}

void Camera::Activated() { RenderWorld::Get().Enter(*this); }
void Camera::Deactivated() { RenderWorld::Get().Leave(*this); }

Ref<Camera> Camera::Main() {
  Camera* main = nullptr;
  for (Camera* camera : RenderWorld::Get().Cameras()) {
    if (camera->sceneObject().Tag() != "MainCamera") continue;
    // The first tagged camera is a fallback that one in the active scene replaces; among several
    // there, the last wins. With none tagged the result is null.
    if (!main || camera->sceneObject().scene() == &Scene::Active()) main = camera;
  }
  return main;
}

float Camera::FieldOfView() const {
  if (narrowest_ <= Aspect()) return fieldOfView_;
  // Widens the angle to keep the width seen at the narrowest shape: 60 degrees with narrowest 1.6
  // and aspect 0.8 doubles the tangent, 0.577 to 1.155, giving about 98 degrees.
  return 2 * glm::degrees(std::atan(std::tan(glm::radians(fieldOfView_) / 2) * narrowest_ / Aspect()));
}
void Camera::SetFieldOfView(float degrees) { fieldOfView_ = std::clamp(degrees, 1.f, 179.f); }

void Camera::SetClip(float near, float far) {
  // Written as a negation so that NaN is refused too.
  if (!(near > 0 && far > near)) {
    throw ArgumentError("A camera can't see from " + std::to_string(near) + " to " + std::to_string(far) +
                        " m.");
  }
  nearClip_ = near, farClip_ = far;
}

Vec2 Camera::PixelSize() const {
  return target_ ? Vec2(target_->Width(), target_->Height()) : Screen::Size();
}

float Camera::Aspect() const {
  Vec2 size = PixelSize();
  return size.y > 0 ? size.x / size.y : 1;
}

Mat4 Camera::WorldToCamera() const {
  // The conjugate of a unit quaternion is its inverse; the move to the origin applies first, then
  // this turn.
  Mat4 turn = glm::mat4_cast(glm::conjugate(transform().Rotation()));
  return turn * Mat4({1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, Vec4(-transform().Position(), 1));
}

Mat4 Camera::Projection() const {
  float half = std::tan(glm::radians(FieldOfView()) / 2), depth = farClip_ - nearClip_;
  Mat4 m(0);
  m[0][0] = 1 / (half * Aspect());
  m[1][1] = 1 / half;
  // Depth runs from -1 at the near plane to 1 at the far one. With planes at 1 and 3 this is 2 and
  // the offset -3: (2 - 3) / 1 = -1, (6 - 3) / 3 = 1.
  m[2][2] = (farClip_ + nearClip_) / depth;
  m[2][3] = 1;
  m[3][2] = -2 * farClip_ * nearClip_ / depth;
  return m;
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  Vec4 place = WorldToCamera() * Vec4(world, 1), seen = Projection() * place;
  // Avoids dividing by zero for a point level with the camera. Behind it w is negative and x and y
  // come out mirrored, so callers should check that z is positive.
  float w = std::abs(seen.w) > 1e-6f ? seen.w : 1e-6f;
  return {seen.x / w * .5f + .5f, seen.y / w * .5f + .5f, place.z};
}

Vec3 Camera::WorldToScreen(Vec3 world) const { return WorldToViewport(world) * Vec3(PixelSize(), 1); }

Ray Camera::ViewportToRay(Vec2 place) const {
  float half = std::tan(glm::radians(FieldOfView()) / 2);
  Vec3 direction((place.x * 2 - 1) * half * Aspect(), (place.y * 2 - 1) * half, 1);
  return {transform().Position(), transform().Rotation() * Normalize(direction)};
}

Ray Camera::ScreenToRay(Vec2 pixel) const { return ViewportToRay(pixel / PixelSize()); }

}  // namespace engine
