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
  constexpr size_t nameWidth = 12;
  std::map<std::string, std::vector<double>> rows;
  std::istringstream lines(table);
  for (std::string line; std::getline(lines, line);) {
    if (line.size() <= nameWidth) continue;
    std::istringstream words(line.substr(nameWidth));
    std::vector<double> numbers;
    for (std::string word; words >> word;) {
      if (std::isdigit(word[0])) numbers.push_back(std::stod(word));
    }
    rows[line.substr(0, line.find_last_not_of(' ', nameWidth - 1) + 1)] = numbers;
  }
  return rows;
}

}  // namespace

TEST(CareersTest, LongCareersAreWonAsOftenAsTheyShallAndEachRaceIsAFight) {
  enum Column { wins, podiums, place, seconds, crashes, botCrashes, spread, inView, passes, passed, leads };
  constexpr int careers = 4;  // one alone is off by up to 15 %
  struct Case {
    const char* driver;
    double leastWins, mostWins;
  };
  for (const Case& one : {Case{"average", 42, 59}, {"clumsy", 25, 42}}) {
    SCOPED_TRACE(one.driver);
    std::vector<std::future<ProgramResult>> results;
    for (int seed = 1; seed <= careers; ++seed) {
      results.push_back(std::async(
          std::launch::async, RunProgram,
          Format("race --difficulty Career --races 60 --driver {0} --seed {1}", one.driver, seed)));
    }
    std::vector<double> mean(leads + 1);
    for (auto& result : results) {
      const std::vector<double> all = Rows(result.get().output)["all"];
      ASSERT_GT(all.size(), size_t(leads));
      for (size_t i = 0; i < mean.size(); ++i) mean[i] += all[i] / careers;
    }
    EXPECT_GE(mean[wins], one.leastWins);
    EXPECT_LE(mean[wins], one.mostWins);
    EXPECT_GE(mean[leads], 2) << "changes of the lead in the second half";
    EXPECT_GE(mean[inView], 67) << "percents of the time with another car in view";
  }
}

TEST(CareersTest, LongACrashCostsPlacesButNeverTheRace) {
  enum Column { wins, podiums, place, costs };
  auto rows = Rows(RunProgram("race --crashes --difficulty Normal --races 48").output);
  for (const char* name : {"no crash", "at 10 %", "at 50 %", "at 90 %", "four crashes"})
    ASSERT_GT(rows[name].size(), size_t(costs)) << name;
  EXPECT_GE(rows["no crash"][podiums], 90);
  EXPECT_LE(rows["four crashes"][wins], 5) << "two of 48";
  std::vector<double> all;
  for (const char* name : {"at 10 %", "at 30 %", "at 50 %", "at 70 %", "at 80 %", "at 90 %"}) {
    EXPECT_GT(rows[name][costs], 0) << name;
    EXPECT_LT(rows[name][costs], 1.8) << name;
    all.push_back(rows[name][costs]);
  }
  const auto [least, most] = std::ranges::minmax(all);
  EXPECT_LT(most - least, 1) << "much the same anywhere";
}
