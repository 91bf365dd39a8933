/*
 * Turns quads into a list of corners and batches, and draws them all at the end with OpenGL.
 * Painter is what callers paint with; PainterRun holds the state they fill: size, clip, batches
 * and what is hidden. Each quad is added to the last batch if it can be, so the order of painting
 * is kept. Large opaque quads also record what they hide, which spares drawing beneath them. For
 * the screen, OfScreen gathers from the hooks and Finish must follow with the framebuffer bound;
 * Paint does both for a texture.
 */
#include "engine/render/Painter.h"

#include "engine/core/Static.h"
#include "engine/render/PainterRun.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

namespace {

/// Its sides run along those of the picture.
bool IsUpright(const std::array<Vec2, 4>& corners) {
  constexpr float near = 1e-3f;
  return std::abs(corners[0].x - corners[1].x) < near && std::abs(corners[1].y - corners[2].y) < near &&
         std::abs(corners[2].x - corners[3].x) < near && std::abs(corners[3].y - corners[0].y) < near;
}

// The overlap of two areas. Without one, a side is 0 and never negative, which AddRest and the
// comparisons rely on.
Window::Area Common(const Window::Area& a, const Window::Area& b) {
  int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0),
          std::max(std::min(a.y + a.height, b.y + b.height) - y, 0)};
}

/// What `part` leaves of the area around it: below, above, left and right.
void AddRest(const Window::Area& area, const Window::Area& part, std::vector<Window::Area>& rest) {
  if (!part.width || !part.height) return rest.push_back(area);
  int right = part.x + part.width, top = part.y + part.height;
  for (const Window::Area& piece : {Window::Area{area.x, area.y, area.width, part.y - area.y},
                                    {area.x, top, area.width, area.y + area.height - top},
                                    {area.x, part.y, part.x - area.x, part.height},
                                    {right, part.y, area.x + area.width - right, part.height}}) {
    if (piece.width && piece.height) rest.push_back(piece);
  }
}

const char* const vertexText = R"glsl(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texcoord;
layout(location = 2) in vec4 tinted;
noperspective out vec2 uv;
flat out vec4 tint;
void main() {
  gl_Position = vec4(place, 0, 1);
  uv = texcoord;
  tint = tinted;
}
)glsl";

const char* const pixelText = R"glsl(
noperspective in vec2 uv;
flat in vec4 tint;
uniform sampler2D source;
out vec4 result;
void main() {
#if defined PLAIN
  result = tint;
#elif defined STRAIGHT  // its colours are not yet multiplied by its alpha
  vec4 t = texture(source, uv);
  result = vec4(t.rgb * t.a, t.a) * tint;
#else
  result = texture(source, uv) * tint;
#endif
}
)glsl";

struct Tools {
  Program plain, picture;
  Program straight;  // made when it is needed
  GLuint array = 0, buffer = 0, exact = 0;
  int generation = 0;

  void Prepare() {
    // The objects are made once for a generation of the Gpu; later calls in the same one end here.
    if (generation == Gpu::Generation()) return;
    generation = Gpu::Generation();
    plain = Program("Painter", vertexText, std::string("#define PLAIN\n") + pixelText);
    picture = Program("Painter", vertexText, pixelText);
    glGenSamplers(1, &exact);
    glSamplerParameteri(exact, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glSamplerParameteri(exact, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &buffer);
  }
};
Static<Tools> tools;

using PaintHook = void (*)(Painter&);
// A static inside a function is made at its first use, so it exists whichever static initialiser
// registers first.
std::vector<PaintHook>& Hooks() {  // filled before main
  static std::vector<PaintHook> hooks;
  return hooks;
}

}  // namespace

PainterRun::PainterRun(Window::Area area, bool intoTexture)
    : area_(area), intoTexture_(intoTexture), size_(area.width, area.height), clip_(area), opening_(area) {}

