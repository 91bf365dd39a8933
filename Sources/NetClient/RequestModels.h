// What the game asks of its server.
#pragma once

#include <optional>
#include <string>

#include "engine/core/Map.h"
#include "engine/reflection/Type.h"

namespace VQ::Remote {

/// The root of all requests. The client fills it in.
class IRemoteData : public engine::Object {
 public:
  int64_t ID = 0;
  std::string DataType;  // the name of the class
  REFLECTED(IRemoteData);
};

class LoginModel final : public IRemoteData {
 public:
  std::string ProjectId;
  int SessionId = 0;  // of the analytics
  std::string Platform, Language, CountryCode;
  int64_t ClientVersionLong = 0;
  std::string ClientVersionString;
  std::string GpuVendor, GpuName;
  float GpuGflops = -1;
  std::string DeviceModel;
  bool IsCheater = false;
  std::string FirebasePushToken, CurrencyCode;
  int ConfigCode = 0;
  std::optional<std::string> ForcedAbTest, ForcedAbGroup;
  bool ForcedBanishAbTest = false;
  bool IsLiveOpsClient = true;
  engine::Map<std::string, std::string> AdditionalData;
  std::string AuthorizationToken;
  REFLECTED(LoginModel);
};

class SimpleStringModel final : public IRemoteData {
 public:
  explicit SimpleStringModel(std::string data = "") : Data(std::move(data)) {}
  std::string Data;
  REFLECTED(SimpleStringModel);
};

class SimpleIntModel final : public IRemoteData {
 public:
  explicit SimpleIntModel(int data = 0) : Data(data) {}
  int Data;
  std::optional<std::string> Key;  // what comes again with the same one counts once
  REFLECTED(SimpleIntModel);
};

class ChangeAvatarModel final : public IRemoteData {
 public:
  std::string Avatar, Frame;
  REFLECTED(ChangeAvatarModel);
};

class ChangeCarModel final : public IRemoteData {
 public:
  std::string Car;  // CarInfo::Serialize()
  REFLECTED(ChangeCarModel);
};

/// How much of everything the player has, from 0 to 1.
class ChangeProgressModel final : public IRemoteData {
 public:
  float ProgressCars = 0, ProgressWheels = 0, ProgressPaints = 0, ProgressLights = 0;
  REFLECTED(ChangeProgressModel);
};

class PlayerSaveModel final : public IRemoteData {
 public:
  PlayerSaveModel() = default;
  /// Packs the save.
  explicit PlayerSaveModel(std::string_view json);
  std::string Save;
  REFLECTED(PlayerSaveModel);
};

}  // namespace VQ::Remote
