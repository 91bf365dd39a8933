/*
 * Runs each file operation through one wrapper that turns an exception into Failed. The work
 * itself first looks at the path and answers OkSkipped when there is nothing to do, so repeating a
 * call does no harm.
 */
#include "packages/base/Runtime/Extensions/FileExtensions.h"

#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace fs = std::filesystem;

namespace RiruzuraVozav::Base {

template <class F>
static EFileOperation Try(std::exception_ptr* error, bool logExceptions, F work) {
  // Cleared first, so a caller who reuses the variable doesn't see the exception of an earlier
  // call.
  if (error) *error = nullptr;
  try {
    return work();
  } catch (...) {
    if (error) *error = std::current_exception();
    if (logExceptions) Log::Exception(std::current_exception());
    return EFileOperation::Failed;
  }
}

EFileOperation FileExtensions::TryDeleteFile(const fs::path& path, std::exception_ptr* error,
                                             bool logExceptions) {
  return Try(error, logExceptions, [&] {
    // A directory counts as nothing to do here and stays; TryDeleteDirectory is the one that takes
    // it.
    if (!fs::exists(path) || fs::is_directory(path)) return EFileOperation::OkSkipped;
    fs::remove(path);
    return EFileOperation::Ok;
  });
}

EFileOperation FileExtensions::TryDeleteDirectory(const fs::path& path, std::exception_ptr* error,
                                                  bool logExceptions) {
  return Try(error, logExceptions, [&] {
    if (!fs::is_directory(path)) return EFileOperation::OkSkipped;
    fs::remove_all(path);
    return EFileOperation::Ok;
  });
}

EFileOperation FileExtensions::TryCreateDirectory(const fs::path& path, std::exception_ptr* error,
                                                  bool logExceptions) {
  return Try(error, logExceptions, [&] {
    if (fs::is_directory(path)) return EFileOperation::OkSkipped;
    fs::create_directories(path);
    // Looks at the disk again, so the answer rests on what is there now.
    return fs::is_directory(path) ? EFileOperation::Ok : EFileOperation::Failed;
  });
}

}  // namespace RiruzuraVozav::Base
