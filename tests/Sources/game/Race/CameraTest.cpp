// The camera that follows the player through a race.
#include <gtest/gtest.h>

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarFadesBeforeCamera.h"
#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/WheelVisualSync.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Camera/FollowCarCameraBehaviour.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/ObstacleFadesBeforeCamera.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SmoothMotion.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

// Runs whole races headless through RaceGame and checks where the camera is, what it sees and
// which camera behaviour is in charge. A test sets the race up, lets game time pass in frames or
// seconds, and then reads poses, fields of view or the fade of renderers. Race events are often
// invoked directly instead of driving until they happen. A frame of default length is one physics
// step of 0.02 s, so frame counts stand for durations, such as 25 for half a second.
TEST(CameraTest, IsPlacedOnceAPhysicsStep) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(4);
  Ref<CameraBehaviourBase> behaviour = The::CameraAnimator()->CurrentCameraBehaviour();
  ASSERT_TRUE(As<FollowCarCameraBehaviour>(behaviour));
  const CameraData before = behaviour->CameraData();
  // No frame passes between these calls, so the behaviour has to give the same pose again. If it
  // moved on with each call, asking twice in a step would push the camera ahead of the car.
  for (int i = 0; i < 5; ++i) {
    const CameraData& again = behaviour->CalculateCameraData(0.02f);
    EXPECT_EQ(again.position, before.position);
    EXPECT_EQ(again.rotation, before.rotation);
    EXPECT_EQ(again.fieldOfView, before.fieldOfView);
  }
  game.Frames(1);
  EXPECT_GT(glm::distance(behaviour->CameraData().position, before.position), 0.1f);
}

TEST(CameraTest, SeesAsMuchOfTheRoadWhenTheWindowGetsTallerOnTheWay) {
  RaceGame game({.bots = false, .obstacles = false});
  Screen::SetResolution(540, 960, Screen::Mode());
  game.StartRace();
  game.Seconds(12);
  const float usual = Camera::Main()->FieldOfView();
  Screen::SetResolution(540, 1170, Screen::Mode());
  game.Seconds(2);
  // The width stays at 540 while the height grows by 1170 / 960, about 1.22, and the field of view
  // is expected to grow by the same factor: 60 degrees would become about 73.
  EXPECT_NEAR(Camera::Main()->FieldOfView(), usual * 1170 / 960, 1);
}

TEST(CameraTest, IsSeenToMoveEvenlyAtAnyFrameRate) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(10);
  // Frame lengths that change from frame to frame, used in turn when the rate below is 0.
  const double ragged[] = {1 / 30.0, 1 / 90.0, 1 / 60.0, 1 / 144.0, 1 / 60.0};
  for (double rate : {30.0, 60.0, 90.0, 144.0, 0.0}) {
    SCOPED_TRACE(rate);
    auto seen = [] {
      // The guard has to live until both positions are read, which are then those shown in the
      // frame and not those of the last physics step.
      const SmoothMotion::Seen seen;
      return std::pair(Camera::Main()->transform().Position(), The::PlayerCar()->transform().Position());
    };
    // These frames separate one rate from the next, so that the first compared step already
    // belongs to the new rate.
    game.Frames(2, 1 / 60.0);
    auto before = seen();
    for (int i = 0; i < 60; ++i) {
      const double step = rate > 0 ? 1 / rate : ragged[i % 5];
      game.Frames(1, step);
      const auto now = seen();
      // Kilometres per hour become metres per frame: 108 km/h are 30 m/s, or 0.5 m in a frame of
      // 1/60 s. The camera may differ from that by 15 %, the car by 5 %.
      const float way = game.Car().SpeedInKmPerHour() / 3.6f * float(step);
      EXPECT_NEAR(glm::distance(now.first, before.first), way, way * 0.15f);
      EXPECT_NEAR(glm::distance(now.second, before.second), way, way * 0.05f);
      before = now;
    }
  }
}

