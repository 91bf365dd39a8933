// A crowd of players, each with another temper, plays the whole game: nobody gets stuck, nothing is logged as
// an error, and all money is accounted for. Player 17 plays alone with
//
//   build/release/tests/scenarios-tests --gtest_filter='*LongHour/17'
//
// and with JOURNAL=1 he tells each step.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <set>
#include <string>

#include "tests/scenarios/crowd/CrowdPlayer.h"

using namespace Ortavia::Velodash;

static std::set<std::string> Play(const Temper& temper, double minutes) {
  const auto start = std::chrono::steady_clock::now();
  CrowdPlayer player(temper);
  player.Play(minutes);
  const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
  std::printf("%s: %d races, %d presses, %.1f s\n", temper.ToText().c_str(), player.Races(), player.Presses(),
              took.count());
  std::string met;
  for (const std::string& what : player.Met()) met += (met.empty() ? "" : ", ") + what;
  std::printf("  met %s\n", met.c_str());
  std::fflush(stdout);
  return player.Met();
}

TEST(CrowdTest, SomePlayTheirFirstMinutes) {
  for (unsigned seed = 1; seed <= 5; ++seed) Play(Temper::Of(seed), 3);
}

TEST(CrowdTest, SomeSeeAllAdsAndPayRealMoney) {
  for (unsigned seed = 201; seed <= 203; ++seed) {
    Temper temper = Temper::Of(seed);
    temper.playedLevels = 40;  // before, nobody sees a banner
    temper.seesAllAds = temper.paysRealMoney = true;
    temper.ads = Temper::Ads::Moody;
    temper.buys = Temper::Buys::Always;
    temper.curiosity = 0.3;  // or he looks at all that there is before he races
    Play(temper, 6);
  }
}

TEST(CrowdTest, SomeComeBackWhenAllFeaturesAreSwitchedOff) {
  for (unsigned seed = 301; seed <= 304; ++seed) {
    Temper temper = Temper::Of(seed);
    temper.playedLevels = 40;
    temper.losesFeatures = true;
    temper.network = Temper::Network::There;  // or no event knows the time
    temper.leavingMenus = 0.03;
    Play(temper, 6);
  }
}

/// So many as one process plays find each feature, or none can.
struct Crowd : testing::TestWithParam<unsigned> {
  static inline int players = 0;
  static inline std::set<std::string> met;

  static void TearDownTestSuite() {
    if (players < 10) return;
    for (const char* what :
         {"a prize of BattlePass", "a prize of MonthlyEvent", "a prize of DailyDiscountsReward",
          "DailyQuestsScreenUI", "UILeaderboardScreen", "UILiveOpsPopupRecordOfTheDay"})
      EXPECT_TRUE(met.contains(what)) << "nobody found " << what;
  }
};
TEST_P(Crowd, LongHour) {
  met.merge(Play(Temper::Of(GetParam()), 60));
  ++players;
}
INSTANTIATE_TEST_SUITE_P(New, Crowd, testing::Range(1u, 101u), testing::PrintToStringParamName());

/// For offers, rivals and missions that come late, and for prizes of a week.
struct Veterans : testing::TestWithParam<unsigned> {};
TEST_P(Veterans, LongHour) {
  Temper temper = Temper::Of(GetParam());
  temper.playedLevels = 20 * int(1 + GetParam() % 4);
  temper.travels = true;
  temper.leavingMenus = 0.03;
  Play(temper, 60);
}
INSTANTIATE_TEST_SUITE_P(Old, Veterans, testing::Range(101u, 113u), testing::PrintToStringParamName());
