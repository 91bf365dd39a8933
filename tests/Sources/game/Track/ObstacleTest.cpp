// What an obstacle does when it is set off, hit or broken.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/LevelObstacles.h"
#include "Sources/game/Track/Obstacle.h"
#include "Sources/game/Track/ObstacleBehaviours.h"
#include "Sources/game/Track/ObstaclePartsDownScaleAnimationParameters.h"
#include "Sources/game/Track/RagdollStateController.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

class ObstacleTest : public testing::Test {
 protected:
  // The game is a member and so exists before this body runs; the update layers are then created
  // on its update system, before a test makes its obstacles.
  ObstacleTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }

  /// Off, so that its fields can be set first. Its looks are a child.
  static Ref<Obstacle> Make() {
    Ref<SceneObject> object = SceneObject::Make("Obstacle");
    // Must come before the component is added, or the obstacle would start with its default
    // fields. A test sets what it needs and then switches the object on.
    object->SetActive(false);
    auto obstacle = object->Add<Obstacle>();
    obstacle->obstacleObject = SceneObject::Make("Looks", &object->transform());
    return obstacle;
  }
  static bool IsRegistered(const Ref<Obstacle>& obstacle) {
    const auto& all = LevelObstacles::Instance()->RegisteredObstacles();
    return std::ranges::find(all, obstacle) != all.end();
  }
  // The marks are objects of their own, not children of the path, so moving the path's object
  // wouldn't move them. Their order in the list is the order of travel.
  static Ref<TransformsPathData> MakePath(std::initializer_list<Vec3> places) {
    auto path = SceneObject::Make("Path")->Add<TransformsPathData>();
    for (Vec3 place : places) {
      Ref<SceneObject> mark = SceneObject::Make("Mark");
      mark->transform().SetPosition(place);
      path->pathTransforms.push_back(&mark->transform());
    }
    return path;
  }

  Driver game;
};

}  // namespace

TEST_F(ObstacleTest, ReactsAsOftenAsItMay) {
  int told = 0, interacted = 0;
  Ref<Object> listener = New<Object>();
  The::RaceEvents()->ObstacleInteractionTriggered += {listener, [&](const Ref<Obstacle>&) { ++told; }};
  for (bool oneTime : {false, true}) {
    auto obstacle = Make();
    obstacle->oneTimeInteraction = oneTime;
    obstacle->Interacted += {listener, [&] { ++interacted; }};
    obstacle->sceneObject().SetActive(true);
    // Reset after switching on, so that nothing counted during the start gets into the comparison.
    told = interacted = 0;
    for (int i = 0; i < 2; ++i) obstacle->Interact(nullptr, false);
    // An obstacle for one use ignores the second interaction, and the global event and its own
    // event must agree on that.
    EXPECT_EQ(told, oneTime ? 1 : 2);
    EXPECT_EQ(interacted, told);
  }
}

TEST_F(ObstacleTest, VanishesAtOnceOrAsAWholeLater) {
  auto atOnce = Make(), later = Make(), replaced = Make();
  atOnce->disableOnInteraction = later->disableOnInteraction = true;
  later->disableDelay = 0.5f;
  Ref<SceneObject> ruin = replaced->replaceObstacleObjectOnInteraction = SceneObject::Make("Ruin");
  replaced->obstacleObject->transform().SetPosition({1, 2, 3});
  for (const auto& obstacle : {atOnce, later, replaced}) obstacle->sceneObject().SetActive(true);
  // The replacement is hidden as soon as the obstacle starts, and appears where the looks are when
  // the obstacle is set off.
  EXPECT_FALSE(ruin->ActiveSelf());
  for (const auto& obstacle : {atOnce, later, replaced}) obstacle->Interact(nullptr, false);

  // Without a delay just the looks vanish, and the obstacle stays registered. With a delay the
  // whole object is switched off, which also takes it out of the register.
  EXPECT_FALSE(atOnce->obstacleObject->ActiveSelf());
  EXPECT_TRUE(IsRegistered(atOnce));
  EXPECT_TRUE(ruin->ActiveSelf());
  EXPECT_EQ(ruin->transform().Position(), Vec3(1, 2, 3));
  EXPECT_FALSE(replaced->obstacleObject->ActiveSelf());
  // The delay is 0.5 s, so the two waits check shortly before it, at 0.4, and shortly after it, at
  // 0.6.
  game.Seconds(0.4);
  EXPECT_TRUE(IsRegistered(later));
  game.Seconds(0.2);
  EXPECT_FALSE(later->sceneObject().ActiveSelf());
  EXPECT_FALSE(IsRegistered(later));
}

