// What tracks do by themselves.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/LevelDesign/Explosions.h"
#include "Sources/game/LevelDesign/LevelBehaviours.h"
#include "Sources/game/LevelDesign/ToggleObjectsByOnTriggerEnterEvent.h"
#include "Sources/game/LevelDesign/TornadoRigidbodyMagnet.h"
#include "Sources/game/LevelDesign/UnderwaterEffect.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

class LevelDesignTest : public testing::Test {
 protected:
  // `game` is a member, so it is already constructed when this body runs and the update layers are
  // made.
  LevelDesignTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }

  /// Off, so that its fields can be set first.
  static Ref<SceneObject> Make(const std::string& name, Vec3 place = Vec3(0), bool active = false) {
    Ref<SceneObject> object = SceneObject::Make(name);
    object->SetActive(active);
    object->transform().SetPosition(place);
    return object;
  }
  static Ref<RigidBody> MakeBody(const std::string& tag, Vec3 place) {
    Ref<SceneObject> object = Make(tag, place);
    object->SetTag(tag);
    object->Add<BoxCollider>();
    auto body = object->Add<RigidBody>();
    // Without gravity a body stays where it is put, so whatever moves it later is the effect under
    // test.
    body->SetUsesGravity(false);
    object->SetActive(true);
    return body;
  }
  static Ref<SphereCollider> AddZone(SceneObject& object, float radius) {
    auto zone = object.Add<SphereCollider>();
    zone->SetTrigger(true);
    zone->SetRadius(radius);
    return zone;
  }

  Driver game{{.mustTakeFrom = LogLevel::Warning}};
};

}  // namespace

TEST_F(LevelDesignTest, ATriggerSwitchesOnceAndOnlyForWhomItIsMeant) {
  Ref<SceneObject> object = Make("Zone"), lamp = Make("Lamp");
  AddZone(*object, 1);
  auto toggle = object->Add<ToggleObjectsByOnTriggerEnterEvent>();
  toggle->otherColliderTagNameFilter = "Vehicle";
  toggle->objectsToEnable = {lamp};
  toggle->oneTime = true;
  object->SetActive(true);
  // The stone comes first because the toggle works only once: if it counted, the lamp would go on
  // for the wrong body and the toggle would be spent before the vehicle arrives.
  MakeBody("Stone", Vec3(0));
  // Touches are reported by physics steps, so a few frames have to pass before anything can be
  // expected.
  game.Frames(3);
  EXPECT_FALSE(lamp->ActiveSelf());
  MakeBody("Vehicle", Vec3(0));
  game.Frames(3);
  EXPECT_TRUE(lamp->ActiveSelf());
  EXPECT_FALSE(toggle->Enabled());
}

TEST_F(LevelDesignTest, LapsChangeTheTrack) {
  Ref<SceneObject> object = Make("Laps"), first = Make("First"), second = Make("Second", {}, true);
  // Each entry holds what to switch on and what to switch off, and either may be null. The first
  // entry belongs to lap 1, since laps count from 1 and the list from 0.
  object->Add<ObjectsTogglerByLapNumber>()->lapDatas = {{first, nullptr}, {nullptr, second}};
  object->SetActive(true);
  The::RaceEvents()->LapCompletedByPlayer.Invoke(1);
  EXPECT_TRUE(first->ActiveSelf() && second->ActiveSelf());
  The::RaceEvents()->LapCompletedByPlayer.Invoke(2);
  EXPECT_FALSE(second->ActiveSelf());
  // There is no entry for a third lap. The list must not be read past its end; getting through the
  // call is the whole check.
  The::RaceEvents()->LapCompletedByPlayer.Invoke(3);
}

