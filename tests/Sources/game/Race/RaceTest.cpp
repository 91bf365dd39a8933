#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/The.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(RaceTest, Try) {
  Driver game({.firstScene = "Startup", .picture = true});
  game.WaitUntil([] { return The::LevelSetupUtility() && The::LevelSetupUtility()->IsInitialLevelSetupCompleted(); },
                 "level");
  game.Seconds(2);
  game.Picture("start");
  Input::Press({270, 300});
  The::LevelSetupUtility()->StartupLevel();
  for (int i = 0; i < 20; ++i) {
    game.Seconds(1);
    if (i % 4 == 1) game.Picture("race" + std::to_string(i));
    for (const auto& car : GameUtils::GetAllCarsInRace()) {
      Vec3 p = car->transform().Position();
      printf("(%.0f %.1f %.0f) ", p.x, p.y, p.z);
    }
    printf("\n");
  }
}
