// Which remote configs there are.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
// Declared only: this header names ILogger solely as the target of a Ref passed by reference, so
// includers needn't pull in the logger's header.
class ILogger;
}

namespace Ortavia::Velodash {

class RemoteConfigManifest;

class IRemoteConfigManifestProvider {
 public:
  /// Begins the download, once.
  virtual engine::Task<> InitializeAsync() = 0;
  /// Waits for the download; unset when there is none.
  virtual engine::Task<engine::Ref<RemoteConfigManifest>> GetManifestAsync() = 0;

 protected:
  // Protected and not virtual, so nobody can delete a provider through this interface; its
  // lifetime belongs to the Ref that holds the object.
  ~IRemoteConfigManifestProvider() = default;
};

class RemoteConfigManifestOnCdnProvider final : public engine::Object, public IRemoteConfigManifestProvider {
 public:
  RemoteConfigManifestOnCdnProvider(bool, const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                                    const std::string&) {
    NOT_BUILT;
  }
  engine::Task<> InitializeAsync() override { co_return; }
  engine::Task<engine::Ref<RemoteConfigManifest>> GetManifestAsync() override { co_return nullptr; }
};

// The slot holds the interface, so callers of The::RemoteConfigManifestProvider() don't depend on
// the class that the start-up puts there.
SERVICE(IRemoteConfigManifestProvider, RemoteConfigManifestProvider);

}  // namespace Ortavia::Velodash
