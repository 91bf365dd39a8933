#include <gtest/gtest.h>

#include "engine/json/General.h"
#include "tests/engine/json/Workshop.h"

namespace Workshop {

using json::General;
using json::Value;

struct Rule : Object {  // abstract in spirit: its text names the class
  REFLECTED(Rule);
};
struct LevelRule : Rule {
  int minLevel = 3;
  REFLECTED(LevelRule);
};
struct AllRule : Rule {
  std::vector<Ref<Rule>> rules;
  REFLECTED(AllRule);
};

static const json::ByName ruleByName("rule type", {{"Level", &TypeOf<LevelRule>}, {"All", &TypeOf<AllRule>}});
REFLECT(Rule) { type.With(ruleByName); }
REFLECT(LevelRule) {
  BASE(Rule);
  FIELD(minLevel);
}
REFLECT(AllRule) {
  BASE(Rule);
  FIELD(rules);
}

TEST(JsonConverter, ChoosesAClassByItsOwnName) {
  const char* text = R"({"$type":"All","rules":[{"$type":"Level","minLevel":20},null]})";
  auto rule = json::Read<Ref<Rule>>(text);
  EXPECT_EQ(As<LevelRule>(As<AllRule>(rule)->rules.at(0))->minLevel, 20);
  EXPECT_EQ(json::Write(rule), text);

  std::pair<const char*, const char*> faults[] = {
      {R"({"$type":"All","rules":[{"$type":"Moon"}]})", "line 1, rules[0]: Unknown rule type: Moon"},
      {R"({"minLevel":1})", "line 1: Missing $type property for Rule"}};
  for (auto [bad, message] : faults) {
    try {
      json::Read<Ref<Rule>>(bad);
      ADD_FAILURE() << bad;
    } catch (const json::Error& error) {
      EXPECT_EQ(error.Message(), message);
    }
  }
}

/// Colours as the objects that other programs send.
struct ColorObjects : json::Converter {
  bool IsFor(const TypeInfo& type) const override { return &type == &TypeOf<Color>(); }
  Value Write(Place value, General& general) const override { return general.WriteMembers(value); }
  void Read(const Value& json, Place value, General& general) const override {
    *static_cast<Color*>(value.address) = {0, 0, 0, 1};
    general.ReadPlain(json, value);
  }
};

/// A list as an object with a member for each index.
struct ByIndex : json::Converter {
  Value Write(Place value, General& general) const override {
    Value object = Value::Object();
    const ListAccess& list = *value.type->list;
    for (size_t i = 0; i < list.Size(value.address); ++i) {
      object.Add(std::to_string(i), general.WriteAt(i, list.At(value.address, i)));
    }
    return object;
  }
  void Read(const Value& json, Place value, General& general) const override {
    const ListAccess& list = *value.type->list;
    std::vector<size_t> indices;
    for (const json::Member& member : json.Members()) {
      if (!ReadKey(PlaceOf(indices.emplace_back()), member.name)) {
        general.Fail("Invalid list index key: " + member.name);
      }
    }
    list.renew(value.address, indices.empty() ? 0 : *std::ranges::max_element(indices) + 1);
    for (size_t i = 0; i < indices.size(); ++i) {
      general.ReadAt(indices[i], json.Members()[i].value, list.At(value.address, indices[i]));
    }
  }
};
static const ByIndex byIndex;

struct Palette {
  std::vector<Color> colors;
  REFLECTED(Palette);
};
REFLECT(Palette) { FIELD(colors).With(byIndex); }

TEST(JsonConverter, WorksForAFieldAndInsideItForAType) {
  json::Settings settings;
  settings.converters = {std::make_shared<ColorObjects>()};
  auto palette = json::Read<Palette>(R"({"colors":{"1":{"g":1},"0":{"r":0.5,"a":0}}})", settings);
  ASSERT_EQ(palette.colors.size(), 2u);
  EXPECT_EQ(palette.colors[1], (Color{0, 1, 0, 1}));
  EXPECT_EQ(json::Write(palette, settings), R"({"colors":{"0":{"r":0.5,"g":0.0,"b":0.0,"a":0.0},)"
                                            R"("1":{"r":0.0,"g":1.0,"b":0.0,"a":1.0}}})");
  EXPECT_EQ(json::Write(palette), R"({"colors":{"0":[0.5,0.0,0.0,0.0],"1":"#00FF00"}})");
}

/// Knows two tools by name, and collects what is wrong.
struct Shelf : json::Content {
  Map<std::string, Ref<Object>> objects{{"@Hammer", New<Tool>()}, {"@Car", New<LevelRule>()}};
  std::vector<std::string> reports;

  Ref<Object> Find(std::string_view text, const TypeInfo&) override {
    Ref<Object>* found = objects.TryGet(text);
    return found ? *found : nullptr;
  }
  std::optional<std::string> NameOf(const Object& object) override {
    for (auto& [name, other] : objects) {
      if (other.object() == &object) return name;
    }
    return std::nullopt;
  }
  void Report(const std::string& path, const std::string& message) override {
    reports.push_back(path + ": " + message);
  }
};

TEST(JsonContent, ReportsEveryFaultAndReadsTheRest) {
  Shelf shelf;
  Bench bench;
  json::ReadInto(bench, R"({
    "slots": [ { "name": "a", "tool": "@Hammer", "pirce": 4 },
               { "price": "4", "paint": "Satin", "tool": "@Saw" },
               { "name": "c", "tool": "@Car" } ],
    "favourite": { "$type": "Moon" },
    "opened": 12 })",
                 {.content = &shelf});
  EXPECT_EQ(shelf.reports, (std::vector<std::string>{
                               "slots[0].pirce: Slot has no such field",
                               "slots[1].price: a number is expected, not a text (\"4\")",
                               "slots[1].paint: EPaint has no 'Satin'",
                               "slots[1].tool: there is no '@Saw'",
                               "slots[2].tool: '@Car' is a LevelRule, no Workshop::Tool",
                               "favourite: 'Moon' is no Workshop::Tool",
                           }));
  EXPECT_EQ(bench.slots.at(0).tool, shelf.objects.at("@Hammer"));
  EXPECT_EQ(bench.slots.at(2).name, "c");
  EXPECT_EQ(bench.opened, 12);
  EXPECT_EQ(json::Write(bench.slots[0].tool, {.content = &shelf}), "\"@Hammer\"");
}

}  // namespace Workshop
