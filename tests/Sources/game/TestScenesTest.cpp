// The components that developers put into scenes to look at one thing.
#include <gtest/gtest.h>

#include "Sources/game/TestScenes/CollisionTests.h"
#include "Sources/game/TestScenes/ContentTests.h"
#include "Sources/game/TestScenes/EngineTests.h"
#include "Sources/game/TestScenes/RoadTests.h"
#include "engine/json/General.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/DebugLines.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "tests/Sources/game/Track/StraightRoad.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash::Tests;

namespace {

// The place is set before the component is added, so the component finds its object already there
// when it starts. The object is reached through the returned component.
template <class T>
Ref<T> Put(const char* name, Vec3 position = Vec3(0)) {
  const Ref<SceneObject> object = SceneObject::Make(name);
  object->transform().SetPosition(position);
  return object->Add<T>();
}

}  // namespace

TEST(TestScenesTest, TheLogTellsWhatTheyDo) {
  Driver game({.mustTakeFrom = LogLevel::Information});
  Put<BurstTest>("Job")->RunTestJob();
  EXPECT_NE(game.TakeLog().find("The result of the sum is: 45"), std::string::npos);

  const Ref<AssetReferenceLoadingTest> loading = Put<AssetReferenceLoadingTest>("Loading");
  // Nothing has been loaded yet, so unloading finds no valid handle and logs that, followed by a
  // rule of 88 dashes.
  loading->UnloadByAdress();
  EXPECT_NE(game.TakeLog().find("asyncOperationHandle is not valid\n" + std::string(88, '-')),
            std::string::npos);
  loading->a = AssetRef<SceneObject>("UI/Parts/PlainPlate");
  loading->LoadAssetA();
  // The load gets 20 frames to finish before the log is read, while the effect of unloading below
  // is checked at once.
  game.Frames(20);
  EXPECT_NE(game.TakeLog().find("[A] IsValid: True, Asset: PlainPlate,"), std::string::npos);
  loading->UnloadAssetA();
  EXPECT_NE(game.TakeLog().find("[A] IsValid: False, Asset: Null,"), std::string::npos);

  // The box has a body and falls; the floor is a bare collider and stays. Under ordinary gravity a
  // second of free fall covers about 4.9 m, more than the 2 m between them.
  const Ref<CollisionPointDebugTest> box = Put<CollisionPointDebugTest>("Box", {0, 2, 0});
  box->sceneObject().Add<BoxCollider>();
  box->sceneObject().Add<RigidBody>();
  Put<BoxCollider>("Floor");
  game.Seconds(1);
  EXPECT_NE(game.TakeLog().find("Box collided with: Floor"), std::string::npos);
}

TEST(TestScenesTest, CharactersHaveCodes) {
  const Ref<StringToCharCodeTest> test = New<StringToCharCodeTest>();
  // Codes are UTF-16 units, each followed by a space. The emoji is U+1F600, beyond 16 bits, so it
  // becomes a surrogate pair: 0xD83D is 55357 and 0xDE00 is 56832.
  for (const auto& [text, codes] : {std::pair{"abc", "97 98 99 "}, {"", ""}, {"😀", "55357 56832 "}}) {
    test->string = text;
    test->AfterRead();
    EXPECT_EQ(test->stringCharCodes, codes);
  }
}

TEST(TestScenesTest, WhatStandsStillIsDrawnAtOnce) {
  Driver game;
  const Ref<StaticBatchingUtilityTest> batching = Put<StaticBatchingUtilityTest>("Street");
  const Ref<Mesh> triangle = New<Mesh>();
  triangle->Set({{.position = {0, 0, 0}}, {.position = {1, 0, 0}}, {.position = {0, 1, 0}}}, {0, 1, 2});
  const Ref<Material> paint = New<Material>();
  // The houses share a mesh and a material, so they can become one batch. The third has a body and
  // may move, so it is left out: two triangles remain, and the bounds end at x = 10 + 1 = 11, not
  // 21.
  for (int i = 0; i < 3; ++i) {
    const Ref<SceneObject> house = SceneObject::Make("House", &batching->transform());
    house->transform().SetPosition({10 * i, 0, 0});
    house->Add<MeshRenderer>()->SetMesh(triangle);
    house->Get<MeshRenderer>()->SetMaterial(paint);
    if (i == 2) house->Add<RigidBody>();
  }
  batching->CollectStaticMeshRenderersInChildren();
  batching->CombineStaticMeshes();
  const auto batches = Scene::FindObject("STATIC OBJECTS ROOT")->GetAllInChildren<MeshRenderer>();
  ASSERT_EQ(batches.size(), 1);
  EXPECT_EQ(batches[0]->GetMesh()->TriangleCount(), 2);
  EXPECT_EQ(batches[0]->GetMesh()->LocalBounds().Max(), Vec3(11, 1, 0));
}

TEST(TestScenesTest, LinesShowWhereTheRoadIs) {
  Ortavia::Velodash::StraightRoad road;
  DeviceProfile device = Device::Profile();
  device.editor = true;
  Device::SetProfile(device);
  const auto hasLineTo = [](Vec3 place) {
    // Compares just the end of a line, to within a centimetre; where the line begins doesn't
    // matter.
    return std::ranges::any_of(DebugLines::Lines(),
                               [&](const auto& line) { return glm::distance(line.to, place) < 0.01f; });
  };

  const auto slice = Put<RoadSlicePointEvaluationTest>("Slice");
  slice->levelPrefabConfig = Ortavia::Velodash::LevelPrefabConfig::Current();
  slice->distanceFromStart = 205;
  road.game.Frames(2);
  EXPECT_NEAR(glm::distance(slice->transform().Position(), {0, 0, 205}), 0, 0.01);
  EXPECT_TRUE(hasLineTo({5, 0, 205}));

  // The object is beside the road and 3 m above it. Its projection keeps z = 100 and drops to the
  // road's height, and the sideways line stops at x = 5 although the object is at x = 8.
  Put<ProjectionOnRoadUsingRoadSlicesMapTest>("Beside", {8, 3, 100});
  road.game.Frames(2);
  EXPECT_TRUE(hasLineTo({0, 0, 100}));
  EXPECT_TRUE(hasLineTo({5, 0, 100}));  // no farther than the road's edge

  const auto direction = Put<VectorDirectionInSplineSampleSpaceTest>("Direction");
  direction->splineComputer = Put<Ortavia::Velodash::GuideSpline>("Line");
  direction->splineComputer->points = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}};
  // A quarter of the way from x = 0 to x = 20 is x = 5. The upward vector turned by 180 degrees
  // points down, so the line ends at y = -1.
  direction->normalizedPosition = 0.25f;
  direction->baseVector = {0, 1, 0};
  direction->angle = 180;
  road.game.Frames(2);
  EXPECT_TRUE(hasLineTo({5, -1, 0}));
}
