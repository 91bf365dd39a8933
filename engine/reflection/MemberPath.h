// "slots[1].part.power": the way from a value to one inside it, worked out once and walked often.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/reflection/Type.h"

namespace engine {

/// Steps are names of fields and properties, [index] in lists and [key] in maps. References are followed.
/// Types may change from one walk to the next: what was worked out is then worked out anew.
class MemberPath {
 public:
  explicit MemberPath(std::string_view path);
  const std::string& Text() const { return text_; }

  /// Throws KeyError for a member that isn't there, NullReferenceError for an unset reference on the way.
  const TypeInfo& TypeIn(Place from);
  /// Copies the value out, or in: `value` is of the type that TypeIn gives. Properties on the way are written
  /// back, so their setters run.
  void Read(Place from, void* value) { Read(from, {value, nullptr}); }
  void Write(Place from, const void* value) { Write(from, {const_cast<void*>(value), nullptr}); }

  /// ArgumentError when the value is of another type.
  template <class T>
  T Get(Place from) {
    T value{};
    Read(from, PlaceOf(value));
    return value;
  }
  template <class T>
  void Set(Place from, const T& value) {
    Write(from, PlaceOf(value));
  }

 private:
  struct Step {
    std::string name;  // or the index or key
    bool isElement;
    const TypeInfo* owner = nullptr;  // the type that the field was looked up in
    const FieldInfo* field = nullptr;
  };
  void Read(Place from, Place to);  // without a type: whatever is there
  void Write(Place from, Place value);
  const FieldInfo& FieldAt(Step& step, const TypeInfo& type);
  Place ElementAt(const Step& step, Place place);
  template <class Use>
  void Walk(Place place, size_t from, const Use& use);

  std::string text_;
  std::vector<Step> steps_;
};

/// For a single use.
template <class T>
T Get(const Object& object, std::string_view path) {
  return MemberPath(path).Get<T>(PlaceOf(object));
}
template <class T>
void Set(Object& object, std::string_view path, const T& value) {
  MemberPath(path).Set(PlaceOf(object), value);
}

}  // namespace engine
