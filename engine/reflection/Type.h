// Types that know themselves: one registration a type, in its source file.
//
//   class CarStage : public CarPart { int level = 0; ... REFLECTED(CarStage); };               in the header
//
//   REFLECT(CarStage) { BASE(CarPart); FIELD(level); FIELD(_price).InJson("price"); METHOD(Apply); }
//
// It serves both JSON serializers, templates, member paths and creation by name. Enumerations know their
// names without a word; see ENUM for the exceptions.
#pragma once

#include <atomic>
#include <bit>
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/core/Object.h"

namespace engine::json {
class Converter;
}

namespace engine {

template <class K, class V>
class Map;
struct TypeInfo;

struct TypeSlot;

/// Names a type: &TypeOf<Garage>.
using TypeGetter = const TypeInfo& (*)();

/// The same for a type that is built when it is first asked for, because types name each other in circles.
struct LaterType {
  TypeSlot* slot;
  const TypeInfo& operator()() const;
};

/// A value somewhere, and what it is.
struct Place {
  void* address = nullptr;
  const TypeInfo* type = nullptr;
  explicit operator bool() const { return address != nullptr; }
};

enum class TypeKind : uint8_t {
  Boolean,
  Whole,
  Real,
  Enumeration,
  Text,
  List,
  Map,
  Optional,
  Reference,  // a Ref
  Record,     // a plain value with fields
  Object      // a class that is held in a Ref
};

/// Which serializers write a member.
enum class Stored : uint8_t { Always, GeneralOnly, Never };

/// A field or a property.
struct FieldInfo {
  std::string_view name;      // in code, in saves and in member paths
  std::string_view jsonName;  // in general JSON
  LaterType type;
  std::ptrdiff_t offset = 0;                              // of a property: where its class lies in the object
  void (*get)(void* owner, void* value) = nullptr;        // only of a property
  void (*set)(void* owner, const void* value) = nullptr;  // unset in one that can only be read
  Stored stored = Stored::Always;
  const json::Converter* converter = nullptr;

  bool IsProperty() const { return get != nullptr; }

  // ---- For registrations: FIELD(weight).Named("weightLevel") ----
  FieldInfo& Named(std::string_view other) { return name = jsonName = other, *this; }
  /// The name in general JSON alone.
  FieldInfo& InJson(std::string_view other) { return jsonName = other, *this; }
  /// Neither serializer writes or reads it; member paths find it.
  FieldInfo& NotStored() { return stored = Stored::Never, *this; }
  FieldInfo& GeneralOnly() { return stored = Stored::GeneralOnly, *this; }
  /// For general JSON. The converter must live on.
  FieldInfo& With(const json::Converter& own) { return converter = &own, *this; }
};

/// What content may call by name.
struct MethodInfo {
  std::string_view name;
  std::vector<LaterType> parameters;
  void (*call)(void* owner, void* const* arguments);  // each points to a value of its parameter's type
  std::ptrdiff_t offset = 0;
};

struct Enumerator {
  std::string_view name;
  int64_t value;
};

// How the elements of a value are reached.
struct ListAccess {
  struct Elements {
    void* first;
    size_t count;
  };
  LaterType element;
  Elements (*elements)(void* list);         // they lie side by side
  void (*renew)(void* list, size_t count);  // with so many new elements; unset for an array of fixed size

  size_t Size(const void* list) const { return elements(const_cast<void*>(list)).count; }
  /// RangeError beyond the end.
  Place At(void* list, size_t index) const;
};
struct MapAccess {
  LaterType key, value;
  void (*visit)(void* map, void* context, void (*entry)(void* context, const void* key, void* value));
  void* (*find)(void* map, const void* key);  // null when there is none
  void* (*add)(void* map, const void* key);   // finds it, or adds it with an empty value
  void (*clear)(void* map);
};
struct OptionalAccess {
  LaterType value;
  void* (*get)(void* optional);  // null when there is none
  void* (*emplace)(void* optional);
  void (*reset)(void* optional);
};
struct ReferenceAccess {
  TypeSlot* declared;
  Object* (*get)(const void* reference);
  void (*set)(void* reference, Object* object, void* asDeclared);

