#include "Sources/Common/HelpersAndExtensions/Helpers.h"
#include "Sources/Common/Paths/DirectedPoint.h"
#include "Sources/Common/Values/CameraParameters.h"
#include "Sources/Common/Values/PropertyHandles.h"
#include "Sources/Common/Values/SmoothDampers.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Running.h"

using namespace engine;

using GeometryTest = Running;

TEST_F(GeometryTest, Lines) {
  struct Case {
    Vec2 a, b, c, d;
    bool meet;
  };
  for (const Case& c :
       {Case{{0, 0}, {2, 2}, {0, 2}, {2, 0}, true}, Case{{0, 0}, {1, 0}, {1, 0}, {1, 5}, true},
        Case{{0, 0}, {2, 0}, {1, 0}, {3, 0}, false}, Case{{0, 0}, {1, 0}, {0, 1}, {1, 1}, false}}) {
    EXPECT_EQ(Helpers::IsLineIntersects(c.a, c.b, c.c, c.d), c.meet);
  }
  EXPECT_TRUE(Helpers::IsRectIntersectsWithLine({0, 0}, {2, 2}, {0, 0}, {5, 0.5f}));
  EXPECT_FALSE(Helpers::IsRectIntersectsWithLine({0, 0}, {2, 2}, {0, 0}, {0.5f, 0.5f}));
  EXPECT_FLOAT_EQ(Helpers::GetNormalizedTOfPointOnLineProjection2D({0, 0}, {4, 0}, {2, 7}), 0.5f);
  EXPECT_LT(Helpers::GetNormalizedTOfPointOnLineProjection2D({0, 0}, {4, 0}, {-1, 7}), 0);
}

TEST_F(GeometryTest, ThrowsReachTheirTarget) {
  Vec3 velocity = Helpers::CalculateBallisticVelocity({0, 0, 0}, {10, 0, 0}, 45);
  EXPECT_NEAR(Length(velocity), std::sqrt(98.1f), 1e-3);
  EXPECT_NEAR(velocity.x, velocity.y, 1e-3);
  EXPECT_EQ(Helpers::CalculateBallisticVelocity(Vec3(1), Vec3(1), 45), Vec3(0));

  EXPECT_EQ(Helpers::SolveBallisticArc({}, 5, {100, 0, 0}, 10).count, 0);
  Vec3 target(10, 2, 5);
  Helpers::BallisticArcs arcs = Helpers::SolveBallisticArc({}, 20, target, 9.81f);
  ASSERT_EQ(arcs.count, 2);
  EXPECT_LT(arcs.velocities[0].y, arcs.velocities[1].y);
  for (Vec3 v : arcs.velocities) {
    float time = target.x / v.x;
    EXPECT_NEAR(v.y * time - 9.81f * time * time / 2, target.y, 1e-2);
    EXPECT_NEAR(v.z * time, target.z, 1e-2);
  }
}

TEST_F(GeometryTest, APathIsWalkedByItsLength) {
  Ref<Vector3MovementByPath> path =
      New<Vector3MovementByPath>(std::vector<Vec3>{{0, 0, 0}, {10, 0, 0}, {10, 10, 0}});
  EXPECT_EQ(path->GetPathLength(), 20);
  EXPECT_EQ(path->Move(15), Vec3(10, 5, 0));
  EXPECT_EQ(path->Move(0), Vec3(10, 5, 0));
  EXPECT_EQ(path->Move(10), Vec3(10, 10, 0));
  EXPECT_TRUE(path->IsEndPointReached());
  EXPECT_EQ(path->Lerp(0.25f), Vec3(5, 0, 0));
  EXPECT_EQ(path->Lerp(2), Vec3(10, 10, 0));
}

TEST_F(GeometryTest, AMarkedWayIsReadBothWays) {
  Ref<TransformsPathData> way = SceneObject::Make("Way")->Add<TransformsPathData>();
  EXPECT_THROW(way->FirstTransform(), std::out_of_range);
  for (int i = 0; i < 3; ++i) {
    Ref<SceneObject> marker = SceneObject::Make("Marker", &way->transform());
    marker->transform().SetPose(Vec3(float(i)), Euler(0, 10 * float(i), 0));
    way->pathTransforms.push_back(&marker->transform());
  }
  way->transform().SetPosition({0, 5, 0});
  EXPECT_EQ(way->GetForwardDirectionPath(false)[1], Vec3(1, 6, 1));
  EXPECT_EQ(way->GetBackwardDirectionPath(true), (std::vector{Vec3(2), Vec3(1), Vec3(0)}));
  EXPECT_TRUE(Same(way->GetBackwardDirectionDirectedPath(true)[0].rotation, Euler(0, 20, 0)));
  EXPECT_TRUE(way->IsValid());
  DestroyNow(Ref<SceneObject>(&way->FirstTransform()->sceneObject()));
  EXPECT_FALSE(way->IsValid());
}

