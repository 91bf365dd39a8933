// A list that JSON holds as an object, by index: {"0": ..., "1": ...}. So a remote config can change one
// item.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Format.h"
#include "engine/json/General.h"

namespace RiruzuraVozav::Base {

/// For every field that is a JsonList: FIELD(products).With(JsonListConverter()).
const engine::json::Converter& JsonListConverter();
/// Null is an empty list.
const engine::json::Converter& JsonListOrNullConverter();
/// The same for a plain list of references, to objects of many kinds. Null is an empty list, and a gap stays
/// unset.
const engine::json::Converter& JsonReferenceListConverter();

template <class T>
class JsonList {
 public:
  JsonList() = default;
  explicit JsonList(std::vector<T> items) : data(std::move(items)) {}

  std::vector<T> data;

  T& operator[](size_t index) { return data.at(index); }
  const T& operator[](size_t index) const { return data.at(index); }
  size_t size() const { return data.size(); }
  auto begin() { return data.begin(); }
  auto end() { return data.end(); }
  auto begin() const { return data.begin(); }
  auto end() const { return data.end(); }
  bool operator==(const JsonList&) const = default;

  /// Of the transforms of other items, in their order.
  template <class Source, class Transform>
  static JsonList TransformCreate(const Source& source, Transform transform) {
    JsonList list;
    list.data.reserve(std::size(source));
    for (const auto& item : source) list.data.push_back(transform(item));
    return list;
  }

  std::string ToString() const {
    if (data.empty()) return "empty";
    std::string text;
    for (const T& item : data) text += engine::ToText(item) + ", ";
    return text;
  }

  REFLECTED_TEMPLATE(JsonList) { FIELD(data); }
};

}  // namespace RiruzuraVozav::Base