TEST(CameraTest, NothingStandsOrJumpsInAnyFrameOfARace) {
  RaceGame game({.picture = true});
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.Seconds(2);
  std::vector<Ref<CarActor>> cars = BotCarsLoader::Instance()->BotCarsInUse();
  cars.push_back(&game.Car());
  auto seen = [&] {
    const SmoothMotion::Seen seen;
    // The order is the camera, the wheels, then the cars, with the player last. It has to be the
    // same in each call, since places are compared by index and a failure names only that index.
    std::vector<Vec3> places{Camera::Main()->transform().Position()};
    for (const auto& wheel : game.Car().sceneObject().GetAllInChildren<WheelVisualSync>())
      places.push_back(wheel->wheelModel->transform().Position());
    for (const auto& car : cars) places.push_back(car->transform().Position());
    return places;
  };
  int compared = 0;
  for (double rate : {60.0, 30.0, 90.0, 144.0}) {
    SCOPED_TRACE(rate);
    std::vector<Vec3> before = seen();
    // Zero means that there is no earlier way to compare with.
    std::vector<float> ways(before.size(), 0);
    for (int i = 0; i < int(rate * 8); ++i) {
      game.Frames(1, 1 / rate);
      // Who comes back after a crash is put there.
      const bool isPut = std::ranges::any_of(
          cars, [](const auto& car) { return car->IsRespawning() || car->SpeedInKmPerHour() < 40; });
      const std::vector<Vec3> now = seen();
      for (size_t k = 0; k < now.size(); ++k) {
        // A way is compared only with that of the frame before. When somebody is put somewhere,
        // zero is stored for all, so that frame and the next are both left out. Otherwise a last
        // way of 0.4 m allows from 0.2 to 0.6 m.
        const float way = glm::distance(now[k], before[k]), last = std::exchange(ways[k], isPut ? 0 : way);
        if (isPut || last == 0) continue;
        ++compared;
        EXPECT_GT(way, last * 0.5f) << "frame " << i << ", thing " << k;
        EXPECT_LT(way, last * 1.5f) << "frame " << i << ", thing " << k;
      }
      before = now;
    }
  }
  // So much is left out above that the test could pass without comparing anything; this count
  // rules that out.
  EXPECT_GT(compared, 20000);
}

TEST(CameraTest, WhoFinishesLastIsSeen) {
  RaceGame game({.obstacles = false, .picture = true});
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  // Slowed down, the player lets the bots finish first, so that they are already behind the line
  // when his camera gets there. The check of his place below makes sure of it.
  game.Car().SetMaxSpeedOverride(130);
  game.WaitUntil([&] { return game.Car().IsFinished(); }, "the finish", 110);
  ASSERT_GT(Level::Current()->CarsRaceDataUpdateSystem()->PlayerCarPlace(), 4);
  int passed = 0;
  for (int i = 0; i < 15; ++i) {
    game.Seconds(0.2);
    const Vec3 own = Camera::Main()->WorldToViewport(game.Car().transform().Position());
    for (const auto& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
      const Vec3 place = Camera::Main()->WorldToViewport(bot->transform().Position());
      // Left are bots in front of the camera, at least 5 m nearer to it than the player and nearly
      // in line with him. The allowed distance aside shrinks with depth as things do in the
      // picture: a quarter of its width at 4 m, a tenth at 10 m.
      if (place.z <= 0 || place.z > own.z - 5 || std::abs(place.x - own.x) > 1 / place.z) continue;
      ++passed;
      EXPECT_TRUE(bot->Get<CarFadesBeforeCamera>()->IsFading()) << i * 0.2 << " s, " << place.z << " m";
    }
  }
  EXPECT_GT(passed, 0) << "nobody stood on the way";
}

TEST(CameraTest, WhoWaitsBehindThePlayerAtTheStartDoesNotHideHim) {
  RaceGame game({.level = 1, .picture = true});  // where bots get other cars than before
  game.Seconds(1);
  int behind = 0;
  for (const auto& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
    // Only bots that fade are checked, and after a second each of their meshes has to be gone
    // entirely. A part left out of the fading would still hide the player.
    if (!bot->Get<CarFadesBeforeCamera>()->IsFading()) continue;
    ++behind;
    for (const auto& part : bot->sceneObject().GetAllInChildren<MeshRenderer>())
      EXPECT_EQ(part->fade, 1) << part->sceneObject().Path();
  }
  EXPECT_GT(behind, 0);
}

