// Where the application keeps its files.
#pragma once

#include <filesystem>

namespace engine {

class Folders {
 public:
  /// What must last: saves, and whatever the game stores between two runs. $XDG_DATA_HOME/velodash.
  static const std::filesystem::path& Data();
  /// What may be gone at the next start. $XDG_CACHE_HOME/velodash.
  static const std::filesystem::path& Cache();
  /// What the game comes with: the folder "content" beside the program or above it. Never written to.
  static const std::filesystem::path& Content();
  /// What the build made for the game out of code, such as its sounds: the folder "made" beside the program
  /// or above it. Never written to.
  static const std::filesystem::path& Made();

  /// Before anybody asks, until the application ends. The cache moves into the same folder.
  static void SetData(const std::filesystem::path& folder);
  static void SetContent(const std::filesystem::path& folder);
  static void SetMade(const std::filesystem::path& folder);
};

}  // namespace engine
