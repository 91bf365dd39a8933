/*
 * Plays races and missions without a window and checks what they cost: how many physics steps ask
 * for memory, and how long steps take beside bare physics. Race starts the game and brings it to a
 * race under way; a benchmark then steps it until the end it waits for. Two hooks around the
 * physics step feed one counter that the four benchmarks share, so each sets it to zero once its
 * race runs.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/LevelDesign/TrafficRouteFollower.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"
#include "Sources/game/Track/ObstacleBounds.h"
#include "engine/core/DateTime.h"
#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/engine/physics/Yardstick.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

/// Eight cars on a track, or a mission. The player's drives itself, too.
class Race {
 public:
  explicit Race(int mission = 0, int track = 0) {
    // Clock and seed come before the start, so that loading already runs on manual time and the
    // rules draw the same numbers in each run.
    Time::SetClock(&clock_);
    Random::Rules().Seed(1);
    Application::Start(
        {.window = false, .picture = false, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!LevelSetupUtility::IsLevelReady()) Step();
    if (mission || track) GoTo(mission, track);
    Begin();
  }
  ~Race() {
    // The application ends while its clock and folder still exist: members go only after this
    // body.
    Application::End();
    Time::SetClock(nullptr);
  }
  /// Another, on this track.
  void BeginOn(int track) {
    GoTo(0, track);
    Begin();
  }
  /// A frame, with one physics step.
  void Step() {
    clock_.Advance(0.02);
    FrameLoop::RunFrame();
  }

 private:
  void GoTo(int mission, int track) {
    if (mission) {
      The::LevelChanger()->SetSelectedSpecialLevel(The::SpecialLevelsConfig()->GetByID(mission));
    } else {
      The::LevelChanger()->SetCurrentLevelIndex(track);
    }
    // The level being left was ready too, so waiting for readiness alone could end at once. The
    // pause of the gameplay layer shows first that the transition is under way.
    The::LevelSetupUtility()->PerformLevelTransition(false, false);
    while (!GetUpdater(EUpdateLayer::Gameplay)->IsPaused()) Step();
    while (!LevelSetupUtility::IsLevelReady()) Step();
  }

  void Begin() {
    The::LevelSetupUtility()->StartupLevelAtOnce();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    // 250 steps of 0.02 s: 5 s of racing go by before a benchmark looks.
    for (int i = 0; i < 250; ++i) Step();
  }

  TemporaryFolder folder_;
  ManualClock clock_{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
};

size_t before = 0;
int steps = 0;
// Counts steps, not requests: a step that allocates ten times adds one.
const bool hooked = FrameLoop::On(Phase::PhysicsStep, [] { before = Allocations(); }) &&
                    FrameLoop::On(Phase::PhysicsTasks, [] { steps += Allocations() != before; });

const Benchmark race([] {
  Race race;
  steps = 0;
  while (!The::PlayerCar()->IsFinished()) race.Step();
  CheckBudget("physics steps that ask for memory, in a race to its end", 0, "steps", steps);

  // By who meets whom, and where, a race costs up to a tenth more or less: so many even that out.
  constexpr int races = 24, tracks = 6;  // that are in the game from the start
  double sum = 0;
  for (int i = 0; i < races; ++i) {
    race.BeginOn(i % tracks);
    // Four turns of 500 steps are 40 s of the race. With 24 races, each of the six tracks is
    // measured four times.
    sum += ByYardstick([&] { race.Step(); }, 4);  // 45 s with the start: nobody has finished yet
  }
  CheckBudget("a race of 8 cars without a picture, beside bare physics", 2.1, "times", sum / races);
});

const Benchmark traffic([] {
  constexpr int harbour = 5;
  Race race(0, harbour);
  for (const auto& vehicle : Scene::FindAll<TrafficRouteFollower>())
    vehicle->Get<ObstacleBounds>()->SetEnabled(false);  // nobody sees it
  steps = 0;
  while (!The::PlayerCar()->IsFinished()) race.Step();
  CheckBudget("physics steps that ask for memory, while cars run into traffic", 0, "steps", steps);
});

const Benchmark zombies([] {
  Race race(1);
  // Asked for after the constructor has changed levels, since the current level was another one
  // before.
  auto mission = As<ZombieModeLevel>(Level::Current());
  steps = 0;
  while (mission->KilledZombiesCount() < 70) race.Step();
  CheckBudget("physics steps that ask for memory, while zombies are run over", 0, "steps", steps);
});

const Benchmark guns([] {
  Race race(2);
  steps = 0;
  while (!Level::Current()->IsCompleted()) race.Step();
  CheckBudget("physics steps that ask for memory, while targets are shot", 0, "steps", steps);
});

}  // namespace