TEST(CameraTest, WhomThePlayerDrivesThroughDoesNotHideHim) {
  struct Case {
    Vec3 place;  // beside the player, metres
    bool fades;
  };
  RaceGame game({.obstacles = false, .picture = true});
  game.StartRace();
  game.Seconds(4);
  const Ref<CarActor> bot = BotCarsLoader::Instance()->BotCarsInUse()[0];
  // Close behind and almost in line the bot fades; 2.2 m aside or 1 m ahead it doesn't stand
  // between camera and player and stays visible.
  for (const Case& c : {Case{{0.3f, 0, -2.5f}, true}, {{2.2f, 0, -1.5f}, false}, {{0.3f, 0, 1}, false}}) {
    for (int i = 0; i < 20; ++i) {
      // The bot goes on driving by itself, so it is put back before each frame to keep its place
      // beside the player.
      bot->transform().SetPosition(game.Car().transform().PointToWorld(c.place));
      game.Frames(1);
    }
    EXPECT_EQ(bot->Get<CarFadesBeforeCamera>()->IsFading(), c.fades) << c.place.x << ", " << c.place.z;
  }
}

TEST(CameraTest, WhatFliesPastItDoesNotFillThePicture) {
  RaceGame game({.bots = false, .picture = true});
  SceneObject& stack = game.FindOnTrack("Stack");
  const Ref<SceneObject> coin = Instantiate(Assets::Get<SceneObject>("Collectables/Coin"));
  const Transform& eye = Camera::Main()->transform();
  // The visible child is moved and not its root, so the fade has to follow from where the mesh is.
  for (Transform* thing : {coin->transform().FindBelow("Looks"), stack.transform().FindBelow("Piece4")}) {
    ASSERT_TRUE(thing);
    // One frame is enough for the whole change, in both directions: nothing fades at 10 m,
    // everything at 4 m, and the last step shows that it comes back.
    for (auto [distance, fade] : {std::pair(10, 0), {4, 1}, {10, 0}}) {
      thing->SetPosition(eye.PointToWorld({0, 0, distance}));
      game.Frames(1);
      EXPECT_EQ(thing->sceneObject().GetInChildren<MeshRenderer>()->fade, fade)
          << thing->sceneObject().Name();
    }
  }
}

TEST(CameraTest, NitroHasItBeforeBoostAreasAndTheseBeforeTheUsual) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(4);
  auto camera = [] { return The::CameraAnimator()->CurrentCameraBehaviour(); };
  RaceEvents& events = *The::RaceEvents();
  const Ref<CarActor> car = &game.Car();
  const Ref<CameraBehaviourBase> usual = camera();

  // The events alone choose the camera here; the car needn't be near a boost area or carry a
  // booster.
  events.CarEnteredSpeedBoostArea.Invoke(car);
  game.Seconds(1);
  const Ref<CameraBehaviourBase> inArea = camera();
  events.PlayerBoosterActivated.Invoke(EBoosterType::CollectableNitro);
  game.Seconds(1);
  const Ref<CameraBehaviourBase> withNitro = camera();
  EXPECT_TRUE(usual && inArea && withNitro);
  // All three pairs are compared, because two equal cameras would make the checks below
  // meaningless.
  EXPECT_TRUE(usual != inArea && inArea != withNitro && withNitro != usual);

  // Leaving and entering an area during a nitro mustn't take the camera from it, but has to be
  // remembered: once the nitro ends, the camera of the area is back and not the usual one.
  events.CarLeftSpeedBoostArea.Invoke(car);
  events.CarEnteredSpeedBoostArea.Invoke(car);
  EXPECT_EQ(camera(), withNitro);
  events.PlayerBoosterEffectEnded.Invoke(EBoosterType::CollectableNitro);
  game.Seconds(1);
  EXPECT_EQ(camera(), inArea);
  events.CarLeftSpeedBoostArea.Invoke(car);
  // This booster gets no camera of its own, so after the area the usual one stays.
  events.PlayerBoosterActivated.Invoke(EBoosterType::CrashNitro);
  game.Seconds(1);
  EXPECT_EQ(camera(), usual);
}

