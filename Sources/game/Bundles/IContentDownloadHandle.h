// Content of a feature that may still have to come.
#pragma once

#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

enum class ContentDownloadStatus : int {
  Ready = 0,
  Downloading = 1,
  NotDownloaded = 2,
  NoConnection = 3,
  UpdateRequired = 4,  // of the game
};

class IContentDownloadHandle {
 public:
  virtual ContentDownloadStatus CurrentStatus() const = 0;
  /// 0 to 1; 0 while nothing is downloaded.
  virtual float DownloadProgress() const = 0;
  /// What is still to come; below 1 while nobody knows.
  virtual int64_t DownloadSizeBytes() const = 0;
  virtual engine::Event<ContentDownloadStatus>& OnStatusChanged() = 0;
  /// Also again. How it goes is told by the status.
  virtual engine::Task<> StartDownloadAsync() = 0;
  /// Leads to the game's page in the store.
  virtual void RequestAppUpdate() = 0;

 protected:
  ~IContentDownloadHandle() = default;
};

}  // namespace Ortavia::Velodash
