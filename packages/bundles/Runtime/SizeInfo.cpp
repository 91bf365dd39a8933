/*
 * Puts a size into words and builds the answers about one label that need more than defaults.
 */
#include "packages/bundles/Runtime/SizeInfo.h"

#include "engine/core/Format.h"

namespace RiruzuraVozav::Bundles {

std::string SizeInfo::ToText() const {
  return engine::Format("Size({0}/{1} bytes, {2} resources, cached: {3})", DownloadBytes, TotalBytes,
                        ResourceCount, IsFullyCached());
}

DownloadInfo DownloadInfo::NeedsDownload(int64_t size) {
  // Something missing must not look free: a size of 0 becomes 1.
  return {DownloadStatus::NotDownloaded, std::max<int64_t>(size, 1), ""};
}
DownloadInfo DownloadInfo::Unknown(std::string reason) {
  return {DownloadStatus::Unknown, 0, std::move(reason)};
}

}  // namespace RiruzuraVozav::Bundles
