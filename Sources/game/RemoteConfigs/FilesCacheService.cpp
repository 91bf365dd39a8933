/*
 * Keeps each set of config files in a folder under one root, next to a manifest and a separate
 * file with the manifest's hash. The chain of checks starts at that hash: it vouches for the
 * manifest, whose entries hold the hashes that vouch for the config files. Writing a config file
 * changes only the manifest in memory, so WriteManifestAsync has to follow before the next start
 * can know of it. Failed reads and writes are logged and returned as a missing value or false,
 * while a folder with a bad manifest is deleted whole.
 */
#include "Sources/game/RemoteConfigs/FilesCacheService.h"

#include "engine/core/Format.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Worker.h"
#include "packages/base/Runtime/Extensions/FileExtensions.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"

namespace fs = std::filesystem;
using engine::Files;
using engine::Ref;
using engine::Task;
using RiruzuraVozav::Base::EFileOperation;
using RiruzuraVozav::Base::FileExtensions;

namespace Ortavia::Velodash {

constexpr const char *ManifestName = "Manifest.json", *ManifestHashName = "Manifest.hash.json";

FilesHashService::FilesHashService(std::string_view clientVersion)
    : salt_(engine::Checksum::Sha256(clientVersion)) {}

// Combines the text's checksum with the salt digit by digit, so the same text has another hash
// under another client version. For example, 'a' (10) with the salt digit '3' gives 10 ^ 3 = 9,
// hence '9'. The result of two digits is below 16 and always has a digit of its own. Both
// checksums must be lower-case hex of equal length, or the lookups go out of range.
std::string FilesHashService::GetHash(std::string_view textData) const {
  constexpr std::string_view digits = "0123456789abcdef";
  std::string hash = engine::Checksum::Sha256(textData);
  for (size_t i = 0; i < hash.size(); ++i) hash[i] = digits[digits.find(hash[i]) ^ digits.find(salt_[i])];
  return hash;
}

void CheckConfigText(const std::string& text, const FileKey& key,
                     const IReducedProjectConfigsService& projectConfigs) {
  const Ref<RiruzuraVozav::Base::IJsonExportable> config = projectConfigs.TryGetConfigInfo(key);
  if (!config) throw engine::KeyError("there is no config " + key);
  // The text is read into a scratch value of the config's serialized type, which is dropped
  // afterwards, so a check leaves the live config as it is.
  engine::Box read(config->SerializedType());
  if (!RiruzuraVozav::Base::JsonExtensions::DeserializeFromJson(
          text, read.place(), projectConfigs.SerializerSettings(), config->JsonType(), true)) {
    throw engine::json::Error("a config without data");
  }
}

// The size is tested before the read, so an overlong file is never loaded. A file of exactly 16 <<
// 20 = 16,777,216 bytes still passes. For a missing file file_size throws, and the callers catch
// that as a std::exception.
static std::string ReadBounded(const fs::path& file) {
  if (int64_t(fs::file_size(file)) > longestConfigFile) throw engine::FileError("it is too long");
  return Files::Read(file);
}

// The hash service is built from the member, since the parameter has been moved from by then. This
// needs _supportedClientVersion to stay declared before _filesHashService.
FilesCacheService::FilesCacheService(Ref<RiruzuraVozav::Base::ILogger> logger,
                                     Ref<IReducedProjectConfigsService> projectConfigs,
                                     std::string clientVersion, const std::string& cacheDirName)
    : _logger(std::move(logger)),
      _reducedProjectConfigsService(std::move(projectConfigs)),
      _supportedClientVersion(std::move(clientVersion)),
      _filesHashService(_supportedClientVersion),
      _rootDirectoryPath(engine::Folders::Data() / cacheDirName) {
  if (FileExtensions::TryCreateDirectory(_rootDirectoryPath) == EFileOperation::Failed)
    _logger->Error("Failed to create storage: " + _rootDirectoryPath.string());
}

std::vector<Ref<LocalConfigManifest>> FilesCacheService::ReadAllStoragesWithManifests() {
  // The folders are listed in full first, because the loop below deletes some of them and a
  // directory iterator needn't cope with that.
  std::vector<fs::path> directories;
  std::error_code unreadable;  // then there are no sets
  for (const fs::directory_entry& entry : fs::directory_iterator(_rootDirectoryPath, unreadable))
    if (entry.is_directory(unreadable)) directories.push_back(entry.path());
  // The file system lists in no particular order; sorting gives the same order of sets each run.
  std::ranges::sort(directories);
  std::vector<Ref<LocalConfigManifest>> manifests;
  for (const fs::path& directory : directories) {
    std::string problem;
    // A good set leaves by the continue. A foreign version or an exception falls through to the
    // deletion, and the other folders are still read.
    try {
      Ref<LocalConfigManifest> manifest = ReadManifest(directory);
      if (manifest->SupportedClientVersion() == _supportedClientVersion) {
        manifests.push_back(manifest);
        continue;
      }
      problem = "unsupported version: " + manifest->SupportedClientVersion() +
                " for current client: " + _supportedClientVersion;
    } catch (const std::exception&) {
      problem = engine::ErrorInfo(std::current_exception()).message;
    }
    _logger->Warning(directory.string() + "\nhas problems: " + problem +
                     "\nthus it is just deleted as erroneous storage");
    FileExtensions::TryDeleteDirectory(directory);
  }
  return manifests;
}

Ref<LocalConfigManifest> FilesCacheService::ReadManifest(const fs::path& directory) const {
  const std::string text = ReadBounded(directory / ManifestName);
  const engine::json::Settings& settings = _reducedProjectConfigsService->SerializerSettings();
  auto manifest = engine::New<LocalConfigManifest>();
  engine::json::ReadInto(engine::PlaceOf(*manifest), text, settings);
  // The name comes from the folder, so the paths built from this manifest lead back to where it
  // was read.
  manifest->Name = directory.filename();
  // Returned unchecked so that the caller can name the foreign version in its log before it
  // deletes the folder.
  if (manifest->SupportedClientVersion() != _supportedClientVersion) return manifest;  // so is its hash
  // The hash covers the text exactly as read, so even a change of spacing in the manifest breaks
  // it.
  if (engine::json::Read<std::string>(ReadBounded(directory / ManifestHashName)) !=
      _filesHashService.GetHash(text)) {
    throw engine::FileError("Manifest hash violation");
  }
  // One key without a config rejects the whole set, as the caller deletes the folder on this
  // exception.
  for (const auto& [key, file] : manifest->AllFiles()) {
    if (!_reducedProjectConfigsService->TryGetConfigInfo(key))
      throw engine::KeyError("there is no config " + key);
  }
  return manifest;
}

fs::path FilesCacheService::FileOf(const FileKey& key, const LocalConfigManifest& manifest) const {
  return Files::Inside(Files::Inside(_rootDirectoryPath, manifest.Name), key + ".json");
}

std::optional<std::string> FilesCacheService::TryReadFile(const FileKey& key,
                                                          const LocalConfigManifest& manifest) const {
  const LocalConfigManifest::FileData& file = manifest.AllFiles().at(key);
  // A file not fetched yet is an ordinary case and gets no warning.
  if (file.Status == LocalConfigManifest::EFileStatus::NotDownloaded) return {};
  try {
    std::string text = ReadBounded(FileOf(key, manifest));
    // Compared before parsing, so a changed text never reaches the deserializer. The bad file
    // stays on disk here; ValidateAllFilesPresentAndCorrect deletes it.
    if (_filesHashService.GetHash(text) != file.Hash) throw engine::FileError("it was changed");
    CheckConfigText(text, key, *_reducedProjectConfigsService);
    return text;
  } catch (const std::exception&) {
    _logger->Warning(engine::Format("the cached config {0} can't be used: {1}", key,
                                    engine::ErrorInfo(std::current_exception()).message));
    return {};
  }
}

Task<bool> FilesCacheService::WriteAsync(fs::path file, std::string text) {
  try {
    // Runs on a worker to keep disk access off the caller. The path is copied, not moved, because
    // the warning below still needs it.
    co_await engine::OnWorker([file, text = std::move(text)] { Files::Write(file, text); });
    co_return true;
  } catch (const engine::Error& error) {
    _logger->Warning(engine::Format("can't write {0}: {1}", file.string(), error.Message()));
    co_return false;
  }
}

Task<bool> FilesCacheService::WriteFileAsync(FileKey key, std::string text,
                                             Ref<LocalConfigManifest> manifest) {
  // Taken before the text is moved away. The manifest learns of the file only after the write
  // succeeded, so it never lists a failed write as downloaded.
  const std::string hash = _filesHashService.GetHash(text);
  if (!co_await WriteAsync(FileOf(key, *manifest), std::move(text))) co_return false;
  manifest->FileDownloaded(key, hash);
  co_return true;
}

Task<bool> FilesCacheService::WriteManifestAsync(Ref<LocalConfigManifest> manifest) {
  const fs::path directory = Files::Inside(_rootDirectoryPath, manifest->Name);
  // Text and hash are both made before the first wait, so later changes to the manifest can't set
  // them at odds.
  const std::string text =
      engine::json::Write(engine::PlaceOf(*manifest), _reducedProjectConfigsService->SerializerSettings());
  const std::string hash = engine::json::Write(_filesHashService.GetHash(text));
  // The hash is written only if the manifest was. Should the run end between the two, a changed
  // manifest no longer matches the old hash, and the next start deletes the set.
  co_return co_await WriteAsync(directory / ManifestName, text) &&
      co_await WriteAsync(directory / ManifestHashName, hash);
}

bool FilesCacheService::DeleteFile(const FileKey& key, LocalConfigManifest& manifest) {
  if (FileExtensions::TryDeleteFile(FileOf(key, manifest)) == EFileOperation::Failed) return false;
  manifest.FileDeleted(key);
  return true;
}

void FilesCacheService::DeleteManifestAndStorage(const LocalConfigManifest& manifest) {
  FileExtensions::TryDeleteDirectory(Files::Inside(_rootDirectoryPath, manifest.Name));
}

}  // namespace Ortavia::Velodash
