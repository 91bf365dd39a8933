// Assets by path, loaded once and kept.
#pragma once

#include <string>

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/Map.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class ResourcesLoader : public ::Singleton<ResourcesLoader> {
 public:
  using Handler = engine::Action<const engine::Ref<engine::Asset>&>;

  /// At once when it is there; unset for one that can't be loaded.
  void LoadResourceAsync(const std::string& path, const Handler& onCompleteAction);
  /// At once when nothing is loading.
  void CallActionThenAllResourcesLoaded(const engine::Action<>& actionOnLoaded);
  /// Who waits for it is never answered.
  void ClearLoadProcess(const std::string& resourcePath) { currentlyLoadingResources.erase(resourcePath); }
  void ClearAllLoadProcesses() { currentlyLoadingResources.clear(); }
  void UnloadAll();
  int ActiveLoadProcessesCount() const { return int(currentlyLoadingResources.size()); }

 private:
  struct Request : engine::Object {
    std::vector<Handler> Completed;
  };
  engine::Task<> Run(std::string path, engine::Ref<Request> request);

  engine::Map<std::string, engine::Ref<engine::Asset>> loadedResources;
  engine::Map<std::string, engine::Ref<Request>> currentlyLoadingResources;
  engine::Action<> actionWhenAllResourcesLoaded;
};

}  // namespace Ortavia::Velodash
