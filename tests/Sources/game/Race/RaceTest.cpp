/*
 * Drives real races without a player's hand and checks where the cars start, how places are
 * decided, how bots and respawns behave, and how a race ends. Nearly all tests build a RaceGame of
 * their own, advance its time in steps, and then read the cars, their places or the events
 * collected by a local listener. Several first put a car, a barrier or a parameter where the rare
 * case arises. The arrival test runs once for each track, while the last test plays all tracks in
 * a row within one game.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <vector>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackDistancesCalculator.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/physics/RigidBody.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

/// Where every car stands after each second, to the last bit.
static std::vector<Vec3> Places(bool withPicture) {
  // The game lives as long as this call, so a second call starts from scratch and not from where
  // the first one ended.
  RaceGame game({.picture = withPicture});
  game.StartRace();
  std::vector<Vec3> places;
  for (int second = 0; second < 15; ++second) {
    // A fixed step of a sixtieth of a second, whether a picture is drawn or not. With steps of
    // varying length the positions could not agree to the last bit.
    game.Seconds(1, 1 / 60.0);
    for (const auto& car : GameUtils::GetAllCarsInRace()) places.push_back(car->transform().Position());
  }
  return places;
}

TEST(RaceTest, ThePlayerStartsAmongTheFirstOfThreeColumns) {
  // The race is not started, so the cars still stand where they were set up.
  RaceGame game({});
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  const float front = LevelPrefabConfig::Current()->TrackStartPointDistanceFromStart() -
                      parameters.SpawnAreaMinOffsetFromTrackStart;
  const auto& cars = GameUtils::GetAllCarsInRace();
  // Must stop the test, since the tables below have exactly eight entries and are read by the
  // index of the car.
  ASSERT_EQ(cars.size(), 8u);
  // Of the bots, and last of the player.
  const int columns[] = {0, 1, -1, 1, -1, 0, 1, 0}, rows[] = {0, 1, 1, 3, 3, 4, 5, 2};
  for (size_t i = 0; i < cars.size(); ++i) {
    SCOPED_TRACE(i);
    EXPECT_NEAR(cars[i]->LateralOffset(), float(columns[i]) * parameters.CarsStartPositionsColumnsInterval,
                0.2f);
    // Cars stand in the middle of their rows, hence the half. The player is the last entry, with
    // row 2, and so stands 2.5 row intervals behind the front.
    EXPECT_NEAR(cars[i]->DistanceFromStart(),
                front - (float(rows[i]) + 0.5f) * parameters.CarsStartPositionsRowsInterval, 0.3f);
  }
}

TEST(RaceTest, IsTheSameWithAndWithoutAPicture) {
  std::vector<Vec3> unseen = Places(false);
  // 15 seconds with eight cars make 120 positions. Without this, two empty lists would count as
  // equal races.
  ASSERT_EQ(unseen.size(), 15u * 8);
  // Compares a car after the first second with one after the last, to be sure that the cars have
  // driven at all.
  EXPECT_GT(glm::distance(unseen.front(), unseen.back()), 200);
  EXPECT_EQ(Places(true), unseen);
}

TEST(RaceTest, WhoJostlesSideBySideKeepsHisPlace) {
  RaceGame game({});
  game.StartRace();
  const Ref<CarActor> player = The::PlayerCar();
  const std::vector<Ref<CarActor>> bots = GameUtils::GetAllCarsInRace();
  const RoadSlicesMap& road = *LevelPrefabConfig::Current()->RoadSlicesMap();
  // A separate calculation for two bots and the player. It remembers the last order, so the result
  // of each call below depends on the calls before it, and they can't be rearranged.
  auto race = New<CarsRaceDataUpdateSystem>(std::vector{bots[0], bots[1], player}, road, 0.f, 0.5f, 1, false);
  auto place = [&](float playerAt, float first, float second) {
    // All positions are given relative to this point of the track: negative is before it, positive
    // past it.
    const float line = road.Evaluate(0.5f).distanceFromStart;
    player->SetDistanceFromStart(line + playerAt);
    bots[0]->SetDistanceFromStart(line + first);
    bots[1]->SetDistanceFromStart(line + second);
    race->UpdateObject(0);
    return race->PlayerCarPlace();
  };
  // A lead must be clear to change the order. The player is second at -3 and stays so when 0.3
  // ahead; at 3 ahead he becomes first, keeps that when 0.3 behind, and loses it at -3.
  for (auto [ahead, expected] : {std::pair(-3.f, 2), {0.3f, 2}, {-0.3f, 2}, {3.f, 1}, {-0.3f, 1}, {-3.f, 2}})
    EXPECT_EQ(place(-50 + ahead, -50, -90), expected) << ahead;
  EXPECT_EQ(place(-51, -50, -50.2f), 3);
  // He leads the first bot by 0.7, which is enough, and the second by 0.3, which is not. So he
  // rises from third to second.
  EXPECT_EQ(place(-49.3f, -50, -49.6f), 2) << "he has clearly passed one of two";
  EXPECT_EQ(place(-3, -2, -90), 2);
  // A lead of 0.4 is too small here, before the line. The same 0.4 past the line makes him first
  // in the next check.
  EXPECT_EQ(place(-0.3f, -0.7f, -90), 2);
  EXPECT_EQ(place(0.9f, 0.5f, -90), 1) << "at the line the shortest lead counts";
}

TEST(RaceTest, ABotFarBehindThatWasBrakingDrivesOn) {
  RaceGame game({.obstacles = false});
  for (auto& kind : The::AIParameters()->AICarProfiles) {
    // With 0 and 500 the usual reason for bots to ignore obstacles and their wanted distance at
    // the start are both changed, before the race begins to use them.
    kind.aiCarProfile->distanceBehindPlayerToIgnoreObstacles = 0;
    kind.aiCarProfile->targetDistanceFromPlayerAtTheStart = 500;
  }
  game.StartRace();
  game.Seconds(2);
  int behind = 0;
  for (const auto& car : BotCarsLoader::Instance()->BotCarsInUse()) {
    // Bots level with the player or ahead of him are not meant by the rule.
    if (car->Get<AICarBehaviour>()->OffsetFromPlayerCar() >= 0) continue;
    ++behind;
    car->StartStopping();
    // Two frames are enough for a bot to take back the order to stop.
    game.Frames(2);
    EXPECT_TRUE(car->IsAccelerating());
  }
  // Fails if no bot was behind, as the loop would then have checked nothing.
  EXPECT_GT(behind, 0);
}

TEST(RaceTest, ABotFarBehindDrivesThroughObstacles) {
  RaceGame game({});
  game.StartRace();
  game.Seconds(4);
  // Puts the player 150 ahead, which leaves the bots far behind him without waiting for it to
  // happen.
  game.Car().TriggerRespawn(game.Car().DistanceFromStart() + 150, 0);
  game.Frames(2);
  const auto& bots = BotCarsLoader::Instance()->BotCarsInUse();
  // The foremost bot is the one nearest to the player among those behind, and no other bot can get
  // between it and the barrier.
  const Ref<CarActor> first =
      *std::ranges::max_element(bots, {}, [](const Ref<CarActor>& car) { return car->DistanceFromStart(); });
  int crashes = 0;
  Ref<Object> listener = New<Object>();
  The::RaceEvents()->CarCrashed +=
      {listener, [&](const Ref<CarActor>& car, auto&&...) { crashes += car == first; }};

  const auto& things = LevelPrefabConfig::Current()->transform().Children();
  SceneObject& barrier = **std::ranges::find_if(
      things, [](const Ref<SceneObject>& thing) { return thing->Name().starts_with("Barrier"); });
  const float place = first->DistanceFromStart() + 25;  // too near to steer round it
  const RoadSliceNative road = LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(place);
  // Set across the road at the bot's own lateral offset, so that it is right in its way.
  barrier.transform().SetPose(road.GetRoadSlicePointByLateralOffset(first->LateralOffset()).position,
                              road.Rotation());
  const float speed = first->SpeedInKmPerHour();
  // Also ends on a crash, so that the check below reports it instead of the wait running out.
  game.WaitUntil([&] { return first->DistanceFromStart() > place + 10 || crashes > 0; }, "the way there", 3);
  EXPECT_EQ(crashes, 0);
  // Braking or pushing the barrier would cost speed, so the bot may lose no more than 5 km/h.
  EXPECT_GT(first->SpeedInKmPerHour(), speed - 5);
}

TEST(RaceTest, ABotThatHasArrivedIsNotSetFreeAgain) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  game.Seconds(1);
  const Ref<CarActor> bot = GameUtils::GetAllCarsInRace().front();
  // The finish is announced by hand after one second of racing, so the bot is still far from the
  // line.
  The::RaceEvents()->CarFinished.Invoke(bot);
  bot->EnableAcceleration();
  // A kinematic body isn't moved by forces, so the order to accelerate has had no effect.
  EXPECT_TRUE(bot->Rigidbody()->IsKinematic());
}

TEST(RaceTest, NobodyComesBackIntoACarBehindTheStartLine) {
  RaceGame game({.level = 1});
  const float length = LevelPrefabConfig::Current()->RoadSlicesMap()->TrackLength();
  // On a loop the end of the track lies just behind the start line, so this bot stands 10 behind
  // it.
  BotCarsLoader::Instance()->BotCarsInUse()[0]->SetDistanceFromStart(length - 10);
  // The point found must be more than 4 behind the bot. On a track of 1000 the bot would be at 990
  // and the point below 986, so the search has to step back across the line.
  EXPECT_LT(CarRespawnPositionCalculationUtility::ResolveRespawnPoint(game.Car().InstanceID(), 5, 15,
                                                                      game.Car().CarBounds())
                .distanceFromStart,
            length - 14);
}

TEST(RaceTest, WhoComesBackBehindTheStartOfALoopIsLast) {
  RaceGame game({.level = 1});
  game.StartRace();
  game.Seconds(1);
  const Ref<CarActor> bot = BotCarsLoader::Instance()->BotCarsInUse()[0];
  bot->TriggerRespawn(5, 0);
  game.Frames(2);
  // Sent to 5, the bot ends up at a distance above 1000, on the far end of the loop. Taken by that
  // number alone it would lead the race, yet it must be last and behind the player.
  ASSERT_GT(bot->DistanceFromStart(), 1000);
  EXPECT_EQ(Level::Current()->CarIDToCarPlaceInRaceMap().at(bot->InstanceID()), 8);
  EXPECT_LT(bot->Get<AICarBehaviour>()->OffsetFromPlayerCar(), 0);
}

// The parameter is the index of the level to race on.
class ArrivalTest : public testing::TestWithParam<int> {};

TEST_P(ArrivalTest, CarsKeepItsOrderAndLineUpInItBehindTheFinish) {
  RaceGame game({.level = GetParam()});
  game.StartRace();
  // The player's car has to arrive as well, and no test finger steers it.
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  std::vector<Ref<CarActor>> arrived;
  Ref<Object> listener = New<Object>();
  The::RaceEvents()->CarFinished += {listener, [&](const Ref<CarActor>& car) { arrived.push_back(car); }};
  std::map<int, float> speeds;
  int stopped = 0;  // short of the line, by cars that are there already
  auto watch = [&] {
    for (const auto& car : GameUtils::GetAllCarsInRace()) {
      // A car seen for the first time starts with 0 here, so its first look can't count as a
      // sudden stop.
      float& before = speeds[car->InstanceID()];
      float now = car->SpeedInKmPerHour();
      // Counts a loss of more than 60 km/h between two looks. Respawning cars are left out because
      // they lose speed for a good reason.
      stopped += !arrived.empty() && !car->IsFinished() && !car->IsRespawning() && now < before - 60;
      before = now;
    }
    // At least eight, not exactly: should a car arrive twice, the wait still ends and the exact
    // count below reports it.
    return arrived.size() >= 8;
  };
  game.WaitUntil(watch, "the last car", 150);
  EXPECT_EQ(stopped, 0);
  game.Seconds(5);
  ASSERT_EQ(arrived.size(), 8u) << "each arrives once";

  LevelPrefabConfig& level = *LevelPrefabConfig::Current();
  // Half of the spacing, because the two columns stand on either side of the middle of the road.
  const float column = GlobalGameParameters::Instance()->CarsFinishingAnimationParametes.columnsSpacing / 2;
  for (int i = 0; i < 8; ++i) {
    SCOPED_TRACE(i + 1);
    const Ref<CarActor>& car = arrived[size_t(i)];
    EXPECT_EQ(Level::Current()->CarIDToCarPlaceInRaceMap().at(car->InstanceID()), i + 1);
    EXPECT_EQ(car->SpeedInKmPerHour(), 0) << "it is heard and shown";
    const Vec3 place = car->transform().Position();
    const RoadSliceNative road = level.RoadSlicesMap()->Project(place);
    // A signed distance along the track, as plain subtraction would go wrong on a loop where the
    // finish lies near the start.
    EXPECT_GT(RaceTrackDistancesCalculator::Instance()->GetSignedDistanceBetweenObjects(
                  road.distanceFromStart, level.TrackFinishPointDistanceFromStart()),
              10);
    // Arrivals alternate between the columns: the first, third and fifth stand on the negative
    // side, the second and fourth on the positive.
    EXPECT_NEAR(road.ToLocal(place).x, i % 2 == 0 ? -column : column, 0.5f);
    for (int j = 0; j < i; ++j) {
      // 1.9 halves are 95 percent of the full spacing, which leaves a little room for cars that
      // don't stand exactly in place.
      EXPECT_GT(glm::distance(place, arrived[size_t(j)]->transform().Position()), column * 1.9f) << j + 1;
    }
  }
}

// Sets the range of ArrivalTest and the number of rounds in the last test. That test compares it
// with the levels that are not boss levels, so a new track makes it fail until this is raised.
static constexpr int tracks = 12;
INSTANTIATE_TEST_SUITE_P(OnEachTrack, ArrivalTest, testing::Range(0, tracks));

TEST(RaceTest, EachTrackCanBeDrivenToItsEndAndLeadsToTheNext) {
  RaceGame game({});
  ASSERT_EQ(std::ranges::count(The::LevelsConfig()->m_LevelConfigs, false,
                               [](const auto& level) { return level->bossLevel; }),
            tracks)
      << "these tests drive on each";
  for (int track = 0; track < tracks; ++track) {
    SCOPED_TRACE(The::LevelChanger()->GetCurrentLevelConfig()->LevelPrefabAddress());
    // Whether the race counts at its end or with the player's way on.
    ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel = track % 2 == 1;
    game.StartRace();
    EXPECT_TRUE(game.Car().CurrentSurfaceType());
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    int crashes = 0;
    // The owner and the counter are new for each track, so crashes from one race don't count in
    // the next.
    Ref<Object> listener = New<Object>();
    The::RaceEvents()->CarCrashed += {listener, [&](const Ref<CarActor>& car, auto&&...) {
                                        if (car == The::PlayerCar()) ++crashes;
                                      }};
    game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
    // A few crashes of the player's car are accepted; more would mean that it hardly gets along on
    // this track.
    EXPECT_LE(crashes, 4);
    // StartRace has left the finger down, and it has to be lifted before GoOn can press buttons.
    Input::Release();
    game.GoOn();
    game.WaitForLevel();
    // The counter must rise by exactly one on each track, under both settings of the retry button.
    EXPECT_EQ(The::PlayedLevels()->CompletedRegularLevelsOnMainCounter(), track + 1);
  }
}