TEST(CameraTest, DoesNotJumpWhenANitroBeginsOnItsWayFromTheStart) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  auto place = [&] {
    // Measured from the car, so that the way the car itself makes in a frame doesn't count as a
    // jump.
    return game.Car().transform().PointToLocal(The::CameraAnimator()->cameraPivot->Position());
  };
  // Early enough for the camera to be still gliding from its place at the start when the nitro
  // asks for another one.
  game.Seconds(0.3);
  The::RaceEvents()->PlayerBoosterActivated.Invoke(EBoosterType::Nitro);
  Vec3 before = place();
  for (int i = 0; i < 20; ++i) {
    game.Frames(1);
    EXPECT_LT(glm::distance(place(), before), 1) << i;
    before = place();
  }
}

TEST(CameraTest, StaysWithACrashedCarWhoseBoosterEnds) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(3);
  The::RaceEvents()->PlayerBoosterActivated.Invoke(EBoosterType::Nitro);
  game.Seconds(3);
  const Vec3 crash = game.Car().transform().Position();
  game.Car().TriggerRespawn(1);
  // The booster ends while the car is lost, which changes the camera behaviour. The new one has to
  // stay at the crash too and not go after the car.
  The::RaceEvents()->PlayerBoosterEffectEnded.Invoke(EBoosterType::Nitro);
  float farthest = 0;
  while (game.Car().IsRespawning()) {
    farthest = std::max(farthest, glm::distance(Camera::Main()->transform().Position(), crash));
    game.Frames(1);
  }
  EXPECT_LT(farthest, 12);
}

/// How far hits move and turn the camera within half a second: centimetres and degrees.
static Vec2 Shaken(RaceGame& game) {
  // Shaking is applied to the camera's parent, so its local pose is free of the following and
  // turning that the rest of the rig does.
  const Transform& shaken = *Camera::Main()->transform().Parent();
  Vec2 most(0);
  for (int i = 0; i < 25; ++i) {
    game.Frames(1);
    // Each part has its own maximum, so the largest shift and the largest turn may come from
    // different frames.
    most = glm::max(most, {glm::length(shaken.LocalPosition()) * 100, Angle(shaken.LocalRotation(), noTurn)});
  }
  return most;
}

TEST(CameraTest, IsShakenByThePlayersHits) {
  RaceGame game({});
  RaceEvents& events = *The::RaceEvents();
  const Ref<CarActor> player = &game.Car(), bot = BotCarsLoader::Instance()->BotCarsInUse()[0];
  struct Case {
    const char* what;
    std::function<void()> happens;
    // The third argument is the strength of the hit: 0.1 is too weak to be felt, 0.5 is enough. An
    // obstacle turns the camera without moving it, and what happens to bots never shakes it.
    bool moves, turns;
  } cases[] = {
      {"a touch", [&] { events.CarCollidedWithOtherCar.Invoke(player, right, 0.1f); }, false, false},
      {"a car", [&] { events.CarCollidedWithOtherCar.Invoke(player, right, 0.5f); }, true, true},
      {"two bots", [&] { events.CarCollidedWithOtherCar.Invoke(bot, right, 1); }, false, false},
      {"an obstacle", [&] { player->OnCollidedWithObstacle(false, nullptr); }, false, true},
      {"a bot's obstacle", [&] { bot->OnCollidedWithObstacle(false, nullptr); }, false, false},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    c.happens();
    // Measuring also uses up the half second after a hit. The shaking has to be over by then, or
    // the next case, such as that of the two bots, would still see it.
    Vec2 shaken = Shaken(game);
    EXPECT_EQ(shaken.x > 1, c.moves) << shaken.x;
    EXPECT_EQ(shaken.y > 0.2f, c.turns) << shaken.y;
  }
}

TEST(CameraTest, IsShakenWhenThePlayerLands) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(3);
  Transform& car = game.Car().transform();
  car.SetPosition(car.Position() + up * 3.f);
  // These frames let the height be measured anew after the lift; with the old value the wait below
  // could end at once, before any fall.
  game.Frames(2);
  game.WaitUntil([&] { return game.Car().HeightAboveRoad() < 0.12f; }, "the ground");
  EXPECT_GT(Shaken(game).x, 1);
}

