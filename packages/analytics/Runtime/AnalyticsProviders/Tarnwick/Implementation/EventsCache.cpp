#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/EventsCache.h"

#include <algorithm>
#include <mutex>

#include "engine/core/Format.h"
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
struct CacheStorage {
  std::vector<EventData> events;
  REFLECTED(CacheStorage);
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
REFLECT(CacheStorage) { FIELD(events); }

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

/// Workers have it, too.
struct EventsCache::File {
  const Ref<Base::ILogger> logger;
  const std::filesystem::path path;
  std::mutex lock;  // given back where it was taken, so nobody waits for the main thread with it
  std::atomic<int64_t> written = 0;  // the changes that are in the file

  Events Read() {
    std::lock_guard hold(lock);
    std::error_code none;
    if (!std::filesystem::exists(path, none)) return {};
    Events events;
    try {
      const json::Value storage = json::Parse(Files::Read(path));
      for (const json::Value& record : storage["events"].Elements()) {
        try {
          events.push_back(EventOf(record));
        } catch (const Error& error) {
          logger->Warning("A cached event is damaged: " + error.Message());
        }
      }
    } catch (const Error& error) {
      logger->Warning(Format("Failed to load cache: {0}", error.Message()));
      std::filesystem::rename(path, path.string() + ".damaged", none);
    }
    return events;
  }

  void Write(const Events& events, int64_t changes) {
    std::lock_guard hold(lock);
    if (written >= changes) return;  // a later one was faster
    try {
      CacheStorage storage;
      storage.events.reserve(events.size());
      for (const Ref<IEvent>& event : events) storage.events.push_back(DataOf(*event));
      Files::Write(path, json::WriteFields(storage));
      written = changes;
    } catch (const Error& error) {
      logger->Warning(Format("Failed to save cache: {0}", error.Message()));
    }
  }
};

EventsCache::EventsCache(Ref<Base::ILogger> logger, const std::string& id, size_t maxCacheSize)
    : file_(new File{std::move(logger), Folders::Data() / "AnalyticsCache" / ("cache-" + id + ".json")}),
      maxCacheSize_(maxCacheSize) {}

void EventsCache::Add(const Events& events) {
  ++changes_;
  _cachedEvents.insert(_cachedEvents.end(), events.begin(), events.end());
  while (_cachedEvents.size() > maxCacheSize_) _cachedEvents.pop_front();
}

void EventsCache::RemoveEvents(const Events& events) {
  ++changes_;
  for (const Ref<IEvent>& event : events) {
    auto found =
        std::ranges::find_if(_cachedEvents, [&](const Ref<IEvent>& cached) { return *cached == *event; });
    if (found != _cachedEvents.end()) _cachedEvents.erase(found);
  }
}

void EventsCache::Clear() {
  ++changes_;
  isLoaded_ = true;
  _cachedEvents.clear();
}

Task<> EventsCache::LoadAsync() {
  Merge(co_await OnWorker([file = file_] { return file->Read(); }));
}
void EventsCache::Merge(const Events& stored) {
  if (isLoaded_) return;  // by somebody who couldn't wait
  isLoaded_ = true;
  _cachedEvents.insert(_cachedEvents.end(), stored.begin(), stored.end());
}

Task<> EventsCache::SaveAsync() {
  if (!isLoaded_) co_await LoadAsync();
  if (changes_ == file_->written) co_return;
  co_await OnWorker([file = file_, events = Events(_cachedEvents.begin(), _cachedEvents.end()),
                     changes = changes_] { file->Write(events, changes); });
}
void EventsCache::Save() {
  if (!isLoaded_) Merge(file_->Read());
  if (changes_ != file_->written) file_->Write({_cachedEvents.begin(), _cachedEvents.end()}, changes_);
}

}  // namespace RiruzuraVozav::AnalyticService
