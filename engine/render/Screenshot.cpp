/*
 * Draws the picture, either once a frame through the frame loop or on request, and measures what
 * it costs. DrawPicture does the work for both ways; TakePicture reads its result back from the
 * graphics card, and Screenshot saves that. The GPU is opened by the first picture and closed when
 * the loop ends.
 */
#include "engine/render/Screenshot.h"

#include <chrono>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/render/PainterRun.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/GpuClock.h"
#include "engine/render/gl/Picture.h"
#include "engine/scene/SmoothMotion.h"

namespace engine {

namespace {

struct Costs {
  GpuClock clock;
  float milliseconds = 0;
  // Far enough back that the first frames don't count as asked for.
  int64_t askedIn = -10;  // frame
};
Static<Costs> costs;

}  // namespace

void DrawPicture() {
  if (!Window::HasPicture()) throw StateError("The application runs without a picture.");
  if (!Gpu::IsOpen()) Gpu::Open();
  Window::Area area = Window::Picture();
  // Nothing is drawn into an empty area, and the costs keep their last values.
  if (area.width <= 0 || area.height <= 0) return;
  const auto start = std::chrono::steady_clock::now();
  // A question in frame 7 has the card timed in frames 7, 8 and 9; asking again prolongs it.
  if (Time::Frame() - costs->askedIn < 3) costs->clock.Begin();
  PainterRun flat = PainterRun::OfScreen(area);
  const SmoothMotion::Seen seen;
  Picture::Get().DrawAll(area, flat);
  flat.Finish();
  costs->clock.End();
  costs->milliseconds =
      std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - start).count();
}

PictureCost CostOfPicture() {
  costs->askedIn = Time::Frame();
  return {costs->milliseconds, costs->clock.Milliseconds()};
}

bool IsWorldReady() { return !Gpu::IsOpen() || !Picture::Get().Rehearses(); }

Ref<Texture> TakePicture() {
  DrawPicture();
  Window::Area area = Window::Picture();
  std::vector<uint8_t> pixels(size_t(area.width) * area.height * 4);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;  // it holds what glows
  auto picture = New<Texture>(area.width, area.height);
  size_t row = size_t(area.width) * 4;
  // OpenGL delivers the bottom row first, so the rows are turned over: of 100 rows, row 0 goes to
  // 99.
  for (int y = 0; y < area.height; ++y)
    picture->SetPixels(0, area.height - 1 - y, area.width, 1, pixels.data() + y * row);
  return picture;
}

void Screenshot(const std::string& path) { TakePicture()->Save(path); }

namespace {

const bool draws = FrameLoop::On(Phase::Picture, [] {
  if (!Window::IsShown()) return;
  const auto start = std::chrono::steady_clock::now();
  DrawPicture();
  if (!Window::IsDrawnBySoftware() || !Picture::Get().HasDrawnWorld()) return;
  // Waits until the drawing is done; otherwise the time below would cover little more than handing
  // over the commands.
  glFinish();  // showing it would wait as well
  const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
  constexpr double share = 0.8;  // of a frame; the rest is the game's
  // 1 means that the picture used up its share exactly. At 60 frames a second, 0.02 seconds give
  // 0.02 * 60 / 0.8 = 1.5.
  Picture::Get().fineness.Note(time.count() * Screen::FramesPerSecond() / share);
});
const bool ends = FrameLoop::OnEnd([] {
  if (Gpu::IsOpen()) Gpu::Close();
});

}  // namespace

}  // namespace engine
