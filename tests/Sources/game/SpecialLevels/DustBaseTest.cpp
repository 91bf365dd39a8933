// The desert base, played with the gun.
#include <gtest/gtest.h>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/audio/Audio.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

class DustBaseTest : public testing::Test {
 protected:
  DustBaseTest() {
    The::LevelEvents()->LevelCompleted += {listener, [this](bool isWon) { isWon_ = isWon; }};
    The::PlayerProfile()->SpecialLevelsPlayerData().RegisterNewLevel(2);
  }

  void Begin(int neededTargets) {
    // Empty means that no result has come yet. Without the reset, the second Begin of a test would
    // leave the old result in place, and the next wait would end at once.
    isWon_.reset();
    const auto& levels = The::SpecialLevelsConfig()->LevelConfigs();
    auto base = *std::ranges::find(levels, EGameModeType::MilitaryBase, &SpecialLevelConfig::gameMode);
    // Changes the shared config, not a copy, so it has to happen before the level is set up, and
    // each Begin sets its own number.
    base->ModeParameters<MilitaryBaseGameModeParameters>()->data.numberOfTargetsToDestroy = neededTargets;
    The::LevelChanger()->SetSelectedSpecialLevel(base);
    game.WaitForNextLevel();
    The::LevelSetupUtility()->StartupLevelAtOnce();
    game.Seconds(1);
    // Looked up anew each time, since every level brings its own car.
    gun = game.Car().GetInChildren<CarMachineGunWeapon>();
  }
  std::vector<Ref<CarWeaponTarget>> Targets() {
    return LevelPrefabConfig::Current()->sceneObject().GetAllInChildren<CarWeaponTarget>();
  }
  void Drive() {
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    // Takes a picture each second, 60 at most, and only if PICTURES is set; otherwise the loop
    // ends before its first round. !isWon_ asks whether a result is missing, not whether the level
    // was lost.
    for (int i = 0; std::getenv("PICTURES") && !isWon_ && i < 60; ++i) {
      game.Seconds(1);
      game.Picture("DustBase" + std::to_string(i));
    }
    game.WaitUntil([&] { return isWon_.has_value(); }, "the end of the lap", 150);
  }

  // Declared first, so it is made first and goes last: the constructor's body needs its services,
  // and the gun and the listener are let go while it still stands.
  RaceGame game{{.bots = false, .picture = std::getenv("PICTURES") != nullptr}};
  Ref<Object> listener = New<Object>();
  Ref<CarMachineGunWeapon> gun;
  std::optional<bool> isWon_;
};

}  // namespace

TEST_F(DustBaseTest, IsWonWithTheLastTargetAndLostAtTheFinish) {
  Begin(5);
  for (int i = 0; i < 3; ++i) Targets()[size_t(i)]->DealDamage(1000);
  // 5 needed less 3 destroyed.
  EXPECT_EQ(game.Words("MilitaryModeGameScreenUI/Left"), "2");
  EXPECT_FALSE(Level::Current()->IsCompleted());
  The::RaceEvents()->PlayerFinished.Invoke();
  game.WaitUntil([&] { return isWon_.has_value(); }, "the end");
  EXPECT_FALSE(*isWon_);

  Begin(3);
  // One more than needed: the extra hit and the finish that follows must not turn the win into a
  // loss.
  for (int i = 0; i < 4; ++i) Targets()[size_t(i)]->DealDamage(1000);
  The::RaceEvents()->PlayerFinished.Invoke();
  game.WaitUntil([&] { return isWon_.has_value(); }, "the end");
  EXPECT_TRUE(*isWon_);
}

TEST_F(DustBaseTest, WhoeverDrivesHitsSomething) {
  Begin(3);
  ASSERT_TRUE(gun);
  Drive();
  EXPECT_TRUE(*isWon_);
  // More targets than the lap lets it hit, so the drive goes on to the finish and the bar can be
  // seen from start to end.
  Begin(100);
  const auto way = game.Get<Ortavia::UI::ProgressBarWidget>("MilitaryModeGameScreenUI/Way/Progress");
  EXPECT_LT(way->NormalizedValue(), 0.1f);
  Drive();
  EXPECT_FALSE(*isWon_);
  EXPECT_GT(way->NormalizedValue(), 0.95f);
  game.Frames(1);
  EXPECT_EQ(audio::Parameter("Place"), 100) << "no fanfare for the first of one";
}
