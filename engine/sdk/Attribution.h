// Where players come from, and what they are worth.
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

using TextPairs = std::vector<std::pair<std::string, std::string>>;

struct AttributionConfig {
  std::string appToken;
  bool sandbox = false, sendsInBackground = false, delaysFirstSession = false, logs = false;
};
// Made of an optional revenue, so that an event without one differs from an event worth 0;
// AdRevenueReport has no such difference.
struct AttributionEvent {
  std::string token;
  // A list of pairs, not a map: it keeps their order and doesn't stop a key from appearing twice.
  TextPairs callbackParameters;
  std::optional<double> revenue;
  std::string currency;
};
struct AdRevenueReport {
  std::string source, currency, network, unit, placement;
  double revenue = 0;
  TextPairs callbackParameters;
};
struct AttributionRecord {
  std::string network, campaign, adGroup, creative, clickLabel, trackerName, trackerToken, costType,
      costCurrency, installReferrer;
  // Empty when no cost is known, which is not the same as a cost of 0.
  std::optional<double> costAmount;
};

// An implementation has to supply every pure virtual call. Single answers come back through a
// Task, while the events may have several listeners and tell of sessions and tracked events.
class Attribution : public Outside<Attribution> {
 public:
  static Ref<Attribution> MakeStandIn();

  virtual void Start(const AttributionConfig& config) = 0;
  virtual void Track(const AttributionEvent& event) = 0;
  // Name the type when calling: a bare {"abc"} would fit both overloads and not compile.
  virtual void Track(const AdRevenueReport& report) = 0;
  virtual void SetOffline(bool offline) = 0;
  virtual void SetGlobalCallbackParameter(const std::string& key, const std::string& value) = 0;
  virtual void EndFirstSessionDelay() = 0;
  virtual void ForgetDevice() = 0;

  virtual Task<int> RequestTrackingAuthorization() = 0;
  virtual Task<std::string> AttributionId() = 0;
  virtual Task<std::string> AdvertisingId() = 0;
  virtual Task<AttributionRecord> Record() = 0;
  virtual Task<bool> IsEnabled() = 0;
  virtual Task<std::string> Version() = 0;

  Event<const std::string&> SessionSucceeded;             // the attribution id
  Event<const std::string&, bool> SessionFailed;          // the message, and whether it will be tried again
  // Two events with the same token can't be told apart by what arrives here.
  Event<const std::string&> EventSucceeded, EventFailed;  // the event's token
};

}  // namespace engine::sdk
