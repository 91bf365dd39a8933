/*
 * Tests json::Value, the tree that Parse builds from a text and ToText writes out again. The cases
 * check that texts survive this round trip, that numbers convert only where they fit, and that
 * members are found, replaced and removed. The rest is about bad input: the message, path and line
 * of a fault, the limits on bytes and depth, and thousands of damaged texts that must be either
 * read or refused with a line.
 */
#include "engine/json/Value.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/core/Decimal.h"

namespace engine::json {
namespace {

TEST(JsonValue, KeepsATextAsItWasWritten) {
  // The two long integers are the highest unsigned and the lowest signed one of 64 bits. A double
  // can't hold the first exactly, so integers mustn't pass through one. 1.0 has to keep its point.
  for (const char* text : {
           R"({"b":1,"a":{"x":[true,null,-5]},"b":2})",  // order, and a repeated member
           R"([0.1,1.0,18446744073709551615,-9223372036854775808])",
           R"("quote \" slash \\ line \n tab \t bell \u0007 ü 🚗")",
           R"([])",
           R"({})",
       }) {
    EXPECT_EQ(Parse(text).ToText(), text);
  }
  // A UTF-8 byte order mark and blanks around the value are accepted and not written back.
  EXPECT_EQ(Parse("\xEF\xBB\xBF [ 1 ]\n").ToText(), "[1]");
  // A list of plain values stays on one line, while one that holds an object is spread out. Empty
  // lists and objects stay closed.
  EXPECT_EQ(Parse(R"({"a":[1,{}],"b":[],"c":[0,-1,2.5]})").ToText(true), R"({
  "a": [
    1,
    {}
  ],
  "b": [],
  "c": [0, -1, 2.5]
})");
}

TEST(JsonValue, WritesEachNumberAsTheShortestTextThatReadsBack) {
  // 0.1f must be shortened as a float, since widened to a double it would read
  // 0.10000000149011612. The decimal keeps its last zero.
  EXPECT_EQ(Value::Array({0.1f, 0.1, 199.0, 7, uint64_t(-1), Decimal::Parse("4.50")}).ToText(),
            "[0.1,0.1,199.0,7,18446744073709551615,4.50]");
  // JSON has no number for infinity, so it is written as a text.
  EXPECT_EQ(Value(INFINITY).ToText(), "\"Infinity\"");
}

TEST(JsonValue, WritesWhatOthersCanRead) {
  // The literal is split because the b would otherwise count as a further hex digit of \xFF. \xC3
  // begins a sign of two bytes whose second is missing, so both broken bytes become U+FFFD.
  EXPECT_EQ(Value("a\xFF"
                  "b\xC3")
                .ToText(),
            "\"a\uFFFDb\uFFFD\"");
}

TEST(JsonValue, GivesNumbersInTheWantedFormOnlyWhenTheyFit) {
  EXPECT_EQ(Value(5.0).AsWhole(), 5);
  // 4.99f is only near 4.99. The decimal must be the short number and not the exact binary value.
  EXPECT_EQ(Value(4.99f).AsDecimal().ToText(), "4.99");
  EXPECT_THROW(Value(5.5).AsWhole(), Error);
  EXPECT_THROW(Value(1e300).AsWhole(), Error);
  EXPECT_THROW(Value(uint64_t(-1)).AsWhole(), Error);
  EXPECT_THROW(Value(-1).AsUnsigned(), Error);
  EXPECT_THROW(Value("5").AsWhole(), Error);
}

TEST(JsonValue, FindsMembersOfSmallAndLargeObjects) {
  // The same steps must give the same answers for a few members and for many.
  for (int size : {3, 500}) {
    Value object;
    for (int i = 0; i < size; ++i) object.Add("member" + std::to_string(i), i);
    // Add doesn't replace, so member1 now stands twice and the lookup gives the later one.
    object.Add("member1", "again");
    EXPECT_EQ(object["member1"], Value("again"));
    EXPECT_EQ(object.Set("member2", "new"), Value("new"));
    EXPECT_EQ(object.Size(), size + 1u);
    // Remove takes out both: with size 3 there were four members, and two are left.
    EXPECT_TRUE(object.Remove("member1"));
    EXPECT_EQ(object.Size(), size - 1u);
    EXPECT_FALSE(object.Find("member1"));
    EXPECT_EQ(object["member0"], Value(0));
    // Set replaced member2 where it stood, and it moved up to index 1 when member1 went.
    EXPECT_EQ(object.Members()[1].value, Value("new"));
    // A missing member reads as null, and a null can be asked for members in turn.
    EXPECT_TRUE(object["member1"]["deeper"].IsNull());
  }
}

