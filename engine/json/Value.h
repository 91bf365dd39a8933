// A JSON document as it was written: members in order, repeated ones too, and numbers as what they are.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"

namespace engine {
class Decimal;
}

namespace engine::json {

/// A text that is no JSON, or that says something else than is wanted. The message begins with line and path.
class Error : public engine::Error {
 public:
  explicit Error(std::string message, std::string path = {}, int line = 0,
                 std::exception_ptr inner = nullptr);
  const std::string& Path() const { return path_; }    // "slots[1].price"; empty for the whole
  int Line() const { return line_; }                   // from 1; 0 when it isn't known
  const std::string& Plain() const { return plain_; }  // the message alone

 private:
  std::string path_, plain_;
  int line_;
};

enum class Kind : uint8_t { Null, Boolean, Whole, Single, Double, Decimal, Text, Array, Object };

struct Member;

class Value {
 public:
  Value() = default;  // null
  Value(std::nullptr_t) {}
  template <std::same_as<bool> B>
  Value(B value) : kind_(Kind::Boolean), whole_(value) {}
  template <std::integral I>
    requires(!std::same_as<I, bool>)
  Value(I value) : kind_(Kind::Whole), isUnsigned_(std::unsigned_integral<I>), whole_(int64_t(value)) {}
  Value(float value) : kind_(Kind::Single), real_(value) {}
  Value(double value) : kind_(Kind::Double), real_(value) {}
  Value(const Decimal& value);
  Value(std::string value);
  Value(std::string_view value) : Value(std::string(value)) {}
  Value(const char* value) : Value(std::string(value)) {}
  static Value Array(std::vector<Value> elements = {});
  static Value Object();
  static Value Object(std::vector<Member> members);  // Value::Object({{"id", 7}, {"name", "Comet"}})

  Value(const Value& other);
  Value(Value&& other) noexcept { Swap(other); }
  Value& operator=(Value other) noexcept { return Swap(other), *this; }
  ~Value() {
    if (kind_ >= Kind::Decimal) Free();
  }

  Kind kind() const { return kind_; }
  bool IsNull() const { return kind_ == Kind::Null; }
  bool IsNumber() const { return kind_ >= Kind::Whole && kind_ <= Kind::Decimal; }
  bool IsText() const { return kind_ == Kind::Text; }
  bool IsArray() const { return kind_ == Kind::Array; }
  bool IsObject() const { return kind_ == Kind::Object; }

  // What it holds. An Error says what it is instead; numbers are given in the wanted form when they fit.
  bool AsBool() const;
  int64_t AsWhole() const;
  uint64_t AsUnsigned() const;
  double AsReal() const;
  engine::Decimal AsDecimal() const;
  const std::string& AsText() const;

  /// Of an array or an object; 0 for anything else.
  size_t Size() const;

  /// Of an array; an Error beyond its end.
  const Value& operator[](size_t index) const;
  Value& operator[](size_t index);
  const std::vector<Value>& Elements() const;
  /// Makes an array of a null.
  Value& Add(Value element);

  /// The member of an object, the latest of repeated ones. Null when there is none, or it is no object.
  const Value* Find(std::string_view name) const;
  Value* Find(std::string_view name);
  /// The same, but a null value for none: reply["data"]["id"].
  const Value& operator[](std::string_view name) const;
  const std::vector<Member>& Members() const;
  /// Replaces the member in its place, or adds it. Makes an object of a null.
  Value& Set(std::string_view name, Value value);
  /// Adds it also when there is one of this name.
  Value& Add(std::string name, Value value);
  /// All of this name; false when there was none.
  bool Remove(std::string_view name);

  /// Every number as the shortest text that reads back; reals always with a decimal point or an exponent.
  std::string ToText(bool indented = false) const;

  /// Members in the same order; numbers by value, so 2 equals 2.0.
  bool operator==(const Value& other) const;

 private:
  struct Content;  // the members of an object, with the index that finds them

  void Swap(Value& other) noexcept {
    std::swap(kind_, other.kind_);
    std::swap(isUnsigned_, other.isUnsigned_);
    std::swap(whole_, other.whole_);
  }
  void Free();
  Content& OwnContent();
  [[noreturn]] void FailAs(const char* wanted) const;

  Kind kind_ = Kind::Null;
  bool isUnsigned_ = false;
  union {
    int64_t whole_ = 0;
    double real_;
    std::string* text_;
    engine::Decimal* decimal_;
    std::vector<Value>* elements_;
    Content* content_;
  };
};

struct Member {
  std::string name;
  Value value;
  bool operator==(const Member&) const = default;
};

struct Limits {
  size_t bytes = 256 << 20;
  int depth = 500;
};

/// Reads a text in UTF-8. Error with line and path for anything but one whole document within the limits.
Value Parse(std::string_view text, const Limits& limits = {});

/// Where a text says something: the line of "slots[1].price", from 1; 0 when it isn't there.
int LineOf(std::string_view text, std::string_view path);

}  // namespace engine::json
