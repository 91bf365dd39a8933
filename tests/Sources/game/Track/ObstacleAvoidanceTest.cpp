// How obstacles are found on the road, how bots plan around them, and where cars come back between them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"
#include "Sources/game/Parameters/AIParameters.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Track/ObstacleAvoidanceTrajectoryBuilder.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/Sources/game/Track/StraightRoad.h"

using namespace engine;
using namespace Ortavia::Velodash;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ObstacleAvoidanceTest : public testing::Test {
 protected:
  // The flag decides whether the track is closed. The parameters load in the background, and the
  // wait keeps a test's body from running before they are there.
  explicit ObstacleAvoidanceTest(bool looped = false) : road(looped) {
    The::SetParametersConfigsHolder(
        New<ParametersConfigsHolder>(RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", "")));
    The::ParametersConfigsHolder()->PreloadAsync().Forget();
    road.game.WaitUntil([] { return bool(The::AIParameters()); }, "the parameters");
  }

  /// Of a car 2 m wide and 4 m long.
  std::vector<CarMovementTrajectoryPoint> Plan(float along, float across, int ownBounds = 0) {
    std::vector<CarMovementTrajectoryPoint> plan;
    ObstacleAvoidanceTrajectoryBuilder::BuildTrajectoryAroundObstacles(ownBounds, across, along, 200, car,
                                                                       0.5f, plan);
    return plan;
  }
  // Keeps the lateral offsets of points that belong to a movement window and drops the approach
  // points before them. The three-point plan past one obstacle therefore yields two sides.
  std::vector<float> Sides(float along, float across) {
    std::vector<float> sides;
    for (const auto& point : Plan(along, across)) {
      if (point.movementWindowID > 0) sides.push_back(point.lateralOffset);
    }
    return sides;
  }

  // Centre and half sizes: the centre is raised by half the height, so the car stands on the
  // ground.
  const Bounds car{{0, 0.5f, 0}, {1, 0.5f, 2}};
  StraightRoad road;
};

class ObstacleAvoidanceOnALoopTest : public ObstacleAvoidanceTest {
 protected:
  ObstacleAvoidanceOnALoopTest() : ObstacleAvoidanceTest(true) {}
};

}  // namespace

TEST_F(ObstacleAvoidanceTest, PlansTheStraightestWayPastAnObstacle) {
  EXPECT_THAT(Plan(70, 2), IsEmpty());
  road.AddObstacle(100, -1, 1);
  auto plan = Plan(70, 2);
  ASSERT_EQ(plan.size(), 3u);
  // The road reaches from -5 to 5, so right of the obstacle 1 to 5 is free and its middle is 3.
  // The first point lies 15 m ahead on the straight line from offset 2 at 70 to offset 3 at 96.75:
  // 2 + 15 / 26.75 = 2.561. The other two lie 3.25 m before and after the obstacle's centre.
  const float expected[3][2] = {{85, 2.561f}, {96.75f, 3}, {103.25f, 3}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_NEAR(plan[i].distanceFromStart, expected[i][0], 0.001f);
    EXPECT_NEAR(plan[i].lateralOffset, expected[i][1], 0.001f);
    EXPECT_EQ(plan[i].isNearLethalObstacle, i > 0);
  }
}

TEST_F(ObstacleAvoidanceTest, TakesTheSideThatTheNextObstacleLeavesFree) {
  road.AddObstacle(100, -1, 1);
  // With one obstacle the car at -2 takes the nearer gap, -5 to -1, whose middle is -3. The second
  // obstacle closes the left side, so the plan changes sides before the first one already, with
  // two points for each obstacle.
  EXPECT_THAT(Sides(70, -2), ElementsAre(-3, -3));
  road.AddObstacle(110, -5, 1);
  EXPECT_THAT(Sides(70, -2), ElementsAre(3, 3, 3, 3));
}

TEST_F(ObstacleAvoidanceTest, DoesNotSqueezeThroughWhatIsTooNarrow) {
  road.AddObstacle(100, -3.4f, 1);  // leaves 1.6 m, less than the car needs
  // The car starts at -4, right in front of the narrow gap, and still has to cross to the other
  // side.
  EXPECT_THAT(Sides(70, -4), ElementsAre(3, 3));
}

TEST_F(ObstacleAvoidanceTest, PassesOtherCarsButNotItself) {
  auto other = road.AddObstacle(90, -1, 1, 4, false);
  EXPECT_THAT(Sides(75, 1), ElementsAre(3, 3));
  // Passing the obstacle's own ID leaves it out of the search, so a car doesn't plan around
  // itself.
  EXPECT_THAT(Plan(75, 1, other->InstanceID()), IsEmpty());
}

TEST_F(ObstacleAvoidanceOnALoopTest, PlansOnIntoTheNextLap) {
  road.AddObstacle(996, -1, 1);
  road.AddObstacle(3.5f, -1, 1);
  float last = 960;
  auto plan = Plan(last, 2);
  ASSERT_GE(plan.size(), 4u);
  for (const auto& point : plan) {
    // The way to the next point, measured around the 1000 m lap: from 995 to 5 it is 10. A step
    // backwards by 1 m would come out as 999 and fail the upper limit, so this checks the order of
    // the points too.
    float way = std::fmod(point.distanceFromStart - last + 1000, 1000.f);
    EXPECT_GE(way, 0);
    EXPECT_LE(way, 15.1f);
    last = point.distanceFromStart;
  }
}

TEST_F(ObstacleAvoidanceOnALoopTest, TheStartLineChangesNoPlan) {
  // Too far apart to be passed in one line.
  auto plan = [&](float first) {
    // Both obstacles outlive the planning, which happens at once, and are gone after the second
    // that follows, so the next call starts with an empty road. For 980 the second obstacle wraps
    // round to 20.
    for (auto& obstacle :
         {road.AddObstacle(first, -5, -1), road.AddObstacle(std::fmod(first + 40, 1000.f), 1, 5)})
      Destroy(Ref<SceneObject>(&obstacle->sceneObject()), 0.5f);
    auto sides = Sides(first - 30, 2);
    road.game.Seconds(1);
    return sides;
  };
  // The first obstacle leaves -1 to 5 free, with its middle at 2, and the second leaves -5 to 1,
  // with its middle at -2. The same plan is expected across the start line.
  EXPECT_THAT(plan(500), ElementsAre(2, 2, -2, -2));
  EXPECT_THAT(plan(980), ElementsAre(2, 2, -2, -2));
}

TEST_F(ObstacleAvoidanceOnALoopTest, WhatReachesOverTheStartLineIsInTheWayUntilItsEnd) {
  auto obstacle = road.AddObstacle(997, -1, 1, 10);
  // The obstacle is 10 m long around 997, so it reaches from 992 to 2 m past the line. Cars at 999
  // and 1 are still beside it, and at 3 it has been passed.
  for (auto [along, count] : {std::pair(990.f, 1), {999.f, 1}, {1.f, 1}, {3.f, 0}}) {
    std::array<Ref<ObstacleBounds>, 2> found;
    EXPECT_EQ(The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
                  along, 60, found, EObstaclesRequestFlags::Lethal),
              count)
        << along;
  }
}

