#include "engine/json/FieldByField.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/json/Path.h"
#include "engine/json/Scalars.h"

namespace engine::json {

/// What a reference is written as: the class that it was declared with, whatever the object really is.
static Place AsDeclared(const ReferenceAccess& access, const Object& object) {
  // The address moves along with the type, because field offsets count from the start of the
  // declared class, which may lie some bytes into the object. Callers use the result at once, so
  // they count on the declared slot being among the ancestors.
  Place target = PlaceOf(object);
  for (const TypeInfo::Ancestor& ancestor : target.type->ancestors) {
    if (ancestor.slot == access.declared) {
      return {static_cast<char*>(target.address) + ancestor.offset, access.DeclaredType()};
    }
  }
  return {};
}

// Reader and writer share this test, so a field that is never written is also ignored when a text
// names it.
static bool IsStored(const FieldInfo& field) {
  if (field.stored != Stored::Always) return false;
  const TypeInfo& type = field.type();
  return type.kind != TypeKind::Map && !(type.reference && !type.reference->DeclaredType());
}

namespace {

class FieldWriter {
 public:
  Value Write(Place value) {
    const TypeInfo& type = *value.type;
    if (IsScalar(type)) return WriteScalar(value);
    switch (type.kind) {
      case TypeKind::List: {
        std::vector<Value> elements;
        for (size_t i = 0, size = type.list->Size(value.address); i < size; ++i) {
          elements.push_back(Write(type.list->At(value.address, i)));
        }
        return Value::Array(std::move(elements));
      }
      case TypeKind::Optional:
        if (void* inner = type.optional->get(value.address)) return Write({inner, &type.optional->value()});
        // An unset text becomes "" and any other unset optional null, which Read passes over.
        return type.optional->value().kind == TypeKind::Text ? Value("") : Value();
      case TypeKind::Reference:
        return WriteReference(*type.reference, type.reference->get(value.address));
      default:
        break;
    }
    if (type.standIn && type.fields.empty()) {
      Box other(type.standIn->type());
      type.standIn->get(value.address, other.place().address);
      return Write(other.place());
    }
    return WriteFields(value);
  }

 private:
  Value WriteReference(const ReferenceAccess& access, const Object* object) {
    // Counts the records being written, not the lists between them. A ring of set objects ends
    // here, since the search in open_ below is made for unset references alone.
    if (open_.size() > size_t(Limits().depth)) throw Error("an object leads back to itself");
    const TypeInfo* type = access.DeclaredType();
    if (object) return WriteFields(AsDeclared(access, *object));
    // A class with a field of its own class would never end.
    if (!type || !type->make || std::ranges::find(open_, type) != open_.end()) return nullptr;
    Ref<Object> unset = type->make();
    return WriteFields(PlaceOf(*unset));
  }

  Value WriteFields(Place value) {
    open_.push_back(value.type);
    if (value.type->beforeWrite) value.type->beforeWrite(value.address);
    std::vector<Member> members;
    for (const FieldInfo& field : value.type->fields) {
      if (!IsStored(field)) continue;
      members.push_back({std::string(field.name),
                         Write({static_cast<char*>(value.address) + field.offset, &field.type()})});
    }
    open_.pop_back();
    return Value::Object(std::move(members));
  }

  std::vector<const TypeInfo*> open_;
};

/// A save outlives many versions of the game: what doesn't fit a field any more is skipped, and logged.
class FieldReader {
 public:
  void Read(const Value& json, Place value) {
    const TypeInfo& type = *value.type;
    if (IsScalar(type)) return ReadScalar(json, value);
    // Null leaves the value as it was. Scalars are asked before this, so ReadScalar decides about
    // null for them.
    if (json.IsNull()) return;
    switch (type.kind) {
      case TypeKind::List:
        return ReadList(json, value);
      case TypeKind::Optional:
        return Read(json, {type.optional->emplace(value.address), &type.optional->value()});
      case TypeKind::Reference:
        return ReadReference(json, value);
      default:
        break;
    }
    if (type.standIn && type.fields.empty()) {
      Box other(type.standIn->type());
      Read(json, other.place());
      return type.standIn->set(value.address, other.place().address);
    }
    ReadFields(json, value);
  }

 private:
  void ReadList(const Value& json, Place list) {
    const ListAccess& access = *list.type->list;
    size_t size = json.Elements().size();
    if (access.renew) access.renew(list.address, size);
    // A list that can't be renewed keeps its size: of five elements a list with room for three
    // takes the first three, and of two it takes both and keeps its third.
    size = std::min(size, access.Size(list.address));
    for (size_t i = 0; i < size; ++i) {
      Inside inside(path_, i);
      ReadOrSkip(json[i], access.At(list.address, i));
    }
  }

  void ReadReference(const Value& json, Place reference) {
    const ReferenceAccess& access = *reference.type->reference;
    // An object that is already there is filled in place, so members missing from the text keep
    // their values.
    if (!access.get(reference.address)) {
      const TypeInfo* type = access.DeclaredType();
      if (!type || !type->make) throw Error("no " + std::string(access.DeclaredName()) + " can be made");
      SetReference(reference, &*type->make());
    }
    ReadFields(json, AsDeclared(access, *access.get(reference.address)));
  }

  void ReadFields(const Value& json, Place value) {
    for (const Member& member : json.Members()) {
      const FieldInfo* field = value.type->Field(member.name);
      if (!field || !IsStored(*field)) continue;
      Inside inside(path_, member.name);
      ReadOrSkip(member.value, {static_cast<char*>(value.address) + field->offset, &field->type()});
    }
    // Runs even when some members were skipped, so it must cope with fields that still have their
    // earlier values.
    if (value.type->afterRead) value.type->afterRead(value.address);
  }

  void ReadOrSkip(const Value& json, Place value) {
    try {
      Read(json, value);
    } catch (const engine::Error& error) {
      // Each element and field has its own handler, so a fault costs the innermost one and its
      // neighbours are still read.
      LogWarning("A stored value is skipped. " + path_.ToText() + ": " + error.Message());
    }
  }

  Path path_;
};

}  // namespace

std::string WriteFields(Place value, bool indented) { return FieldWriter().Write(value).ToText(indented); }

// Goes through Read, not ReadOrSkip: a fault of the outermost value itself reaches the caller. The
// text is parsed to its end before the value is touched.
void ReadFieldsInto(Place value, std::string_view text) { FieldReader().Read(Parse(text), value); }

}  // namespace engine::json
