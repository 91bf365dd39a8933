#include <epoxy/gl.h>

#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// The start screen with the car on its track, and a popup over it.
class Popup {
 public:
  explicit Popup(const char* address) {
    Time::SetClock(&clock_);
    Application::Start({.window = false, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!LevelSetupUtility::IsLevelReady()) Draw();
    for (int i = 0; i < 100; ++i) Draw();
    if (*address) Instantiate(Assets::Get<SceneObject>(address), &*The::UIController()->windowsLayer);
    for (int i = 0; i < 100; ++i) Draw();
  }
  ~Popup() {
    Application::End();
    Time::SetClock(nullptr);
  }
  void Draw() {
    clock_.Advance(0.02);
    FrameLoop::RunFrame();
    DrawPicture();
    glFinish();
  }

 private:
  TemporaryFolder folder_;
  ManualClock clock_{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
};

Budget none("no popup over the start screen", 10, "ms", [](benchmark::State& state) {
  Popup popup("");
  for (auto _ : state) popup.Draw();
});
Budget still("a popup over the start screen", 10, "ms", [](benchmark::State& state) {
  Popup popup("UI/Samples/Ask");
  for (auto _ : state) popup.Draw();
});
Budget offer("a popup over the start screen, offer", 10, "ms", [](benchmark::State& state) {
  Popup popup("UI/Samples/Offer");
  for (auto _ : state) popup.Draw();
});

}  // namespace
