// Events that nobody has taken yet. They outlast the game.
#pragma once

#include <deque>
#include <memory>

#include "engine/tasks/Semaphore.h"
#include "engine/tasks/Task.h"
#include "packages/analytics/Runtime/Event.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

/// In "cache-ID.json", and what is new in "cache-ID.new": thousands of events needn't be written again for
/// one. One at a time has the files of an id.
class EventsCache final : public engine::Object {
 public:
  using Events = std::vector<engine::Ref<IEvent>>;
  /// As it stands in the file; in memory it takes a fourth of an event.
  using Text = std::shared_ptr<const std::string>;
  using Texts = std::vector<Text>;

  EventsCache(engine::Ref<Base::ILogger> logger, const std::string& id, size_t maxCacheSize);

  size_t EventsCount() const { return _cachedEvents.size(); }
  /// When there are too many, the oldest go.
  void Add(const Events& events);
  Texts Oldest(size_t count) const;
  void Remove(const Texts& events);
  void Clear();
  /// On any thread.
  static Events Read(const Texts& events);

  /// What the last run has left. The others do it first where that is still to do.
  engine::Task<> LoadAsync();
  /// Takes the main thread for a list of references at most.
  engine::Task<> SaveAsync();
  /// For whoever may get no time any more: ends when all is written.
  void Save();
  /// The same, for little: only what is new is written, where that is possible.
  void SaveNews();

 private:
  struct File;
  void Merge(const Texts& stored);
  Texts All() const { return {_cachedEvents.begin(), _cachedEvents.end()}; }

  const std::shared_ptr<File> file_;
  const size_t maxCacheSize_;
  std::deque<Text> _cachedEvents;
  bool isLoaded_ = false;
  Texts added_;             // since the last save
  bool isRemoved_ = false;  // and something was removed
  int saves_ = 0;           // begun so far
  engine::Semaphore saving_;
};

}  // namespace RiruzuraVozav::AnalyticService