TEST(CameraTest, NobodyWaitsForAGlideThatWasReplaced) {
  RaceGame game({});
  CameraAnimator& camera = *The::CameraAnimator();
  // The second glide begins after 0.2 s, while the first one of 0.5 s is still under way.
  for (float fov : {40.f, 50.f}) {
    camera.AnimateFov(fov, 0.5f, false);
    camera.AnimateRotation(Euler(0, fov, 0), 0.5f, false);
    game.Seconds(0.2);
  }
  game.Seconds(1);
  EXPECT_EQ(camera.Camera()->FieldOfView(), 50);
  // The replaced glides have to be taken off the tracker as well, or whoever waits for animations
  // to end would wait forever.
  EXPECT_FALSE(The::AnimationsTracker()->IsAnyAnimationPlaying());
}

TEST(CameraTest, AFreeOneFliesFromTheMainCameraAndReturnsToIt) {
  RaceGame game({});
  const Transform& main = Camera::Main()->transform();
  Ref<SceneObject> object = SceneObject::Make("Free");
  Ref<CameraPivot> pivot = object->Add<CameraPivot>();
  pivot->cameraComponent = object->Add<Camera>();
  Ref<FreeCameraInput> input = New<FreeCameraInput>();
  Ref<FreeCameraBehaviour> free = New<FreeCameraBehaviour>(input, 10.f, 90.f);
  free->SetCamera(pivot);
  free->Enable(false);
  // The main camera is switched off but its transform stays readable, and the free camera takes
  // its pose from there.
  main.sceneObject().SetActive(false);

  for (bool moves : {false, true, false}) {
    // While a reset is asked for, the free camera has to sit at the main one. The middle round
    // flies off, and the last shows that it comes back from there.
    input->NeedToReset = !moves;
    input->VerticalMovement = input->HorizontalRotation = moves ? 1.f : 0.f;
    game.Seconds(1);
    EXPECT_EQ(glm::distance(pivot->Position(), main.Position()) > 5, moves);
    EXPECT_EQ(Angle(pivot->Rotation(), main.Rotation()) > 45, moves);
  }
  free->Disable();
}

TEST(CameraTest, FollowsAnythingAndLooksWhereItLooked) {
  struct Above : Object, ICameraOffsetProvider {
    Vec3 CameraOffset() const override { return up * 5.f; }
  };
  RaceGame game({});
  CameraPivot& pivot = *The::CameraAnimator()->cameraPivot;
  const Quat rotation = pivot.Rotation();
  Ref<SceneObject> target = SceneObject::Make("Target");
  // So far aside that the limit of speed shows: the first second may cover at most about 100 m of
  // the 200.
  target->transform().SetPosition(pivot.Position() + right * 200.f);
  const Vec3 goal = target->transform().Position() + up * 5.f, start = pivot.Position();
  The::CameraAnimator()->SetCameraBehaviour(New<FollowTransformCameraBehaviour>(
      &target->transform(), New<Above>(), 0.2f, Ortavia::EUpdateLayer::LatePhysics));
  game.Seconds(1);
  EXPECT_LT(glm::distance(pivot.Position(), start), 101) << "no faster than 100 m/s";
  EXPECT_GT(glm::distance(pivot.Position(), start), 50);
  game.Seconds(4);
  EXPECT_LT(glm::distance(pivot.Position(), goal), 0.1f);
  EXPECT_EQ(pivot.Rotation(), rotation);

  // The target goes while it is still followed. The camera has to stay at the last goal instead of
  // following nothing.
  DestroyNow(target);
  game.Seconds(0.1);
  EXPECT_LT(glm::distance(pivot.Position(), goal), 0.1f);
  // The behaviour was set by hand, so it is taken away again before the game ends.
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
}

