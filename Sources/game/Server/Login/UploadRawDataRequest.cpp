/*
 * Packs the given texts into one zip archive and describes the form that carries it. SendAsync of
 * the base class calls BuildContent, so the packing happens anew with each send and not in the
 * constructor.
 */
#include "Sources/game/Server/Login/UploadRawDataRequest.h"

#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Zip.h"

namespace Ortavia::Velodash {

UploadRawDataRequest::UploadRawDataRequest(engine::Ref<ILogger> logger, std::string uri,
                                           VQ::Remote::UploadBlobRequestModel uploadModel,
                                           std::vector<Data> entries, std::string archiveName)
    : BaseDotNetJsonRequest(std::move(logger)),
      uri_(std::move(uri)),
      uploadModel_(std::move(uploadModel)),
      entries_(std::move(entries)),
      archiveName_(std::move(archiveName)) {}

std::vector<UploadRawDataRequest::Part> UploadRawDataRequest::BuildContent() const {
  std::vector<engine::Zip::Entry> files;
  for (const Data& entry : entries_) files.push_back({entry.Key, entry.Content});
  const std::string archive = engine::Zip::Pack(files);
  try {
    // The copy on disk is only a side product: if it can't be written, a warning is logged and the
    // upload goes on from memory.
    engine::Files::Write(engine::Folders::Cache() / "Blob.zip", archive);  // to look at what was sent last
  } catch (const engine::FileError& error) {
    engine::LogWarning(error.Message());
  }
  // Only the first part has a file name and a content type; the others go out as plain fields.
  return {{"files", archive, archiveName_, "application/zip"},
          {"project", uploadModel_.project},
          {"userId", uploadModel_.userId},
          {"fileSuffix", uploadModel_.fileSuffix}};
}

}  // namespace Ortavia::Velodash
