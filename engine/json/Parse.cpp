/*
 * Turns a JSON text into a tree of Values with simdjson, within limits on bytes and depth. Only
 * when simdjson refuses a text does the slower Scanner go through it again, to throw an Error with
 * line and path. The finished tree is built by recursion from simdjson's document.
 */
#include <simdjson.h>

#include "engine/json/Scanner.h"
#include "engine/json/Value.h"

namespace engine::json {

static Value ValueOf(simdjson::dom::element element) {
  using Type = simdjson::dom::element_type;
  switch (element.type()) {
    case Type::ARRAY: {
      // The type was asked just before, so the unchecked getters here and below can't meet another
      // one.
      simdjson::dom::array array = element.get_array().value_unsafe();
      std::vector<Value> elements;
      elements.reserve(array.size());
      for (simdjson::dom::element inner : array) elements.push_back(ValueOf(inner));
      return Value::Array(std::move(elements));
    }
    case Type::OBJECT: {
      simdjson::dom::object object = element.get_object().value_unsafe();
      std::vector<Member> members;
      members.reserve(object.size());
      for (auto [name, inner] : object) {
        // Repeated names are all kept, in the order of the text; a later lookup by name gives the
        // last of them.
        Member& member = members.emplace_back();
        member.name = name;
        member.value = ValueOf(inner);
      }
      return Value::Object(std::move(members));
    }
    case Type::INT64:
      return element.get_int64().value_unsafe();
    // simdjson uses this type just for whole numbers above the signed range, from
    // 9223372036854775808 on.
    case Type::UINT64:
      return element.get_uint64().value_unsafe();
    case Type::DOUBLE:
      return element.get_double().value_unsafe();
    case Type::STRING:
      return element.get_string().value_unsafe();
    case Type::BOOL:
      return element.get_bool().value_unsafe();
    case Type::NULL_VALUE:
      break;
  }
  return nullptr;
}

Value Parse(std::string_view text, const Limits& limits) {
  if (text.size() > limits.bytes) {
    throw Error("the text has " + std::to_string(text.size()) + " bytes, more than the " +
                std::to_string(limits.bytes) + " that are allowed");
  }
  std::string_view document = text;
  if (document.starts_with("\xEF\xBB\xBF")) document.remove_prefix(3);  // some editors put it there
  simdjson::dom::parser parser;
  simdjson::error_code error = parser.allocate(document.size(), limits.depth + 1);
  simdjson::dom::element root;
  // The root only points into the parser's memory, so the tree must be built before the parser
  // ends.
  if (!error) error = parser.parse(document.data(), document.size()).get(root);
  if (error == simdjson::MEMALLOC) throw std::bad_alloc();
  if (error) {
    // It gets the whole text, as it skips the mark at the start itself. If it finds nothing wrong,
    // the general message below is thrown.
    Scanner(text, limits.depth).Scan([] { return true; });
    throw Error(std::string("it can't be read: ") + simdjson::error_message(error));
  }
  return ValueOf(root);
}

}  // namespace engine::json
