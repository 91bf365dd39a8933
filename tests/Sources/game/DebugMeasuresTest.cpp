// What developers measure and change while the game runs.
#include <gtest/gtest.h>

#include "Sources/Common/HelpersAndExtensions/CSVParser.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "Sources/game/UI/Debug/Benchmark/RuntimeBenchmarkRunner.h"
#include "Sources/game/UI/Debug/Menus/DebugFreeCameraModeMenu.h"
#include "Sources/game/UI/Debug/Menus/OptimizationDebugMenu.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/storage/Folders.h"
#include "tests/Sources/game/DeveloperGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::DebugUI;

namespace {

// Tries the developers' measuring tools in a running game: the benchmark with its CSV report, the
// frame rates of levels, the switches for cheaper picture and physics, and the free camera. Each
// test starts its own DeveloperGame, opens a page of the debug menu, presses its buttons and
// compares what the engine and the services then tell. Reports are read from the clipboard or from
// the data folder. Two positions of the car taken some time apart tell whether the race runs or is
// held.
Vec3 CarPlace() { return The::PlayerCar()->transform().Position(); }

std::vector<std::filesystem::path> Reports() {
  std::vector<std::filesystem::path> reports;
  // Looks at the folder itself and not into its subfolders. The order of the entries isn't fixed,
  // so the caller first makes sure that there is one report.
  for (const auto& entry : std::filesystem::directory_iterator(Folders::Data())) {
    if (entry.path().extension() == ".csv") reports.push_back(entry.path());
  }
  return reports;
}

}  // namespace

TEST(DebugMeasuresTest, ABenchmarkFollowsRacesAndLeavesAReport) {
  DeveloperGame game;
  game.OpenPage("Performance");
  game.Look("debug-performance");
  game.Press("Reports/Benchmark");
  game.Frames(3);
  // The benchmark lets time run, although the debug menu it was opened from holds it at 0.
  EXPECT_EQ(Time::Scale(), 1);
  game.Look("benchmark-closed");
  game.Press("Panel/START TEST");
  game.Frames(3);
  game.Look("benchmark-started");

  const auto runner = Scene::FindFirst<RuntimeBenchmarkRunner>();
  game.Press(runner->levelList->Children()[1]);
  // The change of level takes some frames. Without this wait WaitForLevel could be content with
  // the old level.
  game.WaitUntil([] { return Ortavia::GetUpdater(Ortavia::EUpdateLayer::Gameplay)->IsPaused(); },
                 "the old level is gone");
  game.WaitForLevel();
  const auto race = [&] {
    game.StartRace();
    game.WaitUntil([&] { return runner->IsRecording(); }, "a recording", 20);
  };
  race();
  Input::Release();
  // The level is left in the middle of a recording, which has to stop without a result: race()
  // runs twice here, yet Results() holds one entry at the end.
  Level::ClearCurrentLevelIfAny();  // leaves it
  EXPECT_FALSE(runner->IsRecording());
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  game.Frames(30);
  game.WaitForLevel();
  race();
  game.Seconds(2);
  game.Look("benchmark-recording");
  // The finish is announced by hand instead of being driven to, and this ends the second recording
  // with a result.
  The::RaceEvents()->PlayerFinished.Invoke();
  Input::Release();
  ASSERT_EQ(runner->Results().size(), 1);
  EXPECT_NEAR(runner->Results()[0].AvgFPS, 50, 1);
  EXPECT_GT(runner->Results()[0].SceneStats.Triangles, 1000);
  EXPECT_GT(runner->Results()[0].AvgTotalMemoryMB, 10);

  // Launched again with a result at hand, the benchmark offers FINISH TEST, and that press writes
  // the CSV file read below.
  RuntimeBenchmarkRunner::Launch();
  game.Frames(3);
  game.Look("benchmark-tested");
  game.Press("Panel/FINISH TEST");
  game.Frames(2);
  ASSERT_EQ(Reports().size(), 1);
  const CSVParser::Table table = CSVParser::LoadFromPath(Reports()[0], CSVParser::Delimiter::Comma);
  // The last row is that of the measured level: 56 columns, the fifth of which holds the address
  // of the level's prefab.
  EXPECT_EQ(table.back().size(), 56);
  EXPECT_EQ(table.back()[4], The::LevelChanger()->GetCurrentLevelConfig()->LevelPrefabAddress());
  game.Press("Panel/Back");
  game.Frames(2);
  EXPECT_FALSE(runner->panel->ActiveSelf());
}

