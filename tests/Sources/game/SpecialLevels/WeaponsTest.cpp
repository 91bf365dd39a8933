// What the weapons of a car do to their targets.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "Sources/game/SpecialLevels/Weapons/CarRocketLauncherWeapon.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAlarms.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAmmunition.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetFollower.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetSelector.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// Puts weapons and targets into an otherwise empty scene. Objects are built switched off, given
// their fields, and switched on last, so that components start with everything in place. Selectors
// find targets through trigger zones, which is why both cars and targets get one.
class WeaponsTest : public testing::Test {
 protected:
  WeaponsTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }

  /// Off, so that its fields can be set first.
  static Ref<SceneObject> Make(const std::string& name, Transform* parent = nullptr, Vec3 place = Vec3(0)) {
    Ref<SceneObject> object = SceneObject::Make(name, parent);
    object->SetActive(false);
    object->transform().SetLocalPosition(place);
    return object;
  }
  static Ref<BoxCollider> AddZone(SceneObject& object, Vec3 size) {
    auto zone = object.Add<BoxCollider>();
    zone->SetTrigger(true);
    zone->SetSize(size);
    return zone;
  }
  // The type says which weapons may fire at it, and types can be combined. The zone of 4 m lets it
  // be seen slightly before its centre is within the sights.
  static Ref<CarWeaponTarget> MakeTarget(Vec3 place, CarWeaponType type, float hitPoints = 100) {
    Ref<SceneObject> object = Make("Target", nullptr, place);
    AddZone(*object, Vec3(4));
    auto target = object->Add<CarWeaponTarget>();
    target->m_TargetGunType = type;
    target->initialHP = hitPoints;
    object->SetActive(true);
    return target;
  }

  /// Looks along z, 100 m far and 20 m wide.
  template <class Weapon, class Selector = CarWeaponTargetSelector>
  Ref<Weapon> MakeWeapon(CarWeaponType type, int ammunition,
                         const std::function<void(Weapon&)>& change = {}) {
    // Each call makes another car and leaves the earlier one in the scene, still working; `car_`
    // only refers to the latest.
    car_ = Make("Car");
    car_->Add<RigidBody>()->SetKinematic(true);
    Ref<SceneObject> sights = SceneObject::Make("Sights", &car_->transform());
    // The zone is placed by its centre, so 100 m around z 50 reach from the car at 0 to 100, and
    // 20 m of width reach 10 to either side.
    AddZone(*sights, {20, 10, 100})->SetCenter({0, 0, 50});
    Ref<SceneObject> object = SceneObject::Make("Weapon", &car_->transform());
    auto weapon = object->Add<Weapon>();
    weapon->m_CurrentAmmunitionAmount = ammunition;
    auto selector = object->Add<Selector>();
    selector->weaponType = type;
    selector->carWeaponTargetTriggerSectors = {sights->Add<CarWeaponTriggerSector>()};
    // The last chance to set fields: the next line switches the car on, and the weapon starts with
    // what it has.
    if (change) change(*weapon);
    car_->SetActive(true);
    return weapon;
  }
  Ref<CarMachineGunWeapon> MakeGun(int ammunition) {
    return MakeWeapon<CarMachineGunWeapon>(CarWeaponType::MachineGun, ammunition, [](auto& gun) {
      gun.machineGunBulletEffectPrefab = Make("Bullet");
      gun.machineGunBulletEffectPrefab->template Add<MachineGunBulletEffect>();
      // Two barrels at the same place. A shot uses one round and deals its damage once, however
      // many barrels there are.
      gun.buttelSpawnPoints = {&gun.transform(), &gun.transform()};
    });
  }
  Ref<CarRocketLauncherWeapon> MakeLauncher(int missiles) {
    return MakeWeapon<CarRocketLauncherWeapon>(CarWeaponType::Missile, missiles, [](auto& launcher) {
      // The parent is switched off and the missile isn't, so the template rests in the scene
      // without being inactive itself.
      Ref<SceneObject> missile = launcher.missileBoxProjectile =
          SceneObject::Make("Missile", &Make("Templates")->transform());
      missile->Add<RigidBody>()->SetKinematic(true);
      AddZone(*missile, {0.4f, 0.4f, 3});
      missile->Add<MissileProjectileMovement>();
      missile->Add<MissileProjectile>();
      // The slots are also the limit of what the launcher can hold: four missiles.
      for (int slot = 0; slot < 4; ++slot) {
        launcher.missileBoxProjectileSpawnPoints.push_back(
            &SceneObject::Make("Slot" + std::to_string(slot), &launcher.transform())->transform());
      }
    });
  }
  static Ref<CarWeaponAmmunitionBox> MakeBox(CarWeaponType type, int amount) {
    auto box = SceneObject::Make("Box")->Add<CarWeaponAmmunitionBox>();
    box->carWeaponAmmunitions = {{amount, type}};
    return box;
  }
  // Sends the event of a collected box directly, so no car has to drive through it.
  static void Collect(const Ref<CarWeaponAmmunitionBox>& box) {
    The::RaceEvents()->MilitaryBaseModeAmmunitionCollected.Invoke(box);
  }

  Driver game;
  Ref<SceneObject> car_;
  Ref<Object> listener = New<Object>();
};

}  // namespace

