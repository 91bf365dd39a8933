// How quickly the game server answered lately.
#pragma once

#include <cstdint>
#include <deque>
#include <mutex>
#include <vector>

namespace RiruzuraVozav::Utilities {

struct PingRecord {
  int64_t Timestamp = 0;  // when it was added, see GetCurrentTimestampMs
  int64_t RoundtripTimeMs = 0;
};

/// From any thread.
class ServerPingUtility {
 public:
  struct Metrics {
    int recordsCount = 0;
    int64_t median = 0, min = 0, max = 0;  // milliseconds
  };

  static int64_t GetCurrentTimestampMs();
  /// The last hundred stay.
  void Add(int64_t roundtripTimeMs);
  std::vector<PingRecord> GetRecords() const;  // the oldest first
  std::vector<PingRecord> GetRecordsAfter(int64_t timestamp) const;
  Metrics GetMetricsAfter(int64_t timestamp) const;

 private:
  static constexpr size_t RecordsLimit = 100;
  mutable std::mutex mutex_;
  std::deque<PingRecord> _pingRecords;
};

}  // namespace RiruzuraVozav::Utilities