TEST_F(ObstacleAvoidanceOnALoopTest, ObstaclesSideBySideLeaveTheSameWaysAcrossTheStartLine) {
  auto ways = [&](float first) {
    // The two are 2 m apart but 4 m long, so they overlap along the road and leave one common
    // window between -2 and 2. For 999 the second one is at 1, and the list stays in driving
    // order, not in order of the numbers.
    std::vector<Ref<ObstacleBounds>> obstacles{road.AddObstacle(first, -5, -2),
                                               road.AddObstacle(std::fmod(first + 2, 1000.f), 2, 5)};
    std::vector<MovementWindow> windows;
    ObstacleAvoidanceTrajectoryBuilder::BuildMovementWindowsFromObstaclesBuffer(obstacles, windows);
    std::vector<std::pair<float, float>> sides;
    for (const auto& window : windows)
      sides.emplace_back(window.leftSideLateralOffset, window.rightSideLateralOffset);
    return sides;
  };
  EXPECT_THAT(ways(500), ElementsAre(std::pair(-2.f, 2.f)));
  EXPECT_THAT(ways(999), ElementsAre(std::pair(-2.f, 2.f)));
}

TEST_F(ObstacleAvoidanceOnALoopTest, CarsComeBackClearOfWhatLiesBehindTheStartLine) {
  auto comeBack = [&](float travelled) {
    return CarRespawnPositionCalculationUtility::ResolveRespawnPoint(0, travelled, 15, car).distanceFromStart;
  };
  // Coming back 15 m behind a distance of 5 gives -10, which on the closed track is 990.
  EXPECT_NEAR(comeBack(5), 990, 0.01f);
  road.AddObstacle(999, -5, 1, 2);
  // The obstacle covers 998 to 1000. The wanted place, 9 - 15 = -6 or 994, is too close to it, so
  // the car is moved back until it is 7.5 m before the obstacle's beginning.
  EXPECT_NEAR(comeBack(9), 990.5f, 0.01f);
  EXPECT_NEAR(comeBack(16), 990.5f, 0.01f);  // its rear would be over the line
}

