// Small things that levels put together.
#include <gtest/gtest.h>

#include <set>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/LevelDesign/TrackSideUtilities.h"
#include "Sources/game/Values/Constants.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Renderer.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// The Driver is a member, so it is there before the constructor's body creates the update layers.
// MakeOff hands out inactive objects, which a test fills with components and activates when their
// fields are set.
class TrackSideUtilitiesTest : public testing::Test {
 protected:
  TrackSideUtilitiesTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
  static Ref<SceneObject> MakeOff(const char* name, Vec3 place = Vec3(0)) {
    Ref<SceneObject> object = SceneObject::Make(name);
    object->SetActive(false);
    object->transform().SetPosition(place);
    return object;
  }
  Driver game{{.mustTakeFrom = LogLevel::Error}};
};

}  // namespace

TEST_F(TrackSideUtilitiesTest, ColoursDifferAsLongAsThereAreSome) {
  const std::vector<Color> colors{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
  auto make = [&](int material, RandomColorPicker::ColorPropertyChangeMethodType how) {
    Ref<SceneObject> object = MakeOff("Lamp");
    auto picker = object->Add<RandomColorPicker>();
    picker->meshRenderer = object->Add<MeshRenderer>();
    picker->meshRenderer->SetMaterials({New<Material>()});
    picker->colors = colors;
    picker->colorPropertyName = "_Color";
    picker->materialIndex = material;
    picker->colorChangeMethodType = how;
    object->SetActive(true);
    return picker;
  };
  using How = RandomColorPicker::ColorPropertyChangeMethodType;
  auto hueOf = [](Color color) { return color.r > 0 ? 0 : color.g > 0 ? 1 : 2; };
  std::set<int> seen;
  Ref<RandomColorPicker> last;
  for (How how :
       {How::UseMaterialPropertyBlock, How::CreateMaterialInstance, How::UseMaterialPropertyBlock}) {
    // A property block colours the renderer, so index 7 has to work although the lamp has one
    // material. A material instance needs an index that exists.
    last = make(how == How::UseMaterialPropertyBlock ? 7 : 0, how);
    seen.insert(hueOf(how == How::UseMaterialPropertyBlock
                          ? last->meshRenderer->Overrides().GetColor("_Color")
                          : last->meshRenderer->GetMaterial()->Values().GetColor("_Color")));
  }
  // The three lamps are all still on, so a colour given twice would leave the set smaller than 3.
  EXPECT_EQ(seen.size(), 3u);
  // Whoever goes leaves his colour to the next one.
  const int freed = hueOf(last->meshRenderer->Overrides().GetColor("_Color"));
  // The other two lamps keep their colours, so the freed one is all that is left to give.
  last->sceneObject().SetActive(false);
  EXPECT_EQ(hueOf(make(0, How::UseMaterialPropertyBlock)->meshRenderer->Overrides().GetColor("_Color")),
            freed);

  // Index 1 is just past the single material.
  make(1, How::CreateMaterialInstance);
  EXPECT_NE(game.TakeLog().find("[RandomColorPicker] materialIndex is not correct"), std::string::npos);
}

TEST_F(TrackSideUtilitiesTest, WhatFallsSticksInTheRoad) {
  Ref<SceneObject> road = SceneObject::Make("Road");
  road->SetLayer(RaycastMasksAndLayers::RoadLayer());
  road->Add<BoxCollider>()->SetSize({10, 2, 10});  // its top is 1 m up
  // The road reaches from -5 to 5 along x, so the pole at 50 has nothing below it.
  for (float x : {0.f, 50.f}) {
    Ref<SceneObject> pole = MakeOff("Pole", {x, 6, 0});
    auto stick = pole->Add<StickableInGround>();
    stick->objectRigidbody = pole->Add<RigidBody>();
    stick->colliderToToggle = pole->Add<BoxCollider>();
    stick->stickInPointYOffset = .5f;
    stick->clampYPosition = true;
    pole->SetActive(true);
    // Right after activation the pole above the road has its collider switched off, while the one
    // without ground keeps it and stays a moving body.
    EXPECT_EQ(stick->colliderToToggle->Enabled(), x > 0);
    // The fall of 5 m to the top of the road takes about one second, so two leave time to stick.
    game.Seconds(2);
    EXPECT_EQ(stick->objectRigidbody->IsKinematic(), x == 0);
    if (x == 0) EXPECT_NEAR(pole->transform().Position().y, .5f, .001);
  }
  EXPECT_NE(game.TakeLog().find("Can't find ground under StickableInGround!"), std::string::npos);
}

TEST_F(TrackSideUtilitiesTest, WhatIsAttachedRidesAlongAndIsSwallowed) {
  Ref<SceneObject> ball = SceneObject::Make("Ball"), twig = SceneObject::Make("Twig");
  twig->transform().SetPosition({2, 0, 0});
  auto attachable = twig->Add<Attachable>();
  attachable->OnBecomeAttached(Ref<Transform>(&ball->transform()));
  // A quarter turn about up takes (2, 0, 0) to (0, 0, -2), and the ball's new place adds 5 m of
  // height. The scale of 3 must not count, or the twig would end up 6 m away.
  ball->transform().SetPose({0, 5, 0}, AngleAxis(90, up));
  ball->transform().SetLocalScale(Vec3(3));
  game.Frames(2);
  EXPECT_NEAR(Length(twig->transform().Position() - Vec3(0, 5, -2)), 0, .001);
}

TEST_F(TrackSideUtilitiesTest, PushesWhenItIsThereAndGoesLater) {
  Ref<SceneObject> object = MakeOff("Crate"), lid = SceneObject::Make("Lid");
  auto push = object->Add<ApplyForceAtPointToRigidbodyOnActivation>();
  push->rigidBody = object->Add<RigidBody>();
  // Without gravity the push alone accounts for the velocity checked below.
  push->rigidBody->SetUsesGravity(false);
  push->forcePoint = Ref<Transform>(&object->transform());
  push->forceMode = ForceMode::VelocityChange;
  push->objectsToDisable = {lid};
  push->waitBeforeDisableTime = 1;
  object->SetActive(true);
  game.Seconds(.8);
  EXPECT_NEAR(push->rigidBody->Velocity().z, 1, .05);
  push->SetEnabled(false);
  // Started again at 0.8 s, the countdown ends at 1.8 s. The lid is therefore still there at 1.6
  // s, when the first countdown would have been over, and gone at 1.9 s.
  push->SetEnabled(true);  // the countdown begins anew
  game.Seconds(.8);
  EXPECT_TRUE(lid->ActiveSelf());
  game.Seconds(.3);
  EXPECT_FALSE(lid->ActiveSelf());
}
