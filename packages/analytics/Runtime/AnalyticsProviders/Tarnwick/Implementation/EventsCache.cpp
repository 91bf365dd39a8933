/*
 * Keeps unsent events as JSON texts in memory and in two files, a whole one and one to which news
 * is appended. Add, Remove and Clear change memory only; a save then either appends what was added
 * or rewrites the whole. File does the reading and writing under a lock, on a worker or on the
 * calling thread. Numbers given to the saves keep a late worker from writing over a newer state.
 * What the last run left is merged in before a save writes.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/EventsCache.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <mutex>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/json/FieldByField.h"
#include "engine/json/General.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Worker.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

namespace {

struct StringPair {
  std::string key, value;
  REFLECTED(StringPair);
};
// The stored form of an event. DataOf fills it and EventOf reads it back, so a new field has to be
// added to both and to the REFLECT list.
struct EventData {
  std::string id;
  EventType eventType{};
  std::vector<StringPair> parameters, customAttributes;
  std::vector<std::string> providers;
  int64_t createdAtTimestamp = 0;
  std::string sessionId, nonce, cedid;
  int timeSpent = 0;
  REFLECTED(EventData);
};
REFLECT(StringPair) {
  FIELD(key);
  FIELD(value);
}
REFLECT(EventData) {
  FIELD(id);
  FIELD(eventType);
  FIELD(parameters);
  FIELD(customAttributes);
  FIELD(providers);
  FIELD(createdAtTimestamp);
  FIELD(sessionId);
  FIELD(nonce);
  FIELD(cedid);
  FIELD(timeSpent);
}

EventData DataOf(IEvent& event) {
  EventData data{.id = event.Id,
                 .eventType = event.EventType,
                 .providers = event.Providers,
                 .createdAtTimestamp = event.CreatedAtTimestamp,
                 .sessionId = event.SessionId,
                 .nonce = event.Nonce,
                 .cedid = event.Cedid,
                 .timeSpent = event.TimeSpent};
  for (const auto& [key, value] : event.Parameters()) {
    data.parameters.push_back({key, ParametersConverter::ToString(value)});
  }
  for (const auto& [key, value] : event.CustomAttributes) data.customAttributes.push_back({key, value});
  return data;
}

Ref<IEvent> EventOf(const json::Value& record) {
  EventData data;
  json::ReadValueInto(data, record);
  // The nonce is how File::Read tells events apart; without one, different events would pass for
  // the same.
  if (data.id.empty() || data.nonce.empty()) throw json::Error("an event without a name");
  Parameters parameters;
  for (const StringPair& pair : data.parameters) {
    parameters.try_emplace(pair.key, ParametersConverter::FromString(pair.value));
  }
  Attributes customAttributes;
  for (const StringPair& pair : data.customAttributes) customAttributes.try_emplace(pair.key, pair.value);
  return New<Event>(data.id, data.eventType, data.providers, parameters, customAttributes,
                    data.createdAtTimestamp, data.sessionId, data.nonce, data.cedid, data.timeSpent);
}

}  // namespace

/// Workers have it, too. Its lock is given back where it was taken, so nobody waits for the main thread.
struct EventsCache::File {
  const Ref<Base::ILogger> logger;
  const std::filesystem::path all, news;
  std::mutex lock;
  // Guarded by the lock, unlike the two atomics below, which the cache reads without it.
  int lastWhole = 0;  // save that wrote all
  std::atomic<bool> mustWriteAll = false;
  std::atomic<size_t> countOfNews = 0;

  Texts Read() {
    std::lock_guard hold(lock);
    Files::RemoveUnfinished(all);
    Texts texts;
    std::set<std::string> nonces;
    auto read = [&](const json::Value& record) {
      try {
        // Building the event proves that it can be read later. The nonce lets it in once, even if
        // it stands in both files because the game ended between writing the whole and removing
        // the news.
        if (nonces.insert(EventOf(record)->Nonce).second) {
          texts.push_back(std::make_shared<std::string>(record.ToText()));
        }
      } catch (const Error& error) {
        logger->Warning("A cached event is damaged: " + error.Message());
      }
    };
    std::error_code none;
    if (std::filesystem::exists(all, none)) {
      try {
        const json::Value storage = json::Parse(Files::Read(all));
        for (const json::Value& record : storage["events"].Elements()) read(record);
      } catch (const Error& error) {
        logger->Warning(Format("Failed to load cache: {0}", error.Message()));
        // Moved aside so that the next whole save doesn't replace it. The news is still read.
        std::filesystem::rename(all, all.string() + ".damaged", none);
      }
    }
    std::ifstream lines(news);
    countOfNews = 0;
    for (std::string line; std::getline(lines, line); ++countOfNews) {
      try {
        if (!line.empty()) read(json::Parse(line));
      } catch (const json::Error&) {  // the game was killed over it
      }
    }
    return texts;
  }

  void WriteAll(const Texts& texts, int save) {
    std::lock_guard hold(lock);
    // If save 4 waits on a worker while Save writes everything as number 5, lastWhole is 5 and the
    // late 4 is dropped, as its list is older.
    if (save < lastWhole) return;
    try {
      FileWriter writer(all);
      std::string piece = R"({"events":[)";  // to join thousands would take longer than to write them
      for (const Text& text : texts) {
        // A piece is written once it has passed 131072 bytes, so it may be longer than that by one
        // event.
        if (piece.size() > 128 << 10) {
          writer.Write(piece);
          piece.clear();
        }
        // Pointers are compared, not contents, so an event with the same text as the first still
        // gets its comma.
        if (text != texts.front()) piece += ',';
        piece += *text;
      }
      writer.Write(piece += "]}");
      writer.Finish();
      std::error_code none;
      // Only after the whole is finished: removed earlier, the news would be lost if writing
      // failed.
      std::filesystem::remove(news, none);
      lastWhole = save;
      countOfNews = 0;
      mustWriteAll = false;
    } catch (const Error& error) {
      Fail(error);
    }
  }

  void WriteNews(const Texts& texts, int save) {
    std::lock_guard hold(lock);
    // A newer whole save already had these events in its list; appending them would only double
    // them.
    if (save < lastWhole) return;
    std::error_code none;
    std::filesystem::create_directories(news.parent_path(), none);
    std::ofstream lines(news, std::ios::app);
    for (const Text& text : texts) lines << '\n' << *text;  // the one before may have been cut off
    countOfNews += texts.size();
    if (!lines.flush()) Fail(FileError("no room for the latest"));
  }

  void Fail(const Error& error) {
    logger->Warning(Format("Failed to save cache: {0}", error.Message()));
    // The events of a failed save are no longer in added_, so the next save must write everything
    // from memory.
    mustWriteAll = true;
  }
};

EventsCache::EventsCache(Ref<Base::ILogger> logger, const std::string& id, size_t maxCacheSize)
    : file_(new File{std::move(logger), Folders::Data() / "AnalyticsCache" / ("cache-" + id + ".json"),
                     Folders::Data() / "AnalyticsCache" / ("cache-" + id + ".new")}),
      maxCacheSize_(maxCacheSize) {}

void EventsCache::Add(const Events& events) {
  for (const Ref<IEvent>& event : events) {
    // The event becomes text at once, so later changes to it don't reach the cache. Both lists
    // share the one text.
    added_.push_back(std::make_shared<std::string>(json::WriteFields(DataOf(*event))));
    _cachedEvents.push_back(added_.back());
  }
  while (_cachedEvents.size() > maxCacheSize_) _cachedEvents.pop_front();
}

EventsCache::Texts EventsCache::Oldest(size_t count) const {
  // Asked for 10 with 3 held, it gives 3.
  return {_cachedEvents.begin(), _cachedEvents.begin() + long(std::min(count, _cachedEvents.size()))};
}
void EventsCache::Remove(const Texts& events) {
  for (const Text& event : events) {
    // Finds the same shared text, not an equal one, so pass back what Oldest returned. One that
    // has already been pushed out is skipped.
    const auto found = std::ranges::find(_cachedEvents, event);
    if (found != _cachedEvents.end()) _cachedEvents.erase(found);
  }
  isRemoved_ = true;
}
void EventsCache::Clear() {
  _cachedEvents.clear();
  // Counting as loaded keeps the last run's events from being merged in afterwards; counting as
  // removed makes the next SaveAsync or Save rewrite the file.
  isLoaded_ = isRemoved_ = true;
}

EventsCache::Events EventsCache::Read(const Texts& events) {
  Events read;
  for (const Text& text : events) read.push_back(EventOf(json::Parse(*text)));
  return read;
}

Task<> EventsCache::LoadAsync() {
  // The worker holds its own reference to File, which therefore outlives a cache destroyed
  // meanwhile.
  Merge(co_await OnWorker([file = file_] { return file->Read(); }));
}
void EventsCache::Merge(const Texts& stored) {
  if (isLoaded_) return;  // by somebody who couldn't wait
  isLoaded_ = true;
  _cachedEvents.insert(_cachedEvents.end(), stored.begin(), stored.end());
}

Task<> EventsCache::SaveAsync() {
  const Semaphore::Place place = co_await saving_.Enter();  // none overtakes another
  // A whole save replaces both files, so without loading first it would erase what the last run
  // left.
  if (!isLoaded_) co_await LoadAsync();
  if (added_.empty() && !isRemoved_ && !file_->mustWriteAll) co_return;
  // With 300 lines of news and 200 events held, the whole is the shorter thing to write, and the
  // news starts again from nothing.
  const bool writesAll = isRemoved_ || file_->mustWriteAll || file_->countOfNews > _cachedEvents.size();
  // Taken before the wait, so events added or removed while the worker writes are left for the
  // next save.
  const Texts added = std::exchange(added_, {});
  isRemoved_ = false;
  co_await OnWorker([file = file_, save = ++saves_, texts = writesAll ? All() : added, writesAll] {
    writesAll ? file->WriteAll(texts, save) : file->WriteNews(texts, save);
  });
}

void EventsCache::Save() {
  if (!isLoaded_) Merge(file_->Read());
  // A save under way has emptied added_ but may not have written it yet, so empty lists don't
  // prove that the files are up to date.
  const bool isBeingSaved = saving_.Free() == 0;
  if (added_.empty() && !isRemoved_ && !file_->mustWriteAll && !isBeingSaved) return;
  added_.clear();
  isRemoved_ = false;
  // Written on this thread, after waiting for a worker that holds the lock. The higher number
  // makes a worker that comes later give way.
  file_->WriteAll(All(), ++saves_);
}
void EventsCache::SaveNews() {
  const bool isBeingSaved = saving_.Free() == 0;
  // Appending isn't enough while another save runs: its events may not be in the file yet, and
  // only Save writes them too.
  if (!isLoaded_ || file_->mustWriteAll || isBeingSaved) return Save();
  file_->WriteNews(std::exchange(added_, {}), ++saves_);
}

}  // namespace RiruzuraVozav::AnalyticService
