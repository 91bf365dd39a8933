#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(RaceScreenTest, Pictures) {
  RaceGame game({.picture = true});
  PlayerProfile::Current()->BoostersChargesData().AddBoosterCharges(EBoosterType::Nitro, 3,
                                                                    EBoosterUnlockCurrencySource::Ads);
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.Seconds(1);
  game.Picture("hud-1");
  game.Seconds(8);
  game.Picture("hud-9");
  auto& nitro = static_cast<RectTransform&>(game.Find("RaceModeScreenUILiveOps/Nitro").transform());
  Vec2 middle = nitro.PointToWorld(Vec3(nitro.Rect().Center(), 0));
  Input::Press(middle, 1);
  game.Frames(1);
  Input::Release(1);
  game.Frames(1);
  The::EventManager()->PlayerBoosterActivated(EBoosterType::CollectableMagnet);
  The::EventManager()->PlayerBoosterActivated(EBoosterType::CollectableCurrencyX2);
  The::EventManager()->PlayerBoosterCollected(EBoosterType::CollectableMagnet);
  game.Seconds(1.5);
  game.Picture("hud-nitro");
  game.WaitUntil([&] { return Scene::FindObject("LevelCompletedUIA") != nullptr; }, "results", 110);
  game.Seconds(2);
  game.Picture("hud-results");
  game.Press("Continue");
  game.Seconds(0.5);
  game.Picture("hud-results2");
  game.WaitForLevel();
  game.Seconds(1);
  game.Picture("hud-start");
}
