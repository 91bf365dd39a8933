/*
 * Tests the general serializer with reflected types, lists, maps, enumerators and single values.
 * Most cases read a text, write the result back and compare it with an exact text, so names, order
 * and number forms are part of what is checked. The others expect a json::Error, partly with its
 * line and path, and show when a fault is forgiven: outside strict reading, or inside something
 * that is switched off.
 */
#include "engine/json/General.h"

#include <gtest/gtest.h>

#include "engine/core/Curve.h"
#include "tests/engine/json/Workshop.h"

namespace Workshop {

struct Ring : Object {
  Ref<Ring> next;
  REFLECTED(Ring);
};
REFLECT(Ring) { FIELD(next); }

// Carries two hooks that work together on reading. RefuseFaults rejects a price below 1, but a
// fault within an offer counts only while Uses answers true.
struct Offer {
  int price = 1;
  bool isOn = true;
  void RefuseFaults() const {
    if (price < 1) throw json::Error("a gift");
  }
  // Ignores its argument, so isOn decides for the whole offer and not for single members.
  bool Uses(std::string_view) const { return isOn; }
  REFLECTED(Offer);
};
REFLECT(Offer) {
  FIELD(price);
  FIELD(isOn);
}

namespace {

TEST(JsonGeneral, ReadsIntoWhatIsThere) {
  Bench bench;
  bench.slots = {{.name = "old", .price = 9}};
  bench.spare = {.name = "kept", .price = 5};
  Ref<Tool> favourite = bench.favourite;
  // The list is made anew: its slot has price 0 and not the old 9. The nested spare is filled in
  // place and keeps its name, and the unknown x is passed over.
  json::ReadInto(bench, R"({"slots":[{"name":"new"}],"spare":{"price":6},"favourite":{"strength":7},"x":1})");
  EXPECT_EQ(json::Write(bench), R"({"slots":[{"name":"new","price":0.0,"paint":5,"tool":null}],)"
                                R"("spare":{"name":"kept","price":6.0,"paint":5,"tool":null},)"
                                R"("favourite":{"strength":7},"limit":null,"opened":0})");
  // The reference from before the read sees the new strength, so the tool was filled and not
  // replaced.
  EXPECT_EQ(favourite->strength, 7);
}

TEST(JsonGeneral, CreatesOnlySubtypesOfTheField) {
  // The $type stands last here, so the subtype has to be known before size can be placed. What
  // follows the comma differs from what is written below and doesn't hinder reading.
  auto slot = json::Read<Slot>(R"({"tool":{"size":"M4","strength":2,"$type":"Workshop.Wrench, Velodash"}})");
  Ref<Wrench> wrench = As<Wrench>(slot.tool);
  ASSERT_TRUE(wrench);
  EXPECT_EQ(wrench->size, "M4");
  EXPECT_EQ(json::Write(slot.tool, {.typeNames = true}),
            R"({"$type":"Workshop.Wrench, tests","strength":2,"size":"M4"})");
  // The object's type is the declared one, so no type name is needed even with typeNames on.
  EXPECT_EQ(json::Write(New<Tool>(), {.typeNames = true}), R"({"strength":1})");

  for (const char* name : {"Workshop.Slot", "Nobody", ""}) {
    try {
      // The line break before the member makes 2 the line that the message has to name.
      json::Read<Slot>("{\n\"tool\": {\"$type\":\"" + std::string(name) + "\"}}");
      ADD_FAILURE() << name;
    } catch (const json::Error& error) {
      EXPECT_EQ(error.Message(), "line 2, tool: '" + std::string(name) + "' is no Workshop::Tool");
    }
  }
}

TEST(JsonGeneral, TakesValuesInTheFormsThatPeopleUse) {
  // Both texts of a pair must give the same value: a vector as list or members, a colour without
  // alpha, an enumerator by name, a number in quotes, curve keys of two numbers or four.
  struct {
    const char* text;
    const char* same;
  } cases[] = {{R"({"a":[0,1,2.5]})", R"({"a":{"x":0,"y":1,"z":2.5}})"},
               {R"({"b":"#FF8000"})", R"({"b":"#FF8000FF"})"},
               {R"({"c":"Matt"})", R"({"c":0})"},
               {R"({"d":"5"})", R"({"d":5})"},
               {R"({"e":[[0,0],[1,1]]})", R"({"e":[[0,0,0,1],[1,1,1,0]]})"}};
  struct Values {
    Vec3 a{};
    Color b;
    EPaint c = EPaint::Gloss;
    int d = 0;
    Curve e;
  };
  for (auto& [text, same] : cases) {
    json::Value one = json::Parse(text), two = json::Parse(same);
    Values values;
    auto read = [&](const json::Value& json) {
      const json::Member& member = json.Members()[0];
      Place places[] = {PlaceOf(values.a), PlaceOf(values.b), PlaceOf(values.c), PlaceOf(values.d),
                        PlaceOf(values.e)};
      // The letter of the member picks the place: 'c' - 'a' is 2, which is values.c. The list
      // above must therefore keep the order of the letters.
      Place place = places[member.name[0] - 'a'];
      json::ReadValueInto(place, member.value);
      // Written text gives the five different types one form that can be compared.
      return json::Write(place);
    };
    EXPECT_EQ(read(one), read(two)) << text;
  }
}

TEST(JsonGeneral, WhatPeopleWriteByHandMustBeRight) {
  const json::Settings strict{.strict = true};
  EXPECT_EQ(json::Read<Bench>(R"({"spare": {"price": 2, "paint": "Matt"}})", strict).spare.price, 2);
  // A misspelt member and a number in quotes pass by default and are refused only under strict.
  for (const char* text : {R"({"spare": {"prise": 2}})", R"({"spare": {"price": "2"}})"}) {
    EXPECT_NO_THROW(json::Read<Bench>(text));
    EXPECT_THROW(json::Read<Bench>(text, strict), json::Error) << text;
  }
}

TEST(JsonGeneral, WhatIsSwitchedOffMayHoldAnything) {
  struct Case {
    const char *text, *error;
  };
  // In the last two cases the unfit price comes before isOn in the text, so the fault has to be
  // held back until the offer is read whole. An offer without isOn is on by default, so its fault
  // counts.
  for (const Case& c :
       {Case{R"([{"price":2},{"price":0}])", "line 1, [1]: a gift"},
        {R"([{"price":2},{"price":0,"isOn":false}])", ""},
        {R"([{"price":"much"}])", "line 1, [0].price: a whole number is expected, not a text (\"much\")"},
        {R"([{"price":"much","isOn":false},{"price":-1}])", "line 1, [1]: a gift"},
        {R"([{"price":"much","isOn":false}])", ""}}) {
    std::string error;
    try {
      json::Read<std::vector<Offer>>(c.text);
    } catch (const json::Error& thrown) {
      error = thrown.Message();
    }
    EXPECT_EQ(error, c.error) << c.text;
  }
}

TEST(JsonGeneral, MapsAreKeyedByTextNumberAndEnumerator) {
  // Gloss is 5 and Matt is 0, so getting the same text back also shows that the keys aren't sorted
  // by number.
  const char* text = R"({"Gloss":{"-7":[1],"3":[]},"Matt":{}})";
  auto map = json::Read<Map<EPaint, Map<int, std::vector<int>>>>(text);
  EXPECT_EQ(map.at(EPaint::Gloss).at(-7).at(0), 1);
  EXPECT_EQ(json::Write(map), text);
  EXPECT_THROW((json::Read<Map<int, int>>(R"({"a":1})")), json::Error);
}

TEST(JsonGeneral, EnumeratorsAreNumbersOrNames) {
  // 7 has no enumerator. It is kept as a number, and with enumeratorNames it becomes the text "7",
  // which reads back to the same value.
  std::vector<EPaint> paints{EPaint::Matt, EPaint::Gloss, EPaint(7)};
  EXPECT_EQ(json::Write(paints), "[0,5,7]");
  EXPECT_EQ(json::Write(paints, {.enumeratorNames = true}), R"(["Matt","Gloss","7"])");
  EXPECT_EQ(json::Read<std::vector<EPaint>>(R"([0,"Gloss","7"])"), paints);
  EXPECT_THROW(json::Read<EPaint>(R"("Satin")"), json::Error);
}

TEST(JsonGeneral, ObjectsThatLeadBackToThemselvesAreRefused) {
  Ref<Ring> ring = New<Ring>();
  ring->next = ring;
  EXPECT_THROW(json::Write(ring), json::Error);
  // The same ring can be written once the circle is gone, so the refusal leaves no mark on it.
  ring->next = nullptr;
  EXPECT_EQ(json::Write(ring), R"({"next":null})");
}

}  // namespace
}  // namespace Workshop
