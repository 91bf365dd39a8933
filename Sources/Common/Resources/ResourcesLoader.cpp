/*
 * Answers from the loaded assets, joins a load under way, or starts one. A path moves from
 * currentlyLoadingResources to loadedResources when its asset arrives; a failed one only leaves
 * the first map, so a later call tries again.
 */
#include "Sources/Common/Resources/ResourcesLoader.h"

#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

void ResourcesLoader::LoadResourceAsync(const std::string& path, const Handler& onCompleteAction) {
  if (const Ref<Asset>* loaded = loadedResources.TryGet(path)) return onCompleteAction(*loaded);
  if (Ref<Request>* running = currentlyLoadingResources.TryGet(path)) {
    (*running)->Completed.push_back(onCompleteAction);
    return;
  }
  Ref<Request> request = New<Request>();
  request->Completed.push_back(onCompleteAction);
  currentlyLoadingResources.emplace(path, request);
  // The request must be in the map by now, since Run looks there to see whether it is still
  // wanted.
  Run(path, request).Forget();
}

Task<> ResourcesLoader::Run(std::string path, Ref<Request> request) {
  Handle<Asset> handle = Assets::Load<Asset>(path);
  co_await handle.Ended();
  // Given up meanwhile, and perhaps asked for anew: then another request answers.
  const Ref<Request>* current = currentlyLoadingResources.TryGet(path);
  if (!current || !(*current == request)) co_return;
  if (handle.Error()) LogException(handle.Error(), path);
  Ref<Asset> asset = handle.Result();
  // First in its place, so that whoever asks from inside an answer gets it too.
  if (asset) loadedResources.emplace(path, asset);
  currentlyLoadingResources.erase(path);
  for (const Handler& handler : std::vector(request->Completed)) {
    try {
      handler(asset);
    } catch (...) {  // the others wait too
      LogException(std::current_exception(), path);
    }
  }
  // Taken out before it runs, so it runs once. A handler that has just started another load puts
  // it off.
  if (currentlyLoadingResources.empty()) std::exchange(actionWhenAllResourcesLoaded, {})();
}

void ResourcesLoader::CallActionThenAllResourcesLoaded(const Action<>& actionOnLoaded) {
  if (currentlyLoadingResources.empty()) {
    actionOnLoaded();
  } else {
    actionWhenAllResourcesLoaded += actionOnLoaded;
  }
}

void ResourcesLoader::UnloadAll() {
  // Otherwise a load under way would put its asset into the emptied map.
  ClearAllLoadProcesses();
  loadedResources.clear();
  Assets::FreeUnused();
}

}  // namespace Ortavia::Velodash
