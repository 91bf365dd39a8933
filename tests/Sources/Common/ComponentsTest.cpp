/*
 * Checks small scene components in running frames, and the holder on which objects outside the
 * scene run their routines. Most tests share a fixture that creates the update layers first; the
 * one that needs a picture builds its own driver and does so itself. Results are read from
 * transforms, from counters, and from a story that a routine writes as it goes.
 */
#include "Sources/Common/Components/CoroutinesHolder.h"
#include "Sources/Common/Components/SmallComponents.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;

class ComponentsTest : public Running {
 protected:
  ComponentsTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
};

TEST(ComponentsInAPictureTest, OneTurnsWhileItIsEnabled) {
  Driver game({.picture = true});
  UpdateLayersManager::Create(UpdatesSystem::Instance());
  Ref<SimpleRotation> rotation = SceneObject::Make("Fan")->Add<SimpleRotation>();
  rotation->speed = 90;
  game.Frames(2, 0.25);
  // Two frames of 0.25 seconds at 90 degrees a second make 45. The half second spent disabled adds
  // nothing, and the one frame after it adds 22.5, which gives 67.5.
  EXPECT_TRUE(Same(rotation->transform().Rotation(), Euler(0, 45, 0)));
  rotation->SetEnabled(false);
  game.Frames(2, 0.25);
  rotation->SetEnabled(true);
  game.Frames(1, 0.25);
  EXPECT_TRUE(Same(rotation->transform().Rotation(), Euler(0, 67.5f, 0)));
}  // and ends with the application, whose layers are gone by then

TEST_F(ComponentsTest, OneHasTheSizeOfARectangle) {
  Ref<SceneObject> reference = SceneObject::MakeRect("Reference");
  auto& rect = static_cast<RectTransform&>(reference->transform());
  rect.SetSize({1080.7f, 1920});
  Ref<ScaleByResolution> scale = SceneObject::Make("Smoke")->Add<ScaleByResolution>();
  scale->referenceRectTransform = &rect;
  Frames(1);
  // The fraction of 1080.7 is dropped, not rounded, and the depth becomes 0.
  EXPECT_EQ(scale->transform().LocalScale(), Vec3(1080, 1920, 0));
  // Overwritten by hand to show whether the component writes again while the rectangle stays the
  // same.
  scale->transform().SetLocalScale(Vec3(1));
  Frames(1);
  EXPECT_EQ(scale->transform().LocalScale(), Vec3(1)) << "only when the rectangle has changed";
}

TEST_F(ComponentsTest, OneTellsOfWhatEntersAndAnotherHidesIt) {
  Ref<SceneObject> gate = SceneObject::Make("Gate"), ball = SceneObject::Make("Ball");
  gate->Add<BoxCollider>()->SetTrigger(true);
  Ref<TriggerEnterEventResender> resender = gate->Add<TriggerEnterEventResender>();
  gate->Add<DisableOnTriggerEnter>();
  int entered = 0;
  resender->EnteredTrigger += {resender, [&] { ++entered; }};
  ball->transform().SetPosition({0, 5, 0});
  ball->Add<SphereCollider>();
  ball->Add<RigidBody>();
  // Time for the ball to fall from a height of 5 through the gate. Both components on the gate act
  // on the same entry: the count goes up and the ball is switched off.
  Seconds(2);
  EXPECT_EQ(entered, 1);
  EXPECT_FALSE(ball->ActiveSelf());
}

struct Shop : Object {
  // Writes to the story at the moment the last reference goes, which makes the lifetime visible.
  // So story must be set on every Shop, and the string must outlive it.
  ~Shop() override { *story += "closed"; }
  Routine Flash(Ref<CoroutinesHolder>) {
    for (int i = 0; i < 3; ++i) {
      *story += std::to_string(i) + " ";
      co_await Delay(0.1);
    }
  }
  std::string* story;
};

TEST_F(ComponentsTest, AServicesRoutineRunsOnAHolderAndKeepsItsService) {
  std::string story;
  Ref<Shop> shop = New<Shop>();
  shop->story = &story;
  // Stopping an empty routine must not create the global holder, as the next check shows.
  CoroutinesHolder::StopGlobalCoroutine({});
  EXPECT_FALSE(Scene::FindObject("[GLOBAL_COROUTINES_HOLDER]"));
  Routine flash = CoroutinesHolder::StartCoroutineST(Bind<&Shop::Flash>(shop));
  // The routine runs up to its first wait within the call, before any frame.
  EXPECT_EQ(story, "0 ");
  // From here only the running routine keeps the shop alive, so "closed" must come after the last
  // number.
  shop = nullptr;
  Seconds(1);
  EXPECT_EQ(story, "0 1 2 closed");
  EXPECT_FALSE(flash.Running());

  Ref<CoroutinesHolder> holder = CoroutinesHolder::Instance();
  EXPECT_EQ(holder, CoroutinesHolder::Instance());
  EXPECT_EQ(&holder->sceneObject(), &Find("[GLOBAL_COROUTINES_HOLDER]"));
  // With the holder's object destroyed, Instance() has to supply a new holder instead of the dead
  // one.
  DestroyNow(Ref<SceneObject>(&holder->sceneObject()));
  EXPECT_TRUE(CoroutinesHolder::Instance());

  shop = New<Shop>();
  shop->story = &story;
  story.clear();
  // With false the routine gets a holder of its own, on an object named after the method, instead
  // of the global one.
  flash = CoroutinesHolder::StartCoroutineST(Bind<&Shop::Flash>(shop), false);
  EXPECT_TRUE(Find("CoroutinesHolder Flash").ActiveSelf());
  CoroutinesHolder::StopGlobalCoroutine(flash);
  Seconds(1);
  // Stopped at its first wait, so 1 and 2 never come. The test still holds the shop, so "closed"
  // is missing too.
  EXPECT_EQ(story, "0 ");
}