TEST_F(WeaponsTest, ATargetDiesAtTheFourthHitAndOnlyOnce) {
  Ref<SceneObject> object = Make("Target");
  auto target = object->Add<CarWeaponTarget>();
  // This component passes the target's end on to the race's events, so it needs to know which
  // target it belongs to.
  object->Add<MilitaryBaseModeTargetObstacle>()->carWeaponTargetObstacle = target;
  auto behaviour = object->Add<CarWeaponTargetToggleObjectsOnDestroy>();
  behaviour->gameObjectsToEnableOnDestroy = {Make("Ruin")};
  object->SetActive(true);
  game.Frames(1);
  int counted = 0;
  The::RaceEvents()->MilitaryBaseModeTargetDestroyed += {listener, [&] { ++counted; }};
  // Hits of 30 take 100 down to 70, 40 and 10, and the fourth stops at 0 rather than at -20. The
  // ruin is checked before each hit, so it may not appear early.
  for (float left : {70.f, 40.f, 10.f, 0.f, 0.f}) {
    EXPECT_FALSE(behaviour->gameObjectsToEnableOnDestroy[0]->ActiveSelf());
    target->DealDamage(30);
    EXPECT_EQ(target->CurrentHP(), left);
    if (left == 0) break;
  }
  // A hit on a target that is already destroyed must not be counted again, or one target could
  // stand for two in a mission.
  target->DealDamage(30);
  EXPECT_EQ(counted, 1);
  EXPECT_TRUE(behaviour->gameObjectsToEnableOnDestroy[0]->ActiveSelf());
}

TEST_F(WeaponsTest, ATargetSetsOffItsObstacleOnce) {
  // Interaction sets off the obstacle, Activation doesn't. `staysThere` is about the target's own
  // object, which remains switched on only where the obstacle can be used more than once.
  struct {
    ObstacleTrigger::EObstacleTriggerEventType type;
    bool oneTime, staysThere, isHit;
  } cases[] = {{ObstacleTrigger::EObstacleTriggerEventType::Interaction, true, false, true},
               {ObstacleTrigger::EObstacleTriggerEventType::Interaction, false, true, true},
               {ObstacleTrigger::EObstacleTriggerEventType::Activation, true, false, false}};
  for (const auto& [type, oneTime, staysThere, isHit] : cases) {
    int hits = 0;
    Ref<SceneObject> thing = Make("Thing");
    auto obstacle = thing->Add<Obstacle>();
    obstacle->oneTimeInteraction = oneTime;
    obstacle->Interacted += {listener, [&] { ++hits; }};
    thing->SetActive(true);
    Ref<SceneObject> object = Make("Target");
    auto behaviour = object->Add<CarWeaponTargetDestroyObstacleTriggerBehavior>();
    behaviour->obstacle = obstacle;
    behaviour->triggerEventType = type;
    auto target = object->Add<CarWeaponTarget>();
    object->SetActive(true);
    // One blow takes the 100 points a target has when nothing else is set, so the behaviour runs
    // within this call.
    target->DealDamage(100);
    EXPECT_EQ(hits, int(isHit));
    EXPECT_EQ(object->ActiveSelf(), staysThere);
  }
}

