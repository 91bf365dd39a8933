/*
 * Holds a JSON value of any kind, changes it and writes it as text. Decimals, texts, arrays and
 * objects lie on the heap, and kind_ tells which pointer is in use, so it must change together
 * with the pointer. Objects keep their members in order, with a hash table beside them once there
 * are many. The getters convert between kinds of number where nothing but rounding is lost, and
 * throw otherwise. Writer goes through the tree and collects the text.
 */
#include "engine/json/Value.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/core/Decimal.h"
#include "engine/core/Format.h"
#include "engine/json/Scanner.h"

namespace engine::json {

static std::string Located(const std::string& message, const std::string& path, int line) {
  std::string place = line > 0 ? "line " + std::to_string(line) : "";
  if (!path.empty()) place += (place.empty() ? "" : ", ") + path;
  return place.empty() ? message : place + ": " + message;
}

// The base is built before the members, so Located still sees message and path whole, before they
// are moved.
Error::Error(std::string message, std::string path, int line, std::exception_ptr inner)
    : engine::Error(Located(message, path, line), std::move(inner)),
      path_(std::move(path)),
      plain_(std::move(message)),
      line_(line) {}

/// The members in order, and where to find each by its name. Few are found quickest by looking at all.
struct Value::Content {
  std::vector<Member> members;
  // It holds positions, not pointers, so it stays right when the vector moves its members or the
  // Content is copied.
  std::vector<uint32_t> places;  // a power of two of them; 0: none, else the place of a member plus 1

  static constexpr size_t few = 12;

  explicit Content(std::vector<Member> list) : members(std::move(list)) { Index(); }

