// First in, first out, each only once; others may leave too.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Memory.h"

template <class T>
class QueueList {
 public:
  void AddElement(const T& element) {
    if (std::ranges::find(queueList, element) == queueList.end()) queueList.push_back(element);
  }
  void RemoveElement(const T& element) {
    auto found = std::ranges::find(queueList, element);
    if (found != queueList.end()) queueList.erase(found);
  }
  /// An empty value when there is none.
  T Dequeue() {
    if (queueList.empty()) return T();
    T front = std::move(queueList.front());
    queueList.erase(queueList.begin());
    return front;
  }
  bool IsEmpty() const { return queueList.empty(); }

 private:
  std::vector<T, engine::Reused<T>> queueList;
};
