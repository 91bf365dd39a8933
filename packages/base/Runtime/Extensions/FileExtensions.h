// File operations that never throw.
#pragma once

#include <exception>
#include <filesystem>

namespace RiruzuraVozav::Base {

enum class EFileOperation : int { Failed = 0, Ok = 1, OkSkipped = 2 };

/// Skipped: there was nothing to do. What went wrong is logged, and given to who asks for it.
struct FileExtensions {
  static EFileOperation TryDeleteFile(const std::filesystem::path& path, std::exception_ptr* error = nullptr,
                                      bool logExceptions = true);
  static EFileOperation TryDeleteDirectory(const std::filesystem::path& path,
                                           std::exception_ptr* error = nullptr, bool logExceptions = true);
  /// With its missing parents.
  static EFileOperation TryCreateDirectory(const std::filesystem::path& path,
                                           std::exception_ptr* error = nullptr, bool logExceptions = true);
};

}  // namespace RiruzuraVozav::Base
