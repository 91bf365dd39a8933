// How much there is to download. All sizes are bytes.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace RiruzuraVozav::Bundles {

/// Of several labels together.
struct SizeInfo {
  int64_t TotalBytes = 0, DownloadBytes = 0;  // of all content; of what isn't here
  int ResourceCount = 0;
  std::vector<std::string> Labels;
  /// Together they may be more than DownloadBytes: labels share content. Unset when nobody broke it down.
  std::optional<std::map<std::string, int64_t>> PerLabelDownloadBytes;

  bool IsFullyCached() const { return DownloadBytes == 0; }
  std::string ToText() const;
};

enum class DownloadStatus : int { Downloaded = 0, NotDownloaded = 1, Unknown = 2 };

/// Of one label.
struct DownloadInfo {
  DownloadStatus Status = DownloadStatus::Downloaded;
  int64_t DownloadSize = 0;
  std::string StatusReason;  // may be empty

  static DownloadInfo Downloaded() { return {}; }
  /// At least one byte.
  static DownloadInfo NeedsDownload(int64_t size);
  static DownloadInfo Unknown(std::string reason);
  bool IsDownloaded() const { return Status == DownloadStatus::Downloaded; }
};

}  // namespace RiruzuraVozav::Bundles
