// Two months of the players for whom the economy is made.
#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "tests/scenarios/months/ModelPlayer.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// After so many days: the middle of several lives of each kind, which differ by a tenth at most, but for the
/// stages of seasons.
struct Expected {
  KindOfPlayer kind;
  int days;
  ModelPlayer::Summary owns;
};
const Expected all[] = {
    {{"10 minutes a day", 10, 10, averageDriver}, 60, {12, 190, 172'000, 300, 55}},
    {{"20 minutes a day", 20, 20, averageDriver}, 60, {15, 294, 348'000, 497, 82}},
    {{"20 minutes, clumsy", 20, 20, clumsyDriver}, 60, {15, 304, 317'000, 444, 76}},
    {{"20 minutes, good", 20, 20, goodDriver}, 60, {14, 302, 360'000, 548, 82}},
    {{"25 minutes with ads", 25, 25, averageDriver, true}, 60, {16, 383, 521'000, 892, 89}},
    {{"an hour a day", 60, 60, averageDriver}, 30, {14, 328, 536'000, 802, 124}},
    {{"an hour with ads", 60, 60, averageDriver, true}, 30, {15, 368, 642'000, 1104, 118}},
    {{"an hour on weekends", 0, 60, averageDriver}, 60, {13, 260, 282'000, 447, 74}},
};

}  // namespace

struct Months : testing::TestWithParam<Expected> {};

TEST_P(Months, LongTheyOwnAsMuchAsPlanned) {
  // From a Sunday on 60 days have 17 of weekends, as on average. From a Tuesday on they have 16, and who
  // plays on weekends reaches ten stages of seasons fewer.
  ModelPlayer player(GetParam().kind, DateTime(2027, 1, 3, 18));
  for (int day = 0; day < GetParam().days && !HasFailure(); ++day) player.PlayDay();
  const ModelPlayer::Summary &planned = GetParam().owns, &game = player.Owned();
  for (const auto& [what, inGame, expected] : {std::tuple("cars", game.cars, planned.cars),
                                               {"stages of upgrades", game.stages, planned.stages},
                                               {"money that he ever got", game.money, planned.money},
                                               {"gems that he ever got", game.gems, planned.gems}})
    EXPECT_NEAR(inGame, expected, 0.2 * expected) << what;
  // Once he has premium, a season that he completes is followed by the next at once: twenty stages more for
  // who wins the car early that makes him buy it.
  EXPECT_NEAR(game.seasonStages, planned.seasonStages, 0.3 * planned.seasonStages) << "stages of seasons";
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
