/*
 * Translates two JSON shapes of containers into the plain form and leaves the actual reading to
 * general.ReadPlain. The converters hold no state, so each accessor hands out one shared static
 * object.
 */
#include "Sources/game/RemoteConfigs/ListConverters.h"

#include "engine/core/Format.h"
#include "engine/core/Map.h"

using engine::Place;
namespace json = engine::json;

namespace Ortavia::Velodash {

namespace {

class ListConverter final : public json::Converter {
 public:
  json::Value Write(Place value, json::General& general) const override { return general.WritePlain(value); }
  void Read(const json::Value& json, Place value, json::General& general) const override {
    // Takes both {"data": [...]} and the bare list. A null, or an object without "data", gives a
    // list of 0 elements.
    const json::Value* list = json.IsObject() ? json.Find("data") : &json;
    if (list && !list->IsNull()) {
      general.ReadPlain(*list, value);
    } else {
      value.type->list->renew(value.address, 0);
    }
  }
};

/// The dictionary's own form has longer names, and takes no key twice.
class DictionaryConverter final : public json::Converter {
 public:
  json::Value Write(Place value, json::General& general) const override {
    json::Value written = general.WritePlain(value);
    // Relies on the plain form having "_serialized"; its pairs are replaced in place with the
    // shorter names.
    json::Value& pairs = *written.Find("_serialized");
    for (size_t i = 0; i < pairs.Size(); ++i) {
      pairs[i] = json::Value::Object({{"K", pairs[i]["Key"]}, {"V", pairs[i]["Value"]}});
    }
    return written;
  }

  void Read(const json::Value& json, Place value, json::General& general) const override {
    json::Value pairs;
    if (!json.IsNull()) {
      Expect(json, json::Kind::Object, "StartObject for SerializableDictionary", general);
      pairs = PairsOf(json["_serialized"], general);
    }
    general.ReadPlain(json::Value::Object({{"_serialized", std::move(pairs)}}), value);
  }

 private:
  // A repeated key keeps its first place but takes the last pair: a=1, b=2, a=3 becomes a=3, b=2.
  // Without this the plain form would get the same key twice.
  static json::Value PairsOf(const json::Value& serialized, json::General& general) {
    json::Value pairs = json::Value::Array();
    if (serialized.IsNull()) return pairs;
    Expect(serialized, json::Kind::Array, "StartArray for _serialized", general);
    engine::Map<std::string, size_t> places;  // by key
    for (const json::Value& given : serialized.Elements()) {
      Expect(given, json::Kind::Object, "StartObject for pair", general);
      json::Value pair = json::Value::Object();
      // A missing "K" or "V" stays missing, so ReadPlain decides what that means.
      if (const json::Value* key = given.Find("K")) pair.Set("Key", *key);
      if (const json::Value* item = given.Find("V")) pair.Set("Value", *item);
      // pairs.Size() is the index that a new pair is about to get, so the entry must be made
      // before the Add.
      auto [place, isNew] = places.try_emplace(given["K"].ToText(), pairs.Size());
      if (isNew) {
        pairs.Add(std::move(pair));
      } else {
        pairs[place->second] = std::move(pair);
      }
    }
    return pairs;
  }

  static void Expect(const json::Value& json, json::Kind kind, const char* wanted, json::General& general) {
    if (json.kind() == kind) return;
    general.Fail(engine::Format("Expected {0}, got {1}", wanted, engine::NameOf(json.kind())));
  }
};

}  // namespace

const json::Converter& ReferenceJsonListConverter() {
  static const ListConverter converter;
  return converter;
}
const json::Converter& SerializableDictionaryJsonConverter() {
  static const DictionaryConverter converter;
  return converter;
}

}  // namespace Ortavia::Velodash
