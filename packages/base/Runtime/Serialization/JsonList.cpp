/*
 * Writes a list as an object with the index as key, and reads it back in three passes: the keys
 * are parsed and sorted, then each item gets its final index, and only then is the list renewed to
 * its size and filled. The three converters at the end share this code and differ in whether null
 * is accepted and in the name used in the failure text.
 */
#include "packages/base/Runtime/Serialization/JsonList.h"

#include "engine/core/Strings.h"

using engine::Place;
namespace json = engine::json;

namespace RiruzuraVozav::Base {

namespace {

/// A list that is longer than this is a mistake, and would fill the memory.
constexpr int mostItems = 100'000;

class Converter final : public json::Converter {
 public:
  Converter(std::string_view form, bool acceptsNull) : form_(form), acceptsNull_(acceptsNull) {}

  json::Value Write(Place value, json::General& general) const override {
    Place list = DataOf(value);
    const engine::ListAccess& access = *list.type->list;
    json::Value object = json::Value::Object();
    for (size_t i = 0; i < access.Size(list.address); ++i) {
      object.Add(std::to_string(i), general.WriteAt(i, access.At(list.address, i)));
    }
    return object;
  }

  void Read(const json::Value& json, Place value, json::General& general) const override {
    Place list = DataOf(value);
    const engine::ListAccess& access = *list.type->list;
    if (acceptsNull_ && json.IsNull()) return access.renew(list.address, 0);
    if (!json.IsObject()) general.Fail("Expected StartObject for " + std::string(form_) + ".");
    std::vector<std::pair<int, const json::Value*>> items;
    for (const json::Member& member : json.Members()) {
      std::optional<int> index = engine::TryParse<int>(member.name);
      // The limit applies to a single key, so that one like "2000000000" can't ask for a giant
      // list. Negative keys pass and are moved to the front below.
      if (!index || *index >= mostItems || *index <= -mostItems) {
        general.Fail("Invalid list index key: " + member.name);
      }
      items.emplace_back(*index, &member.value);
    }
    // Stable, so items with the same index keep the order they have in the text.
    std::ranges::stable_sort(items, {}, &std::pair<int, const json::Value*>::first);

    size_t size = 0;
    for (auto& [index, item] : items) {  // gaps stay as an item is made, and an index taken twice moves on
      // Keys 0, 5, 5 become 0, 5, 6 with a size of 7, and 1 to 4 are gaps. Keys -1, 0 become 0, 1.
      index = std::max(index, int(size));
      size = size_t(index) + 1;
    }
    // Comes before the reading, as the items are read straight into their places in the list.
    access.renew(list.address, size);
    for (const auto& [index, item] : items)
      general.ReadAt(size_t(index), *item, access.At(list.address, size_t(index)));
  }

 private:
  static Place DataOf(Place list) {
    // A plain list is its own data. For a JsonList it is the first reflected field, so no other
    // field may be put before data.
    if (list.type->list) return list;
    const engine::FieldInfo& data = list.type->fields.front();
    return {static_cast<char*>(list.address) + data.offset, &data.type()};
  }

  const std::string_view form_;
  const bool acceptsNull_;
};

}  // namespace

const json::Converter& JsonListConverter() {
  static const Converter converter("list-as-dictionary", false);
  return converter;
}
const json::Converter& JsonListOrNullConverter() {
  static const Converter converter("list-as-dictionary", true);
  return converter;
}
const json::Converter& JsonReferenceListConverter() {
  static const Converter converter("reference-list-as-dictionary", true);
  return converter;
}

}  // namespace RiruzuraVozav::Base