  // The class or interface that it may hold. An interface has no type of its own.
  std::string_view DeclaredName() const;
  const TypeInfo* DeclaredType() const;
};

/// What JSON holds in place of a value: a text for a date.
struct StandIn {
  LaterType type;
  bool (*get)(const void* value, void* standIn);  // false for a value that has none: it is written as it is
  void (*set)(void* value, const void* standIn);  // throws for one that means nothing
};

/// How values of a type begin and end. Objects have none: they are made by `make`.
struct Lifetime {
  void (*construct)(void* at);
  void (*destroy)(void* at);
  void (*copy)(void* to, const void* from);  // unset for what CopyValue copies part by part, or not at all
};

struct TypeInfo {
  TypeKind kind = TypeKind::Record;
  std::string_view name;      // "CarStage"
  std::string_view fullName;  // "Ortavia::Velodash::CarStage"
  std::string_view module;    // "Velodash": the part of the program that it was built in
  size_t size = 0;
  bool isSigned = false;  // of a whole number or an enumeration

  const TypeInfo* base = nullptr;
  std::vector<FieldInfo> fields;  // in the order of registration, those of the base first
  std::vector<MethodInfo> methods;
  std::vector<Enumerator> enumerators;  // by value
  bool isFlags = false;                 // an enumeration with an operator | of its own

  const ListAccess* list = nullptr;
  const MapAccess* map = nullptr;
  const OptionalAccess* optional = nullptr;
  const ReferenceAccess* reference = nullptr;

  // Short forms for people: Vec3 as [0, 1, 2], a date as a text.
  bool isTuple = false;
  const StandIn* standIn = nullptr;
  const json::Converter* converter = nullptr;  // also of the classes that derive from it

  const Lifetime* lifetime = nullptr;
  Ref<Object> (*make)() = nullptr;  // unset for what is abstract, or needs arguments
  void (*beforeWrite)(void* object) = nullptr;
  void (*afterRead)(void* object) = nullptr;
  void (*refuseFaults)(const void* object) = nullptr;
  bool (*uses)(const void* object, std::string_view field) = nullptr;  // "": the object itself

  /// The type itself, one of its bases, or an interface that it offers.
  template <class T>
  bool Is() const;
  bool Is(const TypeSlot& ancestor) const;
  /// By short or full name, also of a class whose header isn't included.
  bool Is(std::string_view ancestor) const;

  /// Null when there is none.
  const FieldInfo* Field(std::string_view name) const;
  const FieldInfo* JsonField(std::string_view jsonName) const;
  const MethodInfo* Method(std::string_view name) const;

  /// "Common"; "A, B" for joined flags; the number when it has no name.
  std::string EnumeratorName(int64_t value) const;
  /// From any of these.
  std::optional<int64_t> EnumeratorValue(std::string_view name) const;

  struct Ancestor {
    const TypeSlot* slot;
    std::string_view fullName;
    std::ptrdiff_t offset;  // where it lies in the object
  };
  std::vector<Ancestor> ancestors;  // itself, bases and interfaces
  std::vector<std::string_view> aliases;

 private:
  friend struct TypeRegistry;
  friend struct Reflection;
  const std::type_info* cppType_ = nullptr;
  std::unordered_map<std::string_view, const FieldInfo*> byName_, byJsonName_;
};

/// Types that nobody registered throw a StateError that names them.
template <class T>
const TypeInfo& TypeOf();
const TypeInfo& TypeOf(const Object& object);    // what it really is
const TypeInfo* FindType(const Object& object);  // null when nobody registered it

/// By any end of its full name that starts at a namespace or class: "Garage", "Ortavia.Velodash.Garage",
/// "Ortavia.Velodash.Garage, Velodash", with dots or colons; or by an alias. Null when there is none;
/// KeyError when the name fits several.
const TypeInfo* FindType(std::string_view name);

/// All registered classes and records, by full name.
const std::vector<const TypeInfo*>& AllTypes();

/// Throws a StateError that lists types with the same full name, and fields of types that nobody registered.
/// The first of these stops the first use of any type too.
void CheckTypes();

/// An object as what it really is.
Place PlaceOf(const Object& object);
template <class T>
  requires(!std::derived_from<T, Object>)
Place PlaceOf(const T& value) {
  return {const_cast<T*>(&value), &TypeOf<T>()};
}

/// The object inside, when the place is a reference to one; else the place itself. Empty for an unset
/// reference.
Place Target(Place place);
/// Lets a reference hold an object, or nothing. False when the object is no such class or interface.
bool SetReference(Place reference, Object* object);
/// Makes a value like another one of its type. False when something in it can't be copied.
bool CopyValue(Place to, Place from);
void ForEachEntry(Place map, const std::function<void(Place key, Place value)>& visit);
/// Every reference in a value, its records, lists and maps; not those in the objects behind them.
void ForEachReference(Place value, const std::function<void(Place reference)>& visit);

/// Whole numbers, enumerators and booleans of every size. Writing is refused when the number doesn't fit.
int64_t GetWhole(Place place);
bool SetWhole(Place place, int64_t value);

/// A whole number, a text or an enumerator, as the key of a map is written: "7", "gold", "Car".
std::string KeyText(Place key);
/// False for a text that isn't one.
bool ReadKey(Place key, std::string_view text);

/// A value of a type that is known only at run time, as its constructor sets it. Copies share it.
class Box {
 public:
  explicit Box(const TypeInfo& type);
  Place place() const { return {value_.get(), type_}; }
  template <class T>
  T& As() const;