TEST_F(WeaponsTest, TheMachineGunHitsAtOnceAndOnlyWhatIsForIt) {
  auto gun = MakeGun(20);
  std::vector<double> shots;
  int left = 20;
  // Each shot changes the amount by one, so this event gives the time of each shot as well as what
  // is left.
  gun->CurrentAmmunitionAmountChanged += {listener, [&] {
                                            shots.push_back(Time::Game());
                                            left = gun->CurrentAmmunitionAmount();
                                          }};
  // The nearest target is one the gun may not fire at, and another stands at 150 m, past the end
  // of the sights. Both have to keep their 100 points.
  auto forRockets = MakeTarget({0, 0, 20}, CarWeaponType::Missile);
  auto first = MakeTarget({3, 0, 40}, CarWeaponType::MachineGun),
       second = MakeTarget({-3, 0, 60}, CarWeaponType::MachineGun | CarWeaponType::Missile),
       outside = MakeTarget({0, 0, 150}, CarWeaponType::MachineGun);
  game.WaitUntil([&] { return !shots.empty(); }, "the first shot");
  EXPECT_EQ(first->CurrentHP(), 70) << "two barrels hit once, before any bullet is there";
  EXPECT_EQ(left, 19);
  game.Seconds(2);
  // At 30 a hit, 100 points take four shots, the last one partly lost. Two targets within the
  // sights make eight, and then the gun is silent although 12 rounds are left.
  EXPECT_EQ(shots.size(), 8u) << "four for each";
  for (size_t i = 1; i < shots.size(); ++i) EXPECT_GT(shots[i] - shots[i - 1], 0.1);
  EXPECT_FALSE(first->IsAlive() || second->IsAlive());
  EXPECT_EQ(forRockets->CurrentHP(), 100);
  EXPECT_EQ(outside->CurrentHP(), 100);
}

TEST_F(WeaponsTest, TheGunGoesOnFiringAtWhatAnotherWeaponDestroyed) {
  auto gun = MakeGun(20);
  auto target = MakeTarget({0, 0, 40}, CarWeaponType::MachineGun),
       next = MakeTarget({0, 0, 60}, CarWeaponType::MachineGun);
  // The dead target is also switched off, so the gun has to cope with an inactive object in the
  // middle of its series.
  target->Destroyed() += {listener, [&] { target->sceneObject().SetActive(false); }};
  game.WaitUntil([&] { return gun->CurrentAmmunitionAmount() == 19; }, "the first shot");
  target->DealDamage(1000);
  game.WaitUntil([&] { return next->CurrentHP() < 100; }, "the next target");
  // The series of four is meant for the first target: one shot hits it alive and three follow
  // after its end. The fifth hits the next target, so 20 - 5 leaves 15.
  EXPECT_EQ(gun->CurrentAmmunitionAmount(), 15);
}

TEST_F(WeaponsTest, WhatGetsOutOfSightIsDroppedForTheNext) {
  auto gun = MakeGun(20);
  // A million points can't be shot away in the time given, so only leaving the sights can end the
  // firing at it.
  auto target = MakeTarget({0, 0, 40}, CarWeaponType::MachineGun, 1e6f),
       next = MakeTarget({0, 0, 60}, CarWeaponType::MachineGun);
  game.Seconds(1);
  EXPECT_EQ(next->CurrentHP(), 100);
  // Behind the car, where the zone doesn't reach. The next target then needs four shots, for which
  // a second is enough.
  target->transform().SetPosition({0, 0, -40});
  game.Seconds(1);
  EXPECT_FALSE(next->IsAlive());
}

