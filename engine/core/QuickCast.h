// Asking an object over and over what else it is.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>

namespace engine {

/// A dynamic_cast that remembers what it found for each class: many times as quick. Only for the main thread.
template <class T, class From>
T* QuickCast(From* from) {
  constexpr std::ptrdiff_t isNone = std::numeric_limits<std::ptrdiff_t>::min();
  struct Known {
    const void* table;  // of virtual methods, which every class has for itself
    std::ptrdiff_t offset;
  };
  static Known known[64];
  if (!from) return nullptr;
  const void* table;
  std::memcpy(&table, static_cast<const void*>(from), sizeof(table));
  Known& place = known[(reinterpret_cast<uintptr_t>(table) * 0x9E3779B97F4A7C15u) >> 58];
  if (place.table != table) {
    T* found = dynamic_cast<T*>(from);
    place = {table,
             found ? reinterpret_cast<const char*>(found) - reinterpret_cast<const char*>(from) : isNone};
  }
  return place.offset == isNone ? nullptr
                                : reinterpret_cast<T*>(reinterpret_cast<uintptr_t>(from) + place.offset);
}

}  // namespace engine
