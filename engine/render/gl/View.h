// What a camera sees, and in which light.
#pragma once

#include "engine/core/Maths.h"

namespace engine {

class Camera;
class Environment;
class ImageEffects;
class Light;
class Renderer;

/// A model's bounds, turned with it: those of a long piece of road stay slim.
struct TurnedBox {
  TurnedBox(const Mat4& toWorld, const Bounds& bounds);
  float Reach(Vec3 way) const;  // from the middle
  float Radius() const;

  Vec3 center, axes[3];
};

/// The light of one picture, as shaders/Frame.glsl reads it.
struct Frame {
  Vec4 eye, sunDirection, sunColor;
  Vec4 skyLight, groundLight, leftLight, rightLight;
  Vec4 fogColor, fogTowardsSun, fog, fogShape;
  Vec4 zenith, horizon, ground, cameraLight, streetLamp;
  Vec4 spotPlace, spotDirection, spotColor;
  Vec4 pointPlace[4], pointColor[4];
  Vec4 picture;
  Mat4 shadowMatrix;
};

/// Light is added up in the squares of what the eye sees, a cheap stand-in for its real curve.
Vec4 AsLight(Color color, float strength = 1);

/// Where the sun's shadows are drawn: a box that lies along its light.
struct ShadowBox {
  ShadowBox() = default;
  ShadowBox(const Light& sun, const Camera& camera);
  bool Meets(const TurnedBox& box) const;

  Vec3 centre{0}, right{0}, up{0}, way{0};  // `way` is the light's
  float halfWidth = 0, halfLength = 0, depth = 0;
  Mat4 matrix{1};
};

struct View {
  explicit View(const Camera& camera);

  /// `sight` is how far the air lets it be seen.
  bool Sees(const TurnedBox& box, int layer, float sight) const;
  float SightOf(const Renderer& renderer) const;
  /// `moved` is how far the camera came since the last picture.
  Frame MakeFrame(int width, int height, float moved) const;

  const Camera& camera;
  const Environment& air;
  const ImageEffects* effects = nullptr;
  const Light* sun = nullptr;
  Vec3 eye, right, up, forward;
  float halfWidth, halfHeight;  // tangents of half the angles of view
  Mat4 toScreen;
  bool hasShadows = false;
  ShadowBox shadow;
};

}  // namespace engine
