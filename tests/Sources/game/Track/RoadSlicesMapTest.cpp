/*
 * Checks distances along a road, the projection of points onto it and the shadow map baked for it.
 * MakeRoad turns a list of corners into slices, and the tests make a looped or an open
 * RoadSlicesMap of them, without area modifiers. Each test sets up a Driver before it touches a
 * road. The expected numbers follow from the corners, so whoever moves a corner has to work them
 * out again.
 */
#include "Sources/game/Track/RoadSlicesMap.h"

#include <gtest/gtest.h>

#include "Sources/game/Track/LevelPrefabConfig.h"
#include "engine/render/Texture.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// 10 m wide, with a slice every 10 m, from one corner to the next.
std::vector<RoadSlice> MakeRoad(const std::vector<Vec3>& corners) {
  std::vector<RoadSlice> slices;
  float along = 0;
  for (size_t i = 1; i < corners.size(); ++i) {
    Vec3 way = corners[i] - corners[i - 1], direction = Normalize(way), across = cross(up, direction);
    // The slice at a corner belongs to the leg that ends there, so later legs begin 10 m in and no
    // slice stands twice. The extra 0.1 keeps the last slice of a leg in spite of rounding.
    for (float gone = i > 1 ? 10.f : 0.f; gone <= glm::length(way) + 0.1f; gone += 10) {
      RoadSlice slice;
      slice.forward = direction;
      slice.right = across;
      slice.width = 10;
      slice.distanceFromStart = along + gone;
      for (int k = -3; k <= 3; ++k) {
        // From -5 to 5 in seven steps, so points[3] is the middle with offset 0.
        float offset = float(k) * 5 / 3;
        slice.points.push_back({corners[i - 1] + direction * gone + across * offset, up, offset});
      }
      slice.centerPoint = slice.points[3];
      slices.push_back(slice);
    }
    along += glm::length(way);
  }
  return slices;
}

}  // namespace

TEST(RoadSlicesMapTest, ALoopGoesOnBeyondItsEnds) {
  Driver game;
  // Four sides of 250 m make a lap of 1000 m, so 1005 wraps to 5 and -5 to 995.
  auto slices = MakeRoad({{0, 0, 0}, {0, 0, 250}, {250, 0, 250}, {250, 0, 0}, {0, 0, 0}});
  auto loop = New<RoadSlicesMap>(slices, std::vector<Ref<RaceTrackAreaModifierBase>>(), true);
  EXPECT_FLOAT_EQ(loop->EvaluateByDistance(1005).distanceFromStart, 5);
  EXPECT_FLOAT_EQ(loop->EvaluateByDistance(-5).distanceFromStart, 995);
  const Ref<RaceTrackDistancesCalculator> distances = RaceTrackDistancesCalculator::Instance();
  EXPECT_FLOAT_EQ(distances->GetSignedDistanceBetweenObjects(5, 995), 10);
  // The first place is counted from the second, forwards round the loop: 995 - 5 is 990, while 5 -
  // 995 gains a lap and becomes 10. The shorter way may lead backwards, hence -10 below.
  EXPECT_FLOAT_EQ(distances->GetSignedDistanceBetweenObjects(995, 5), 990);
  EXPECT_FLOAT_EQ(distances->GetShorterSignedDistance(5, 995), 10);
  EXPECT_FLOAT_EQ(distances->GetShorterSignedDistance(995, 5), -10);
  // The same slices without the loop: distances stop at the end, and a point 9 m aside is held at
  // half the width.
  auto open = New<RoadSlicesMap>(slices, std::vector<Ref<RaceTrackAreaModifierBase>>(), false);
  EXPECT_FLOAT_EQ(open->EvaluateByDistance(1005).distanceFromStart, 1000);
  EXPECT_FLOAT_EQ(open->Project({2, 0, 33}).distanceFromStart, 33);
  EXPECT_FLOAT_EQ(open->EvaluateByDistance(33).GetRoadSlicePointByLateralOffset(9).lateralOffset, 5);
}

TEST(RoadSlicesMapTest, WhereTheRoadCrossesItselfEachStaysOnHisOwnStretch) {
  Driver game;
  // Along z, round a block, and back across by a bridge at 100 m.
  auto slices = MakeRoad({{0, 0, 0}, {0, 0, 300}, {200, 6, 300}, {200, 6, 100}, {-200, 6, 100}});
  auto road = New<RoadSlicesMap>(slices, std::vector<Ref<RaceTrackAreaModifierBase>>(), false);
  // It hangs 4 m above the lower road and 2 m below the bridge, so only the previous distance,
  // given as second argument, can tell which of the two is meant.
  const Vec3 jumping(0, 4, 101);  // nearer to the bridge above
  // The bridge passes x = 0 after 300 + 200 + 200 + 200 m, about 900 along, while the road below
  // it is at 100.
  const float bridge = road->Project({0, 6, 100}, 890).distanceFromStart;
  EXPECT_GT(bridge, 800);
  EXPECT_NEAR(road->Project(jumping, 99).distanceFromStart, 101, 0.5f);
  EXPECT_NEAR(road->Project(jumping, bridge - 2).distanceFromStart, bridge, 0.5f);
}

TEST(RoadSlicesMapTest, ATunnelDarkensItsStretchAlone) {
  Driver game;
  auto road = New<RoadSlicesMap>(MakeRoad({{0, 0, 0}, {0, 0, 500}}),
                                 std::vector<Ref<RaceTrackAreaModifierBase>>(), false);
  Ref<ShadowArea> tunnel = SceneObject::Make("Tunnel")->Add<ShadowArea>();
  // Of 500 m this is 100 to 200 m, or pixels 200 to 400. Red climbs from 0 to 1 on the way: pixel
  // 390 is 190 of 200 pixels in, which gives 0.95.
  tunnel->areaNormalizedRange = {0.2f, 0.4f};
  tunnel->m_Parameters = {{0, 0, 0, 1}, {1, 0, 0, 1}, Curve::Linear()};
  Ref<Texture> map = RaceTrackShadowMapBakingUtility::CalculateShadowMap(*road, {tunnel});
  EXPECT_EQ(map->Width(), 1000);  // two for each metre
  for (auto [place, brightness, red] :
       {std::tuple{190, 1.f, 1.f}, {300, 0.f, 0.5f}, {390, 0.f, 0.95f}, {410, 1.f, 1.f}}) {
    EXPECT_NEAR(map->PixelAt(place, 0).g, brightness, 0.01f) << place;
    EXPECT_NEAR(map->PixelAt(place, 0).r, red, 0.01f) << place;
  }
  EXPECT_EQ(RaceTrackShadowMapBakingUtility::CalculateShadowMap(*road, {})->Width(), 1);
}
