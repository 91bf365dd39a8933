/*
 * Reads whole files, replaces them whole, and keeps names from outside within a folder. FileWriter
 * fills a temporary file beside the target, and Finish() flushes it and renames it over the
 * target. An open descriptor_ means unfinished, and the destructor then removes the temporary
 * file. A killed program doesn't get that far, so RemoveUnfinished() clears up after it.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <system_error>

namespace engine {

namespace fs = std::filesystem;

constexpr std::string_view unique = "XXXXXX";  // what the end of a name is made from while a file is written

[[noreturn]] static void Fail(const char* what, const fs::path& file) {
  // Call this right after what failed: errno is read here, and other calls may change it.
  std::string why = std::system_category().message(errno);
  throw FileError(std::string(what) + " " + file.string() + ": " + why);
}

std::string Files::Read(const fs::path& file) {
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> stream(std::fopen(file.c_str(), "rbe"), std::fclose);
  if (!stream) Fail("can't open", file);
  std::string content;
  char buffer[64 << 10];
  while (size_t count = std::fread(buffer, 1, sizeof(buffer), stream.get())) content.append(buffer, count);
  // A count of 0 ends the loop at the end of the file and on an error alike; only this tells them
  // apart.
  if (std::ferror(stream.get())) Fail("can't read", file);
  return content;
}

void Files::Write(const fs::path& file, std::string_view content) {
  FileWriter writer(file);
  writer.Write(content);
  writer.Finish();
}

void Files::RemoveUnfinished(const fs::path& file) {
  const std::string start = file.filename().string() + ".";
  std::error_code none;
  for (fs::directory_iterator entry(file.parent_path(), none), end; entry != end; entry.increment(none)) {
    const std::string name = entry->path().filename().string();
    // The length counts too: for "a.db" it takes "a.db.x7Kp2Q", but not "a.db.damaged", whose
    // ending has seven letters.
    if (name.starts_with(start) && name.size() == start.size() + unique.size()) fs::remove(*entry, none);
  }
}

fs::path Files::Inside(const fs::path& folder, std::string_view name) {
  // Normalized first, so that detours show: "a/../../b" becomes "../b" and is refused, "a/../b"
  // becomes "b" and passes.
  fs::path inner = fs::path(name).lexically_normal();
  if (name.find('\0') != name.npos || inner.is_absolute() || inner.empty() || inner == "." ||
      *inner.begin() == "..") {
    throw ArgumentError("not a name inside a folder: \"" + std::string(name) + "\"");
  }
  return folder / inner;
}

FileWriter::FileWriter(fs::path file)
    : file_(std::move(file)), temporary_(file_.string() + "." + std::string(unique)) {
  std::error_code error;
  fs::create_directories(file_.parent_path(), error);  // mkostemp says what is wrong
  // Replaces the six X in temporary_ itself. Being in the target's folder, the file can be renamed
  // without a copy.
  descriptor_ = mkostemp(temporary_.data(), O_CLOEXEC);
  if (descriptor_ < 0) Fail("can't write", file_);
}

FileWriter::~FileWriter() {
  if (descriptor_ < 0) return;
  close(descriptor_);
  unlink(temporary_.c_str());
}

void FileWriter::Write(std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t count = write(descriptor_, bytes.data(), bytes.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) Fail("can't write", file_);
    bytes.remove_prefix(count);
  }
}

void FileWriter::Finish() {
  // Without this a crash of the machine may leave the new name with none of its bytes.
  if (fdatasync(descriptor_) != 0) Fail("can't write", file_);
  if (rename(temporary_.c_str(), file_.c_str()) != 0) Fail("can't replace", file_);
  close(std::exchange(descriptor_, -1));
}

}  // namespace engine
