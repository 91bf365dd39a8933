/*
 * Finds the files behind an address, makes objects of them and keeps these in library->loaded, so
 * that later requests get the same ones. A request with a handle goes through Begin and Run, which
 * wait for the reading ahead and then call a maker; the maker, like Get, reads on the spot through
 * Read and ReadFile. Scenes and instances are made anew and are not kept in that table. FreeUnused
 * and FreeTemplate take entries out again.
 */
#include "engine/assets/Assets.h"

#include <malloc.h>

#include <algorithm>

#include "engine/assets/BundleCache.h"
#include "engine/assets/ContentReader.h"
#include "engine/assets/Library.h"
#include "engine/assets/ReadAhead.h"
#include "engine/assets/RemoteContent.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Window.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/Layers.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"

namespace engine {

namespace fs = std::filesystem;

/// The asset, or what of a template is asked for.
static Ref<Object> PartOf(const Ref<Asset>& asset, const TypeInfo& type) {
  // The asset itself wins if it is of the kind asked for. Otherwise only a template has parts to
  // offer, and an empty result sends Read on to the next file of the address.
  if (TypeOf(*asset).Is(*type.ancestors.front().slot)) return asset;
  auto* made = dynamic_cast<Template*>(&*asset);
  if (!made) return {};
  if (type.Is<SceneObject>()) return made->root;
  for (const Ref<Component>& component : made->root->Components()) {
    if (TypeOf(*component).Is(*type.ancestors.front().slot)) return component;
  }
  return {};
}

bool Assets::AddLoader(std::initializer_list<std::string_view> endings, TypeGetter type,
                       Ref<Asset> (*read)(const fs::path& file)) {
  Loaders().push_back({endings, type, read});
  return true;
}

// A static inside a function is made on first use, so static initialisers of other sources can
// register here in whatever order they run.
static std::vector<TypeGetter>& Freed() {
  static std::vector<TypeGetter> freed;
  return freed;
}
bool Assets::AddFreed(TypeGetter type) {
  Freed().push_back(type);
  return true;
}

// The ending is compared exactly, with its dot, and the first match wins.
fs::path Assets::FileOf(const std::string& address, std::string_view ending) {
  for (const fs::path file : library->FilesOf(address)) {
    if (file.extension() == ending) return file;
  }
  throw UnknownAddress("there is no '" + address + std::string(ending) + "'");
}

// A JSON file has one entry whatever type is asked for, with nullptr in its key. Other files have
// one per loader's type, so one file can be held as two kinds. Empty means a scene or a file that
// no loader fits; failures throw.
Ref<Asset> Assets::ReadFile(const std::string& address, const fs::path& file, const TypeInfo& type) {
  auto& loaded = library->loaded;
  if (file.extension() == jsonEnding) {
    const Library::AsType key(file, nullptr);
    if (auto known = loaded.find(key); known != loaded.end()) return known->second;
    ContentReader reader(address, file);
    if (!reader.asset) return {};  // a scene
    loaded[key] = reader.asset;    // already now: its fields may lead back to it
    reader.asset->address_ = address;
    reader.ReadFields();
    // Takes the entry back if OnLoaded throws, so that the next request reads the file again
    // instead of finding an asset that never finished.
    try {
      reader.asset->OnLoaded();
    } catch (...) {
      loaded.erase(key);
      throw;
    }
    return reader.asset;
  }
  for (const Loader& loader : Loaders()) {
    if (!loader.Fits(file, type)) continue;
    const Library::AsType key(file, &loader.type());
    if (auto known = loaded.find(key); known != loaded.end()) return known->second;
    // What was already made ahead is used; else the file is read here. Unlike with JSON, the entry
    // is made after OnLoaded, so a throw leaves nothing in the table.
    const auto ahead = ReadAhead::Find(key);
    Ref<Asset> asset = ahead && ahead->asset ? ahead->asset : loader.read(file);
    if (!asset) throw FileError("'" + address + "' can't be read");
    asset->address_ = address;
    asset->OnLoaded();
    return loaded[key] = asset;
  }
  return {};
}

// With a JSON config and a picture at one address, a request for the picture may read the config
// first: PartOf gives nothing for it, and the loop goes on. The config stays loaded all the same.
Ref<Object> Assets::Read(std::string_view address, const TypeInfo& type) {
  for (const fs::path file : library->FilesOf(address)) {
    Ref<Asset> asset = ReadFile(std::string(address), file, type);
    if (Ref<Object> wanted = asset ? PartOf(asset, type) : Ref<Object>()) return wanted;
  }
  throw UnknownAddress("'" + std::string(address) + "' is no " + std::string(type.name));
}

// Compares by identity, so an instance of the template or a child of its root gives an empty
// address.
std::string Assets::AddressOf(const SceneObject& root) {
  for (const auto& [key, asset] : library->loaded) {
    auto* made = dynamic_cast<const Template*>(&*asset);
    if (made && made->root == &root) return asset->Address();
  }
  return {};
}

Ref<Object> Assets::Get(std::string_view address, const TypeInfo& type) {
  try {
    return Read(address, type);
  } catch (const UnknownAddress&) {
    return {};
  } catch (...) {
    LogException(std::current_exception());
    return {};
  }
}

bool Assets::IsBuiltIn(std::string_view address) { return library->IsBuiltIn(std::string(address)); }
void Assets::AddFile(const std::string& address, const fs::path& file) {
  library->Add(address, file.string());
}

void Assets::RemoveFiles(const fs::path& folder) {
  for (auto one = library->files.begin(); one != library->files.end();) {
    // An entry goes only if this call emptied it, since Exists merely asks whether the address has
    // an entry.
    const size_t gone =
        std::erase_if(one->second, [&](const fs::path& file) { return IsInside(file, folder); });
    one = gone > 0 && one->second.empty() ? library->files.erase(one) : std::next(one);
  }
}

void Assets::UseSourcesOfBundles() {
  // Has to come first: merge leaves out addresses that are already there, so the cached files
  // would keep their sources from moving in.
  RemoveFiles(BundleCache::Folder());
  library->files.merge(library->sourcesOfBundles);
}

std::string Assets::NameOf(const fs::path& file) {
  if (!IsInside(file, BundleCache::Folder())) return file.lexically_relative(Folders::Content()).string();
  const fs::path name = file.lexically_relative(BundleCache::Folder());
  // Drops the first folder below the cache: "abc/UI/Icon.png" has "abc" as its first part and
  // becomes "UI/Icon.png".
  return name.lexically_relative(*name.begin()).string();
}

bool Assets::Exists(std::string_view address) { return library->files.contains(std::string(address)); }

// Loads nothing: the type is told by the ending alone, and where several loaders share one, the
// last registered names it.
std::vector<AssetLocation> Assets::Locate(std::string_view address) {
  std::vector<AssetLocation> locations;
  auto found = library->files.find(std::string(address));
  if (found == library->files.end()) return locations;
  for (const fs::path file : found->second) {
    AssetLocation location{.address = found->first, .source = NameOf(file), .provider = "LocalContent"};
    for (const Loader& loader : Loaders()) {
      if (std::ranges::count(loader.endings, file.extension().string()))
        location.type = loader.type().fullName;
    }
    locations.push_back(location);
  }
  return locations;
}

// ---- Handles ----

Loading::~Loading() {
  // The last chance to report a failure nobody looked at. A released load stays quiet, as its
  // Cancelled is no news.
  if (error && !seen && !released) LogException(error, address);
}

namespace {
/// Stands for a load as long as it runs.
struct Underway {
  Underway() { ++count; }
  ~Underway() { --count; }
  inline static int count = 0;
};
}  // namespace

/// Begins at the next point of a frame, so the caller has its handle before anything happens.
std::shared_ptr<Loading> Assets::Begin(std::string address, const TypeInfo* type, Maker make) {
  auto loading = std::make_shared<Loading>();
  loading->address = std::move(address);
  PostToMain([loading, type, make = std::move(make)] { Run(loading, type, make).Forget(); });
  return loading;
}

Task<> Assets::Run(std::shared_ptr<Loading> loading, const TypeInfo* type, Maker make) {
  // Lives in the coroutine's frame, so the load counts through all its waits and on failure, too.
  // ReturnMemory waits for the count to be 0.
  const Underway underway;
  try {
    if (loading->released) throw Cancelled();
    // Taken before anything is read and handed to the loading on success, so it is held as long as
    // the loading is.
    std::shared_ptr<const void> bundle = RemoteContent::UseOf(library->FilesOf(loading->address).front());
    const ReadAhead::Files files = co_await ReadAhead::Begin(loading->address, type);
    co_await SpareTime();
    // Asked again because the handle may have been released during the waits. Cancelled lands in
    // the catch below and counts as a failure.
    if (loading->released) throw Cancelled();
    loading->result = make(*loading);
    loading->bundle = bundle;
    loading->status = LoadStatus::Succeeded;
  } catch (...) {
    loading->error = std::current_exception();
    loading->status = LoadStatus::Failed;
  }
  loading->progress = 1;
  // Set last and on both ways out: whoever waits wakes after a failure, too, and finds status,
  // result or error in place.
  loading->ended.Set();
}

std::shared_ptr<Loading> Assets::Start(std::string address, const TypeInfo& type) {
  // The type is kept by reference until the load runs, so it has to outlive the call.
  return Begin(std::move(address), &type, [&type](Loading& loading) { return Read(loading.address, type); });
}

Handle<SceneObject> Assets::Instantiate(std::string address, Transform* parent, bool keepWorldPose) {
  // Keeps the parent's memory until the load runs, though it may be destroyed in the scene by
  // then. isChild remembers whether there was a parent at all.
  Ref<Transform> below(parent);
  auto loading = Begin(std::move(address), &TypeOf<SceneObject>(),
                       [below, isChild = parent != nullptr, keepWorldPose](Loading& loading) {
                         auto source = As<SceneObject>(Read(loading.address, TypeOf<SceneObject>()));
                         if (isChild) below->sceneObject();  // throws when it was destroyed meanwhile
                         return engine::Instantiate(source, isChild ? &*below : nullptr, keepWorldPose);
                       });
  // Still in time after Begin, because Run starts only at a later point of the frame.
  loading->release = [](Loading& instance) { Destroy(As<SceneObject>(instance.result)); };
  return Handle<SceneObject>(loading);
}

Ref<Scene> Assets::ReadScene(const std::string& address, bool additive) {
  ContentReader reader(address, FileOf(address, jsonEnding));
  if (reader.asset) throw UnknownAddress("'" + address + "' is no scene");
  reader.ReadFields();
  // The scene is named by the last part of its address: "Tracks/Harbour" gives "Harbour".
  auto scene = New<Scene>(fs::path(address).filename().string());
  scene->Hold(reader.root->transform(), additive);
  return scene;
}

Handle<Scene> Assets::LoadScene(std::string address, SceneOptions options) {
  return Handle<Scene>(Begin(std::move(address), nullptr, [options](Loading& loading) {
    Ref<Scene> scene = ReadScene(loading.address, options.additive);
    if (options.enter) scene->Enter();
    return Ref<Object>(scene);
  }));
}

// ---- Housekeeping ----

static void CheckLabels(const fs::path& file) {
  const json::Value labels = json::Parse(Files::Read(file));
  for (const json::Member& label : labels.Members()) {
    for (const std::string& address : Assets::WithLabel(label.name)) {
      // Can only fail for addresses written out in full; those from a "*" were taken from the
      // files themselves.
      if (!Assets::Exists(address))
        LogError("Labels.json: " + label.name + ": there is no '" + address + "'");
    }
  }
}

int Assets::LoadAll() {
  int count = 0;
  for (const auto& [address, files] : library->files) {
    for (const fs::path file : files) {
      // Counted before reading, so lists and faulty files are in the sum. Each file has its own
      // try, so one fault doesn't end the round.
      ++count;
      try {
        if (address == "Labels") CheckLabels(file);
        if (address == "Layers" || address == "Labels" || address == "Bundles")
          continue;  // lists, and no assets
        bool isJson = file.extension() == jsonEnding;
        // An empty result for JSON means a scene, which is read for its faults, not entered, and
        // dropped at once.
        if (!ReadFile(address, file, TypeOf<Asset>()) && isJson) ReadScene(address, true);
      } catch (...) {
        LogException(std::current_exception(), address);
      }
    }
  }
  return count;
}

std::vector<std::string> Assets::WithLabel(std::string_view label) {
  std::vector<std::string> addresses;
  const json::Value labels = json::Parse(Files::Read(FileOf("Labels", jsonEnding)));
  const json::Value* marked = labels.Find(label);
  if (!marked) return {};
  for (const json::Value& element : marked->Elements()) {
    std::string_view wanted = element.AsText();
    if (!wanted.ends_with('*')) {
      addresses.emplace_back(wanted);
      continue;
    }
    wanted.remove_suffix(1);
    for (const auto& [address, files] : library->files) {
      if (address.starts_with(wanted)) addresses.push_back(address);
    }
  }
  std::ranges::sort(addresses);
  return addresses;
}

/// What was freed between living objects would stay ours, some 20 MB a track. What is being loaded may use it
/// first: new pages cost more time than what is done with them.
static Task<> ReturnMemory() {
  static Static<CancelSource> earlier;
  const CancelToken token = earlier->Renew();
  co_await Delay(0.1, TimeFlow::Unscaled, token);
  co_await Until([] { return Underway::count == 0; }, token);
  // Walking the heap can take a while, so a worker does it. 0 asks for no spare room to be kept at
  // its top.
  RunOnWorker([] { malloc_trim(0); });
}

void Assets::FreeUnused() {
  auto& loaded = library->loaded;
  auto isFreed = [](const auto& one) {
    const bool isJson = one.first.second == nullptr;  // others may refer to a part of it
    // The type has to be exactly a registered one; a class derived from it stays.
    return !isJson ||
           std::ranges::any_of(Freed(), [&](TypeGetter type) { return &type() == &TypeOf(*one.second); });
  };
  // Runs until a pass frees nothing. If 10 entries hold a picture, its sky and the sky's light,
  // visited in that order, the passes leave 9, 8, 7 and 7, and the fourth ends it.
  for (size_t before = 0; before != loaded.size();) {  // a light lets go of its sky, that of its picture
    before = loaded.size();
    for (auto one = loaded.begin(); one != loaded.end();) {
      Ref<Asset>& asset = one->second;
      if (isFreed(*one)) {
        // Tests for other owners by letting go: asset is the table's own reference, so once it is
        // cleared, Lock gives the object back only if somebody else still holds it. Otherwise the
        // entry is erased.
        const Weak<Asset> watched(asset);
        asset = nullptr;
        asset = watched.Lock();
      }
      one = asset ? std::next(one) : loaded.erase(one);
    }
  }
  ReturnMemory().Forget();
}

// Does nothing if the template isn't loaded, but throws if the address has no JSON file. The root
// is unlinked while the table still holds it.
void Assets::FreeTemplate(const std::string& address) {
  auto found = library->loaded.find({FileOf(address, jsonEnding), nullptr});
  if (found == library->loaded.end()) return;
  auto* made = dynamic_cast<Template*>(&*found->second);
  if (!made) throw ArgumentError("'" + address + "' is no template");
  Destruction::Unlink(*made->root);
  library->loaded.erase(found);
}

struct Assets::Hooks {
  static void ReadLayers() {
    if (!Exists("Layers")) return;
    NameLayers(json::Read<std::vector<std::string>>(Files::Read(FileOf("Layers", jsonEnding))));
  }
  static void Unlink() {  // content refers to itself in circles
    for (auto& [key, asset] : library->loaded) {
      // Comes before the references are cleared, while the root can still be reached from the
      // template.
      if (auto* made = dynamic_cast<Template*>(&*asset)) Destruction::Unlink(*made->root);
      ForEachReference(PlaceOf(*asset), [](Place reference) { SetReference(reference, nullptr); });
    }
  }
  static void LoadFirstScene() {
    // Without a first scene nothing is loaded, and OnFirstSceneLoaded isn't called from here
    // either.
    if (!Application::FirstScene().empty()) Load(Application::FirstScene()).Forget();
  }
  static Task<> Load(std::string address) {
    try {
      (void)co_await LoadScene(std::move(address));
    } catch (...) {
      LogException(std::current_exception(), "the first scene");
      Window::Say("The game can't start: " + Describe(std::current_exception()));
      Application::Quit(1);
    }
    // Reached after a failure, too, when Quit has already been asked for.
    Application::OnFirstSceneLoaded();
  }
  // Registers as a static initialiser, before the frame loop reaches these stages. Each && goes on
  // only if the call before it gave true.
  inline static const bool hooked = FrameLoop::On(LoadStage::Registration, &ReadLayers) &&
                                    FrameLoop::On(LoadStage::FirstScene, &LoadFirstScene) &&
                                    FrameLoop::OnEnd(&Unlink);
};

}  // namespace engine
