// Values by key, in the order in which the keys came.
#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Memory.h"

namespace engine {

namespace detail {

/// What all maps share, whatever they hold.
struct MapEntry : InReused {
  MapEntry* next = nullptr;  // in order
  MapEntry* previous = nullptr;
  MapEntry* nextInBucket = nullptr;
  size_t hash = 0;
};

class MapIndex {
 public:
  MapIndex() = default;
  MapIndex(const MapIndex&) = delete;
  ~MapIndex() { FreeBuckets(); }
  void Swap(MapIndex& other) noexcept;

  MapEntry* First() const { return first_; }
  size_t Size() const { return size_; }
  MapEntry* InBucket(size_t hash) const { return buckets_ ? buckets_[Place(hash)] : nullptr; }
  void Append(MapEntry* entry);  // its hash is set
  void Remove(MapEntry* entry);
  void Clear();

 private:
  // Plain hashes of numbers are the numbers themselves; this spreads them.
  size_t Place(size_t hash) const { return (hash * 0x9E3779B97F4A7C15u) >> shift_; }
  size_t Buckets() const { return size_t{1} << (64 - shift_); }
  void Grow();
  void FreeBuckets();

  MapEntry* first_ = nullptr;
  MapEntry* last_ = nullptr;
  MapEntry** buckets_ = nullptr;  // a power of two of them
  int shift_ = 64;
  size_t size_ = 0;
};

[[noreturn]] void ThrowNoKey(std::string_view key);

}  // namespace detail

/// Used like a standard map. Each entry stays at its address until it is erased, also when the map grows or
/// is moved. A key that is erased and added again comes last. Texts are looked up without making a string.
template <class K, class V>
class Map {
 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<const K, V>;
  /// What a key may be looked up by.
  using Look = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

 private:
  struct Entry : detail::MapEntry {
    template <class... Args>
    explicit Entry(Args&&... args) : pair(std::forward<Args>(args)...) {}
    value_type pair;
  };

 public:
  template <class Pair>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Pair;
    using difference_type = std::ptrdiff_t;
    using pointer = Pair*;
    using reference = Pair&;

    Iterator() = default;
    explicit Iterator(detail::MapEntry* entry) : entry_(entry) {}
    operator Iterator<const Pair>() const { return Iterator<const Pair>(entry_); }
    Pair& operator*() const { return static_cast<Entry*>(entry_)->pair; }
    Pair* operator->() const { return &**this; }
    Iterator& operator++() {
      entry_ = entry_->next;
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator&) const = default;

   private:
    friend Map;
    detail::MapEntry* entry_ = nullptr;
  };
  using iterator = Iterator<value_type>;
  using const_iterator = Iterator<const value_type>;

  Map() = default;
  Map(std::initializer_list<value_type> pairs) {
    for (const value_type& pair : pairs) try_emplace(pair.first, pair.second);
  }
  Map(const Map& other) {
    for (const value_type& pair : other) try_emplace(pair.first, pair.second);
  }
  Map(Map&& other) noexcept { index_.Swap(other.index_); }
  Map& operator=(Map other) noexcept {
    index_.Swap(other.index_);
    return *this;
  }
  ~Map() { clear(); }

  size_t size() const { return index_.Size(); }
  bool empty() const { return size() == 0; }
  iterator begin() { return iterator(index_.First()); }
  iterator end() { return iterator(); }
  const_iterator begin() const { return const_iterator(index_.First()); }
  const_iterator end() const { return const_iterator(); }

  iterator find(Look key) { return iterator(Find(key)); }
  const_iterator find(Look key) const { return const_iterator(Find(key)); }
  bool contains(Look key) const { return Find(key) != nullptr; }
  /// The value, or null when there is none: if (Car* car = cars.TryGet(id)) ...
  V* TryGet(Look key) {
    detail::MapEntry* entry = Find(key);
    return entry ? &static_cast<Entry*>(entry)->pair.second : nullptr;
  }
  const V* TryGet(Look key) const { return const_cast<Map*>(this)->TryGet(key); }
  /// Throws KeyError when there is none.
  V& at(Look key) {
    V* value = TryGet(key);
    if (!value) ThrowNoKey(key);
    return *value;
  }
  const V& at(Look key) const { return const_cast<Map*>(this)->at(key); }
  /// Adds the key with an empty value when there is none.
  V& operator[](Look key) { return try_emplace(K(key)).first->second; }

  /// Adds the key unless it is there. Gives its place, and whether it was added.
  template <class... Args>
  std::pair<iterator, bool> try_emplace(K key, Args&&... args) {
    if (detail::MapEntry* entry = Find(key)) return {iterator(entry), false};
    size_t hash = Hash(key);
    auto* entry = new Entry(std::piecewise_construct, std::forward_as_tuple(std::move(key)),
                            std::forward_as_tuple(std::forward<Args>(args)...));
    entry->hash = hash;
    index_.Append(entry);
    return {iterator(entry), true};
  }
  template <class T>
  std::pair<iterator, bool> emplace(K key, T&& value) {
    return try_emplace(std::move(key), std::forward<T>(value));
  }
  std::pair<iterator, bool> insert(value_type pair) {
    return try_emplace(pair.first, std::move(pair.second));
  }
  template <class T>
  std::pair<iterator, bool> insert_or_assign(K key, T&& value) {
    if (detail::MapEntry* entry = Find(key)) {
      static_cast<Entry*>(entry)->pair.second = std::forward<T>(value);
      return {iterator(entry), false};
    }
    return try_emplace(std::move(key), std::forward<T>(value));
  }

  size_t erase(Look key) {
    detail::MapEntry* entry = Find(key);
    if (entry) erase(iterator(entry));
    return entry ? 1 : 0;
  }
  /// Gives the next one.
  iterator erase(iterator place) {
    detail::MapEntry* entry = place.entry_;
    iterator next(entry->next);
    index_.Remove(entry);
    delete static_cast<Entry*>(entry);
    return next;
  }
  void clear() {
    while (!empty()) erase(begin());
  }

  /// The same keys with the same values, in whatever order.
  bool operator==(const Map& other) const {
    if (size() != other.size()) return false;
    for (const value_type& pair : *this) {
      const V* value = other.TryGet(pair.first);
      if (!value || !(*value == pair.second)) return false;
    }
    return true;
  }

 private:
  static size_t Hash(Look key) { return std::hash<std::remove_cvref_t<Look>>()(key); }
  detail::MapEntry* Find(Look key) const {
    size_t hash = Hash(key);
    detail::MapEntry* entry = index_.InBucket(hash);
    while (entry && !(entry->hash == hash && static_cast<Entry*>(entry)->pair.first == key)) {
      entry = entry->nextInBucket;
    }
    return entry;
  }
  [[noreturn]] static void ThrowNoKey(Look key) {
    if constexpr (std::is_convertible_v<Look, std::string_view>) {
      detail::ThrowNoKey("'" + std::string(key) + "'");
    } else if constexpr (std::is_arithmetic_v<K> || std::is_enum_v<K>) {
      detail::ThrowNoKey(std::to_string((long long)(key)));
    } else {
      detail::ThrowNoKey("of this kind");
    }
  }

  detail::MapIndex index_;
};

template <class K, class V, class F>
size_t erase_if(Map<K, V>& map, F condition) {
  size_t before = map.size();
  for (auto place = map.begin(); place != map.end();)
    place = condition(*place) ? map.erase(place) : std::next(place);
  return before - map.size();
}

}  // namespace engine
