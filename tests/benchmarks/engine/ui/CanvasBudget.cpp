/*
 * Times windows of the interface, still and with changing texts, and a frame with a thousand
 * tweens. Window loads a layout under a canvas of its own and draws it until its opening motion is
 * over; the benchmarks then draw it again and again on the same manual clock.
 */
#include <epoxy/gl.h>

#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// When all has come to its place.
class Window {
 public:
  explicit Window(const char* address) {
    Time::SetClock(&clock);
    Application::Start({.window = false});
    canvas = SceneObject::MakeRect("Canvas")->Add<Canvas>();
    Instantiate(Assets::Get<SceneObject>(address), &canvas->transform());
    texts = canvas->sceneObject().GetAllInChildren<Text>();
    // Twenty frames of 0.05 s: one second for everything to arrive.
    for (int i = 0; i < 20; ++i) Draw();
  }
  ~Window() {
    // References into the scene are dropped while the application still runs.
    canvas = nullptr;
    texts.clear();
    Application::End();
    Time::SetClock(nullptr);
  }
  void Draw() {
    clock.Advance(0.05);
    FrameLoop::RunFrame();
    DrawPicture();
    glFinish();
  }
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  Ref<Canvas> canvas;
  std::vector<Ref<Text>> texts;
};

const Benchmark race([] {
  Window window("UI/Parts/RaceView");
  CheckBudget("a window in which nothing changes", 1.1, "ms", TimeOf([&] { window.Draw(); }));
  int number = 100;
  CheckBudget("a window whose texts all change", 4, "ms", TimeOf([&] {
                // The number goes on from text to text and from frame to frame, so a text gets
                // another value than it had. After 999 comes 0.
                for (const Ref<Text>& text : window.texts) text->text = std::to_string(++number % 1000);
                window.Draw();
              }));
});

const Benchmark garage([] {
  Window window("UI/Samples/Parts");
  CheckBudget("a window that fills the screen", 3, "ms", TimeOf([&] { window.Draw(); }));
});

const Benchmark tweens([] {
  Application::Start({.window = false, .picture = false});
  float sum = 0;
  // At 1e6 s the tweens don't end while they are measured. They write to a local sum, so the
  // application must end before this function does.
  for (int i = 0; i < 1000; ++i) Tween::Make(nullptr, 1e6f, [&](float way) { sum += way; });
  // The first frame of the new tweens is left out of the time.
  FrameLoop::RunFrame();
  CheckBudget("a frame with 1,000 tweens", 50, "us", TimeOf(&FrameLoop::RunFrame));
  Use(sum);
  Application::End();
});

}  // namespace
