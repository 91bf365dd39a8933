/*
 * Turns registrations and Shapes into TypeInfos, and works on values through them. Registrations
 * link themselves into a list; the registry builds a type when it is first asked for and publishes
 * it in the type's slot, where LaterType then finds it without a lock. While building, describers
 * fill the TypeInfo through SetBase and the Add functions, and Build indexes the fields at the
 * end. The later functions take a Place, choose by its kind, and reach the contents through the
 * access tables and offsets.
 */
#include "engine/reflection/Type.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <deque>
#include <mutex>

#include "engine/core/Log.h"

namespace engine {

// Held in a function, so that registrations in other source files can use it whatever the order in
// which their statics are set up.
static const Registration*& LatestRegistration() {
  static const Registration* latest = nullptr;
  return latest;
}

// Puts itself at the head of the list, so walks see the newest first. The list and the slot keep
// its address: a registration must stay where it was made and live as long as types are asked for.
Registration::Registration(TypeSlot& slot, const std::type_info& cppType, Describer describe,
                           const char* file)
    : slot(slot),
      cppType(cppType),
      describe(describe),
      file(file),
      next(std::exchange(LatestRegistration(), this)) {
  slot.registration = this;
}

// Only colons before the first '<' count, so those in template arguments don't cut the name:
// "engine::Map<engine::A, int>" gives "Map<engine::A, int>".
static std::string_view ShortName(std::string_view fullName) {
  size_t end = std::min(fullName.find('<'), fullName.size());
  size_t colons = fullName.rfind("::", end);
  return colons == fullName.npos ? fullName : fullName.substr(colons + 2);
}

/// The game's own part has its name; packages and the rest go by their folders.
static std::string_view ModuleOf(std::string_view file) {
  // The length of the path before the project's root, measured on this file. It holds for other
  // files only if the compiler is given their paths in the same form, and this file must keep its
  // place or the text here must follow.
  constexpr size_t root =
      std::string_view(__FILE__).size() - std::string_view("engine/reflection/Type.cpp").size();
  file.remove_prefix(std::min(root, file.size()));
  if (file.starts_with("packages/")) file.remove_prefix(sizeof("packages/") - 1);
  std::string_view folder = file.substr(0, file.find('/'));
  return folder == "Sources" ? "Velodash" : folder;
}

// Finds registrations that share a slot. Each line of the result starts with a line break, which
// the registry's constructor cuts off and CheckTypes uses as a separator. An empty text means that
// there are none.
static std::string TypesOfOneName() {
  std::string found;
  std::unordered_map<const TypeSlot*, const Registration*> seen;
  for (auto* registration = LatestRegistration(); registration; registration = registration->next) {
    auto [other, isNew] = seen.try_emplace(&registration->slot, registration);
    if (isNew) continue;
    found += "\nTwo types are called " + std::string(NameIn(registration->slot.signature)) + ": in " +
             registration->file + " and in " + other->second->file;
  }
  return found;
}

/// All that is known about types. Any thread may ask; whoever comes first builds.
struct TypeRegistry {
  static TypeRegistry& Get() {
    static TypeRegistry registry;
    return registry;
  }
  TypeRegistry() {
    // A throw here leaves the static in Get unmade, so the next use of a type tries again and
    // fails with the same message.
    if (std::string found = TypesOfOneName(); !found.empty()) throw StateError(found.substr(1));
  }

