// When a live event runs, and what it brings onto the road.
#pragma once

#include <optional>

#include "Sources/game/LiveOpsEvents/Core/ILiveOpsEvent.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace engine {
class SceneObject;
}
namespace Ortavia::Velodash {
class IPlayerProfileLiveOps;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEvent;

/// The window of time in which an event may run.
class ILiveOpsEventsLenghtProvider : public ILiveOpsEventsStateProvider {
 public:
  virtual int GetLenght() const = 0;  // in whole minutes

 protected:
  ~ILiveOpsEventsLenghtProvider() = default;
};

/// An event has a folder of its own with a class derived from this, and a line in the bank's `_configs`.
class LiveOpsEventConfig : public engine::Asset, public ILiveOpsEventsLenghtProvider {
 public:
  virtual std::string_view Name() const = 0;  // as the debug menu calls it
  virtual std::string_view Id() const = 0;
  /// A plain one has no other effect than IsCollectableAvailable.
  virtual engine::Ref<LiveOpsEvent> CreateEvent() const;
  /// While the event runs.
  virtual bool IsCollectableAvailable(ECollectableKind, int /*countOnLevel*/) const { return false; }
  /// The debug menu's switch.
  virtual void SetEnabled(bool) {}

  /// What stands for the event on the start screen; may be empty.
  const engine::AssetRef<engine::SceneObject>& WidgetReference() const { return _widgetReference; }
  /// Throws when no window can be made of its data.
  void SetPlayerProfile(engine::Ref<IPlayerProfileLiveOps> playerProfile);

  bool IsReady() const override { return StateProviderLocal().IsReady(); }
  bool IsEventActive() const override { return StateProviderLocal().IsEventActive(); }
  engine::DateTime GetEndTime() const override { return StateProviderLocal().GetEndTime(); }
  int GetLenght() const override { return StateProviderLocal().GetLenght(); }

 protected:
  virtual engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const = 0;
  void RenewStateProvider() { _stateProviderLocal = nullptr; }
  /// For SetEnabled: until the game ends it runs all of every day, for players of any level, or never.
  void ForceEnabled(bool enabled) {
    _enabled = enabled;
    RenewStateProvider();
  }

  engine::Ref<IPlayerProfileLiveOps> _playerProfile;  // the current one

 private:
  const ILiveOpsEventsLenghtProvider& StateProviderLocal() const;
  void MakeStateProvider() const;

  engine::AssetRef<engine::SceneObject> _widgetReference;
  std::optional<bool> _enabled;  // what ForceEnabled was told
  mutable engine::Ref<ILiveOpsEventsLenghtProvider> _stateProviderLocal;
  REFLECTED(LiveOpsEventConfig);
};

/// Its `data` can be replaced as a whole by a JSON text, and its window follows.
template <class Record>
class LiveOpsEventConfigWithData : public ConfigWithData<Record, LiveOpsEventConfig> {
 public:
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override {
    ConfigWithData<Record, LiveOpsEventConfig>::ImportFromJson(json, settings, jsonType);
    this->RenewStateProvider();
  }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
