// Whatever content holds, by address.
//
//   Handle<CarBank> bank = Assets::Load<CarBank>("DataBanks/CarBank");
//   Handle<SceneObject> window = Assets::Instantiate("UI/Screen/Garage", layer);
//   Handle<Scene> main = Assets::LoadScene("MainScene", {.enter = false});
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"
#include "engine/scene/Scene.h"

namespace engine {

/// There is no asset of this kind at the address.
struct UnknownAddress : KeyError {
  using KeyError::KeyError;
};

/// Where an asset comes from, for reports.
struct AssetLocation {
  std::string address;
  std::string source;    // the file below content/; of a bundle its address
  std::string provider;  // what kind of place that is
  std::string type;      // the full name of the class that it is read as; empty when only the file tells
  int64_t size = 0;      // of a bundle, in bytes
  std::vector<AssetLocation> dependencies;
};

struct SceneOptions {
  bool additive = false;  // else it takes the place of all others when it is entered
  bool enter = true;      // else its objects wait for scene->Enter()
};

class Assets {
 public:
  /// For SceneObject or a component: the root of a template, or its first component of that kind. Nothing is
  /// copied.
  template <class T>
  static Handle<T> Load(std::string address) {
    return Handle<T>(Start(std::move(address), TypeOf<T>()));
  }
  template <class T>
  static Handle<T> Load(const AssetRef<T>& reference) {
    return Load<T>(reference.Address());
  }
  static Handle<Object> Load(std::string address, const TypeInfo& type) {
    return Handle<Object>(Start(std::move(address), type));
  }
  /// At once, for built-in resources. Unset when there is none; a damaged one is logged.
  template <class T>
  static Ref<T> Get(std::string_view address) {
    return As<T>(Get(address, TypeOf<T>()));
  }
  static Ref<Object> Get(std::string_view address, const TypeInfo& type);

  /// Loads a template and makes an instance of it. Releasing the handle destroys the instance.
  static Handle<SceneObject> Instantiate(std::string address, Transform* parent = nullptr,
                                         bool keepWorldPose = false);
  static Handle<SceneObject> Instantiate(const AssetAddress& reference, Transform* parent = nullptr,
                                         bool keepWorldPose = false) {
    return Instantiate(reference.Address(), parent, keepWorldPose);
  }

  static Handle<Scene> LoadScene(std::string address, SceneOptions options = {});

  /// Whether there is anything at the address now: see RemoteContent for what could be.
  static bool Exists(std::string_view address);
  /// All that the address may stand for; none for an unknown one.
  static std::vector<AssetLocation> Locate(std::string_view address);
  /// The addresses that carry a label. content/Labels.json lists them, "UI/*" for a whole folder.
  static std::vector<std::string> WithLabel(std::string_view label);

  /// The file behind an address, by its ending (".json"). Throws UnknownAddress.
  static std::filesystem::path FileOf(const std::string& address, std::string_view ending);

  /// For tools: from now on, what belongs into bundles is read from content/, too.
  static void UseSourcesOfBundles();
  /// A file as messages name it: by its place below content/.
  static std::string NameOf(const std::filesystem::path& file);

  /// Whatever there is, scenes included, to find its faults: they are logged. The number of files.
  static int LoadAll();

  /// Lets go of what nobody else refers to: pictures, models, sounds, and what AddFreed names. Other configs
  /// and templates stay.
  static void FreeUnused();
  /// Lets go of a template that is too large to keep; its copies live on. Nobody else may refer to its parts.
  static void FreeTemplate(const std::string& address);

  /// For a class that is written in JSON, and of which nobody keeps a part. From a static initialiser.
  template <class T>
  static bool AddFreed() {
    return AddFreed(&TypeOf<T>);
  }

  /// Reads files of these endings as a kind of asset. Workers do it, too, so it only makes the asset out of
  /// its file; the rest is for OnLoaded. From a static initialiser in the source of that kind:
  ///   const bool known = Assets::AddLoader<Texture>({".png", ".jpg"}, &ReadTexture);
  template <class T>
  static bool AddLoader(std::initializer_list<std::string_view> endings,
                        Ref<Asset> (*read)(const std::filesystem::path& file)) {
    return AddLoader(endings, &TypeOf<T>, read);
  }

 private:
  friend class ReadAhead;
  friend class References;
  friend class RemoteContent;
  struct Hooks;
  static bool IsBuiltIn(std::string_view address);  // the game comes with it
  /// What the game comes with stays in its place.
  static void AddFile(const std::string& address, const std::filesystem::path& file);
  static void RemoveFiles(const std::filesystem::path& folder);
  static std::string AddressOf(const SceneObject& root);  // empty when it is no template's
  /// Throws UnknownAddress, or what is wrong with the file.
  static Ref<Object> Read(std::string_view address, const TypeInfo& type);
  static Ref<Asset> ReadFile(const std::string& address, const std::filesystem::path& file,
                             const TypeInfo& type);
  static Ref<Scene> ReadScene(const std::string& address, bool additive);
  using Maker = std::function<Ref<Object>(Loading&)>;
  static std::shared_ptr<Loading> Begin(std::string address, const TypeInfo* type, Maker make);
  static Task<> Run(std::shared_ptr<Loading> loading, const TypeInfo* type, Maker make);
  static std::shared_ptr<Loading> Start(std::string address, const TypeInfo& type);
  static bool AddFreed(TypeGetter type);
  static bool AddLoader(std::initializer_list<std::string_view> endings, TypeGetter type,
                        Ref<Asset> (*read)(const std::filesystem::path& file));
};

}  // namespace engine