TEST(JsonValue, SaysWhereATextIsBad) {
  struct {
    std::string text;
    int line;
    const char* path;
    const char* message;
  } cases[] = {
      {"", 1, "", "the text is empty"},
      {"{\"a\": {\n\"b\": [1, 2", 2, "a.b[1]", "the text ends too early"},
      {"{\"a\": 1,\n \"b\": x}", 2, "b", "a value is expected, not 'x'"},
      {"{\"a\": 1\n \"b\": 2}", 2, "a", "a comma or } is expected"},
      {"[1, 2,]", 1, "[2]", "a value is expected, not ']'"},
      {"{\"a\" 1}", 1, "a", "a colon is expected after the name of a member"},
      {"{a: 1}", 1, "", "the name of a member is expected"},
      {"[01]", 1, "[0]", "a number is malformed"},
      {"[1.]", 1, "[0]", "a number is malformed"},
      {"[123456789012345678901]", 1, "[0]", "a number is too large"},
      {"[1e999]", 1, "[0]", "a number is too large"},
      {"[\"a\nb\"]", 1, "[0]", "a line end or control sign stands in a text: its quote is missing"},
      {"[\"\\x\"]", 1, "[0]", "there is no escape \\x"},
      {"[\"\\ud83d\"]", 1, "[0]", "half a sign is escaped"},
      {"[\n\"ab\xC3\"]", 2, "[0]", "it is no UTF-8"},
      {"[1] 2", 1, "", "more follows after the end"},
      {std::string(10000, '['), 1, "", "it is deeper than 500 levels"},
  };
  for (auto& [text, line, path, message] : cases) {
    try {
      Parse(text);
      ADD_FAILURE() << text << " was read";
    } catch (const Error& error) {
      EXPECT_EQ(error.Plain(), message) << text.substr(0, 40);
      EXPECT_EQ(error.Path(), path) << text.substr(0, 40);
      EXPECT_EQ(error.Line(), line) << text.substr(0, 40);
    }
  }
}

TEST(JsonValue, RefusesMoreThanTheLimits) {
  // The text has five bytes and two levels, so a value exactly at the limit is allowed.
  EXPECT_NO_THROW(Parse("[[1]]", {.bytes = 5, .depth = 2}));
  EXPECT_THROW(Parse("[[1]]", {.bytes = 4}), Error);
  EXPECT_THROW(Parse("[[[1]]]", {.depth = 2}), Error);
  // 500 levels are the default limit, and the extra pair of brackets below makes 501.
  std::string deep = std::string(500, '[') + "1" + std::string(500, ']');
  EXPECT_EQ(Parse(deep).ToText(), deep);
  EXPECT_THROW(Parse('[' + deep + ']'), Error);
}

// Whatever comes in, it is read or refused with a place.
TEST(JsonValue, SurvivesDamagedTexts) {
  const std::string good =
      R"({"name":"Com\u00e9t \ud83d\ude97","slots":[{"price":4.5e1,"on":true},null,-12],"x":{}})";
  Value whole = Parse(good);
  // The object closes with the last byte, so each shorter piece is incomplete and must be refused.
  for (size_t length = 0; length < good.size(); ++length) {
    EXPECT_THROW(Parse(good.substr(0, length)), Error) << length;
  }
  // The fixed seed gives the same damaged texts in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int i = 0; i < 20000; ++i) {
    std::string text = good;
    // Makes one to three changes. About half take a byte from the text itself and so stay close to
    // JSON, the others take an arbitrary one.
    for (int changes = 1 + random() % 3; changes > 0; --changes) {
      text[random() % text.size()] = random() % 2 ? good[random() % good.size()] : char(random());
    }
    try {
      Value read = Parse(text);
      // What was accepted in spite of the damage must survive being written and read again.
      EXPECT_EQ(Parse(read.ToText()), read) << text;
    } catch (const Error& error) {
      EXPECT_GT(error.Line(), 0) << text << ": " << error.what();
    }
  }
}

TEST(JsonValue, FindsTheLineOfAPath) {
  std::string text = "{\n\"a\": [\n1,\n{\"b\":\n2}]}";
  EXPECT_EQ(LineOf(text, "a[0]"), 3);
  EXPECT_EQ(LineOf(text, "a[1].b"), 5);
  EXPECT_EQ(LineOf(text, "a[2]"), 0);
  EXPECT_EQ(LineOf("{\"a\": {\n\"0\": 1,\n\"1\": {\"b\":\n2}}}", "a[1].b"), 4) << "a list as an object";
}

}  // namespace
}  // namespace engine::json
