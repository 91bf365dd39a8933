// How numbers, texts, enumerations, lists, maps, optionals and references describe themselves.
#pragma once

#include "engine/reflection/Type.h"

namespace engine {

template <class T>
void DescribeAs(TypeInfo& info, TypeKind kind) {
  info.kind = kind;
  info.size = sizeof(T);
  info.lifetime = &lifetimeOf<T>;
}

template <class T>
  requires std::is_arithmetic_v<T>
struct Shape<T> {
  static void describe(TypeInfo& info) {
    DescribeAs<T>(info, std::same_as<T, bool>         ? TypeKind::Boolean
                        : std::is_floating_point_v<T> ? TypeKind::Real
                                                      : TypeKind::Whole);
    info.isSigned = std::is_signed_v<T>;
  }
};

template <>
struct Shape<std::string> {
  static void describe(TypeInfo& info) { DescribeAs<std::string>(info, TypeKind::Text); }
};

// ---- Enumerations: the compiler's own text names the enumerators among the values that it is asked for ----

/// Up to 127, then single bits.
template <class E>
constexpr E ProbedEnumerator(int index) {
  constexpr int first = std::is_signed_v<std::underlying_type_t<E>> ? -1 : 0;
  int value = first + index;
  return E(value < 128 ? std::underlying_type_t<E>(value)
                       : std::underlying_type_t<E>(uint64_t{1} << (value - 128 + 7)));
}
template <class E>
constexpr int probedEnumerators = 129 - std::is_unsigned_v<std::underlying_type_t<E>> +
                                  std::max(0, std::numeric_limits<std::underlying_type_t<E>>::digits - 7);

template <class E, E... values>
const char* EnumeratorTexts() {
  return __PRETTY_FUNCTION__;
}
template <class E, int... i>
const char* EnumeratorTexts(std::integer_sequence<int, i...>) {
  return EnumeratorTexts<E, ProbedEnumerator<E>(i)...>();
}
/// `value` gives what the text names at an index.
void ReadEnumerators(TypeInfo& info, const char* texts, int64_t (*value)(int index));

template <class E>
  requires std::is_enum_v<E>
struct Shape<E> {
  static void describe(TypeInfo& info) {
    DescribeAs<E>(info, TypeKind::Enumeration);
    info.isSigned = std::is_signed_v<std::underlying_type_t<E>>;
    info.isFlags = requires(E a) {
      { a | a } -> std::same_as<E>;
    };
    ReadEnumerators(info, EnumeratorTexts<E>(std::make_integer_sequence<int, probedEnumerators<E>>()),
                    [](int index) { return int64_t(ProbedEnumerator<E>(index)); });
  }
};

// ---- What holds other values ----

[[noreturn]] void ThrowNoElement(size_t index, size_t size);

template <class List, class T>
struct ListShape {
  static void* At(void* list, size_t index) {
    List& elements = *static_cast<List*>(list);
    if (index >= elements.size()) ThrowNoElement(index, elements.size());
    return &elements[index];
  }
  static constexpr ListAccess access{
      &TypeOf<T>, [](const void* list) { return static_cast<const List*>(list)->size(); }, &At,
      [] {
        if constexpr (requires(List& list) { list.resize(1); }) {
          return [](void* list, size_t size) { static_cast<List*>(list)->resize(size); };
        } else {
          return nullptr;
        }
      }()};
  static void describe(TypeInfo& info) {
    DescribeAs<List>(info, TypeKind::List);
    info.list = &access;
  }
};
template <class T>
struct Shape<std::vector<T>> : ListShape<std::vector<T>, T> {
  static_assert(!std::same_as<T, bool>, "std::vector<bool> has no elements with an address: use uint8_t");
};
template <class T, size_t size>
struct Shape<std::array<T, size>> : ListShape<std::array<T, size>, T> {};

template <class K, class V>
struct Shape<Map<K, V>> {
  using M = Map<K, V>;
  static void Visit(void* map, void* context, void (*entry)(void*, const void*, void*)) {
    for (auto& [key, value] : *static_cast<M*>(map)) entry(context, &key, &value);
  }
  static constexpr MapAccess access{&TypeOf<K>,
                                    &TypeOf<V>,
                                    [](const void* map) { return static_cast<const M*>(map)->size(); },
                                    &Visit,
                                    [](void* map, const void* key) -> void* {
                                      return static_cast<M*>(map)->TryGet(*static_cast<const K*>(key));
                                    },
                                    [](void* map, const void* key) -> void* {
                                      return &(*static_cast<M*>(map))[*static_cast<const K*>(key)];
                                    },
                                    [](void* map) { static_cast<M*>(map)->clear(); }};
  static void describe(TypeInfo& info) {
    DescribeAs<M>(info, TypeKind::Map);
    info.map = &access;
  }
};

template <class T>
struct Shape<std::optional<T>> {
  using O = std::optional<T>;
  static constexpr OptionalAccess access{
      &TypeOf<T>,
      [](void* optional) -> void* {
        O& value = *static_cast<O*>(optional);
        return value ? &*value : nullptr;
      },
      [](void* optional) -> void* { return &static_cast<O*>(optional)->emplace(); },
      [](void* optional) { static_cast<O*>(optional)->reset(); }};
  static void describe(TypeInfo& info) {
    DescribeAs<O>(info, TypeKind::Optional);
    info.optional = &access;
  }
};

/// A declaration of T is enough, so what it is comes from its registration. Only templates have none.
template <class T>
constexpr bool isTemplate = false;
template <template <class...> class Template, class... Args>
constexpr bool isTemplate<Template<Args...>> = true;

const TypeInfo* RegisteredType(TypeSlot& slot);

template <class T>
struct Shape<Ref<T>> {
  static const TypeInfo* Declared() {
    if constexpr (isTemplate<T>) {
      return &TypeOf<T>();
    } else {
      return RegisteredType(typeSlot<T>);
    }
  }
  static constexpr ReferenceAccess access{
      &typeSlot<T>, &FullName<T>, &Declared,
      [](const void* reference) { return static_cast<const Ref<T>*>(reference)->object(); },
      &Reflection::SetReference<T>};
  static void describe(TypeInfo& info) {
    DescribeAs<Ref<T>>(info, TypeKind::Reference);
    info.reference = &access;
  }
};

}  // namespace engine
