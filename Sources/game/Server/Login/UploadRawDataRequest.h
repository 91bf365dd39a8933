// Sends texts in an archive.
#pragma once

#include "Sources/NetClient/UploadBlobModels.h"
#include "Sources/game/Server/Login/BaseDotNetJsonRequest.h"

namespace Ortavia::Velodash {

/// The answer is a list of UploadBlobResponseModel.
class UploadRawDataRequest final : public BaseDotNetJsonRequest {
 public:
  struct Data {
    std::string Key;  // the name in the archive
    std::string Content;
  };

  /// `archiveName`: "log.zip".
  UploadRawDataRequest(engine::Ref<ILogger> logger, std::string uri,
                       VQ::Remote::UploadBlobRequestModel uploadModel, std::vector<Data> entries,
                       std::string archiveName);

 private:
  std::string URI() const override { return uri_; }
  std::vector<Part> BuildContent() const override;

  const std::string uri_;
  const VQ::Remote::UploadBlobRequestModel uploadModel_;
  const std::vector<Data> entries_;
  const std::string archiveName_;
};

}  // namespace Ortavia::Velodash
