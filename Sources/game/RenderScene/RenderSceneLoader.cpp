/*
 * Keeps one RenderSceneState for each path and seed, however many loaders ask for it, and takes
 * its scene through loading and unloading. Load and Unload note the latest wish in
 * isMarkedForUnload and queue their callbacks. A routine that ends looks at the wish again, and
 * starts the other one if it has changed meanwhile. Callbacks may call Load or Unload themselves,
 * so requests leave their lists before anybody is told.
 */
#include "Sources/game/RenderScene/RenderSceneLoader.h"

#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RenderSceneLoader) {
  BASE(Component);
  FIELD(Scene);
  FIELD(isBuiltInScene);
  FIELD(seedOffsetFactor);
}
REFLECT(RenderSceneLoader::SceneID) {
  FIELD(scenePath);
  FIELD(sceneName);
  FIELD(sceneAddress);
  FIELD(seed);
}

/// What all loaders of an id share.
class RenderSceneLoader::RenderSceneState final : public Object {
 public:
  explicit RenderSceneState(SceneID id) : id(std::move(id)) {}

  const SceneID id;
  ELoadingPhase loadingPhase = ELoadingPhase::Unloaded;
  // Begins as true, so that IsLoading() says no for a scene that nobody has asked for.
  bool isMarkedForUnload = true;  // what was asked for last
  bool isRenderSceneRendererEnabled = false;
  Ref<IRenderScene> renderScene;

  void Load(const Ref<RenderSceneLoader>& loader, Action<> onFinish);
  void Unload(const Action<>& onFinish);
  void SetRendered(bool setSceneAsActive) const {
    isRenderSceneRendererEnabled ? renderScene->EnableRender(setSceneAsActive) : renderScene->DisableRender();
  }

 private:
  Task<> LoadingRoutine(Ref<RenderSceneLoader> loader);
  Task<> UnloadingRoutine();
  Ref<IRenderScene> GetSceneScript(float height) const;
  void TellLoaded();

  struct Request {
    Ref<RenderSceneLoader> loader;
    Action<> onFinish;
  };
  std::vector<Request> loads_;
  std::vector<Action<>> unloads_;
  std::vector<Weak<RenderSceneLoader>> users_;  // who loaded it
  Ref<engine::Scene> scene_;
};

/// An error of one costs no other its turn.
static void Tell(const auto& listener) {
  try {
    listener();
  } catch (...) {
    LogException(std::current_exception());
  }
}

void RenderSceneLoader::RenderSceneState::Load(const Ref<RenderSceneLoader>& loader, Action<> onFinish) {
  // While the scene is loading, a waiting unload is dropped here. Once the unloading runs, the
  // scene really goes, so its callbacks stay due.
  if (loadingPhase != ELoadingPhase::Unloading) unloads_.clear();
  isMarkedForUnload = false;
  isRenderSceneRendererEnabled = true;
  loads_.push_back({loader, std::move(onFinish)});
  if (!std::ranges::count(users_, Weak<RenderSceneLoader>(loader))) users_.push_back(loader);
  if (loadingPhase == ELoadingPhase::Unloaded) {
    LoadingRoutine(loader).Forget();
  } else if (loadingPhase != ELoadingPhase::Unloading) {
    LogInfo(Format("[{0}] Scene Already Being Loaded: {1}", loader->sceneObject().InstanceId(),
                   loader->Address()));
    if (loadingPhase == ELoadingPhase::Loaded) TellLoaded();
  }
}

Task<> RenderSceneLoader::RenderSceneState::LoadingRoutine(Ref<RenderSceneLoader> loader) {
  loadingPhase = ELoadingPhase::Loading;
  const std::string address = loader->Address();
  try {
    // Not entered yet: its height and its script come first, and a scene that nobody wants any
    // more is dropped without being entered.
    scene_ = co_await Assets::LoadScene(address, {.additive = true, .enter = false});
    // With the default factor of 50, seed 0 adds nothing and seed 3 adds 150 metres.
    renderScene = GetSceneScript(loader->seedOffsetFactor * float(id.seed));
    if (!renderScene) {
      LogError("[RenderSceneLoader] GetSceneScript returned null for scene '" + scene_->Name() +
               "'. Cannot initialize render scene.");
    }
  } catch (...) {
    LogException(std::current_exception(), "a scene for a window");
  }
  // An Unload during the wait only left its mark. UnloadingRoutine then finds no scene to take
  // down, but still tells the users and calls back.
  if (isMarkedForUnload) {
    renderScene = nullptr, scene_ = nullptr;
    UnloadingRoutine().Forget();
  } else if (renderScene) {
    scene_->Enter();
    loadingPhase = ELoadingPhase::Loaded;
    TellLoaded();
  } else {
    scene_ = nullptr;
    loadingPhase = ELoadingPhase::Unloaded;
    // After a failure IsLoading() must say no. Those waiting are told all the same, and find
    // CurrentRenderScene() unset.
    isMarkedForUnload = true;
    TellLoaded();
  }
}