TEST_F(WeaponsTest, AnEmptyGunWaitsForABox) {
  auto gun = MakeGun(2);
  int ranOut = 0, collected = 0;
  gun->RanOutOfAmmo += {listener, [&] { ++ranOut; }};
  gun->AmmunitionCollected += {listener, [&] { ++collected; }};
  auto target = MakeTarget({0, 0, 40}, CarWeaponType::MachineGun);
  game.Seconds(1);
  // Two rounds of 30 leave 40 of 100. The target is still in sight afterwards, yet running out is
  // told only once.
  EXPECT_EQ(target->CurrentHP(), 40);
  EXPECT_EQ(ranOut, 1);
  Collect(MakeBox(CarWeaponType::Missile, 5));
  EXPECT_EQ(collected, 0);
  auto box = MakeBox(CarWeaponType::MachineGun, 10);
  Collect(box);
  // The same box a second time gives nothing: the amount stays at 10 and doesn't become 20.
  Collect(box);
  EXPECT_EQ(gun->CurrentAmmunitionAmount(), 10);
  EXPECT_EQ(collected, 1);
  game.Seconds(1);
  EXPECT_FALSE(target->IsAlive());
  // 990 and 50 would make 1040; the amount stops at 999.
  gun->SetCurrentAmmunitionAmount(990);
  Collect(MakeBox(CarWeaponType::MachineGun, 50));
  EXPECT_EQ(gun->CurrentAmmunitionAmount(), 999);
}

TEST_F(WeaponsTest, NoMissileIsWasted) {
  auto launcher = MakeLauncher(4);
  std::vector<double> launches;
  launcher->CurrentAmmunitionAmountChanged += {listener, [&] { launches.push_back(Time::Game()); }};
  // The target with 40 points is left alone although it is the nearest. The one with 100 takes two
  // missiles and the one with 50 takes one, so three of the four are launched.
  auto weak = MakeTarget({0, 0, 30}, CarWeaponType::Missile, 40),
       strong = MakeTarget({3, 0, 60}, CarWeaponType::Missile, 100),
       other = MakeTarget({-3, 0, 60}, CarWeaponType::Missile, 50);
  game.Seconds(12);
  EXPECT_EQ(launches.size(), 3u);
  for (size_t i = 1; i < launches.size(); ++i) EXPECT_GT(launches[i] - launches[i - 1], 1.3);
  EXPECT_EQ(weak->CurrentHP(), 40);
  EXPECT_FALSE(strong->IsAlive() || other->IsAlive());
}

TEST_F(WeaponsTest, AMissileExplodesWhenItsTargetDiedBeforeItLeft) {
  auto launcher = MakeLauncher(1);
  auto target = MakeTarget({0, 0, 60}, CarWeaponType::Missile);
  // Found while it still sits in its slot; `true` includes inactive ones.
  auto missile = launcher->GetInChildren<MissileProjectile>(true);
  game.WaitUntil([&] { return launcher->CurrentAmmunitionAmount() == 0; }, "the launch");
  // The amount drops at the launch, but the missile becomes active a little later. The target is
  // killed in between, so the missile leaves with nothing to follow.
  target->DealDamage(100);
  EXPECT_FALSE(missile->IsActive());
  game.WaitUntil([&] { return missile->IsActive(); }, "it flies");
  // Without a target it still flies for a while: it is there after 1.4 seconds and gone by 1.7,
  // ready to be used again.
  game.Seconds(1.4);
  EXPECT_TRUE(missile->IsActive());
  game.Seconds(0.3);
  EXPECT_FALSE(missile->IsActive());
  EXPECT_TRUE(missile->CanBeUsed());
}

TEST_F(WeaponsTest, ABoxFillsTheEmptySlots) {
  auto launcher = MakeLauncher(2);
  // Draws the slots in order, x for a missile and - for an empty one.
  auto loaded = [&] {
    std::string slots;
    for (const auto& slot : launcher->missileBoxProjectileSpawnPoints)
      slots += slot->Children().empty() ? '-' : 'x';
    return slots;
  };
  EXPECT_EQ(loaded(), "xx--");
  // Two slots are empty, so only two of the five missiles fit, and the amount stops at 4.
  Collect(MakeBox(CarWeaponType::Missile, 5));
  EXPECT_EQ(loaded(), "xxxx");
  EXPECT_EQ(launcher->CurrentAmmunitionAmount(), 4);
  MakeTarget({0, 0, 60}, CarWeaponType::Missile);
  game.Seconds(1);
  // The slots are emptied from the last one. A second has room for one launch only, as more than
  // 1.3 lie between two.
  EXPECT_EQ(loaded(), "xxx-");
}