TEST_F(ObstacleAvoidanceTest, AnObstacleIsInTheWayOnlyWhileItIsOn) {
  auto obstacle = road.AddObstacle(100, -1, 1);
  const auto& all = The::RaceTrackObstaclesRegister()->AllObstacles();
  // The switching happens within one frame, so just the last state may count. The list is held by
  // reference, and the same variable shows its later contents as well.
  for (bool on : {false, true, false}) obstacle->SetEnabled(on);
  road.game.Frames(2);
  EXPECT_THAT(all, IsEmpty());
  for (bool on : {true, false, true}) obstacle->SetEnabled(on);
  road.game.Frames(2);
  EXPECT_THAT(all, ElementsAre(obstacle));
}

TEST_F(ObstacleAvoidanceTest, AnObstacleThatComesBackIsAsLongAsBefore) {
  auto obstacle = road.AddObstacle(100, -1, 1);
  obstacle->sceneObject().SetActive(false);
  // The original is switched off before copying, so the copy is off too and its fields and scale
  // can be set before it starts.
  auto scaled = Instantiate(Ref<SceneObject>(&obstacle->sceneObject()))->Get<ObstacleBounds>();
  scaled->applyScaleToBounds = true;
  scaled->transform().SetLocalScale(Vec3(3));
  // The second round shows that the scale is applied to the original size again and not to the
  // scaled one: the half length is 2 * 3 = 6 both times, not 18 after coming back.
  for (int i = 0; i < 2; ++i) {
    scaled->sceneObject().SetActive(true);
    road.game.Frames(2);
    EXPECT_FLOAT_EQ(scaled->BoundsScaled().extents.z, 6);
    scaled->sceneObject().SetActive(false);
  }
}

