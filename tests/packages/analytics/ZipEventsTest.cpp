/*
 * Packs small CSV tables into a zip archive and checks the event definitions read from it. The
 * first test goes through a file on disk and covers what spreadsheets leave behind, such as header
 * rows, blank cells, stray spaces and mixed line ends. The second replaces or removes one table at
 * a time and expects the whole container to be refused.
 */
#include <gtest/gtest.h>

#include "engine/json/General.h"
#include "engine/storage/Files.h"
#include "packages/analytics/Runtime/Import/ZipEventsContainer.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace RiruzuraVozav::AnalyticService;

// The order matters: the test of broken tables picks them by position, 0 for Events, 2 for
// Parameters and 4 for FunnelSteps.
static std::vector<Zip::Entry> Tables() {
  return {{"tables/Events.csv",
           "id,token,type,attached\r\nrace_end,abc123, Funnel ,player| |car|\r\nplayer,,Generic,,a note\r\n"},
          {"tables/ObservableParameters.csv", "id\nlevel, what it is\n level\n"},
          {"tables/Parameters.csv", "race_end, level,,time\r\nplayer\r\n"},
          {"tables/Funnels.csv", "funnel_id\r\nfirst_race\r\n"},
          {"tables/FunnelSteps.csv",
           "funnel_id,index,step\nfirst_race,1,start\nother,1,look\nfirst_race,2,finish"},
          {"readme.txt", "1,2"}};
}

TEST(ZipEvents, TablesAreReadWithWhatSpreadsheetsAddToThem) {
  TemporaryFolder folder;
  Files::Write(folder.path / "events.zip", Zip::Pack(Tables()));
  const ZipEventsContainer container = ZipEventsImporter::Import(folder.path / "events.zip");
  ASSERT_EQ(container.Events.size(), 2u);
  const auto& race = container.Events.at("race_end");
  EXPECT_EQ(race.AdjustToken, "abc123");
  EXPECT_EQ(race.Type, EventType::Funnel);
  // The blank pieces between and after the bars are dropped.
  EXPECT_EQ(race.AttachedEvents, (std::vector<std::string>{"player", "car"}));
  // The second "level" differs only by a space, so it merges with the first.
  EXPECT_EQ(json::Write(container.ObservableParameters), R"(["level"])");
  // The empty cell between "level" and "time" is skipped, while an event without parameters keeps
  // its empty list.
  EXPECT_EQ(json::Write(container.Parameters), R"({"race_end":["level","time"],"player":[]})");
  EXPECT_EQ(json::Write(container.Funnels), R"(["first_race"])");
  // Steps are gathered by funnel even though a row of another funnel stands between them, and the
  // index stays text.
  EXPECT_EQ(json::Write(container.FunnelSteps),
            R"({"first_race":[{"index":"1","step":"start"},{"index":"2","step":"finish"}],)"
            R"("other":[{"index":"1","step":"look"}]})");
}

TEST(ZipEvents, ABrokenTableIsNoDefinition) {
  // In turn: an unknown type, a row with a cell too few, an event defined twice, parameters given
  // twice for one event, and a step without its name.
  const std::pair<size_t, const char*> broken[] = {{0, "race_end,abc123,Often,"},
                                                   {0, "race_end,abc123,Funnel"},
                                                   {0, "race_end,,Generic,\nrace_end,,Generic,"},
                                                   {2, "race_end,a\nrace_end,b"},
                                                   {4, "first_race,1"}};
  for (const auto& [table, text] : broken) {
    std::vector<Zip::Entry> tables = Tables();
    tables[table].content = text;
    EXPECT_THROW(ZipEventsContainer{tables}, ArgumentError) << text;
  }
  // A table that is absent altogether is a different error from one that is malformed.
  std::vector<Zip::Entry> tables = Tables();
  tables.erase(tables.begin());
  EXPECT_THROW(ZipEventsContainer{tables}, KeyError);
}