TEST_F(WeaponsTest, ATurningGunAimsFirstAndComesBack) {
  // Built by hand instead of by MakeWeapon(), because the selector here needs a follower and the
  // sights have to reach around the car: 30 m to each side, in front and behind.
  car_ = Make("Car");
  car_->Add<RigidBody>()->SetKinematic(true);
  Ref<SceneObject> sights = SceneObject::Make("Sights", &car_->transform()),
                   head = SceneObject::Make("Head", &car_->transform());
  AddZone(*sights, {60, 10, 60});
  auto gun = car_->Add<CarMachineGunWeapon>();
  gun->m_CurrentAmmunitionAmount = 100;
  gun->machineGunBulletEffectPrefab = Make("Bullet");
  gun->machineGunBulletEffectPrefab->Add<MachineGunBulletEffect>();
  auto rotator = car_->Add<CarWeaponTargetFollowerRotator>();
  // Only the head turns; the car keeps its direction.
  rotator->holderPivotTransform = &head->transform();
  auto follower = car_->Add<CarWeaponTargetFollower>();
  auto selector = car_->Add<CarWeaponTargetFollowingSelector>();
  selector->weaponType = CarWeaponType::MachineGun;
  selector->carWeaponTargetTriggerSectors = {sights->Add<CarWeaponTriggerSector>()};
  selector->targetFollower = follower;
  car_->SetActive(true);

  auto aside = MakeTarget({20, 0, 0}, CarWeaponType::MachineGun),
       opposite = MakeTarget({-20, 0, 0}, CarWeaponType::MachineGun);
  // The first target is 90 degrees to the side, which takes 0.9 seconds. After 0.7 the gun has
  // turned about 70 and must not have fired; by 1.5 it has aimed and fired its four shots.
  game.Seconds(0.7);  // 100 degrees a second
  EXPECT_EQ(aside->CurrentHP(), 100);
  game.Seconds(0.8);
  EXPECT_FALSE(aside->IsAlive());
  EXPECT_EQ(opposite->CurrentHP(), 100);
  // The way to the other side is 180 degrees, or 1.8 seconds. The return to the front is another
  // 90, which fits into the last second.
  game.Seconds(2);
  EXPECT_FALSE(opposite->IsAlive()) << "it turns on to the next, not back first";
  game.Seconds(1);
  EXPECT_LT(Angle(head->transform().Forward(), forward), 3);
  EXPECT_FALSE(follower->IsFollowingTarget());
}

TEST_F(WeaponsTest, OnlyTheLastWeaponThatRunsDryGivesTheAlarm) {
  // The two weapons stand on two cars, with one round each. The first car keeps working when the
  // second is made.
  auto gun = MakeGun(1);
  auto launcher = MakeLauncher(1);
  Ref<SceneObject> lamp = Make("Lamp");
  auto alarm = lamp->Add<CarWeaponAlarmAllWeaponsOutOfAmmo>();
  alarm->alarmTurretVFX = SceneObject::Make("Effect")->Add<ParticleSystem>();
  // Stopped beforehand, so that it can only be playing later because the alarm started it.
  alarm->alarmTurretVFX->Stop(true, true);
  alarm->carWeaponShootings = {gun, launcher};
  lamp->SetActive(true);
  // Only the gun may fire at this one. It runs dry while the launcher still has its missile, and
  // the alarm has to stay off.
  MakeTarget({0, 0, 40}, CarWeaponType::MachineGun);
  game.Seconds(0.5);
  EXPECT_EQ(gun->CurrentAmmunitionAmount(), 0);
  EXPECT_FALSE(alarm->alarmTurretVFX->IsPlaying());
  MakeTarget({0, 0, 60}, CarWeaponType::Missile);
  game.WaitUntil([&] { return launcher->CurrentAmmunitionAmount() == 0; }, "the last missile");
  // Checked without a further wait: the alarm has to start with the change that leaves the last
  // weapon empty.
  EXPECT_TRUE(alarm->alarmTurretVFX->IsPlaying());
}
