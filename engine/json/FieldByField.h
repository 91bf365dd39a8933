// The plain JSON of saves: the stored fields of a record in their order, and nothing else. No maps, no
// subtypes; enumerators are numbers. A reference is written as the record that it holds, an unset one with
// its defaults.
#pragma once

#include <string>
#include <string_view>

#include "engine/json/Value.h"
#include "engine/reflection/Type.h"

namespace engine::json {

std::string WriteFields(Place value, bool indented = false);
/// Missing members stay as they are, unknown ones are skipped.
void ReadFieldsInto(Place value, std::string_view text);

template <class T>
std::string WriteFields(const T& value, bool indented = false) {
  return WriteFields(PlaceOf(value), indented);
}
template <class T>
void ReadFieldsInto(T& value, std::string_view text) {
  ReadFieldsInto(PlaceOf(value), text);
}
template <class T>
T ReadFields(std::string_view text) {
  T value{};
  ReadFieldsInto(PlaceOf(value), text);
  return value;
}

}  // namespace engine::json
