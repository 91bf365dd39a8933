// How numbers, texts, enumerations, lists, maps, optionals and references describe themselves.
#pragma once

#include "engine/reflection/Type.h"

namespace engine {

// Describes types that need no registration: typeSlot takes the describe of the Shape that fits.
// Each one sets kind, size and lifetime through DescribeAs or DescribeNumber. Those that hold
// other values also point the TypeInfo at a constant table of plain functions, through which code
// that has only a void* reaches, renews or clears what is inside. Element types are named by their
// slots, so describing a list doesn't build its element's type yet.
void DescribeAs(TypeInfo& info, TypeKind kind, size_t size, const Lifetime& lifetime);
void DescribeNumber(TypeInfo& info, TypeKind kind, size_t size, bool isSigned);

template <class T>
  requires std::is_arithmetic_v<T>
struct Shape<T> {
  static void describe(TypeInfo& info) {
    // bool is asked for first, as it is an integral type too and would end as Whole. Character
    // types do become Whole.
    TypeKind kind = std::same_as<T, bool>         ? TypeKind::Boolean
                    : std::is_floating_point_v<T> ? TypeKind::Real
                                                  : TypeKind::Whole;
    DescribeNumber(info, kind, sizeof(T), std::is_signed_v<T>);
  }
};

template <>
struct Shape<std::string> {
  static void describe(TypeInfo& info);
};

// ---- Enumerations: the compiler's own text names the enumerators among the values that it is asked for ----

/// The values that are tried: -1 to 127, then single bits, as far as the type goes.
constexpr int64_t ProbedValue(int index) { return index < 129 ? index - 1 : int64_t{128} << (index - 129); }
template <class Indices>
struct Probed;
template <int... i>
struct Probed<std::integer_sequence<int, i...>> {
  using Values = std::integer_sequence<int64_t, ProbedValue(i)...>;
};
// Indices 0 to 128 give -1 to 127, and each digit above seven adds a single bit. An int has 31
// digits: 129 + 31 - 7 = 153 values, the last being 128 << 23, or 2^30. The cap of 62 ends the
// list at 2^61 for 64-bit types.
template <int bits>
using ProbedValues = typename Probed<std::make_integer_sequence<int, 129 + std::min(bits, 62) - 7>>::Values;

template <class E, E... values>
constexpr const char* EnumeratorTexts() {
  // A value with an enumerator appears here by its name, one without as a cast in parentheses.
  // DescribeEnumeration tells them apart by that.
  return __PRETTY_FUNCTION__;
}
template <class E, int64_t... values>
constexpr const char* EnumeratorTexts(std::integer_sequence<int64_t, values...>) {
  return EnumeratorTexts<E, static_cast<E>(values)...>();
}
void DescribeEnumeration(TypeInfo& info, size_t size, bool isSigned, bool isFlags, const char* texts);

template <class E>
  requires std::is_enum_v<E>
struct Shape<E> {
  using Number = std::underlying_type_t<E>;
  static constexpr const char* texts =
      EnumeratorTexts<E>(ProbedValues<std::numeric_limits<Number>::digits>());
  static void describe(TypeInfo& info) {
    // The | of a plain unscoped enumeration gives an integer, so only an operator that returns E
    // itself marks flags.
    constexpr bool isFlags = requires(E a) {
      { a | a } -> std::same_as<E>;
    };
    DescribeEnumeration(info, sizeof(E), std::is_signed_v<Number>, isFlags, texts);
  }
};

// ---- What holds other values ----

template <class T>
struct Shape<std::vector<T>> {
  static_assert(!std::same_as<T, bool>, "std::vector<bool> has no elements with an address: use uint8_t");
  using List = std::vector<T>;
  // Renewing builds a fresh list and swaps it in, so elements need no copying, and the old list
  // stays if a constructor throws. Places taken from the old elements are invalid afterwards.
  static constexpr ListAccess access{
      {&typeSlot<T>},
      [](void* list) {
        return ListAccess::Elements{static_cast<List*>(list)->data(), static_cast<List*>(list)->size()};
      },
      [](void* list, size_t count) { List(count).swap(*static_cast<List*>(list)); }};
  static void describe(TypeInfo& info) {
    DescribeAs(info, TypeKind::List, sizeof(List), lifetimeInParts<List>);
    info.list = &access;
  }
};
template <class T, size_t size>
struct Shape<std::array<T, size>> {
  using List = std::array<T, size>;
  // An array begins with its first element, so its own address serves. The null tells CopyValue
  // that the size is fixed.
  static constexpr ListAccess access{
      {&typeSlot<T>}, [](void* list) { return ListAccess::Elements{list, size}; }, nullptr};
  static void describe(TypeInfo& info) {
    DescribeAs(info, TypeKind::List, sizeof(List), lifetimeInParts<List>);
    info.list = &access;
  }
};

template <class K, class V>
struct Shape<Map<K, V>> {
  using M = Map<K, V>;
  static void Visit(void* map, void* context, void (*entry)(void*, const void*, void*)) {
    for (auto& [key, value] : *static_cast<M*>(map)) entry(context, &key, &value);
  }
  // Finding leaves the map as it is and gives null for a missing key; adding goes through
  // operator[], so a missing key gets an entry first.
  static constexpr MapAccess access{{&typeSlot<K>},
                                    {&typeSlot<V>},
                                    &Visit,
                                    [](void* map, const void* key) -> void* {
                                      return static_cast<M*>(map)->TryGet(*static_cast<const K*>(key));
                                    },
                                    [](void* map, const void* key) -> void* {
                                      return &(*static_cast<M*>(map))[*static_cast<const K*>(key)];
                                    },
                                    [](void* map) { static_cast<M*>(map)->clear(); }};
  static void describe(TypeInfo& info) {
    DescribeAs(info, TypeKind::Map, sizeof(M), lifetimeInParts<M>);
    info.map = &access;
  }
};

template <class T>
struct Shape<std::optional<T>> {
  using Optional = std::optional<T>;
  // Emplacing replaces a value that is already there with a new default one; it doesn't keep the
  // old.
  static constexpr OptionalAccess access{
      {&typeSlot<T>},
      [](void* optional) -> void* {
        Optional& value = *static_cast<Optional*>(optional);
        return value ? &*value : nullptr;
      },
      [](void* optional) -> void* { return &static_cast<Optional*>(optional)->emplace(); },
      [](void* optional) { static_cast<Optional*>(optional)->reset(); }};
  static void describe(TypeInfo& info) {
    DescribeAs(info, TypeKind::Optional, sizeof(Optional), lifetimeInParts<Optional>);
    info.optional = &access;
  }
};

/// A declaration of T is enough.
template <class T>
struct Shape<Ref<T>> {
  static constexpr ReferenceAccess access{
      &typeSlot<T>, [](const void* reference) { return static_cast<const Ref<T>*>(reference)->object(); },
      &Reflection::SetReference<T>};
  static void describe(TypeInfo& info) {
    // Unlike the lists and maps above, a Ref is copied whole: the copy refers to the same object.
    DescribeAs(info, TypeKind::Reference, sizeof(Ref<T>), lifetimeOf<Ref<T>>);
    info.reference = &access;
  }
};

}  // namespace engine
