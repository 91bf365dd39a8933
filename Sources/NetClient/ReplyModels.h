// What the server answers.
#pragma once

#include <optional>

#include "Sources/NetClient/PlayerProfileModel.h"
#include "engine/json/Value.h"

namespace VQ::Remote {

class RemoteModel : public engine::Object {
 public:
  std::string DataType;  // the name of the class
  int64_t ID = 0;        // of the request
  std::string Error;     // see ServerError
  std::string Body;

  /// As the class that the text names, or as this one. Throws json::Error.
  static engine::Ref<RemoteModel> Read(const std::string& json);
  REFLECTED(RemoteModel);
};

class AuthorizationCallbackModel final : public RemoteModel {
 public:
  std::string ErrorMessage;
  engine::json::Value Manifest;  // of the remote configuration; null: none
  std::string UserId;
  REFLECTED(AuthorizationCallbackModel);
};

class PlayerCallbackModel final : public RemoteModel {
 public:
  std::optional<std::string> player;
  /// The save as it was given to PlayerSaveModel; none when the server has none. Throws PackedDataError when
  /// it is damaged, or larger than any save.
  std::optional<std::string> GetSaveDataJson() const;
  REFLECTED(PlayerCallbackModel);
};

class LadderPageCallback final : public RemoteModel {
 public:
  struct Data {
    std::string ladderId, startLadder, endLadder;  // from when until when
    std::vector<PlayerInfoModel> profiles;
    REFLECTED(Data);
  };
  std::optional<Data> ladder;
  REFLECTED(LadderPageCallback);
};

}  // namespace VQ::Remote
