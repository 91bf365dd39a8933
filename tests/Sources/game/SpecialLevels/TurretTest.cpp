// Turrets beside the track.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/LevelDesign/SimpleGunTurret.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/scene/Scene.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// Runs on the bare Driver, without the game around it. Members are built in order, so the driver
// is there before the target's object, and the services are created after both but before any
// turret.
class TurretTest : public testing::Test {
 protected:
  TurretTest() {
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    The::SetVFXManager(New<VFX::VFXManager>());
  }

  // The turret is switched on only when its fields are set, so it doesn't start without a target
  // or a bullet. The bullet is an inactive template, made once and shared by each turret of a
  // test.
  Ref<SimpleGunTargetShooting> MakeTurret() {
    if (!bullet_) {
      bullet_ = SceneObject::Make("Bullet");
      bullet_->SetActive(false);
      auto bullet = bullet_->Add<SimpleGunBullet>();
      bullet->exposionVFXName = "HitSparksVFX";
      bullet->bulletMovementSpeed = 50;
      bullet->bulletObstacleComponent = SceneObject::Make("Hit", &bullet_->transform())->Add<Obstacle>();
    }
    Ref<SceneObject> object = SceneObject::Make("Turret");
    object->SetActive(false);
    auto turret = object->Add<SimpleGunTargetShooting>();
    turret->holderPoint = turret->spawnBulletPoint = &object->transform();
    turret->targetPoint = target;
    turret->bulletPrefab = bullet_;
    object->SetActive(true);
    return turret;
  }
  // Counts only active bullets: the pool keeps the unused ones as inactive children. Without a
  // pool nothing flies.
  static std::vector<Ref<SimpleGunBullet>> Flying() {
    auto pool = Scene::FindObject("BulletsPool");
    return pool ? pool->GetAllInChildren<SimpleGunBullet>() : std::vector<Ref<SimpleGunBullet>>();
  }

  Driver game;
  Ref<Transform> target = &SceneObject::Make("Point")->transform();

 private:
  Ref<SceneObject> bullet_;
};

}  // namespace

TEST_F(TurretTest, FiresAtOnceAsLongAsItsTargetIsNear) {
  target->SetPosition({0, 0, 200});
  auto turret = MakeTurret();
  game.Seconds(1);
  EXPECT_EQ(Flying().size(), 0u);
  for (int again = 0; again < 2; ++again) {
    target->SetPosition({0, 0, 120});
    game.Frames(2);
    EXPECT_EQ(Flying().size(), 1u);
    game.Seconds(0.7);
    EXPECT_EQ(Flying().size(), 3u);
    target->SetPosition({0, 0, 141});
    // A bullet makes 50 a second, so 141 takes about 2.8 seconds. After 4 the last one has
    // arrived, and no new one was fired at this distance.
    game.Seconds(4);
    EXPECT_EQ(Flying().size(), 0u);
  }
  target->SetPosition({0, 0, 120});
  game.Frames(2);
  for (bool isOn : {false, true}) turret->SetEnabled(isOn);
  game.Frames(2);
  EXPECT_EQ(Flying().size(), 2u) << "one that was switched off begins anew";
}

TEST_F(TurretTest, ABulletFollowsItsTargetOrHitsWhatDrivesIntoIt) {
  target->SetPosition({0, 0, 100});
  auto turret = MakeTurret();
  game.Frames(2);
  // Stops the turret after one shot; the bullet flies on without it.
  turret->SetEnabled(false);
  Ref<SimpleGunBullet> bullet = Flying().at(0);
  game.Seconds(1);
  // After a second the bullet is near z 50, so the target is now about 30 to its side. That takes
  // 0.6 seconds: not there after 0.4, but after 0.7.
  target->SetPosition({30, 0, 50});
  game.Seconds(0.4);
  EXPECT_GT(bullet->transform().Position().x, 15);
  EXPECT_FALSE(bullet->CanBeUsed());
  game.Seconds(0.3);
  EXPECT_TRUE(bullet->CanBeUsed());
  EXPECT_FALSE(bullet->sceneObject().ActiveSelf());

  bullet->Shoot({0, 0, 0}, target);
  game.Frames(3);
  // Three frames are too few to reach the target, so it is the obstacle that ends this flight.
  bullet->bulletObstacleComponent->Interact(nullptr, false);
  EXPECT_TRUE(bullet->CanBeUsed());
}

TEST_F(TurretTest, AllShareTheirBullets) {
  auto first = MakeTurret(), second = MakeTurret();
  Ref<SceneObject> pool = Scene::FindObject("BulletsPool");
  EXPECT_EQ(pool->transform().Children().size(), 5u);
  // The pool has to outlive the first turret and go with the last one.
  DestroyNow(Ref<SceneObject>(&first->sceneObject()));
  game.Frames(2);
  EXPECT_TRUE(pool);
  DestroyNow(Ref<SceneObject>(&second->sceneObject()));
  game.Frames(2);
  EXPECT_FALSE(pool);
}
