// JSON with every freedom: names as given, subtypes, maps, converters, content that refers to other objects.
//
//   std::string text = json::Write(offer, {.indented = true});
//   auto offer = json::Read<Offer>(text);               a record
//   auto garage = json::Read<Ref<Garage>>(text);        an object
//   json::ReadInto(profile, text);                      missing members stay as they are
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Path.h"
#include "engine/json/Value.h"
#include "engine/reflection/Type.h"

namespace engine::json {

class Content;
class General;

/// Writes and reads some values in its own way. A field names one with FIELD(x).With(converter), a class with
/// type.With(converter) for all references to it; others stand in the settings. They are asked in this order.
class Converter {
 public:
  virtual ~Converter() = default;
  /// Whether it is for this type. Only those in the settings are asked.
  virtual bool IsFor(const TypeInfo&) const { return false; }
  virtual Value Write(Place value, General& general) const = 0;
  virtual void Read(const Value& json, Place value, General& general) const = 0;
};

struct Settings {
  bool indented = false;
  bool enumeratorNames = false;  // numbers otherwise; both are read
  bool typeNames = false;        // "$type" where an object is of another class than its field
  bool leaveOutNulls = false;
  bool strict = false;  // for what people write by hand: unknown members and wrong values are errors
  std::vector<std::shared_ptr<const Converter>> converters;  // the first that fits
  Content* content = nullptr;
};

/// Reading is strict with it, too, but faults are reported, and the rest is read. It also knows the objects
/// that a text refers to.
class Content {
 public:
  virtual ~Content() = default;
  /// The object for a text in a reference: "@Top/Level", or an asset's address. `wanted.reference` says which
  /// class or interface the field holds. An unset result is reported as missing, and an object of another
  /// class as such; to say more, throw.
  virtual Ref<Object> Find(std::string_view text, const TypeInfo& wanted) = 0;
  /// How an object is referred to when it is written; nothing for one that is written as a part of its owner.
  virtual std::optional<std::string> NameOf(const Object& object) = 0;
  /// `path` leads from the value that is read to the fault: "slots[1].price".
  virtual void Report(const std::string& path, const std::string& message) = 0;
};

/// One reading or writing under way: what converters use for the values inside theirs.
class General {
 public:
  explicit General(const Settings& settings) : settings(settings) {}
  const Settings& settings;

  Value Write(Place value);
  /// Into what is there: records and objects keep what the text doesn't name, lists and maps are replaced.
  void Read(const Value& json, Place value);

  // The same without a converter for the value's own type, for converters that only add to it.
  Value WritePlain(Place value);
  void ReadPlain(const Value& json, Place value);

  // Inside the value at hand: errors name the member or the element in their path.
  template <class Where>
  Value WriteAt(const Where& where, Place value) {
    Inside inside(path_, where);
    return Write(value);
  }
  template <class Where>
  void ReadAt(const Where& where, const Value& json, Place value) {
    Inside inside(path_, where);
    ReadOrReport(json, value);
  }

  /// The members of a record or an object, in their order, after those that are given.
  Value WriteMembers(Place value, std::vector<Member> members = {});
  /// Lets a reference hold a new object of this class, with the members of the text.
  void ReadNew(const Value& json, Place reference, const TypeInfo& type);

  /// Throws an Error with the path to the value at hand.
  [[noreturn]] void Fail(const std::string& message) const;
  /// Throws the first fault of those that waited until all is read. Whole texts do so by themselves.
  void ThrowRefused() const;

 private:
  const Converter* ConverterFor(const TypeInfo& type) const;
  Value WriteReference(Place reference);
  Value WriteField(const FieldInfo& field, void* owner);

  friend void ReadValueInto(Place value, const Value& json, const Settings& settings);
  bool IsStrict() const { return settings.strict || settings.content; }
  void ReadOrReport(const Value& json, Place value, const Converter* converter = nullptr);
  void ReadMembers(const Value& json, Place value);
  void RefuseFaults(Place record, size_t refusedBefore);
  void ReadField(const FieldInfo& field, const Value& json, void* owner);
  void ReadList(const Value& json, Place list);
  void ReadMap(const Value& json, Place map);
  void ReadReference(const Value& json, Place reference);
  const TypeInfo& Subtype(const std::string& name, const ReferenceAccess& reference) const;
  void FailOrReport(const std::string& message) const;
  void CheckDepth() const;

  /// The switch of a record may be read after what is wrong in it: so wrong values wait for the end.
  struct Refused {
    Error fault;
    std::string_view field;  // of the record at hand, in which it lies; "": the record itself
  };
  std::vector<Refused> refused_;
  Path path_;
};

/// For references whose text names the class in its own way: {"$type": "Phasic", ...}.
class ByName : public Converter {
 public:
  struct Name {
    std::string_view name;
    TypeGetter type;
  };
  /// `what` stands in its errors: "Unknown restriction type: Moon".
  ByName(std::string_view what, std::vector<Name> names, std::string_view member = "$type")
      : what_(what), member_(member), names_(std::move(names)) {}
  Value Write(Place value, General& general) const override;
  void Read(const Value& json, Place value, General& general) const override;

 private:
  std::string_view what_, member_;
  std::vector<Name> names_;
};

std::string Write(Place value, const Settings& settings = {});
void ReadInto(Place value, std::string_view text, const Settings& settings = {});
// The same with a document, or a part of one.
Value ToValue(Place value, const Settings& settings = {});
void ReadValueInto(Place value, const Value& json, const Settings& settings = {});

template <class T>
std::string Write(const T& value, const Settings& settings = {}) {
  return Write(PlaceOf(value), settings);
}
template <class T>
void ReadInto(T& value, std::string_view text, const Settings& settings = {}) {
  ReadInto(PlaceOf(value), text, settings);
}
template <class T>
T Read(std::string_view text, const Settings& settings = {}) {
  T value{};
  ReadInto(PlaceOf(value), text, settings);
  return value;
}
template <class T>
Value ToValue(const T& value, const Settings& settings = {}) {
  return ToValue(PlaceOf(value), settings);
}
template <class T>
void ReadValueInto(T& value, const Value& json, const Settings& settings = {}) {
  ReadValueInto(PlaceOf(value), json, settings);
}

}  // namespace engine::json
