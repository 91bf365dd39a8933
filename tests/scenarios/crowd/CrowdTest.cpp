// A crowd of players, each with another temper, plays the whole game.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>

#include "tests/scenarios/crowd/CrowdPlayer.h"

using namespace Ortavia::Velodash;

static void Play(unsigned seed, double minutes) {
  const auto start = std::chrono::steady_clock::now();
  Temper temper = Temper::Of(seed);
  if (const char* levels = getenv("CROWD_LEVELS")) temper.playedLevels = atoi(levels);
  CrowdPlayer player(temper);
  player.Play(minutes);
  const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
  std::printf("%s: %d races, %d presses, %.1f s\n", Temper::Of(seed).ToText().c_str(), player.Races(),
              player.Presses(), took.count());
  for (const auto& [name, times] : CrowdPlayer::answers)
    if (times.first > 2 && times.second * 3 < times.first)
      std::printf("DEAF %s %d of %d\n", name.c_str(), times.second, times.first);
  EXPECT_GT(player.Races(), 0);
}

class Crowd : public testing::TestWithParam<unsigned> {};

TEST_P(Crowd, LongHour) { Play(GetParam(), 60); }
INSTANTIATE_TEST_SUITE_P(Hundred, Crowd, testing::Range(1u, 101u), testing::PrintToStringParamName());

TEST(CrowdTest, SomeOfThemPlayTheirFirstMinutes) {
  for (unsigned seed = 1; seed <= 5; ++seed) Play(seed, 5);
}
