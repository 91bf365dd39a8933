// Draws what cameras see, pass by pass.
#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "engine/core/Object.h"
#include "engine/host/Window.h"
#include "engine/render/PainterRun.h"
#include "engine/render/gl/Fineness.h"
#include "engine/render/gl/Gpu.h"
#include "engine/render/gl/RenderTarget.h"
#include "engine/render/gl/View.h"

namespace engine {

class Camera;
class Material;
class MaterialValues;
class Renderer;

struct PassCost {
  double milliseconds = 1e9;  // the least seen
  int triangles = 0;
};

/// A model with one of its materials, as one camera sees it.
struct DrawItem {
  const Renderer* renderer;
  const Mesh* mesh;
  const Material* material;
  int part;
  int order;
  bool blends;
  int materialNumber;  // in this picture
  uint32_t flags;      // of the shader's variant
  float distance;
  Mat4 toWorld;
};

class Picture {
 public:
  static Picture& Get();

  /// All cameras with textures, then those of the window, into this part of it. While the interface dims the
  /// world, its last picture stays; while it hides it, there is none. Only what lies in its opening is seen.
  /// A texture that it hides, too, waits for a frame with time.
  void DrawAll(const Window::Area& area, const PainterRun& interface);
  /// That of the window. Software may draw the world smaller than the window shows it.
  Fineness fineness;
  /// Whether the latest picture shows the world anew.
  bool HasDrawnWorld() const { return hasDrawnWorld_; }

  /// Whether the world is hidden, and something in it was never drawn yet.
  bool Rehearses() const { return rehearsal_.isBehind; }

  /// When set, every pass waits until it is drawn, and notes its time.
  std::map<std::string, PassCost>* costs = nullptr;

 private:
  struct Buffers;  // those of one size

  void DrawWorld(const Window::Area& area);
  /// Whether the window's only camera sees what it saw in the latest frame.
  bool IsUnchanged(const View& view, const Frame& frame);
  /// While something hides the world, each model is drawn once with each of its materials, some a frame: so
  /// shaders are compiled and textures are with the graphics card before they are needed.
  void Rehearse(const Window::Area& area);
  /// Whether it is drawn now. Always, when the world is seen.
  bool IsTurnOf(const void* model, int part, const void* material, uint32_t flags);
  /// Whether its shader or a texture had to be made ready, and the rest of it waits for the next frame.
  bool IsPutOff();
  /// Into the camera's texture, when something has changed in its picture, or else into this part of the
  /// window.
  void Draw(const Camera& camera, Window::Area area);
  void Pass(const char* name, const std::function<void()>& draw);
  void Prepare();
  Buffers& BuffersFor(int width, int height);

  void Gather(const View& view);
  void MakeShadowMap(int size);
  void DrawShadowMap(const View& view);
  void DrawMirror(const View& view, const RenderTarget& mirror);
  void DrawItems(const View& view, bool transparent);
  void DrawOne(const DrawItem& item, const Mat4& toScreen);
  void DrawSky(const View& view, bool mirrored);
  /// Marks what must not be blurred in the picture that will be.
  void KeepSharp(const View& view, const Buffers& buffers, const RenderTarget& smeared);
  void DrawFinish(const View& view, Buffers& buffers, GLuint framebuffer, const Window::Area& area,
                  bool intoTexture);
  bool UseShader(const Material& material, uint32_t flags);                     // false when it has a fault
  bool UseMaterial(const Material& material, const MaterialValues* overrides);  // false when it is put off
  void Fill();
  /// For the next passes, where only a part of the world is seen. `margin`: pixels around it.
  void KeepToOpening(const Window::Area& area, int width, int height, int margin) const;

  int generation_ = 0;
  std::vector<std::unique_ptr<Buffers>> buffers_;
  std::unique_ptr<RenderTarget> shadowMap_;
  std::unique_ptr<RenderTarget> still_;  // the world as it was when a window began to dim it
  struct {
    Mat4 toScreen{0};          // of the latest frame
    uint64_t fingerprint = 0;  // of what it showed; 0: it moved
    std::unique_ptr<RenderTarget> copy;
  } unchanged_;       // while nothing moves in the window
  GLuint frame_ = 0;  // the uniform block
  Ref<Texture> noise_;
  std::future<Ref<Texture>> noiseAhead_;  // while it is made on another thread
  Ref<Mesh> screen_;                      // one triangle that covers it
  Ref<Material> depthOnly_;
  Program shrink_, across_, combine_, enlarge_;
  Program radial_, sharp_;  // made when they are needed
  std::map<std::string, Program> finals_;

  std::vector<DrawItem> items_;
  std::vector<const Material*> materials_;
  GpuShader::Variant* variant_ = nullptr;
  const Shader* shader_ = nullptr;
  const Material* material_ = nullptr;
  uint32_t shaderFlags_ = 0;
  const char* pass_ = "";
  bool hasDrawnWorld_ = false, isForWindow_ = false;
  Window::Area opening_;
  bool isPart_ = false;                   // nothing else is drawn
  bool mirrors_ = false, lamps_ = false;  // wet roads and street lamps, in this picture
  Vec3 lastEye_{0};
  const Material* sky_ = nullptr;  // the latest: each world has its own

  struct {
    bool runs = false, hasBegun = false;
    bool isBehind = false;  // something has to wait for the next one
    bool hasLeftovers = false, needsPages = false;
    double end = 0;  // of this one, in real time
    using Drawn = std::set<std::tuple<const char*, const void*, int, const void*, uint32_t>>;
    Drawn drawn;  // with the pass
    Drawn::iterator latest;
    int arrivals = 0;      // before the latest
    size_t arrived = 0;    // renderers in the latest frame
    size_t renderers = 0;  // of the world whose rehearsals are over
    int generation = 0;
  } rehearsal_;
};

}  // namespace engine