TEST_F(ObstacleTest, WarnsUntilItIsSetOff) {
  auto obstacle = Make();
  obstacle->initialState = Obstacle::EInitialState::Disabled;
  obstacle->warningObject = SceneObject::Make("Warning")->Add<ObstacleWarningObject>();
  obstacle->sceneObject().SetActive(true);
  EXPECT_FALSE(obstacle->obstacleObject->ActiveSelf());
  // Starting the obstacle hides the warning, although its object was made switched on.
  EXPECT_FALSE(obstacle->warningObject->IsActive());
  obstacle->ShowWarning();
  EXPECT_TRUE(obstacle->warningObject->IsActive());
  obstacle->Activate(false);
  EXPECT_TRUE(obstacle->obstacleObject->ActiveSelf());
  // Once the obstacle is active, asking for the warning again must not bring it back.
  obstacle->ShowWarning();
  EXPECT_FALSE(obstacle->warningObject->IsActive());
}

TEST_F(ObstacleTest, AWarningThatIsOffFromTheBeginningIsShown) {
  auto obstacle = Make();
  Ref<SceneObject> warning = SceneObject::Make("Warning");
  // Off before the warning component is added and still off when the obstacle starts, so showing
  // the warning has to switch on an object that hasn't been on since.
  warning->SetActive(false);
  obstacle->warningObject = warning->Add<ObstacleWarningObject>();
  obstacle->sceneObject().SetActive(true);
  obstacle->ShowWarning();
  EXPECT_TRUE(warning->ActiveSelf());
}

TEST_F(ObstacleTest, CarsThatBreakThroughPassItsSolidPartsOnly) {
  auto outer = Make();
  // Four colliders, of which one counts: two are triggers, and the part below the inner obstacle
  // belongs to that one. What remains is the solid collider on the obstacle's own looks.
  outer->obstacleObject->Add<BoxCollider>()->SetTrigger(true);
  auto own = outer->obstacleObject->Add<BoxCollider>();
  SceneObject::Make("Zone", &outer->transform())->Add<BoxCollider>()->SetTrigger(true);
  Ref<SceneObject> inner = SceneObject::Make("Inner", &outer->transform());
  inner->Add<Obstacle>();
  inner->Add<ObstacleDestroyerNoEffect>();
  SceneObject::Make("Part", &inner->transform())->Add<BoxCollider>();
  outer->sceneObject().SetActive(true);
  ASSERT_EQ(outer->ObstacleColliders().size(), 1u);
  EXPECT_EQ(outer->ObstacleColliders()[0], Ref<Collider>(own));
  // Starting adds the destroyer with particles where none was chosen. The inner obstacle already
  // has one without effect and keeps just that.
  EXPECT_TRUE(outer->Get<ObstacleDestroyerWithParticles>());
  EXPECT_FALSE(inner->Get<ObstacleDestroyerWithParticles>());
}

TEST_F(ObstacleTest, GoesAlongItsPathOnceOrToAndFro) {
  using Mover = ObstacleMovementByDirectedPathBehaviour;
  auto path = MakePath({{0, 0, 0}, {0, 0, 1}, {0, 0, 2}});
  auto send = [&](Mover::EMovementType type) {
    auto mover = SceneObject::Make("Mover")->Add<Mover>();
    mover->movementType = type;
    mover->speed = 1;
    // A constant multiplier of 1 keeps the speed at one unit a second, so seconds can be read as
    // distance.
    mover->moveSpeedMultiplierCurve = Curve::Linear({0, 1}, {1, 1});
    mover->pathData = path;
    mover->Activate();
    return mover;
  };
  auto once = send(Mover::EMovementType::Once), toAndFro = send(Mover::EMovementType::PingPong);
  game.Seconds(1.5);
  EXPECT_NEAR(once->transform().Position().z, 1.5f, 0.05f);
  // After 3 s the single trip has ended exactly on the last mark at 2 and no longer takes updates.
  // The other has gone 2 forth and 1 back.
  game.Seconds(1.5);
  EXPECT_EQ(once->transform().Position().z, 2);
  EXPECT_FALSE(once->IsRegistered());
  EXPECT_NEAR(toAndFro->transform().Position().z, 1, 0.1f);
  // At 5 s a round trip of 4 is complete and the mover is 1 unit into the next.
  game.Seconds(2);
  EXPECT_NEAR(toAndFro->transform().Position().z, 1, 0.1f);
  // As what is far from all cars is for a while.
  toAndFro->sceneObject().SetActive(false);
  game.Seconds(2);
  toAndFro->sceneObject().SetActive(true);
  game.Seconds(0.5);
  // It was switched off at 1 on its way forth. Merely resuming there would put it at 1.5 now, not
  // at 0.5.
  EXPECT_NEAR(toAndFro->transform().Position().z, 0.5f, 0.1f);
}