TEST(CameraTest, InTheCockpitTheWheelTurnsWithTheFinger) {
  RaceGame game({.bots = false, .obstacles = false});
  auto cockpit = SceneObject::Make("Cockpit"), wheel = SceneObject::Make("Wheel", &cockpit->transform());
  auto handler = cockpit->Add<CameraFirstPersonModeHandler>();
  handler->carInnerRotatePivot = &cockpit->transform();
  handler->parentCam = &Camera::Main()->transform();
  handler->steeringWheel = &wheel->transform();
  // Euler angles may come as 350 instead of -10; the difference from 0 gives them a sign, which
  // the check for either direction needs.
  auto angle = [&] { return DeltaAngle(0, wheel->transform().LocalEuler().z); };
  game.StartRace();
  game.Seconds(3);
  EXPECT_LT(Angle(cockpit->transform().Rotation(), game.Car().transform().Rotation()), 5);
  EXPECT_EQ(angle(), 0);
  for (float way : {1.f, -1.f}) {
    for (int i = 0; i < 20; ++i) {
      // The finger goes from 0 to 95 in steps of 5, to one side and then to the other.
      game.MoveFinger(way * float(i) * 5);
      game.Frames(1);
    }
    EXPECT_GT(angle() * way, 10);
    Input::Release();
    game.Seconds(8);
    EXPECT_NEAR(angle(), 0, 1);
    // The finger is put down again, since the next round begins by moving it.
    game.Hold();
  }
}

TEST(CameraTest, HasItsEffectsAndItsBackground) {
  RaceGame game({.picture = true});
  const Ref<Camera> camera = Camera::Main();
  const Ref<ImageEffects> effects = camera->Get<ImageEffects>();
  const Ref<CameraMotionBlurController> controller = The::CameraMotionBlurController();
  controller->SetParameters({.isMotionBlurEnabled = true, .resolutionDivisor = 3});
  game.Frames(1);
  EXPECT_EQ(effects->edgeBlurDivisor, 3);
  // The effect is switched off as a whole when its power is negligible: 0.0009 counts as none. The
  // last 0 shows that it also goes off after having been on.
  for (float power : {0.f, 0.0009f, 0.5f, 0.f}) {
    controller->radialBlur->SetEffectPower(power);
    game.Frames(1);
    EXPECT_EQ(controller->radialBlur->Enabled(), power == 0.5f);
    EXPECT_EQ(effects->radialBlur.power, power == 0.5f ? power : 0);
  }

  game.Car().sceneObject().Add<MotionBlurDisabled>();
  game.Frames(1);
  const auto parts = game.Car().sceneObject().GetAllInChildren<MeshRenderer>();
  EXPECT_FALSE(parts.empty());
  // The component has to reach each mesh of the car, as the value is set per renderer.
  for (const auto& part : parts) EXPECT_EQ(part->Overrides().Float("_BlurPower"), 1);

  const Color usual = camera->BackgroundColor(), green{0, 1, 0};
  const Ref<CameraBackgroundColor> background = camera->Get<CameraBackgroundColor>();
  background->SetBackgroundColor(green);
  EXPECT_EQ(camera->BackgroundColor(), green);
  background->RestoreDefaultBackgroundColor();
  EXPECT_EQ(camera->BackgroundColor(), usual);
}

TEST(CameraTest, KeepsTheCarInThePictureOnEveryTrack) {
  DeviceProfile longPhone;  // where the road is seen narrowest
  longPhone.screenHeight = 2520;
  // The list of levels can be asked for only once a game exists, so the first round runs level 0
  // and then replaces this list. The loop checks the size anew and goes on with the second entry.
  std::vector<int> levels{0};
  for (size_t i = 0; i < levels.size(); ++i) {
    RaceGame game({.level = levels[i], .bots = false, .device = longPhone});
    levels = The::LevelsConfig()->GetLevelIndices(false);
    SCOPED_TRACE(The::LevelChanger()->GetCurrentLevelConfig()->LevelPrefabAddress());
    game.StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game.Seconds(2);
    int unseen = 0;
    std::string where;
    auto look = [&] {
      game.Frames(1);
      Vec3 place = Camera::Main()->WorldToViewport(game.Car().transform().PointToWorld({0, 0.6f, 0}));
      // The point lies 0.6 m above the car's origin. It has to be more than 1 m ahead of the
      // camera, in the middle 80 % of the width and between 5 % and 75 % of the height.
      if (place.z > 1 && std::abs(place.x - 0.5f) < 0.4f && place.y > 0.05f && place.y < 0.75f) return;
      // Only every 25th unseen frame, beginning with the first, is described, so that a long
      // failure stays readable: one line for each half second.
      if (unseen++ % 25 == 0) {
        where += Format("at {0:F0} m: {1:F2}, {2:F2}\n", game.Car().DistanceFromStart(), place.x, place.y);
      }
    };
    // At most 110 s of driving, so that a car that never arrives fails the test instead of hanging
    // it.
    for (int i = 0; i < 110 * 50 && !game.Car().IsFinished(); ++i) look();
    ASSERT_TRUE(game.Car().IsFinished());
    for (int i = 0; i < 3 * 50; ++i) look();  // behind the line another camera has him
    EXPECT_EQ(unseen, 0) << where;
  }
}

