/*
 * Gathers a set of config files from the cache on disk and the network, and leaves out those whose
 * checksum equals the built-in data. ValidateAllFilesPresentAndCorrect fills _configs from the
 * cache, then SynchronizeFilesAsync downloads the keys still lacking there. A key missing from
 * _configs is therefore no error in itself. Trouble is gathered as flags in status_, which both
 * passes reset to Ok when they start.
 */
#include "Sources/game/RemoteConfigs/ConfigsWithServerSynchronization.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using engine::Ref;
using engine::Task;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash {

using EFileStatus = LocalConfigManifest::EFileStatus;

ConfigsWithServerSynchronization::ConfigsWithServerSynchronization(Ref<RiruzuraVozav::Base::ILogger> logger,
                                                                   Ref<FilesCacheService> cacheService,
                                                                   Ref<ConfigFilesCrc32Parameters> builtin,
                                                                   Ref<LocalConfigManifest> manifest)
    : _logger(std::move(logger)),
      _cacheService(std::move(cacheService)),
      builtin_(std::move(builtin)),
      manifest_(std::move(manifest)) {}

void ConfigsWithServerSynchronization::ValidateAllFilesPresentAndCorrect() {
  _configs.clear();
  status_ = EStatus::Ok;
  for (const auto& [key, file] : manifest_->AllFiles()) {
    // A failed delete ends the chain with IOErrors, which is fatal. After a successful one the
    // last test still runs, so the lost file marks the set as UnsynchedFiles, or leaves it Ok when
    // the built-in data has the same checksum.
    if (std::optional<std::string> text = _cacheService->TryReadFile(key, *manifest_)) {
      _configs.emplace(key, *std::move(text));
    } else if (file.Status == EFileStatus::Downloaded && !_cacheService->DeleteFile(key, *manifest_)) {
      SetStatusFlag(EStatus::IOErrors, "failed delete file " + key);
    } else if (!builtin_->IsBuiltinDataByCrc32(file)) {
      SetStatusFlag(EStatus::UnsynchedFiles, "there is no file " + key);
    }
  }
}

Task<> ConfigsWithServerSynchronization::SynchronizeFilesAsync(Ref<DownloadService> downloadService,
                                                               std::string urlPrefix) {
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::RemoteConfigsSynchronization);
  status_ = EStatus::Ok;
  try {
    // The manifest goes to disk before the first file because ReadAllStoragesWithManifests deletes
    // a folder whose manifest it can't read. The second write, after the downloads, stores what
    // they changed in it.
    if (!co_await _cacheService->WriteManifestAsync(manifest_))
      SetStatusFlag(EStatus::IOErrors, "failed write file manifest");
    const bool skipsBuiltin = !ConfigFilesCrc32Parameters::ForceLoadAllRemoteConfigFiles();
    if (!skipsBuiltin) {
      _logger->Print(
          "Config synchronization will not skip redundant downloads due to ForceLoadAllRemoteConfigFiles "
          "being "
          "enabled in debug build.");
    }
    std::vector<Task<>> downloads;
    for (const auto& [key, file] : manifest_->AllFiles()) {
      if (_configs.contains(key) || (skipsBuiltin && builtin_->IsBuiltinDataByCrc32(file))) continue;
      // A file with another checksum gets another URL. With crc "1f", the path "a.json" gets
      // "?crc=1f" and "a.json?x=1" gets "&crc=1f".
      const std::string& path = file.RemoteFileData.path;
      downloads.push_back(DownloadFileAsync(
          key, downloadService,
          urlPrefix + path + (path.find('?') != path.npos ? "&crc=" : "?crc=") + file.RemoteFileData.crc32));
    }
    co_await engine::WhenAll(downloads);
    if (!co_await _cacheService->WriteManifestAsync(manifest_))
      SetStatusFlag(EStatus::IOErrors, "failed write file manifest");
  } catch (const engine::Error& error) {
    _logger->Exception(std::current_exception(), "ConfigsWithServerSynchronization.SynchronizeFilesAsync");
    SetStatusFlag(EStatus::FatalExceptions, "exception " + error.Message());
  }
}

// The parameters are values because the URL is a temporary of the loop step that starts the
// download, while the coroutine runs on past it.
Task<> ConfigsWithServerSynchronization::DownloadFileAsync(FileKey key, Ref<DownloadService> downloadService,
                                                           std::string url) {
  std::optional<std::string> text = co_await downloadService->DownloadFileAsync(std::move(url), key);
  if (!text) {
    SetStatusFlag(EStatus::NetworkErrors, "failed download file " + key);
  } else if (!co_await _cacheService->WriteFileAsync(key, *text, manifest_)) {
    SetStatusFlag(EStatus::IOErrors, "failed write file " + key);
  } else {
    // Stored only once the file is on disk, so a key whose write failed is still lacking and the
    // next synchronization fetches it again.
    _configs[key] = *std::move(text);
  }
}

void ConfigsWithServerSynchronization::SetStatusFlag(EStatus flag, const std::string& reason) {
  // Flags add up: IOErrors (16) after UnsynchedFiles (1) gives 17, and 17 & 1136 is 16, so
  // HasFatalProblems holds.
  status_ = status_ | flag;
  _logger->Print(engine::Format("Manifest: {0} Status changed to: {1} reason: {2}", manifest_->Name,
                                engine::NameOf(status_), reason));
}

// The object outlives its data. Destroyed is part of UnRecoverable, so whoever still holds the set
// sees it as fatal.
void ConfigsWithServerSynchronization::DeleteManifestAndAnyData() {
  SetStatusFlag(EStatus::Destroyed, "deleted manifest");
  _configs.clear();
  _cacheService->DeleteManifestAndStorage(*manifest_);
}

}  // namespace Ortavia::Velodash