 private:
  std::shared_ptr<void> value_;
  const TypeInfo* type_;
};

/// Calls a registered method; KeyError when there is none, ArgumentError for the wrong number of arguments.
void Call(Object& object, std::string_view method, std::span<void* const> arguments = {});

// ---- Registration. The templates are thin; the work is done once, in Type.cpp. ----

using Describer = void (*)(TypeInfo& info);

/// One a class or record, made before main by REFLECT.
struct Registration {
  Registration(TypeSlot& slot, const std::type_info& cppType, Describer describe, const char* file);
  TypeSlot& slot;
  const std::type_info& cppType;
  Describer describe;
  const char* file;
  const Registration* next;
};

/// Stands for a type, also for one that is only declared, or hidden in a file: its address tells them apart.
struct TypeSlot {
  const char* signature;  // the compiler's text, with the full name
  Describer describe;     // unset for a class, which has a registration, and for an interface
  std::atomic<const TypeInfo*> info = nullptr;
  const Registration* registration = nullptr;
};
template <class T>
struct Shape;
template <class T>
constexpr const char* TypeSignature() {
  return __PRETTY_FUNCTION__;
}
template <class T>
inline constinit TypeSlot typeSlot{TypeSignature<T>(), Shape<T>::describe};

const TypeInfo& BuildType(TypeSlot& slot);
[[noreturn]] void ThrowOtherType(const TypeInfo& type, const TypeSlot& wanted);

inline const TypeInfo& LaterType::operator()() const {
  const TypeInfo* info = slot->info.load(std::memory_order_acquire);
  return info ? *info : BuildType(*slot);
}

void SetBase(TypeInfo& info, const TypeInfo& base, std::ptrdiff_t offset);
void AddAncestor(TypeInfo& info, const TypeSlot& slot, std::ptrdiff_t offset);
void AddEnumerator(TypeInfo& info, std::string_view name, int64_t value);
FieldInfo& AddField(TypeInfo& info, std::string_view name, TypeSlot& type, std::ptrdiff_t offset);
FieldInfo& AddProperty(TypeInfo& info, std::string_view name, TypeSlot& type, void (*get)(void*, void*),
                       void (*set)(void*, const void*));
void AddMethod(TypeInfo& info, std::string_view name, std::initializer_list<LaterType> parameters,
               void (*call)(void*, void* const*));

/// Where a base lies in an object; there is no arithmetic on types, so it takes an address that nobody reads.
template <class T, class B>
std::ptrdiff_t OffsetOf() {
  static_assert(requires(int B::* member) { static_cast<int T::*>(member); }, "virtual bases have no offset");
  constexpr uintptr_t anywhere = 0x10000;
  return reinterpret_cast<uintptr_t>(static_cast<B*>(reinterpret_cast<T*>(anywhere))) - anywhere;
}

template <class T>
std::type_identity<T> WithoutOptional(std::type_identity<T>);
template <class T>
std::type_identity<T> WithoutOptional(std::type_identity<std::optional<T>>);

template <class T>
struct TypeBuilder {
  using Type = T;
  TypeInfo& info;