TEST_F(ObstacleAvoidanceTest, FindsTheNearestAheadInTheirOrder) {
  std::vector<Ref<ObstacleBounds>> all;
  // Added out of order, so that the result shows the sorting by distance and not the order of
  // registration.
  for (float along : {300.f, 120.f, 101.f, 96.f, 150.f}) all.push_back(road.AddObstacle(along, -1, 1));
  auto harmless = road.AddObstacle(110, -1, 1, 4, false);
  auto beside = road.AddObstacle(115, 9, 11);
  // The room is the size of the caller's buffer, which limits how many are returned; what was not
  // filled is cut off afterwards.
  auto find = [&](EObstaclesRequestFlags flags, size_t room, std::vector<int> ignored = {}) {
    std::vector<Ref<ObstacleBounds>> found(room);
    int count = The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(100, 60, found,
                                                                                           flags, ignored);
    found.resize(size_t(count));
    return found;
  };
  using enum EObstaclesRequestFlags;
  // The one at 101 is being passed, the one at 96 lies behind, the one at 300 too far ahead.
  EXPECT_THAT(find(Lethal, 9), ElementsAre(all[2], all[1], all[4]));
  EXPECT_THAT(find(Lethal, 2), ElementsAre(all[2], all[1]));
  // Without flags harmless obstacles are found as well. The one at 115 is missing from these
  // results because it stands from 9 to 11, outside the road.
  EXPECT_THAT(find(None, 9, {all[1]->InstanceID()}), ElementsAre(all[2], harmless, all[4]));
  // Flags narrow the search together, and no obstacle is both lethal and harmless.
  EXPECT_THAT(find(Lethal | NonLethal, 9), IsEmpty());
}

TEST_F(ObstacleAvoidanceTest, FollowsWhatMovesAndReservesItsWay) {
  auto ball = road.AddObstacle(100, -1, 1, 4, false);
  // Jumps forwards and backwards must both show up in the measured distance after a single frame.
  for (float along : {103.f, 111.f, 140.f, 145.f, 140.f}) {
    ball->transform().SetPosition({0, 0, along});
    road.game.Frames(1);
    EXPECT_NEAR(ball->DistanceFromRaceTrackStart(), along, 0.01f);
  }
  // Switched off while the field changes, so that the obstacle starts again with it.
  ball->sceneObject().SetActive(false);
  ball->extrapolateBoundsSizeByVelocity = true;
  ball->sceneObject().SetActive(true);
  road.game.Frames(3);
  for (int i = 0; i < 5; ++i) {  // 4 m/s to the right
    ball->transform().SetPosition(ball->transform().Position() + Vec3(0.08f, 0, 0));
    road.game.Frames(1);
  }
  // Five steps of 0.08 m move both sides by 0.4. The side it moves towards gets another 2 m, half
  // a second of way at 4 m/s, while the other side is just carried along.
  EXPECT_NEAR(ball->LeftSideLateraloffset(), -0.6f, 0.01f);
  EXPECT_NEAR(ball->RightSideLateralOffset(), 1.4f + 2, 0.01f);
}

TEST_F(ObstacleAvoidanceTest, CarsComeBackClearOfObstaclesAndInAFreeLane) {
  auto comeBack = [&](float travelled, float back) {
    return CarRespawnPositionCalculationUtility::ResolveRespawnPoint(0, travelled, back, car);
  };
  EXPECT_NEAR(comeBack(500, 10).position.z, 490, 0.01f);
  // The wanted places are 3, -3 and 2. They aren't wrapped round as on a loop but brought up to 4.
  for (auto [travelled, back] : {std::pair(3.f, 0.f), {12.f, 15.f}, {17.f, 15.f}})
    EXPECT_NEAR(comeBack(travelled, back).position.z, 4, 0.01f)
        << travelled << ": an open track begins there";
  road.AddObstacle(495, -5, 1, 2);
  RespawnPoint place = comeBack(500, 10);
  // The obstacle begins at 494, so the car again comes back 7.5 m before it, in the middle of the
  // lane from 1 to 5 that it leaves free.
  EXPECT_NEAR(place.position.z, 486.5f, 0.01f);
  EXPECT_NEAR(place.position.x, 3, 0.01f);

  // Blocks 8 m long at steps of 8 m, as wide as the road, close it without a gap from the
  // beginning to beyond the wanted place.
  for (float along = 0; along < 600; along += 8) road.AddObstacle(along, -5, 5, 8);
  EXPECT_GE(comeBack(500, 10).distanceFromStart, 0);  // nowhere is free, but it ends
}
