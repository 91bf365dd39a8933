/*
 * Turns one analytics event into the JSON record that the collector takes. What stays the same for
 * the whole run, the ids and the app's profile, is put into a JSON object once, at construction; a
 * record starts as a copy of it and then gets the event's own fields. Revenue fields come last,
 * and only when the event carries a usable amount and currency.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/HighLevelParametersAssistant.h"

#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/RevenueCalculator.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/TarnwickAnalyticsClient.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

// Device is asked only here, so RecordOf, which may run on a worker, needn't touch it. The ids
// must be complete by now: a later change to them doesn't reach the records.
HighLevelParametersAssistant::HighLevelParametersAssistant(const Ids& ids)
    : appSession_(json::Value::Object({{"adid", ids.Adid},
                                       {"app_token", ids.AppToken},
                                       {"app_id", ids.AppId},
                                       {"app_name", Device::Profile().applicationId},
                                       {"app_version", Device::Profile().version},
                                       {"app_version_short", Device::Profile().version},
                                       {"sdk_version", TarnwickAnalyticsClient::Version},
                                       {"os_name", "android"},
                                       {"store", "google"},
                                       {"android_id", Device::InstallationId()},
                                       {"gps_adid", ids.GpsAdid}})) {}

// Writes all three fields or none. An amount of 1.99 with "usd" gives currency USD, revenue 199
// and revenue_float 1.99. Missing or unreadable values are passed over in silence; only what
// RevenueCalculator turns down is logged.
static void SetRevenue(json::Value& record, const Parameters& parameters) {
  const ParameterValue* amount = parameters.TryGet("revenue_amount");
  const ParameterValue* currency = parameters.TryGet("revenue_currency");
  if (!amount || !currency || currency->IsNull()) return;
  const std::string code = ParametersConverter::ToString(*currency);
  const std::optional<double> price = TryParse<double>(ParametersConverter::ToString(*amount));
  if (!price || code.empty()) return;
  const auto revenue = RevenueCalculator::TryCalculate(code, *price);
  if (!revenue) {
    LogWarning(Format("Failed to calculate revenue for currency: {0}, amount: {1}.", code, *price));
    return;
  }
  record.Set("currency", revenue->FixedCurrencyCode);
  record.Set("revenue", revenue->Revenue);
  record.Set("revenue_float", revenue->RevenueFloat);
}

json::Value HighLevelParametersAssistant::RecordOf(IEvent& event) const {
  json::Value parameters = json::Value::Object();
  for (const auto& [key, value] : event.Parameters()) {
    parameters.Set(key, ParametersConverter::ToString(value));
  }
  json::Value record = appSession_;
  record.Set("activity_kind", "event");
  record.Set("publisher_parameters", std::move(parameters));
  record.Set("event_name", event.Id);
  record.Set("created_at", event.CreatedAtTimestamp);
  // Taken when the record is made, so a batch that is tried again carries a later time here, while
  // created_at stays.
  record.Set("sent_at", UnixMilliseconds());
  record.Set("nonce", event.Nonce);
  record.Set("sid", event.SessionId);
  record.Set("cedid", event.Cedid);
  record.Set("time_spent", event.TimeSpent);
  record.Set("tracking_enabled", 1);
  record.Set("tracking_limited", 0);
  SetRevenue(record, event.Parameters());
  return record;
}

}  // namespace RiruzuraVozav::AnalyticService