Ref<IRenderScene> RenderSceneLoader::RenderSceneState::GetSceneScript(float height) const {
  for (const Ref<SceneObject>& root : scene_->Roots()) {
    Transform& place = root->transform();
    place.SetPosition(place.Position() + up * height);
    if (auto found = root->GetInChildren<IRenderScene>(true)) return found;
  }
  return {};
}

/// Who isn't told because somebody unloads it first, waits for what comes of that.
void RenderSceneLoader::RenderSceneState::TellLoaded() {
  const ELoadingPhase outcome = loadingPhase;
  while (!loads_.empty() && loadingPhase == outcome) {
    // Taken out of the list before it is told: a listener that calls Load again runs this loop
    // inside itself, and would otherwise tell the same one twice.
    const Request request = std::move(loads_.front());
    loads_.erase(loads_.begin());
    if (renderScene) SetRendered(request.loader->_setSceneAsActive);
    Tell(request.onFinish);
    Tell(request.loader->Loaded);
  }
}

void RenderSceneLoader::RenderSceneState::Unload(const Action<>& onFinish) {
  if (loadingPhase == ELoadingPhase::Unloaded) {
    LogInfo("Trying to unload scene that already is unloaded. Scene Address: " + id.scenePath);
    return onFinish();
  }
  isMarkedForUnload = true;
  // UnloadingRoutine reads this list only after its wait, so a second Unload during the unloading
  // is called back with the first.
  unloads_.push_back(onFinish);
  if (loadingPhase == ELoadingPhase::Loaded) {
    UnloadingRoutine().Forget();
  } else {
    LogInfo(Format("Trying to unload scene that currently being {0}. Scene Address: {1}",
                   loadingPhase == ELoadingPhase::Loading ? "loaded" : "unloaded", id.scenePath));
  }
}

Task<> RenderSceneLoader::RenderSceneState::UnloadingRoutine() {
  loadingPhase = ELoadingPhase::Unloading;
  const auto users = std::exchange(users_, {});
  if (auto shown = std::exchange(renderScene, nullptr)) Tell([&] { shown->DisableRender(); });
  if (auto old = std::exchange(scene_, nullptr)) {
    old->Unload();
    // The phase stays at Unloading until the scene is gone, so that no Load begins a second one
    // beside it.
    co_await Until([old] { return !old; });
  }
  loadingPhase = ELoadingPhase::Unloaded;
  // Taken out first, because a listener of Unloaded that calls Load clears unloads_, and these
  // callbacks would be lost.
  const auto finished = std::exchange(unloads_, {});
  for (const Weak<RenderSceneLoader>& user : users) {
    if (auto loader = user.Lock()) Tell(loader->Unloaded);
  }
  for (const Action<>& onFinish : finished) Tell(onFinish);
  if (loadingPhase != ELoadingPhase::Unloaded || loads_.empty()) co_return;  // one of them loads it again
  // These requests came during the unloading. One routine serves them all, for they wait in loads_
  // until TellLoaded.
  if (!isMarkedForUnload) {
    LoadingRoutine(loads_.front().loader).Forget();
  } else {
    LogInfo("Scene Loading Was Aborted: " + id.scenePath);
    loads_.clear();
  }
}

// ---- The loader ----

RenderSceneLoader::RenderSceneState& RenderSceneLoader::State() const {
  static Static<std::vector<Ref<RenderSceneState>>> SceneIDToRenderSceneStateMap;
  auto& states = *SceneIDToRenderSceneStateMap;
  // The list holds references, so a state stays where it is when the list grows. A loader whose
  // Scene is changed to another path or seed turns to another state at its next call.
  auto known = std::ranges::find(states, Scene, [](const auto& state) { return state->id; });
  return known != states.end() ? **known : *states.emplace_back(New<RenderSceneState>(Scene));
}

std::string RenderSceneLoader::Address() const {
  if (isBuiltInScene) return Scene.sceneName;
  return Scene.sceneAddress.empty() ? Scene.scenePath : Scene.sceneAddress;
}

void RenderSceneLoader::Load(Action<> onFinish, bool setSceneAsActive) {
  _setSceneAsActive = setSceneAsActive;
  State().Load(this, std::move(onFinish));
}
void RenderSceneLoader::Unload(Action<> onFinish) { State().Unload(onFinish); }

void RenderSceneLoader::SetRenderSceneRendererState(bool enabled) {
  RenderSceneState& state = State();
  // All loaders of the id share this flag. Load turns it on, so a scene that shall begin unseen
  // needs this call after Load.
  state.isRenderSceneRendererEnabled = enabled;
  if (state.renderScene && IsLoaded()) state.SetRendered(_setSceneAsActive);
}

bool RenderSceneLoader::IsLoaded() const { return State().loadingPhase == ELoadingPhase::Loaded; }
bool RenderSceneLoader::IsLoading() const {
  // True also while the old scene is still unloading and a Load waits for its end.
  return !State().isMarkedForUnload && State().loadingPhase != ELoadingPhase::Loaded;
}
Ref<IRenderScene> RenderSceneLoader::CurrentRenderScene() const {
  return IsLoaded() ? State().renderScene : nullptr;
}

}  // namespace Ortavia::Velodash