PainterRun PainterRun::OfScreen(const Window::Area& area) {
  PainterRun run(area, false);
  Painter painter(run);
  for (PaintHook paint : Hooks()) {
    // The clip of one hook must not cut the next. The size isn't reset: what one hook sets holds
    // until another sets its own.
    painter.ClearClip();
    paint(painter);
  }
  return run;
}

bool Painter::OnScreen(void (*paint)(Painter& painter)) {
  Hooks().push_back(paint);
  // A value to return lets the call initialise a static constant.
  return true;
}

void Painter::Paint(RenderTexture& target, Vec2 size, const std::function<void(Painter& painter)>& paint) {
  if (!Gpu::IsOpen() || !target.Width() || !target.Height()) return;
  PainterRun run({0, 0, target.Width(), target.Height()}, true);
  Painter painter(run);
  painter.SetSize(size);
  // The quads are only gathered here, before the framebuffer is bound. So `paint` may itself paint
  // another texture, which leaves framebuffer 0 bound at its end.
  paint(painter);
  glBindFramebuffer(GL_FRAMEBUFFER, GpuTexture::FramebufferOf(target));
  // glClear heeds the scissor, so it must be off for the whole texture to become transparent.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  run.Finish();
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

// The size is a divisor in Quad, Cover and SetClip, so it is kept above zero.
void Painter::SetSize(Vec2 size) { run_.size_ = glm::max(size, Vec2(1e-3f)); }
Vec2 Painter::Size() const { return run_.size_; }
Vec2 Painter::PixelSize() const { return {run_.area_.width, run_.area_.height}; }

void Painter::SetClip(const Rect& clip) {
  Vec2 scale = PixelSize() / run_.size_;
  Vec2 low = glm::clamp(glm::round(clip.Min() * scale), Vec2(0), PixelSize());
  // `high` is at least `low`, so a clip outside the picture or of negative size becomes empty, and
  // Quad then drops what is painted.
  Vec2 high = glm::clamp(glm::round(clip.Max() * scale), low, PixelSize());
  run_.clip_ = run_.PixelsOf(low, high);
}

void Painter::ClearClip() { run_.clip_ = run_.area_; }

// Takes whole pixels counted from the lower left of the picture. A texture is drawn upside down,
// so the rows turn over: of a height of 100, rows 10 to 30 become 70 to 90. This must agree with
// the sign of place.y in Quad.
Window::Area PainterRun::PixelsOf(Vec2 low, Vec2 high) const {
  int y = intoTexture_ ? area_.height - int(high.y) : int(low.y);
  return {area_.x + int(low.x), area_.y + y, int(high.x - low.x), int(high.y - low.y)};
}

void PainterRun::Cover(Vec2 low, Vec2 high, bool isOpaque) {
  constexpr float near = 0.01f;
  Vec2 all(area_.width, area_.height);
  // Only pixels that are covered wholly count, so the low side rounds up and the high side down.
  // The small margin forgives rounding errors: 10.004 still counts as 10, not 11.
  low = glm::clamp(glm::ceil(low * all / size_ - near), Vec2(0), all);
  high = glm::clamp(glm::floor(high * all / size_ + near), low, all);
  Window::Area hidden = Common(PixelsOf(low, high), clip_);
  if (!isOpaque) {
    dimsAll_ |= hidden == area_;
  } else if (hidden == area_) {
    coversAll_ = true;
    // Nothing gathered so far can be seen any more, so it is dropped. Quad calls this before it
    // adds its own corners, so the covering quad becomes the first batch.
    batches_.clear();
    corners_.clear();
    seenOfFirst_ = {area_};
  } else if (hidden.width * hidden.height > area_.width * area_.height / 50) {
    std::vector<Window::Area> left;
    AddRest(opening_, Common(opening_, hidden), left);
    // The opening must stay one rectangle. A sheet over the left 40 of 100 columns leaves the
    // other 60; one in the middle would leave four pieces, so the opening stays as it is.
    if (left.size() == 1) opening_ = left[0];
    if (!coversAll_) return;
    left.clear();
    for (const Window::Area& seen : seenOfFirst_) AddRest(seen, Common(seen, hidden), left);
    seenOfFirst_ = std::move(left);
  }
}

bool PainterRun::IsExact(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv,
                         const Texture& texture) const {
  Vec2 scale = Vec2(area_.width, area_.height) / size_, low = corners[0] * scale, high = corners[2] * scale;
  Vec2 pixels(texture.Width(), texture.Height());
  auto same = [](Vec2 a, Vec2 b) { return glm::all(glm::lessThan(glm::abs(a - b), Vec2(0.01f))); };
  // Corner 1 is the upper left and corner 3 the lower right, so the texture must run from (0, 0)
  // at the top to (1, 1) at the bottom. Its size must match in pixels and its corner lie on a
  // whole pixel, or taking the nearest pixel would show.
  return IsUpright(corners) && uv[1] == Vec2(0) && uv[3] == Vec2(1) && same(high - low, pixels) &&
         same(low, glm::round(low));
}

void Painter::Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv, Color tint,
                   const Texture* texture) {
  const Window::Area& clip = run_.clip_;
  if (clip.width <= 0 || clip.height <= 0 || tint.a <= 0) return;
  auto& batches = run_.batches_;
  auto& all = run_.corners_;
  auto byte = [](float x) { return uint8_t(std::clamp(x, 0.f, 1.f) * 255 + .5f); };
  // The colour is multiplied by its alpha here, as the blending in Finish expects. Red 1 with
  // alpha .5 gives 128 for both.
  const uint8_t bytes[4] = {byte(tint.r * tint.a), byte(tint.g * tint.a), byte(tint.b * tint.a),
                            byte(tint.a)};
  constexpr uint8_t nearlyAll = 230;  // of 255: what a window's dimmer hides
  bool covers = bytes[3] >= nearlyAll && (!texture || texture->IsOpaque());
  bool isOpaque = covers && bytes[3] == 255;
  bool isExact = texture && run_.IsExact(corners, uv, *texture);
  if (covers && IsUpright(corners)) run_.Cover(corners[0], corners[2], isOpaque);
  // The covering first quad keeps a batch to itself, because Finish draws that batch only where
  // seenOfFirst_ says. A quad that joined it would be cut as well.
  bool isBackground = run_.coversAll_ && batches.size() == 1;
  // Only the last batch is tried; joining an earlier one would change what lies on top.
  bool joins = !batches.empty() && !isBackground && batches.back().texture == texture &&
               batches.back().clip == clip && batches.back().isOpaque == isOpaque &&
               batches.back().isExact == isExact;
  if (!joins) batches.push_back({texture, clip, isOpaque, isExact, int(all.size()), 0});
  for (int i : {0, 1, 2, 0, 2, 3}) {
    // From units to the -1..1 of the screen: 50 of 200 becomes -.5.
    Vec2 place = corners[i] / run_.size_ * 2.f - 1.f;
    if (run_.intoTexture_) place.y = -place.y;
    all.push_back({place, uv[i], {bytes[0], bytes[1], bytes[2], bytes[3]}});
  }
  batches.back().count += 6;
}

