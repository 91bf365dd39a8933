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
  /// Copies the value out, or in. Properties on the way are written back, so their setters run.
  void Read(Place from, void* value);
  void Write(Place from, const void* value);

  template <class T>
  T Get(Place from) {
    Require(from, TypeOf<T>());
    T value{};
    Read(from, &value);
    return value;
  }
  template <class T>
  void Set(Place from, const T& value) {
    Require(from, TypeOf<T>());
    Write(from, &value);
  }

 private:
  struct Step {
    std::string name;  // or the key
    bool isElement;
    const TypeInfo* owner = nullptr;  // what the rest was worked out for
    const FieldInfo* field = nullptr;
    size_t index = 0;
  };
  void Require(Place from, const TypeInfo& type);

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
