/*
 * Moves single values between memory and JSON, going by the TypeInfo of the place. Writing picks
 * the Value by kind and size. Reading first turns other kinds of value into the wanted one, unless
 * it is strict, and then lets the getters of Value throw for what still doesn't fit. Enumerators
 * go their own way, since names and numbers are taken for them in both modes.
 */
#include "engine/json/Scalars.h"

#include <charconv>
#include <cmath>

#include "engine/core/Decimal.h"

namespace engine::json {

static bool IsDecimal(const TypeInfo& type) { return &type == &TypeOf<Decimal>(); }

// This counts on the order of TypeKind: a kind placed before Text is taken for a scalar. Decimal
// is found by the address of its TypeInfo instead.
bool IsScalar(const TypeInfo& type) { return type.kind <= TypeKind::Text || IsDecimal(type); }

Value WriteScalar(Place place, bool enumeratorNames) {
  const TypeInfo& type = *place.type;
  switch (type.kind) {
    case TypeKind::Boolean:
      return *static_cast<const bool*>(place.address);
    case TypeKind::Real:
      if (type.size == sizeof(float)) return *static_cast<const float*>(place.address);
      return *static_cast<const double*>(place.address);
    case TypeKind::Text:
      return *static_cast<const std::string*>(place.address);
    case TypeKind::Enumeration:
      // Without names, an enumerator goes on to the next case and is written as its number.
      if (enumeratorNames) return type.EnumeratorName(GetWhole(place));
      [[fallthrough]];
    case TypeKind::Whole:
      // The cast makes an unsigned Value, so that a number above the signed range isn't written
      // with a minus.
      if (!type.isSigned) return uint64_t(GetWhole(place));
      return GetWhole(place);
    default:
      return *static_cast<const Decimal*>(place.address);
  }
}

static bool IsOfKind(const Value& json, TypeKind kind) {
  // Whatever is neither a text nor a boolean wants a number here, Decimal included.
  return kind == TypeKind::Text      ? json.IsText()
         : kind == TypeKind::Boolean ? json.kind() == Kind::Boolean
                                     : json.IsNumber();
}

/// What people and other programs mean by another kind of value: "5" is 5, and 1 is true.
static Value Converted(const Value& json, TypeKind wanted) {
  // 5 becomes "5". Arrays and objects stay as they are, so that AsText refuses them afterwards.
  if (wanted == TypeKind::Text) return json.IsArray() || json.IsObject() ? json : Value(json.ToText());
  if (wanted == TypeKind::Boolean && json.kind() == Kind::Whole) return json.AsWhole() != 0;
  if (!json.IsText()) return json;
  const std::string& text = json.AsText();
  if (wanted == TypeKind::Boolean) {
    return text == "true" || text == "True"     ? Value(true)
           : text == "false" || text == "False" ? Value(false)
                                                : json;
  }
  // JSON has no numbers for these, so they are written as texts
  if (text == "NaN") return std::nan("");
  if (text == "Infinity" || text == "-Infinity") return text[0] == '-' ? -INFINITY : INFINITY;
  const char* end = text.data() + text.size();
  int64_t whole;
  // Whole numbers are tried before real ones, as a double would lose digits of 9007199254740993.
  // The whole text must be used up: "1.5" stops at its point and goes on to the real ones, and "5
  // kg" fits neither.
  if (auto result = std::from_chars(text.data(), end, whole); result.ec == std::errc() && result.ptr == end) {
    return whole;
  }
  double real;
  if (auto result = std::from_chars(text.data(), end, real); result.ec == std::errc() && result.ptr == end) {
    return real;
  }
  return json;
}

static void ReadEnumerator(const Value& json, Place place) {
  const TypeInfo& type = *place.type;
  std::optional<int64_t> value;
  // A text is only looked up as a name, so "2" isn't taken for the number 2 here.
  if (json.IsText()) {
    value = type.EnumeratorValue(json.AsText());
    if (!value) throw Error(std::string(type.name) + " has no '" + json.AsText() + "'");
  }
  if (!SetWhole(place, value ? *value : json.AsWhole())) {
    throw Error(json.ToText() + " doesn't fit " + std::string(type.name));
  }
}

void ReadScalar(const Value& json, Place place, bool strict) {
  const TypeInfo& type = *place.type;
  if (type.kind == TypeKind::Enumeration) return ReadEnumerator(json, place);
  // Null empties a text even in strict reading; for the other kinds it ends in an Error.
  if (type.kind == TypeKind::Text && json.IsNull()) return static_cast<std::string*>(place.address)->clear();
  // The second call is strict, so there is just one conversion: what is still of the wrong kind
  // then fails in its getter.
  if (!strict && !IsOfKind(json, type.kind)) return ReadScalar(Converted(json, type.kind), place, true);
  switch (type.kind) {
    case TypeKind::Boolean:
      *static_cast<bool*>(place.address) = json.AsBool();
      break;
    case TypeKind::Real:
      if (type.size == sizeof(float)) {
        *static_cast<float*>(place.address) = float(json.AsReal());
      } else {
        *static_cast<double*>(place.address) = json.AsReal();
      }
      break;
    case TypeKind::Text:
      *static_cast<std::string*>(place.address) = json.AsText();
      break;
    case TypeKind::Whole: {
      // Only 64 unsigned bits need AsUnsigned, and the cast keeps their bits. Smaller types go
      // through AsWhole, so that SetWhole sees the true number and can refuse it: 300 for 8 bits.
      bool isLong = !type.isSigned && type.size == sizeof(uint64_t);
      if (!SetWhole(place, isLong ? int64_t(json.AsUnsigned()) : json.AsWhole())) {
        throw Error(json.ToText() + " doesn't fit " + std::to_string(8 * type.size) + " bits");
      }
      break;
    }
    default:
      *static_cast<Decimal*>(place.address) = json.AsDecimal();
  }
}

}  // namespace engine::json
