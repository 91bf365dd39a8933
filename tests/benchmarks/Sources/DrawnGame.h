// The whole game at its start screen, a picture a frame, as fast as they come.
#pragma once

#include <epoxy/gl.h>

#include "Sources/game/Level/LevelSetupUtility.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

// Starts the application on a clock that moves only in Step, by 0.02 s a frame, so the game's time
// doesn't depend on how fast the machine draws. The constructor returns once the level is ready
// and 80 steps and 20 pictures have passed. The folder and the clock are members, so they outlive
// the Application::End in the destructor.
class DrawnGame {
 public:
  explicit DrawnGame(int height = 960) {
    Time::SetClock(&clock_);
    Application::Start(
        {.window = false, .pictureHeight = height, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!Ortavia::Velodash::LevelSetupUtility::IsLevelReady()) Step();
    ComeToRest();
  }
  ~DrawnGame() {
    Application::End();
    Time::SetClock(nullptr);
  }
  /// Without a picture.
  void Step() {
    clock_.Advance(0.02);
    FrameLoop::RunFrame();
  }
  void Draw() {
    Step();
    DrawPicture();
    // Waits until the picture is really finished; otherwise a timing would cover little more than
    // handing over the commands.
    glFinish();
  }
  void ComeToRest() {
    for (int i = 0; i < 80; ++i) Step();
    for (int i = 0; i < 20; ++i) Draw();
  }

 private:
  TemporaryFolder folder_;
  ManualClock clock_{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
};

}  // namespace engine
