#include "Sources/Common/Network/ServerPingUtility.h"

#include "engine/host/Time.h"

namespace RiruzuraVozav::Utilities {

int64_t ServerPingUtility::GetCurrentTimestampMs() { return engine::Time::Ticks() / 10000; }

void ServerPingUtility::Add(int64_t roundtripTimeMs) {
  std::lock_guard lock(mutex_);
  _pingRecords.push_back({GetCurrentTimestampMs(), roundtripTimeMs});
  while (_pingRecords.size() > RecordsLimit) _pingRecords.pop_front();
}

std::vector<PingRecord> ServerPingUtility::GetRecords() const {
  std::lock_guard lock(mutex_);
  return {_pingRecords.begin(), _pingRecords.end()};
}

std::vector<PingRecord> ServerPingUtility::GetRecordsAfter(int64_t timestamp) const {
  std::vector<PingRecord> records = GetRecords();
  std::erase_if(records, [&](const PingRecord& record) { return record.Timestamp <= timestamp; });
  return records;
}

ServerPingUtility::Metrics ServerPingUtility::GetMetricsAfter(int64_t timestamp) const {
  std::vector<int64_t> pings;
  for (const PingRecord& record : GetRecordsAfter(timestamp)) pings.push_back(record.RoundtripTimeMs);
  if (pings.empty()) return {};
  std::ranges::sort(pings);
  size_t half = pings.size() / 2;
  int64_t high = pings[half], low = pings.size() % 2 ? high : pings[half - 1];
  return {int(pings.size()), low + (high - low) / 2, pings.front(), pings.back()};
}

}  // namespace RiruzuraVozav::Utilities
