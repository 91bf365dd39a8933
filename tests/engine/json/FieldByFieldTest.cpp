/*
 * Tests the serializer that writes and reads a reflected object field by field, through
 * json::WriteFields, ReadFields and ReadFieldsInto. The cases pin the exact text written, what a
 * partial or unfit text leaves untouched, and how field marks and hooks change the result. The
 * last case sends one bench through this serializer and the general one, so a change in either can
 * show here.
 */
#include "engine/json/FieldByField.h"

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/json/General.h"
#include "engine/reflection/MemberPath.h"
#include "engine/reflection/Part.h"
#include "tests/engine/json/Workshop.h"

namespace Workshop {

TEST(JsonFields, AreWrittenPlainlyInTheirOrder) {
  Bench bench;
  bench.slots = {{.name = "first", .price = 2, .paint = EPaint::Matt}};
  // an unset tool is written with its defaults
  EXPECT_EQ(json::WriteFields(bench),
            R"({"slots":[{"name":"first","price":2.0,"paint":0,"tool":{"strength":1}}],)"
            R"("spare":{"name":"spare","price":0.0,"paint":5,"tool":{"strength":1}},)"
            R"("favourite":{"strength":1},"limit":null,"opened":0})");
}

struct Kept {
  Part<Slot> slot;
  REFLECTED(Kept);
};
REFLECT(Kept) { FIELD(slot); }

TEST(JsonFields, APartIsWrittenLikeAMember) {
  Kept kept;
  kept.slot->name = "kept";
  const std::string text = json::WriteFields(kept);
  EXPECT_EQ(text, R"({"slot":)" + json::WriteFields(*kept.slot) + "}");
  // Taken before the read, so the checks below also show that reading fills the slot the part
  // already holds and puts no new one in its place.
  const Slot& slot = *kept.slot;
  json::ReadFieldsInto(kept, R"({"slot": {"price": 3}})");
  EXPECT_EQ(slot.name, "kept") << "what is missing stays";
  EXPECT_EQ(slot.price, 3);
}

// Collects the texts logged while it lives. The destructor puts the former handler back, so later
// entries don't reach a dead object.
struct Warnings : LogHandler {
  std::vector<std::string> texts;
  LogHandler* before = SetLogHandler(this);
  ~Warnings() override { SetLogHandler(before); }
  void Write(const LogEntry& entry) override { texts.push_back(entry.text); }
};

TEST(JsonFields, MissingUnknownAndUnfitMembersCostNothingElse) {
  Warnings warnings;
  Bench bench;
  bench.opened = 7;
  // The unfit price is skipped with one warning and stays 0, while the name beside it and the
  // later slot are still read. The unknown member "old" costs no warning. Since opened was set to
  // 7, keeping it differs from falling back to its default.
  json::ReadFieldsInto(bench,
                       R"({"slots":[{"name":"a","price":"much"},{"price":3}],"old":{"x":1},"limit":4})");
  ASSERT_EQ(bench.slots.size(), 2u);
  EXPECT_EQ(bench.slots[0].name, "a");
  EXPECT_EQ(bench.slots[0].price, 0);
  EXPECT_EQ(bench.slots[1].price, 3);
  EXPECT_EQ(bench.spare.name, "spare");
  EXPECT_EQ(bench.limit, 4);
  EXPECT_EQ(bench.opened, 7);
  EXPECT_EQ(warnings.texts,
            (std::vector<std::string>{"A stored value is skipped. slots[0].price: a number is "
                                      "expected, not a text (\"much\")"}));
  // A text that breaks off is a fault of the whole and throws, unlike a single unfit member.
  EXPECT_THROW(json::ReadFieldsInto(bench, "{\"slots\":["), json::Error);
}

struct Hidden {
  int shown = 1, general = 2, never = 3, ready = 0;
  Map<std::string, int> map;
  Vec3 place{1, 2, 3};
  Color color;
  // Neither hook is named in REFLECT below, yet both serializers call this one before they look at
  // the fields.
  void BeforeWrite() { shown = 10; }
  void AfterRead() { ready = shown; }
  REFLECTED(Hidden);
};
REFLECT(Hidden) {
  FIELD(shown).InJson("Shown");
  FIELD(general).GeneralOnly();
  FIELD(never).NotStored();
  FIELD(map);
  FIELD(place);
  FIELD(color);
}

TEST(JsonFields, WhatASerializerSeesIsMarked) {
  Hidden hidden;
  hidden.map["a"] = 1;
  // The name given with InJson is ignored here, and the map is left out along with the marked
  // fields.
  EXPECT_EQ(json::WriteFields(hidden),
            R"({"shown":10,"place":{"x":1.0,"y":2.0,"z":3.0},"color":{"r":1.0,"g":1.0,"b":1.0,"a":1.0}})");
  EXPECT_EQ(json::Write(hidden),
            R"({"Shown":10,"general":2,"map":{"a":1},"place":[1.0,2.0,3.0],"color":"#FFFFFF"})");
  json::ReadFieldsInto(hidden, R"({"shown":4,"never":5,"general":6,"place":{"y":9}})");
  EXPECT_EQ(hidden.ready, 4);
  // The text offers 5 and 6 for these two, but they stay 3 and 2.
  EXPECT_EQ(hidden.never + hidden.general, 5);
  EXPECT_EQ(hidden.place, Vec3(1, 9, 3));
}

// A bench by hand, changed by member path, saved both ways and read back.
TEST(JsonFields, ComeBackFromBothSerializers) {
  auto bench = json::Read<Bench>(R"({
    "slots": [ { "name": "Engine", "price": 0.1, "paint": "Matt", "tool": { "strength": 3 } },
               { "name": "Tyre", "paint": 5 } ],
    "spare": { "name": "Box" } })");
  MemberPath("slots[0].tool.strength").Set(PlaceOf(bench), 12);
  MemberPath("spare.paint").Set(PlaceOf(bench), EPaint::Matt);
  // An unset tool comes back from the field serializer as a Tool with defaults, so one is set here
  // to make both sides equal.
  bench.slots[1].tool = New<Tool>();  // as a save has no unset ones

  auto general = json::Read<Bench>(json::Write(bench, {.indented = true}));
  auto fields = json::ReadFields<Bench>(json::WriteFields(bench));
  for (Bench* copy : {&general, &fields}) {
    // For the same reason spare.tool is set in one copy and null in the other. Clearing it leaves
    // the rest comparable.
    copy->spare.tool = nullptr;
    EXPECT_EQ(json::Write(*copy), json::Write(bench));
    EXPECT_EQ(copy->slots[0].price, 0.1f);
    EXPECT_EQ(copy->slots[0].tool->strength, 12);
    EXPECT_EQ(copy->spare.paint, EPaint::Matt);
  }
}

}  // namespace Workshop