TEST(DebugMeasuresTest, LevelsAreMeasuredWhileMonitoringIsOn) {
  DeveloperGame game;
  game.OpenPage("Performance");
  game.Press("Reports/Levels");
  // With nothing recorded yet, the report is a message, and it goes to the clipboard like the real
  // ones.
  EXPECT_TRUE(Device::Clipboard().ends_with("No Data, are you enable monitoring?"));
  game.Press("Reports/Start");
  EXPECT_TRUE(Device::Clipboard().starts_with("First start: True\n"));
  game.Press("Monitoring/Toggle");
  // Both the page and the main panel have to be left, as the open menu holds the time and no race
  // would run under it.
  game.Press("PerformanceDebugMenu/Back");
  game.Press("Main/Back");
  game.StartRace();
  game.Seconds(1);
  Input::Release();
  game.WaitForNextLevel();

  game.OpenPage("Performance");
  game.Press("Reports/Levels");
  const std::string levels = Device::Clipboard();
  // The line break in front makes sure that the name begins a row, and the 50 after it is the
  // measured frame rate.
  EXPECT_NE(levels.find("\n" + std::string(The::LevelsConfig()->GetLevelConfigByIndex(0)->Name()) + ", 50, "),
            std::string::npos)
      << levels;
  game.Press("Reports/Loading");
  EXPECT_NE(Device::Clipboard().find("\n_____________________________________\n"), std::string::npos);
  game.Press("Reports/All");
  game.Look("debug-performance-all");
  game.Press("PerformanceDebugMenu/Back");

  game.OpenPage("Frame rates");
  game.Look("debug-frame-rates");
  game.Press("FPSStatisticsPerLevelDebugMenu/Copy");
  EXPECT_NE(Device::Clipboard().find("MaxSupportedFps: 60"), std::string::npos);
}

TEST(DebugMeasuresTest, PictureAndPhysicsCanBeMadeCheaper) {
  DeviceProfile phone;
  phone.screenHeight = 2400;
  DeveloperGame game({.device = phone});
  game.OpenPage("Optimization");
  game.Look("debug-optimization");
  auto& page = *game.Get<OptimizationDebugMenu>("OptimizationDebugMenu");

  // Half of 2400 is 1200, and the width of 540 belongs to a full one of 1080. The label names the
  // height first, hence 1200x540.
  page.resolutionScaleSliderControl->SetValue(0.5f);
  game.Press("Resolution/Apply");
  game.Frames(3);
  EXPECT_EQ(The::ScreenResolutionService()->AppliedWidth(), 540);
  EXPECT_EQ(The::ScreenResolutionService()->AppliedHeight(), 1200);
  EXPECT_NE(page.deviceStatsLabel->Value().find("Resolution Current: 1200x540"), std::string::npos);

  page.physicsSolverIterationsCountSliderControl->SetValue(20);
  game.Press("SolverIterations/Apply");
  EXPECT_EQ(Physics::SolverIterations(), 20);
  // Compared with the state before the press, so the test holds whether shadows were on or off at
  // the start.
  const bool hadShadows = Quality::HasShadows();
  game.Press("Switches/Shadows");
  EXPECT_NE(Quality::HasShadows(), hadShadows);
  game.Press("ShadowMap/Shadows 2048");
  EXPECT_EQ(Scene::FindFirst<Light>()->shadowResolution, 2048);

  // The fixed step is already as long as the button makes it: an increase from 0.04 leaves 0.04.
  TimeScaleUtility::SetDefaultFixedDeltaTime(0.04f);
  page.IncreaseFixedTimestep();
  EXPECT_FLOAT_EQ(TimeScaleUtility::DefaultFixedDeltaTime(), 0.04f);
  // From -1, which is no real rate, the increase leads to 10.
  Screen::SetFrameRateTarget(-1);
  page.IncreaseTargetFPS();
  EXPECT_EQ(Screen::FrameRateTarget(), 10);
}

