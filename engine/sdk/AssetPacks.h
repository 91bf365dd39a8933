// Content that a store delivers beside the application.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

class AssetPacks : public Outside<AssetPacks> {
 public:
  static Ref<AssetPacks> MakeStandIn();

  // As stores publish them.
  enum class Status {
    Unknown = 0,
    Pending = 1,
    Downloading = 2,
    Transferring = 3,
    Completed = 4,
    Failed = 5,
    Canceled = 6,
    WaitingForWifi = 7,
    NotInstalled = 8,
  };
  enum class ErrorCode {
    NoError = 0,
    AppUnavailable = -1,
    PackUnavailable = -2,
    InvalidRequest = -3,
    DownloadNotFound = -4,
    ApiNotAvailable = -5,
    NetworkError = -6,
    AccessDenied = -7,
    InsufficientStorage = -10,
    PlayStoreNotFound = -11,
    NetworkUnrestricted = -12,
    AppNotOwned = -13,
    InternalError = -100,
  };
  struct State {
    std::string pack;
    Status status = Status::Unknown;
    ErrorCode error = ErrorCode::NoError;
  };
  struct States {
    int64_t totalBytes = 0;  // of all packs that were asked for
    std::vector<State> states;
  };

  /// Where a pack lies on the device; empty when it isn't here.
  virtual std::filesystem::path PathOf(const std::string& pack) const = 0;
  /// StateError where there is no store.
  virtual Task<States> RequestStates(std::vector<std::string> packs) = 0;
  /// Ends downloads that are under way.
  virtual void Cancel(const std::vector<std::string>& packs) = 0;
};

}  // namespace engine::sdk
