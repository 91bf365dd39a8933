/*
 * Serves an experiment from a data folder to a running game and checks that one race obeys both of
 * its overrides. The backend reads the folder, the server makes it reachable, and the game gets
 * the address before its first frame, so the files must be written before the backend is made.
 */
#include <gtest/gtest.h>

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/storage/Files.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(DesignersRaceTest, SpeedAndResultsAreTheServersInTheSameStart) {
  TemporaryFolder folder;
  Files::Write(folder.path / "configuration/AbTestParameters.json", R"({"tests": {"0": {
      "testName": "Race", "groups": {"0": {"groupName": "Fast", "overrides": {
        "0": {"path": "CarMovementExportImport.Player.MaxSpeedKMPerHour", "value": "300"},
        "1": {"path": "RewardsAndProgressionGameParameters.data.LevelCompletedUI", "value": "2"}}}}}}})");
  server::Backend backend({.data = folder.path});
  TestServer server(backend);
  RaceGame game({.bots = false, .obstacles = false, .beforeTheFirstFrame = [&] {
                   Ortavia::BackendHosts::Current()->time = server.Address("");
                 }});
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  // From here the car drives itself, so the top speed doesn't depend on a finger.
  float fastest = 0;
  game.WaitUntil(
      [&] {
        fastest = std::max(fastest, game.Car().SpeedInKmPerHour());
        return Scene::FindObject("LevelCompletedBonusMeterUI") != nullptr;
      },
      "the results with a meter", 110);
  // The override allows 300, and 290 leaves room for a car that stays a little below it.
  EXPECT_GT(fastest, 290);
}
