// Which level comes next, and how hard.
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Utils/LevelNumberIndicator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "tests/Sources/game/ProfileTest.h"

class NextLevelTest : public ProfileTest {
 protected:
  void Played(int levels, bool onMainCounter) {
    // The two kinds of races are counted apart: those on the main counter choose the regular
    // level, the others choose what is played instead when that level is missing.
    for (int i = 0; i < levels; ++i) profile().OnLevelCompleted({ELevelType::Regular, 8, 1, onMainCounter});
  }
};

TEST_F(NextLevelTest, FollowsFromWhatWasPlayedAndWhatIsThere) {
  auto& levels = The::LevelsConfig()->m_LevelConfigs;
  levels.resize(6);  // these cases reckon with so many
  // That leaves 0, 1, 3 and 5 as regular levels. Six races played give 6 % 4 = 2, the third of
  // them, which is level 3.
  for (int boss : {2, 4}) levels[size_t(boss)]->bossLevel = true;
  // A valid index that shows whether the setup changed anything: when no earlier level can stand
  // in, it has to stay at 5.
  constexpr int before = 5;
  struct Case {
    const char* what;
    int played, playedInstead;
    std::optional<int> bossesBeaten;  // set: the next one waits
    std::vector<int> missing;
    int next;
    bool isOnMainCounter;
    std::string logged;
  } cases[] = {
      {"from the first again", 6, 0, {}, {}, 3, true, ""},
      {"an earlier one instead", 3, 4, {}, {5}, 1, false, ""},
      {"an earlier one that is there", 3, 3, {}, {5, 1}, 3, false, "indice to remove: 1"},
      {"none before the first", 4, 0, {}, {0}, before, false, "No downloaded common levels"},
      {"the first boss again", 1, 0, 2, {}, 2, true, ""},
      {"another boss", 1, 0, 2, {2}, 4, true, "switched to <b>Tracks/Forest"},
      {"no boss is there", 1, 0, 1, {2, 4}, 0, true, "Can't find any downloaded level!"},
  };
  LevelChanger& changer = *The::LevelChanger();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    // All cases share one profile, so the main count and the boss data are set afresh for each.
    profile().SetCompletedLevelsCount(0);
    Played(c.played, true);
    Played(c.playedInstead, false);
    profile().BossData() = {.IsBossLevel = c.bossesBeaten.has_value(),
                            .TotalBossPassedCount = c.bossesBeaten.value_or(0)};
    changer.SetCurrentLevelIndex(before);
    // The level configs are shared as well. Their track references are put aside, some replaced by
    // one that leads nowhere, and all put back right after the setup, so that the next case finds
    // them whole.
    std::vector<AssetRef<SceneObject>> tracks;
    for (const auto& level : levels) tracks.push_back(level->levelPrefabAssetReference);
    for (int level : c.missing)
      levels[size_t(level)]->levelPrefabAssetReference = AssetRef<SceneObject>("Missing");
    changer.SetupCurrentLevelIndex();
    for (size_t i = 0; i < tracks.size(); ++i) levels[i]->levelPrefabAssetReference = tracks[i];
    EXPECT_EQ(changer.CurrentLevelIndex(), c.next);
    EXPECT_EQ(changer.IsOnMainLevelCounter(), c.isOnMainCounter);
    EXPECT_EQ(changer.ActiveLevelType(), c.bossesBeaten ? ELevelType::Boss : ELevelType::Regular);
    const std::string log = TakeLog();
    // A case without an expected text demands silence. This works because TakeLog also empties the
    // log, or the complaint of one case would fail the next.
    EXPECT_TRUE(c.logged.empty() ? log.empty() : log.find(c.logged) != std::string::npos) << log;
  }
}

