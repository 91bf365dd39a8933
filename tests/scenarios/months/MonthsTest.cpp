// Two months of the players for whom the economy is made.
#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "tests/scenarios/months/ModelPlayer.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// After sixty days, as the model of the economy has it: the middle of 42 players of a kind.
struct Expected {
  KindOfPlayer kind;
  ModelPlayer::Summary owns;
};
const Expected all[] = {
    {{"20 minutes a day", 20, 20, averageDriver}, {14, 308, 405'824, 630, 86}},
    {{"10 minutes a day", 10, 10, averageDriver}, {12, 189, 211'773, 376, 56}},
    {{"20 minutes, clumsy", 20, 20, clumsyDriver}, {15, 308, 397'051, 605, 84}},
    {{"20 minutes, good", 20, 20, goodDriver}, {14, 308, 418'247, 641, 88}},
    {{"25 minutes with ads", 25, 25, averageDriver, true}, {16, 357, 571'102, 909, 93}},
    {{"an hour a day", 60, 60, averageDriver}, {16, 467, 1'246'716, 1788, 289}},
    {{"an hour with ads", 60, 60, averageDriver, true}, {17, 530, 1'456'017, 2124, 239}},
    {{"an hour on weekends", 0, 60, averageDriver}, {12, 252, 297'198, 492, 77}},
};

}  // namespace

struct Months : testing::TestWithParam<Expected> {};

TEST_P(Months, LongSixtyDays) {
  ModelPlayer player(GetParam().kind, DateTime(2027, 1, 5, 18));
  for (int day = 0; day < 60 && !HasFailure(); ++day) {
    player.PlayDay();
    if (std::getenv("JOURNAL")) std::printf("DAY %d: %s\n", day + 1, player.Income().c_str());
  }
}
INSTANTIATE_TEST_SUITE_P(Model, Months, testing::ValuesIn(all), [](const auto& player) {
  std::string name = player.param.kind.name;
  std::erase_if(name, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
  return name;
});