  void Index() {
    places.clear();
    if (members.size() <= few) return;
    // With at least twice as many places as members, at least half stay free: 13 members need 26,
    // which makes 32 places.
    places.resize(std::bit_ceil(members.size() * 2));
    for (size_t i = 0; i < members.size(); ++i) PlaceOf(members[i].name) = uint32_t(i + 1);
  }
  /// The latest of repeated ones takes the place of the earlier.
  uint32_t& PlaceOf(std::string_view name) {
    size_t mask = places.size() - 1;
    // Starts at the place given by the hash and goes on to the next, round the end, until it meets
    // the name or a free place. It ends because some are always free; the mask works as the size
    // is a power of two.
    for (size_t i = std::hash<std::string_view>()(name) & mask;; i = (i + 1) & mask) {
      if (!places[i] || members[places[i] - 1].name == name) return places[i];
    }
  }
  Value* Find(std::string_view name) {
    if (places.empty()) {
      // Searching from the end finds the latest of repeated names, as the table does.
      auto found =
          std::find_if(members.rbegin(), members.rend(), [&](const Member& m) { return m.name == name; });
      return found == members.rend() ? nullptr : &found->value;
    }
    uint32_t place = PlaceOf(name);
    return place ? &members[place - 1].value : nullptr;
  }
  Value& Add(std::string name, Value value) {
    members.emplace_back(std::move(name), std::move(value));
    // A table of 32 serves up to 16 members; the 17th makes it 64. Up to 12 members there is no
    // table, so Index runs each time and returns at once.
    if (members.size() * 2 > places.size()) {
      Index();
    } else {
      PlaceOf(members.back().name) = uint32_t(members.size());
    }
    // The reference holds until the next member is added, which may move them all.
    return members.back().value;
  }
};

// ---- Making and ending ----

Value::Value(const engine::Decimal& value) : kind_(Kind::Decimal) { decimal_ = new engine::Decimal(value); }
Value::Value(std::string value) : kind_(Kind::Text) { text_ = new std::string(std::move(value)); }

Value Value::Array(std::vector<Value> elements) {
  Value value;
  // The kind is set only after the allocation. If that throws, the value is still null and Free
  // has nothing to delete.
  value.elements_ = new std::vector<Value>(std::move(elements));
  value.kind_ = Kind::Array;
  return value;
}
Value Value::Object() { return Object({}); }
Value Value::Object(std::vector<Member> members) {
  Value value;
  value.content_ = new Content(std::move(members));
  value.kind_ = Kind::Object;
  return value;
}

Value::Value(const Value& other) : kind_(other.kind_), isUnsigned_(other.isUnsigned_), whole_(other.whole_) {
  if (kind_ == Kind::Decimal) decimal_ = new engine::Decimal(*other.decimal_);
  if (kind_ == Kind::Text) text_ = new std::string(*other.text_);
  if (kind_ == Kind::Array) elements_ = new std::vector<Value>(*other.elements_);
  // Each copy gets contents of its own, down through all levels, so that each Value can delete
  // what it holds.
  if (kind_ == Kind::Object) content_ = new Content(*other.content_);
}

// It leaves kind_ and the pointer as they are, so the value must get new contents or end right
// after.
void Value::Free() {
  if (kind_ == Kind::Decimal) delete decimal_;
  if (kind_ == Kind::Text) delete text_;
  if (kind_ == Kind::Array) delete elements_;
  if (kind_ == Kind::Object) delete content_;
}

// ---- What it holds ----

void Value::FailAs(const char* wanted) const {
  // The order is that of Kind, whose number is the index: a new kind needs its name at the same
  // position.
  static constexpr const char* names[] = {"null",     "a boolean", "a number", "a number", "a number",
                                          "a number", "a text",    "an array", "an object"};
  std::string what = names[int(kind_)];
  // The value is shown too, cut to 40 bytes: "a number is expected, not a text ("abc")".
  if (IsNumber() || IsText()) what += " (" + ToText().substr(0, 40) + ")";
  throw Error(std::string(wanted) + " is expected, not " + what);
}

bool Value::AsBool() const {
  if (kind_ != Kind::Boolean) FailAs("a boolean");
  return whole_ != 0;
}

int64_t Value::AsWhole() const {
  // A negative whole_ in an unsigned value stands for a number above the signed range, which has
  // no place in int64_t.
  if (kind_ == Kind::Whole && !(isUnsigned_ && whole_ < 0)) return whole_;
  if (kind_ == Kind::Single || kind_ == Kind::Double) {
    // 3.0 gives 3, while 3.5 is refused. NaN equals nothing, so it fails the first test, and
    // infinities fail the range. The upper bound itself is excluded, as the largest int64_t is one
    // less.
    if (real_ == std::trunc(real_) && real_ >= -0x1p63 && real_ < 0x1p63) return int64_t(real_);
  }
  // A decimal is whole when it survives the way to int64_t and back: 5.00 does, 5.25 doesn't.
  if (kind_ == Kind::Decimal && *decimal_ == engine::Decimal(int64_t(*decimal_))) return int64_t(*decimal_);
  FailAs("a whole number");
}

uint64_t Value::AsUnsigned() const {
  if (kind_ == Kind::Whole && isUnsigned_) return uint64_t(whole_);
  // Signed wholes, reals and decimals go through AsWhole, so 3.0 is taken here as well.
  int64_t whole = AsWhole();
  if (whole < 0) FailAs("a number from 0");
  return uint64_t(whole);
}

double Value::AsReal() const {
  if (kind_ == Kind::Whole) return isUnsigned_ ? double(uint64_t(whole_)) : double(whole_);
  if (kind_ == Kind::Decimal) return double(*decimal_);
  if (!IsNumber()) FailAs("a number");
  return real_;
}

engine::Decimal Value::AsDecimal() const {
  if (kind_ == Kind::Decimal) return *decimal_;
  if (kind_ == Kind::Whole) return isUnsigned_ ? engine::Decimal(uint64_t(whole_)) : engine::Decimal(whole_);
  if (!IsNumber()) FailAs("a number");
  return engine::Decimal::Parse(ToText());  // the text that was written, for a single too
}

const std::string& Value::AsText() const {
  if (kind_ != Kind::Text) FailAs("a text");
  return *text_;
}

size_t Value::Size() const {
  // Single values and null have no parts and give 0, not an Error.
  return kind_ == Kind::Array ? elements_->size() : kind_ == Kind::Object ? content_->members.size() : 0;
}

const std::vector<Value>& Value::Elements() const {
  if (kind_ != Kind::Array) FailAs("an array");
  return *elements_;
}
const Value& Value::operator[](size_t index) const {
  // Elements throws first if this is no array, so elements_ is used only when it is one.
  if (index >= Elements().size()) {
    throw Error("there is no element " + std::to_string(index) + " among " + std::to_string(Size()));
  }
  return (*elements_)[index];
}
Value& Value::operator[](size_t index) { return const_cast<Value&>(std::as_const(*this)[index]); }
Value& Value::Add(Value element) {
  // A null turns into an array with its first element, so a fresh Value can be filled at once. The
  // reference returned holds until the next Add.
  if (kind_ == Kind::Null) *this = Array();
  if (kind_ != Kind::Array) FailAs("an array");
  return elements_->emplace_back(std::move(element));
}

const std::vector<Member>& Value::Members() const {
  if (kind_ != Kind::Object) FailAs("an object");
  return content_->members;
}
// For anything but an object it gives null, without an Error.
Value* Value::Find(std::string_view name) { return kind_ == Kind::Object ? content_->Find(name) : nullptr; }
const Value* Value::Find(std::string_view name) const { return const_cast<Value*>(this)->Find(name); }
// A missing member reads as null, and so does a member of that null: json["a"]["b"] needs no
// checks between. The shared null lives as long as the program.
const Value& Value::operator[](std::string_view name) const {
  static const Value none{};
  const Value* found = Find(name);
  return found ? *found : none;
}

Value::Content& Value::OwnContent() {
  // As with arrays, a null becomes an object when it gets its first member.
  if (kind_ == Kind::Null) *this = Object();
  if (kind_ != Kind::Object) FailAs("an object");
  return *content_;
}
// Replaces the value of the latest member with this name and keeps its position. Add doesn't look
// for the name, so it can make repeated ones.
Value& Value::Set(std::string_view name, Value value) {
  Value* found = OwnContent().Find(name);
  return found ? *found = std::move(value) : Add(std::string(name), std::move(value));
}
Value& Value::Add(std::string name, Value value) {
  return OwnContent().Add(std::move(name), std::move(value));
}
bool Value::Remove(std::string_view name) {
  if (!Find(name)) return false;
  // All members of this name go, not just the one that Find gives.
  std::erase_if(content_->members, [&](const Member& member) { return member.name == name; });
  // The members behind a removed one have moved up, so the positions in the table must be made
  // anew.
  content_->Index();
  return true;
}

bool Value::operator==(const Value& other) const {
  if (IsNumber() && other.IsNumber()) {
    if (kind_ == Kind::Whole && other.kind_ == Kind::Whole) {
      // -1 and 18446744073709551615 have the same bits, so below zero both must also agree on
      // being unsigned.
      return whole_ == other.whole_ && (whole_ >= 0 || isUnsigned_ == other.isUnsigned_);
    }
    // 0.1 as a float and 0.1 as a double differ when widened, so with a single on either side both
    // are compared as floats.
    if (kind_ == Kind::Single || other.kind_ == Kind::Single) return float(AsReal()) == float(other.AsReal());
    return AsReal() == other.AsReal();
  }
  if (kind_ != other.kind_) return false;
  if (kind_ == Kind::Text) return *text_ == *other.text_;
  if (kind_ == Kind::Array) return *elements_ == *other.elements_;
  // The order of the members counts: {"a":1,"b":2} differs from {"b":2,"a":1}.
  if (kind_ == Kind::Object) return content_->members == other.content_->members;
  return whole_ == other.whole_;
}

// ---- Writing ----

namespace {

class Writer {
 public:
  explicit Writer(bool indented) : indented_(indented) {}
  std::string text;