TEST(DebugMeasuresTest, TheShaderButtonGoesRoundItsLevels) {
  DeveloperGame game;
  game.OpenPage("Optimization");
  // Two frames pass before the label is read, which gives the button time to show its new step.
  const auto press = [&] {
    game.Press("ShaderSteps/Step");
    game.Frames(2);
    return game.Words("ShaderSteps/Step");
  };
  // The largest int stands for unlimited detail and is shown as MAX.
  constexpr int all = std::numeric_limits<int>::max();
  Quality::SetShaderDetail(all);
  EXPECT_EQ(press(), "350");
  EXPECT_EQ(press(), "MAX");
  // Values between the steps join the round too: 600 lies above 350 and goes down to it, while 100
  // lies below and goes to MAX.
  Quality::SetShaderDetail(600);
  EXPECT_EQ(press(), "350");
  Quality::SetShaderDetail(100);
  EXPECT_EQ(press(), "MAX");
}

TEST(DebugMeasuresTest, TheFreeCameraFliesWhileTheRaceStandsStill) {
  DeveloperGame game;
  game.StartRace();
  game.Seconds(4);
  Input::Release();
  game.Frames(2);
  const Ref<Camera> main = Camera::Main();
  game.OpenPage("Free camera");
  game.Frames(3);
  EXPECT_NE(Camera::Main(), main);
  // Time runs at full speed for the flight, so the race has to be held by other means than the
  // time scale. The unchanged place of the car below proves that it is.
  EXPECT_EQ(Time::Scale(), 1);

  const Vec3 car = CarPlace(), eye = Camera::Main()->transform().Position();
  game.Look("debug-free-camera");
  Input::PressKey(Key::Up);
  game.Seconds(1);
  Input::ReleaseKey(Key::Up);
  game.Frames(2);
  // One second of the key moves the camera about 30 units, with 1.5 allowed either way for the
  // frames around it.
  EXPECT_NEAR(glm::distance(Camera::Main()->transform().Position(), eye), 30, 1.5);
  EXPECT_EQ(CarPlace(), car);
  game.Look("debug-free-camera-ahead");

  // Space lets the race run under the free camera, and three fingers at once hold it again.
  Input::PressKey(Key::Space);
  game.Seconds(1);
  EXPECT_GT(glm::distance(CarPlace(), car), 1);
  game.Look("debug-free-camera-runs");
  for (int finger = 0; finger < 3; ++finger) Input::Press({400 + 100 * finger, 1200}, finger);
  game.Frames(2);
  // Taken two frames after the touch, when the car has come to rest, so even the smallest move in
  // the next half second would show.
  const Vec3 stopped = CarPlace();
  game.Seconds(0.5);
  EXPECT_EQ(CarPlace(), stopped);
  for (int finger = 0; finger < 3; ++finger) Input::Release(finger);
  Input::PressKey(Key::Space);
  game.Seconds(0.5);
  EXPECT_GT(glm::distance(CarPlace(), stopped), 1);
  game.PressBack();  // leaves it at any time
  game.Frames(3);
  EXPECT_EQ(Camera::Main(), main);
  // Back leads to the main panel rather than into the race. The game's own camera is there again,
  // but time is held until that panel is left too.
  EXPECT_EQ(Time::Scale(), 0);

  const Vec3 held = CarPlace();
  game.Seconds(0.5);
  EXPECT_EQ(CarPlace(), held);
  game.Press("Main/Back");
  game.Seconds(0.5);
  EXPECT_GT(glm::distance(CarPlace(), held), 1);
}

TEST(DebugMeasuresTest, TheFreeCameraFliesWhereTheRaceIsCoveredToo) {
  DeveloperGame game;
  The::CameraAnimator()->SetRenderEnabled(false);  // as the pit stop does it
  game.OpenPage("Free camera");
  game.Press("DebugFreeCameraModeMenu/Reset");
  game.Frames(3);
  // Reset puts the free camera where the race's camera stands, even though that one draws nothing
  // now.
  EXPECT_EQ(Camera::Main()->transform().Position(), The::CameraAnimator()->Camera()->transform().Position());
  game.Press("DebugFreeCameraModeMenu/Back");
  game.Frames(3);
  // The race's camera was switched off before the flight and has to stay so after it, which leaves
  // no main camera.
  EXPECT_FALSE(Camera::Main());
}
