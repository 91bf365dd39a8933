// Limits how many tasks do something at a time.
#pragma once

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

///   Semaphore downloads(3);
///   auto place = co_await downloads.Enter();  // given back when `place` ends
///
/// Tasks enter in the order in which they came. It may end before the tasks that use it.
class Semaphore {
 public:
  struct State;
  class Place {
   public:
    explicit Place(std::shared_ptr<State> state) : state_(std::move(state)) {}
    Place(Place&&) = default;
    Place& operator=(Place&& other) noexcept;
    ~Place();

   private:
    std::shared_ptr<State> state_;
  };

  explicit Semaphore(int places = 1);
  Task<Place> Enter(CancelToken token = {}) const;
  int Free() const;

 private:
  std::shared_ptr<State> state_;
};

}  // namespace engine
