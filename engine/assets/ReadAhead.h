// Files that workers read before the main thread needs them.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/Library.h"
#include "engine/assets/Needs.h"
#include "engine/tasks/Task.h"

namespace engine {

class ReadAhead {
 public:
  /// Parsed or decoded. Neither, when that failed: who needs the file reads it again, and says what is wrong.
  struct File {
    Task<> ended;                         // before, only the worker sees the rest
    std::optional<json::Value> document;  // of a .json
    std::vector<Need> needs;
    Ref<Asset> asset;  // of any other
  };
  using Files = std::vector<std::shared_ptr<const File>>;

  /// Reads all files of an asset and of whatever it refers to, but for those that are loaded. Then it loads
  /// what it refers to, over several frames if need be: so the asset itself is soon made while the files are
  /// held. Without a type it is a scene.
  static Task<Files> Begin(std::string address, const TypeInfo* type);

  /// Unset when nobody has read it ahead, or nobody holds it any more.
  static std::shared_ptr<const File> Find(const Library::AsType& file);

 private:
  static void Add(const Need& need, Files& files);
  static std::shared_ptr<const File> Share(const std::filesystem::path& file, const Loader* loader);
};

}  // namespace engine
