// A set of remote config files.
#pragma once

#include "Sources/game/RemoteConfigs/LocalConfigManifest.h"

namespace Ortavia::Velodash {

class IConfigs {
 public:
  enum class EStatus : int {
    Ok = 0,  // all files are here, but for those that equal the built-in ones
    UnsynchedFiles = 1,
    IOErrors = 16,
    NetworkErrors = 32,
    FatalExceptions = 64,
    Destroyed = 1024,
    UnRecoverable = 1136,  // any of the last four
  };

  /// The texts of those that are here.
  virtual const engine::Map<FileKey, std::string>& Configs() const = 0;
  virtual const LocalConfigManifest& Manifest() const = 0;
  virtual EStatus Status() const = 0;
  virtual void DeleteManifestAndAnyData() = 0;

 protected:
  ~IConfigs() = default;
};

constexpr IConfigs::EStatus operator|(IConfigs::EStatus a, IConfigs::EStatus b) {
  return IConfigs::EStatus(int(a) | int(b));
}

struct ConfigsExtensions {
  static bool HasFatalProblems(const IConfigs& configs) {
    return (int(configs.Status()) & int(IConfigs::EStatus::UnRecoverable)) != 0;
  }
  static bool IsSynchronizedAndCorrect(const IConfigs& configs) {
    return configs.Status() == IConfigs::EStatus::Ok;
  }
};

}  // namespace Ortavia::Velodash
