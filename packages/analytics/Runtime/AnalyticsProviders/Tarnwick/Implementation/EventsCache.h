// Events that nobody has taken yet. They outlast the game.
#pragma once

#include <deque>
#include <filesystem>
#include <memory>

#include "engine/tasks/Task.h"
#include "packages/analytics/Runtime/Event.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

/// One at a time has the file of an id.
class EventsCache final : public engine::Object {
 public:
  using Events = std::vector<engine::Ref<IEvent>>;
  EventsCache(engine::Ref<Base::ILogger> logger, const std::string& id, size_t maxCacheSize);

  /// The oldest first. When there are too many, they go first, too.
  const std::deque<engine::Ref<IEvent>>& CachedEvents() const { return _cachedEvents; }
  void Add(const Events& events);
  /// Of equal ones the first.
  void RemoveEvents(const Events& events);
  void Clear();

  /// What the last run has left; each of the others does it first where that is still to do.
  engine::Task<> LoadAsync();
  /// Takes the main thread for a list of references only.
  engine::Task<> SaveAsync();
  /// For whoever may get no time any more: ends when all is written.
  void Save();

 private:
  struct File;
  void Merge(const Events& stored);

  const std::shared_ptr<File> file_;
  const size_t maxCacheSize_;
  std::deque<engine::Ref<IEvent>> _cachedEvents;
  bool isLoaded_ = false;
  int64_t changes_ = 0;  // so far
};

}  // namespace RiruzuraVozav::AnalyticService
