/*
 * Covers how data structures go to JSON and back, and how one of them is kept in the preferences.
 * Converters attached to single fields handle lists and asset references, while those for colours
 * and rotations come in through the settings. The storage test works on top of this and keeps one
 * value under one key across restarts and damaged text.
 */
#include "engine/assets/Asset.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "packages/base/Runtime/Serialization/AssetReferenceConverter.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"
#include "packages/base/Runtime/Serialization/JsonList.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace RiruzuraVozav::Base;

namespace {

struct Price {
  // Not zero, so that an item filled in with defaults can be recognised in a list.
  int amount = 7;
  bool operator==(const Price&) const = default;
};
struct Offer {
  JsonList<Price> prices;
  Color tint;
  Quat turn{1, 0, 0, 0};
  bool operator==(const Offer&) const = default;
};
REFLECT_PUBLIC(Price) { FIELD(amount); }
REFLECT_PUBLIC(Offer) {
  FIELD(prices).With(JsonListConverter());
  FIELD(tint);
  FIELD(turn);
}

struct Banner {
  // The address set beforehand shows that null, blank and wrong values really clear the field
  // instead of leaving it alone.
  AssetRef<SceneObject> button{"UI/Old"};
};
REFLECT_PUBLIC(Banner) { FIELD(button).With(AssetReferenceConverter()); }

using SerializationTest = Running;

}  // namespace

TEST_F(SerializationTest, AListIsAnObjectByIndex) {
  struct {
    const char* json;
    std::vector<int> amounts;
  } cases[] = {{R"({"prices": {"2": {"amount": 3}, "0": {"amount": 1}}})", {1, 7, 3}},
               {R"({"prices": {"0": {"amount": 1}, "0": {"amount": 2}}})", {1, 2}},
               {R"({"prices": {}})", {}}};
  for (auto& c : cases) {
    // The last argument decides what a failure does: true lets the exception out, false logs it
    // and returns nothing.
    auto offer = JsonExtensions::DeserializeFromJson<Offer>(c.json, {}, EJsonType::General, true);
    std::vector<int> amounts;
    for (const Price& price : offer->prices) amounts.push_back(price.amount);
    EXPECT_EQ(amounts, c.amounts) << c.json;
  }
  Offer offer{.prices = JsonList<Price>({{1}, {2}})};
  std::string text = *JsonExtensions::SerializeToJson(offer, false, {}, EJsonType::General, true);
  EXPECT_NE(text.find(R"("prices":{"0":{"amount":1},"1":{"amount":2}})"), text.npos) << text;
  // Refused are a key that is no number, an index that would need two billion items, and an array
  // in place of the object.
  for (const char* bad :
       {R"({"prices": {"first": {}}})", R"({"prices": {"2000000000": {}}})", R"({"prices": []})"}) {
    EXPECT_THROW(JsonExtensions::DeserializeFromJson<Offer>(bad, {}, EJsonType::General, true), json::Error)
        << bad;
  }
}

TEST_F(SerializationTest, ColoursAndTurnsAreReadByTheirParts) {
  json::Settings settings = UnityDataConverterExtensions::EnrichWithUnityDataConverters();
  // Enriching settings that already have the converter must not add it again.
  EXPECT_EQ(UnityDataConverterExtensions::EnrichWithUnityDataConverters(settings).converters.size(), 1u);
  auto offer = JsonExtensions::DeserializeFromJson<Offer>(R"({"tint": {"g": 1}, "turn": {}})", settings,
                                                          EJsonType::General, true);
  // Parts that are absent get their defaults: red and blue become 0 but alpha becomes 1, and a
  // rotation without parts is no turn.
  EXPECT_EQ(offer->tint, (Color{0, 1, 0, 1}));
  EXPECT_EQ(offer->turn, noTurn);
  std::string text = *JsonExtensions::SerializeToJson(*offer, false, settings, EJsonType::General, true);
  EXPECT_NE(text.find(R"("tint":{"r":0.0,"g":1.0,"b":0.0,"a":1.0})"), text.npos) << text;
  EXPECT_THROW(JsonExtensions::DeserializeFromJson<Offer>(R"({"tint": {"g": "much"}})", settings,
                                                          EJsonType::General, true),
               json::Error);
}

TEST_F(SerializationTest, AReferenceToNoAssetIsNull) {
  // Each row holds the input, the address read from it and the text written back. A blank or a
  // number counts as no asset, and no asset is written as null.
  for (auto [json, address, written] :
       {std::array{R"({"button": "UI/New"})", "UI/New", R"({"button":"UI/New"})"},
        {R"({"button": null})", "", R"({"button":null})"},
        {R"({"button": " "})", "", R"({"button":null})"},
        {R"({"button": 5})", "", R"({"button":null})"}}) {
    auto banner = JsonExtensions::DeserializeFromJson<Banner>(json, {}, EJsonType::General, true);
    EXPECT_EQ(banner->button.Address(), address) << json;
    EXPECT_EQ(JsonExtensions::SerializeToJson(*banner, false, {}, EJsonType::General, true), written);
  }
}

TEST_F(SerializationTest, EmptyTextsAndNullsAreToldApart) {
  // Blank text is an error, while the text "null" is a valid way to say that there is no value.
  // The caller gets an empty result for that one without a log line being needed.
  EXPECT_THROW(JsonExtensions::DeserializeFromJson<Price>(" ", {}, EJsonType::General, true), ArgumentError);
  EXPECT_FALSE(JsonExtensions::DeserializeFromJson<Price>("null", {}, EJsonType::General, true));
  EXPECT_FALSE(JsonExtensions::DeserializeFromJson<Price>("{", {}, EJsonType::General, false));
  EXPECT_NE(TakeLog().find("exception when DeserializeFromJson"), std::string::npos);
}

TEST_F(SerializationTest, ASlotSurvivesARestartAndDamage) {
  // Every call makes a new storage on the same key, so nothing remembered by an earlier one can
  // help the next.
  auto open = [] { return StructPlayerPrefsStorage<Price>(nullptr, "Price_v1"); };
  auto slot = open();
  EXPECT_FALSE(slot.Get());
  EXPECT_EQ(slot.State(), PlayerPrefsSlot::EState::Null);
  slot.Set(Price{5}, true);
  // Ending and starting the engine plays the part of a restart, after which the value has to come
  // from the preferences.
  End();
  Start();
  auto again = open();
  EXPECT_EQ(again.Get(), Price{5});

  // Cut off in the middle, so it cannot be parsed. Reading gives nothing, again and again, but
  // leaves the damaged text in place until a new value is set.
  Preferences::SetText("Price_v1", "{\"amount\"");
  auto damaged = open();
  EXPECT_FALSE(damaged.Get());
  EXPECT_FALSE(damaged.Get());
  EXPECT_EQ(Preferences::Text("Price_v1"), "{\"amount\"");
  damaged.Set(Price{6}, false);
  EXPECT_EQ(Preferences::Text("Price_v1"), "{\"amount\":6}");
  // Changed behind the back of the storage: the next Set compares with the value the storage
  // holds, not with this text, and so skips the write.
  Preferences::SetText("Price_v1", "untouched");
  damaged.Set(Price{6}, false);  // equal: nothing is written
  EXPECT_EQ(Preferences::Text("Price_v1"), "untouched");
  // Setting no value removes the key instead of storing "null".
  damaged.Set({}, false);
  EXPECT_FALSE(Preferences::Has("Price_v1"));
}