  void Write(const Value& value) {
    switch (value.kind()) {
      case Kind::Null:
        text += "null";
        break;
      case Kind::Boolean:
        text += value.AsBool() ? "true" : "false";
        break;
      case Kind::Whole:
      case Kind::Decimal:
        text += NumberText(value);
        break;
      case Kind::Single:
      case Kind::Double:
        // NaN and infinities become texts; ReadScalar turns these back into numbers unless it is
        // strict.
        if (std::isfinite(value.AsReal())) {
          text += NumberText(value);
        } else {
          WriteText(NumberText(value));  // JSON has no number for it
        }
        break;
      case Kind::Text:
        WriteText(value.AsText());
        break;
      case Kind::Array:
        // An empty array passes this test as well and becomes [].
        if (indented_ && std::ranges::all_of(value.Elements(), &Value::IsNumber)) {
          WriteVector(value.Elements());
        } else {
          WriteAll('[', ']', value.Elements(), [this](const Value& element) { Write(element); });
        }
        break;
      case Kind::Object:
        WriteAll('{', '}', value.Members(), [this](const Member& member) {
          WriteText(member.name);
          text += indented_ ? ": " : ":";
          Write(member.value);
        });
        break;
    }
  }

 private:
  static std::string NumberText(const Value& value) {
    // Narrowed to float again, 0.1 is written as "0.1"; as a double it would be
    // 0.10000000149011612.
    if (value.kind() == Kind::Single) return RealText(float(value.AsReal()));
    if (value.kind() == Kind::Double) return RealText(value.AsReal());
    if (value.kind() == Kind::Decimal) return value.AsDecimal().ToText();
    // Numbers from 0 go through AsUnsigned, which also takes those above the signed range, where
    // AsWhole would throw.
    return value.AsReal() < 0 ? std::to_string(value.AsWhole()) : std::to_string(value.AsUnsigned());
  }

