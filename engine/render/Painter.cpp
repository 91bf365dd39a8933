#include "engine/render/Painter.h"

#include "engine/core/Static.h"
#include "engine/render/PainterRun.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

namespace {

const char* const vertexText = R"glsl(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texcoord;
layout(location = 2) in vec4 tinted;
out vec2 uv;
out vec4 tint;
void main() {
  gl_Position = vec4(place, 0, 1);
  uv = texcoord;
  tint = tinted;
}
)glsl";

const char* const pixelText = R"glsl(
in vec2 uv;
in vec4 tint;
uniform sampler2D source;
uniform float straight;  // 1 where the texture's colours are not yet multiplied by its alpha
out vec4 result;
void main() {
  vec4 t = texture(source, uv);
  t.rgb *= mix(1., t.a, straight);
  result = t * tint;
}
)glsl";

struct Tools {
  Program program;
  GLuint array = 0, buffer = 0;
  int generation = 0;

  void Prepare() {
    if (generation == Gpu::Generation()) return;
    generation = Gpu::Generation();
    program = Program("Painter", vertexText, pixelText);
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &buffer);
  }
};
Static<Tools> tools;

using PaintHook = void (*)(Painter&);
std::vector<PaintHook>& Hooks() {  // filled before main
  static std::vector<PaintHook> hooks;
  return hooks;
}

}  // namespace

PainterRun::PainterRun(Window::Area area, bool intoTexture)
    : area_(area), intoTexture_(intoTexture), size_(area.width, area.height), clip_(area) {}

void PainterRun::PaintScreen(const Window::Area& area) {
  if (Hooks().empty()) return;
  PainterRun run(area, false);
  Painter painter(run);
  for (PaintHook paint : Hooks()) {
    painter.ClearClip();
    paint(painter);
  }
  run.Finish();
}

bool Painter::OnScreen(void (*paint)(Painter& painter)) {
  Hooks().push_back(paint);
  return true;
}

void Painter::Paint(RenderTexture& target, Vec2 size, const std::function<void(Painter& painter)>& paint) {
  if (!Gpu::IsOpen() || !target.Width() || !target.Height()) return;
  PainterRun run({0, 0, target.Width(), target.Height()}, true);
  Painter painter(run);
  painter.SetSize(size);
  paint(painter);
  glBindFramebuffer(GL_FRAMEBUFFER, GpuTexture::FramebufferOf(target));
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  run.Finish();
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void Painter::SetSize(Vec2 size) { run_.size_ = glm::max(size, Vec2(1e-3f)); }
Vec2 Painter::Size() const { return run_.size_; }
Vec2 Painter::PixelSize() const { return {run_.area_.width, run_.area_.height}; }

void Painter::SetClip(const Rect& clip) {
  Vec2 scale = PixelSize() / run_.size_;
  Vec2 low = glm::clamp(glm::round(clip.Min() * scale), Vec2(0), PixelSize());
  Vec2 high = glm::clamp(glm::round(clip.Max() * scale), low, PixelSize());
  const Window::Area& area = run_.area_;
  int y = run_.intoTexture_ ? area.height - int(high.y) : int(low.y);
  run_.clip_ = {area.x + int(low.x), area.y + y, int(high.x - low.x), int(high.y - low.y)};
}

void Painter::ClearClip() { run_.clip_ = run_.area_; }

void Painter::Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv, Color tint,
                   const Texture* texture) {
  const Window::Area& clip = run_.clip_;
  if (clip.width <= 0 || clip.height <= 0 || tint.a <= 0) return;
  auto& batches = run_.batches_;
  auto& all = run_.corners_;
  bool joins = !batches.empty() && batches.back().texture == texture && batches.back().clip == clip;
  if (!joins) batches.push_back({texture, clip, int(all.size()), 0});
  auto byte = [](float x) { return uint8_t(std::clamp(x, 0.f, 1.f) * 255 + .5f); };
  const uint8_t bytes[4] = {byte(tint.r * tint.a), byte(tint.g * tint.a), byte(tint.b * tint.a),
                            byte(tint.a)};
  for (int i : {0, 1, 2, 0, 2, 3}) {
    Vec2 place = corners[i] / run_.size_ * 2.f - 1.f;
    if (run_.intoTexture_) place.y = -place.y;
    all.push_back({place, uv[i], {bytes[0], bytes[1], bytes[2], bytes[3]}});
  }
  batches.back().count += 6;
}

void Painter::Quad(const Rect& place, Color tint, const Texture* texture, const Rect& uv) {
  Vec2 low = place.Min(), high = place.Max(), from = uv.Min(), to = uv.Max();
  Quad({low, Vec2(low.x, high.y), high, Vec2(high.x, low.y)},
       {Vec2(from.x, to.y), from, Vec2(to.x, from.y), to}, tint, texture);
}

void Painter::NineSlice(const Rect& place, Vec4 border, Vec4 uvBorder, Color tint, const Texture* texture) {
  // Borders that don't fit shrink together.
  float across = std::min(1.f, place.width / std::max(border[0] + border[2], 1e-6f));
  float upwards = std::min(1.f, place.height / std::max(border[1] + border[3], 1e-6f));
  const float x[4] = {place.x, place.x + border[0] * across, place.x + place.width - border[2] * across,
                      place.x + place.width};
  const float y[4] = {place.y, place.y + border[1] * upwards, place.y + place.height - border[3] * upwards,
                      place.y + place.height};
  const float u[4] = {0, uvBorder[0], 1 - uvBorder[2], 1}, v[4] = {1, 1 - uvBorder[1], uvBorder[3], 0};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (part.width <= 0 || part.height <= 0) continue;
      Quad(part, tint, texture, {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]});
    }
  }
}

void PainterRun::Finish() {
  if (corners_.empty()) return;
  tools->Prepare();
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glEnable(GL_SCISSOR_TEST);
  glViewport(area_.x, area_.y, area_.width, area_.height);
  glBindVertexArray(tools->array);
  glBindBuffer(GL_ARRAY_BUFFER, tools->buffer);
  glBufferData(GL_ARRAY_BUFFER, corners_.size() * sizeof(Corner), corners_.data(), GL_STREAM_DRAW);
  SetAttribute(0, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, place));
  SetAttribute(1, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, uv));
  SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Corner), offsetof(Corner, tint));
  tools->program.Use();
  tools->program.Set("source", int(FirstMaterialUnit));
  for (const Batch& batch : batches_) {
    const Texture& texture = batch.texture ? *batch.texture : *Texture::White();
    GpuTexture::Bind(FirstMaterialUnit, texture);
    bool straight = texture.PixelFormat() == Texture::Format::Color && !texture.Pixels().empty();
    tools->program.Set("straight", straight ? 1.f : 0.f);
    glScissor(batch.clip.x, batch.clip.y, batch.clip.width, batch.clip.height);
    glDrawArrays(GL_TRIANGLES, batch.from, batch.count);
    Drawn().triangles += batch.count / 3;
    Drawn().calls++;
  }
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
}

}  // namespace engine
