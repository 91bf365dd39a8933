/*
 * Boils down what a picture depends on to one 64-bit number. Sum mixes in the frame's values, the
 * view's settings, the effects, each drawn item with its material, and the renderers that may only
 * cast a shadow. Content that can change behind a pointer is covered by adding its version or
 * change count. Anything that moves by itself makes the result 0.
 */
#include "engine/render/gl/Fingerprint.h"

#include <cstring>

#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Mesh.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Picture.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

// The order of the calls matters, since each step mixes the new part into all that came before.
class Sum {
 public:
  uint64_t value = 0x9E3779B97F4A7C15;
  bool moves = false;

  /// Types without gaps between their members.
  template <class... T>
  void Add(const T&... parts) {
    (AddBytes(&parts, sizeof(T)), ...);
  }
  void Add(const Material& material, const MaterialValues& overrides) {
    const Shader& shader = *material.GetShader();
    moves |= GpuShader::MovesByItself(shader);
    Add(&shader);
    for (const std::string& keyword : material.Keywords()) AddBytes(keyword.data(), keyword.size());
    for (const Shader::Property& property : shader.Properties()) {
      const MaterialValues::Value* found = material.Find(property.id, overrides);
      if (!found) continue;
      // The id goes in with the value, so that the same value under another property gives another
      // sum.
      Add(property.id);
      std::visit([this](const auto& one) { AddValue(one); }, *found);
    }
  }

 private:
  void AddBytes(const void* data, size_t size) {
    const char* bytes = static_cast<const char*>(data);
    // Takes eight bytes at a time and fills the last part with zeros: 12 bytes are one whole part
    // and one of 4 bytes.
    for (size_t at = 0; at < size; at += 8) {
      uint64_t part = 0;
      std::memcpy(&part, bytes + at, std::min<size_t>(size - at, 8));
      value = (value ^ part) * 0x9FB21C651E98DF25;
      // Multiplying carries only upwards, so the high bits are brought down again.
      value ^= value >> 32;
    }
  }
  template <class T>
  void AddValue(const T& one) {
    Add(one);
  }
  void AddValue(const Ref<Texture>& texture) {
    if (texture) Add(&*texture, texture->Changes());
  }
};

}  // namespace

uint64_t FingerprintOf(const View& view, Frame frame, std::span<const DrawItem> items) {
  static const PropertyId blurPower = "_BlurPower";
  Sum sum;
  // The frame is a copy, so the caller keeps its time. Shaders that read it are caught by
  // MovesByItself instead.
  frame.eye.w = 0;                                  // the time, which few shaders ask for
  auto forgetFar = [&](Vec4& place, Vec4& color) {  // a lamp that moves somewhere else in the world
    constexpr float tooFar = 300;                   // metres
    if (glm::distance(Vec3(place), view.eye) > tooFar) place = color = Vec4(0);
  };
  for (int i = 0; i < 4; ++i) forgetFar(frame.pointPlace[i], frame.pointColor[i]);
  forgetFar(frame.spotPlace, frame.spotColor);
  if (frame.spotColor == Vec4(0)) frame.spotDirection = Vec4(0);
  sum.Add(Gpu::Generation(), frame, view.toScreen, view.camera.BackgroundColor(), view.camera.ShowsSky(),
          Quality::Level(), view.hasShadows ? view.sun->shadowResolution : 0);
  const Environment& air = view.air;
  sum.Add(air.saturation, air.contrast, air.vignette, air.darkTint, air.brightTint, air.narrowBloom,
          air.wideBloom);
  if (air.sky && view.camera.ShowsSky()) sum.Add(*air.sky, MaterialValues());
  if (const ImageEffects* effects = view.effects) {
    sum.Add(effects->bloom, effects->edgeBlur, effects->edgeBlurSamples, effects->edgeBlurDivisor,
            effects->edgeBlurFalloff, effects->vanishingPoint, effects->flash, effects->flashColor);
    const RadialBlur& around = effects->radialBlur;
    sum.Add(around.power, around.divisor, around.smooth, around.passes);
  }
  for (const DrawItem& item : items) {
    const Renderer::Lod& lod = item.renderer->CurrentLod();
    sum.Add(item.mesh, item.mesh->Version(), item.part, item.flags, item.toWorld, item.renderer->fade,
            lod.share, lod.isNext);
    sum.Add(*item.material, item.renderer->Overrides());
    // Added apart, because the material adds only properties that its shader lists.
    if (view.effects) sum.Add(item.renderer->Overrides().Float(blurPower));
    sum.moves |= item.material->HasKeyword("WET");  // it mirrors what isn't seen itself
  }
  // What isn't seen itself may throw its shadow on what is.
  for (const Renderer* renderer : RenderWorld::Get().Renderers()) {
    if (!view.hasShadows || !renderer->castsShadow || !renderer->CurrentLod().last) continue;
    // Shifts the layer's bit to the lowest place: layer 3 is seen if the mask has 8 in it.
    if (!(view.camera.CullingMask() >> renderer->sceneObject().Layer() & 1)) continue;
    if (const Mesh* mesh = renderer->DrawnMesh()) sum.Add(mesh, mesh->Version(), renderer->ToWorld(view.eye));
  }
  // The lowest bit is set so that a sum can't be 0 by chance, which would mean movement; 6 becomes
  // 7.
  return sum.moves ? 0 : sum.value | 1;
}

}  // namespace engine