  const TypeInfo& Build(TypeSlot& slot) {
    std::lock_guard lock(mutex);
    // Another thread may have built the type while this one waited for the lock. Relaxed is
    // enough, as the mutex already orders the two.
    if (const TypeInfo* built = slot.info.load(std::memory_order_relaxed)) return *built;
    std::string_view fullName = NameIn(slot.signature);
    if (!slot.describe && !slot.registration) {
      throw StateError(std::string(fullName) +
                       " is no registered type: it needs a REFLECT in its source file");
    }
    // Until the end the TypeInfo belongs to this call alone: if a describer throws, it is dropped,
    // the slot stays empty and the next request starts afresh.
    auto made = std::make_unique<TypeInfo>();
    TypeInfo& info = *made;
    info.fullName = fullName;
    info.name = ShortName(fullName);
    // The type is its own first ancestor at offset 0, so Is and SetReference need no special case
    // for an exact match.
    info.ancestors.push_back({&slot, fullName, 0});
    // Shapes and templates describe themselves here. An enumeration with an ENUM passes through
    // both steps: this one sets its kind and flags, the registration then gives its names.
    if (slot.describe) slot.describe(info);
    if (const Registration* registration = slot.registration) {
      info.enumerators.clear();  // its own list takes the place of what was found
      info.module = ModuleOf(registration->file);
      registration->describe(info);
    }
    // The maps point into the vector, so fields must not be added or moved after this.
    for (const FieldInfo& field : info.fields) {  // a later one hides that of its base
      info.byName_[field.name] = &field;
      info.byJsonName_[field.jsonName] = &field;
    }
    if (info.cppType_) byCppType[info.cppType_] = &info;
    // Only now may others see it. The release pairs with the acquire in LaterType, so whoever
    // reads the pointer without the lock also sees the finished contents.
    slot.info.store(&info, std::memory_order_release);
    types.push_back(std::move(made));
    return info;
  }

  // Looks among the built classes first, then through the registrations, building the one that
  // fits. A miss isn't remembered: an unregistered class walks the whole list each time.
  const TypeInfo* Find(const Object& object) {
    const std::type_info& cppType = typeid(object);
    std::lock_guard lock(mutex);
    if (auto found = byCppType.find(&cppType); found != byCppType.end()) return found->second;
    for (auto* registration = LatestRegistration(); registration; registration = registration->next) {
      if (&registration->cppType == &cppType) return &Build(registration->slot);
    }
    return nullptr;
  }

  const TypeInfo* Find(std::string_view name) {
    std::string path;
    // Drops what follows a comma and brings separators into C++ form: "Game.Outer+Inner, Game"
    // becomes "Game::Outer::Inner".
    for (char letter : name.substr(0, name.find(','))) {
      if (letter == '.' || letter == '+') {
        path += "::";
      } else {
        path += letter;
      }
    }
    std::lock_guard lock(mutex);
    if (byName.empty()) IndexNames();
    auto found = byName.find(path);
    if (found == byName.end()) return nullptr;
    const std::vector<const TypeInfo*>& fitting = found->second;
    // An exact full name wins over types that merely end in it: with "Car" and "Game::Car", "Car"
    // finds the first. Otherwise a lone candidate is taken, and several are an error that lists
    // them.
    for (const TypeInfo* type : fitting) {
      if (type->fullName == path || fitting.size() == 1) return type;
    }
    std::string message = "'" + std::string(name) + "' may be";
    for (const TypeInfo* type : fitting) {
      message += (type == fitting.front() ? " " : " or ") + std::string(type->fullName);
    }
    throw KeyError(message);
  }

  // Builds every registered type on the first call and keeps the list. The reference is used after
  // the lock is gone, so the list must not change once it has been handed out.
  const std::vector<const TypeInfo*>& All() {
    std::lock_guard lock(mutex);
    if (all.empty()) {
      for (auto* registration = LatestRegistration(); registration; registration = registration->next) {
        all.push_back(&Build(registration->slot));
      }
      std::ranges::sort(all, {}, &TypeInfo::fullName);
      all.erase(std::unique(all.begin(), all.end()), all.end());
    }
    return all;
  }

  void IndexNames() {
    for (const TypeInfo* type : All()) {
      std::string_view rest = type->fullName;
      // Enters every ending that starts after "::". "a::b::C" is found as "a::b::C", "b::C" and
      // "C"; the first round has colons at 0 and enters the whole name.
      for (size_t colons = 0; colons != rest.npos; colons = rest.find("::")) {
        if (colons) rest.remove_prefix(colons + 2);
        byName[std::string(rest)].push_back(type);
      }
      for (std::string_view alias : type->aliases) byName[std::string(alias)].push_back(type);
    }
  }

