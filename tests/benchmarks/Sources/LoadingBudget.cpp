#include <epoxy/gl.h>

#include <algorithm>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/PacedClock.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

bool isDrawing = false;
const bool draws = FrameLoop::On(Phase::Picture, [] {  // within the frame, as a window does
  if (!isDrawing) return;
  DrawPicture();
  glFinish();
});

/// From the start screen to another track, at the pace of a window.
class Journey {
 public:
  explicit Journey(bool isDrawn) : isDrawn_(isDrawn) {
    Time::SetClock(&clock_);
    Application::Start(
        {.window = false, .picture = isDrawn, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!LevelSetupUtility::IsLevelReady()) Frame();
    for (int i = 0; i < 5; ++i) Rest();  // cars are still loaded ahead
  }
  ~Journey() {
    Application::End();
    Time::SetClock(nullptr);
  }
  /// The seconds of the longest frame on the way, until the sheets have left the new track.
  double LongestFrame(int mission) {
    The::LevelChanger()->SetCurrentLevelIndex(1);
    if (mission) The::LevelChanger()->SetSelectedSpecialLevel(The::SpecialLevelsConfig()->GetByID(mission));
    The::LevelSetupUtility()->PerformLevelTransition(false, false);
    longest_ = 0;
    while (!GetUpdater(EUpdateLayer::Gameplay)->IsPaused()) Frame();
    while (!LevelTransitionWindowUI::Current()->IsHidingOrHidden()) Frame();
    Rest();
    return longest_;
  }

 private:
  void Frame() {
    clock_.LeapToNextFrame();
    const double start = Time::Real();
    isDrawing = isDrawn_;
    FrameLoop::RunFrame();
    isDrawing = false;
    longest_ = std::max(longest_, Time::Real() - start);
  }
  void Rest() {
    for (int i = 0; i < 30; ++i) Frame();
  }

  const bool isDrawn_;
  double longest_ = 0;
  TemporaryFolder folder_;
  PacedClock clock_;
};

/// Each on a game that has seen no other track.
double LongestFrame(int mission, bool isDrawn = false) {
  return BestOf(3, [=] { return Journey(isDrawn).LongestFrame(mission); });
}

const Benchmark ways([] {
  CheckBudget("the longest frame on the way to the next track", 16.6, "ms", LongestFrame(0));
  CheckBudget("the longest frame on the way to the zombies' town", 16.6, "ms", LongestFrame(1));
  CheckBudget("the longest frame on the way to the desert base", 16.6, "ms", LongestFrame(2));
  CheckBudget("the longest frame on the way to the next track, with its picture", 16.6, "ms",
              LongestFrame(0, true));
});

}  // namespace
