#include "engine/reflection/Type.h"

#include <algorithm>
#include <deque>

namespace engine {

struct Registered {
  std::string_view fullName;
  std::type_index cppType;
  TypeGetter type;
};
static std::vector<Registered>& RegisteredTypes() {
  static std::vector<Registered> types;
  return types;
}

static std::string_view ShortName(std::string_view fullName) {
  size_t end = std::min(fullName.find('<'), fullName.size());
  size_t colons = fullName.rfind("::", end);
  return colons == fullName.npos ? fullName : fullName.substr(colons + 2);
}

bool RegisterType(std::string_view fullName, const std::type_info& cppType, TypeGetter type) {
  for (const Registered& other : RegisteredTypes()) {
    if (other.fullName == fullName) throw ArgumentError("two types are called " + std::string(fullName));
  }
  RegisteredTypes().push_back({fullName, cppType, type});
  return true;
}

const TypeInfo& BuildType(const TypeInfo*& type, std::string_view fullName, void (*fill)(TypeInfo&)) {
  static std::deque<TypeInfo> types;
  TypeInfo& info = types.emplace_back();
  type = &info;
  info.fullName = fullName;
  info.name = ShortName(fullName);
  fill(info);
  return info;
}

FieldInfo& AddField(TypeInfo& info, std::string_view name, std::ptrdiff_t offset, TypeGetter type) {
  return info.fields.emplace_back(name, offset, type);
}
void AddMethod(TypeInfo& info, std::string_view name, void (*call)(void* object)) {
  info.methods.emplace_back(name, call);
}

const TypeInfo* FindType(std::string_view name) {
  for (const Registered& type : RegisteredTypes()) {
    if (type.fullName == name || ShortName(type.fullName) == name) return &type.type();
  }
  return nullptr;
}

const TypeInfo& TypeOf(const Object& object) {
  for (const Registered& type : RegisteredTypes()) {
    if (type.cppType == typeid(object)) return type.type();
  }
  throw KeyError(std::string("the type of an object is not registered: ") + typeid(object).name());
}

bool TypeInfo::Is(std::string_view ancestor) const {
  return name == ancestor || fullName == ancestor || (base && base().Is(ancestor));
}

Place PlaceOf(Object& object) { return {dynamic_cast<void*>(&object), &TypeOf(object)}; }

static Place FindField(Place object, std::string_view name) {
  for (const FieldInfo& field : object.type->fields) {
    if (field.name == name) return {static_cast<char*>(object.address) + field.offset, &field.type()};
  }
  if (!object.type->base) return {};
  return FindField({object.type->toBase(object.address), &object.type->base()}, name);
}

Place Find(Place from, std::string_view path) {
  Place place = from;
  std::string_view rest = path;
  while (!rest.empty()) {
    if (place.type->target) place = place.type->target(place.address);
    if (!place.address) throw NullReferenceError("an unset reference in " + std::string(path));
    std::string_view step = rest.substr(0, rest.find_first_of(".[", 1));
    rest.remove_prefix(step.size());
    if (rest.starts_with('.')) rest.remove_prefix(1);
    if (step.starts_with('[')) {
      size_t index = 0;
      auto [end, error] = std::from_chars(step.data() + 1, step.data() + step.size(), index);
      if (!place.type->element || error != std::errc() || *end != ']') {
        throw KeyError("no element " + std::string(step) + " in " + std::string(path));
      }
      place = place.type->element(place.address, index);
    } else {
      Place field = FindField(place, step);
      if (!field.address) {
        throw KeyError(std::string(place.type->name) + " has no field " + std::string(step));
      }
      place = field;
    }
  }
  return place;
}

void Call(Object& object, std::string_view method) {
  for (Place self = PlaceOf(object);; self = {self.type->toBase(self.address), &self.type->base()}) {
    for (const MethodInfo& info : self.type->methods) {
      if (info.name == method) return info.call(self.address);
    }
    if (!self.type->base)
      throw KeyError(std::string(TypeOf(object).name) + " has no method " + std::string(method));
  }
}

}  // namespace engine