TEST_F(LevelDesignTest, AnotherTouchSavesWhatWouldBreak) {
  // The other body is destroyed after its touch, so that the next one is a new body entering and
  // not one that was there all along.
  auto touch = [&](const char* tag, const Ref<RigidBody>& vase) {
    Ref<RigidBody> other = MakeBody(tag, vase->Position());
    game.Frames(3);
    DestroyNow(Ref<SceneObject>(&other->sceneObject()));
  };
  for (bool isSaved : {false, true}) {
    // The second vase stands 50 away, clear of the place where the first one was broken.
    Ref<RigidBody> vase = MakeBody("Vase", {isSaved ? 50.f : 0.f, 0, 0});
    vase->sceneObject().Add<DestroyGameObjectByCollide>()->collideWithCollidersTagName = "Vehicle";
    touch("Vehicle", vase);
    if (isSaved) touch("Stone", vase);
    // Long enough for the delay between the touch and the breaking to run out. A touch by another
    // tag within that time calls the breaking off.
    game.Seconds(1.5);
    // The reference turns false once its object is destroyed, even though the variable still holds
    // it.
    EXPECT_EQ(bool(vase), isSaved);
  }
}

TEST_F(LevelDesignTest, AMineWarnsBeforeItExplodes) {
  Ref<SceneObject> object = Make("Mine"), alarm = Make("Alarm"), fire = Make("Fire"),
                   trigger = Make("Trigger"), shell = Make("Shell", {}, true);
  auto mine = object->Add<ExplosiveMineObstacleAnimation>();
  mine->alarmParticleObject = alarm;
  mine->explosionParticleObject = fire;
  mine->obstacleTriggerObject = trigger;
  mine->mineToDisableObject = shell;
  object->SetActive(true);
  // No delay is set here, so the component's own has to end between 0.3 and 0.6 seconds. Until
  // then only the alarm shows; afterwards the shell gives way to the fire, and the trigger can
  // hurt.
  game.Seconds(0.3);
  EXPECT_TRUE(alarm->ActiveSelf() && shell->ActiveSelf() && !trigger->ActiveSelf());
  game.Seconds(0.3);
  EXPECT_TRUE(fire->ActiveSelf() && trigger->ActiveSelf() && !shell->ActiveSelf());
}

TEST_F(LevelDesignTest, WhatIsGoneDoesNothingMore) {
  // A held reference keeps the destroyed component in memory, a dropped one lets it go. The delay
  // of half a second is still running in both cases, and when it ends it must touch nothing and
  // log nothing.
  for (bool isHeld : {false, true}) {
    Ref<SceneObject> object = Make("Sign");
    auto disabler = object->Add<LevelObjectDelayedDisabler>();
    disabler->disableDelay = 0.5f;
    object->SetActive(true);
    DestroyNow(object);
    if (!isHeld) object = nullptr, disabler = nullptr;
    game.Seconds(1);
    EXPECT_EQ(game.TakeLog(), "");
  }
}

TEST_F(LevelDesignTest, ASpawnerGoesOnAtItsRate) {
  Ref<SceneObject> object = Make("Spawner");
  auto spawner = object->Add<ObjectsSpawnerWithSpawnRate>();
  spawner->spawnPoint = Ref<Transform>(&object->transform());
  spawner->objectPrefab = Make("Ball");
  // These are seconds between two balls, not balls in a second: they come at 0, 0.5 and 1.0, which
  // makes three after 1.2 seconds.
  spawner->spawnRate = 0.5f;
  object->SetActive(true);
  game.Seconds(1.2);
  // The spawn point is the spawner's own transform, so the balls can be counted as its children.
  EXPECT_EQ(object->transform().ChildCount(), 3);
}

TEST_F(LevelDesignTest, OnlyARocketBlowsAPropUpAndOnlyOnce) {
  Ref<RigidBody> prop = MakeBody("Prop", Vec3(0));
  prop->SetKinematic(true);
  // The blast comes from two units below, so it throws the prop upwards, which the height shows
  // later.
  Ref<SceneObject> below = Make("Below", {0, -2, 0}, true);
  auto explosion = prop->sceneObject().Add<ForceExplosionOnTriggerEnter>();
  explosion->explosionPosition = Ref<Transform>(&below->transform());
  AddZone(prop->sceneObject(), 3);
  // At 2.5 the stone is well inside the zone of 3, so only its tag keeps the prop from going off.
  MakeBody("Stone", {2.5f, 0, 0});
  game.Frames(3);
  EXPECT_TRUE(prop->IsKinematic());
  MakeBody("Rocket", {-2.5f, 0, 0});
  game.Seconds(0.5);
  EXPECT_GT(prop->Position().y, 1);
  // The prop is cleared away some time after the blast, and its reference turns false.
  game.Seconds(3);
  EXPECT_FALSE(prop);
}

