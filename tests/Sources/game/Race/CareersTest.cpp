// Whether races are a fight and fair, by the figures of `race`: see "Tuning" in docs/races.md.
#include <gtest/gtest.h>

#include <future>
#include <map>
#include <sstream>

#include "engine/core/Format.h"
#include "tests/support/RunProgram.h"

using namespace engine;

namespace {

/// The numbers of each row that has some, by its name.
std::map<std::string, std::vector<double>> Rows(const std::string& table) {
  // The first 12 characters of a line hold the name, which may contain spaces and digits, as "at
  // 10 %" does. Splitting by words would mix it up with the numbers.
  constexpr size_t nameWidth = 12;
  std::map<std::string, std::vector<double>> rows;
  std::istringstream lines(table);
  for (std::string line; std::getline(lines, line);) {
    if (line.size() <= nameWidth) continue;
    std::istringstream words(line.substr(nameWidth));
    std::vector<double> numbers;
    for (std::string word; words >> word;) {
      // Units and words between the numbers are dropped, so a column's index counts numbers only.
      if (std::isdigit(word[0]) || word[0] == '-') numbers.push_back(std::stod(word));
    }
    // Cuts the padding off the name: "all" followed by nine spaces becomes "all". A name of spaces
    // only becomes an empty one.
    rows[line.substr(0, line.find_last_not_of(' ', nameWidth - 1) + 1)] = numbers;
  }
  return rows;
}

/// The same for several runs at once, each with its own seed: the means.
std::map<std::string, std::vector<double>> Means(const std::string& command, int runs) {
  std::vector<std::future<ProgramResult>> results;
  for (int seed = 1; seed <= runs; ++seed) {
    // The futures are kept until all runs have started, because destroying one from std::async
    // waits for its run and would put them in a row.
    results.push_back(std::async(std::launch::async, RunProgram, Format("{0} --seed {1}", command, seed)));
  }
  std::map<std::string, std::vector<double>> means;
  for (auto& result : results) {
    const ProgramResult run = result.get();
    EXPECT_EQ(run.status, 0) << run.output;
    for (const auto& [name, numbers] : Rows(run.output)) {
      std::vector<double>& mean = means[name];
      mean.resize(std::max(mean.size(), numbers.size()));
      // Each run adds its share, so a row or number that some run lacks counts as zero there and
      // lowers the mean.
      for (size_t i = 0; i < numbers.size(); ++i) mean[i] += numbers[i] / runs;
    }
  }
  return means;
}

}  // namespace

// All bounds are three standard errors or more from what many more races give: chance doesn't decide.

TEST(CareersTest, LongCareersAreWonAsOftenAsTheyShallAndEachRaceIsAFight) {
  // The columns in the order the program prints them. Those not checked are still named, as they
  // hold the places of the others.
  enum Column { wins, podiums, place, seconds, crashes, botCrashes, spread, inView, passes, passed, leads };
  struct Case {
    const char* driver;
    double leastWins, mostWins;
  };
  // The two ranges don't overlap, so the clumsy driver has to win less often than the average one.
  for (const Case& one : {Case{"average", 44, 58}, {"clumsy", 26, 40}}) {
    SCOPED_TRACE(one.driver);
    const std::vector<double> mean =
        Means(Format("race --difficulty Career --races 60 --driver {0}", one.driver), 16)["all"];
    ASSERT_GT(mean.size(), size_t(leads));
    EXPECT_GE(mean[wins], one.leastWins);
    EXPECT_LE(mean[wins], one.mostWins);
    EXPECT_LE(mean[botCrashes], 0.6) << "of seven bots in a race";
    EXPECT_GE(mean[leads], 2) << "changes of the lead in the second half";
    EXPECT_GE(mean[inView], 67) << "percents of the time with another car in view";
  }
}

TEST(CareersTest, LongACrashCostsPlacesButNeverTheRace) {
  enum Column { wins, podiums, place, costs };
  auto rows = Means("race --crashes --difficulty Normal --races 24", 8);
  // Asking the map for an unknown name gives an empty row, and reading a column of that would go
  // past its end.
  for (const char* name : {"no crash", "at 10 %", "at 50 %", "at 90 %", "four crashes"})
    ASSERT_GT(rows[name].size(), size_t(costs)) << name;
  EXPECT_GE(rows["no crash"][podiums], 90);
  EXPECT_LE(rows["four crashes"][wins], 5);
  std::vector<double> all;
  for (const char* name : {"at 10 %", "at 30 %", "at 50 %", "at 70 %", "at 80 %", "at 90 %"}) {
    EXPECT_GT(rows[name][costs], 0) << name;
    EXPECT_LT(rows[name][costs], 1.8) << name;
    all.push_back(rows[name][costs]);
  }
  const auto [least, most] = std::ranges::minmax(all);
  // Each crash costs something but less than 1.8 places, and when it happens may change that by
  // less than one place.
  EXPECT_LT(most - least, 1) << "much the same anywhere";
}

TEST(CareersTest, LongWhoNeverSteersComesFifthAtBestWhateverTheLane) {
  int tracks = 0;
  for (const auto& [track, places] : Means("race --lanes --races 1", 8)) {
    if (track.empty() || places.empty()) continue;  // the table's head
    ++tracks;
    // One number for each of the ten lanes. Each is a mean of eight runs, so a single lucky race
    // doesn't fail the test.
    EXPECT_EQ(places.size(), 10u) << track;
    for (size_t lane = 0; lane < places.size(); ++lane)
      EXPECT_GE(places[lane], 5) << track << ", lane " << lane + 1 << " from the left";
  }
  EXPECT_GT(tracks, 0);
}
