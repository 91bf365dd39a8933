#include "engine/core/Memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <new>
#include <utility>

#include "engine/core/MainThread.h"

namespace engine {

namespace {

struct Free {
  Free* next;
};
/// The free blocks of one size. Without a destructor: statics give memory back, too.
struct Shelf {
  Free* first;
  size_t bytes;
};
constexpr size_t sizeStep = 16, largest = 16 << 10, mostBytes = 64 << 10;
constexpr size_t largestInStock = 2 << 10, stockOfEach = 16 << 10;  // 2 MB in all
constexpr size_t identity = 32, stockOfIdentities = mostBytes;      // an object takes one beside its own
constinit std::array<Shelf, largest / sizeStep + 1> shelves{};

/// Never 0, or a free block couldn't hold the next one's place.
size_t Rounded(size_t size) { return (std::max<size_t>(size, 1) + sizeStep - 1) / sizeStep * sizeStep; }

#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
constexpr bool reuses = false;  // or it would miss who uses what was given back
#else
constexpr bool reuses = true;
#endif

/// Unset for what is too large, and on other threads.
Shelf* ShelfFor(size_t rounded) {
  return reuses && rounded <= largest && IsMainThread() ? &shelves[rounded / sizeStep] : nullptr;
}

}  // namespace

void* TakeMemory(size_t size) {
  size = Rounded(size);
  Shelf* shelf = ShelfFor(size);
  if (!shelf || !shelf->first) return ::operator new(size);
  shelf->bytes -= size;
  return std::exchange(shelf->first, shelf->first->next);
}

void GiveMemory(void* memory, size_t size) noexcept {
  size = Rounded(size);
  Shelf* shelf = ShelfFor(size);
  if (!shelf || shelf->bytes >= mostBytes) return ::operator delete(memory);
  shelf->bytes += size;
  shelf->first = new (memory) Free{shelf->first};
}

void StockMemory() {
  for (size_t size = sizeStep; size <= largestInStock; size += sizeStep) {
    const Shelf* shelf = ShelfFor(size);
    const size_t stock = size == identity ? stockOfIdentities : stockOfEach;
    while (shelf && shelf->bytes < stock) GiveMemory(::operator new(size), size);
  }
}

void GiveBackPages() {
  if (reuses) malloc_trim(0);
}

void StockPages() {
  if (!reuses) return;
  constexpr size_t page = 4 << 10, size = 65 << 10;  // a renderer's blocks are a little more than 64 KB
  std::array<void*, 64> blocks;
  for (void*& block : blocks) {
    block = std::malloc(size);
    if (!block) continue;
    const uintptr_t start = (uintptr_t(block) + page - 1) / page * page;
    const uintptr_t end = (uintptr_t(block) + size) / page * page;
    madvise(reinterpret_cast<void*>(start), end - start, MADV_POPULATE_WRITE);
    // An older system lays them in only now; a virtual machine does half of it only now.
    for (uintptr_t at = start; at < end; at += page) *reinterpret_cast<volatile char*>(at) = 0;
  }
  for (void* block : blocks) std::free(block);
}

}  // namespace engine
