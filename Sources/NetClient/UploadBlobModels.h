// Files for those who make the game, such as logs.
#pragma once

#include <string>

#include "engine/reflection/Type.h"

namespace VQ::Remote {

struct UploadBlobRequestModel {
  std::string project, userId;
  std::string fileSuffix;  // ".zip"
};

struct UploadBlobResponseModel {
  std::string Url;  // where the file can be fetched
  REFLECTED(UploadBlobResponseModel);
};

}  // namespace VQ::Remote