TEST(CameraTest, WhoDrivesThroughATruckAfterACrashIsSeen) {
  RaceGame game({.bots = false, .picture = true});
  SceneObject& truck = game.FindOnTrack("Truck");
  // The loop goes over a copy, because switching an obstacle off may change the registered list
  // itself.
  for (const auto& obstacle : std::vector(LevelObstacles::Instance()->RegisteredObstacles()))
    if (&obstacle->sceneObject() != &truck) obstacle->sceneObject().SetActive(false);
  game.StartRace();
  game.Seconds(3);
  // Without this the car would crash into the truck instead of driving through it.
  game.Car().Invulnerability()->ActivateDebugInvulnerability();
  int seenFromInside = 0;
  for (float aside : {0.f, 1.2f, 2.4f}) {
    SCOPED_TRACE(aside);
    // The truck is put 30 m ahead of wherever the car is now, and aside from its lane by the given
    // metres.
    const RoadSliceNative road = LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(
        game.Car().DistanceFromStart() + 30);
    truck.transform().SetPose(road.ToWorld({game.Car().LateralOffset() + aside, 0, 0}), road.Rotation());
    const float half = truck.Get<ObstacleFadesBeforeCamera>()->hides.extents.z;
    auto isFading = [&] { return truck.Get<ObstacleFadesBeforeCamera>()->IsFading(); };
    // Along the truck's own axis: negative before its middle, positive behind it.
    auto carPassed = [&] { return truck.transform().PointToLocal(game.Car().transform().Position()).z; };
    int within = 0, faded = 0;
    EXPECT_FALSE(isFading());
    for (int frame = 0; frame < 300 && carPassed() < 20; ++frame) {
      game.Frames(1);
      for (const Collider* thing : Physics::OverlapSphere(Camera::Main()->transform().Position(), 0.4f,
                                                          allLayers, Triggers::Ignore)) {
        if (&thing->sceneObject() != &truck) continue;
        ++seenFromInside;
        // A camera that touches the truck is inside it, so the truck has to be gone entirely at
        // that moment and not just be fading.
        EXPECT_EQ(truck.GetInChildren<Renderer>()->fade, 1) << carPassed();
      }
      if (std::abs(carPassed()) > half) continue;
      ++within;
      faded += isFading();
    }
    EXPECT_GT(within, 3);
    // At 0 and 1.2 m aside the truck hides the car and has to fade in each frame the car is within
    // its length. At 2.4 m the car drives beside it, and it mustn't fade at all.
    EXPECT_EQ(faded, aside < 2 ? within : 0) << "of " << within;
    game.Seconds(0.3);
    EXPECT_FALSE(isFading());
  }
  EXPECT_GT(seenFromInside, 0);
}

TEST(CameraTest, ATruckThatStopsACarStaysInThePicture) {
  RaceGame game({.bots = false, .picture = true});
  SceneObject& truck = game.FindOnTrack("Truck");
  game.StartRace();
  game.Seconds(4);
  const RoadSliceNative road =
      LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(game.Car().DistanceFromStart() + 40);
  truck.transform().SetPose(road.ToWorld({game.Car().LateralOffset(), 0, 0}), road.Rotation());
  int crashed = 0;
  for (int frame = 0; frame < 100; ++frame) {
    game.Frames(1);
    crashed += game.Car().IsRespawning();
    EXPECT_FALSE(truck.Get<ObstacleFadesBeforeCamera>()->IsFading()) << frame;
  }
  // Frames spent respawning are counted. Without a real crash the truck would have stayed visible
  // for no reason worth testing.
  EXPECT_GT(crashed, 10);
}