TEST_F(LevelDesignTest, AnExplosionSparesCarsThatBreakThrough) {
  Ref<SceneObject> object = Make("Explosion"), barrel = Make("Barrel");
  auto explosion = object->Add<ExplosionForObstacleTrigger>();
  explosion->obstacleTriggerSphereCollider = AddZone(*object, 5);
  explosion->obstacleTrigger = barrel->Add<ObstacleTrigger>();
  object->SetActive(true);
  auto enter = [&](bool breaksThrough) {
    Ref<RigidBody> body = MakeBody("Car", {0, 0, 2});
    auto car = body->sceneObject().Add<CarTrigger>();
    if (breaksThrough) car->SetIgnoreObstacleMode(true);
    // The mode is on when the touch starts and off again when it ends. The explosion therefore has
    // to note at the start whom it spares; judged at the end, this car would be thrown like the
    // other one.
    explosion->obstacleTrigger->TriggerEnterStart(car);
    if (breaksThrough) car->SetIgnoreObstacleMode(false);  // by the obstacle itself
    explosion->obstacleTrigger->TriggerEnterEnd(car);
    game.Frames(2);
    return glm::length(body->Velocity());
  };
  EXPECT_EQ(enter(true), 0);
  EXPECT_GT(enter(false), 1);
}

TEST_F(LevelDesignTest, ATornadoTurnsFiftyThingsAStepAndDropsThem) {
  Ref<SceneObject> object = Make("Tornado");
  object->Add<TornadoRigidbodyMagnet>()->magnetPoint = {0, 30, 0};
  AddZone(*object, 60);
  std::vector<Ref<RigidBody>> things;
  // Eleven to a row and 3 apart, they reach from -15 to 15 across and from 0 to 30 in depth. The
  // farthest is about 34 from the middle, well within the zone of 60.
  for (int i = 0; i < 120; ++i)
    things.push_back(MakeBody("Thing", {float(i % 11) * 3 - 15, 0, float(i / 11) * 3}));
  object->SetActive(true);
  auto moving = [&] {
    return std::ranges::count_if(things, [](const auto& thing) { return thing->Velocity().y > 0; });
  };
  // The wait ends as soon as something rises, so that just one step has been made. It may take
  // hold of 50 of the 120 and must leave the rest for later steps.
  game.WaitUntil([&] { return moving() > 0; }, "the first step", 1);
  EXPECT_EQ(moving(), 50);
  game.Seconds(3);
  EXPECT_TRUE(std::ranges::none_of(things, [](const auto& t) { return t->sceneObject().ActiveSelf(); }));
}

TEST_F(LevelDesignTest, UnderWaterFogComesNearAndGoesAgain) {
  auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->sceneObject().SetTag("MainCamera");
  Environment& air = Environment::Current();
  // The clear air is set up before the water is switched on, since these are the values that have
  // to come back when the camera rises again.
  air.fogEnabled = false;
  air.fogEnd = 200;
  air.fogColor = {1, 1, 1, 1};
  Ref<SceneObject> object = Make("Water");
  auto water = object->Add<UnderwaterEffect>();
  water->underwaterFogColor = {0, 0, 0, 1};
  water->fogEndDistance = 20;
  object->SetActive(true);
  struct Case {
    float height, fogEnd, brightness;
    bool fog;
  };
  // The surface lies at 0. Five below it the colour is halfway from 1 to 0, while the fog has come
  // 75 of its 180 nearer, from 200 towards 20. At 30 below, both have arrived. The last row checks
  // that coming up restores everything, the switched-off fog included.
  for (const Case& c :
       {Case{5, 200, 1, false}, {-5, 125, 0.5f, true}, {-30, 20, 0, true}, {1, 200, 1, false}}) {
    camera->transform().SetPosition({0, c.height, 0});
    game.Frames(1);
    EXPECT_FLOAT_EQ(air.fogEnd, c.fogEnd) << c.height;
    EXPECT_FLOAT_EQ(air.fogColor.r, c.brightness) << c.height;
    EXPECT_EQ(air.fogEnabled, c.fog) << c.height;
  }
}
