/*
 * Draws a frame's pictures: DrawAll serves the cameras that have a texture, then the window, from
 * its cameras or a kept copy. Draw takes one picture from Gather, which lists and sorts what is in
 * view, through shadow map and mirror to the scene that reads them, and on to DrawFinish for glow,
 * blur and colours. While the interface dims or hides the world, Rehearse sends the same path
 * through one pixel, so that shaders and textures are ready later. The shader and material in use
 * are remembered between draws; Prepare must precede any Draw in a new context.
 */
#include "engine/render/gl/Picture.h"

#include <chrono>

#include "engine/core/Memory.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/Noise.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Fingerprint.h"
#include "engine/render/shaders/Effects.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

constexpr double rehearsalTime = 0.005;  // of a frame; what has begun is finished
constexpr int glowReach = 64;            // pixels, from what shines
constexpr float mirrorReach = 230;       // metres that wet roads show
constexpr float mirrorDetail = .03f;  // what is smaller, as a share of its distance, is lost in the ripples

// Fine, coarse and middling noise in one texture; it tiles.
Ref<Texture> MakeNoise() {
  auto noise = Texture::Draw(256, 256, [](int x, int y) {
    // Each divisor times the last argument is the texture's 256 (4 * 64, 32 * 8, 16 * 16), which
    // makes the opposite edges meet. The factors widen the contrast around the middle: 0.5 stays
    // 0.5 in all three channels, as in 0.5 * 1.4 - 0.2.
    return Color{Clouds(x / 4.f, y / 4.f, 2, 64) * 1.4f - .2f, Clouds(x / 32.f, y / 32.f, 4, 8) * 1.7f - .35f,
                 Clouds(x / 16.f + 9, y / 16.f, 4, 16) * 1.6f - .3f, 1};
  });
  noise->SetWrapMode(Texture::Wrap::Repeat);
  noise->SetShrinks(true);
  return noise;
}

// One triangle instead of two, so that no diagonal seam cuts the picture: the side from (3, -1) to
// (-1, 3) passes through the corner (1, 1), and what juts out is clipped.
Ref<Mesh> MakeScreen() {
  std::vector<Vertex> corners(3);
  corners[0].position = {-1, -1, 0}, corners[1].position = {3, -1, 0}, corners[2].position = {-1, 3, 0};
  auto mesh = New<Mesh>();
  mesh->Set(corners, {0, 1, 2});
  return mesh;
}

// Mirrors the world in a plane.
Mat4 MirroredIn(Vec3 origin, Vec3 n) {
  // The normal must have length 1. Each point moves by twice its distance from the plane, against
  // n; with n = (0, 1, 0) and an origin at height 2, y becomes 4 - y, and a point at height 5
  // lands at -1.
  Mat4 m(1);
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < 3; ++row) m[column][row] -= 2 * n[column] * n[row];
  m[3] = Vec4(2 * glm::dot(n, origin) * n, 1);
  return m;
}

}  // namespace

struct Picture::Buffers {
  Buffers(int width, int height)
      : width(width), height(height), scene(width, height, RenderTarget::Color | RenderTarget::Depth) {}

  // Made when an effect needs them: a quarter of the size.
  struct Bloom {
    Bloom(int w, int h)
        : small(w, h, RenderTarget::Color | RenderTarget::SecondColor),
          across(w, h, RenderTarget::Color | RenderTarget::SecondColor) {}
    RenderTarget small, across;
  };
  Bloom& GetBloom() {
    if (!bloom) bloom = std::make_unique<Bloom>(std::max(width / 4, 1), std::max(height / 4, 1));
    return *bloom;
  }
  // Another divisor throws the old target away, so a reference from an earlier call with the same
  // pointer is void then.
  RenderTarget& Smaller(std::unique_ptr<RenderTarget>& target, int divisor) {
    int w = std::max(width / divisor, 1), h = std::max(height / divisor, 1);
    if (!target || target->width != w || target->height != h)
      target = std::make_unique<RenderTarget>(w, h, RenderTarget::Color);
    return *target;
  }
  RenderTarget& GetMirror() {
    if (!mirror) {
      mirror = std::make_unique<RenderTarget>(std::max(width / 4, 1), std::max(height / 4, 1),
                                              RenderTarget::Color | RenderTarget::Depth);
    }
    return *mirror;
  }

  int width, height;
  RenderTarget scene;
  std::unique_ptr<Bloom> bloom;
  std::unique_ptr<RenderTarget> layer;    // bloom and blur, to be laid over the scene
  std::unique_ptr<RenderTarget> smeared;  // the scene in the layer's size, when the bloom's doesn't fit
  std::unique_ptr<RenderTarget> radial[2];
  std::unique_ptr<RenderTarget> mirror;
  std::unique_ptr<RenderTarget> finished;  // when the window is larger
  int64_t usedIn = 0;                      // frame
};

Picture& Picture::Get() {
  static Static<Picture> picture;
  return *picture;
}

// pass_ is set even when nothing is measured, since a rehearsal takes it as part of what tells two
// draws apart. The time kept is the shortest so far, the triangles those of the latest run.
void Picture::Pass(const char* name, const std::function<void()>& draw) {
  pass_ = name;
  if (!costs) return draw();
  // OpenGL only queues its commands. Waiting here keeps earlier work out of the time, and waiting
  // after the draw puts this pass's own work in.
  glFinish();
  auto start = std::chrono::steady_clock::now();
  int before = Drawn().triangles;
  draw();
  glFinish();
  std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
  PassCost& cost = (*costs)[name];
  cost.milliseconds = std::min(cost.milliseconds, time.count());
  cost.triangles = Drawn().triangles - before;
}

