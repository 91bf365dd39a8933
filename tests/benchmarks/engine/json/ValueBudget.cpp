/*
 * Times the parsing of a generated JSON text that resembles a config, and scales the result to a
 * megabyte.
 */
#include "engine/json/Value.h"

#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// 1 MB as configs look: long names, short values, a few texts.
std::string Config() {
  json::Value offers = json::Value::Array();
  for (int i = 0; i < 4200; ++i) {
    offers.Add(json::Value::Object(
        {{"type", i % 10},
         {"isEnabled", i % 3 != 0},
         {"showAtStartupPriority", i},
         {"productStoreName", "offer_" + std::to_string(i)},
         {"price", i * 0.37f},
         {"show_duration_config", json::Value::Object({{"$type", "Constant"}, {"time_in_seconds", 86400}})},
         {"startConditionsGroups", json::Value::Array({i, i + 1, i + 2})}}));
  }
  return offers.ToText();
}

const Benchmark read([] {
  const std::string text = Config();
  const double seconds = BestOf(20, [&] {
    // Declared outside the timed part: each run assigns to an empty document, and freeing the
    // parsed one isn't measured.
    json::Value document;
    return SecondsOf([&] { document = json::Parse(text); });
  });
  // The text is only about 1 MB, so the time is scaled: 1,050,000 bytes in 3.15 ms count as 3 ms.
  CheckBudget("a JSON text of 1 MB read into a document", 3, "ms", seconds * 1e6 / double(text.size()));
});

}  // namespace
