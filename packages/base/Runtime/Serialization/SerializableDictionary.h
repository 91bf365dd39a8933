// A map that JSON holds as a list of pairs.
#pragma once

#include <optional>

#include "engine/core/Map.h"
#include "engine/reflection/Type.h"

namespace RiruzuraVozav::JsonUtils {

/// {"_serialized": [{"Key": "a", "Value": 1}]}. Without that member there is no map at all.
template <class Key_, class Value_>
class SerializableDictionary {
 public:
  struct Pair {
    Key_ Key{};
    Value_ Value{};
    REFLECTED_TEMPLATE(Pair) {
      FIELD(Key);
      FIELD(Value);
    }
  };

  std::optional<engine::Map<Key_, Value_>>& Get() { return _map; }
  const std::optional<engine::Map<Key_, Value_>>& Get() const { return _map; }

  void BeforeWrite() {
    _serialized.reset();
    if (!_map) return;
    _serialized.emplace();
    for (const auto& [key, value] : *_map) _serialized->push_back({key, value});
  }
  void AfterRead() {
    _map.reset();
    if (!_serialized) return;
    _map.emplace();
    for (Pair& pair : *_serialized) {
      if (!_map->try_emplace(pair.Key, std::move(pair.Value)).second) {
        throw engine::ArgumentError("a key occurs twice: " + engine::KeyText(engine::PlaceOf(pair.Key)));
      }
    }
    _serialized.reset();
  }

 private:
  std::optional<std::vector<Pair>> _serialized;
  std::optional<engine::Map<Key_, Value_>> _map;

  REFLECTED_TEMPLATE(SerializableDictionary) { FIELD(_serialized); }
};

}  // namespace RiruzuraVozav::JsonUtils