void Picture::Prepare() {
  if (generation_ == Gpu::Generation()) return;
  generation_ = Gpu::Generation();
  buffers_.clear();
  finals_.clear();
  still_ = nullptr;
  unchanged_ = {};
  MakeShadowMap(Light().shadowResolution);
  if (!noise_) noise_ = noiseAhead_.valid() ? noiseAhead_.get() : MakeNoise();
  if (!screen_) screen_ = MakeScreen();
  depthOnly_ = New<Material>(Shader::BuiltIn("Depth"));
  shrink_ = Program("Shrink", effects::vertex, effects::shrink);
  across_ = Program("Across", effects::vertex, effects::across);
  combine_ = Program("Combine", effects::vertex, effects::combine);
  enlarge_ = Program("Enlarge", effects::vertex, effects::enlarge);
  glGenBuffers(1, &frame_);
  glBindBuffer(GL_UNIFORM_BUFFER, frame_);
  glBufferData(GL_UNIFORM_BUFFER, sizeof(Frame), nullptr, GL_DYNAMIC_DRAW);
}

Picture::Buffers& Picture::BuffersFor(int width, int height) {
  int64_t now = Time::Frame();
  auto found = std::ranges::find_if(
      buffers_, [&](const auto& one) { return one->width == width && one->height == height; });
  if (found == buffers_.end()) found = buffers_.insert(found, std::make_unique<Buffers>(width, height));
  Buffers& buffers = **found;
  // Set before the sweep below, so that the one just asked for stays. The vector holds pointers,
  // and the reference remains good when neighbours go. In frame 100, what was last used in 39 goes
  // and in 40 stays.
  buffers.usedIn = now;
  // What no camera has used for a while goes.
  std::erase_if(buffers_, [&](const auto& one) { return one->usedIn < now - 60; });
  return buffers;
}

