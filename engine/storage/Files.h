// Whole files, read and written safely. Everything else is std::filesystem's. From any thread.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/Error.h"

namespace engine {

struct FileError : Error {
  using Error::Error;
};

class Files {
 public:
  /// The bytes of a file; FileError when it can't be read.
  static std::string Read(const std::filesystem::path& file);

  /// Replaces a file whole or not at all, whenever the program or the machine stops. Makes missing folders.
  static void Write(const std::filesystem::path& file, std::string_view content);
  /// What programs had written of the file when they were killed. Nobody may be writing it.
  static void RemoveUnfinished(const std::filesystem::path& file);

  /// The path of something in the folder whose name comes from outside: a server, an archive, a save.
  /// ArgumentError when the name would lead out of the folder, or to the folder itself.
  static std::filesystem::path Inside(const std::filesystem::path& folder, std::string_view name);
};

/// Writes a file piece by piece. It appears, or replaces the one before, with Finish(); without it nothing
/// changes.
class FileWriter {
 public:
  explicit FileWriter(std::filesystem::path file);
  FileWriter(const FileWriter&) = delete;
  ~FileWriter();

  void Write(std::string_view bytes);
  void Finish();

 private:
  std::filesystem::path file_;
  std::string temporary_;
  int descriptor_;
};

}  // namespace engine
