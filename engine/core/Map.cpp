/*
 * Links entries into a list that keeps the order of adding, and into hash buckets for lookup,
 * knowing nothing of keys or values. It never creates or deletes entries, and growing replaces
 * only the bucket array, so entries stay at their addresses.
 */
#include "engine/core/Map.h"

#include <algorithm>
#include <bit>

namespace engine::detail {

void MapIndex::Swap(MapIndex& other) noexcept {
  std::swap(first_, other.first_);
  std::swap(last_, other.last_);
  std::swap(buckets_, other.buckets_);
  std::swap(shift_, other.shift_);
  std::swap(size_, other.size_);
}

void MapIndex::Append(MapEntry* entry) {
  // Must come before linking: Grow puts the whole list into buckets.
  if (!buckets_ || size_ == Buckets()) Grow();
  entry->previous = last_;
  (last_ ? last_->next : first_) = entry;
  last_ = entry;
  MapEntry*& bucket = buckets_[Place(entry->hash)];
  entry->nextInBucket = std::exchange(bucket, entry);
  ++size_;
}

void MapIndex::Remove(MapEntry* entry) {
  (entry->previous ? entry->previous->next : first_) = entry->next;
  (entry->next ? entry->next->previous : last_) = entry->previous;
  MapEntry** link = &buckets_[Place(entry->hash)];
  while (*link != entry) link = &(*link)->nextInBucket;
  *link = entry->nextInBucket;
  --size_;
}

void MapIndex::Grow() {
  // Starts with 8 buckets, shift 61; the next time 64 - 61 + 1 is 4 bits, so 16.
  int bits = buckets_ ? 64 - shift_ + 1 : 3;
  // Before shift_ changes, since the size to give back is computed from it.
  FreeBuckets();
  shift_ = 64 - bits;
  buckets_ = static_cast<MapEntry**>(TakeMemory(Buckets() * sizeof(MapEntry*)));
  std::fill_n(buckets_, Buckets(), nullptr);
  for (MapEntry* entry = first_; entry; entry = entry->next) {
    entry->nextInBucket = std::exchange(buckets_[Place(entry->hash)], entry);
  }
}

void MapIndex::FreeBuckets() {
  if (buckets_) GiveMemory(buckets_, Buckets() * sizeof(MapEntry*));
}

void ThrowNoKey(std::string_view key) { throw KeyError("no entry with the key " + std::string(key)); }

}  // namespace engine::detail