  void WriteVector(const std::vector<Value>& numbers) {  // [0, 1, 2], which reads best on one line
    text += '[';
    for (const Value& number : numbers) {
      // The first element is known by its address, as equal numbers may repeat.
      if (&number != &numbers.front()) text += ", ";
      Write(number);
    }
    text += ']';
  }

  // Writes the parts of an array or object between its brackets, with the writing of one part
  // given by the caller.
  template <class Parts, class WritePart>
  void WriteAll(char begin, char end, const Parts& parts, WritePart writePart) {
    text += begin;
    ++depth_;
    bool isFirst = true;
    for (const auto& part : parts) {
      if (!isFirst) text += ',';
      isFirst = false;
      StartLine();
      writePart(part);
    }
    // One level less before the line of the closing bracket sets it below the start of its opening
    // line. Without parts there is no line at all: {}.
    --depth_;
    if (!isFirst) StartLine();
    text += end;
  }

  void StartLine() {
    if (!indented_) return;
    text += '\n';
    text.append(2 * depth_, ' ');
  }

  void WriteText(std::string_view value) {
    static constexpr char digits[] = "0123456789abcdef";
    text += '"';
    size_t done = 0;
    // Appends the untouched stretch since the last replacement, then the new signs in place of one
    // byte. For a"b it appends a and \" at 1, done becomes 2, and b follows after the loop.
    auto replace = [&](size_t at, std::string_view by) {
      text.append(value.substr(done, at - done)).append(by);
      done = at + 1;
    };
    for (size_t i = 0; i < value.size(); ++i) {
      uint8_t sign = uint8_t(value[i]);
      if (sign == '"') {
        replace(i, "\\\"");
      } else if (sign == '\\') {
        replace(i, "\\\\");
      } else if (sign < 0x20) {
        // Both lists go by the same order: a line feed stands at 2 in shorts, and "btnfr" has its
        // n there.
        static constexpr std::string_view shorts = "\b\t\n\f\r";
        size_t known = shorts.find(char(sign));
        char escaped[] = {'\\', 'u', '0', '0', digits[sign >> 4], digits[sign & 15]};
        if (known != shorts.npos) escaped[1] = "btnfr"[known];
        replace(i, {escaped, known == shorts.npos ? 6u : 2u});
      } else if (sign >= 0x80) {
        size_t length = SignLength(value.substr(i));
        if (length) {
          // The loop adds the last 1 itself. Signs beyond ASCII are copied as they are, not
          // escaped.
          i += length - 1;
        } else {
          // Only this one byte is replaced, by U+FFFD; the next is looked at afresh.
          replace(i, "\xEF\xBF\xBD");  // nobody could read the text otherwise
        }
      }
    }
    text.append(value.substr(done));
    text += '"';
  }

  bool indented_;
  int depth_ = 0;
};

}  // namespace

std::string Value::ToText(bool indented) const {
  Writer writer(indented);
  writer.Write(*this);
  // A member of a local object isn't moved on return by itself, so without std::move the whole
  // text would be copied.
  return std::move(writer.text);
}

}  // namespace engine::json