void Painter::Quad(const Rect& place, Color tint, const Texture* texture, const Rect& uv) {
  Vec2 low = place.Min(), high = place.Max(), from = uv.Min(), to = uv.Max();
  // The v of a texture grows downwards, so the lower corners take the larger one.
  Quad({low, Vec2(low.x, high.y), high, Vec2(high.x, low.y)},
       {Vec2(from.x, to.y), from, Vec2(to.x, from.y), to}, tint, texture);
}

void Painter::NineSlice(const Rect& place, Vec4 border, Vec4 uvBorder, Color tint, const Texture* texture) {
  // Borders that don't fit shrink together.
  float across = std::min(1.f, place.width / std::max(border[0] + border[2], 1e-6f));
  // Borders of 30 and 30 in a height of 40 get a factor of 2/3, so 20 each, and nothing is left
  // for the middle. The tiny divisor stands in for borders of zero.
  float upwards = std::min(1.f, place.height / std::max(border[1] + border[3], 1e-6f));
  const float x[4] = {place.x, place.x + border[0] * across, place.x + place.width - border[2] * across,
                      place.x + place.width};
  const float y[4] = {place.y, place.y + border[1] * upwards, place.y + place.height - border[3] * upwards,
                      place.y + place.height};
  // Rows count from the bottom while v counts from the top, so v falls from 1 to 0.
  const float u[4] = {0, uvBorder[0], 1 - uvBorder[2], 1}, v[4] = {1, 1 - uvBorder[1], uvBorder[3], 0};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (part.width <= 0 || part.height <= 0) continue;
      Quad(part, tint, texture, {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]});
    }
  }
}