TEST_F(NextLevelTest, IsAsHardAsThePlayerIsGood) {
  using enum EGameDifficultyLevel;
  auto config = New<GameDifficultyConfig>();
  // What no range covers, such as 0 or 2, is Normal. The value 4 lies in two ranges, and the one
  // listed first, Hard, wins.
  config->data = {.playerSkillCoefficientMin = -5,
                  .playerSkillCoefficientMax = 5,
                  .bossLevelGameDifficultyLevel = Impossible,
                  .gameDifficultyLevelDefinitions = {{Easy, -5, -1}, {Hard, 3, 4}, {VeryHard, 4, 5}}};
  auto difficulty = New<GameDifficulty>(config);
  LevelEvents& events = *The::LevelEvents();
  events.LevelCompleted.Invoke(true);
  EXPECT_EQ(profile().PlayerSkillCoefficient(), 0) << "no place is known yet";

  struct Case {
    int place, coefficient;
    EGameDifficultyLevel level;
  };
  // Each row goes on from the one before. First place adds 2, fourth takes 1 and eighth takes 5,
  // held between -5 and 5: 0, 2, 4, 3, 5, 5 (not 7), 0, -5, -5 (not -10).
  for (auto [place, coefficient, level] : {Case{1, 2, Normal},
                                           {1, 4, Hard},
                                           {4, 3, Hard},
                                           {1, 5, VeryHard},
                                           {1, 5, VeryHard},
                                           {8, 0, Normal},
                                           {8, -5, Easy},
                                           {8, -5, Easy}}) {
    // The result must be recorded before the event, since the skill is reckoned from the last
    // recorded place.
    profile().OnLevelCompleted({ELevelType::Regular, 8, place, true});
    events.LevelCompleted.Invoke(true);
    EXPECT_EQ(profile().PlayerSkillCoefficient(), coefficient);
    EXPECT_EQ(difficulty->SelectedDifficultyLevel(), level);
  }

  profile().BossData().IsBossLevel = true;
  // The start of a transition chooses the difficulty anew. A boss has his own, whatever the
  // coefficient, which is -5 here.
  events.LevelTransitionStarted.Invoke();
  EXPECT_EQ(difficulty->SelectedDifficultyLevel(), Impossible);
  The::LevelChanger()->SetLastActiveLevelType(ELevelType::Boss);
  events.LevelCompleted.Invoke(false);
  EXPECT_EQ(profile().PlayerSkillCoefficient(), -5) << "a boss tells nothing";

  profile().BossData().IsBossLevel = false;
  difficulty->SetGameDifficultyOverride(Hard);
  events.LevelTransitionStarted.Invoke();
  EXPECT_EQ(difficulty->SelectedDifficultyLevel(), Hard);
  // The reset needs no further event: the level is Easy again at once, as the coefficient is still
  // -5.
  difficulty->ResetGameDifficultyOverride();
  EXPECT_EQ(difficulty->SelectedDifficultyLevel(), Easy);
}

TEST_F(NextLevelTest, AnAbsurdSaveStaysAtItsEnd) {
  constexpr int most = std::numeric_limits<int>::max();
  // One more than this would overflow an int, so the label has to stop at the number itself.
  profile().SetCompletedLevelsCount(most);
  Ref<SceneObject> object = SceneObject::MakeRect("Level");
  // Switched off while it is put together, so that the indicator finds its label when it is
  // switched on.
  object->SetActive(false);
  Ref<LevelNumberIndicator> indicator = object->Add<LevelNumberIndicator>();
  indicator->levelNumberLabel = object->Add<Text>();
  object->SetActive(true);
  EXPECT_EQ(indicator->levelNumberLabel->text, "Level 2147483647");

  auto config = New<GameDifficultyConfig>();
  config->data = {.playerSkillCoefficientMin = -5, .playerSkillCoefficientMax = 5};
  auto difficulty = New<GameDifficulty>(config);
  // First place adds 2, which would overflow if the sum were made before the limit is applied. The
  // result must be the upper limit, 5, not a number that wrapped round to the lower one.
  profile().SetPlayerSkillCoefficient(most);
  profile().OnLevelCompleted({ELevelType::Regular, 8, 1, true});
  The::LevelEvents()->LevelCompleted.Invoke(true);
  EXPECT_EQ(profile().PlayerSkillCoefficient(), 5);
}
