/*
 * Converts described values to JSON and back as the Settings ask. Write and Read look for a
 * converter first and leave the rest to WritePlain and ReadPlain, which recurse through lists,
 * maps, optionals, references and members while path_ records the place. Faults met in reading
 * stop at ReadOrReport: with content they are reported, without it they are thrown on or collected
 * in refused_. Each record then drops the collected faults of fields it doesn't use, and
 * ReadValueInto throws or reports what is left, so the record must be read completely before its
 * faults are judged. ByName is a converter for classes that are chosen by a name in the text.
 */
#include "engine/json/General.h"

#include <algorithm>

#include "engine/json/Scalars.h"

namespace engine::json {

// Written by WriteReference, looked up by ReadReference, and excused in ReadMembers when strict
// reading meets a member without a field.
static constexpr std::string_view typeMember = "$type";

// For a property this address is no stored value: it is what the field's get and set are called
// with.
static Place FieldPlace(const FieldInfo& field, void* owner) {
  return {static_cast<char*>(owner) + field.offset, &field.type()};
}

/// "Ortavia.Velodash.CarStage, Velodash"
static std::string TypeName(const TypeInfo& type) {
  std::string name;
  for (char letter : type.fullName) {
    if (letter != ':') {
      // The first colon of a pair becomes a dot and the second adds nothing: "a::b::C" in module M
      // gives "a.b.C, M".
      name += letter;
    } else if (!name.ends_with('.')) {
      name += '.';
    }
  }
  return name + ", " + std::string(type.module);
}

void General::Fail(const std::string& message) const { throw Error(message, path_.ToText()); }

// Returns when there is content to report to, so callers must be able to go on after it.
void General::FailOrReport(const std::string& message) const {
  if (!settings.content) Fail(message);
  settings.content->Report(path_.ToText(), message);
}

void General::CheckDepth() const {
  // The path serves as the counter, and exactly Limits().depth steps still pass. The error has no
  // path of its own; in reading, ReadOrReport adds it.
  if (path_.Depth() <= Limits().depth) return;
  throw Error("it is deeper than " + std::to_string(Limits().depth) +
              " levels: does an object lead back to itself?");
}

const Converter* General::ConverterFor(const TypeInfo& type) const {
  // For a reference the converter of the class it was declared with counts, whatever object it
  // holds. A type's own converter goes before those of the settings, of which the first that fits
  // wins.
  const TypeInfo* own = type.reference ? type.reference->DeclaredType() : &type;
  if (own && own->converter) return own->converter;
  for (const auto& converter : settings.converters) {
    if (converter->IsFor(type)) return converter.get();
  }
  return nullptr;
}

// ---- Writing ----

Value General::Write(Place value) {
  const Converter* converter = ConverterFor(*value.type);
  return converter ? converter->Write(value, *this) : WritePlain(value);
}

Value General::WritePlain(Place value) {
  const TypeInfo& type = *value.type;
  // Comes before CheckDepth, so a scalar may lie one step deeper than the last list or record that
  // is allowed.
  if (IsScalar(type)) return WriteScalar(value, settings.enumeratorNames);
  CheckDepth();
  switch (type.kind) {
    case TypeKind::List: {
      std::vector<Value> elements;
      for (size_t i = 0, size = type.list->Size(value.address); i < size; ++i) {
        elements.push_back(WriteAt(i, type.list->At(value.address, i)));
      }
      return Value::Array(std::move(elements));
    }
    case TypeKind::Map: {
      Value object = Value::Object();
      ForEachEntry(value, [&](Place key, Place inner) {
        std::string name = KeyText(key);
        // Done before Add, because the name is moved away there, and the order in which arguments
        // are evaluated isn't fixed.
        Value json = WriteAt(name, inner);
        object.Add(std::move(name), std::move(json));
      });
      return object;
    }
    case TypeKind::Optional: {
      void* inner = type.optional->get(value.address);
      return inner ? Write({inner, &type.optional->value()}) : Value();
    }
    case TypeKind::Reference:
      return WriteReference(value);
    default:
      break;
  }
  if (type.standIn) {
    Box other(type.standIn->type());
    // When get refuses, the value is written by its own fields below.
    if (type.standIn->get(value.address, other.place().address)) return Write(other.place());
  }
  if (!type.isTuple) return WriteMembers(value);
  std::vector<Value> elements;
  // The order of the fields is the order of the elements: a tuple with fields of 1, 2 and 3
  // becomes [1,2,3]. ReadPlain expects just as many.
  for (const FieldInfo& field : type.fields) elements.push_back(Write(FieldPlace(field, value.address)));
  return Value::Array(std::move(elements));
}

Value General::WriteReference(Place reference) {
  const ReferenceAccess& access = *reference.type->reference;
  const Object* object = access.get(reference.address);
  if (!object) return nullptr;
  if (settings.content) {
    // An object that the content knows is written as its name alone, and ReadReference finds it
    // again by that text.
    if (std::optional<std::string> name = settings.content->NameOf(*object)) return *name;
  }
  // The object's real type is used here, so fields of a subclass are written too, and the type's
  // name is added only where it differs from the declared one.
  Place target = PlaceOf(*object);
  if (!settings.typeNames || target.type == access.DeclaredType()) return WriteMembers(target);
  return WriteMembers(target, {{std::string(typeMember), TypeName(*target.type)}});
}

// Members handed in stay in front, so the name of a type comes before the fields.
Value General::WriteMembers(Place value, std::vector<Member> members) {
  if (value.type->beforeWrite) value.type->beforeWrite(value.address);
  members.reserve(members.size() + value.type->fields.size());
  for (const FieldInfo& field : value.type->fields) {
    if (field.stored == Stored::Never) continue;
    Inside inside(path_, field.jsonName);
    Value json = WriteField(field, value.address);
    if (json.IsNull() && settings.leaveOutNulls) continue;
    members.push_back({std::string(field.jsonName), std::move(json)});
  }
  return Value::Object(std::move(members));
}

Value General::WriteField(const FieldInfo& field, void* owner) {
  auto write = [&](Place place) {
    // A converter of the field itself goes before those that Write would find for its type.
    return field.converter ? field.converter->Write(place, *this) : Write(place);
  };
  Place place = FieldPlace(field, owner);
  if (!field.IsProperty()) return write(place);
  // A property has no memory to write from, so its value is fetched into a box that lives until
  // the JSON is made.
  Box value(*place.type);
  field.get(place.address, value.place().address);
  return write(value.place());
}

// ---- Reading ----

void General::ReadOrReport(const Value& json, Place value, const Converter* converter) {
  try {
    try {
      converter ? converter->Read(json, value, *this) : Read(json, value);
    } catch (const Error& error) {
      // The path is added once, where the fault is first caught. One that already has a path comes
      // from deeper down and passes unchanged. The inner try is needed because a handler's own
      // throw is caught only by a try around it.
      if (error.Path().empty()) throw Error(error.Plain(), path_.ToText(), 0, error.Inner());
      throw;
    } catch (const engine::Error& error) {  // of whoever was asked to make something of the text
      throw Error(error.Message(), path_.ToText(), 0, std::current_exception());
    }
  } catch (const Error& error) {
    if (settings.content) return settings.content->Report(error.Path(), error.Plain());
    if (!IsScalar(*value.type) && !value.type->standIn) throw;
    refused_.push_back({error, {}});  // what was there stays
  }
}

void General::Read(const Value& json, Place value) {
  const Converter* converter = ConverterFor(*value.type);
  if (converter) {
    converter->Read(json, value, *this);
  } else {
    ReadPlain(json, value);
  }
}

static bool Suits(const Value& json, const TypeInfo& type) {
  return type.kind == TypeKind::Text ? json.IsText() : type.kind == TypeKind::List ? json.IsArray() : true;
}

void General::ReadPlain(const Value& json, Place value) {
  const TypeInfo& type = *value.type;
  if (IsScalar(type)) return ReadScalar(json, value, IsStrict());
  CheckDepth();
  switch (type.kind) {
    case TypeKind::List:
      return ReadList(json, value);
    case TypeKind::Map:
      return ReadMap(json, value);
    case TypeKind::Optional: {
      if (json.IsNull()) return type.optional->reset(value.address);
      // A value that is already set is read into, so members missing from the JSON survive; an
      // unset one is created first.
      void* inner = type.optional->get(value.address);
      return Read(json, {inner ? inner : type.optional->emplace(value.address), &type.optional->value()});
    }
    case TypeKind::Reference:
      return ReadReference(json, value);
    default:
      break;
  }
  if (type.standIn && Suits(json, type.standIn->type())) {
    Box other(type.standIn->type());
    Read(json, other.place());
    return type.standIn->set(value.address, other.place().address);
  }
  if (json.IsNull() && type.lifetime) {  // the game's word for a record without values
    CopyValue(value, Box(type).place());
    return;
  }
  // A tuple may also be written as an object with named members. As an array it needs the exact
  // count: two elements for three fields are refused before any is read.
  if (!type.isTuple || json.IsObject()) return ReadMembers(json, value);
  if (json.Elements().size() != type.fields.size()) {
    Fail(std::to_string(type.fields.size()) + " numbers are expected, not " + std::to_string(json.Size()));
  }
  for (size_t i = 0; i < type.fields.size(); ++i)
    ReadAt(i, json[i], FieldPlace(type.fields[i], value.address));
}

void General::ReadList(const Value& json, Place list) {
  const ListAccess& access = *list.type->list;
  // Null empties a list that can be renewed and leaves one of fixed size as it is. Too many
  // elements for a fixed list are a fault, while too few leave the rest unchanged.
  size_t size = json.IsNull() ? 0 : json.Elements().size();
  if (access.renew) {
    access.renew(list.address, size);
  } else if (size > access.Size(list.address)) {
    Fail("there are " + std::to_string(size) + " elements, but room for " +
         std::to_string(access.Size(list.address)));
  }
  for (size_t i = 0; i < size; ++i) ReadAt(i, json[i], access.At(list.address, i));
}

void General::ReadMap(const Value& json, Place map) {
  const MapAccess& access = *map.type->map;
  // Old entries go, even for null: a map is replaced, whereas a record keeps the fields that the
  // text doesn't mention.
  access.clear(map.address);
  if (json.IsNull()) return;
  for (const Member& member : json.Members()) {
    Inside inside(path_, member.name);
    Box key(access.key());
    if (ReadKey(key.place(), member.name)) {
      // The entry is added before its value is read, so a refused scalar leaves the entry in the
      // map with the value that add gave it.
      ReadOrReport(member.value, {access.add(map.address, key.place().address), &access.value()});
    } else {
      FailOrReport("the name is no " + std::string(access.key().name));
    }
  }
}

void General::ReadMembers(const Value& json, Place value) {
  const TypeInfo& type = *value.type;
  const size_t refusedBefore = refused_.size();
  for (const Member& member : json.Members()) {
    const FieldInfo* field = type.JsonField(member.name);
    Inside inside(path_, std::string_view(member.name));
    if (field && field->stored != Stored::Never) {
      const size_t before = refused_.size();
      ReadField(*field, member.value, value.address);
      // Faults from deeper records carried the names of fields there. They now get the name of
      // this record's field, because RefuseFaults below asks this record whether it uses it.
      for (size_t i = before; i < refused_.size(); ++i) refused_[i].field = field->name;
    } else if (IsStrict() && member.name != typeMember) {
      FailOrReport(std::string(type.name) + " has no such field");
    }
  }
  // Comes before RefuseFaults, so that a record is asked about its fields and checked as a whole
  // only once it is complete.
  if (type.afterRead) type.afterRead(value.address);
  RefuseFaults(value, refusedBefore);
}

void General::RefuseFaults(Place record, size_t refusedBefore) {
  const TypeInfo& type = *record.type;
  auto isUsed = [&](std::string_view field) { return !type.uses || type.uses(record.address, field); };
  // Only the faults from refusedBefore on belong to this record. With two before and three now,
  // the third is dropped if its field isn't used, and the first two are left to the records around
  // this one.
  const auto unused = std::remove_if(refused_.begin() + std::ptrdiff_t(refusedBefore), refused_.end(),
                                     [&](const Refused& refused) { return !isUsed(refused.field); });
  refused_.erase(unused, refused_.end());
  // A record reckons with parts that are in order.
  if (!type.refuseFaults || refused_.size() > refusedBefore || !isUsed("")) return;
  try {
    type.refuseFaults(record.address);
  } catch (const engine::Error& error) {
    // Joins the faults of fields. A record around this one then enters its own field's name, and
    // may drop the fault as unused.
    refused_.push_back({Error(error.Message(), path_.ToText(), 0, std::current_exception()), ""});
  }
}

void General::ThrowRefused() const {
  // The first in reading order; the others aren't told.
  if (!refused_.empty()) throw refused_[0].fault;
}

void General::ReadField(const FieldInfo& field, const Value& json, void* owner) {
  Place place = FieldPlace(field, owner);
  if (!field.IsProperty()) return ReadOrReport(json, place, field.converter);
  if (!field.set) {
    if (IsStrict()) FailOrReport("it can only be read");
    return;
  }
  Box value(*place.type);
  // Starts from the present value, so a partial text changes only what it names. After a refused
  // scalar, set is still called, with the value that get gave.
  field.get(place.address, value.place().address);
  ReadOrReport(json, value.place(), field.converter);
  field.set(place.address, value.place().address);
}

void General::ReadReference(const Value& json, Place reference) {
  const ReferenceAccess& access = *reference.type->reference;
  if (json.IsNull()) {
    SetReference(reference, nullptr);
  } else if (json.IsText() && settings.content) {
    Ref<Object> object = settings.content->Find(json.AsText(), *reference.type);
    if (!object) Fail("there is no '" + json.AsText() + "'");
    // The content found an object of that name, but the reference can't hold its class.
    if (!SetReference(reference, &*object)) {
      Fail("'" + json.AsText() + "' is a " + std::string(TypeOf(*object).name) + ", no " +
           std::string(access.DeclaredName()));
    }
  } else {
    const Value* name = json.Find(typeMember);
    const TypeInfo* type = name ? &Subtype(name->AsText(), access) : nullptr;
    Object* object = access.get(reference.address);
    // The object is kept and filled if the text names no type or the one it already has. Another
    // type leads to a new object, without the old one's values.
    if (object && (!type || type == &TypeOf(*object))) return ReadMembers(json, PlaceOf(*object));
    if (!type) type = access.DeclaredType();
    if (!type) Fail("a " + std::string(typeMember) + " must say which " + std::string(access.DeclaredName()));
    ReadNew(json, reference, *type);
  }
}

/// What a text may create is only what the reference may hold.
const TypeInfo& General::Subtype(const std::string& name, const ReferenceAccess& reference) const {
  const TypeInfo* type = FindType(name);
  if (!type || !type->Is(*reference.declared)) {
    Fail("'" + name + "' is no " + std::string(reference.DeclaredName()));
  }
  return *type;
}

void General::ReadNew(const Value& json, Place reference, const TypeInfo& type) {
  if (!type.make) Fail("no " + std::string(type.name) + " can be made: it is abstract or needs arguments");
  Ref<Object> object = type.make();
  // The object is filled before it is attached: if reading throws, the reference still holds what
  // it had.
  ReadMembers(json, PlaceOf(*object));
  if (!SetReference(reference, &*object)) {
    Fail(std::string(type.name) + " is no " + std::string(reference.type->reference->DeclaredName()));
  }
}

// ---- Classes by names of their own ----

Value ByName::Write(Place reference, General& general) const {
  Place target = Target(reference);
  if (!target) return nullptr;
  // Compares exact types, so a class derived from a listed one counts as unknown unless it is
  // listed too.
  auto known = std::ranges::find_if(names_, [&](const Name& name) { return &name.type() == target.type; });
  if (known == names_.end()) {
    general.Fail("Unknown " + std::string(what_) + ": " + std::string(target.type->name));
  }
  // A class with a field of that name writes it itself; adding it here would put it into the
  // object twice.
  if (target.type->JsonField(member_)) return general.WriteMembers(target);
  return general.WriteMembers(target, {{std::string(member_), known->name}});
}

void ByName::Read(const Value& json, Place reference, General& general) const {
  if (json.IsNull()) {
    SetReference(reference, nullptr);
    return;
  }
  const Value* name = json.Find(member_);
  if (!name || !name->IsText() || name->AsText().empty()) {
    std::string_view declared = reference.type->reference->DeclaredName();
    general.Fail("Missing " + std::string(member_) + " property for " +
                 std::string(declared.substr(declared.rfind(':') + 1)));
  }
  auto known = std::ranges::find(names_, name->AsText(), &Name::name);
  if (known == names_.end()) general.Fail("Unknown " + std::string(what_) + ": " + name->AsText());
  // Always makes a new object, even when the reference holds one of the same class.
  general.ReadNew(json, reference, known->type());
}

// ---- Whole texts ----

Value ToValue(Place value, const Settings& settings) { return General(settings).Write(value); }

std::string Write(Place value, const Settings& settings) {
  return ToValue(value, settings).ToText(settings.indented);
}

void ReadValueInto(Place value, const Value& json, const Settings& settings) {
  General general(settings);
  general.ReadOrReport(json, value);
  if (!settings.content) return general.ThrowRefused();
  // With content, ReadOrReport has reported its faults already. What is collected here comes from
  // the checks of whole records in RefuseFaults.
  for (const auto& refused : general.refused_)
    settings.content->Report(refused.fault.Path(), refused.fault.Plain());
}

void ReadInto(Place value, std::string_view text, const Settings& settings) {
  Value json = Parse(text);
  try {
    ReadValueInto(value, json, settings);
  } catch (const Error& error) {
    throw Error(error.Plain(), error.Path(), LineOf(text, error.Path()), error.Inner());
  }
}

}  // namespace engine::json