TEST_F(GeometryTest, ChanceAvoidsWhatWasChosenLately) {
  Ref<SceneObject> object = SceneObject::Make("Dancer");
  Ref<Animator> animator = object->Add<Animator>();
  Ref<RandomTransitionSelector> selector = object->Add<RandomTransitionSelector>();
  selector->maxIndex = 19;
  std::vector<int> chosen;
  for (int i = 0; i < 100; ++i) {
    selector->ApplyRandom();
    int now = animator->GetInteger(Animator::Hash("TransitionIndex"));
    EXPECT_TRUE(now >= 0 && now <= 19);
    // Ten draws in a row hit the last three once in 170 million.
    EXPECT_EQ(std::ranges::count(chosen.end() - std::min<ptrdiff_t>(3, i), chosen.end(), now), 0);
    chosen.push_back(now);
  }
}

TEST_F(GeometryTest, BoxesAndPivotsKeepTheirPlace) {
  Ref<SceneObject> object = SceneObject::Make("Object");
  Transform& transform = object->transform();
  transform.SetPose({5, 0, 0}, Euler(0, 90, 0));
  Bounds box = Helpers::GetBoundsInLocaleSpaceOfTransform({{5, 0, 1}, {1, 2, 3}}, nullptr, transform);
  EXPECT_TRUE(Same(box.extents, Vec3(3, 2, 1)));
  transform.SetLocalPosition({2, 0, 0});
  Helpers::ScaleTransformAroundPivot(transform, Vec3(0), Vec3(2));
  EXPECT_EQ(transform.LocalPosition(), Vec3(4, 0, 0));
}

TEST_F(GeometryTest, Ranges) {
  FloatRange range{2, 4};
  EXPECT_EQ(range.Lerp(1.5f), 4);
  EXPECT_EQ(range.LerpUnclamped(1.5f), 5);
  EXPECT_EQ(range.GetInverseLerpValue(3), 0.5f);
  EXPECT_EQ((FloatRange{3, 3}).GetInverseLerpValue(7), 0);
  EXPECT_EQ((FloatRange{4, 2}).Clamp(3), 4);
  EXPECT_EQ((range * 2), (FloatRange{4, 8}));
  EXPECT_EQ((FloatRange{1.5f, 2}).ToText(), "Min: 1.5 Max: 2");
  FloatNullable unset;
  EXPECT_FALSE(unset.HasValue());
  EXPECT_TRUE(FloatNullable(0).HasValue());
  EXPECT_THROW(IntValuesRange().GetRandom(), RangeError);
  EXPECT_EQ(New<IntLerpableData>(0, 3)->Lerp(0.5f), 2);  // halves to even
  EXPECT_EQ(New<IntLerpableData>(0, 5)->Lerp(0.5f), 2);
  FadeParamsWithLerp fade{Curve::Linear({0, 1.5f}, {1, 1.5f}), range};
  EXPECT_EQ(fade.Evaluate(0), 4);
}

TEST_F(GeometryTest, CamerasBlend) {
  using Ortavia::CameraParameters;
  CameraParameters a(Vec3(0), noTurn, 60), b(Vec3(10), Euler(0, 90, 0), 40);
  EXPECT_EQ(CameraParameters::Lerp(a, b, 1.5f), b);
  EXPECT_EQ(CameraParameters::LerpUnclamped(a, b, 1.5f).position, Vec3(15));
  EXPECT_GT(Angle(a.rotation, CameraParameters::LerpUnclamped(a, b, 1.5f).rotation), 100);
  CameraParameters near = a;
  near.position.x += 1e-6f;
  EXPECT_TRUE(near == a);
  EXPECT_FALSE(near.Equals(a));
}

TEST_F(GeometryTest, AnAnimatorsNameIsHashedOnce) {
  AnimatorPropertyHash hash("Open");
  int open = hash.PropertyHash();
  hash.propertyName = "Close";
  EXPECT_EQ(hash.PropertyHash(), open);
  hash.Hash();
  EXPECT_NE(hash.PropertyHash(), open);
  EXPECT_EQ(Ortavia::Tools::BundleVersionCodeRuntimeAccessProvider::BundleVersionCode(), 1);
}
