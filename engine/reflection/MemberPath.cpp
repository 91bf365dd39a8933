/*
 * Splits a path such as a.b[3] into steps once, and then follows it through values described by
 * TypeInfo to read, write or name the type of what lies at its end. Walk does this for all three:
 * it goes from place to place and hands the last one to a small function object. An empty path
 * means the value itself.
 */
#include "engine/reflection/MemberPath.h"

#include <algorithm>

namespace engine {

MemberPath::MemberPath(std::string_view path) : text_(path) {
  while (!path.empty()) {
    bool isElement = path.starts_with('[');
    size_t end = isElement ? path.find(']') : std::min(path.find_first_of(".["), path.size());
    // Catches a bracket that isn't closed and an empty name.
    if (end == path.npos || end == 0) throw ArgumentError("'" + text_ + "' is no member path");
    steps_.push_back({std::string(path.substr(isElement, end - isElement)), isElement});
    path.remove_prefix(end + isElement);
    // A dot at the very end stays, so that the next round finds an empty name and throws.
    if (path.starts_with('.') && path.size() > 1) path.remove_prefix(1);
  }
}

const FieldInfo& MemberPath::FieldAt(Step& step, const TypeInfo& type) {
  // The field is looked up again only when the type differs from that of the last walk.
  if (step.owner != &type) {
    step.field = type.Field(step.name);
    if (!step.field) {
      throw KeyError(std::string(type.name) + " has no member '" + step.name + "' (in '" + text_ + "')");
    }
    step.owner = &type;
  }
  return *step.field;
}

Place MemberPath::ElementAt(const Step& step, Place place) {
  if (const ListAccess* list = place.type->list) {
    size_t index = 0;
    if (ReadKey(PlaceOf(index), step.name)) return list->At(place.address, index);
  }
  if (const MapAccess* map = place.type->map) {
    Box key(map->key());
    if (ReadKey(key.place(), step.name)) {
      if (void* value = map->find(place.address, key.place().address)) return {value, &map->value()};
    }
  }
  throw KeyError("there is no element '" + step.name + "' (in '" + text_ + "')");
}

template <class Use>
void MemberPath::Walk(Place place, size_t from, const Use& use) {
  for (size_t i = from; i < steps_.size(); ++i) {
    // Followed only when another step comes: a path that ends at a reference gives the reference
    // itself.
    if (place.type->kind == TypeKind::Reference) place = Target(place);
    if (place.type && place.type->optional) {
      place = {place.type->optional->get(place.address), &place.type->optional->value()};
    }
    if (!place)
      throw NullReferenceError("there is nothing before '" + steps_[i].name + "' in '" + text_ + "'");
    if (steps_[i].isElement) {
      place = ElementAt(steps_[i], place);
      continue;
    }
    const FieldInfo& field = FieldAt(steps_[i], *place.type);
    void* owner = static_cast<char*>(place.address) + field.offset;
    if (!field.IsProperty()) {
      place = {owner, &field.type()};
      continue;
    }
    // Its value lives only here: the rest of the way leads through it, and then back to its setter.
    Box value(field.type());
    field.get(owner, value.place().address);
    // Writing x of a property p fills a copy of p, changes x in it and hands the whole copy to the
    // setter.
    Walk(value.place(), i + 1, use);
    if constexpr (Use::changes) {
      if (!field.set) throw StateError("'" + steps_[i].name + "' in '" + text_ + "' can only be read");
      field.set(owner, value.place().address);
    }
    return;
  }
  use(place);
}

namespace {

struct Look {
  static constexpr bool changes = false;
  const TypeInfo*& type;
  void operator()(Place place) const { type = place.type; }
};

void Copy(Place to, Place from) {
  // A place without a type takes that of the other. Otherwise both must be the very same TypeInfo,
  // as nothing is converted.
  if (!to.type) to.type = from.type;
  if (!from.type) from.type = to.type;
  if (to.type != from.type) {
    throw ArgumentError("a " + std::string(from.type->fullName) + " is no " + std::string(to.type->fullName));
  }
  CopyValue(to, from);
}
struct CopyOut {
  static constexpr bool changes = false;
  Place to;
  void operator()(Place place) const { Copy(to, place); }
};
struct CopyIn {
  static constexpr bool changes = true;
  Place value;
  void operator()(Place place) const { Copy(place, value); }
};

}  // namespace

const TypeInfo& MemberPath::TypeIn(Place from) {
  const TypeInfo* type = nullptr;
  // Walks real values, so a null on the way throws here as well.
  Walk(from, 0, Look{type});
  return *type;
}
void MemberPath::Read(Place from, Place to) { Walk(from, 0, CopyOut{to}); }
void MemberPath::Write(Place from, Place value) { Walk(from, 0, CopyIn{value}); }

}  // namespace engine