  // All, IndexNames and Build also call each other under the lock, so it has to be recursive.
  std::recursive_mutex mutex;  // a type builds its base
  std::deque<std::unique_ptr<TypeInfo>> types;
  std::unordered_map<const std::type_info*, const TypeInfo*> byCppType;
  std::unordered_map<std::string, std::vector<const TypeInfo*>> byName;
  std::vector<const TypeInfo*> all;
};

const TypeInfo& BuildType(TypeSlot& slot) { return TypeRegistry::Get().Build(slot); }
const TypeInfo* FindType(const Object& object) { return TypeRegistry::Get().Find(object); }
const TypeInfo& TypeOf(const Object& object) {
  // The error prefers the name in the object's ClassCount; typeid's may be in the compiler's
  // encoded form.
  if (const TypeInfo* type = FindType(object)) return *type;
  ClassCount* count = object.identity().count;
  throw StateError(std::string(count ? count->name : typeid(object).name()) +
                   " is no registered type: it needs a REFLECT in its source file");
}
const TypeInfo* FindType(std::string_view name) { return TypeRegistry::Get().Find(name); }
const std::vector<const TypeInfo*>& AllTypes() { return TypeRegistry::Get().All(); }

void CheckTypes() {
  std::string faults = TypesOfOneName();
  for (const TypeInfo* type : AllTypes()) {
    for (const FieldInfo& field : type->fields) {
      // Asking for the type builds it. Catching each error here lets one run list all fields with
      // unregistered types instead of stopping at the first.
      try {
        field.type();
      } catch (const StateError& error) {
        faults += "\n" + std::string(type->fullName) + "." + std::string(field.name) + ": " + error.Message();
      }
    }
  }
  if (!faults.empty()) throw StateError("The registered types have faults:" + faults);
}

// ---- Registration ----

void AddAncestor(TypeInfo& info, const TypeSlot& slot, std::ptrdiff_t offset) {
  // An ancestor reached twice, say through a base and again by INTERFACE, keeps its first offset.
  if (!info.Is(slot)) info.ancestors.push_back({&slot, NameIn(slot.signature), offset});
}

// Takes over what the base knows, shifted by where the base lies: with the base at 16, its field
// at 8 is at 24 here. Everything goes in front of what is already listed, so the base's members
// come first even if BASE stands after a FIELD. That order lets a class's own field or method hide
// one of its base.
void SetBase(TypeInfo& info, const TypeInfo& base, std::ptrdiff_t offset) {
  info.base = &base;
  // One that the class has set itself stays.
  if (!info.converter) info.converter = base.converter;
  for (const TypeInfo::Ancestor& ancestor : base.ancestors) {
    AddAncestor(info, *ancestor.slot, ancestor.offset + offset);
  }
  // A copy, as the base's own offsets must stay as they are.
  std::vector<FieldInfo> fields = base.fields;
  for (FieldInfo& field : fields) field.offset += offset;
  info.fields.insert(info.fields.begin(), fields.begin(), fields.end());
  std::vector<MethodInfo> methods = base.methods;
  for (MethodInfo& method : methods) method.offset += offset;
  info.methods.insert(info.methods.begin(), methods.begin(), methods.end());
}

// Keeps the list sorted by value, which the binary search in EnumeratorName relies on.
void AddEnumerator(TypeInfo& info, std::string_view name, int64_t value) {
  // of two names for one value the first is the one that is written
  auto place = std::ranges::upper_bound(info.enumerators, value, {}, &Enumerator::value);
  info.enumerators.insert(place, {name, value});
}

// The reference points into a vector that the next registration may move, so use it only for the
// calls chained to this one, such as Named or InJson.
FieldInfo& AddField(TypeInfo& info, std::string_view name, TypeSlot& type, std::ptrdiff_t offset) {
  return info.fields.emplace_back(name, name, LaterType{&type}, offset);
}
FieldInfo& AddProperty(TypeInfo& info, std::string_view name, TypeSlot& type, void (*get)(void*, void*),
                       void (*set)(void*, const void*)) {
  // The offset starts at 0 because getter and setter take the class that registers them; SetBase
  // moves it for derived classes. Properties start as GeneralOnly.
  return info.fields.emplace_back(name, name, LaterType{&type}, 0, get, set).GeneralOnly();
}
void AddMethod(TypeInfo& info, std::string_view name, std::initializer_list<LaterType> parameters,
               void (*call)(void*, void* const*)) {
  info.methods.push_back({name, parameters, call});
}

void DescribeNumber(TypeInfo& info, TypeKind kind, size_t size, bool isSigned) {
  // Nothing to construct or destroy: Box zeroes the memory, and CopyValue copies these kinds by
  // their bytes.
  static constexpr Lifetime plain{[](void*) {}, [](void*) {}, nullptr};
  DescribeAs(info, kind, size, plain);
  info.isSigned = isSigned;
}

void DescribeAs(TypeInfo& info, TypeKind kind, size_t size, const Lifetime& lifetime) {
  info.kind = kind;
  info.size = size;
  // Only the address is kept, so the Lifetime must be a constant that lives on.
  info.lifetime = &lifetime;
}

void Shape<std::string>::describe(TypeInfo& info) {
  DescribeAs(info, TypeKind::Text, sizeof(std::string), lifetimeOf<std::string>);
}

void DescribeEnumeration(TypeInfo& info, size_t size, bool isSigned, bool isFlags, const char* texts) {
  DescribeNumber(info, TypeKind::Enumeration, size, isSigned);
  info.isFlags = isFlags;

  // "const char *engine::EnumeratorTexts() [E = Game::EKind, values = <(Game::EKind)-1, Game::EKind::Car,
  // ...>]"
  std::string_view rest = texts;
  constexpr std::string_view start = "values = <";
  // What follows is the list of values, up to the '>' that closes it.
  rest = rest.substr(rest.find(start) + start.size());
  int depth = 0;
  size_t begin = 0;
  int index = 0;
  // Depth counts open brackets, so commas inside them don't split. The closing '>' takes it to -1,
  // which still handles the last value and then ends the loop.
  for (size_t i = 0; i < rest.size() && depth >= 0; ++i) {
    if (rest[i] == '(' || rest[i] == '<') ++depth;
    if (rest[i] == ')' || rest[i] == '>') --depth;
    if (depth > 0 || (depth == 0 && rest[i] != ',')) continue;
    std::string_view text = rest.substr(begin, i - begin);
    int64_t value = ProbedValue(index);
    // For an unsigned type the probe -1 stands for its largest value: with one byte, -1 & 255 =
    // 255. Eight bytes keep -1, whose bits are the same, as shifting by 64 is undefined.
    if (!isSigned && size < 8) value &= (int64_t{1} << 8 * size) - 1;
    // A leading parenthesis is a cast, so no enumerator has this value. The index counts on all
    // the same, to stay in step with ProbedValue.
    if (!text.starts_with('(')) AddEnumerator(info, ShortName(text), value);
    // Skips the comma and the space after it.
    begin = i + 2;
    ++index;
  }
}

Place ListAccess::At(void* list, size_t index) const {
  auto [first, count] = elements(list);
  if (index >= count) {
    throw RangeError("no element " + std::to_string(index) + " among " + std::to_string(count));
  }
  const TypeInfo& type = element();
  // Steps by the size in the element's TypeInfo, which must therefore be the true sizeof.
  return {static_cast<char*>(first) + index * type.size, &type};
}

std::string_view ReferenceAccess::DeclaredName() const { return NameIn(declared->signature); }
const TypeInfo* ReferenceAccess::DeclaredType() const {
  // Asks before building, since BuildType would throw for an interface, which has neither a
  // describer nor a registration.
  return declared->describe || declared->registration ? &LaterType{declared}() : nullptr;
}

void ThrowOtherType(const TypeInfo& type, const TypeSlot& wanted) {
  throw ArgumentError("a " + std::string(type.fullName) + " is no " + std::string(NameIn(wanted.signature)));
}

// ---- What types know ----

bool TypeInfo::Is(const TypeSlot& ancestor) const {
  return std::ranges::find(ancestors, &ancestor, &Ancestor::slot) != ancestors.end();
}
bool TypeInfo::Is(std::string_view ancestor) const {
  return std::ranges::any_of(ancestors, [&](const Ancestor& own) {
    return own.fullName == ancestor || ShortName(own.fullName) == ancestor;
  });
}

// Fields of the bases are found as well, since SetBase copied them in.
const FieldInfo* TypeInfo::Field(std::string_view name) const {
  auto found = byName_.find(name);
  return found == byName_.end() ? nullptr : found->second;
}
const FieldInfo* TypeInfo::JsonField(std::string_view jsonName) const {
  auto found = byJsonName_.find(jsonName);
  return found == byJsonName_.end() ? nullptr : found->second;
}
const MethodInfo* TypeInfo::Method(std::string_view name) const {
  auto found = std::find_if(methods.rbegin(), methods.rend(),  // its own go before those of its base
                            [&](const MethodInfo& method) { return method.name == name; });
  return found == methods.rend() ? nullptr : &*found;
}

// A name for exactly this value goes first. Otherwise flags are taken from the highest value down,
// so joined ones go before their parts, and put in front, so the text ascends. With A = 1, B = 2,
// AB = 3 and C = 4, 7 gives "AB, C" and 5 gives "A, C". If a bit is left without a name, the whole
// value is written as a number.
std::string TypeInfo::EnumeratorName(int64_t value) const {
  auto found = std::ranges::lower_bound(enumerators, value, {}, &Enumerator::value);
  if (found != enumerators.end() && found->value == value) return std::string(found->name);
  std::string names;
  if (isFlags && value != 0) {
    int64_t rest = value;
    for (auto flag = enumerators.rbegin(); flag != enumerators.rend() && rest; ++flag) {
      if (flag->value == 0 || (rest & flag->value) != flag->value) continue;
      rest &= ~flag->value;
      names = std::string(flag->name) + (names.empty() ? "" : ", ") + names;
    }
    if (rest == 0) return names;
  }
  return isSigned ? std::to_string(value) : std::to_string(uint64_t(value));
}

// Joins the parts with |: with A = 1 and C = 4, "A, C" gives 5, and so does "A, 4". Case counts.
std::optional<int64_t> TypeInfo::EnumeratorValue(std::string_view name) const {
  int64_t value = 0;
  while (true) {
    std::string_view part = name.substr(0, name.find(','));
    while (part.starts_with(' ')) part.remove_prefix(1);
    while (part.ends_with(' ')) part.remove_suffix(1);
    auto found = std::ranges::find(enumerators, part, &Enumerator::name);
    int64_t number = 0;
    if (found != enumerators.end()) {
      number = found->value;
    } else {
      auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
      // The number must fill the whole part, so "12x" fails, and so does an empty part, as in
      // "A,".
      if (error != std::errc() || end != part.data() + part.size()) return std::nullopt;
    }
    value |= number;
    size_t comma = name.find(',');
    if (comma == name.npos) return value;
    name.remove_prefix(comma + 1);
  }
}

// ---- Places ----

Place PlaceOf(const Object& object) {
  // The cast to void* gives the start of the complete object, even if the reference is to a base
  // that lies further in. Offsets in a TypeInfo count from there.
  return {const_cast<void*>(dynamic_cast<const void*>(&object)), &TypeOf(object)};
}

// One step is enough: what a reference holds is a place of kind Object, never another reference.
Place Target(Place place) {
  if (!place || place.type->kind != TypeKind::Reference) return place;
  const Object* object = place.type->reference->get(place.address);
  return object ? PlaceOf(*object) : Place();
}

// The place must be of kind Reference. Whether the object fits is read from its ancestors, so an
// interface counts only if its class or a base registered it with INTERFACE. On false the
// reference keeps what it held.
bool SetReference(Place reference, Object* object) {
  const ReferenceAccess& access = *reference.type->reference;
  if (!object) {
    access.set(reference.address, nullptr, nullptr);
    return true;
  }
  Place target = PlaceOf(*object);
  auto declared = std::ranges::find(target.type->ancestors, access.declared, &TypeInfo::Ancestor::slot);
  if (declared == target.type->ancestors.end()) return false;
  // A Ref<T> holds a T*, and a base or interface may lie further in: with the declared type at 16,
  // it gets the object's address plus 16.
  access.set(reference.address, object, static_cast<char*>(target.address) + declared->offset);
  return true;
}

void ForEachEntry(Place map, const std::function<void(Place key, Place value)>& visit) {
  const MapAccess& access = *map.type->map;
  struct Context {
    const MapAccess& access;
    const std::function<void(Place, Place)>& visit;
  } context{access, visit};
  // The table takes a plain function, which can't capture, so the visitor travels through the
  // context pointer. Keys lose their const only to fit into a Place; don't write to them.
  access.visit(map.address, &context, [](void* context, const void* key, void* value) {
    auto& [access, visit] = *static_cast<Context*>(context);
    visit({const_cast<void*>(key), &access.key()}, {value, &access.value()});
  });
}

// Both places must have the same type, as only that of `to` is looked at, and must be different
// values: lists and maps empty `to` before they read `from`. After a false, `to` may be partly
// filled.
bool CopyValue(Place to, Place from) {
  const TypeInfo& type = *to.type;
  // Relies on the order of TypeKind: all up to Enumeration are plain bytes.
  if (type.kind <= TypeKind::Enumeration) {
    std::memcpy(to.address, from.address, type.size);
    return true;
  }
  if (type.lifetime && type.lifetime->copy) {
    type.lifetime->copy(to.address, from.address);
    return true;
  }
  bool copied = true;
  if (type.list) {
    size_t size = type.list->Size(from.address);
    if (type.list->renew) type.list->renew(to.address, size);
    // Sizes agree here: either the list was just renewed to this size, or it is an array, whose
    // size belongs to its type.
    for (size_t i = 0; i < size && copied; ++i) {
      copied = CopyValue(type.list->At(to.address, i), type.list->At(from.address, i));
    }
  } else if (type.map) {
    type.map->clear(to.address);
    ForEachEntry(from, [&](Place key, Place value) {
      // The walk can't be stopped, so after a failure the remaining entries are passed over, and
      // their keys aren't added.
      copied = copied && CopyValue({type.map->add(to.address, key.address), value.type}, value);
    });
  } else if (type.optional) {
    void* inner = type.optional->get(from.address);
    if (!inner) {
      type.optional->reset(to.address);
    } else {
      const TypeInfo& value = type.optional->value();
      copied = CopyValue({type.optional->emplace(to.address), &value}, {inner, &value});
    }
  } else {
    // Ends here for objects, and for records that can't be assigned.
    copied = false;
  }
  return copied;
}

void ForEachReference(Place value, const std::function<void(Place reference)>& visit) {
  const TypeInfo& type = *value.type;
  switch (type.kind) {
    case TypeKind::Reference:
      visit(value);
      break;
    case TypeKind::Record:
    case TypeKind::Object:
      for (const FieldInfo& field : type.fields) {
        // A property has no address inside the object; its getter only gives out a value.
        if (field.IsProperty()) continue;
        ForEachReference({static_cast<char*>(value.address) + field.offset, &field.type()}, visit);
      }
      break;
    case TypeKind::List: {
      const TypeInfo& element = type.list->element();
      // Judges by the element's type, so that a long list of numbers isn't walked. It relies on
      // the order of TypeKind.
      if (element.kind < TypeKind::List) break;  // numbers and texts
      for (size_t i = 0, size = type.list->Size(value.address); i < size; ++i) {
        ForEachReference(type.list->At(value.address, i), visit);
      }
      break;
    }
    case TypeKind::Map:
      // Only the values of a map are searched, not its keys.
      ForEachEntry(value, [&](Place, Place inner) { ForEachReference(inner, visit); });
      break;
    case TypeKind::Optional:
      if (void* inner = type.optional->get(value.address)) {
        ForEachReference({inner, &type.optional->value()}, visit);
      }
      break;
    default:
      break;
  }
}

// Copies the low bytes and then widens the sign: an int8_t of -2 is read as 0xFE, moved up by 56
// bits and back down, which fills the upper bits with ones. An unsigned 64-bit value above the
// signed range comes out negative, with the same bits.
int64_t GetWhole(Place place) {
  uint64_t bits = 0;
  size_t size = place.type->size;
  std::memcpy(&bits, place.address, size);  // the low bytes come first
  if (!place.type->isSigned || size == sizeof(bits)) return int64_t(bits);
  int unused = 64 - 8 * int(size);
  return int64_t(bits << unused) >> unused;
}

bool SetWhole(Place place, int64_t value) {
  size_t size = place.type->size;
  if (place.type->kind == TypeKind::Boolean && value != 0 && value != 1) return false;
  // One signed byte has the range 1 << 7, so -128 to 127 fit; an unsigned one has 1 << 8, so 0 to
  // 255. Eight bytes take any value, and the shift would overflow for them.
  if (size < sizeof(value)) {
    int64_t range = int64_t{1} << (8 * size - place.type->isSigned);
    if (value >= range || value < (place.type->isSigned ? -range : 0)) return false;
  }
  std::memcpy(place.address, &value, size);
  return true;
}

std::string KeyText(Place key) {
  if (key.type->kind == TypeKind::Text) return *static_cast<const std::string*>(key.address);
  return key.type->EnumeratorName(GetWhole(key));  // which is the number where there are no names
}

bool ReadKey(Place key, std::string_view text) {
  if (key.type->kind == TypeKind::Text) {
    *static_cast<std::string*>(key.address) = text;
    return true;
  }
  std::optional<int64_t> value = key.type->EnumeratorValue(text);
  // A number that is too large for the key's type fails here: "300" for a uint8_t.
  return value && SetWhole(key, *value);
}

// Objects have no lifetime, nor have records without a default constructor, so those are refused.
Box::Box(const TypeInfo& type) : type_(&type) {
  if (!type.lifetime)
    throw ArgumentError("no value of " + std::string(type.fullName) + " can be made by itself");
  const Lifetime& lifetime = *type.lifetime;
  void* memory = std::memset(::operator new(type.size), 0, type.size);  // which is all that numbers need
  try {
    // If the constructor throws, there is no value to destroy, so only the memory is freed.
    lifetime.construct(memory);
  } catch (...) {
    ::operator delete(memory);
    throw;
  }
  // The last copy of the box destroys the value and then frees its memory. The deleter refers to
  // the Lifetime, which must outlive it.
  value_ = {memory, [&lifetime](void* value) {
              lifetime.destroy(value);
              ::operator delete(value);
            }};
}

void Call(Object& object, std::string_view method, std::span<void* const> arguments) {
  Place self = PlaceOf(object);
  const MethodInfo* info = self.type->Method(method);
  if (!info) throw KeyError(std::string(self.type->name) + " has no method " + std::string(method));
  if (info->parameters.size() != arguments.size()) {
    throw ArgumentError(std::string(self.type->name) + "." + std::string(method) + " takes " +
                        std::to_string(info->parameters.size()) + " arguments, not " +
                        std::to_string(arguments.size()));
  }
  // Only the number of arguments was checked: each pointer must lead to a value of exactly its
  // parameter's type. The offset leads to the class that registered the method, as `call` casts to
  // that one. A result is dropped.
  info->call(static_cast<char*>(self.address) + info->offset, arguments.data());
}

}  // namespace engine