// Needs the target framebuffer bound. Leaves the depth test and culling off, and blending, the
// scissor and the sampler reset.
void PainterRun::Finish() {
  if (corners_.empty()) return;
  tools->Prepare();
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  // The colours already contain their alpha, so the source is added whole.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glEnable(GL_SCISSOR_TEST);
  glViewport(area_.x, area_.y, area_.width, area_.height);
  glBindVertexArray(tools->array);
  glBindBuffer(GL_ARRAY_BUFFER, tools->buffer);
  glBufferData(GL_ARRAY_BUFFER, corners_.size() * sizeof(Corner), corners_.data(), GL_STREAM_DRAW);
  SetAttribute(0, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, place));
  SetAttribute(1, 2, GL_FLOAT, sizeof(Corner), offsetof(Corner, uv));
  SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Corner), offsetof(Corner, tint));
  const Program* used = nullptr;
  for (const Batch& batch : batches_) {
    // A colour texture that wasn't drawn into has colours without their alpha, so the shader must
    // multiply them. What was painted into a texture by these blending rules has it already, and
    // an opaque batch needs none.
    bool straight = batch.texture && batch.texture->PixelFormat() == Texture::Format::Color &&
                    !batch.texture->IsDrawnInto() && !batch.isOpaque;
    if (straight && !tools->straight)
      tools->straight = Program("Painter", vertexText, std::string("#define STRAIGHT\n") + pixelText);
    const Program& program = !batch.texture ? tools->plain : straight ? tools->straight : tools->picture;
    // The program is changed only when it differs from that of the batch before.
    if (std::exchange(used, &program) != &program) {
      program.Use();
      if (batch.texture) program.Set("source", int(FirstMaterialUnit));
    }
    if (batch.texture) GpuTexture::Bind(FirstMaterialUnit, *batch.texture);
    // A bound sampler overrides the filters of the texture itself; 0 gives them back.
    glBindSampler(FirstMaterialUnit, batch.isExact ? tools->exact : 0);
    (batch.isOpaque ? glDisable : glEnable)(GL_BLEND);
    auto draw = [&](const Window::Area& clip) {
      glScissor(clip.x, clip.y, clip.width, clip.height);
      glDrawArrays(GL_TRIANGLES, batch.from, batch.count);
      Drawn().triangles += batch.count / 3;
      Drawn().calls++;
    };
    // The first quad is drawn once for each piece still visible, with the same corners and another
    // scissor. If nothing is left of it, it isn't drawn at all.
    if (coversAll_ && &batch == &batches_[0]) {
      std::ranges::for_each(seenOfFirst_, draw);
    } else {
      draw(batch.clip);
    }
  }
  // Left bound, the sampler would override the filters of whatever texture uses this unit next.
  glBindSampler(FirstMaterialUnit, 0);
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
}

}  // namespace engine
