// How a device tells who it is, and what it gets for that.
#pragma once

#include <string>

#include "engine/reflection/Type.h"

namespace VQ::Remote {

struct SocialConst {
  enum class CredentialType : int { DEVICE = -1 };
};

struct AuthCredentialModel {
  SocialConst::CredentialType Type = SocialConst::CredentialType::DEVICE;
  std::string Value;  // a secret: whoever has it has the player's record
  REFLECTED(AuthCredentialModel);
};

struct AuthRequestModel {
  AuthCredentialModel Credential;
  std::string AppId, Version;
  int Revision = 0;
  std::string Platform;
  REFLECTED(AuthRequestModel);
};

struct AuthorizationData {
  std::string Token;      // a secret, too
  int64_t ExpiredAt = 0;  // in Unix seconds
  std::string ServerId, AppId;

  bool IsTokenExpired() const;
  REFLECTED(AuthorizationData);
};

enum class EVersionStatus : int { Ok = 0, SoftUpdate = 1, HardUpdate = 2, Shutdown = 3 };

struct VersionMetadata {
  EVersionStatus VersionStatus = EVersionStatus::Ok;
  std::string CountryCode;
  std::string MetaHost;  // of the game server: "wss://play.example.com"
  std::string Environment, CDN, AuthHost, PlatformHost, LoggerHost, LocalizationCDN;
  int ClearAll = 0;  // when it rises, all catalogues are fetched anew
  std::string AppId;
  REFLECTED(VersionMetadata);
};

struct CombinedAuthorizationData {
  AuthorizationData Authorization;
  struct VersionMetadata VersionMetadata;
  REFLECTED(CombinedAuthorizationData);
};

}  // namespace VQ::Remote
