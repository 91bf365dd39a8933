// The camera that follows the player through a race.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/FollowCarCameraBehaviour.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "engine/render/Camera.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(CameraTest, IsPlacedOnceAPhysicsStep) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(4);
  Ref<CameraBehaviourBase> behaviour = The::CameraAnimator()->CurrentCameraBehaviour();
  ASSERT_TRUE(As<FollowCarCameraBehaviour>(behaviour));
  const CameraData before = behaviour->CameraData();
  for (int i = 0; i < 5; ++i) {
    const CameraData& again = behaviour->CalculateCameraData(0.02f);
    EXPECT_EQ(again.position, before.position);
    EXPECT_EQ(again.rotation, before.rotation);
    EXPECT_EQ(again.fieldOfView, before.fieldOfView);
  }
  game.Frames(1);
  EXPECT_GT(glm::distance(behaviour->CameraData().position, before.position), 0.1f);
}

TEST(CameraTest, NitroHasItBeforeBoostAreasAndTheseBeforeTheUsual) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(4);
  auto camera = [] { return The::CameraAnimator()->CurrentCameraBehaviour(); };
  EventManager& events = *The::EventManager();
  const Ref<CarActor> car = &game.Car();
  const Ref<CameraBehaviourBase> usual = camera();

  events.CarEnteredSpeedBoostArea.Invoke(car);
  game.Seconds(1);
  const Ref<CameraBehaviourBase> inArea = camera();
  events.PlayerBoosterActivated.Invoke(EBoosterType::CollectableNitro);
  game.Seconds(1);
  const Ref<CameraBehaviourBase> withNitro = camera();
  EXPECT_TRUE(usual && inArea && withNitro);
  EXPECT_TRUE(usual != inArea && inArea != withNitro && withNitro != usual);

  events.CarLeftSpeedBoostArea.Invoke(car);
  events.CarEnteredSpeedBoostArea.Invoke(car);
  EXPECT_EQ(camera(), withNitro);
  events.PlayerBoosterEffectEnded.Invoke(EBoosterType::CollectableNitro);
  game.Seconds(1);
  EXPECT_EQ(camera(), inArea);
  events.CarLeftSpeedBoostArea.Invoke(car);
  events.PlayerBoosterActivated.Invoke(EBoosterType::CrashNitro);
  game.Seconds(1);
  EXPECT_EQ(camera(), usual);
}

TEST(CameraTest, KeepsTheCarInThePictureOnEveryTrack) {
  DeviceProfile longPhone;  // where the road is seen narrowest
  longPhone.screenHeight = 2520;
  for (int track = 0; track < 6; ++track) {
    RaceGame game({.level = track, .bots = false, .device = longPhone});
    SCOPED_TRACE(The::LevelChanger()->GetCurrentLevelConfig()->LevelPrefabAddress());
    game.StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    bool isFinished = false;
    Ref<Object> listener = New<Object>();
    The::EventManager()->PlayerFinished += {listener, [&] { isFinished = true; }};
    game.Seconds(2);
    int unseen = 0;
    std::string where;
    for (int i = 0; i < 110 * 50 && !isFinished; ++i) {
      game.Frames(1);
      Vec3 place = Camera::Main()->WorldToViewport(game.Car().transform().PointToWorld({0, 0.6f, 0}));
      if (place.z > 1 && std::abs(place.x - 0.5f) < 0.4f && place.y > 0.05f && place.y < 0.75f) continue;
      if (unseen++ % 25 == 0) {
        where += Format("at {0:F0} m: {1:F2}, {2:F2}\n", game.Car().DistanceFromStart(), place.x, place.y);
      }
    }
    EXPECT_TRUE(isFinished);
    EXPECT_EQ(unseen, 0) << where;
  }
}