  template <class Member, class Class>
  FieldInfo& Field(std::string_view name, Member Class::* member) {
    Member T::* own = member;  // from a base, perhaps
    return AddField(info, name, typeSlot<Member>, std::bit_cast<std::ptrdiff_t>(own));
  }
  template <auto getter, auto setter = nullptr>
  FieldInfo& Property(std::string_view name) {
    using Value = std::remove_cvref_t<decltype((std::declval<T&>().*getter)())>;
    void (*set)(void*, const void*) = nullptr;
    if constexpr (!std::is_null_pointer_v<decltype(setter)>) {
      set = [](void* owner, const void* value) {
        (static_cast<T*>(owner)->*setter)(*static_cast<const Value*>(value));
      };
    }
    auto get = [](void* owner, void* value) {
      *static_cast<Value*>(value) = (static_cast<T*>(owner)->*getter)();
    };
    return AddProperty(info, name, typeSlot<Value>, get, set);
  }
  template <auto method>
  void Method(std::string_view name) {
    AddOverload<method>(name, method);
  }
  template <class B>
  void Base() {
    SetBase(info, TypeOf<B>(), OffsetOf<T, B>());
  }
  template <class I>
  void Interface() {
    AddAncestor(info, typeSlot<I>, OffsetOf<T, I>());
  }
  /// An old name, which FindType still knows.
  void Alias(std::string_view name) { info.aliases.push_back(name); }
  /// A record that people write as a list of its fields.
  void AsTuple() { info.isTuple = true; }
  /// JSON holds another value in place of this one. Both are closures without captures:
  ///   type.WrittenAs([](const Guid& id) { return id.ToText(); }, [](const std::string& text) { ... });
  /// The first may give an optional, and nothing for a value that has no such form.
  template <class To, class From>
  void WrittenAs(To, From) {
    static_assert(std::is_empty_v<To> && std::is_empty_v<From>);
    using Result = std::invoke_result_t<To, const T&>;
    using Other = typename decltype(WithoutOptional(std::type_identity<Result>()))::type;
    static constexpr StandIn standIn{{&typeSlot<Other>},
                                     [](const void* value, void* other) {
                                       std::optional<Other> result = To()(*static_cast<const T*>(value));
                                       if (result) *static_cast<Other*>(other) = std::move(*result);
                                       return result.has_value();
                                     },
                                     [](void* value, const void* other) {
                                       *static_cast<T*>(value) = From()(*static_cast<const Other*>(other));
                                     }};
    info.standIn = &standIn;
  }
  /// For general JSON; a field's own goes first. It must live on.
  void With(const json::Converter& converter) { info.converter = &converter; }
  void Value(std::string_view name, T value) { AddEnumerator(info, name, int64_t(value)); }

 private:
  template <auto method, class R, class Class, class... Args>
  void AddOverload(std::string_view name, R (Class::*)(Args...)) {
    AddCall<method, std::remove_cvref_t<Args>...>(name, std::index_sequence_for<Args...>());
  }
  template <auto method, class R, class Class, class... Args>
  void AddOverload(std::string_view name, R (Class::*)(Args...) const) {
    AddCall<method, std::remove_cvref_t<Args>...>(name, std::index_sequence_for<Args...>());
  }
  template <auto method, class... Args, size_t... i>
  void AddCall(std::string_view name, std::index_sequence<i...>) {
    AddMethod(info, name, {{&typeSlot<Args>}...}, [](void* owner, [[maybe_unused]] void* const* arguments) {
      (void)(static_cast<T*>(owner)->*method)(*static_cast<Args*>(arguments[i])...);
    });
  }
};

template <class T>
inline constexpr Lifetime lifetimeInParts{[](void* at) { ::new (at) T(); },
                                          [](void* at) { static_cast<T*>(at)->~T(); }, nullptr};
template <class T>
inline constexpr Lifetime lifetimeOf{
    lifetimeInParts<T>.construct, lifetimeInParts<T>.destroy,
    [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }};

struct Reflection {  // a friend of every reflected class
  template <class T, void (*describe)(TypeBuilder<T>&)>
  static void Fill(TypeInfo& info) {
    info.size = sizeof(T);
    if constexpr (std::derived_from<T, Object>) {
      info.kind = TypeKind::Object;
      info.cppType_ = &typeid(T);
      AddAncestor(info, typeSlot<Object>, OffsetOf<T, Object>());
      if constexpr (std::default_initializable<T>) info.make = [] { return Ref<Object>(New<T>()); };
    } else if constexpr (std::default_initializable<T> && std::is_copy_assignable_v<T>) {
      info.lifetime = &lifetimeOf<T>;
    } else if constexpr (std::default_initializable<T>) {
      info.lifetime = &lifetimeInParts<T>;
    }
    if constexpr (requires(T& object) { object.BeforeWrite(); }) {
      info.beforeWrite = [](void* object) { static_cast<T*>(object)->BeforeWrite(); };
    }
    if constexpr (requires(T& object) { object.AfterRead(); }) {
      info.afterRead = [](void* object) { static_cast<T*>(object)->AfterRead(); };
    }
    if constexpr (requires(const T& object) { object.RefuseFaults(); }) {
      info.refuseFaults = [](const void* object) { static_cast<const T*>(object)->RefuseFaults(); };
    }
    if constexpr (requires(const T& object) { object.Uses(std::string_view()); }) {
      info.uses = [](const void* object, std::string_view field) {
        return static_cast<const T*>(object)->Uses(field);
      };
    }
    TypeBuilder<T> type{info};
    describe(type);
  }
  template <class T>
  static Registration Register(const char* file) {
    return {typeSlot<T>, typeid(T), &Fill<T, &T::Describe>, file};
  }
  template <class T, void (*describe)(TypeBuilder<T>&)>
  static Registration RegisterPublic(const char* file) {
    return {typeSlot<T>, typeid(T), &Fill<T, describe>, file};
  }

