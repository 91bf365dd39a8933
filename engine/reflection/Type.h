// Types that know themselves: one registration a type, in its source file.
//
//   class CarStage : public CarPart { int level; ... REFLECTED(CarStage); };
//
//   REFLECT(CarStage) { BASE(CarPart); FIELD(level); FIELD(weight).Named("weightLevel"); METHOD(Apply); }
#pragma once

#include <bit>
#include <charconv>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

struct TypeInfo;
using TypeGetter = const TypeInfo& (*)();  // a getter, because types name each other in circles

/// A value somewhere in an object.
struct Place {
  void* address = nullptr;
  const TypeInfo* type = nullptr;
};

struct FieldInfo {
  std::string_view name;
  std::ptrdiff_t offset;
  TypeGetter type;

  FieldInfo& Named(std::string_view other) {
    name = other;
    return *this;
  }
};

struct MethodInfo {
  std::string_view name;
  void (*call)(void* object);
};

struct TypeInfo {
  std::string_view name;      // "CarStage"
  std::string_view fullName;  // "Velodash::CarStage"
  TypeGetter base = nullptr;
  void* (*toBase)(void*) = nullptr;
  std::vector<FieldInfo> fields;  // in the order of registration
  std::vector<MethodInfo> methods;
  Ref<Object> (*make)() = nullptr;
  Place (*element)(void* list, size_t index) = nullptr;
  Place (*target)(void* reference) = nullptr;  // the object, as the type that it really is

  bool Is(std::string_view ancestor) const;
};

template <class T>
const TypeInfo& TypeOf();
const TypeInfo& TypeOf(const Object& object);
const TypeInfo* FindType(std::string_view shortOrFullName);

/// "slots[1].part.power", from this value on.
Place Find(Place from, std::string_view path);
Place PlaceOf(Object& object);
void Call(Object& object, std::string_view method);

template <class T>
T& Get(Object& object, std::string_view path) {
  Place place = Find(PlaceOf(object), path);
  if (place.type != &TypeOf<T>()) {
    throw ArgumentError(std::string(path) + " is a " + std::string(place.type->fullName) + ", no " +
                        std::string(FullName<T>()));
  }
  return *static_cast<T*>(place.address);
}

// ---- Registration. The templates are thin: one body in engine.cpp does the work. ----

FieldInfo& AddField(TypeInfo& info, std::string_view name, std::ptrdiff_t offset, TypeGetter type);
void AddMethod(TypeInfo& info, std::string_view name, void (*call)(void* object));

template <class T>
struct TypeBuilder {
  using Type = T;
  TypeInfo& info;

  template <class Member, class Class>
  FieldInfo& Field(std::string_view name, Member Class::* member) {
    Member T::* own = member;  // from a base, perhaps
    return AddField(info, name, std::bit_cast<std::ptrdiff_t>(own), &TypeOf<Member>);
  }
  template <auto method>
  void Method(std::string_view name) {
    AddMethod(info, name, [](void* object) { (static_cast<T*>(object)->*method)(); });
  }
  template <class B>
  void Base() {
    info.base = &TypeOf<B>;
    info.toBase = [](void* object) -> void* { return static_cast<B*>(static_cast<T*>(object)); };
  }
};

struct Reflection {  // a friend of every reflected class
  template <class T>
  static void Describe(TypeInfo& info) {
    if constexpr (requires(TypeBuilder<T>& type) { T::Describe(type); }) {
      TypeBuilder<T> type{info};
      T::Describe(type);
    }
    if constexpr (std::derived_from<T, Object> && std::default_initializable<T>) {
      info.make = [] { return Ref<Object>(New<T>()); };
    }
  }
};

template <class T>
struct Shape {
  static void Fill(TypeInfo& info) {
    if constexpr (std::is_class_v<T>) Reflection::Describe<T>(info);
  }
};
template <class T>
struct Shape<std::vector<T>> {
  static void Fill(TypeInfo& info) {
    info.element = [](void* list, size_t index) {
      return Place{&static_cast<std::vector<T>*>(list)->at(index), &TypeOf<T>()};
    };
  }
};
template <class T>
struct Shape<Ref<T>> {
  static void Fill(TypeInfo& info) {
    info.target = [](void* reference) {
      Object* object = static_cast<Ref<T>*>(reference)->object();
      return object ? PlaceOf(*object) : Place();
    };
  }
};

const TypeInfo& BuildType(const TypeInfo*& type, std::string_view fullName, void (*fill)(TypeInfo&));
bool RegisterType(std::string_view fullName, const std::type_info& cppType, TypeGetter type);

template <class T>
const TypeInfo& TypeOf() {
  static const TypeInfo* type = nullptr;
  return type ? *type : BuildType(type, FullName<T>(), &Shape<T>::Fill);
}

}  // namespace engine

#define REFLECTED(Type)                                    \
  friend struct ::engine::Reflection;                      \
  static void Describe(::engine::TypeBuilder<Type>& type); \
  static const bool registered_

#define REFLECT(Type)                                                                            \
  const bool Type::registered_ =                                                                 \
      ::engine::RegisterType(::engine::FullName<Type>(), typeid(Type), &::engine::TypeOf<Type>); \
  void Type::Describe([[maybe_unused]] ::engine::TypeBuilder<Type>& type)

/// A template registers itself, inside the class.
#define REFLECTED_TEMPLATE(Type)      \
  friend struct ::engine::Reflection; \
  static void Describe(::engine::TypeBuilder<Type>& type)

#define REFLECTED_SELF std::remove_reference_t<decltype(type)>::Type
#define FIELD(name) type.Field(#name, &REFLECTED_SELF::name)
#define METHOD(name) type.Method<&REFLECTED_SELF::name>(#name)
#define BASE(Type) type.Base<Type>()
