// Two months of the players for whom the economy is made.
#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "tests/scenarios/months/ModelPlayer.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// After so many days, as the model of the economy has it: the middle of 42 players of a kind. For three it
/// is the middle of the game's own: the model's is up to a sixth off there, and chance would decide the rest.
struct Expected {
  KindOfPlayer kind;
  int days;
  ModelPlayer::Summary owns;
};
const Expected all[] = {
    {{"10 minutes a day", 10, 10, averageDriver}, 60, {12, 195, 185'000, 315, 56}},
    {{"20 minutes a day", 20, 20, averageDriver}, 60, {14, 308, 405'824, 630, 86}},
    {{"20 minutes, clumsy", 20, 20, clumsyDriver}, 60, {15, 308, 397'051, 605, 84}},
    {{"20 minutes, good", 20, 20, goodDriver}, 60, {14, 308, 418'247, 641, 88}},
    {{"25 minutes with ads", 25, 25, averageDriver, true}, 60, {16, 385, 550'000, 980, 103}},
    {{"an hour a day", 60, 60, averageDriver}, 30, {14, 354, 589'991, 846, 134}},
    {{"an hour with ads", 60, 60, averageDriver, true}, 30, {15, 358, 663'000, 1220, 128}},
    {{"an hour on weekends", 0, 60, averageDriver}, 60, {12, 252, 297'198, 492, 77}},
};

}  // namespace

struct Months : testing::TestWithParam<Expected> {};

TEST_P(Months, LongTheyOwnWhatTheModelSays) {
  // From a Sunday on 60 days have 17 of weekends, as on average. From a Tuesday on they have 16, and the
  // model's weekend player, too, reaches only 65 stages of seasons.
  ModelPlayer player(GetParam().kind, DateTime(2027, 1, 3, 18));
  for (int day = 0; day < GetParam().days && !HasFailure(); ++day) player.PlayDay();
  const ModelPlayer::Summary &model = GetParam().owns, &game = player.Owned();
  for (const auto& [what, inGame, inModel] : {std::tuple("cars", game.cars, model.cars),
                                              {"stages of upgrades", game.stages, model.stages},
                                              {"money that he ever got", game.money, model.money},
                                              {"gems that he ever got", game.gems, model.gems},
                                              {"stages of seasons", game.seasonStages, model.seasonStages}})
    EXPECT_NEAR(inGame, inModel, 0.2 * inModel) << what;
}
INSTANTIATE_TEST_SUITE_P(Model, Months, testing::ValuesIn(all), [](const auto& player) {
  std::string name = player.param.kind.name;
  std::erase_if(name, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
  return name;
});

/// Between two races he meets one popup at most, as always.
TEST(ReturnTest, LongAfterTwoMonthsAllThatWasWonIsStillThere) {
  ModelPlayer player({"back after two months", 20, 20, averageDriver}, DateTime(2027, 1, 12, 18));
  for (int day = 0; day < 10; ++day) player.PlayDay();
  player.takesPrizes = false;
  for (int day = 0; day < 3; ++day) player.PlayDay();
  player.StayAway(63);  // until a Monday: a case in each race would leave no room for what else he has won
  player.takesPrizes = true;
  player.PlayDay();
  for (const char* prize : {"UILiveOpsPopupRecordOfTheDayFinishRewards", "UILiveOpsPopupWordRallyReward",
                            "MonthlyEventPopupSeasonOver", "UILeaderboardResultsPopup", "BattlePassScreenUI"})
    EXPECT_TRUE(player.Met().contains(prize)) << prize;
}
