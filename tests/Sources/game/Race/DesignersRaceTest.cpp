#include <gtest/gtest.h>

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/storage/Files.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(DesignersRaceTest, ASpeedFromTheServerIsDrivenInTheSameStart) {
  TemporaryFolder folder;
  Files::Write(folder.path / "configuration/AbTestParameters.json", R"({"tests": {"0": {
      "testName": "Speed", "groups": {"0": {"groupName": "Fast", "overrides": {"0": {
        "path": "CarMovementExportImport.Player.MaxSpeedKMPerHour", "value": "300"}}}}}}})");
  server::Backend backend({.data = folder.path});
  TestServer server(backend);
  RaceGame game({.bots = false, .obstacles = false, .beforeTheFirstFrame = [&] {
                   Ortavia::BackendHosts::Current()->time = server.Address("");
                 }});
  game.StartRace();
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() > 290; }, "the new speed", 30);
  game.Seconds(5);
  EXPECT_LT(game.Car().SpeedInKmPerHour(), 310);
}
