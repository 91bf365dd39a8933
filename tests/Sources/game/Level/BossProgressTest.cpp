// How cups lead to a boss, and from one to the next.
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "tests/Sources/game/ProfileTest.h"

// RaceEndsAt and Recorded are kept apart so that a test can end a race without counting it, as
// happens when the player runs it again.
class BossProgressTest : public ProfileTest {
 protected:
  /// As the race level does it, once the results are recorded.
  void RaceEndsAt(int place) {
    // The cup comes before the readiness check, so the race that earns the last cup also brings
    // the boss: with two cups, RaceEndsAt(2) alone ends on a boss level.
    if (BossFightHelper::IsBossesMechanicsUnlocked()) BossFightHelper::OnCommonLevelCompleted(place);
    if (BossFightHelper::IsReadyToBoss()) BossFightHelper::PrepareForBossLevel();
  }
  void Recorded(int place) { profile().OnLevelCompleted({ELevelType::Regular, 8, place, true}); }
};

TEST_F(BossProgressTest, GoodPlacesLeadToHim) {
  profile().SetCompletedLevelsCount(1);
  // The race ends before it is counted, so the first call is judged with one level completed and
  // the second with two, when cups begin. Third place still earns one, fourth doesn't.
  auto race = [&](int place) {
    RaceEndsAt(place);
    Recorded(place);
    return std::pair(BossFightHelper::CurrentCupsCount(), BossFightHelper::IsBossLevel());
  };
  EXPECT_EQ(race(1), std::pair(0, false)) << "too early";
  EXPECT_EQ(race(3), std::pair(1, false));
  EXPECT_EQ(race(4), std::pair(1, false));
  EXPECT_EQ(race(1), std::pair(2, false));

  RaceEndsAt(2);
  EXPECT_TRUE(BossFightHelper::IsBossLevel());
  // The retry calls the boss off but leaves the third cup. Eighth place earns nothing, yet the
  // count is still 3, so the readiness check brings him back.
  BossFightHelper::OnCommonLevelRetryWasSelected();
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
  RaceEndsAt(8);
  EXPECT_EQ(BossFightHelper::CurrentCupsCount(), 3) << "the race that was run again takes none";
  EXPECT_TRUE(BossFightHelper::IsBossLevel());

  The::LevelChanger()->SetupCurrentLevelIndex();
  EXPECT_TRUE(The::LevelChanger()->GetCurrentLevelConfig()->bossLevel);
}

TEST_F(BossProgressTest, AfterTheLastOneTheRowBeginsAnew) {
  const int last = BossFightHelper::MaxBossIndex();
  // With a single boss, `last` would be 0 and a fresh start couldn't be told from standing still.
  ASSERT_GE(last, 4);
  profile().BossData() = {
      .IsBossLevel = true, .CupsAmount = 3, .TotalBossPassedCount = 9, .CurrentBossIndex = last};
  // Only the place in the row goes back to 0; the total runs on from 9 to 10.
  BossFightHelper::CompleteBossLevel();
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 0);
  EXPECT_EQ(BossFightHelper::TotalBossPassedCount(), 10);
  EXPECT_EQ(BossFightHelper::CurrentCupsCount(), 0);
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
}

TEST_F(BossProgressTest, HeWaitsUntilAChosenMissionIsWon) {
  LevelChanger& changer = *The::LevelChanger();
  const Ref<SpecialLevelConfig> mission = The::SpecialLevelsConfig()->LevelConfigs().front();
  // The boss is made ready first, so that the chosen mission has to take precedence over him.
  // While it is selected, IsBossLevel is false too, though his turn isn't lost.
  BossFightHelper::PrepareForBossLevel();
  changer.SetSelectedSpecialLevel(mission);
  changer.SetupCurrentLevelIndex();
  EXPECT_EQ(changer.GetCurrentLevelConfig(), mission->levelConfig);
  EXPECT_EQ(changer.ActiveLevelType(), ELevelType::Special);
  EXPECT_FALSE(BossFightHelper::IsBossLevel());

  // No race is run here, so the type of the level just played is set by hand. A lost mission stays
  // selected; a won one makes way for the boss.
  changer.SetLastActiveLevelType(ELevelType::Special);
  changer.OnLevelCompleted(false, 0);
  EXPECT_TRUE(changer.IsSpecialLevelSelected()) << "it may be tried again";
  changer.OnLevelCompleted(true, 0);
  changer.SetupCurrentLevelIndex();
  EXPECT_TRUE(BossFightHelper::IsBossLevel());
  EXPECT_TRUE(changer.GetCurrentLevelConfig()->bossLevel);
  EXPECT_EQ(profile().CompletedRegularAndBossLevelsCount(), 0);
}

TEST_F(BossProgressTest, WithoutBossesTheRacesGoOn) {
  ParametersOf<RewardsAndProgressionGameParameters>()->data.Bosses.clear();
  profile().SetCompletedLevelsCount(50);
  // The profile already waits for a boss when the list is empty. The flag must not hold then, or
  // the player would be sent to a boss who doesn't exist.
  profile().BossData().IsBossLevel = true;
  RaceEndsAt(1);
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
}
