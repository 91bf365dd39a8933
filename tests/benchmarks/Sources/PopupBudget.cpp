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
#include "engine/scene/Scene.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// A popup with the player's car in 3D, over the start screen and its track.
class Popup {
 public:
  Popup() {
    Time::SetClock(&clock_);
    Application::Start({.window = false, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!LevelSetupUtility::IsLevelReady()) Draw();
    for (int i = 0; i < 100; ++i) Draw();
    auto popup = Instantiate(Assets::Get<SceneObject>("UI/Parts/Popup"), &*The::UIController()->windowsLayer);
    Instantiate(Assets::Get<SceneObject>("UI/Parts/PlayerCar"), popup->transform().Find("Card/Content"));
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

Budget still("a popup with a car, over the start screen", 5, "ms", [](benchmark::State& state) {
  Popup popup;
  for (auto _ : state) popup.Draw();
});
Budget turning("the same while the car turns", 10, "ms", [](benchmark::State& state) {
  Popup popup;
  Ref<SceneObject> car = Scene::FindObject("Pivot/PlayerCar_Garage");
  float angle = 0;
  for (auto _ : state) {
    car->transform().SetLocalRotation(Euler(0, ++angle, 0));
    popup.Draw();
  }
});

}  // namespace
