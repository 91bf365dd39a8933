// One record under one key of the preferences: read once, written only when it changes.
#pragma once

#include <optional>
#include <string>

#include "engine/json/General.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/base/Runtime/Serialization/IJsonExportable.h"

namespace RiruzuraVozav::Base {

/// The part that is the same for all records.
class PlayerPrefsSlot {
 public:
  enum class EState : uint8_t {
    None = 0,    // not loaded yet, or the last load or write failed
    Exists = 1,  // memory holds the stored record
    Null = 2,    // there is none
  };
  EState State() const { return state_; }

 protected:
  PlayerPrefsSlot(engine::Ref<ILogger> logger, std::string playerPrefsKey,
                  engine::json::Settings serializerSettings, EJsonType jsonType)
      : _logger(std::move(logger)),
        _key(std::move(playerPrefsKey)),
        _serializerSettings(std::move(serializerSettings)),
        _jsonType(jsonType) {}

  /// Fills the record at `place`. False when there is none, or none that can be read: such a text stays.
  bool Load(engine::Place place);
  /// An empty place deletes the key.
  void Write(engine::Place record, bool savePlayerPrefs);

 private:
  const engine::Ref<ILogger> _logger;
  const std::string _key;
  const engine::json::Settings _serializerSettings;
  const EJsonType _jsonType;
  EState state_ = EState::None;
};

/// For a record that its owner changes in place and then writes by DataChanged.
template <class T>
class ClassPlayerPrefsStorage : public PlayerPrefsSlot {
 public:
  ClassPlayerPrefsStorage(engine::Ref<ILogger> logger, std::string playerPrefsKey,
                          engine::json::Settings serializerSettings = {},
                          EJsonType jsonType = EJsonType::General)
      : PlayerPrefsSlot(std::move(logger), std::move(playerPrefsKey), std::move(serializerSettings),
                        jsonType) {}

  engine::Ref<T> Get() {
    if (State() != EState::None) return _data;
    engine::Ref<T> loaded = engine::New<T>();
    bool found = Load(engine::PlaceOf(*loaded));
    if (found) _data = loaded;
    if (State() == EState::Null) _data = nullptr;
    return found ? _data : nullptr;
  }
  /// Nothing when it equals what memory holds.
  void Set(const engine::Ref<T>& data, bool savePlayerPrefs) {
    if (data == _data || (!data && !_data) || (data && _data && *data == *_data)) return;
    _data = data;
    DataChanged(savePlayerPrefs);
  }
  void DataChanged(bool savePlayerPrefs) {
    Write(_data ? engine::PlaceOf(*_data) : engine::Place(), savePlayerPrefs);
  }

 private:
  engine::Ref<T> _data;
};

/// For a record that is copied.
template <class T>
class StructPlayerPrefsStorage : public PlayerPrefsSlot {
 public:
  StructPlayerPrefsStorage(engine::Ref<ILogger> logger, std::string playerPrefsKey,
                           engine::json::Settings serializerSettings = {},
                           EJsonType jsonType = EJsonType::General)
      : PlayerPrefsSlot(std::move(logger), std::move(playerPrefsKey), std::move(serializerSettings),
                        jsonType) {}

  std::optional<T> Get() {
    if (State() != EState::None) return _data;
    T loaded{};
    if (Load(engine::PlaceOf(loaded))) return _data = std::move(loaded);
    if (State() == EState::Null) _data.reset();
    return {};
  }
  /// Nothing when it equals what memory holds; none always deletes the key.
  void Set(const std::optional<T>& data, bool savePlayerPrefs) {
    if (data && _data && *data == *_data) return;
    _data = data;
    DataChanged(savePlayerPrefs);
  }
  void DataChanged(bool savePlayerPrefs) {
    Write(_data ? engine::PlaceOf(*_data) : engine::Place(), savePlayerPrefs);
  }

 private:
  std::optional<T> _data;
};

}  // namespace RiruzuraVozav::Base