  /// How a type is described where it is used: only templates describe themselves there.
  template <class T>
  static constexpr Describer Here() {
    if constexpr (requires { requires std::same_as<typename T::DescribedHere, T>; }) {
      return &Fill<T, &T::Describe>;
    } else {
      return nullptr;
    }
  }

  template <class T>
  static void SetReference(void* reference, Object* object, void* asDeclared) {
    if (object) object->identity().Keep();
    *static_cast<Ref<T>*>(reference) =
        object ? Ref<T>(static_cast<T*>(asDeclared), &object->identity()) : Ref<T>();
  }
};

template <class T>
struct Shape {
  static constexpr Describer describe = Reflection::Here<T>();
};

template <class T>
const TypeInfo& TypeOf() {
  return LaterType{&typeSlot<T>}();
}

/// Of an enumerator, as TypeInfo::EnumeratorName gives it.
template <class E>
  requires std::is_enum_v<E>
std::string NameOf(E value) {
  return TypeOf<E>().EnumeratorName(int64_t(value));
}

template <class T>
bool TypeInfo::Is() const {
  return Is(typeSlot<T>);
}

template <class T>
T& Box::As() const {
  if (type_ != &TypeOf<T>()) ThrowOtherType(*type_, typeSlot<T>);
  return *static_cast<T*>(value_.get());
}

}  // namespace engine

/// In the class. It leaves the access as it was.
#define REFLECTED(Type)               \
  friend struct ::engine::Reflection; \
  static void Describe(::engine::TypeBuilder<Type>& type)

/// In the class's source file, before the braces that list its members.
#define REFLECT(Type)                                               \
  static const ::engine::Registration REFLECTION_NAME(reflected_) = \
      ::engine::Reflection::Register<Type>(__FILE__);               \
  void Type::Describe([[maybe_unused]] ::engine::TypeBuilder<Type>& type)

/// The same for a type whose header knows nothing of it and whose members are public.
#define REFLECT_PUBLIC(Type) REFLECT_PUBLIC_AS(Type, REFLECTION_NAME(Describe_), REFLECTION_NAME(reflected_))
#define REFLECT_PUBLIC_AS(Type, describe, registered)                  \
  static void describe(::engine::TypeBuilder<Type>& type);             \
  static const ::engine::Registration registered =                     \
      ::engine::Reflection::RegisterPublic<Type, &describe>(__FILE__); \
  static void describe([[maybe_unused]] ::engine::TypeBuilder<Type>& type)

/// A template lists its members in the class, as no source file knows all that it is made for.
#define REFLECTED_TEMPLATE(Type)      \
  friend struct ::engine::Reflection; \
  using DescribedHere = Type;         \
  static void Describe([[maybe_unused]] ::engine::TypeBuilder<Type>& type)

/// Enumerators are found by themselves up to 127, and beyond it the single bits. One that has others, or two
/// names for one value, lists them all in a source file: ENUM(EProductName) { VALUE(SoftSmall); VALUE(Car); }
#define ENUM(Type) REFLECT_PUBLIC(Type)
#define VALUE(name) type.Value(#name, REFLECTED_SELF::name)

#define FIELD(name) type.Field(#name, &REFLECTED_SELF::name)
/// Speed() and SetSpeed(value).
#define PROPERTY(name) type.template Property<&REFLECTED_SELF::name, &REFLECTED_SELF::Set##name>(#name)
/// Speed() alone.
#define READ_ONLY(name) type.template Property<&REFLECTED_SELF::name>(#name)
#define METHOD(name) type.template Method<&REFLECTED_SELF::name>(#name)
#define BASE(Type) type.template Base<Type>()
#define INTERFACE(Type) type.template Interface<Type>()
#define ALIAS(name) type.Alias(name)

#define REFLECTED_SELF std::remove_reference_t<decltype(type)>::Type
#define REFLECTION_NAME(prefix) REFLECTION_JOIN(prefix, __LINE__)
#define REFLECTION_JOIN(a, b) REFLECTION_JOIN_(a, b)
#define REFLECTION_JOIN_(a, b) a##b

#include "engine/reflection/Shapes.h"