TEST_F(ObstacleTest, PiecesShrinkAwayAfterTheirDelay) {
  for (float delay : {0.f, 1.5f}) {
    SCOPED_TRACE(delay);
    auto parameters = New<ObstaclePartsDownScaleAnimationParameters>();
    parameters->animationStartDelay = delay;
    // Equal ends of the range take chance out of the duration, so the shrinking lasts exactly 0.5
    // s.
    parameters->downScaleAnimationTimeRange = {0.5f, 0.5f};
    parameters->downScaleAnimationCurve = Curve::Linear();
    Ref<SceneObject> ruin = SceneObject::Make("Ruin"), piece = SceneObject::Make("Piece", &ruin->transform());
    ruin->SetActive(false);
    piece->transform().SetLocalScale(Vec3(2));
    auto shrinker = ruin->Add<ObstaclePartsDownScaleAnimationStarter>();
    shrinker->animationParameters = parameters;
    shrinker->obstacleParts = {Ref<Transform>(&piece->transform())};
    ruin->SetActive(true);
    // Stops 0.1 s before the delay ends, when the piece must still have its full size.
    if (delay > 0) game.Seconds(delay - 0.1);
    EXPECT_EQ(piece->transform().LocalScale(), Vec3(2));
    // Both cases end 0.25 s into the shrinking, since with a delay 0.1 s of waiting is left. That
    // is half of 0.5 s, so the size is halfway from 2 to 0.
    game.Seconds(delay > 0 ? 0.35 : 0.25);
    EXPECT_NEAR(piece->transform().LocalScale().x, 1, 0.15f);
    EXPECT_TRUE(piece->ActiveSelf());
    // Now 0.65 s have passed since the shrinking began, more than its 0.5 s, and the finished
    // piece is switched off.
    game.Seconds(0.4);
    EXPECT_FALSE(piece->ActiveSelf());
  }
}

TEST_F(ObstacleTest, ItsFragmentsAreAsLargeAsItIs) {
  for (auto [size, factor] : {std::pair(Vec3(10), 1.f), {Vec3(2, 3, 1), 0.2f}}) {
    auto obstacle = Make();
    auto mesh = New<Mesh>();
    // Two opposite corners and the origin are enough: the bounds are exactly the wanted size,
    // whatever the triangle looks like.
    mesh->Set({{.position = size * -0.5f}, {.position = size * 0.5f}, {}}, {0, 1, 2});
    auto looks = obstacle->obstacleObject->Add<MeshRenderer>();
    looks->SetMesh(mesh);
    looks->SetMaterials({New<Material>()});
    obstacle->sceneObject().SetActive(true);
    game.Frames(1);
    EXPECT_NEAR(obstacle->Get<ObstacleDestroyerWithParticles>()->ScaleFactor(), factor, 0.001f);
  }
}

TEST_F(ObstacleTest, AFigureFallsWhenItIsHit) {
  Ref<SceneObject> figure = SceneObject::Make("Figure");
  figure->SetActive(false);
  auto limb = SceneObject::Make("Limb", &figure->transform())->Add<RigidBody>();
  auto motion = figure->Add<TransformsPathData>();
  auto ragdoll = figure->Add<RagdollStateController>();
  ragdoll->componentToToggle = {motion};
  figure->SetActive(true);
  game.Seconds(0.5);
  // The body doesn't fall while the figure stands, so the ragdoll controller has to hold it until
  // it is activated.
  EXPECT_EQ(limb->Position().y, 0);
  ragdoll->Activate();
  game.Seconds(0.5);
  // Half a second of free fall is about 1.2 m, so the limit leaves room for a slower start. The
  // listed component must be off, or it could go on moving the figure.
  EXPECT_LT(limb->Position().y, -0.5f);
  EXPECT_FALSE(motion->Enabled());
}

TEST(MovementByDirectedPathTest, GoesFromPointToPointAndStaysAtTheEnd) {
  // The points are 10 apart, so the path is 20 long and 15 is 0.75 of it. Another 10 would lead to
  // 25 but ends at 20.
  MovementByDirectedPath way({{{0, 0, 0}}, {{0, 0, 10}}, {{0, 0, 20}, Euler(0, 90, 0)}});
  EXPECT_EQ(way.Move(15).position.z, 15);
  EXPECT_FLOAT_EQ(way.NormalizedDistanceTraveled(), 0.75f);
  EXPECT_FALSE(way.PathIsCompleted());
  EXPECT_EQ(way.Move(10).position.z, 20);
  EXPECT_TRUE(way.PathIsCompleted());
  // 0.75 lies halfway between the second and the third point, so the turn is half of 90 degrees.
  // Asking this doesn't depend on how far the mover has gone.
  EXPECT_NEAR(EulerOf(way.Lerp(0.75f).rotation).y, 45, 0.01f);
  way.Reset();
  EXPECT_EQ(way.Move(1).position.z, 1);
}