static void Copy(GLuint from, const Window::Area& a, GLuint to, const Window::Area& b) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
  glBlitFramebuffer(a.x, a.y, a.x + a.width, a.y + a.height, b.x, b.y, b.x + b.width, b.y + b.height,
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
/// What this part of the window shows.
static std::unique_ptr<RenderTarget> Keep(const Window::Area& area) {
  auto kept = std::make_unique<RenderTarget>(area.width, area.height, RenderTarget::Color);
  Copy(0, area, kept->framebuffer, {0, 0, area.width, area.height});
  return kept;
}
static void Show(const RenderTarget& kept, const Window::Area& area) {
  Copy(kept.framebuffer, {0, 0, area.width, area.height}, 0, area);
}

/// A frame that loads is long enough.
static bool IsLong() { return Time::Real() - Time::Unscaled() > rehearsalTime; }

// Seen, the world goes through DrawWorld. Dimmed, its first picture is drawn and kept as still_,
// and later frames show that. Hidden, the window's picture isn't drawn. Once there is a still or
// nothing to show, the time goes to Rehearse.
void Picture::DrawAll(const Window::Area& area, const PainterRun& interface) {
  const Behind behind = interface.WhatLiesBehind();
  opening_ = behind == Behind::Seen ? interface.Opening() : area;
  Drawn() = {};
  rehearsal_.isBehind = false;
  hasDrawnWorld_ = false;
  constexpr GLuint window = 0;
  Gpu::EmptyTrash();
  if (!RenderWorld::Get().Cameras().empty()) Prepare();
  for (const Camera* camera : RenderWorld::Get().Cameras()) {
    const Ref<RenderTexture>& target = camera->TargetTexture();
    if (!target || !target->Width() || !target->Height()) continue;
    if (behind == Behind::Hidden && !interface.Shows(*target) && IsLong()) continue;
    Draw(*camera, {0, 0, target->Width(), target->Height()});
  }
  if (still_ && (behind != Behind::Dimmed || still_->width != area.width || still_->height != area.height))
    still_ = nullptr;
  if (still_) {
    Show(*still_, area);
  } else if (behind != Behind::Hidden) {
    DrawWorld(area);
  }
  if (behind == Behind::Dimmed && !still_) {
    still_ = unchanged_.copy ? std::move(unchanged_.copy) : Keep(area);
  } else if (behind != Behind::Seen) {
    Rehearse(area);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, window);
  glViewport(area.x, area.y, area.width, area.height);
}

void Picture::DrawWorld(const Window::Area& area) {
  bool isEmpty = true;
  for (const Camera* camera : RenderWorld::Get().Cameras()) {
    if (camera->TargetTexture()) continue;
    Draw(*camera, area);
    isEmpty = false;
  }
  if (!isEmpty) return;
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Picture::Rehearse(const Window::Area& area) {
  const RenderWorld& world = RenderWorld::Get();
  if (world.Cameras().empty()) {  // what every picture needs, a part a frame
    // Four frames at the least: start the noise on a thread, fetch it, send it to the card,
    // compile the shared programs. From then on Prepare has nothing to do and returns.
    if (!noise_ && !noiseAhead_.valid()) {
      noiseAhead_ = std::async(std::launch::async, &MakeNoise);
    } else if (!noise_) {
      noise_ = noiseAhead_.get();
    } else if (!noise_->Gpu()) {
      GpuTexture::Bind(NoiseUnit, *noise_);
    } else {
      Prepare();
    }
    return;
  }
  const size_t renderers = world.Renderers().size();
  const bool isKnown = rehearsal_.renderers == renderers && rehearsal_.generation == generation_;
  if (isKnown && !rehearsal_.needsPages) return;
  rehearsal_.isBehind = true;
  // Waits until two frames in a row have the same number of renderers: with 40, 55, 55 the first
  // two clear the list, and the third can begin.
  if (std::exchange(rehearsal_.arrived, renderers) != renderers) return rehearsal_.drawn.clear();
  if (IsLong()) return;
  if (isKnown) {  // a frame for each: both take long
    if (std::exchange(rehearsal_.hasLeftovers, false)) {
      Gpu::ReleaseCompiler();
      return GiveBackPages();
    }
    StockPages();
    rehearsal_.needsPages = rehearsal_.isBehind = false;
    return;
  }
  const DrawCount drawn = Drawn();
  rehearsal_.runs = true;
  rehearsal_.hasBegun = rehearsal_.isBehind = false;
  rehearsal_.end = Time::Unscaled() + rehearsalTime;
  rehearsal_.latest = rehearsal_.drawn.end();
  // The card goes through corners, shaders and textures as usual, yet fills at most one pixel of a
  // target. Draw turns the test on while the rehearsal runs.
  glScissor(0, 0, 1, 1);
  for (const Camera* camera : world.Cameras()) {
    if (!camera->TargetTexture()) Draw(*camera, area);
  }
  glDisable(GL_SCISSOR_TEST);
  rehearsal_.runs = false;
  Drawn() = drawn;
  if (rehearsal_.isBehind) return;
  // For all that was drawn piece by piece. Between two tracks, little is there.
  constexpr size_t few = 10;
  rehearsal_.needsPages = rehearsal_.hasLeftovers = rehearsal_.isBehind =
      Window::IsDrawnBySoftware() && rehearsal_.drawn.size() > few;
  rehearsal_.drawn.clear();
  rehearsal_.renderers = renderers;
  rehearsal_.generation = generation_;
}

bool Picture::IsTurnOf(const void* model, int part, const void* material, uint32_t flags) {
  if (!rehearsal_.runs) return true;
  if (rehearsal_.drawn.contains({pass_, model, part, material, flags})) return false;
  // The first one of a frame goes through even when time is already up, so that each run gets at
  // least one step further.
  if (std::exchange(rehearsal_.hasBegun, true) && Time::Real() >= rehearsal_.end) {
    rehearsal_.isBehind = true;
    return false;
  }
  rehearsal_.latest = rehearsal_.drawn.insert({pass_, model, part, material, flags}).first;
  rehearsal_.arrivals = Drawn().arrivals;
  return true;
}

bool Picture::IsPutOff() {
  // Two things together put a draw off: something had to be compiled or loaded since the last
  // check, and the time is up. What has arrived stays, so the next frame comes to the draw sooner.
  if (!rehearsal_.runs || std::exchange(rehearsal_.arrivals, Drawn().arrivals) == Drawn().arrivals ||
      Time::Real() < rehearsal_.end)
    return false;
  // Struck off the list, so that IsTurnOf lets it through again; with latest at the end, a second
  // call strikes off nothing.
  if (rehearsal_.latest != rehearsal_.drawn.end()) rehearsal_.drawn.erase(rehearsal_.latest);
  rehearsal_.latest = rehearsal_.drawn.end();
  return rehearsal_.isBehind = true;
}

void Picture::Draw(const Camera& camera, Window::Area area) {
  const RenderTexture* texture = camera.TargetTexture() ? &*camera.TargetTexture() : nullptr;
  Vec2 fine = camera.PixelSize();  // never finer than what shows it
  int width = std::clamp(int(fine.x), 1, std::max(area.width, 1));
  int height = std::clamp(int(fine.y), 1, std::max(area.height, 1));
  // Software pays for each pixel, so the window's picture has a limit of rows: 1600 x 900 with 450
  // rows becomes 800 x 450, and DrawFinish enlarges it. The width must be worked out before height
  // is overwritten.
  if (const int rows = fineness.Rows(); !texture && height > rows && Window::IsDrawnBySoftware()) {
    width = std::max(width * rows / height, 1);
    height = rows;
  }
  // True for a camera that draws into a texture, false for the world itself. GpuShader::Get is
  // told which of the two a variant is for.
  isForWindow_ = texture;
  View view(camera);
  RenderWorld::Get().ChooseLevels(view.eye);
  Gather(view);
  Frame frame = view.MakeFrame(width, height, texture ? 0 : glm::distance(view.eye, lastEye_));
  GLuint framebuffer = 0;
  const bool isUnchanged = !texture && IsUnchanged(view, frame);
  const RenderTarget* copy = isUnchanged ? unchanged_.copy.get() : nullptr;
  if (copy && copy->width == area.width && copy->height == area.height) return Show(*copy, area);
  if (texture) {
    uint64_t fingerprint = FingerprintOf(view, frame, items_);
    // A fingerprint of 0 never counts as equal, so such a picture is drawn every time. Otherwise
    // an equal one means that the texture already holds this picture.
    if (fingerprint && fingerprint == texture->fingerprint_) return;
    framebuffer = GpuTexture::FramebufferOf(*texture);
    texture->fingerprint_ = fingerprint;
  } else {
    lastEye_ = view.eye;
    hasDrawnWorld_ = !rehearsal_.runs;
    if (view.air.sky && std::exchange(sky_, &*view.air.sky) != &*view.air.sky) GpuShader::EnterWorld();
  }
  Buffers& buffers = BuffersFor(width, height);
  const bool blurs = view.effects && (view.effects->edgeBlur > 0 || view.effects->radialBlur.power > 0);
  // Drawing just the opening doesn't do when a blur fetches pixels from far outside it, nor when
  // the picture is about to be copied whole.
  isPart_ = !texture && !rehearsal_.runs && !isUnchanged && !blurs && opening_ != area;

  glDisable(GL_BLEND);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
  glFrontFace(GL_CCW);
  (rehearsal_.runs ? glEnable : glDisable)(GL_SCISSOR_TEST);
  shader_ = nullptr, material_ = nullptr;

  glBindBuffer(GL_UNIFORM_BUFFER, frame_);
  glBufferSubData(GL_UNIFORM_BUFFER, 0, sizeof frame, &frame);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, frame_);
  lamps_ = view.air.streetLampStrength > 0;
  GpuTexture::Bind(NoiseUnit, *noise_);
  // Before the scene that reads it, and before it is bound below, as a new shadowResolution makes
  // DrawShadowMap replace the texture.
  if (view.hasShadows) Pass("shadow map", [&] { DrawShadowMap(view); });
  if (mirrors_) Pass("mirror", [&] { DrawMirror(view, buffers.GetMirror()); });
  GpuTexture::Bind(ShadowMapUnit, shadowMap_->depth);
  GpuTexture::Bind(MirrorUnit, mirrors_ ? buffers.GetMirror().color : 0);

  buffers.scene.Use();
  bool sky = camera.ShowsSky() && view.air.sky;
  Color background = camera.BackgroundColor();
  glClearColor(background.r, background.g, background.b, 0);
  // The sky fills what nothing covers, so clearing the colours would be wasted. It comes after the
  // solid things, whose depth spares it the hidden pixels, and before the transparent ones, which
  // blend with it.
  Pass("clear", [&] { glClear(GL_DEPTH_BUFFER_BIT | (sky ? 0 : GL_COLOR_BUFFER_BIT)); });
  if (isPart_) KeepToOpening(area, width, height, glowReach);
  DrawItems(view, false);
  if (sky) Pass("sky", [&] { DrawSky(view, false); });
  DrawItems(view, true);
  glDisable(GL_BLEND);
  glDepthMask(GL_TRUE);
  if (isPart_) glDisable(GL_SCISSOR_TEST);
  DrawFinish(view, buffers, framebuffer, area, texture);
  if (!texture && !rehearsal_.runs) unchanged_.copy = isUnchanged ? Keep(area) : nullptr;
}

bool Picture::IsUnchanged(const View& view, const Frame& frame) {
  if (rehearsal_.runs || costs) return false;
  auto isOfWindow = [](const Camera* camera) { return !camera->TargetTexture(); };
  // A moving camera is the rule, and told at once.
  const bool stands = std::exchange(unchanged_.toScreen, view.toScreen) == view.toScreen &&
                      std::ranges::count_if(RenderWorld::Get().Cameras(), isOfWindow) == 1;
  // When the camera stops, the first standing frame stores its fingerprint over 0 and counts as
  // changed. The second finds the same one, is drawn and copied at the end of Draw, and the third
  // can show the copy.
  const uint64_t fingerprint = stands ? FingerprintOf(view, frame, items_) : 0;
  return std::exchange(unchanged_.fingerprint, fingerprint) == fingerprint && fingerprint;
}

void Picture::Gather(const View& view) {
  int spots = 0, points = 0;
  const RenderWorld& world = RenderWorld::Get();
  for (const Light* light : world.Lights()) {
    spots += light->kind == Light::Kind::Spot;
    points += light->kind == Light::Kind::Point;
  }
  // Counted over the whole world, not per thing: one spot and three points give SpotLit |
  // PointsLit, 4 + 16 = 20, to each item.
  uint32_t lamps = spots ? GpuShader::SpotLit : 0;
  if (points) lamps |= points == 1 ? GpuShader::PointLit : GpuShader::PointsLit;

  items_.clear();
  materials_.clear();
  mirrors_ = false;
  for (Renderer* renderer : world.Renderers()) {
    const SceneObject& object = renderer->sceneObject();
    const Renderer::Lod& lod = renderer->CurrentLod();
    if (!lod.seen || renderer->fade >= 1 || !(view.camera.CullingMask() >> object.Layer() & 1)) continue;
    renderer->Face(view.camera);
    const Mesh* mesh = renderer->DrawnMesh();
    if (!mesh || !mesh->PartCount()) continue;
    Mat4 toWorld = renderer->ToWorld(view.eye);
    if (!view.Sees(TurnedBox(toWorld, mesh->LocalBounds()), object.Layer(), view.SightOf(*renderer)))
      continue;
    for (int part = 0; part < mesh->PartCount(); ++part) {
      const Material* material = renderer->MaterialOf(part);
      if (!material || !material->GetShader() || material->GetShader()->Detail() > Quality::ShaderDetail())
        continue;
      TurnedBox box(toWorld, mesh->PartBounds(part));
      if (mesh->PartCount() > 1 && !view.Sees(box, object.Layer(), view.SightOf(*renderer))) continue;
      uint32_t flags = lamps;
      if (view.hasShadows && view.shadow.Meets(box)) flags |= GpuShader::Shadowed;
      if ((lod.share > 0 && lod.share < 1) || renderer->fade > 0) flags |= GpuShader::Dissolving;
      auto known = std::find(materials_.begin(), materials_.end(), material);
      int number = int(known - materials_.begin());
      if (known == materials_.end()) materials_.push_back(material);
      // The mirror is worth drawing only when something wet is in view; without it, UseShader
      // takes WET away from the shaders.
      mirrors_ |= Quality::Level() >= 2 && material->HasKeyword("WET");
      items_.push_back({renderer, mesh, material, part, material->GetShader()->Order(),
                        material->GetShader()->BlendMode() != Shader::Blend::None, number, flags,
                        glm::distance(box.center, view.eye), toWorld});
    }
  }
  // By the shader's order, then solid before blended. Blended things go from far to near, because
  // each is laid over what is there. Solid ones go by flags and material first, to change programs
  // and textures seldom, and then from near to far, so that the near ones spare the card hidden
  // pixels.
  std::sort(items_.begin(), items_.end(), [](const DrawItem& a, const DrawItem& b) {
    auto first = [](const DrawItem& item) { return std::tie(item.order, item.blends); };
    if (first(a) != first(b)) return first(a) < first(b);
    if (a.blends) return a.distance > b.distance;
    return std::tie(a.flags, a.materialNumber, a.distance) < std::tie(b.flags, b.materialNumber, b.distance);
  });
}

// ---- Drawing ----

bool Picture::UseShader(const Material& material, uint32_t flags) {
  const Shader& shader = *material.GetShader();
  const std::vector<std::string>& keywords = shader.Keywords();
  // The renderer's own flags take the lower five bits, and keyword i gets 32 << i: the third one,
  // i = 2, is 128.
  for (size_t i = 0; i < keywords.size(); ++i)
    if (material.HasKeyword(keywords[i])) flags |= uint32_t(GpuShader::FirstKeyword) << i;
  if (!mirrors_) flags &= ~GpuShader::FlagOf(shader, "WET");
  if (lamps_) flags |= GpuShader::FlagOf(shader, "LAMPS");
  // Flags without effect go before the comparison, so that draws that differ in nothing else share
  // a variant and need no switch.
  flags = GpuShader::Understood(shader, flags);
  // variant_ is null here when this variant didn't compile, so it is refused again without another
  // attempt.
  if (shader_ == &shader && shaderFlags_ == flags) return variant_;
  shader_ = &shader, shaderFlags_ = flags, material_ = nullptr;
  variant_ = GpuShader::Get(shader, flags, isForWindow_);
  if (!variant_) return false;
  variant_->program.Use();
  (shader.CullsBack() ? glEnable : glDisable)(GL_CULL_FACE);
  return !IsPutOff();
}

bool Picture::UseMaterial(const Material& material, const MaterialValues* overrides) {
  if (overrides && overrides->Empty()) overrides = nullptr;
  if (material_ == &material && !overrides) return true;
  static const MaterialValues none;
  int unit = FirstMaterialUnit;
  const auto& properties = shader_->Properties();
  for (size_t i = 0; i < properties.size(); ++i) {
    const Shader::Property& property = properties[i];
    int place = variant_->places[i];
    // Counted before the place is looked at: a texture the variant doesn't use still takes its
    // unit. The samplers aren't told their units here, so they have to be numbered by the same
    // rule.
    int textureUnit = property.kind == Shader::Kind::Texture ? unit++ : 0;
    if (place < 0) continue;
    const MaterialValues::Value* value = material.Find(property.id, overrides ? *overrides : none);
    if (property.kind == Shader::Kind::Texture) {
      const Ref<Texture>* texture = value ? std::get_if<Ref<Texture>>(value) : nullptr;
      const Texture& shown = texture && *texture ? **texture : *Texture::White();
      // A large texture comes in parts, with a look at the clock after each. What has come stays
      // on the card, so the next frame goes on with the rest.
      while (rehearsal_.runs && !GpuTexture::TakePart(shown))
        if (IsPutOff()) return false;
      if (IsPutOff()) return false;
      GpuTexture::Bind(textureUnit, shown);
    } else if (property.kind == Shader::Kind::Matrix) {
      const Mat4* matrix = value ? std::get_if<Mat4>(value) : nullptr;
      glUniformMatrix4fv(place, 1, GL_FALSE, &(matrix ? *matrix : Mat4(1))[0][0]);
    } else {
      Vec4 v = property.initial;
      if (value && std::holds_alternative<float>(*value)) v = Vec4(std::get<float>(*value));
      if (value && std::holds_alternative<Vec4>(*value)) v = std::get<Vec4>(*value);
      // Squares a colour as a cheap way from screen values to light: 0.5 becomes 0.25. The alpha
      // stays.
      if (property.kind == Shader::Kind::Light) v = Vec4(Vec3(v) * Vec3(v), v.a);
      if (property.kind == Shader::Kind::Float)
        glUniform1f(place, v.x);
      else
        glUniform4fv(place, 1, &v[0]);
    }
  }
  // After overrides no material counts as set, or the next renderer with this one would inherit
  // them.
  material_ = overrides ? nullptr : &material;
  return true;
}

void Picture::DrawItems(const View& view, bool transparent) {
  Shader::Blend blend = Shader::Blend::None;
  if (transparent) {
    glEnable(GL_BLEND);
    // Transparent things are still tested against the solid ones, but must not hide one another.
    glDepthMask(GL_FALSE);
  }
  // Software begins with the pixels of what it was given while the next corners are worked out. A texture has
  // too few of them to be worth waking its cores more often.
  constexpr int handful = 600;
  const bool drawsAhead = !transparent && !isForWindow_ && Window::IsDrawnBySoftware();
  int handedOver = Drawn().triangles;
  // The inner loop moves i on as long as the shader stays the same. That can't mix solid and
  // transparent, as blends comes from the shader. Since Draw calls this twice, solid things come
  // before transparent ones, whatever their order says.
  for (size_t i = 0; i < items_.size();) {
    if (items_[i].blends != transparent) {
      ++i;
      continue;
    }
    const Shader& shader = *items_[i].material->GetShader();
    Pass(shader.Name().c_str(), [&] {
      for (; i < items_.size() && &*items_[i].material->GetShader() == &shader; ++i) {
        const DrawItem& item = items_[i];
        if (blend != shader.BlendMode()) {
          blend = shader.BlendMode();
          // The alpha that is drawn on keeps what glows behind.
          glBlendFuncSeparate(GL_SRC_ALPHA, blend == Shader::Blend::Alpha ? GL_ONE_MINUS_SRC_ALPHA : GL_ONE,
                              blend == Shader::Blend::Glow ? GL_ONE : GL_ZERO, GL_ONE);
        }
        DrawOne(item, view.toScreen * item.toWorld);
      }
    });
    if (drawsAhead && Drawn().triangles - handedOver > handful) {
      glFlush();
      handedOver = Drawn().triangles;
    }
  }
}

void Picture::DrawOne(const DrawItem& item, const Mat4& toScreen) {
  if (!IsTurnOf(item.mesh, item.part, item.material, item.flags)) return;
  if (!UseShader(*item.material, item.flags) || !UseMaterial(*item.material, &item.renderer->Overrides()))
    return;
  glUniformMatrix4fv(variant_->toWorld, 1, GL_FALSE, &item.toWorld[0][0]);
  glUniformMatrix4fv(variant_->toScreen, 1, GL_FALSE, &toScreen[0][0]);
  if (variant_->dissolve >= 0) {
    const Renderer::Lod& lod = item.renderer->CurrentLod();
    const float fade = item.renderer->fade;
    // A renderer's own fade goes before the change between levels: fade 0.3 and share 0.6 give
    // (0.3, 0), while fade 0 and share 0.6 give (0.6, 1) for the next level and (0.6, 0) for the
    // other.
    glUniform2f(variant_->dissolve, fade > 0 ? fade : lod.share, fade <= 0 && lod.isNext);
  }
  GpuMesh::Draw(*item.mesh, item.part);
}

void Picture::MakeShadowMap(int size) {
  shadowMap_ = std::make_unique<RenderTarget>(size, size, RenderTarget::Depth);
}

void Picture::DrawShadowMap(const View& view) {
  if (const int size = std::clamp(view.sun->shadowResolution, 1, Texture::largestSize);
      size != shadowMap_->width)
    MakeShadowMap(size);
  shadowMap_->Use();
  glClear(GL_DEPTH_BUFFER_BIT);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(2.2f, 4);
  if (!UseShader(*depthOnly_, 0)) return glDisable(GL_POLYGON_OFFSET_FILL);
  // After UseShader, which sets culling by the shader. Sheets with one face then cast shadows
  // whichever side the sun is on.
  glDisable(GL_CULL_FACE);
  // Goes through all renderers rather than items_, because what stands outside the view can still
  // throw its shadow into it.
  for (Renderer* renderer : RenderWorld::Get().Renderers()) {
    if (!renderer->castsShadow || !renderer->CurrentLod().last) continue;
    if (!(view.camera.CullingMask() >> renderer->sceneObject().Layer() & 1)) continue;
    const Mesh* mesh = renderer->DrawnMesh();
    if (!mesh) continue;
    Mat4 toWorld = renderer->ToWorld(view.eye);
    Mat4 toScreen = view.shadow.matrix * toWorld;
    glUniformMatrix4fv(variant_->toScreen, 1, GL_FALSE, &toScreen[0][0]);
    for (int part = 0; part < mesh->PartCount(); ++part) {
      const Material* material = renderer->MaterialOf(part);
      // IsTurnOf comes last, since asking notes the part as drawn. One program serves all
      // materials, so none is named.
      if (material && material->GetShader() && material->GetShader()->CastsShadow() &&
          view.shadow.Meets(TurnedBox(toWorld, mesh->PartBounds(part))) && IsTurnOf(mesh, part, nullptr, 0))
        GpuMesh::Draw(*mesh, part);
    }
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
  shader_ = nullptr;
}

void Picture::DrawMirror(const View& view, const RenderTarget& mirror) {
  mirror.Use();
  glClearColor(0, 0, 0, 0);
  glClear(GL_DEPTH_BUFFER_BIT | (view.air.sky ? 0 : GL_COLOR_BUFFER_BIT));
  // Before the winding is turned: the screen's triangle isn't mirrored and still runs
  // counter-clockwise.
  if (view.air.sky) DrawSky(view, true);
  // A mirror image turns each triangle's winding round, so front faces now run clockwise.
  glFrontFace(GL_CW);
  for (Renderer* renderer : RenderWorld::Get().Renderers()) {
    if (!renderer->mirrored || !renderer->CurrentLod().last) continue;
    const Mesh* mesh = renderer->DrawnMesh();
    if (!mesh || !(view.camera.CullingMask() >> renderer->sceneObject().Layer() & 1)) continue;
    Mat4 toWorld = renderer->ToWorld(view.eye);
    TurnedBox box(toWorld, mesh->LocalBounds());
    float distance = glm::distance(box.center, view.eye);
    if (!view.Sees(box, renderer->sceneObject().Layer(), mirrorReach)) continue;
    // At 100 m, whatever has a radius under 3 m is left out.
    if (box.Radius() < mirrorDetail * glm::distance(box.center, view.eye)) continue;
    // Every thing has its own plane: right on hills and in bends.
    const Transform& place = renderer->transform();
    // Read from the right: into the world, through the mirror, onto the screen. The item's toWorld
    // stays unmirrored, so a shader is told where the thing really stands.
    Mat4 toScreen = view.toScreen * MirroredIn(place.Position(), place.Up()) * toWorld;
    for (int part = 0; part < mesh->PartCount(); ++part) {
      const Material* material = renderer->MaterialOf(part);
      if (material && material->GetShader() && material->GetShader()->BlendMode() == Shader::Blend::None)
        DrawOne({renderer, mesh, material, part, 0, false, 0, 0, distance, toWorld}, toScreen);
    }
  }
  glFrontFace(GL_CCW);
}

void Picture::DrawSky(const View& view, bool mirrored) {
  if (!IsTurnOf(nullptr, 0, &*view.air.sky, 0) || !UseShader(*view.air.sky, 0) ||
      !UseMaterial(*view.air.sky, nullptr))
    return;
  Vec3 flip(1, mirrored ? -1 : 1, 1);
  // Turns a point of the screen into a ray: (1, 1, 1) gives right * halfWidth + up * halfHeight +
  // forward, the upper right corner. It goes in by the place of toWorld.
  Mat4 rays(Vec4(view.right * view.halfWidth * flip, 0), Vec4(view.up * view.halfHeight * flip, 0),
            Vec4(view.forward * flip, 0), Vec4(0, 0, 0, 1));
  glUniformMatrix4fv(variant_->toWorld, 1, GL_FALSE, &rays[0][0]);
  Fill();
}

void Picture::Fill() { GpuMesh::Draw(*screen_, 0); }

void Picture::KeepToOpening(const Window::Area& area, int width, int height, int margin) const {
  // From the window's pixels to the target's, with 1 added where division rounds down. With an
  // area 1600 wide at x = 0, a width of 800, an opening from 400 to 1000 and a margin of 64, it
  // reaches from 136 to 565.
  const int left = (opening_.x - area.x) * width / area.width - margin;
  const int bottom = (opening_.y - area.y) * height / area.height - margin;
  const int right = (opening_.x + opening_.width - area.x) * width / area.width + 1 + margin;
  const int top = (opening_.y + opening_.height - area.y) * height / area.height + 1 + margin;
  glEnable(GL_SCISSOR_TEST);
  glScissor(left, bottom, right - left, top - bottom);
}

void Picture::KeepSharp(const View& view, const Buffers& buffers, const RenderTarget& smeared) {
  static const PropertyId blurPower = "_BlurPower";
  bool isReady = false;
  for (const DrawItem& item : items_) {
    float sharp = item.blends ? 0 : item.renderer->Overrides().Float(blurPower);
    if (sharp <= 0) continue;
    if (!std::exchange(isReady, true)) {
      if (!sharp_) sharp_ = Program("Sharp", effects::sharpVertex, effects::sharp);
      smeared.Use();
      sharp_.Use();
      GpuTexture::Bind(FirstMaterialUnit, buffers.scene.depth);
      sharp_.Set("depth", int(FirstMaterialUnit));
      sharp_.Set("pixel", Vec2(1.f / smeared.width, 1.f / smeared.height));
      glColorMask(false, false, false, true);
    }
    Mat4 toScreen = view.toScreen * item.toWorld;
    glUniformMatrix4fv(sharp_.Find("toScreen"), 1, GL_FALSE, &toScreen[0][0]);
    sharp_.Set("share", 1 - Clamp01(sharp));
    GpuMesh::Draw(*item.mesh, item.part);
  }
  glColorMask(true, true, true, true);
}

void Picture::DrawFinish(const View& view, Buffers& buffers, GLuint framebuffer, const Window::Area& area,
                         bool intoTexture) {
  if (!IsTurnOf(&finals_, 0, nullptr, 0)) return;
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  shader_ = nullptr;
  const Environment& air = view.air;
  enum { Source = FirstMaterialUnit, Second, Third, Fourth };
  auto filter = [&](const RenderTarget& target, const Program& program, GLuint source, Vec2 pixel) {
    target.Use();
    program.Use();
    GpuTexture::Bind(Source, source);
    program.Set("source", int(Source));
    program.Set("pixel", pixel);
    Fill();
  };
  const RadialBlur radial = view.effects ? view.effects->radialBlur : RadialBlur();
  bool blurred = view.effects && (view.effects->edgeBlur > 0 || radial.power > 0);
  bool layered = blurred || (view.effects && view.effects->bloom);
  if (layered) {
    Pass("bloom, edge blur", [&] {
      Buffers::Bloom& bloom = buffers.GetBloom();
      // One pixel of the quarter-size targets. A fourth of it is a pixel of the scene, which is
      // what shrink_ is given.
      float x = 4.f / buffers.width, y = 4.f / buffers.height;
      filter(bloom.small, shrink_, buffers.scene.color, {x / 4, y / 4});
      filter(bloom.across, across_, bloom.small.secondColor, {x, 0});
      const int usual = 4;  // the bloom's
      int divisor = view.effects->edgeBlur > 0 ? view.effects->edgeBlurDivisor : usual;
      if (divisor < 1) divisor = usual;
      const RenderTarget* smeared = &bloom.small;
      if (divisor != usual) {
        smeared = &buffers.Smaller(buffers.smeared, divisor);
        // x is 4 / width, so the step is divisor / 4 scene pixels: 2 / width for a divisor of 8.
        filter(*smeared, shrink_, buffers.scene.color, Vec2(x, y) * (divisor / 16.f));
      }
      if (blurred) KeepSharp(view, buffers, *smeared);
      if (radial.power > 0) {
        if (!radial_) radial_ = Program("Radial", effects::vertex, effects::radial);
        GLuint source = smeared->color;
        // The second pass reads what the first has drawn, each into its own target, as none may be
        // read while it is drawn to.
        for (int i = 0; i < 2; ++i) {
          const RenderTarget& target = buffers.Smaller(buffers.radial[i], std::max(radial.divisor, 1));
          radial_.Use();
          radial_.Set("samples", std::max(radial.passes[i].samples, 2));
          radial_.Set("amount", radial.power * radial.passes[i].amount);
          radial_.Set("radius", radial.passes[i].radius);
          filter(target, radial_, source, {});
          source = target.color;
        }
        GpuTexture::Bind(Fourth, source);
        // Works on the texture bound last, so it has to follow the Bind directly.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, radial.smooth ? GL_LINEAR : GL_NEAREST);
      }
      GpuTexture::Bind(Second, bloom.across.color);
      GpuTexture::Bind(Third, bloom.across.secondColor);
      combine_.Use();
      combine_.Set("narrowGlow", int(Second));
      combine_.Set("wideGlow", int(Third));
      combine_.Set("glowPixel", y);
      combine_.Set("around", int(Fourth));
      combine_.Set("radial", Vec2(radial.power, radial.passes[1].radius));
      bool shines = view.effects->bloom;
      combine_.Set("strength",
                   Vec3(view.effects->edgeBlur, shines ? air.narrowBloom : 0, shines ? air.wideBloom : 0));
      combine_.Set("vanishing", view.effects->vanishingPoint);
      combine_.Set("samples", std::max(view.effects->edgeBlurSamples, 2));
      combine_.Set("falloff", std::max(view.effects->edgeBlurFalloff, 0.1f));
      filter(buffers.Smaller(buffers.layer, divisor), combine_, smeared->color, {});
    });
  }
  Pass("finish", [&] {
    // The lines of defines are both the key in finals_ and the head of the shader's text. Three
    // switches make at most eight programs, each compiled when first needed.
    std::string variant;
    auto define = [&](const char* name, bool wanted) {
      if (wanted) variant += std::string("#define ") + name + "\n";
    };
    const bool isSmaller = buffers.width != area.width || buffers.height != area.height;
    const RenderTarget* finished = isSmaller ? &buffers.Smaller(buffers.finished, 1) : nullptr;
    // Only a texture can let through what lies behind it, and only where no sky fills it. The
    // depth is bound for this case, as it tells where nothing solid was drawn.
    bool clear = intoTexture && view.camera.BackgroundColor().a < 1 && !(view.camera.ShowsSky() && air.sky);
    define("SMOOTH", Quality::Level() >= 1);
    define("LAYER", layered);
    define("CLEAR", clear);
    Program& program = finals_[variant];
    if (!program) program = Program("Finish", effects::vertex, variant + effects::finish);
    program.Use();
    program.Set("source", int(Source));
    program.Set("layer", int(Second));
    program.Set("depth", int(Third));
    program.Set("size", Vec2(buffers.width, buffers.height));
    program.Set("grade", Vec3(air.saturation, air.contrast, air.vignette));
    const Vec3 dark(air.darkTint.r, air.darkTint.g, air.darkTint.b);
    program.Set("darkTint", dark);
    program.Set("tintRange", Vec3(air.brightTint.r, air.brightTint.g, air.brightTint.b) - dark);
    Color flash = view.effects ? view.effects->flashColor : Color{0, 0, 0, 0};
    program.Set("flash", Vec3(AsLight(flash, view.effects ? view.effects->flash : 0)));
    program.Set("flipped", intoTexture ? 1.f : 0.f);  // the first row of a texture is the upper one
    GpuTexture::Bind(Source, buffers.scene.color);
    if (layered) GpuTexture::Bind(Second, buffers.layer->color);
    if (clear) GpuTexture::Bind(Third, buffers.scene.depth);
    if (finished) {
      // One pixel more on each side, since enlarging reads the neighbours.
      if (isPart_) KeepToOpening(area, buffers.width, buffers.height, 1);
      finished->Use();
      Fill();
      // Leaves enlarge_ in use, so the Fill below stretches the finished picture; without this
      // branch it draws the finish itself.
      enlarge_.Use();
      enlarge_.Set("source", int(Source));
      GpuTexture::Bind(Source, finished->color);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(area.x, area.y, area.width, area.height);
    if (isPart_) {
      glEnable(GL_SCISSOR_TEST);
      glScissor(opening_.x, opening_.y, opening_.width, opening_.height);
    }
    Fill();
    if (isPart_) glDisable(GL_SCISSOR_TEST);
  });
}

}  // namespace engine
